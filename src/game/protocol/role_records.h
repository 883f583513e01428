#pragma once

#include "game/protocol/enums.h"
#include "game/protocol/record.h"

// The player, their heroes, items and formations.

namespace tarvex::protocol {

/// A notice on the board.
struct ActivityAnnounceView final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t id = 0;
    int32_t type = 0;
    bool read = false;
    std::string firstTitle;
    std::string secondTitle;
    std::string content;
};

/// A hero's attribute, with how fast it grows.
struct GrowableProperty final : Ice::IReadable {
    TARVEX_READABLE;
    GrowableProperty() = default;
    GrowableProperty(std::string code, int32_t value, float grow) : code(std::move(code)), value(value), grow(grow) {}

    Ref<GrowableProperty> Clone() const { return MakeRef<GrowableProperty>(*this); }
    std::string ToString() const override;

    std::string code;
    int32_t value = 0;
    float grow = 0;
};

/// A key and its value; `IceConvertHelper` makes maps of them.
struct IntIntPair final : Ice::IReadable {
    TARVEX_READABLE;
    IntIntPair() = default;
    IntIntPair(int32_t first, int32_t second) : first(first), second(second) {}

    int32_t first = 0;
    int32_t second = 0;
};

/// A number and a text.
struct IntString final : Ice::IWriteable {
    TARVEX_WRITEABLE;
    IntString() = default;
    IntString(int32_t intValue, std::string strValue) : intValue(intValue), strValue(std::move(strValue)) {}

    int32_t intValue = 0;
    std::string strValue;
};

/// A slot for an attendant beside a hero.
struct AttendantView final : Ice::IReadable {
    TARVEX_READABLE;

    std::string attendantId;  ///< Empty while the slot is free.
    int32_t value = 0;
    bool special = false;
    Array<Ref<IntString>> costItems;
    int32_t specialAttendantId = 0;
};

/// A hero that somebody owns.
struct HeroView final : Ice::IReadable {
    TARVEX_READABLE;

    std::string id;
    int32_t templateId = 0;
    std::string name;
    int32_t compositeCombat = 0;
    int16_t level = 0;
    uint8_t star = 0;
    int32_t qualityLevel = 0;
    int32_t qColor = 0;
    uint8_t breakLevel = 0;
    int32_t exp = 0;
    int32_t levelupExp = 0;
    float hpGrow = 0;
    float powerGrow = 0;
    float intelGrow = 0;
    uint8_t qualityAddPercents = 0;
    Array<Ref<GrowableProperty>> properties;
    Array<std::string> equips;  ///< Item ids by slot.
    Array<Ref<IntIntPair>> levelupRelations;
    Array<Ref<IntIntPair>> activeRelations;
    Array<Ref<AttendantView>> attendants;
    HeroState state{};
    Array<Ref<IntIntPair>> skills;  ///< Skill id and level.
    bool isTreasure = false;
    uint8_t awakenState = 0;  ///< 2 once awakened.
    int32_t awakenStar = 0;
};

/// A stack of items, a piece of equipment or a formation buff.
struct ItemView final : Ice::IWriteable {
    TARVEX_WRITEABLE;

    std::string id;
    ItemType iType{};
    std::string templateId;
    int32_t num = 0;
    std::string extendsProperty;  ///< A Lua table constructor.
};

/// Who stands where in a formation.
struct FormationPosView final : Ice::IReadable {
    TARVEX_READABLE;

    uint8_t index = 0;
    std::string heroId;
};

/// One of a player's formations.
struct FormationView final : Ice::IReadable {
    TARVEX_READABLE;

    /// 0 for a type that has not been broken through.
    int32_t GetBuffAdvancedLevel(int32_t type) const;

    std::string id;
    uint8_t index = 0;
    std::string buffItemId;
    Array<Ref<IntIntPair>> buffAdvanced;  ///< Break type and level.
    int32_t buffAdvancedType = 0;
    Array<Ref<FormationPosView>> postions;
    Array<Ref<IntIntPair>> skills;  ///< Slot and master skill.
    int32_t battlePower = 0;
};

/// The player, as loaded at login. Pushes then change it in place.
struct RoleView final : Ice::IReadable {
    TARVEX_READABLE;

    Array<int32_t> completedGuides;
    int32_t sex = 0;
    std::string headImg;
    Array<Ref<ActivityAnnounceView>> activities;
    std::string id;
    std::string supportId;
    std::string name;
    int16_t level = 0;
    int32_t vip = 0;
    int64_t topupYuanbao = 0;  ///< Travels in 32 bits.
    int64_t exp = 0;           ///< Travels in 32 bits.
    int32_t levelupExp = 0;
    int16_t rank = 0;
    int32_t remainSalaryTimes = 0;
    int32_t compositeCombat = 0;
    int32_t yuanbao = 0;  ///< Ingots, the paid currency.
    int64_t jinbi = 0;    ///< Gold.
    Array<Ref<HeroView>> heroList;
    Array<Ref<ItemView>> items;
    Array<Ref<FormationView>> formations;
    int32_t vit = 0;  ///< Stamina.
    int32_t vitNum = 0;
    bool hasFaction = false;
    bool hasFirstCharge = false;
    std::string extend;  ///< A Lua table constructor, for the scripts.
    int32_t maxTournamentRank = 0;
    int64_t createDate = 0;
    int64_t levelUpDate = 0;
};

/// A number under a code.
struct Property final : Ice::IReadable {
    TARVEX_READABLE;
    Property() = default;
    Property(std::string code, int32_t value) : code(std::move(code)), value(value) {}

    Ref<Property> Clone() const { return MakeRef<Property>(*this); }
    std::string ToString() const override;

    std::string code;
    int32_t value = 0;
};

/// The points that pay for skill levels.
struct HeroSkillPointView final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t heroSkillPoint = 0;
    int32_t skillPointRemainSecond = 0;
    int32_t buyTime = 0;
};

/// What one of another player's heroes wears.
struct HeroEquips final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t heroId = 0;
    Array<Ref<ItemView>> equips;
};

/// What may be seen of another player's heroes.
struct OtherRoleView final : Ice::IReadable {
    TARVEX_READABLE;

    Array<Ref<HeroView>> heroList;
    Array<Ref<HeroEquips>> heroEquips;
};

/// A formation buff as the server has it. The formation screens make their own from an `ItemView`.
struct FormationBuffView final : Ice::IReadable {
    TARVEX_READABLE;

    std::string id;
    ItemType iType{};
    std::string templateId;
    int32_t num = 0;
    uint8_t level = 0;
    int32_t exp = 0;
    int32_t provideExp = 0;
};

/// A defender in the arena's list of rivals.
struct FormationSummaryView final : Ice::IReadable {
    TARVEX_READABLE;

    uint8_t index = 0;
    int32_t templateId = 0;
    int32_t quality = 0;
    uint8_t star = 0;
    int32_t level = 0;
};

/// The level that a piece of equipment has reached.
struct EquipLevelEntity final : Ice::IReadable {
    TARVEX_READABLE;

    std::string id;
    int32_t level = 0;
};

/// Puts a badge on a menu of the main screen.
struct MajorUIRedPointNote final : Ice::IReadable {
    TARVEX_READABLE;

    MajorMenu menu{};
    bool clearWhenOpen = false;
};

void DescribeRoleRecords();

}  // namespace tarvex::protocol
