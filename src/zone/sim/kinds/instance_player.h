#pragma once

#include <optional>

#include "zone/sim/ai/targeting.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/quest_adapter.h"

namespace tarvex::zone {

class ActorRequest;
class ChatAction;
class UnitAxisAction;
class UnitLaunchSkillAction;
class UnitMoveAction;
class UnitUpdatePosAction;

/// The unit of a person: turns a client's actions into states, and carries that person's quests. Actions that make no
/// sense at the moment are ignored; only a skill launch is answered.
class InstancePlayer : public InstanceUnit {
public:
    class StateControlMove;
    class StateUpdateMove;

    /// The name also serves as `PlayerUUID` until one is set.
    InstancePlayer(InstanceZone& zone, const UnitInfo& info, std::string name, std::uint8_t force, int level);

    std::string PlayerUUID() const;
    void SetPlayerUUID(std::string uuid);
    /// In the order of the kills.
    const std::vector<std::string>& KilledPlayersID() const { return killedPlayers_; }

    bool IsPlayer() const override { return true; }
    bool IntersectObj() const override;
    bool IsSkillControllableByServer() const override { return isSkillControlledByServer_; }

    /// False for a request that it does not know.
    virtual bool doRequest(ActorRequest& req);

    // What the quest adapter reports. Those that return a record return none for an unknown quest.
    virtual void InitQuestData(const std::vector<Ref<QuestData>>& datas);
    /// Starts the quest afresh even if it is running.
    virtual Ref<QuestData> QuestAccepted(const std::string& quest);
    virtual Ref<QuestData> QuestCommitted(const std::string& quest);
    virtual Ref<QuestData> QuestDropped(const std::string& quest);
    virtual Ref<QuestData> QuestStatusChanged(const std::string& quest, const std::string& key,
                                              const std::string& value);
    virtual bool IsQuestAccepted(const std::string& quest) const;
    virtual std::optional<std::string> GetQuestStatus(const std::string& quest, const std::string& key) const;

    std::string ClientID;  ///< Kept for the host.
    bool IsGuard = false;  ///< It returns to its ordered target whenever it would idle.

protected:
    void onUpdate() override;
    void onAdded() override;
    void onAction(ObjectAction& action) override;
    void onNewStateBeginChange(State* oldState, Ref<State>& newState) override;
    void onDead(InstanceUnit& killer) override;

private:
    bool IsMovedByClient() const { return syncMode_ == SyncMode::MoveByClient_PreSkillByClient; }
    bool IsIdleOrMoving() const;
    void DecideSkillControl() { isSkillControlledByServer_ = IsGuard || !IsMovedByClient(); }

    void doMove(const UnitMoveAction& move);
    void doAxis(const UnitAxisAction& axis);
    void SteerSkill(StateSkill& skill, const UnitAxisAction& axis);
    void doFaceTo(float direction);
    void doStopMove();
    void doGuard(bool guard);
    void doSetSyncMode(SyncMode mode);
    void doLaunchSkill(const UnitLaunchSkillAction& request);
    void doFocusTarget(int targetUnitID);
    void doPickObject(int objectID);
    void doChat(const ChatAction& chat);
    void doUnitUpdatePos(const UnitUpdatePosAction& report);

    Ref<QuestData> EndQuest(const std::string& quest, QuestState state);

    Chase focus_;
    Ref<StateControlMove> controlMove_;
    Ref<StateUpdateMove> updateMove_;
    SyncMode syncMode_ = SyncMode::ForceByServer;
    bool isSkillControlledByServer_ = true;
    std::vector<std::string> killedPlayers_;
    HashMap<std::string, Ref<QuestData>> quests_;
};

}  // namespace tarvex::zone
