/*
 * Gives scene scripts and rules their hold on a running zone: finding units, adding units and
 * items, keeping variables, setting timers and sending word to the host. Client scripts, commands
 * and the end of the game go out as queued events. Variables live in `vars_`, whose answer to a
 * change decides whether an event is queued for it. The constructor only stores the scene data and
 * the script factory, so `Create` has to run `Build` before the scene holds anything. `Describe`
 * publishes the operations by name through reflection.
 */
#include "zone/sim/scene/editor_scene.h"

#include "core/reflection/describe.h"
#include "core/util/cmath.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/named_template.h"
#include "zone/model/scene/scene_data.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/scene/instance_flag.h"
#include "zone/sim/scene/scene_script_factory.h"
#include "zone/sim/scene/zone_region.h"
#include "zone/sim/support/script_timer.h"

namespace tarvex::zone {

// `data` must not be null: the base class is initialised first and reads the zone data from it,
// and only then is it moved into `data_`. A null `script` is replaced by a dummy, so the build
// steps can call `script_` without a check.
EditorScene::EditorScene(Ref<TemplateManager> templates, InstanceZoneListener& listener, Ref<SceneData> data,
                         Ref<ISceneScriptFactory> script, int spaceDiv)
    : InstanceZone(std::move(templates), listener, data->ZoneData(), spaceDiv),
      data_(std::move(data)),
      script_(script ? std::move(script) : MakeRef<DummySceneScriptFactory>()) {}

// Defined here because the header merely forward-declares types such as `SceneData` that the
// members refer to.
EditorScene::~EditorScene() = default;

InstanceZone::UnitList EditorScene::GetForceUnits(std::uint8_t force) const {
    return selectObjs<InstanceUnit>([force](const InstanceUnit* unit) { return unit->Force() == force; });
}

InstanceZone::UnitList EditorScene::GetAllUnits() const {
    return selectObjs<InstanceUnit>([](const InstanceUnit*) { return true; });
}

int EditorScene::GetForceUnitsCount(std::uint8_t force) const {
    // Counts units only, by making the list first, whereas `GetAllUnitsCount` includes spells and
    // items.
    return Count(GetForceUnits(force));
}

void EditorScene::DoClientScript(const std::string& filename) {
    queueEvent(MakeRef<DoScriptEvent>(filename));
}

// True says only that the event was queued; no answer from the host is awaited.
bool EditorScene::SendScriptCommand(const std::string& reason) {
    queueEvent(MakeRef<ScriptCommandEvent>(reason));
    return true;
}

// Only queues the announcement. Nothing here stops the zone.
bool EditorScene::GameOver(std::uint8_t force, const std::string& reason) {
    queueEvent(MakeRef<GameOverEvent>(force, reason));
    return true;
}

void EditorScene::AddEnvironmentVar(const std::string& key, const Value& value, bool syncToClient) {
    // `syncToClient` is not tested here: it goes into the map, and the result of `Add` decides.
    // `SetEnvironmentVar` has no such flag and relies on the result of `Set` in the same way.
    if (vars_.Add(key, value, syncToClient)) queueEvent(MakeRef<SyncEnvironmentVarEvent>(key, value));
}

void EditorScene::SetEnvironmentVar(const std::string& key, const Value& value) {
    if (vars_.Set(key, value)) queueEvent(MakeRef<SyncEnvironmentVarEvent>(key, value));
}

std::vector<ClientStruct::ZoneEnvironmentVar> EditorScene::GetCurrentZoneVars() const {
    return vars_.Snapshot();
}

InstanceUnit* EditorScene::add_unit(int templateID, const std::string& name, std::uint8_t force, int level, float x,
                                    float y, float direction) {
    return AddUnit(templateID, name, force, level, x, y, direction);
}

InstanceItem* EditorScene::add_item(int templateID, const std::string& name, std::uint8_t force, float x, float y) {
    const auto item = NamedTemplate<ItemTemplate>(Templates(), templateID, "A new item \"" + name + "\"");
    // The direction is drawn only if the template was found, so an unknown ID takes no number from
    // the zone's random generator.
    return item ? AddItem(item, name, x, y, CMath::RandomAngle(RandomN()), force, nullptr) : nullptr;
}

namespace {

// Describes the timer class so that scripts can pause, resume or stop a task, then adds to the
// scene the methods that make one.
void DescribeTimers(Class<EditorScene, InstanceZone>& scene) {
    using T = EditorScene;
    using Handler = ScriptTickHandler;
    Class<TimeTaskMS>("VizireVA.Zone.Helper.TimeTaskMS")
        .Field("IntervalTimeMS", &TimeTaskMS::IntervalTimeMS)
        .Field("DelayTimeMS", &TimeTaskMS::DelayTimeMS)
        .Field("RepeatCount", &TimeTaskMS::RepeatCount)
        .Property("IsRunning", &TimeTaskMS::IsRunning)
        .Property("IsExit", &TimeTaskMS::IsExit)
        .Method("Start", &TimeTaskMS::Start)
        .Method("Reset", &TimeTaskMS::Reset)
        .Method("Stop", &TimeTaskMS::Stop)
        .Method("Pause", &TimeTaskMS::Pause)
        .Method("Resume", &TimeTaskMS::Resume);
    // These need lambdas because a script supplies a `ScriptTickHandler`, while the zone's own
    // operations take a `TickHandler`. `AddScriptTimer` stands between the two and passes the
    // converted handler to the inner lambda.
    scene
        .Method("add_time_task_ms",
                [](T& self, int intervalMS, int delayMS, int repeat, Handler handler) {
                    // The inner lambda refers to the locals of this call, so it may be used only
                    // until the call returns and must not be stored.
                    return AddScriptTimer(std::move(handler), [&](TickHandler tick) {
                        return self.AddTimeTask(intervalMS, delayMS, repeat, std::move(tick));
                    });
                })
        .Method("add_time_delay_ms",
                [](T& self, int delayMS, Handler handler) {
                    return AddScriptTimer(std::move(handler), [&](TickHandler tick) {
                        return self.AddTimeDelayMS(delayMS, std::move(tick));
                    });
                })
        .Method("add_time_periodic_ms", [](T& self, int intervalMS, Handler handler) {
            return AddScriptTimer(std::move(handler), [&](TickHandler tick) {
                return self.AddTimePeriodicMS(intervalMS, std::move(tick));
            });
        });
}

}  // namespace

// The strings are what scripts use. A C++ method can be renamed freely, but changing its string
// breaks the scripts that call it.
void EditorScene::Describe() {
    using T = EditorScene;
    Class<T, InstanceZone> scene("VizireVA.Zone.ZoneEditor.EditorScene");
    DescribeTimers(scene);
    // Some operations are listed twice: `GameOver` and `send_game_over` run the same function.
    // `GetEnvironmentVarAs` is a template and so is published in its `Value` form.
    scene.Property("Data", &T::Data)
        .Property("SpaceDIV", &T::SpaceDIV)
        .Method("GetEditUnit", &T::GetEditUnit)
        .Method("GetEditFlag", &T::GetEditFlag)
        .Method("GetEditStartRegion", &T::GetEditStartRegion)
        .Method("GetForceUnits", &T::GetForceUnits)
        .Method("GetAllUnits", &T::GetAllUnits)
        .Method("GetForceUnitsCount", &T::GetForceUnitsCount)
        .Method("GetAllUnitsCount", &T::GetAllUnitsCount)
        .Method("DoClientScript", &T::DoClientScript)
        .Method("SendScriptCommand", &T::SendScriptCommand)
        .Method("GameOver", &T::GameOver)
        .Method("AddEnvironmentVar", &T::AddEnvironmentVar)
        .Method("SetEnvironmentVar", &T::SetEnvironmentVar)
        .Method("GetEnvironmentVarAs", &T::GetEnvironmentVarAs<Value>)
        .Method("GetCurrentZoneVars", &T::GetCurrentZoneVars)
        .Method("add_unit", &T::add_unit)
        .Method("add_item", &T::add_item)
        .Method("event_active", &T::event_active)
        .Method("event_deactive", &T::event_deactive)
        .Method("get_total_width", &T::TotalWidth)
        .Method("get_total_height", &T::TotalHeight)
        .Method("get_grid_cell_w", &T::GridCellW)
        .Method("get_grid_cell_h", &T::GridCellH)
        .Method("get_x_count", &T::XCount)
        .Method("get_y_count", &T::YCount)
        .Method("get_tick", &T::Tick)
        .Method("get_pass_time_ms", &T::PassTimeMS)
        .Method("get_random", &T::RandomN)
        .Method("get_edit_unit", &T::GetEditUnit)
        .Method("get_edit_flag", &T::GetEditFlag)
        .Method("trace", &T::Trace)
        .Method("do_client_script", &T::DoClientScript)
        .Method("send_script_command", &T::SendScriptCommand)
        .Method("send_game_over", &T::GameOver);
}

}  // namespace tarvex::zone
