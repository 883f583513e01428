#pragma once

#include <vector>

#include "zone/model/messages/message.h"
#include "zone/model/templates/sn_data.h"

// What the rules tell the presentation. Replays store these, so ids and layouts never change.

namespace tarvex::battle {

/// Sent in a unit's first tick.
class SummonEvent final : public zone::ObjectEvent {
public:
    TARVEX_HAS_BODY;
    bool IsSummon = false;
};

/// A unit's big skill has become available, or stopped being so.
class TVXBigSkillLaunchEvent final : public zone::ObjectEvent {
public:
    TARVEX_HAS_BODY;
    bool IsCanLaunch = false;
};

/// The close-up of a unit's big skill has begun or ended.
class TVXBigSkillFeatureEvent final : public zone::ObjectEvent {
public:
    TARVEX_HAS_BODY;
    bool IsInFeature = false;
};

/// Whether the unit will come back from its next death.
class TVXRebirthEvent final : public zone::ObjectEvent {
public:
    TARVEX_HAS_BODY;
    bool IsCanRebirth = false;
};

/// A change of HP to show that is no hit.
class TVXModifyHPEvent final : public zone::ObjectEvent {
public:
    TARVEX_HAS_BODY;
    int hp = 0;
};

class TVXModifyMPEvent final : public zone::ObjectEvent {
public:
    TARVEX_HAS_BODY;
    int mp = 0;
};

class TVXStatisticEvent final : public zone::ObjectEvent {
public:
    TARVEX_HAS_BODY;
    std::int64_t selfDamage = 0;
    std::int64_t enemyDamage = 0;
    std::int64_t generateHealing = 0;
    std::int64_t receiveHealing = 0;
    int killUnitCount = 0;
};

enum class TVXFlyWordType { NORMAL, UP, DOWN };

class TVXFlyWordTipsEvent final : public zone::ObjectEvent {
public:
    TARVEX_HAS_BODY;
    std::string tips;  ///< One of `FlyWordTips`.
    TVXFlyWordType type = TVXFlyWordType::NORMAL;
};

/// The unit has marched off towards the next stage.
class TVXIntoNextEvent final : public zone::ObjectEvent {};

class TVXSkillSpeedChangeEvent final : public zone::ObjectEvent {
public:
    TARVEX_HAS_BODY;
    float speed = 0;  ///< 1 at the unit's own launch interval.
};

class TVXElementItemEvent final : public zone::ObjectEvent {
public:
    enum class ActionType { Select, Dead };

    TARVEX_HAS_BODY;
    ActionType actionType = ActionType::Select;
};

// The frame of a recorded battle.

/// One unit of a line-up, as a battle report shows it.
class TVXFormationUnitInfo final : public zone::ISNData {
public:
    TARVEX_HAS_BODY;
    /// Unlike other clones, it has a serial number of its own.
    Ref<TVXFormationUnitInfo> Clone() const;

    int templateID = 0;
    int index = 0;  ///< Its slot.
    int qualityColor = 0;
    int qualityPlus = 0;
    std::uint8_t qualityBreakLevel = 0;
    std::string iconName;
    std::uint8_t starCount = 0;
    int exp = 0;
    std::int16_t level = 0;
    bool isSolo = false;  ///< It fights a duel.
    std::vector<int> activeSkillList;
    bool isAwaken = false;
};

class TVXReportFormationEvent final : public zone::ZoneEvent {
public:
    TARVEX_HAS_BODY;
    std::string stageName;
    std::string ourHead;
    std::string enemyHead;
    int ourVip = 0;
    int enemyVip = 0;
    std::string ourName;
    std::string enemyName;
    std::int16_t ourLevel = 0;
    std::int16_t enemyLevel = 0;
    std::uint8_t ourSex = 0;
    std::uint8_t enemySex = 0;
    int ourCombatScore = 0;
    int enemyCombatScore = 0;
    int ourServerID = 0;
    int enemyServerID = 0;
    std::string ourGuildName;
    std::string enemyGuildName;
    std::vector<Ref<TVXFormationUnitInfo>> ourFormation;
    std::vector<Ref<TVXFormationUnitInfo>> enemyFormation;
};

class TVXReportBeginEvent final : public zone::ZoneEvent {};

/// A duel takes place at this point.
class TVXReportSoloEvent final : public zone::ZoneEvent {};

class TVXReportOverEvent final : public zone::ZoneEvent {
public:
    TARVEX_HAS_BODY;
    bool IsWin = false;
};

/// The shape of the screen on which the battle was recorded.
class TVXAspectRatioEvent final : public zone::ZoneEvent {
public:
    TARVEX_HAS_BODY;
    float aspectRatio = 0;
};

/// A new event with one field set: `EventWith(&TVXModifyHPEvent::hp, 50)`.
template <class Event, class Field>
Ref<Event> EventWith(Field Event::* field, std::type_identity_t<Field> value) {
    auto event = MakeRef<Event>();
    (*event).*field = std::move(value);
    return event;
}

/// Also describes the tip words.
void DescribeBattleEvents();

}  // namespace tarvex::battle
