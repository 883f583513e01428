/*
 * Copies spells and their key frames, and sets out their binary and described forms. A spell holds
 * key frames in three places, one for explosion, one for the hit interval and a timed list, and
 * each frame can carry an effect, a further spell, an attack and a summon. Cloning therefore has
 * to work on both levels. The field lists and `Describe` are kept separately and differ in order,
 * so a new field must be entered in each.
 */
#include "zone/model/templates/spell_template.h"

#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "zone/model/templates/absent_if_empty.h"
#include "zone/model/templates/copying.h"
#include "zone/model/templates/marks.h"

namespace tarvex::zone {

// The copy brings `FrameMS` along from the base. The four payloads are references, which the copy
// would otherwise share with the source frame.
Ref<SpellTemplate::KeyFrame> SpellTemplate::KeyFrame::Clone() const {
    auto copy = CopyOf(*this);
    Unshare(copy->Effect, copy->Spell, copy->Attack, copy->Summon);
    return copy;
}

// The stored order differs from the declared one.
TARVEX_EXTERNAL_FIELDS_AFTER(SpellTemplate::KeyFrame, BaseKeyFrame, Spell, Effect, Attack, Summon)

Ref<SpellTemplate> SpellTemplate::Clone() const {
    auto copy = CopyOf(*this);
    // These are the members held by reference; the others are plain values that `CopyOf` has
    // already duplicated. A reference left out of this call would stay shared, and changing it in
    // the clone would change the source spell too.
    Unshare(copy->HitOnExplosionKeyFrame, copy->HitIntervalKeyFrame, copy->KeyFrames, copy->TargetEffect,
            copy->Properties);
    return copy;
}

// A spell named Fireball with id 1001 reads "Fireball(1001)", the same form that skills use.
std::string SpellTemplate::ToString() const {
    return FormatText("{0}({1})", Name, ID);
}

// The stored order differs from the declared one.
TARVEX_EXTERNAL_FIELDS(SpellTemplate, ID, wire::AbsentIfEmpty(Name), LifeTimeMS, ClientVisible, BodyShape, BodySize,
                       FanAngle, RectWide, BodyHeight, MType, MSpeedSEC, RotateSpeedSEC, ParabolaHeight, SeekingRange,
                       SeekingCooldownMS, SeekingTurningAngleSEC, SeekingExpectTarget, MaxAffectUnit, IsBindingOrbit,
                       OrbitDistance, HitOnExplosion, HitOnExplosionKeyFrame, HitIntervalMS, HitIntervalKeyFrame,
                       KeyFrames, wire::AbsentIfEmpty(FileName), wire::AbsentIfEmpty(FileNameSpawn),
                       wire::AbsentIfEmpty(FileNameDestory), IsCycAnim, TargetEffect, ExpectTarget,
                       RemoveOnTargetDeactive, wire::InPlace(Properties))

void SpellTemplate::Describe() {
    using T = SpellTemplate;
    // The numbers behind these names start at 1 and skip 5: `AOE` is 4, `Binding` is 6 and
    // `SeekerMissile` is 10. A value can't be worked out from its place in this list, and closing
    // the gap in the enum would change the numbers of the five types after it.
    Enum<MotionType>("VizireVA.Zone.SpellTemplate+MotionType", {{"Immovability", MotionType::Immovability},
                                                                {"Straight", MotionType::Straight},
                                                                {"Missile", MotionType::Missile},
                                                                {"AOE", MotionType::AOE},
                                                                {"Binding", MotionType::Binding},
                                                                {"BindingTarget", MotionType::BindingTarget},
                                                                {"Cannon", MotionType::Cannon},
                                                                {"SelectTarget", MotionType::SelectTarget},
                                                                {"SeekerMissile", MotionType::SeekerMissile}});
    Enum<Shape>("VizireVA.Zone.SpellTemplate+Shape", {{"Round", Shape::Round}, {"Fan", Shape::Fan}});
    Enum<SeekingExpect>("VizireVA.Zone.SpellTemplate+SeekingExpect", {{"Random", SeekingExpect::Random},
                                                                      {"Nearest", SeekingExpect::Nearest},
                                                                      {"Farthest", SeekingExpect::Farthest}});
    // `KeyFrame` declares no `Describe` of its own, so it is described along with the spell.
    // `FrameMS` is missing here because the description of `BaseKeyFrame` already has it.
    Class<KeyFrame, BaseKeyFrame>("VizireVA.Zone.SpellTemplate+KeyFrame")
        .TypeId(0x4105)
        .Field("Effect", &KeyFrame::Effect)
        .Field("Spell", &KeyFrame::Spell)
        .Field("Attack", &KeyFrame::Attack)
        .Field("Summon", &KeyFrame::Summon)
        .Method("Clone", &KeyFrame::Clone);
    // The three file names each carry a `ResourceID` mark, which lets code that walks the
    // templates find the models and effects a spell needs. Each mark applies to the field directly
    // above it, so a field inserted in between would take the mark over. `ExpectTarget` has the
    // type `SkillTemplate::CastTarget`, whose value names are registered in
    // `SkillTemplate::Describe` and not here.
    Class<T, ITemplateData>("VizireVA.Zone.SpellTemplate")
        .TypeId(0x4005)
        .Field("ID", &T::ID)
        .Field("Name", &T::Name)
        .Mark(marks::LocalizationText{})
        .Field("LifeTimeMS", &T::LifeTimeMS)
        .Field("ClientVisible", &T::ClientVisible)
        .Field("BodyShape", &T::BodyShape)
        .Field("BodySize", &T::BodySize)
        .Field("FanAngle", &T::FanAngle)
        .Field("RectWide", &T::RectWide)
        .Field("BodyHeight", &T::BodyHeight)
        .Field("MType", &T::MType)
        .Field("MSpeedSEC", &T::MSpeedSEC)
        .Field("RotateSpeedSEC", &T::RotateSpeedSEC)
        .Field("ParabolaHeight", &T::ParabolaHeight)
        .Field("SeekingRange", &T::SeekingRange)
        .Field("SeekingCooldownMS", &T::SeekingCooldownMS)
        .Field("SeekingTurningAngleSEC", &T::SeekingTurningAngleSEC)
        .Field("SeekingExpectTarget", &T::SeekingExpectTarget)
        .Field("IsBindingOrbit", &T::IsBindingOrbit)
        .Field("OrbitDistance", &T::OrbitDistance)
        .Field("MaxAffectUnit", &T::MaxAffectUnit)
        .Field("HitOnExplosion", &T::HitOnExplosion)
        .Field("HitOnExplosionKeyFrame", &T::HitOnExplosionKeyFrame)
        .Field("HitIntervalMS", &T::HitIntervalMS)
        .Field("HitIntervalKeyFrame", &T::HitIntervalKeyFrame)
        .Field("KeyFrames", &T::KeyFrames)
        .Field("FileName", &T::FileName)
        .Mark(marks::ResourceID{})
        .Field("FileNameSpawn", &T::FileNameSpawn)
        .Mark(marks::ResourceID{})
        .Field("FileNameDestory", &T::FileNameDestory)
        .Mark(marks::ResourceID{})
        .Field("IsCycAnim", &T::IsCycAnim)
        .Field("TargetEffect", &T::TargetEffect)
        .Field("ExpectTarget", &T::ExpectTarget)
        .Field("RemoveOnTargetDeactive", &T::RemoveOnTargetDeactive)
        .Field("Properties", &T::Properties)
        .Method("Clone", &T::Clone);
}

}  // namespace tarvex::zone
