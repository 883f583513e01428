/*
 * Defines how the battle's records are written in binary form and under which names and numbers
 * they are known. Records about one object derive from `ObjectEvent`, those about the whole battle
 * from `ZoneEvent`, and the line-up entries from `ISNData`. `DescribeBattleEvents` registers the
 * enumerations and tip words first, then the records. The binary lists are separate from it, so a
 * new field has to go into both.
 */
#include "zone/rules/records/battle_events.h"

#include "core/io/external_fields.h"
#include "zone/model/messages/describe_fields.h"
#include "zone/rules/records/defined_enum.h"
#include "zone/rules/records/tip_words.h"

namespace tarvex::battle {

using zone::ISNData;
using zone::ObjectEvent;
using zone::ZoneEvent;

// An object's events list `object_id` first by name, whereas the descriptions below leave it out
// and name the base class `ObjectEvent`. The order of each list is the stored format.
TARVEX_EXTERNAL_FIELDS(SummonEvent, object_id, IsSummon)
TARVEX_EXTERNAL_FIELDS(TVXBigSkillLaunchEvent, object_id, IsCanLaunch)
TARVEX_EXTERNAL_FIELDS(TVXBigSkillFeatureEvent, object_id, IsInFeature)
TARVEX_EXTERNAL_FIELDS(TVXRebirthEvent, object_id, IsCanRebirth)
TARVEX_EXTERNAL_FIELDS(TVXModifyHPEvent, object_id, hp)
TARVEX_EXTERNAL_FIELDS(TVXModifyMPEvent, object_id, mp)
TARVEX_EXTERNAL_FIELDS(TVXStatisticEvent, object_id, selfDamage, enemyDamage, generateHealing, receiveHealing,
                       killUnitCount)
TARVEX_EXTERNAL_FIELDS(TVXFlyWordTipsEvent, object_id, tips, DefinedEnum32(type))
TARVEX_EXTERNAL_FIELDS(TVXSkillSpeedChangeEvent, object_id, speed)
TARVEX_EXTERNAL_FIELDS(TVXElementItemEvent, object_id, wire::Enum32(actionType))
TARVEX_EXTERNAL_FIELDS_AFTER(TVXFormationUnitInfo, ISNData, templateID, index, qualityColor, qualityPlus,
                             qualityBreakLevel, iconName, starCount, exp, level, isSolo, activeSkillList, isAwaken)
// The combat scores come before the sexes: stored records depend on it.
TARVEX_EXTERNAL_FIELDS(TVXReportFormationEvent, stageName, ourHead, enemyHead, ourVip, enemyVip, ourName, enemyName,
                       ourLevel, enemyLevel, ourCombatScore, enemyCombatScore, ourSex, enemySex, ourServerID,
                       enemyServerID, ourGuildName, enemyGuildName, ourFormation, enemyFormation)
TARVEX_EXTERNAL_FIELDS(TVXReportOverEvent, IsWin)
TARVEX_EXTERNAL_FIELDS(TVXAspectRatioEvent, aspectRatio)

Ref<TVXFormationUnitInfo> TVXFormationUnitInfo::Clone() const {
    // Assigning the whole object carries new fields along without a change here, unlike
    // `SkillLevelData::Clone`.
    auto copy = MakeRef<TVXFormationUnitInfo>();
    // Has to be read before the assignment, which overwrites it. If the new object has number 41
    // and the source 7, the copy holds 7 after the assignment and 41 again after the next step.
    const std::uint32_t ownNumber = copy->SerialNumber();
    *copy = *this;
    // Without this, two records would go by the same serial number.
    copy->SetSerialNumber(ownNumber);
    return copy;
}

namespace {

// Starts with a dot and has no semicolon, so that the word list expands into a chain of calls on
// the class before it. `#name` makes the identifier itself the name that scripts use.
#define TIP_WORD(name, text) .Constant(#name, std::string(text))

void DescribeTipWords() {
    Enum<TVXFlyWordType>(
        "TarvexCommon.Plugin.TVXFlyWordType",
        {{"NORMAL", TVXFlyWordType::NORMAL}, {"UP", TVXFlyWordType::UP}, {"DOWN", TVXFlyWordType::DOWN}});
    Class<FlyWordTips>("TarvexCommon.Plugin.FlyWordTips")
        .Constant("ConsumeMPDown", std::string(FlyWordTips::ConsumeMPDown)) TARVEX_TIP_WORDS(TIP_WORD);
    // Takes the same word list as `FlyWordTips`, so a word added to the list appears on both
    // classes. `ConsumeMPDown` is added by hand to `FlyWordTips` alone.
    Class<TVXEvent>("TarvexCommon.Plugin.TVXEvent")
        .Constant("TVXEventSign", std::string(TVXEvent::TVXEventSign))
        .Constant("EVENT_TYPE_TIPS", TVXEvent::EVENT_TYPE_TIPS)
        .Constant("EVENT_TYPE_FLOATINGNUMBER", TVXEvent::EVENT_TYPE_FLOATINGNUMBER)
        .Constant("EVENT_TYPE_MP", TVXEvent::EVENT_TYPE_MP)
        .Constant("EVENT_TYPE_ATK_SPEED_CHANGE", TVXEvent::EVENT_TYPE_ATK_SPEED_CHANGE) TARVEX_TIP_WORDS(TIP_WORD);
}

}  // namespace

#define RECORD(...) TARVEX_DESCRIBE_MESSAGE("TarvexCommon.Plugin", __VA_ARGS__)

void DescribeBattleEvents() {
    DescribeTipWords();
    using ActionType = TVXElementItemEvent::ActionType;
    Enum<ActionType>("TarvexCommon.Plugin.TVXElementItemEvent+ActionType",
                     {{"Select", ActionType::Select}, {"Dead", ActionType::Dead}});

    // The sexes come before the combat scores here, the other way round from the binary list. Do
    // not align the two: stored records follow the binary one.
    RECORD(0xB0009, TVXReportFormationEvent, ZoneEvent, stageName, ourHead, enemyHead, ourVip, enemyVip, ourName,
           enemyName, ourLevel, enemyLevel, ourSex, enemySex, ourCombatScore, enemyCombatScore, ourServerID,
           enemyServerID, ourGuildName, enemyGuildName, ourFormation, enemyFormation);
    RECORD(0xB000A, TVXFormationUnitInfo, ISNData, templateID, index, qualityColor, qualityPlus, qualityBreakLevel,
           iconName, starCount, exp, level, isSolo, activeSkillList, isAwaken)
        .Method("Clone", &TVXFormationUnitInfo::Clone);
    RECORD(0xB000B, TVXBigSkillLaunchEvent, ObjectEvent, IsCanLaunch);
    RECORD(0xB000C, TVXBigSkillFeatureEvent, ObjectEvent, IsInFeature);
    RECORD(0xB000D, SummonEvent, ObjectEvent, IsSummon);
    RECORD(0xB000E, TVXRebirthEvent, ObjectEvent, IsCanRebirth);
    // Has no fields: that the event occurs is the whole message.
    RECORD(0xB000F, TVXReportSoloEvent, ZoneEvent);
    RECORD(0xB0010, TVXReportOverEvent, ZoneEvent, IsWin);
    RECORD(0xB0011, TVXReportBeginEvent, ZoneEvent);
    RECORD(0xB0012, TVXModifyHPEvent, ObjectEvent, hp);
    RECORD(0xB0013, TVXModifyMPEvent, ObjectEvent, mp);
    RECORD(0xB0014, TVXStatisticEvent, ObjectEvent, selfDamage, enemyDamage, generateHealing, receiveHealing,
           killUnitCount);
    RECORD(0xB0015, TVXFlyWordTipsEvent, ObjectEvent, tips, type);
    // Adds no field either, but as an `ObjectEvent` it still concerns one object.
    RECORD(0xB0016, TVXIntoNextEvent, ObjectEvent);
    RECORD(0xB0017, TVXSkillSpeedChangeEvent, ObjectEvent, speed);
    RECORD(0xB0018, TVXElementItemEvent, ObjectEvent, actionType);
    RECORD(0xB0019, TVXAspectRatioEvent, ZoneEvent, aspectRatio);
}

}  // namespace tarvex::battle
