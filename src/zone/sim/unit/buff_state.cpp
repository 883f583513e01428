/*
 * Runs one buff on a unit from start to end. OnStart applies its conditions, trigger and skills,
 * OnUpdate plays the key frames and periodic hits that are due, and OnEnd undoes conditions and
 * skills and plays the closing frame. Formula calls and key frames can end the buff midway, so
 * hasEnded_ is checked again after them.
 */
#include "zone/sim/unit/buff_state.h"

#include <limits>

#include "core/reflection/describe.h"
#include "core/reflection/lifetimes.h"
#include "core/util/numbers.h"
#include "zone/model/plugin/formula.h"
#include "zone/sim/attack_source.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"

namespace tarvex::zone {

// The data parameter has been moved from, so the later initialisers read data_, which must be
// declared before the members that use it.
BuffState::BuffState(Ref<BuffTemplate> data, InstanceUnit& owner, std::uint8_t overlayLevel, bool equip)
    : UnitPart(owner),
      data_(std::move(data)),
      owner_(owner),
      hitInterval_(data_->HitIntervalMS),
      keyFrames_(data_->KeyFrames),
      cast_(owner.Parent().CurrentCast()),
      totalTime_(data_->LifeTimeMS),
      overlayLevel_(overlayLevel),
      isEquip_(equip) {}

void BuffState::OnStart(InstanceUnit* sender) {
    sender_ = sender;
    owner_.Formula().OnBuffBegin(owner_, *this, sender);
    // If the formula has just ended the buff, going on would apply effects after OnEnd has already
    // run.
    if (hasEnded_) return;
    owner_.StartConditionsOf(*this);
    if (data_->UnitTrigger) owner_.addTrigger(data_->UnitTrigger->TriggerTemplateID, this);
    if (data_->UnitChangeSkills) owner_.InitSkills(data_->UnitBaseSkillID, data_->UnitSkills);
    owner_.Parent().unitGotBuffCallBack(owner_, *this);
}

int BuffState::TimeLeftMS() const {
    return isEquip_ ? std::numeric_limits<int>::max() : totalTime_ - passTime_;
}

void BuffState::AddLifeTimeMS(int timeMS) {
    // Added as double, because two large ints could overflow before ToInt narrows the sum.
    totalTime_ = ToInt(static_cast<double>(totalTime_) + timeMS);
    if (!hasEnded_ && timeMS > 0) owner_.StartConditionsOf(*this);
}

void BuffState::OnUpdate(int intervalMS) {
    const auto cast = owner_.Parent().ContinueCast(cast_);
    // Uses the time before this update: with updates of 50, a frame at 100 plays in the third one.
    for (const auto& frame : keyFrames_.PopKeyFrames(passTime_)) {
        if (!hasEnded_) doKeyFrame(frame);
    }
    if (!hasEnded_ && hitInterval_.Update(intervalMS)) PlayPeriodicHit();
    // OnEnd has set passTime_ to the full lifetime, which must not grow further.
    if (!hasEnded_) passTime_ += intervalMS;
}

void BuffState::PlayPeriodicHit() {
    doKeyFrame(data_->HitKeyFrame);
    // The first hit comes on the first update and passes tick count 0; the next passes 1.
    if (!hasEnded_) owner_.Formula().OnBuffUpdate(owner_, *this, hitInterval_.TotalTickCount());
}

void BuffState::OnEnd() {
    const auto cast = owner_.Parent().ContinueCast(cast_);
    // Set before anything else, so that code reached from the steps below already sees the buff as
    // ended.
    hasEnded_ = true;
    passTime_ = totalTime_;
    owner_.EndConditionsOf(*this);
    doKeyFrame(data_->EndKeyFrame);
    if (data_->UnitChangeSkills) owner_.RestoreSkills();
    owner_.Formula().OnBuffEnd(owner_, *this);
}

// Does not check hasEnded_ itself, because OnEnd needs it to play the end frame; other callers
// check first. Attacks and spells are credited to the sender, or to the owner if there is none,
// but are aimed at the owner.
void BuffState::doKeyFrame(const Ref<BuffTemplate::KeyFrame>& frame) {
    if (!frame) return;
    InstanceUnit& author = sender_ ? *sender_ : owner_;
    if (frame->Attack) owner_.doHitAttack(author, *MakeRef<AttackSource>(*this, frame->Attack));
    owner_.PlayEffect(frame->Effect);
    if (frame->Spell) owner_.Parent().unitLaunchSpell(author, frame->Spell, owner_.X(), owner_.Y(), owner_.ID());
    if (frame->Item) owner_.UseItem(frame->Item->ItemTemplateID, &owner_);
}

void BuffState::Describe() {
    using T = BuffState;
    // Lookups use these strings, so renaming a C++ member must leave them unchanged.
    Class<T>("VizireVA.Zone.Instance.InstanceUnit+BuffState")
        .Mark(UnsafeWhenGone{})
        .Property("Data", &T::Data)
        .Property("ID", &T::ID)
        .Property("OverlayLevel", &T::OverlayLevel)
        .Property("PassTimeMS", &T::PassTimeMS)
        .Property("LifeTimeMS", &T::LifeTimeMS)
        .Property("IsEquip", &T::IsEquip, &T::SetIsEquip)
        .Method("IsEnd", &T::IsEnd)
        .Method("AddLifeTimeMS", &T::AddLifeTimeMS);
}

}  // namespace tarvex::zone
