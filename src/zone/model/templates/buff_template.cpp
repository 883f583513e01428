/*
 * Copies, prints, stores and describes a buff template and its key frames. The nested records hang
 * on Refs, so Clone takes two steps: CopyOf copies the fields and leaves both objects sharing
 * those records, then Unshare gives the copy its own. One field list per class sets the stored
 * order, and Describe registers the same fields under text names. A new field therefore has to be
 * entered in both places, and in Clone too if it is a Ref or a vector of Refs.
 */
#include "zone/model/templates/buff_template.h"

#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "zone/model/templates/absent_if_empty.h"
#include "zone/model/templates/copying.h"
#include "zone/model/templates/marks.h"
#include "zone/model/templates/skill_template.h"

namespace tarvex::zone {

Ref<BuffTemplate::KeyFrame> BuffTemplate::KeyFrame::Clone() const {
    auto copy = CopyOf(*this);
    // The four fields that KeyFrame adds are all Refs. Without this step, an edit to the copy's
    // Attack would also change the source frame.
    Unshare(copy->Effect, copy->Spell, copy->Attack, copy->Item);
    return copy;
}

// The stored order differs from the declared one.
TARVEX_EXTERNAL_FIELDS_AFTER(BuffTemplate::KeyFrame, BaseKeyFrame, Spell, Effect, Attack, Item)

Ref<BuffTemplate> BuffTemplate::Clone() const {
    auto copy = CopyOf(*this);
    // KeyFrames, UnitSkills and OverlayBindingEffect are vectors that Unshare clones entry by
    // entry, so three frames become three new frames at the same positions. Cloning a frame runs
    // KeyFrame::Clone, which takes the copy one level deeper.
    Unshare(copy->HitKeyFrame, copy->KeyFrames, copy->EndKeyFrame, copy->UnitTrigger, copy->UnitBaseSkillID,
            copy->UnitSkills, copy->BindingEffect, copy->OverlayBindingEffect, copy->Properties);
    return copy;
}

std::string BuffTemplate::ToString() const {
    // Name "Burn" with ID 12 gives "Burn(12)"; an empty name leaves "(12)".
    return FormatText("{0}({1})", Name, ID);
}

// The stored order differs from the declared one.
TARVEX_EXTERNAL_FIELDS(BuffTemplate, ID, wire::AbsentIfEmpty(Name), wire::AbsentIfEmpty(IconName), LifeTimeMS,
                       ClientVisible, HitIntervalMS, HitKeyFrame, KeyFrames, EndKeyFrame,
                       wire::AbsentIfEmpty(LockStateAction), IsNoneBlock, IsInvisible, IsInvincible, MakeStun,
                       UnitTrigger, MakeAvatar, wire::AbsentIfEmpty(UnitFileName), UnitChangeSkills, UnitBaseSkillID,
                       UnitSkills, UnitKeepSkillsID, IsOverlay, MaxOverlay, IsPassive, BindingEffect,
                       OverlayBindingEffect, ExclusiveCatgory, ExclusivePriority, wire::InPlace(Properties),
                       wire::AbsentIfEmpty(Attributes))

void BuffTemplate::Describe() {
    using T = BuffTemplate;
    // KeyFrame declares no Describe, so the enclosing class registers it.
    Class<KeyFrame, BaseKeyFrame>("VizireVA.Zone.BuffTemplate+KeyFrame")
        .TypeId(0x4106)
        .Field("Effect", &KeyFrame::Effect)
        .Field("Spell", &KeyFrame::Spell)
        .Field("Attack", &KeyFrame::Attack)
        .Field("Item", &KeyFrame::Item)
        .Method("Clone", &KeyFrame::Clone);
    // A Mark follows the Field it qualifies, so move the two together. UnitBaseSkillID holds a
    // LaunchSkill record despite its name and has no template mark here; UnitKeepSkillsID is a
    // vector of plain ids and takes the plural TemplatesID.
    Class<T, ITemplateData>("VizireVA.Zone.BuffTemplate")
        .TypeId(0x4006)
        .Field("ID", &T::ID)
        .Field("Name", &T::Name)
        .Mark(marks::LocalizationText{})
        .Field("IconName", &T::IconName)
        .Field("ClientVisible", &T::ClientVisible)
        .Field("LifeTimeMS", &T::LifeTimeMS)
        .Field("HitIntervalMS", &T::HitIntervalMS)
        .Field("HitKeyFrame", &T::HitKeyFrame)
        .Field("KeyFrames", &T::KeyFrames)
        .Field("EndKeyFrame", &T::EndKeyFrame)
        .Field("LockStateAction", &T::LockStateAction)
        .Field("IsNoneBlock", &T::IsNoneBlock)
        .Field("IsInvisible", &T::IsInvisible)
        .Field("IsInvincible", &T::IsInvincible)
        .Field("MakeStun", &T::MakeStun)
        .Field("UnitTrigger", &T::UnitTrigger)
        .Field("MakeAvatar", &T::MakeAvatar)
        .Field("UnitFileName", &T::UnitFileName)
        .Mark(marks::ResourceID{})
        .Field("UnitChangeSkills", &T::UnitChangeSkills)
        .Field("UnitBaseSkillID", &T::UnitBaseSkillID)
        .Field("UnitSkills", &T::UnitSkills)
        .Field("UnitKeepSkillsID", &T::UnitKeepSkillsID)
        .Mark(marks::TemplatesID{TypeOf<SkillTemplate>()})
        .Field("IsOverlay", &T::IsOverlay)
        .Field("MaxOverlay", &T::MaxOverlay)
        .Field("IsPassive", &T::IsPassive)
        .Field("BindingEffect", &T::BindingEffect)
        .Field("OverlayBindingEffect", &T::OverlayBindingEffect)
        .Field("ExclusiveCatgory", &T::ExclusiveCatgory)
        .Field("ExclusivePriority", &T::ExclusivePriority)
        .Field("Properties", &T::Properties)
        .Field("Attributes", &T::Attributes)
        .Method("Clone", &T::Clone);
}

}  // namespace tarvex::zone
