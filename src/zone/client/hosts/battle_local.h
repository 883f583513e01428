#pragma once

#include "zone/client/hosts/abstract_battle.h"
#include "zone/sim/instance_zone_listener.h"

namespace tarvex::zone {

class BattleRecorder;
class EditorScene;
class ISceneScriptFactory;
class TVXReplayRecorder;
class TVXValidateRecorder;

/// Runs a zone in this process. All that the zone puts out is offered for recording and then goes to the layer. The
/// owner ticks `Zone()` between `BeginUpdate` and `Update`.
class BattleLocal : public AbstractBattle, private InstanceZoneListener {
public:
    /// The installed factory builds the zone, which may change `scene`. A space cell is `splitDIV` terrain cells wide.
    BattleLocal(Ref<EditorTemplates> data_root, const Ref<zone::SceneData>& scene, int splitDIV,
                Ref<ISceneScriptFactory> scriptEngine);

    EditorScene& Zone() const { return *zone_; }
    const Ref<zone::SceneData>& SceneData() const;

    std::int64_t RecvPackages() const override { return recvPacks_; }
    std::int64_t SendPackages() const override { return sendPacks_; }

    /// Takes effect at the zone's next tick. The actor is its sender, if the layer has one.
    void SendAction(const Ref<Action>& action) override;

private:
    virtual void Record(const Ref<Event>& e, std::int64_t passTimeMS) = 0;

    void onEventHandler(const Ref<Event>& e) override;
    void onResponseHandler(InstanceZoneObject& obj, const ActorRequest& req, const Ref<ActorResponse>& rsp) override;

    Ref<EditorScene> zone_;
    InstanceZoneObject* sender_ = nullptr;
    std::int64_t recvPacks_ = 0;
    std::int64_t sendPacks_ = 0;
};

/// A local zone of any rules, with one record of everything.
class BattleLocalPlay final : public BattleLocal {
public:
    using BattleLocal::BattleLocal;

    void SetRecoder(Ref<BattleRecorder> recorder) { recorder_ = std::move(recorder); }

private:
    void Record(const Ref<Event>& e, std::int64_t passTimeMS) override;

    Ref<BattleRecorder> recorder_;
};

/// The host of the game's battles, with one record for replays and one for the server's check.
class TVXBattleLocalPlay final : public BattleLocal {
public:
    using BattleLocal::BattleLocal;

    /// Either may be none.
    void SetRecoder(Ref<TVXReplayRecorder> replayRecorder, Ref<TVXValidateRecorder> validateRecorder);
    /// For good. The layer is still fed.
    void StopRecorder() { isCanRecorder_ = false; }
    bool IsCanRecorder() const { return isCanRecorder_; }

private:
    void Record(const Ref<Event>& e, std::int64_t passTimeMS) override;

    Ref<TVXReplayRecorder> replayRecorder_;
    Ref<TVXValidateRecorder> validateRecorder_;
    bool isCanRecorder_ = true;
};

}  // namespace tarvex::zone
