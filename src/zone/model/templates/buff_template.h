#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/reflection/array.h"
#include "zone/model/plugin/rule_properties.h"
#include "zone/model/templates/attack_prop.h"
#include "zone/model/templates/launch_records.h"
#include "zone/model/templates/template_data.h"

namespace tarvex::zone {

/// A kind of timed state on a unit.
class BuffTemplate : public ITemplateData {
public:
    /// What the buff does at one moment.
    class KeyFrame : public BaseKeyFrame {
    public:
        Ref<LaunchEffect> Effect;
        Ref<LaunchSpell> Spell;
        Ref<AttackProp> Attack;
        Ref<UseItem> Item;

        Ref<KeyFrame> Clone() const;
        void WriteExternal(IOutputStream& output) const override;
        void ReadExternal(IInputStream& input) override;
    };

    int ID = 0;
    std::string Name;
    std::string IconName;
    bool ClientVisible = true;
    int LifeTimeMS = 0;
    int HitIntervalMS = 0;  ///< Period of `HitKeyFrame`.
    Ref<KeyFrame> HitKeyFrame;
    std::vector<Ref<KeyFrame>> KeyFrames;
    Ref<KeyFrame> EndKeyFrame;

    std::string LockStateAction;  ///< An animation the unit is held in.
    bool IsNoneBlock = false;     ///< Hits do not interrupt the unit.
    bool IsInvisible = false;
    bool IsInvincible = false;
    bool MakeStun = false;
    Ref<LaunchTrigger> UnitTrigger;  ///< Bound while the buff lasts.

    bool MakeAvatar = false;  ///< Transforms the unit, as the next five fields say.
    std::string UnitFileName;
    bool UnitChangeSkills = false;
    Ref<LaunchSkill> UnitBaseSkillID;
    std::vector<Ref<LaunchSkill>> UnitSkills;
    std::vector<int> UnitKeepSkillsID;  ///< Own skills that survive the change.

    bool IsOverlay = false;  ///< Stacks.
    std::uint8_t MaxOverlay = 1;
    bool IsPassive = false;  ///< Hidden from the buff panel.
    Ref<LaunchEffect> BindingEffect;
    std::vector<Ref<LaunchEffect>> OverlayBindingEffect;  ///< One per stack level.
    int ExclusiveCatgory = 0;                             ///< A unit holds one buff per category other than 0.
    int ExclusivePriority = 0;                            ///< Equal or higher replaces the one held.
    Ref<IBuffProperties> Properties = IBuffProperties::Create();
    Array<std::string> Attributes;  ///< Free for the rule plug-in.

    int TemplateID() const override { return ID; }
    Ref<BuffTemplate> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

}  // namespace tarvex::zone
