/*
 * Keeps the client's mirror of the zone: it applies incoming messages to the objects, steps them
 * and tells listeners what happened. `doEvent` changes the mirror at once but queues the
 * notifications in `events_`, which `Update` fires later in the order they were queued. Listeners
 * therefore hear of a message when the whole batch has been applied. Events addressed to an object
 * are queued as well and reach it only when they are fired. Responses skip that queue and go
 * straight to the request waiting under their message ID. A scene must be loaded only once per
 * layer.
 */
#include "zone/client/mirror/zone_layer.h"

#include <fmt/format.h>

#include "core/log/logger.h"
#include "zone/client/mirror/dispatch.h"
#include "zone/client/mirror/zone_actor.h"
#include "zone/client/mirror/zone_spell.h"
#include "zone/model/geometry/move_helper.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/messages/position_messages.h"
#include "zone/model/messages/system_messages.h"
#include "zone/model/messages/zone_events.h"

namespace tarvex::zone {

namespace {

constexpr const char* kRequestLog = "ZoneLayer.Request";

float DirectionOf(const SyncUnitInfo& syn) {
    return MoveHelper::ToDirectionF32(syn.direction8);
}

std::string NameOf(SyncUnitType type) {
    switch (type) {
        case SyncUnitType::Unit: return "Unit";
        case SyncUnitType::Spell: return "Spell";
        case SyncUnitType::Item: return "Item";
    }
    // A type outside the enum, as a message may carry, is shown as its number, so 7 becomes "7".
    return std::to_string(static_cast<int>(type));
}

}  // namespace

// The range is read from `dataroot` before it is moved into `dataRoot_`. Members are initialised
// in the order of their declaration, so the range has to stay declared ahead of `dataRoot_`.
ZoneLayer::ZoneLayer(Ref<EditorTemplates> dataroot, ILayerClient& client)
    : AsyncUnitPosModifyMaxRange(dataroot->Templates()->CFG()->CLIENT_UNIT_MOVE_MODIFY_MAX_RANGE),
      dataRoot_(std::move(dataroot)),
      client_(&client),
      log_(LoggerFactory::GetLogger("ZoneClient")) {}

ZoneLayer::~ZoneLayer() = default;

const Ref<TemplateManager>& ZoneLayer::Templates() const {
    return dataRoot_->Templates();
}

const std::string& ZoneLayer::ClientResourceVersion() const {
    return Templates()->ResourceVersion();
}

Ref<ZoneUnit> ZoneLayer::GetUnit(int objID) const {
    return As<ZoneUnit>(GetObject(objID));
}

// 0 until the zone has assigned an actor.
int ZoneLayer::ActorID() const {
    return actor_ ? actor_->ObjectID() : 0;
}

// Stepping

template <class Visit>
void ZoneLayer::ForEachObject(Visit visit) {
    for (const auto& entry : objects_) {
        const Ref<ZoneObject> object = entry.second;  // A handler that steps the layer may remove it.
        visit(*object);
    }
}

// Runs the objects' `UpdateAI`, in which the actor sends its input and walks ahead; messages and
// notifications are left to `Update`.
void ZoneLayer::BeginUpdate(int intervalMS) {
    ForEachObject([&](ZoneObject& object) { object.UpdateAI(intervalMS); });
}

void ZoneLayer::Update(int intervalMS) {
    const Ref<ZoneLayer> keepAlive = RefTo(this);  // A handler may end the battle and drop the host.
    try {
        messages_.ProcessMessages([this](const Ref<IMessage>& msg) { doEvent(msg); });
        // With an interval of 0 messages are still applied, but their notifications stay queued
        // until an update with a positive interval.
        if (intervalMS > 0) {
            updateEvents();
            ForEachObject([&](ZoneObject& object) { object.Update(intervalMS); });
        }
        if (requestSweep_.Update(intervalMS)) check_request_timeout();
    } catch (const std::exception& error) {
        // An exception ends only this update. Events not yet fired remain queued for the next one.
        log_->Error(error.what());
    }
}

void ZoneLayer::updateEvents() {
    while (!events_.empty()) {
        const LayerEvent event = std::move(events_.front());
        // The event leaves the queue before it is fired, so a handler that throws or steps the
        // layer again can't cause it to fire twice. Events queued by handlers are still fired in
        // this loop.
        events_.pop_front();
        Fire(event);
    }
}

void ZoneLayer::Fire(const LayerEvent& event) {
    // The cast is unchecked and so is made only for events that carry a `ZoneObject`: INIT has no
    // object, and DECORATION_CHANGED holds a decoration.
    const auto object = [&] { return std::static_pointer_cast<ZoneObject>(event.obj); };
    switch (event.evt) {
        case LayerEvent::INIT: return LayerInit(*this);
        case LayerEvent::ADD_OBJ:
            ObjectEnter(*this, object());
            // Listeners get the general notice first, then the one for the actor. An actor that
            // has been replaced in the meantime gets only the general one.
            if (event.obj == actor_) ActorAdded(*this, Ref<ZoneActor>(actor_));
            return;
        case LayerEvent::REMOVE_OBJ: return ObjectLeave(*this, object());
        case LayerEvent::MESSAGE: return MessageReceived(*this, event.msg);
        case LayerEvent::GAME_OVER:
            // The flag tells whether the actor's side won; without an actor it is false.
            return GameOver(*this, actor_ && actor_->Force() == Cast<GameOverEvent>(event.msg)->WinForce);
        case LayerEvent::OBJECT_EVENT: return FireObjectEvent(object(), event.msg);
        case LayerEvent::DECORATION_CHANGED: return DecorationChanged(*this, Cast<ZoneEditorDecoration>(event.obj));
    }
}

void ZoneLayer::FireObjectEvent(const Ref<ZoneObject>& object, const Ref<IMessage>& msg) {
    const Ref<ObjectEvent> event = std::static_pointer_cast<ObjectEvent>(msg);
    // Listeners are called before the object handles the event, so they still see its state from
    // before; `OnDoEvent` follows once it has been applied.
    MessageReceived(*this, msg);
    ObjectMessageReceived(*this, msg, object);
    object->DoEvent(*event);
    object->OnDoEvent(event);
}

// Messages

void ZoneLayer::doEvent(const Ref<IMessage>& msg) {
    if (!msg) return;  // Records and packs may hold empty entries.

    if (const auto* event = MessageAs<ObjectEvent>(*msg)) {
        // Responses are object events too, so they have to be picked out before the lookup by
        // object ID.
        if (IsMessage<ActorResponse>(*msg))
            on_received_response(std::static_pointer_cast<ActorResponse>(msg));
        else if (auto object = GetObject(event->object_id))
            events_.push_back({LayerEvent::OBJECT_EVENT, std::move(object), msg});
    } else if (const auto* pack = MessageAs<PackEvent>(*msg)) {
        // Packs are unpacked in order and may be nested.
        for (const Ref<IMessage>& packed : pack->events) doEvent(packed);
    } else {
        using T = ZoneLayer;
        Dispatch(*this, *msg, &T::doSyncPosEvent, &T::doAddSpellEvent, &T::doRemoveObjectEvent, &T::doAddUnitEvent,
                 &T::doAddItemEvent, &T::doClientEnterScene, &T::doLockActorEvent, &T::doSyncUnitsEvent,
                 &T::doSyncDecoration, &T::doSyncEnvironmentVarEvent);
        // Queued ahead of the plain message, so `GameOver` fires before `MessageReceived` for the
        // same event.
        if (MessageAs<GameOverEvent>(*msg)) events_.push_back({LayerEvent::GAME_OVER, nullptr, msg});
        events_.push_back({LayerEvent::MESSAGE, nullptr, msg});
    }
}

void ZoneLayer::doClientEnterScene(const ClientEnterScene& msg) {
    serverResourceVersion_ = msg.resVersion.value_or("");
    const Ref<SceneData> scene = dataRoot_->LoadScene(msg.sceneID, /*cache=*/false, /*clientData=*/true);
    if (!scene) throw IOException(fmt::format("Can not load scene data : {}", msg.sceneID));
    LoadSceneData(scene);
}

void ZoneLayer::LoadSceneData(const Ref<SceneData>& sdata) {
    // `data_` marks the layer as loaded, so a second scene is refused before anything has been
    // changed.
    if (data_) {
        throw InvalidOperationException(
            fmt::format("Layer already inited as id=[{}] name=[{}]", data_->ID, data_->Name));
    }
    sceneTerrain_ = sdata->ZoneData();
    terrain_ = std::make_unique<ZoneTerrainData>(*sceneTerrain_);
    data_ = sdata;
    for (const auto& decoration : sdata->Decorations) {
        if (decoration) flags_.Add(decoration->Name, MakeRef<ZoneEditorDecoration>(decoration, *this));
    }
    // The path finder works on `terrain_`, so the terrain has to be built first.
    pathFinder_ = std::make_unique<AstarManhattan>(*terrain_);
    // Only queued here: listeners get `LayerInit` after the scene is complete.
    events_.push_back({LayerEvent::INIT});
}

void ZoneLayer::doLockActorEvent(const LockActorEvent& msg) {
    // The zone's variables are taken over even if the message brings no unit.
    for (const auto& var : msg.CurrentZoneVars) environmentVars_.Put(var.Key.value_or(""), var.Value);
    if (!msg.UnitData) return;

    const SyncUnitInfo& syn = *msg.UnitData;
    // The unit may already be mirrored as an ordinary one. It has to go first, because `addObj`
    // keeps whatever already holds the ID and the actor would never get in.
    if (GetUnit(syn.ObjectID)) removeObj(syn.ObjectID);
    const Ref<UnitInfo> shared = Templates()->getUnit(syn.TemplateID);
    if (!shared) return;

    // The template is shared by the units of its kind, so the player's own properties are written
    // to a copy.
    const Ref<UnitInfo> info = shared->Clone();
    info->Properties = msg.GameServerProp;
    actor_ = MakeRef<ZoneActor>(*info, MakeRef<LockActorEvent>(msg), *this, syn.x, syn.y);
    addObj(actor_, {syn.x, syn.y}, DirectionOf(syn));
}

void ZoneLayer::doSyncUnitsEvent(const SyncUnitsEvent& msg) {
    for (const Ref<SyncUnitInfo>& syn : msg.Units) doSyncUnitInfo(syn);
    if (!msg.ClosedDecorations) return;
    // Only the decorations that are named get switched off; the others keep their state.
    for (const std::string& name : *msg.ClosedDecorations) SwitchDecoration(name, false);
}

void ZoneLayer::doSyncUnitInfo(const Ref<SyncUnitInfo>& syn) {
    Ref<ZoneObject> object = GetObject(syn->ObjectID);
    // A known object is kept and merely moved and given its buffs; a new one is created only for
    // an unknown ID.
    if (!object) object = CreateObject(syn);
    if (!object) {
        return log_->Error(
            fmt::format("SyncObject : Can Not Create Object : {} as {}", syn->TemplateID, NameOf(syn->ObjectType)));
    }
    addObj(object, {syn->x, syn->y}, DirectionOf(*syn));
    if (const auto unit = As<ZoneUnit>(object)) unit->SyncBuffStatus(syn->CurrentBuffStatus);
}

// Returns null if the template is unknown or the type is none of the three, which the caller logs.
Ref<ZoneObject> ZoneLayer::CreateObject(const Ref<SyncUnitInfo>& syn) {
    switch (syn->ObjectType) {
        case SyncUnitType::Unit:
            if (const auto info = Templates()->getUnit(syn->TemplateID)) {
                return MakeRef<ZoneUnit>(*info, syn, *this, syn->x, syn->y);
            }
            break;
        case SyncUnitType::Spell:
            if (const auto info = Templates()->getSpell(syn->TemplateID)) {
                return MakeRef<ZoneSpell>(info, syn->ObjectID, *this, syn->x, syn->y, DirectionOf(*syn));
            }
            break;
        case SyncUnitType::Item:
            if (const auto info = Templates()->getItem(syn->TemplateID)) {
                // The constructor takes no position; the item gets it when `addObj` places it.
                return MakeRef<ZoneItem>(info, syn->ObjectID, *this, syn->Force);
            }
            break;
    }
    return nullptr;
}

void ZoneLayer::doAddUnitEvent(const AddUnitEvent& e) {
    if (!e.Sync) return;
    const SyncUnitInfo& syn = *e.Sync;
    const Ref<UnitInfo> info = Templates()->getUnit(syn.TemplateID);
    if (!info) return;
    const auto unit = MakeRef<ZoneUnit>(*info, e.Sync, *this, syn.x, syn.y);
    addObj(unit, {syn.x, syn.y}, DirectionOf(syn));
    unit->SyncBuffStatus(syn.CurrentBuffStatus);
}

void ZoneLayer::doAddSpellEvent(const AddSpellEvent& e) {
    const Ref<SpellTemplate> info = Templates()->getSpell(e.spell_template_id);
    if (!info) return;
    const auto spell = MakeRef<ZoneSpell>(info, e.spell_id, *this, e.x, e.y, e.direction);
    // The lookups give null for an ID that isn't mirrored, so a spell may lack its sender,
    // launcher or target.
    spell->Sender = GetObject(e.sender_unit_id);
    spell->Launcher = GetUnit(e.launcher_unit_id);
    spell->Target = GetUnit(e.target_obj_id);
    spell->TargetPos = e.target_pos;
    spell->SetLaunchHeight(e.height);
    addObj(spell, {e.x, e.y}, e.direction);
}

void ZoneLayer::doAddItemEvent(const AddItemEvent& e) {
    if (const auto info = Templates()->getItem(e.ItemTemplateID)) {
        addObj(MakeRef<ZoneItem>(info, e.objectID, *this, e.Force), {e.X, e.Y}, 0);
    }
}

void ZoneLayer::doRemoveObjectEvent(const RemoveObjectEvent& e) {
    removeObj(e.object_id);
}

void ZoneLayer::doSyncPosEvent(const SyncPosEvent& e) {
    // The layer's values have to be set before the loop, because `ZoneActor::SyncPos` asks
    // `IsSyncZ` whether to take the height.
    serverTimeMS_ = e.PassTimeMS();
    isHalfSync_ = e.IsHalf();
    isSyncZ_ = e.IsSyncZ();
    for (const SyncPosEvent::UnitPos& pos : e.units) {
        if (const auto object = GetObject(pos.ID)) object->SyncPos(pos.ST, pos.X, pos.Y, pos.Z, pos.Direction);
    }
}

void ZoneLayer::doSyncDecoration(const DecorationChangedEvent& e) {
    SwitchDecoration(e.Name.value_or(""), e.Enable);
}

void ZoneLayer::SwitchDecoration(const std::string& name, bool enable) {
    const Ref<ZoneEditorDecoration> decoration = GetFlag(name);
    if (!decoration) return;
    decoration->Enable = enable;
    // `Enable` must already hold the new value when the decoration is told of the change. Unknown
    // names were ignored above.
    decoration->DecorationChanged();
    events_.push_back({LayerEvent::DECORATION_CHANGED, decoration});
}

void ZoneLayer::doSyncEnvironmentVarEvent(const SyncEnvironmentVarEvent& e) {
    environmentVars_.Put(e.Key.value_or(""), e.Value);
}

void ZoneLayer::addObj(const Ref<ZoneObject>& object, Vector2 position, float direction) {
    // For an ID already present the first object stays, without a second ADD_OBJ. `Place` below
    // acts on the stored object, which then isn't the one passed in.
    if (!objects_.ContainsKey(object->ObjectID())) {
        objects_.Add(object->ObjectID(), object);
        events_.push_back({LayerEvent::ADD_OBJ, object});
    }
    objects_.At(object->ObjectID())->Place(position, direction);
}

void ZoneLayer::removeObj(int objID) {
    // The queued event takes over the reference, so the object lives on until `ObjectLeave` has
    // fired. Unknown IDs are ignored.
    if (auto object = objects_.RemoveByKey(objID)) events_.push_back({LayerEvent::REMOVE_OBJ, std::move(object)});
}

// Actions and requests

void ZoneLayer::SendAction(const Ref<Action>& action) {
    if (client_) client_->SendAction(action);
}

Ref<ZoneLayer::Request> ZoneLayer::SendRequest(Ref<ActorRequest> msg, OnResponseHandler handler,
                                               OnRequestTimeoutHandler timeout, int timeOutMS) {
    auto request = MakeRef<Request>(std::move(msg), std::move(handler), std::move(timeout), timeOutMS);
    // Registered before it is sent, so that a response finds its request however early it comes.
    requests_.Add(request->MessageID, request);
    SendAction(request->RequestMessage);
    return request;
}

void ZoneLayer::on_received_response(const Ref<ActorResponse>& rsp) {
    // Taking the request out means that it is answered at most once; a response that comes after
    // the timeout finds nothing and is ignored.
    if (const auto request = requests_.RemoveByKey(rsp->MessageID())) request->onRecivedMessage(rsp, kRequestLog);
}

void ZoneLayer::check_request_timeout() {
    const std::int64_t now = CUtils::CurrentTimeMS();
    for (const Ref<Request>& request : requests_.Values()) {
        // The comparison is strict: with an `EndTime` of 20000 a sweep at 20000 leaves the request
        // and one at 20001 ends it. `Remove` must succeed as well, so a request that a handler has
        // already taken out isn't timed out too.
        if (request->EndTime < now && requests_.Remove(request->MessageID)) request->onTimeout(kRequestLog);
    }
}

}  // namespace tarvex::zone
