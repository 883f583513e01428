/*
 * Runs a zone in this process and feeds what it puts out to the layer. Actions go to the zone's
 * own queue; its events and responses meet in one handler, which counts them, offers them for
 * recording with the zone's time, and then passes them to the layer. The two subclasses decide
 * which recorders get them.
 */
#include "zone/client/hosts/battle_local.h"

#include "zone/client/hosts/tvx_recorder.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/plugin/instance_zone_factory.h"
#include "zone/model/records/battle_recorder.h"
#include "zone/sim/scene/editor_scene.h"

namespace tarvex::zone {

BattleLocal::BattleLocal(Ref<EditorTemplates> data_root, const Ref<zone::SceneData>& scene, int splitDIV,
                         Ref<ISceneScriptFactory> scriptEngine)
    : AbstractBattle(std::move(data_root)) {
    const Ref<TemplateManager>& templates = DataRoot()->Templates();
    // With a `splitDIV` of 4 and terrain cells 2 wide, a space cell is 8 wide.
    zone_ = TemplateManager::Factory()->CreateEditorScene(templates, *this, scene, std::move(scriptEngine),
                                                          splitDIV * scene->Terrain->GridCellW);
    zone_->SetIsSyncZ(true);
    zone_->queueEvent(MakeRef<ClientEnterScene>(scene->ID, templates->ResourceVersion()));
}

const Ref<SceneData>& BattleLocal::SceneData() const {
    return zone_->Data();
}

void BattleLocal::SendAction(const Ref<Action>& action) {
    // The lookup is tried until it finds the actor's object, and that pointer is then kept. Before
    // that, actions go out without a sender.
    if (!sender_ && Actor()) sender_ = zone_->getObject(Layer().ActorID());
    action->sender = WeakTo(sender_);
    zone_->pushAction(action);
    ++sendPacks_;
}

void BattleLocal::onEventHandler(const Ref<Event>& e) {
    ++recvPacks_;
    Record(e, zone_->PassTimeMS());
    Layer().ProcessMessage(e);
}

void BattleLocal::onResponseHandler(InstanceZoneObject&, const ActorRequest&, const Ref<ActorResponse>& rsp) {
    onEventHandler(rsp);
}

void BattleLocalPlay::Record(const Ref<Event>& e, std::int64_t passTimeMS) {
    if (recorder_) recorder_->Record(e, passTimeMS);
}

void TVXBattleLocalPlay::SetRecoder(Ref<TVXReplayRecorder> replayRecorder, Ref<TVXValidateRecorder> validateRecorder) {
    replayRecorder_ = std::move(replayRecorder);
    validateRecorder_ = std::move(validateRecorder);
}

void TVXBattleLocalPlay::Record(const Ref<Event>& e, std::int64_t passTimeMS) {
    // Nothing sets the flag again once it is cleared, so both recorders stop together.
    if (!isCanRecorder_) return;
    if (replayRecorder_) replayRecorder_->Record(e, passTimeMS);
    if (validateRecorder_) validateRecorder_->Record(e, passTimeMS);
}

}  // namespace tarvex::zone
