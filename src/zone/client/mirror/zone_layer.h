#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "core/io/pending_request.h"
#include "core/reflection/value.h"
#include "core/util/multicast.h"
#include "core/util/sync_message_queue.h"
#include "zone/model/messages/message.h"
#include "zone/model/messages/message_enums.h"
#include "zone/model/paths/astar_manhattan.h"
#include "zone/model/templates/skill_template.h"
#include "zone/sim/space/zone_terrain_data.h"
#include "zone/sim/support/timers.h"

namespace tarvex::zone {

class AddItemEvent;
class AddSpellEvent;
class AddUnitEvent;
class ClientEnterScene;
class DecorationChangedEvent;
class EditorTemplates;
class LockActorEvent;
class RemoveObjectEvent;
class SceneData;
class SyncEnvironmentVarEvent;
class SyncPosEvent;
class SyncUnitInfo;
class SyncUnitsEvent;
class ZoneActor;
class ZoneEditorDecoration;
class ZoneItem;
class ZoneNode;
class ZoneObject;
class ZoneUnit;

/// Where a layer's actions go.
class ILayerClient {
public:
    virtual void SendAction(const Ref<Action>& action) = 0;

protected:
    ~ILayerClient() = default;
};

/// The client's mirror of one zone: its objects, scene and variables, as far as the zone's messages have told them.
/// A host feeds it and carries its actions back; the presentation listens to its events.
///
/// It lives in a `Ref`. Any thread may call `ProcessMessage`; everything else is for the frame thread. A handler may
/// step the layer again. Look-ups give none when they find nothing.
class ZoneLayer : public Object {
public:
    using Request = PendingRequest<ActorRequest, ActorResponse>;
    using OnResponseHandler = Request::Handler;
    using OnRequestTimeoutHandler = Request::Handler;

    ZoneLayer(Ref<EditorTemplates> dataroot, ILayerClient& client);
    ~ZoneLayer() override;

    const Ref<EditorTemplates>& DataRoot() const { return dataRoot_; }
    const Ref<TemplateManager>& Templates() const;
    const std::string& ClientResourceVersion() const;
    const std::string& ServerResourceVersion() const { return serverResourceVersion_; }
    Logger& Log() const { return *log_; }

    // As of the last position sync.
    std::int64_t ServerTimeMS() const { return serverTimeMS_; }
    bool IsHalfSync() const { return isHalfSync_; }
    bool IsSyncZ() const { return isSyncZ_; }

    // Stepping

    /// Queues a message for the next `Update`.
    void ProcessMessage(Ref<IMessage> msg) { messages_.Enqueue(std::move(msg)); }
    /// Lets the objects move by themselves. Comes before the zone's tick.
    void BeginUpdate(int intervalMS);
    /// Applies the queued messages. With a positive interval it then fires the events and updates the objects.
    /// A failure is logged and costs only the message or event at hand; the rest waits for the next step.
    void Update(int intervalMS);

    // Actions

    void SendAction(const Ref<Action>& action);
    /// Throws, and sends nothing, while a request with the same MessageID waits.
    Ref<Request> SendRequest(Ref<ActorRequest> msg, OnResponseHandler handler, OnRequestTimeoutHandler timeout,
                             int timeOutMS);
    /// For a host that ends before its layer: actions are dropped from then on.
    void DetachClient() { client_ = nullptr; }

    // Objects

    Ref<ZoneObject> GetObject(int objID) const { return objects_.Get(objID); }
    Ref<ZoneUnit> GetUnit(int objID) const;
    std::vector<Ref<ZoneObject>> Objects() const { return objects_.Values(); }
    int ObjectsCount() const { return objects_.Count(); }
    /// The player's own unit, once the zone has named one.
    const Ref<ZoneActor>& Actor() const { return actor_; }
    int ActorID() const;

    Ref<ZoneEditorDecoration> GetFlag(const std::string& name) const { return flags_.Get(name); }
    std::vector<Ref<ZoneEditorDecoration>> Flags() const { return flags_.Values(); }
    Value GetEnvironmentVar(const std::string& key) const { return environmentVars_.Get(key); }
    std::vector<std::string> ListEnvironmentVars() const { return environmentVars_.Keys(); }

    // Scene and terrain. Whatever needs the terrain throws until a scene is loaded.

    /// A layer has one scene for life; a second throws.
    void LoadSceneData(const Ref<SceneData>& sdata);
    const Ref<SceneData>& Data() const { return data_; }
    /// With the decorations' blocking.
    const ZoneTerrainData& Terrain() const { return Require(terrain_.get()); }
    Ref<AstarManhattan::MWayPoint> FindPath(float sx, float sy, float dx, float dy);
    void FillTerrain(float sx, float sy, float w, float h, int value);
    /// Restores the scene's own values.
    void ResetTerrain(float sx, float sy, float w, float h);
    /// Blocked, or outside the map.
    bool TouchMap(float x, float y) const;

    // Queries. Of equal candidates the one first in the object table wins.

    static Ref<ZoneUnit> Nearest(const std::vector<Ref<ZoneUnit>>& units, Vector2 point);
    Ref<ZoneUnit> GetNearUnit(float x, float y, std::uint8_t force) const;
    /// The nearest living enemy.
    Ref<ZoneUnit> GetNearTarget(const ZoneActor& owner) const;
    /// The first in reach, not the nearest.
    Ref<ZoneItem> GetNearPickableItem(const ZoneActor& owner) const;
    bool IsPickableItem(const ZoneActor& owner, const ZoneItem& item) const;
    virtual bool IsAttackable(const ZoneUnit& src, const ZoneUnit& target,
                              SkillTemplate::CastTarget expectTarget) const;
    std::vector<Ref<ZoneUnit>> GetSkillAttackableUnits(const ZoneUnit& src, const SkillTemplate& skill) const;
    /// Another living unit whose body touches the circle.
    Ref<ZoneUnit> TouchUnit(const ZoneUnit& src, float x, float y, float r) const;
    Ref<ZoneUnit> TouchBuilding(const ZoneUnit& src, float x, float y, float r) const;
    /// Zeroes each part of a step that the terrain blocks, and returns whether the rest runs into a unit.
    bool TouchAny(const ZoneUnit& src, float& addX, float& addY) const;

    SyncMode ActorSyncMode = SyncMode::ForceByServer;
    /// A unit that is further than this from the zone's position jumps there.
    float AsyncUnitPosModifyMaxRange;
    /// How far units turn and catch up within a position sync itself. At 0 that is left to their updates.
    int CurrentIntervalMS = 0;

    /// The scene is loaded.
    Multicast<ZoneLayer&> LayerInit;
    Multicast<ZoneLayer&, const Ref<ZoneObject>&> ObjectEnter;
    Multicast<ZoneLayer&, const Ref<ZoneObject>&> ObjectLeave;
    /// After the actor's `ObjectEnter`.
    Multicast<ZoneLayer&, const Ref<ZoneActor>&> ActorAdded;
    /// With whether the actor's force has won; false without an actor.
    Multicast<ZoneLayer&, bool> GameOver;
    Multicast<ZoneLayer&, const Ref<ZoneEditorDecoration>&> DecorationChanged;
    /// Every message but responses, packs and events of unknown objects.
    Multicast<ZoneLayer&, const Ref<IMessage>&> MessageReceived;
    /// Before the object has applied the event.
    Multicast<ZoneLayer&, const Ref<IMessage>&, const Ref<ZoneObject>&> ObjectMessageReceived;

private:
    /// An event that waits to be fired. It keeps a removed object alive.
    struct LayerEvent {
        enum Kind : std::uint8_t { INIT, ADD_OBJ, REMOVE_OBJ, MESSAGE, GAME_OVER, OBJECT_EVENT, DECORATION_CHANGED };

        Kind evt;
        Ref<ZoneNode> obj = nullptr;
        Ref<IMessage> msg = nullptr;
    };

    static constexpr int kRequestSweepMS = 2000;

    void updateEvents();
    void Fire(const LayerEvent& event);
    void FireObjectEvent(const Ref<ZoneObject>& object, const Ref<IMessage>& msg);
    template <class Visit>
    void ForEachObject(Visit visit);

    void doEvent(const Ref<IMessage>& msg);
    void doClientEnterScene(const ClientEnterScene& msg);
    void doLockActorEvent(const LockActorEvent& msg);
    void doSyncUnitsEvent(const SyncUnitsEvent& msg);
    void doSyncUnitInfo(const Ref<SyncUnitInfo>& syn);
    void doAddUnitEvent(const AddUnitEvent& e);
    void doAddSpellEvent(const AddSpellEvent& e);
    void doAddItemEvent(const AddItemEvent& e);
    void doRemoveObjectEvent(const RemoveObjectEvent& e);
    void doSyncPosEvent(const SyncPosEvent& e);
    void doSyncDecoration(const DecorationChangedEvent& e);
    void doSyncEnvironmentVarEvent(const SyncEnvironmentVarEvent& e);
    Ref<ZoneObject> CreateObject(const Ref<SyncUnitInfo>& syn);
    void SwitchDecoration(const std::string& name, bool enable);

    /// An object whose id is taken only moves the one that has it.
    void addObj(const Ref<ZoneObject>& object, Vector2 position, float direction);
    void removeObj(int objID);

    void on_received_response(const Ref<ActorResponse>& rsp);
    void check_request_timeout();

    void ChangeTerrain(float sx, float sy, float w, float h, const std::function<int(int bx, int by)>& valueAt);

    const Ref<EditorTemplates> dataRoot_;
    ILayerClient* client_;
    const std::unique_ptr<Logger> log_;

    std::string serverResourceVersion_;
    std::int64_t serverTimeMS_ = 0;
    bool isHalfSync_ = false;
    bool isSyncZ_ = false;

    Ref<SceneData> data_;
    Ref<ZoneInfo> sceneTerrain_;
    std::unique_ptr<ZoneTerrainData> terrain_;
    std::unique_ptr<AstarManhattan> pathFinder_;

    HashMap<int, Ref<ZoneObject>> objects_;
    HashMap<std::string, Ref<ZoneEditorDecoration>> flags_;
    HashMap<std::string, Value> environmentVars_;
    Ref<ZoneActor> actor_;

    SyncMessageQueue<Ref<IMessage>> messages_;
    std::deque<LayerEvent> events_;
    HashMap<int, Ref<Request>> requests_;
    TimeInterval<> requestSweep_{kRequestSweepMS};
};

}  // namespace tarvex::zone
