/*
 * Implements reading and description for the records of the player, heroes, items and formations,
 * along with their few helper methods. Plain records take one macro line; those that offer scripts
 * a constructor or method spell out `Describe` so that the calls can be chained on. `RoleView` has
 * a reader written by hand, because two of its members are wider than their wire form.
 * `DescribeRoleRecords` runs all the descriptions.
 */
#include "game/protocol/role_records.h"

#include "core/text/format.h"
#include "game/protocol/record_macros.h"

namespace tarvex::protocol {

TARVEX_READABLE_RECORD(ActivityAnnounceView, id, type, read, firstTitle, secondTitle, content)

TARVEX_READ(GrowableProperty, code, value, grow)
void GrowableProperty::Describe() {
    // The constructor's types follow the order code, value, growth. `Clone` copies the whole
    // record into a new `Ref`, and as the members are plain values, changing the copy leaves the
    // original alone.
    TARVEX_RECORD_CLASS(GrowableProperty, code, value, grow)
        .Constructor<std::string, int32_t, float>()
        .Method("Clone", &GrowableProperty::Clone);
}

TARVEX_READABLE_RECORD(IntIntPair, first, second)

TARVEX_READ_WRITE(IntString, intValue, strValue)
void IntString::Describe() {
    TARVEX_RECORD_CLASS(IntString, intValue, strValue).Constructor<int32_t, std::string>();
}

TARVEX_READABLE_RECORD(AttendantView, attendantId, value, special, costItems, specialAttendantId)
TARVEX_READABLE_RECORD(HeroView, id, templateId, name, compositeCombat, level, star, qualityLevel, qColor, breakLevel,
                       exp, levelupExp, hpGrow, powerGrow, intelGrow, qualityAddPercents, properties, equips,
                       levelupRelations, activeRelations, attendants, state, skills, isTreasure, awakenState,
                       awakenStar)
TARVEX_WRITEABLE_RECORD(ItemView, id, iType, templateId, num, extendsProperty)
TARVEX_READABLE_RECORD(FormationPosView, index, heroId)

TARVEX_READ(FormationView, id, index, buffItemId, buffAdvanced, buffAdvancedType, postions, skills, battlePower)
void FormationView::Describe() {
    TARVEX_RECORD_CLASS(FormationView, id, index, buffItemId, buffAdvanced, buffAdvancedType, postions, skills,
                        battlePower)
        .Method("GetBuffAdvancedLevel", &FormationView::GetBuffAdvancedLevel);
}

// The list is split around `topupYuanbao` and `exp`. Both are `int64_t` members, and `Get` has
// only the member to go by, so it would take them for 64-bit fields and shift everything behind
// them. `readInt` takes the 32 bits that are sent and the assignment widens them.
void RoleView::__read(Ice::BasicStream& input) {
    input.Get(completedGuides, sex, headImg, activities, id, supportId, name, level, vip);
    topupYuanbao = input.readInt();
    exp = input.readInt();
    input.Get(levelupExp, rank, remainSalaryTimes, compositeCombat, yuanbao, jinbi, heroList, items, formations, vit,
              vitNum, hasFaction, hasFirstCharge, extend, maxTournamentRank, createDate, levelUpDate);
}

void RoleView::Describe() {
    // The description needs no split, as it deals with the members and not with their width on the
    // wire. A new field has to be added both here and at the same place in `__read`.
    TARVEX_RECORD_CLASS(RoleView, completedGuides, sex, headImg, activities, id, supportId, name, level, vip,
                        topupYuanbao, exp, levelupExp, rank, remainSalaryTimes, compositeCombat, yuanbao, jinbi,
                        heroList, items, formations, vit, vitNum, hasFaction, hasFirstCharge, extend, maxTournamentRank,
                        createDate, levelUpDate);
}

TARVEX_READ(Property, code, value)
void Property::Describe() {
    TARVEX_RECORD_CLASS(Property, code, value).Constructor<std::string, int32_t>().Method("Clone", &Property::Clone);
}

TARVEX_READABLE_RECORD(HeroSkillPointView, heroSkillPoint, skillPointRemainSecond, buyTime)
TARVEX_READABLE_RECORD(HeroEquips, heroId, equips)
TARVEX_READABLE_RECORD(OtherRoleView, heroList, heroEquips)
TARVEX_READABLE_RECORD(FormationBuffView, id, iType, templateId, num, level, exp, provideExp)
TARVEX_READABLE_RECORD(FormationSummaryView, index, templateId, quality, star, level)
TARVEX_READABLE_RECORD(EquipLevelEntity, id, level)
TARVEX_READABLE_RECORD(MajorUIRedPointNote, menu, clearWhenOpen)

std::string Property::ToString() const {
    // Code "hp" with value 120 gives "hp:120".
    return FormatText("{0}:{1}", code, value);
}

std::string GrowableProperty::ToString() const {
    return FormatText("{0}:{1} +{2}", code, value, grow);
}

// Searches the pairs from the front, so the first wins if a type comes twice. With the pairs (1,
// 3) and (2, 5), type 2 gives 5 and type 4 gives 0. A result of 0 can also come from a pair that
// holds 0.
int32_t FormationView::GetBuffAdvancedLevel(int32_t type) const {
    for (const Ref<IntIntPair>& pair : buffAdvanced) {
        if (pair->first == type) return pair->second;
    }
    return 0;
}

void DescribeRoleRecords() {
    DescribeAll<ActivityAnnounceView, GrowableProperty, IntIntPair, IntString, AttendantView, HeroView, ItemView,
                FormationPosView, FormationView, RoleView, Property, HeroSkillPointView, HeroEquips, OtherRoleView,
                FormationBuffView, FormationSummaryView, EquipLevelEntity, MajorUIRedPointNote>();
}

}  // namespace tarvex::protocol
