#pragma once

#include <cstdint>
#include <string>

#include "zone/model/templates/sn_data.h"

namespace tarvex::zone {

/// Something to see and hear: an effect, a sound, a camera shake.
class LaunchEffect : public ISNData {
public:
    std::string Name;
    bool BindBody = false;      ///< Follows the unit it is played on.
    std::string BindPartName;   ///< Where on the model it is attached.
    float ScaleToBodySize = 0;  ///< 0 keeps the effect's own size.
    std::string SoundName;
    int EarthQuakeMS = 0;
    float EarthQuakeXYZ = 0;  ///< Amplitude of the shake.
    std::string CameraAnimation;
    int EffectTimeMS = 0;  ///< 0 plays it once.

    Ref<LaunchEffect> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

/// A skill that a unit has or is given.
class LaunchSkill : public ISNData {
public:
    int SkillID = 0;
    int Priority = 0;        ///< Weight in the AI's choice of skill.
    bool AutoLaunch = true;  ///< The AI may cast it unasked.

    LaunchSkill() = default;
    explicit LaunchSkill(int skillID) : SkillID(skillID) {}

    Ref<LaunchSkill> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

/// An order to put one or more spells into the zone.
class LaunchSpell : public ISNData {
public:
    /// How several spells are spread.
    enum class PosType : std::uint8_t {
        POS_TYPE_DEFAULT_SINGLE,
        POS_TYPE_RANDOM_FOR_SPELL,
        POS_TYPE_CYCLE,
        POS_TYPE_FAN,
        POS_TYPE_RANDOM_DIRECTION
    };

    int SpellID = 0;
    float LaunchPercent = 100;  ///< Chance that anything is launched.
    PosType PType = PosType::POS_TYPE_DEFAULT_SINGLE;
    int Count = 1;
    float Angle = 0;  ///< Width of a fan.
    float StartAngle = 0;
    bool FromUnitBody = true;  ///< Use the unit's launch point and ignore the two fields below.
    float LaunchSpellHeight = 0;
    float LaunchSpellRadius = 0;
    int ChainLevel = 0;  ///< Handed down when a spell launches its own kind.

    Ref<LaunchSpell> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

/// An order to apply a buff.
class LaunchBuff : public ISNData {
public:
    int BuffID = 0;
    float LaunchPercent = 100;  ///< Chance that it is applied.

    LaunchBuff() = default;
    explicit LaunchBuff(int buffID) : BuffID(buffID) {}

    Ref<LaunchBuff> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

/// Binds a unit trigger to a unit.
class LaunchTrigger : public ISNData {
public:
    int TriggerTemplateID = 0;
    bool Active = true;  ///< Armed from the start.

    LaunchTrigger() = default;
    explicit LaunchTrigger(int id) : TriggerTemplateID(id) {}

    Ref<LaunchTrigger> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

/// An order to use an item on the spot.
class UseItem : public ISNData {
public:
    int ItemTemplateID = 0;

    UseItem() = default;
    explicit UseItem(int itemID) : ItemTemplateID(itemID) {}

    Ref<UseItem> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

/// An order to summon units.
class SummonUnit : public ISNData {
public:
    int UnitTemplateID = 0;
    int UnitLevel = 0;
    int Count = 1;
    Ref<LaunchEffect> Effect;  ///< Played where they appear.

    SummonUnit() = default;
    explicit SummonUnit(int templateID) : UnitTemplateID(templateID) {}

    Ref<SummonUnit> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

/// A movement forced on a unit: a dash, a push or a knock-up.
class StartMove : public ISNData {
public:
    float SpeedSEC = 10;
    float SpeedAdd = 0;        ///< Acceleration.
    float SpeedAcc = 0;        ///< Drag: percent of the speed lost each second.
    float ZSpeedSEC = 0;       ///< Upward speed.
    float ZLimit = 0;          ///< Ceiling of the flight.
    float Direction = 0;       ///< Added to the starting direction.
    float RotateSpeedSEC = 0;  ///< Spin of the moving unit.
    int KeepTimeMS = 500;      ///< A knock-up ignores this and ends on landing.
    float ArgsFactor = 0;      ///< Random spread of the values above, in percent.

    Ref<StartMove> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

}  // namespace tarvex::zone
