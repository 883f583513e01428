/*
 * Drives a battle host frame by frame and routes what its layer reports to virtual handlers.
 * `InitClient` binds a host and subscribes to its layer; after that `Update` turns each frame into
 * one or more ticks, and `Tick` passes them to `Step`, which advances the host and, for a local
 * one, its zone. Handlers called on the way may pause the battle, drop the host or ask for another
 * tick, so state is checked again after a step. `UnListenEvent` undoes the binding and leaves
 * `client` null.
 */
#include "game/battle/modes/kiln_local_battle.h"

#include <limits>

#include "app/sound/music_mgr.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/util/numbers.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/floating_tips.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/view/spell_effect_mono.h"
#include "game/data/battle/k3d_zone_unit.h"
#include "platform/engine/time.h"
#include "zone/client/hosts/battle_local.h"
#include "zone/client/mirror/zone_spell.h"
#include "zone/client/mirror/zone_unit.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/templates/item_template.h"
#include "zone/model/templates/launch_records.h"
#include "zone/rules/records/battle_events.h"
#include "zone/rules/records/validate_events.h"
#include "zone/sim/scene/editor_scene.h"

namespace tarvex::battle {
namespace {

using engine::Time;
using namespace zone;

/// Within a longer tick two armies could march through each other.
constexpr int kLongestTickMS = 250;
/// A unit acts at most once in a tick, so a skipped fight would run out of time with longer ones.
constexpr int kLongestSkippedTickMS = 100;

/// A record's events keep their order in a tick of any length.
int LongestTickMS(bool isSkipped, bool isRecord) {
    // Skipping is tested first, so a skipped record is cut at 100 ms too. At ordinary speed a
    // record takes the whole frame in one tick.
    return isSkipped ? kLongestSkippedTickMS : isRecord ? std::numeric_limits<int>::max() : kLongestTickMS;
}

int FrameMS() {
    return ToInt(Time::Delta() * 1000);
}

void LogItem(const char* what, const ZoneItem& item) {
    EngineLog::Error(what);
    if (BattleMgr::Instance().isShowEffect) EngineLog::Error("掉落" + item.Info->Name);
}

}  // namespace

void KilnLocalBattle::Describe() {
    using T = KilnLocalBattle;
    Class<T>("KilnLocalBattle")
        .Abstract()
        .Property("IsPause", &T::IsPause)
        .Method("Update", &T::Update)
        .Method("Dispose", &T::Dispose)
        .Method("GetK3DUnitByID", &T::GetK3DUnitByID)
        .Method("OnAspectRatio", &T::OnAspectRatio);
}

KilnLocalBattle::KilnLocalBattle() {
    CatchAndLog("Loading the battle scripts", &BattleMgr::LoadBaseLua);
}

// ---- The step

bool KilnLocalBattle::IsSkippedFrame() {
    // Not `curAddSpeedTimes`: a new time scale takes effect only in the next frame.
    return Time::Delta() > (maxAddSpeedTimes + 1) * Time::UnscaledDelta();
}

// In a local fight a frame of 600 ms becomes ticks of 250, 250 and 100 ms. A frame within the
// limit goes through the virtual `OnUpdate`, while a longer one calls `Tick` directly.
void KilnLocalBattle::Update() {
    // The loop reads members after `Tick` has returned and dropped its own reference, so this one
    // must last for the whole call.
    const Ref<KilnLocalBattle> keepAlive = RefTo(this);
    if (IsPause() || !client) return;
    const int longest = LongestTickMS(IsSkippedFrame(), !IsBattleLocalPlay());
    if (FrameMS() <= longest) return OnUpdate();
    // Any tick can unbind the host, pause the battle or decide it; the rest of the frame is then
    // dropped.
    for (int left = FrameMS(); left > 0 && client && !IsPause(); left -= longest) {
        Tick(std::min(left, longest));
        if (!IsUndecided()) break;
    }
}

void KilnLocalBattle::OnUpdate() {
    if (!client) return EngineLog::Error("client is null . ");
    Tick(std::min(FrameMS(), LongestTickMS(IsSkippedFrame(), !IsBattleLocalPlay())));
}

void KilnLocalBattle::Tick(int intervalMS) {
    // A request from inside the zone's tick is only noted, so that the zone is not stepped within
    // itself. Several requests in one tick collapse into a single extra step, which takes the
    // outer tick's interval and is dropped if the host has changed meanwhile.
    if (IsInTick()) {
        isStepDue_ = true;
        return;
    }
    // Any handler may end the battle.
    const Ref<KilnLocalBattle> keepAlive = RefTo(this);
    // A handler may clear or replace `client` during the step, so this reference keeps the host
    // alive until the end.
    const Ref<AbstractBattle> host = client;
    Step(*host, intervalMS);
    // A handler has asked for a step in mid-tick. If one asks again during this step, that waits for the next frame.
    if (std::exchange(isStepDue_, false) && client == host) Step(*host, intervalMS);
}

void KilnLocalBattle::Step(AbstractBattle& host, int intervalMS) {
    host.BeginUpdate(intervalMS);
    // The zone advances only for a local host, and before the host's own `Update`.
    if (const auto* local = dynamic_cast<BattleLocal*>(&host)) local->Zone().Update(intervalMS);
    host.Update(intervalMS);
}

bool KilnLocalBattle::IsInTick() const {
    const auto* local = dynamic_cast<const BattleLocal*>(client.get());
    return local && local->Zone().IsInTick();
}

bool KilnLocalBattle::IsBattleLocalPlay() const {
    return dynamic_cast<BattleLocal*>(client.get()) != nullptr;
}

void KilnLocalBattle::PlaySound(const std::string& resName) {
    if (!IsSkippedFrame()) app::MusicMgr::Instance().PlayEffectMusic(resName);
}

// ---- The host

void KilnLocalBattle::InitClient(Ref<AbstractBattle> host) {
    if (!host) return EngineLog::Error("client is null . ");
    // This clears `client`, so it has to come before the new host is stored. A null host has been
    // turned away above and leaves the old binding as it was.
    if (client) UnListenEvent();
    client = std::move(host);
    Init();
}

void KilnLocalBattle::Init() {
    // Emptied before listening starts, so that nothing a new event adds is wiped, and no view of
    // the last host can still be found by id.
    unitDic.Clear();
    ListenEvent();
}

void KilnLocalBattle::ClearCurrentStage() {
    isPause = true;
    UnListenEvent();
}

void KilnLocalBattle::ListenEvent() {
    if (!client) return;
    ZoneLayer& layer = client->Layer();
    // The handlers capture a bare `this`, which is also the key for removing them. They must be
    // gone before the battle is destroyed; `Dispose` sees to that through `ClearCurrentStage`.
    layer.LayerInit.Add(this, [this](ZoneLayer& from) { OnLayerInit(from); });
    layer.ObjectEnter.Add(this, [this](ZoneLayer& from, const auto& object) { OnObjectEnter(from, *object); });
    layer.ObjectLeave.Add(this, [this](ZoneLayer& from, const auto& object) { OnObjectLeave(from, *object); });
    layer.MessageReceived.Add(this, [this](ZoneLayer& from, const auto& msg) { Layer_MessageReceived(from, *msg); });
}

void KilnLocalBattle::UnListenEvent() {
    // With the member cleared first, a second call returns at once, while the local reference
    // keeps the layer alive until the handlers are off it.
    const Ref<AbstractBattle> host = std::exchange(client, nullptr);
    if (!host) return;
    ZoneLayer& layer = host->Layer();
    layer.LayerInit.RemoveAll(this);
    layer.ObjectEnter.RemoveAll(this);
    layer.ObjectLeave.RemoveAll(this);
    layer.MessageReceived.RemoveAll(this);
}

// ---- What the layer reports

void KilnLocalBattle::OnObjectEnter(ZoneLayer&, ZoneObject& object) {
    if (auto* unit = dynamic_cast<ZoneUnit*>(&object)) return OnZoneUnitEnter(*unit);
    if (const auto* item = dynamic_cast<ZoneItem*>(&object)) return LogItem("ZoneItem", *item);
    auto* spell = dynamic_cast<ZoneSpell*>(&object);
    if (spell && BattleMgr::Instance().isShowEffect) SpellEffectMono::show(*spell);
}

void KilnLocalBattle::OnObjectLeave(ZoneLayer&, ZoneObject& object) {
    if (auto* unit = dynamic_cast<ZoneUnit*>(&object)) return OnZoneUnitLeave(*unit);
    if (const auto* item = dynamic_cast<ZoneItem*>(&object)) return LogItem("ZoneItem leave", *item);
    const auto* spell = dynamic_cast<ZoneSpell*>(&object);
    if (spell && BattleMgr::Instance().isShowEffect) SignalSlot::ExcSpellUnloadedEvent(spell->ObjectID());
}

void KilnLocalBattle::Layer_MessageReceived(ZoneLayer& layer, IMessage& message) {
    if (const auto* e = dynamic_cast<ScriptCommandEvent*>(&message)) {
        const std::string command = e->message.value_or("");
        if (BattleMgr::Instance().isShowLog) Debuger::Log("飘字提示=" + command);
        return RaiseFloatingTip(command);
    }
    if (const auto* e = dynamic_cast<AddEffectEvent*>(&message); e && e->effect) {
        return PlaySound(e->effect->SoundName);
    }
    if (const auto* e = dynamic_cast<TVXReportFormationEvent*>(&message)) return OnReportFormation(*e);
    if (const auto* e = dynamic_cast<TVXReportSoloEvent*>(&message)) return OnReportSolo(*e);
    if (const auto* e = dynamic_cast<TVXReportBeginEvent*>(&message)) return OnReportBegin(*e);
    if (const auto* e = dynamic_cast<TVXReportOverEvent*>(&message)) return OnReportOver(*e);
    if (const auto* e = dynamic_cast<TVXValidateResultEvent*>(&message)) return OnValidateResult(*e);
    if (const auto* e = dynamic_cast<TVXValidateSoloEvent*>(&message)) return OnValidateSolo(*e);
    if (const auto* e = dynamic_cast<TVXAspectRatioEvent*>(&message)) return OnAspectRatio(*e);
    if (const auto* e = dynamic_cast<UnitRebirthEvent*>(&message)) {
        // The event carries the unit's id, and one that the layer does not find is passed over.
        if (const auto unit = layer.GetUnit(e->object_id)) OnZoneUnitRebirth(*unit);
    }
}

}  // namespace tarvex::battle
