/*
 * Sets up the picture in which view tests put their units: it registers types, lays out cameras
 * and figure bundles, and feeds a zone layer with messages made by hand. A unit appears in two
 * steps: an event creates it in the layer, then a record bound to that zone unit is shown as an
 * entity. Later changes go through Deliver, which processes a message and updates the layer at
 * once. The layer is built at first use from a copy of the templates in content, so these have to
 * be complete by then.
 */
#include "view_fixture.h"

#include <fmt/format.h>

#include "app/util/scene_roots.h"
#include "core/io/message_factory.h"
#include "game/battle/battle.h"
#include "game/battle/view/register.h"
#include "game/toolkit/register.h"
#include "game/toolkit/scene/backgrounds.h"
#include "game/toolkit/scene/scene_cameras.h"
#include "platform/engine/assets/resources.h"
#include "platform/skeleton/skeleton.h"
#include "support/sample/sample_file.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/messages/unit_events.h"
#include "zone/model/messages/zone_events.h"
#include "zone/rules/properties/template_properties.h"

namespace tarvex::battle {
namespace {

using Fields = zone::UnitFieldChangedEvent;

// The masks divide the layers by bit: 512 is 1 << 9, the layer of the UI objects, and -513 has
// every bit set but that one. The UI camera has the higher Order and clears only depth, so the
// main camera's picture stays behind it.
constexpr const char* kCameras = R"({"children": [
  {"name": "Main Camera", "tag": "Main", "components": [
    {"type": "Engine.Camera", "Order": -1, "LayerMask": -513, "Background": "#608040"}]},
  {"name": "UI Root", "layer": 9, "components": [{"type": "Widgets.Root", "DesignHeight": 720}], "children": [
    {"name": "Camera", "layer": 9, "components": [
      {"type": "Engine.Camera", "Order": 2, "Clear": "Depth", "LayerMask": 512, "Orthographic": true,
       "OrthographicSize": 1, "Near": -10, "Far": 10},
      {"type": "Widgets.WidgetCamera"}]}]}]})";

// The inside of a JSON object without its outer braces, which PutFigure adds around it and the
// pieces.
constexpr const char* kRig = R"(
  "bones": [{"name": "body"}, {"name": "Name_Buff", "position": [0, 170]}, {"name": "Chest_Buff", "position": [0, 100]},
            {"name": "Foot_Buff"}],
  "clips": {"idle": {"length": 1}, "run": {"length": 1}, "hurt": {"length": 1}, "die": {"length": 1},
            "win": {"length": 1}, "bigskill": {"length": 1}, "animation": {"length": 0.5}})";

}  // namespace

std::string ViewTest::Shown::Clip() const {
    // Needs a skeleton in the unit's tree, so call it once the model has loaded.
    return Require(entity->GetInTree<skeleton::Skeleton>()).CurrentClip();
}

ViewTest::ViewTest() {
    // Registration precedes InstantiateAsScene, because the camera JSON names its components by
    // type.
    ui::RegisterUIToolkitTypes();
    RegisterBattle();
    RegisterBattleViews();
    BattleMgr::Instance().isAuto = false;
    engine::Resources::Instance().SetFolder(test::SampleFile("app/resources"));
    window.SetDrawing(false);
    // The screen test's own camera clears nothing and draws no layer, which leaves the picture to
    // the cameras of kCameras.
    camera->Clear = engine::CameraClear::Nothing;
    camera->LayerMask = 0;
    test::PrefabOf(kCameras)->InstantiateAsScene();
    ui::SceneCameras::ChangeCamera(false, false);
    ui::TransparentBlack::Instance().PreGameObject();

    PutFigure(kBoardModel, "board", R"({"name": "board", "bone": "body", "size": [80, 160], "pivot": [0.5, 0]})");
    PutFigure(kSpark, "spark", "");
    PutFigure("/res/tarvex/effect/juji.assetBundles", "juji", "");
    PutFigure("/res/tarvex/newEff/tongyong/s_baoxiang.assetbundles", "s_baoxiang", "");
    content.Unit(kBoard).FileName = kBoardModel;
}

void ViewTest::PutFigure(const std::string& resName, const std::string& name, const std::string& pieces) {
    // Doubled braces come out single. The braces inside kRig need no doubling, since it is an
    // argument and not the format.
    PutBundle(resName, {{name + ".prefab", R"({"components": [{"type": "Engine.Skeleton", "Rig": "rig"}]})"},
                        {"rig.skeleton", fmt::format(R"({{"pieces": [{}], {}}})", pieces, kRig)}});
}

zone::ZoneLayer& ViewTest::Layer() {
    if (layer_) return *layer_;
    const auto root = MakeRef<zone::EditorTemplates>("", zone::TemplateManager::MessageCodec());
    *root->Templates() = *content.Templates();
    layer_ = MakeRef<zone::ZoneLayer>(root, static_cast<ILayerClient&>(*this));
    layer_->LoadSceneData(content.Scene());
    return *layer_;
}

ViewTest::Shown ViewTest::Enter(int id, uint8_t force, float x, int templateID) {
    const auto sync = MakeRef<zone::SyncUnitInfo>();
    sync->ObjectID = id;
    sync->TemplateID = templateID;
    sync->Force = force;
    sync->x = x;
    sync->y = 10;
    sync->fields->mask = Fields::MASK_HP | Fields::MASK_MAX_HP;
    sync->fields->currentHP = sync->fields->maxHP = 100;
    // The layer must know the unit before GetUnit is dereferenced below.
    Deliver(MakeRef<zone::AddUnitEvent>(sync));

    const auto record = MakeRef<data::TarvexUnitDimic>();
    record->force = force;
    record->SetZoneUnit(*Layer().GetUnit(id));
    Entity& root = app::SceneRoots::GetRoot("Units");
    UnitMono::show(record, &root);
    // The new entity is found as the last child of the root, so nothing else may join "Units"
    // after show.
    return {record, root.Child(root.ChildCount() - 1)};
}

ViewTest::Shown ViewTest::Place(int id, uint8_t force, float x) {
    const Shown unit = Enter(id, force, x);
    AwaitLoads();
    return unit;
}

void ViewTest::Deliver(const Ref<IMessage>& message) {
    Layer().ProcessMessage(message);
    Layer().Update(1);
}

void ViewTest::DeliverTo(int id, const Ref<zone::ObjectEvent>& event) {
    event->object_id = id;
    Deliver(event);
}

void ViewTest::SetHP(int id, int hp) {
    // With only the HP bit in the mask, the maximum stays at the 100 that Enter gave.
    const auto change = MakeRef<Fields>(id, Fields::MASK_HP);
    change->currentHP = hp;
    Deliver(change);
}

void ViewTest::Kill(int id, int attacker, int rebirthTimeMS) {
    // HP reaches zero in a message of its own, so the unit is already at 0 when its death arrives.
    SetHP(id, 0);
    Deliver(MakeRef<zone::UnitDeadEvent>(id, attacker, false, rebirthTimeMS));
}

zone::SkillTemplate& ViewTest::BigSkill(int skillID) {
    zone::SkillTemplate& skill = content.Skill(skillID);
    const auto action = MakeRef<zone::UnitActionData>();
    action->ActionName = "bigskill";
    action->TotalTimeMS = 1000;
    skill.ActionQueue = {action};
    skill.Properties = MakeRef<TarvexSkillProperties>();
    // PropertiesOf reads the object assigned just above, so the two lines cannot change places.
    PropertiesOf(skill).SkillType = TarvexSkillType::BigSkill;
    return skill;
}

void ViewTest::Launch(int id, int skillID) {
    // The skill comes from the layer's copy and is dereferenced: add it with BigSkill before the
    // layer is first used.
    Deliver(MakeRef<zone::UnitLaunchSkillEvent>(id, 1.0f, 0, *Layer().Templates()->getSkill(skillID)));
}

Ref<zone::LaunchEffect> ViewTest::Effect(const std::string& resName, const std::string& bone) {
    const auto effect = MakeRef<zone::LaunchEffect>();
    effect->Name = resName;
    effect->BindPartName = bone;
    return effect;
}

}  // namespace tarvex::battle
