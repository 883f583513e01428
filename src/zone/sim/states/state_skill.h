#pragma once

#include <optional>
#include <vector>

#include "zone/model/templates/skill_template.h"
#include "zone/sim/states/state.h"
#include "zone/sim/support/popup_key_frames.h"
#include "zone/sim/unit/skill_state.h"

namespace tarvex::zone {

class HitMoveSpeed;

/// One launch of a skill: plays its actions in turn, and carries out each key frame when its time has come. Made only
/// by `InstanceUnit::launchSkill`.
class StateSkill : public State {
public:
    StateSkill(InstanceUnit& unit, Ref<SkillState> skill, const LaunchSkillParam& param, float actionSpeed);

    const Ref<SkillState>& Skill() const { return skill_; }
    const Ref<SkillTemplate>& SkillData() const { return skill_->Data; }
    bool IsDone() const { return isDone_; }
    bool IsMoveable() const { return SkillData()->IsMoveable; }
    bool IsFaceable() const { return SkillData()->IsFaceable; }
    /// The place of the running action among the skill's; 0 when none runs.
    int CurrentActionIndex() const;

    bool CanBlockByNewSkill(const SkillTemplate& sk) const;
    bool onBlock(State& newState) override;

    /// A player's steering, as far as the skill allows it. None stops the walk.
    void setMoveTo(std::optional<Vector2> pos);
    /// Ends the skill whatever its flags say, in favour of `newState` or, without one, of idling.
    void block(Ref<State> newState = nullptr);

    // Each action sets these five, and its key frames may change them.
    bool IsCancelableBySkill = false;
    bool IsCancelable = false;
    bool IsNoneBlock = false;  ///< Damage does not interrupt it.
    bool IsNoneTouch = false;  ///< Its dash passes through units.
    bool IsFaceToTarget = false;

    float ActionSpeed;
    /// A direction, as a vector, in which the caster turns at the end.
    std::optional<Vector2> StopFaceTo;
    /// Of all the skill's actions, at normal speed.
    int TotalTimeMS;

protected:
    void onStart() override;
    void onUpdate() override;
    void onStop() override;

private:
    using KeyFrame = UnitActionData::KeyFrame;

    template <class Flags>
    void TakeFlags(const Flags& flags);
    /// False when none is left.
    bool nextAction();
    void Aim();
    void doKeyFrame(const KeyFrame& frame);
    void Attack(const Ref<AttackProp>& attack);
    void CastSpell(const Ref<LaunchSpell>& spell);
    void Dash(const StartMove& move);
    void doActionMove();
    void doBodyHit();

    Ref<SkillState> skill_;
    LaunchSkillParam param_;
    InstanceUnit* target_ = nullptr;
    bool isDone_ = false;

    std::vector<Ref<UnitActionData>> actionsToCome_;  // last first
    Ref<UnitActionData> action_;
    PopupKeyFrames<KeyFrame> frames_;
    int actionTimeMS_ = 0;  // scaled by the action speed

    std::optional<Vector2> moveTo_;
    Ref<HitMoveSpeed> dash_;
    std::vector<InstanceUnit*> struckByBody_;
};

}  // namespace tarvex::zone
