#pragma once

#include <functional>
#include <vector>

#include <gtest/gtest.h>

#include "support/zone/zone_content.h"
#include "zone/model/messages/message.h"
#include "zone/sim/instance_zone_listener.h"
#include "zone/sim/scene/editor_scene.h"

namespace tarvex::test {

/// Keeps all that a zone puts out.
class EventLog : public zone::InstanceZoneListener {
public:
    void onEventHandler(const Ref<zone::Event>& e) override { events.push_back(e); }
    void onResponseHandler(zone::InstanceZoneObject&, const zone::ActorRequest&,
                           const Ref<zone::ActorResponse>& rsp) override {
        responses.push_back(rsp);
    }

    std::vector<Ref<zone::Event>> events;
    std::vector<Ref<zone::ActorResponse>> responses;
};

/// A scene to play with. Fill `content` first; the scene is built on first use.
///
///     content.Strike(10, /*attack=*/25);
///     content.Unit(1, /*baseSkill=*/10);
///     auto& hero = Spawn(1, /*force=*/1, 20, 20);
///     Run(1000);
///     EXPECT_THAT(Events<UnitHitEvent>(), SizeIs(2));
class ZoneTest : public testing::Test {
protected:
    static constexpr int kTickMS = 100;

    explicit ZoneTest(Ref<zone::IFormula> formula = MakeRef<zone::SimpleFormula>()) : content(std::move(formula)) {}

    zone::EditorScene& Scene() {
        if (!scene) scene = zone::EditorScene::Create(content.Templates(), log, content.Scene(), nullptr, spaceDiv);
        return *scene;
    }

    /// Adds a unit, which must turn out a `T`. It acts from the next tick on.
    template <class T = zone::InstanceUnit>
    T& Spawn(int templateID, std::uint8_t force, float x, float y, const std::string& name = "") {
        return dynamic_cast<T&>(Require(Scene().AddUnit(templateID, name, force, 1, x, y, 0)));
    }

    void Tick(int count = 1, int intervalMS = kTickMS) {
        for (int i = 0; i < count; ++i) Scene().Update(intervalMS);
    }
    void Run(int ms) { Tick(ms / kTickMS); }
    /// Ticks until `done`, and returns whether that came in time.
    [[nodiscard]] bool RunUntil(const std::function<bool()>& done, int limitMS = 60'000) {
        for (int ms = 0; ms < limitMS && !done(); ms += kTickMS) Tick();
        return done();
    }

    /// The events of one class so far, in order.
    template <class T>
    std::vector<Ref<T>> Events() const {
        std::vector<Ref<T>> found;
        for (const auto& event : log.events) {
            if (auto typed = As<T>(event)) found.push_back(std::move(typed));
        }
        return found;
    }

    ZoneContent content;
    int spaceDiv = 32;
    EventLog log;
    Ref<zone::EditorScene> scene;
};

}  // namespace tarvex::test
