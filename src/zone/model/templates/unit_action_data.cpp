/*
 * Copies, prints and describes unit actions, the timed steps that a skill queues up. An action
 * holds a list of key frames, and a frame can carry a `StatusChange`, so cloning has to reach
 * through these levels. The status flags occur twice, as fields of the action itself and in
 * `StatusChange`, with the same names and in the same order.
 */
#include "zone/model/templates/unit_action_data.h"

#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "zone/model/templates/absent_if_empty.h"
#include "zone/model/templates/copying.h"
#include "zone/model/templates/marks.h"

namespace tarvex::zone {

// Holds only flags, so a plain copy is already a deep one and nothing needs `Unshare`.
Ref<UnitActionData::StatusChange> UnitActionData::StatusChange::Clone() const {
    return CopyOf(*this);
}

std::string UnitActionData::StatusChange::ToString() const {
    // Each flag that is set adds a Chinese phrase with its own comma, and the others add an empty
    // text. `IsCancelable` with `IsNoneBlock` gives "移动可取消,霸体,", and no flags at all give an empty
    // string.
    return FormatText("{0}{1}{2}{3}{4}{5}", IsCancelable ? "移动可取消," : "", IsCancelableBySkill ? "技能可取消," : "",
                      IsNoneBlock ? "霸体," : "", IsNoneTouch ? "无碰撞," : "", IsFaceToTarget ? "面向目标," : "",
                      IsInvisible ? "隐身," : "");
}

TARVEX_EXTERNAL_FIELDS(UnitActionData::StatusChange, IsCancelable, IsCancelableBySkill, IsNoneBlock, IsNoneTouch,
                       IsFaceToTarget, IsInvisible)

Ref<UnitActionData::KeyFrame> UnitActionData::KeyFrame::Clone() const {
    auto copy = CopyOf(*this);
    // All six payloads are references, so each has to be named here; one left out would stay
    // shared between the two frames.
    Unshare(copy->Spell, copy->Effect, copy->Attack, copy->SelfBuff, copy->Move, copy->ChangeStatus);
    return copy;
}

// The binary form goes by position and carries no names, so reordering this list would make
// existing data read into the wrong members.
TARVEX_EXTERNAL_FIELDS_AFTER(UnitActionData::KeyFrame, BaseKeyFrame, Spell, Effect, Attack, SelfBuff, Move,
                             ChangeStatus)

Ref<UnitActionData> UnitActionData::Clone() const {
    auto copy = CopyOf(*this);
    // The frames and `BodyHit` are the parts held by reference. Without this step, editing a frame
    // of the clone would alter the source action.
    Unshare(copy->KeyFrames, copy->BodyHit);
    return copy;
}

std::string UnitActionData::ToString() const {
    // An action Attack1 of 800 ms reads "动作: Attack1 (800(毫秒))", where the last word means
    // milliseconds.
    return FormatText("动作: {0} ({1}(毫秒))", ActionName, TotalTimeMS);
}

TARVEX_EXTERNAL_FIELDS(UnitActionData, TotalTimeMS, wire::AbsentIfEmpty(ActionName),
                       wire::AbsentIfEmpty(ActionEffectFileName), IsCycAction, IsCancelable, IsCancelableBySkill,
                       IsNoneBlock, IsNoneTouch, IsFaceToTarget, IsInvisible, KeyFrames, BodyHit, BodyHitSize,
                       BodyHitNextAction)

void UnitActionData::Describe() {
    using T = UnitActionData;
    // Both nested classes are described here together with the action that owns them. A flag added
    // to `StatusChange` also needs a place in its binary list and in its `ToString`.
    Class<StatusChange, IExternalizable>("VizireVA.Zone.UnitActionData+StatusChange")
        .TypeId(0x4107)
        .Field("IsCancelable", &StatusChange::IsCancelable)
        .Field("IsCancelableBySkill", &StatusChange::IsCancelableBySkill)
        .Field("IsNoneBlock", &StatusChange::IsNoneBlock)
        .Field("IsNoneTouch", &StatusChange::IsNoneTouch)
        .Field("IsFaceToTarget", &StatusChange::IsFaceToTarget)
        .Field("IsInvisible", &StatusChange::IsInvisible)
        .Method("Clone", &StatusChange::Clone);
    Class<KeyFrame, BaseKeyFrame>("VizireVA.Zone.UnitActionData+KeyFrame")
        .TypeId(0x4104)
        .Field("Spell", &KeyFrame::Spell)
        .Field("Effect", &KeyFrame::Effect)
        .Field("Attack", &KeyFrame::Attack)
        .Field("SelfBuff", &KeyFrame::SelfBuff)
        .Field("Move", &KeyFrame::Move)
        .Field("ChangeStatus", &KeyFrame::ChangeStatus)
        .Method("Clone", &KeyFrame::Clone);
    // Here the described order happens to match the stored one, but the two lists are separate and
    // a new field needs an entry in each. `ActionEffectFileName` is the one field marked as a
    // resource.
    Class<T, IExternalizable>("VizireVA.Zone.UnitActionData")
        .TypeId(0x4004)
        .Field("TotalTimeMS", &T::TotalTimeMS)
        .Field("ActionName", &T::ActionName)
        .Field("ActionEffectFileName", &T::ActionEffectFileName)
        .Mark(marks::ResourceID{})
        .Field("IsCycAction", &T::IsCycAction)
        .Field("IsCancelable", &T::IsCancelable)
        .Field("IsCancelableBySkill", &T::IsCancelableBySkill)
        .Field("IsNoneBlock", &T::IsNoneBlock)
        .Field("IsNoneTouch", &T::IsNoneTouch)
        .Field("IsFaceToTarget", &T::IsFaceToTarget)
        .Field("IsInvisible", &T::IsInvisible)
        .Field("KeyFrames", &T::KeyFrames)
        .Field("BodyHit", &T::BodyHit)
        .Field("BodyHitSize", &T::BodyHitSize)
        .Field("BodyHitNextAction", &T::BodyHitNextAction)
        .Method("Clone", &T::Clone);
}

}  // namespace tarvex::zone
