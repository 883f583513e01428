/*
 * Lets a test take the zone's part opposite a mirror layer. Messages built by the helpers go in
 * through Deliver, and the actions that the layer sends come out through SendAction and pile up in
 * sent. Time passes only when a test steps or delivers, which makes positions exact enough to
 * compare.
 */
#pragma once

#include "core/io/message_factory.h"
#include "support/log_capture.h"
#include "support/zone/zone_content.h"
#include "zone/client/mirror/zone_actor.h"
#include "zone/client/mirror/zone_layer.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/messages/position_messages.h"
#include "zone/model/messages/zone_events.h"

namespace tarvex::zone {

/// A layer whose zone is played by the test. Fill `content` first; the layer is made on first use, with the scene
/// loaded. Unit template 1 exists, with a speed of 5.
class MirrorTest : public testing::Test, private ILayerClient {
protected:
    static constexpr int kStepMS = 100;

    MirrorTest() { content.Unit(1).MoveSpeedSEC = 5; }

    // The templates are taken over as they stand at this call, so content has to be complete by
    // then. Hosts that read scene files pass a folder.
    Ref<EditorTemplates> DataRoot(const std::string& folder = "") {
        auto root = MakeRef<EditorTemplates>(folder, TemplateManager::MessageCodec());
        *root->Templates() = *content.Templates();
        return root;
    }

    ZoneLayer& Layer() {
        if (!layer) {
            // ILayerClient is a private base, so the conversion has to be made here, where it is
            // accessible, and not inside MakeRef.
            layer = MakeRef<ZoneLayer>(DataRoot(), static_cast<ILayerClient&>(*this));
            layer->LoadSceneData(content.Scene());
        }
        return *layer;
    }

    // At a speed of 5, one step of 100 ms carries a unit by 0.5.
    void Step(int count = 1) {
        for (int i = 0; i < count; ++i) {
            Layer().BeginUpdate(kStepMS);
            Layer().Update(kStepMS);
        }
    }

    /// Applies a message with the least time passing.
    void Deliver(const Ref<IMessage>& message) {
        Layer().ProcessMessage(message);
        Layer().Update(1);
    }
    template <class T, class... Args>
    void Deliver(Args&&... args) {
        Deliver(MakeRef<T>(std::forward<Args>(args)...));
    }

    // The mask marks HP as the one field that the message carries, so the unit starts with 100 HP.
    static Ref<SyncUnitInfo> Sync(int id, float x, float y, std::uint8_t force = 0, int templateID = 1) {
        auto sync = MakeRef<SyncUnitInfo>();
        sync->ObjectID = id;
        sync->TemplateID = templateID;
        sync->Force = force;
        sync->x = x;
        sync->y = y;
        sync->fields->mask = UnitFieldChangedEvent::MASK_HP;
        sync->fields->currentHP = 100;
        return sync;
    }

    // Makes the unit the actor of the layer that receives it.
    static Ref<LockActorEvent> Lock(int id, float x, float y) {
        auto lock = MakeRef<LockActorEvent>();
        lock->UnitData = Sync(id, x, y);
        return lock;
    }

    ZoneUnit& AddUnit(int id, float x, float y, std::uint8_t force = 0, int templateID = 1) {
        Deliver<AddUnitEvent>(Sync(id, x, y, force, templateID));
        // Dereferenced at once, so the message must have created the unit.
        return *Layer().GetUnit(id);
    }

    void SyncPos(int id, UnitActionStatus state, float x, float y, bool syncZ = false) {
        const auto event = MakeRef<SyncPosEvent>(false, syncZ, 0);
        event->units.push_back({id, static_cast<std::uint8_t>(state), 0, x, y, 0});
        Deliver(event);
    }

    /// The actions of one class that the layer has sent.
    template <class T>
    std::vector<Ref<T>> Sent() const {
        // Filtered from everything sent so far, oldest first. Nothing is removed, so counts
        // include earlier steps unless a test clears sent.
        std::vector<Ref<T>> found;
        for (const auto& action : sent) {
            if (auto typed = As<T>(action)) found.push_back(std::move(typed));
        }
        return found;
    }

    test::LogCapture log;
    test::ZoneContent content;
    std::vector<Ref<Action>> sent;
    // Null until Layer() has run, so use it directly only after a step or a delivery. Being
    // declared last it is released first, while sent still exists.
    Ref<ZoneLayer> layer;

private:
    // Nothing replies by itself; a test that needs an answer has to deliver one.
    void SendAction(const Ref<Action>& action) override { sent.push_back(action); }
};

// Positions are sums of float steps, so a distance below 0.001 counts as equal.
MATCHER_P2(IsAt, x, y, "") {
    *result_listener << "is at " << arg.Position().ToString();
    return arg.Position().DistanceTo(Vector2(static_cast<float>(x), static_cast<float>(y))) < 0.001f;
}

}  // namespace tarvex::zone
