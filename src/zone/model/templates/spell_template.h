#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "zone/model/plugin/rule_properties.h"
#include "zone/model/templates/attack_prop.h"
#include "zone/model/templates/launch_records.h"
#include "zone/model/templates/skill_template.h"
#include "zone/model/templates/template_data.h"

namespace tarvex::zone {

/// A kind of spell object: a projectile, an area, or something bound to a unit.
class SpellTemplate : public ITemplateData {
public:
    /// How the spell travels.
    enum class MotionType : std::uint8_t {
        Immovability = 1,
        Straight,
        Missile,
        AOE,
        Binding = 6,
        BindingTarget,
        Cannon,
        SelectTarget,
        SeekerMissile
    };
    /// The area it hits.
    enum class Shape : std::uint8_t { Round, Fan };
    /// Which unit in range a seeker picks.
    enum class SeekingExpect : std::uint8_t { Random, Nearest, Farthest };

    /// What the spell does at one moment, or on a hit.
    class KeyFrame : public BaseKeyFrame {
    public:
        Ref<LaunchEffect> Effect;
        Ref<LaunchSpell> Spell;
        Ref<AttackProp> Attack;
        Ref<SummonUnit> Summon;

        Ref<KeyFrame> Clone() const;
        void WriteExternal(IOutputStream& output) const override;
        void ReadExternal(IInputStream& input) override;
    };

    int ID = 0;
    std::string Name;
    int LifeTimeMS = 0;
    bool ClientVisible = true;

    Shape BodyShape = Shape::Round;
    float BodySize = 1;  ///< Radius.
    float FanAngle = 0;
    float RectWide = 1;  ///< Stored only: no shape uses it.
    float BodyHeight = 0;

    MotionType MType = MotionType::Straight;
    float MSpeedSEC = 9;  ///< Of travel, or of growth for an `AOE`.
    float RotateSpeedSEC = 0;
    float ParabolaHeight = 0;
    float SeekingRange = 10;
    int SeekingCooldownMS = 1000;  ///< Between attempts to lock on.
    float SeekingTurningAngleSEC = 3;
    SeekingExpect SeekingExpectTarget = SeekingExpect::Random;
    bool IsBindingOrbit = false;  ///< Circles the unit it is bound to.
    float OrbitDistance = 0;

    int MaxAffectUnit = 0;        ///< 0: any number.
    bool HitOnExplosion = false;  ///< Ends at its first hit.
    Ref<KeyFrame> HitOnExplosionKeyFrame;
    int HitIntervalMS = 0;  ///< 0 hits each unit once.
    Ref<KeyFrame> HitIntervalKeyFrame;
    std::vector<Ref<KeyFrame>> KeyFrames;

    std::string FileName;
    std::string FileNameSpawn;
    std::string FileNameDestory;
    bool IsCycAnim = true;
    Ref<LaunchEffect> TargetEffect;  ///< A warning shown where it will land.
    SkillTemplate::CastTarget ExpectTarget = SkillTemplate::CastTarget::Enemy;
    bool RemoveOnTargetDeactive = false;  ///< Ends when its target dies or leaves.
    Ref<ISpellProperties> Properties = ISpellProperties::Create();

    int TemplateID() const override { return ID; }
    Ref<SpellTemplate> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

}  // namespace tarvex::zone
