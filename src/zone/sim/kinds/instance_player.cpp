/*
 * Routes a client's actions to the states of its unit, and keeps the player's quest records and
 * kills. What an action does depends on the current state: during a skill, movement orders steer
 * or cancel the skill instead of starting a walk. The sync mode decides who moves the unit: either
 * the stick drives controlMove_ here, or the client reports positions and updateMove_ only shows
 * the walk. focus_ holds the ordered target, which an ordinary walk drops and which guard mode
 * takes up again in place of idling.
 */
#include "zone/sim/kinds/instance_player.h"

#include "zone/model/geometry/math_vector.h"
#include "zone/model/geometry/move_helper.h"
#include "zone/model/messages/position_messages.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/messages/unit_actions.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/templates/config.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/states/basic_states.h"
#include "zone/sim/states/follow_states.h"
#include "zone/sim/states/state_damage.h"
#include "zone/sim/states/state_skill.h"

namespace tarvex::zone {

/// Walks the way the stick points, until another state takes over.
class InstancePlayer::StateControlMove : public State {
public:
    explicit StateControlMove(InstanceUnit& unit) : State(unit) {}

    float Direction() const { return direction_; }
    // Only the angle of the stick is kept, so how far it is pushed does not affect the speed.
    void SetAction(const UnitAxisAction& axis) { direction_ = MathVector::getDegree(axis.dx8, axis.dy8); }

    bool onBlock(State&) override { return true; }

private:
    void onStart() override { unit().SendMove(); }

    void onUpdate() override {
        unit().SetDirection(direction_);
        unit().moveBlockTo(direction_, unit().MoveSpeedSEC(), IntervalMS());
        unit().SendMove();
    }

    float direction_ = 0;
};

/// Only shows the unit as walking, while its client reports the positions.
class InstancePlayer::StateUpdateMove : public State {
public:
    explicit StateUpdateMove(InstanceUnit& unit) : State(unit) {}

    bool onBlock(State&) override { return true; }

private:
    void onStart() override { unit().SendMove(); }
    void onUpdate() override { unit().SendMove(); }
};

InstancePlayer::InstancePlayer(InstanceZone& zone, const UnitInfo& info, std::string name, std::uint8_t force,
                               int level)
    : InstanceUnit(zone, info, std::move(name), force, level),
      controlMove_(MakeRef<StateControlMove>(*this)),
      updateMove_(MakeRef<StateUpdateMove>(*this)) {
    SetPlayerUUID(Name());
}

std::string InstancePlayer::PlayerUUID() const {
    return SyncInfo().PlayerUUID.value_or("");
}

void InstancePlayer::SetPlayerUUID(std::string uuid) {
    SyncInfo().PlayerUUID = std::move(uuid);
}

bool InstancePlayer::IntersectObj() const {
    // The zone's setting can switch off collisions with objects for players; otherwise the base
    // class decides.
    return !Parent().CFG().PLAYER_NONE_TOUCH && InstanceUnit::IntersectObj();
}

void InstancePlayer::onAdded() {
    InstanceUnit::onAdded();
    idle();
}

void InstancePlayer::onUpdate() {
    InstanceUnit::onUpdate();
    if (InstanceUnit* target = focus_.ActiveTarget()) cancelCurrentSkillToTarget(*target, /*autoFocusNearTarget=*/true);
}

void InstancePlayer::onNewStateBeginChange(State*, Ref<State>& newState) {
    if (!IsGuard || !newState->Is<StateIdle>()) return;
    if (focus_.ActiveTarget()) {
        // newState is a reference, so this assignment redirects the change under way and the
        // pursuit begins in place of the idle state.
        newState = focus_.State();
    } else {
        focus_.Drop();
    }
}

// The victim enters itself in its killer's list, and only if the killer is a player. Someone
// killed twice by the same player is listed twice.
void InstancePlayer::onDead(InstanceUnit& killer) {
    if (auto* player = dynamic_cast<InstancePlayer*>(&killer)) player->killedPlayers_.push_back(PlayerUUID());
}

// ---- Actions

bool InstancePlayer::doRequest(ActorRequest& req) {
    // The result tells whether the request was of a known type, not whether the skill launched;
    // doLaunchSkill sends that answer itself.
    const auto* launch = dynamic_cast<UnitLaunchSkillAction*>(&req);
    if (launch) doLaunchSkill(*launch);
    return launch != nullptr;
}

// The first matching type ends the search, and an action of an unlisted type has no effect.
void InstancePlayer::onAction(ObjectAction& action) {
    if (IsDead()) return;
    if (const auto* move = dynamic_cast<UnitMoveAction*>(&action)) return doMove(*move);
    if (const auto* axis = dynamic_cast<UnitAxisAction*>(&action)) return doAxis(*axis);
    if (const auto* face = dynamic_cast<UnitFaceToAction*>(&action)) return doFaceTo(face->Direction);
    if (dynamic_cast<UnitStopMoveAction*>(&action)) return doStopMove();
    if (const auto* guard = dynamic_cast<UnitGuardAction*>(&action)) return doGuard(guard->guard);
    if (const auto* launch = dynamic_cast<UnitLaunchSkillAction*>(&action)) return doLaunchSkill(*launch);
    if (const auto* focus = dynamic_cast<UnitFocuseTargetAction*>(&action)) return doFocusTarget(focus->targetUnitID);
    if (const auto* pick = dynamic_cast<UnitPickObjectAction*>(&action)) return doPickObject(pick->PickableObjectID);
    if (const auto* chat = dynamic_cast<ChatAction*>(&action)) return doChat(*chat);
    if (const auto* report = dynamic_cast<UnitUpdatePosAction*>(&action)) return doUnitUpdatePos(*report);
    if (const auto* sync = dynamic_cast<UnitSetSyncModeAction*>(&action)) return doSetSyncMode(sync->Mode);
    if (const auto* use = dynamic_cast<UnitUseItemAction*>(&action)) UseInventoryItem(use->Index, use->Count);
}

bool InstancePlayer::IsIdleOrMoving() const {
    return CurrentActionStatus() == UnitActionStatus::Idle || CurrentActionStatus() == UnitActionStatus::Move;
}

void InstancePlayer::doMove(const UnitMoveAction& move) {
    if (const auto skill = As<StateSkill>(CurrentState())) return skill->setMoveTo(Vector2(move.x, move.y));
    // If the focus stayed, guard mode would turn the idle state at the end of the walk into a
    // pursuit of the old target.
    focus_.Drop();
    moveTo(move.x, move.y);
}

void InstancePlayer::doAxis(const UnitAxisAction& axis) {
    if (const auto skill = As<StateSkill>(CurrentState())) return SteerSkill(*skill, axis);
    // Comes after the skill check, so the stick still steers a skill when the client moves the
    // unit. The walk itself is then left to doUnitUpdatePos.
    if (IsMovedByClient()) return;
    focus_.Drop();
    if (axis.IsZero()) return idle();
    // If controlMove_ is already the current state, this alone turns the walk.
    controlMove_->SetAction(axis);
    changeState(controlMove_);
}

void InstancePlayer::SteerSkill(StateSkill& skill, const UnitAxisAction& axis) {
    if (axis.IsZero()) return skill.setMoveTo(std::nullopt);
    // Also needed when controlMove_ is not going to run, because it turns the stick into the angle
    // used below.
    controlMove_->SetAction(axis);
    if (skill.IsCancelable) {
        focus_.Drop();
        // The state that replaces the skill must suit the sync mode: controlMove_ would move the
        // unit here while the client reports positions of its own.
        skill.block(IsMovedByClient() ? Ref<State>(updateMove_) : Ref<State>(controlMove_));
    } else {
        // A skill that cannot be cancelled gets a point as far ahead as the unit walks in the
        // skill's whole time. For 2000 ms at a speed of 3 per second, that is 6 away from the
        // current position.
        Vector2 point = Pos();
        MathVector::movePolar(point, controlMove_->Direction(),
                              MoveHelper::GetDistance(skill.TotalTimeMS, MoveSpeedSEC()));
        skill.setMoveTo(point);
    }
}

void InstancePlayer::doFaceTo(float direction) {
    if (IsIdleOrMoving()) SetDirection(direction);
}

void InstancePlayer::doStopMove() {
    focus_.Drop();
    // Only these two walks are stopped here. A walk shown by updateMove_ goes on until the client
    // reports that it is idle.
    if (!IsInState<StateMove, StateControlMove>()) return;
    idle();
    SendIdle();
}

void InstancePlayer::doGuard(bool guard) {
    IsGuard = guard;
    // Reads IsGuard, so it must follow the assignment. Guard mode puts skills under the server's
    // control even when the client moves the unit.
    DecideSkillControl();
    if (!guard) focus_.Drop();
    onResetAI();
}

void InstancePlayer::doSetSyncMode(SyncMode mode) {
    syncMode_ = mode;
    DecideSkillControl();
}

void InstancePlayer::doLaunchSkill(const UnitLaunchSkillAction& request) {
    const LaunchSkillParam param{request.TargetObjID, request.SpellTargetPos, request.IsAutoFocusNearTarget(),
                                 request.MessageID()};
    const Ref<StateSkill> state = launchSkill(request.SkillID, param);
    // Success is answered with the skill's data and the aim, failure with the unit's ID alone;
    // either way the request gets its response.
    const auto response = state ? MakeRef<UnitLaunchSkillResponse>(
                                      ID(), *state->SkillData(), state->Skill()->ActionIndex(), state->ActionSpeed,
                                      param.AutoFocusNearTarget, param.SpellTargetPos, param.TargetUnitID)
                                : MakeRef<UnitLaunchSkillResponse>(ID());
    Parent().sendActorResponse(*this, request, response);
}

void InstancePlayer::doFocusTarget(int targetUnitID) {
    // When Start turns the new target down, the former focus goes too instead of living on.
    if (!focus_.Start(*this, Parent().getUnit(targetUnitID), /*autoFocusNearTarget=*/true)) focus_.Drop();
}

void InstancePlayer::doPickObject(int objectID) {
    // An ID that yields no item is ignored.
    if (auto* item = dynamic_cast<InstanceItem*>(Parent().getObject(objectID))) item->PickItem(*this);
}

void InstancePlayer::doChat(const ChatAction& chat) {
    const auto event = MakeRef<ChatEvent>(chat.To);
    event->FromPlayerUUID = PlayerUUID();
    event->Message = chat.Message;
    if (chat.To == ChatMessageType::PlayerToForce) {
        event->Force = Force();
    } else if (chat.To == ChatMessageType::PlayerToPlayer) {
        // A private message that names no player, or one that the zone does not find, is dropped
        // without notice to the sender.
        if (!chat.TargetPlayerUUID || !Parent().getPlayerByUUID(*chat.TargetPlayerUUID)) return;
        event->ToPlayerUUID = chat.TargetPlayerUUID;
    } else if (chat.To != ChatMessageType::PlayerToAll) {
        return;  // a player may not speak as the system
    }
    Parent().queueEvent(event);
}

void InstancePlayer::doUnitUpdatePos(const UnitUpdatePosAction& report) {
    // Reports count only in the mode where the client moves the unit. A unit that is being hit or
    // is dead stays where the server has it.
    if (!IsMovedByClient() || IsInState<StateDamage, StateDead>()) return;
    const bool isCasting = IsInState<StateSkill>();
    if (!isCasting && !IsIdleOrMoving()) return;

    SetDirection(report.d);
    setPos(report.x, report.y, IntersectMap());
    // A cast takes only the direction and position from the report; acting on the status as well
    // would ask the skill to give way to a walk or to idling.
    if (isCasting) return;
    if (report.st == UnitActionStatus::Move) changeState(updateMove_);
    if (report.st == UnitActionStatus::Idle) idle();
}

// ---- Quests

void InstancePlayer::InitQuestData(const std::vector<Ref<QuestData>>& datas) {
    for (const Ref<QuestData>& data : datas) {
        // Null records and those without a quest ID are left out.
        if (data && !data->QuestID.empty()) quests_.Put(data->QuestID, data);
    }
}

Ref<QuestData> InstancePlayer::QuestAccepted(const std::string& quest) {
    if (quest.empty()) return nullptr;
    const auto data = MakeRef<QuestData>(quest);
    data->State = QuestState::Accepted;
    return quests_.Put(quest, data);
}

Ref<QuestData> InstancePlayer::QuestCommitted(const std::string& quest) {
    return EndQuest(quest, QuestState::Commited);
}

Ref<QuestData> InstancePlayer::QuestDropped(const std::string& quest) {
    return EndQuest(quest, QuestState::Uncharted);
}

// Takes the record out before marking it, so the final state is seen only on the returned record.
// Ending the same quest again gives null.
Ref<QuestData> InstancePlayer::EndQuest(const std::string& quest, QuestState state) {
    Ref<QuestData> data = quests_.RemoveByKey(quest);
    if (data) data->State = state;
    return data;
}

Ref<QuestData> InstancePlayer::QuestStatusChanged(const std::string& quest, const std::string& key,
                                                  const std::string& value) {
    Ref<QuestData> data = quests_.Get(quest);
    if (data) data->Attributes.Put(key, value);
    return data;
}

bool InstancePlayer::IsQuestAccepted(const std::string& quest) const {
    const Ref<QuestData> data = quests_.Get(quest);
    // Being in the table is not enough, because InitQuestData stores records in whatever state
    // they come.
    return data && data->State == QuestState::Accepted;
}

// A missing quest or key gives nullopt, which differs from a key whose value is an empty string.
std::optional<std::string> InstancePlayer::GetQuestStatus(const std::string& quest, const std::string& key) const {
    const Ref<QuestData> data = quests_.Get(quest);
    const std::string* value = data ? data->Attributes.Find(key) : nullptr;
    return value ? std::optional(*value) : std::nullopt;
}

}  // namespace tarvex::zone
