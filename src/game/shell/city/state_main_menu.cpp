/*
 * Runs the city screen from loading to disposal. `doLoading` starts a routine that spreads the
 * work over several frames behind a loading view, places the city under a named root and ends in
 * `SetUpCity`, which ties camera, buildings and HUD filter to it. `OnEnter` then swaps the loading
 * view for the HUD, and `OnExit` either puts the HUD away or, if the screen was never entered,
 * undoes the loading. Showing and hiding the 3D city is separate from this and follows the scene
 * that is chosen. Scripts are told of the main steps through `CallLua`.
 */
#include "game/shell/city/state_main_menu.h"

#include "app/assets/object_pool_mgr.h"
#include "app/lua/tarvex_lua_engine.h"
#include "app/sdk/vx_sdk_wrapper.h"
#include "app/sound/music_mgr.h"
#include "app/util/scene_roots.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/log/mistake.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "core/util/numbers.h"
#include "game/battle/battle.h"
#include "game/data/constants.h"
#include "game/data/formation/formation_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/setting_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/role_tables.h"
#include "game/features/duel/duel.h"
#include "game/navigation/navigation_events.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/screen_names.h"
#include "game/shell/city/building_menu.h"
#include "game/shell/city/look_city.h"
#include "game/shell/city/scene_behaviours.h"
#include "game/shell/hud/main_ui.h"
#include "game/toolkit/controls/text_displays.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "game/toolkit/player/red_dot_manager.h"
#include "game/toolkit/scene/fog_setting.h"
#include "game/toolkit/scene/light_maps.h"
#include "game/toolkit/scene/views_3d.h"
#include "game/toolkit/toolkit_events.h"
#include "platform/engine/assets/prefab.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/input/collider.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/waits.h"
#include "ui/render/stage/tarvex_ui_editor.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::game {
namespace {

using engine::Camera;
using engine::Entity;
using ui::TarvexUIEditor;
using ui::UIStage;

constexpr const char* kLoadingLayout = "/ui_edit/xml/tarvex/guanka/ui_guanka_jiazai.gui.xml";
constexpr const char* kLoadingEffect = "/res/tarvex/effect/loading.assetBundles";
constexpr engine::Vec3 kLoadingEffectAngles{0, -90, 0};
constexpr float kLoadingEffectScale = 3;
constexpr const char* kCityBundle = "/res/tarvex/scene/citynew_tv.assetBundles";
constexpr const char* kColorMapPrefix = "LightmapFar-0";
constexpr const char* kDirectionMapPrefix = "LightmapFar-0-low";
constexpr const char* kLookTarget = "LookTarget";

Camera& MainCamera() {
    return Require(Camera::Main());
}

// The target is shared by successive city screens. A new copy gets exactly the name that `Find`
// looks for, so that the next call finds it instead of making a second one.
LookCity& FindOrMakeCameraController() {
    Entity* target = Entity::Find(kLookTarget);
    if (!target) {
        const auto prefab = engine::Resources::Instance().Load<engine::Prefab>(kLookTarget);
        if (!prefab) throw IOException("The built-in resource LookTarget is missing");
        target = &prefab->Instantiate();
        target->SetName(kLookTarget);
    }
    return Require(target->Get<LookCity>());
}

/// The faces of the default formation are wanted again soon after any change of screens.
void SpareHeadIcons(const Ref<std::vector<std::string>>& excludeList) {
    // Without formation data or a default formation the list is left as it came, and no icon is
    // spared.
    const auto& formations = data::GameDataManager::Instance().formationData;
    const Ref<data::Formation> formation = formations ? formations->GetDefaultFormation() : nullptr;
    if (!formation) return;
    for (const Ref<data::HeroData>& hero : formation->GetFormationHeroList()) {
        excludeList->push_back("/tarvex/icons/spicon/" + hero->heroConfig->HeadIcon(hero->IsAwaken()) + ".png");
    }
}

// Counts the enabled city screens across instances, because they share the one `onCleanRes` slot.
// When a second city replaces the first, the count goes 1, 2, 1, so the slot stays filled; when
// the last one leaves, it reaches 0 and the slot is emptied.
struct EnabledCities {
    int count = 0;
};

}  // namespace

void StateMainMenu::Describe() {
    using T = StateMainMenu;
    Class<T, ScreenView>("StateMainMenu")
        .Method("getRegionUIForm", &T::getRegionUIForm)
        .Method("initBuildings", &T::initBuildings)
        .Method("MoveTo", &T::MoveTo)
        .Method("GetBuildingMenu", &T::GetBuildingMenu)
        .Method("SetEffectEnable", &T::SetEffectEnable)
        .Method("OnBuildingMenuClick", &T::OnBuildingMenuClick)
        .Method("SetRandomTips", &T::SetRandomTips)
        .Method("ajustDpi", &T::ajustDpi)
        .Method("refreshModuleConfig", &T::refreshModuleConfig)
        .Method("Update", &T::OnUpdate)
        .Method("CallLua", [](T& self, const std::string& func, Arguments arguments) {
            return self.CallLua(func, {arguments.begin(), arguments.end()});
        });
}

// ---- The scripts ----

void StateMainMenu::OnCreate() {
    // Without a Lua state at this moment the table stays null, which `CallLua` treats like a table
    // that has no functions.
    if (const auto state = app::TarvexLuaEngine::Lua()) luaTable_ = state->GetTable("StateMain");
}

Value StateMainMenu::CallLua(const std::string& func, const std::vector<Value>& arguments) {
    Value result;
    // Nothing is added to the arguments. A function that expects the table itself as its first
    // argument must be given it by the caller, as `OnEnable` does and `OnEnter` does not.
    if (const auto function = luaTable_ ? luaTable_->GetFunction(func) : nullptr) {
        CatchAndLog("StateMain." + func, [&] { result = function->Invoke(arguments); });
    }
    return result;
}

void StateMainMenu::OnEnable() {
    ++Singleton<EnabledCities>::Get().count;
    CallLua("OnEnable", {luaTable_});
    TarvexUIEditor::Instance().onCleanRes = SpareHeadIcons;
    // The subscriptions are keyed by this screen, and `OnDisable` must remove them under the same
    // key, or the lambdas would be called with a dangling pointer.
    CityCues::Instance().GuideToBuilding.Add(this, [this](const std::string& name) {
        if (!GetBuildingMenu(name)) LogMistake("The city has no building " + name);
        MoveTo(name);
    });
    data::SettingData::Instance().OnMainCityEffect.Add(this, [this](bool on) { SetEffectEnable(on); });
}

void StateMainMenu::OnDisable() {
    // A city that replaces this one is enabled first.
    if (--Singleton<EnabledCities>::Get().count == 0) TarvexUIEditor::Instance().onCleanRes = {};
    // This one was added by `SetUpCity`, once there was a city to show, and not by `OnEnable`.
    ui::ToolkitEvents::Instance().SceneChosen.RemoveAll(this);
    CityCues::Instance().GuideToBuilding.RemoveAll(this);
    data::SettingData::Instance().OnMainCityEffect.RemoveAll(this);
    CallLua("OnDisable", {luaTable_});
    app::VxSDKWrapper::Instance().SessionClose();
}

void StateMainMenu::SetRandomTips(ui::UILabel& label) {
    // A null tip leaves the label with the text of its layout.
    if (const Value tip = CallLua("RandomTips"); !tip.IsNull()) label.SetText(tip.ToString());
}

// ---- Loading ----

void StateMainMenu::doLoading(DelegateLoadProgress callback) {
    StartRoutine(Load(std::move(callback)));
}

Routine StateMainMenu::Load(DelegateLoadProgress callback) {
    try {
        TarvexUIEditor::Instance().CleanResourceMap(true, false);
        ShowLoadingView();
        // Giving up a frame here lets the loading view appear before the heavier work begins.
        co_await engine::NextFrame();

        CleanDuelSceneInCity();
        app::ObjectPoolMgr::Instance().RemoveType(app::ObjectPoolType::ENEMY);
        const engine::Handle<Entity> root = app::SceneRoots::GetRoot(kCityRoot);
        root->SetActive(true);
        co_await engine::NextFrame();

        // The pool may answer after this screen has gone.
        const auto answer = MakeRef<std::optional<Ref<app::ObjectPoolData>>>();
        // The outer optional tells "no answer yet" from an answer that is null. The latter ends
        // the waiting too, and `PlaceCity` then turns it into an exception.
        app::ObjectPoolMgr::Instance().LoadObjecPoolData(
            kCityBundle, [answer](const app::LoadError&, const Ref<app::ObjectPoolData>& bundle) { *answer = bundle; });
        while (!answer->has_value()) co_await engine::NextFrame();
        PlaceCity(root.Get(), answer->value().get());
        co_await engine::NextFrame();

        SetUpCity();
    } catch (const Exception& error) {
        EngineLog::Error(error.what());
        NavigationEvents::Instance().ScreenFailed();
        AbandonLoading();
        co_return;
    }
    // This stands outside the try block, so that an exception thrown by the callback is not taken
    // for a failure to load the city.
    callback(1);
}

void StateMainMenu::ShowLoadingView() {
    UIStage& stage = UIStage::Instance();
    loadUI_ = ui::VxUIExt::LoadLayout(kLoadingLayout);
    stage.UIAlertLayerAddChild(loadUI_);

    const auto backdrop = ui::RequireUI(*loadUI_, "imgback");
    // Cancels the stage's offset, so that the picture starts at the edge of the screen area. With
    // an offset of 60 it lies at x = -60 and is as wide as the whole area.
    backdrop->SetX(-stage.StageOffsetX());
    backdrop->setSize(stage.ScreenArea().width, UIStage::MAX_HEIGHT);

    const auto effect = ui::VxUIExt::GetUICustom<ui::UEImageBox3dEffect>(loadUI_, "img_tx");
    effect->rotation = kLoadingEffectAngles;
    effect->playEffectLoop(kLoadingEffect, kLoadingEffectScale);
    SetRandomTips(*ui::RequireUI<ui::UILabel>(*loadUI_, "lbl_tishi"));
}

bool StateMainMenu::RemoveLoadingView() {
    // The member is emptied first, so a second call finds nothing and returns false. `OnEnter` and
    // `OnExit` use the result to learn whether a loading was still on display.
    const Ref<ui::UICompment> view = std::exchange(loadUI_, {});
    if (view) view->RemoveFromParent(true);
    return view != nullptr;
}

void StateMainMenu::PlaceCity(Entity* root, app::ObjectPoolData* bundle) {
    if (!root) throw InvalidOperationException(" parent is null !");
    if (!bundle || !bundle->IsCanClone())
        throw IOException(std::string("The city cannot be loaded from ") + kCityBundle);
    citynew_ = bundle->ApplyGameObject(root, false);
    // The light maps are held outside this screen and may already be there from an earlier city,
    // in which case they are kept. `ClearScene` drops them along with the root's content.
    if (!ui::LightMaps::isHasManCityLightMap())
        ui::LightMaps::SetMainCityLightMap(ui::LightMaps::FindIn(*citynew_, kColorMapPrefix, kDirectionMapPrefix));
    // The root outlives the city placed under it, since `OnDispose` destroys only the latter, so
    // it may carry the component already.
    root->GetOrAdd<MainCityEffectMono>();
}

void StateMainMenu::SetUpCity() {
    // The order matters: `ShowCity` uses both the camera controller and the region form, and
    // `initBuildings` hands the background layers to the controller.
    mainCityMove_ = FindOrMakeCameraController();
    // A controller found in the scene may still stand where the previous city left it.
    mainCityMove_->reset();
    mainCityMove_->UseVxTouch = true;
    regionUIForm_ = MakeRef<RegionUIForm>();
    regionUIForm_->lookcity = mainCityMove_;
    ShowCity();
    initBuildings(citynew_.Get());
    // Subscribing comes last because `ShowCity` uses the controller without checking that it is
    // set.
    ui::ToolkitEvents::Instance().SceneChosen.Add(
        this, [this](ui::Backdrop::Scene scene) { scene == ui::Backdrop::City ? ShowCity() : HideCity(); });
}

void StateMainMenu::ClearScene() {
    if (app::SceneRoots::clearRoot(kCityRoot)) ui::LightMaps::ClearMainCityLightMap();
}

void StateMainMenu::StopLoading() {
    // The routine has to end first, or it could still place a city after this cleanup. `HideCity`
    // copes with a loading that had not reached `SetUpCity`, and the emptied handle makes
    // `needLoad` true again.
    StopRoutines();
    HideCity();
    if (citynew_) citynew_->Destroy();
    citynew_ = {};
}

void StateMainMenu::AbandonLoading() {
    RemoveLoadingView();
    ClearScene();
    // The login screen comes in only after the view and whatever was loaded have been removed.
    ScreenViewMgr::Instance().Replace(kLoginScreen, {true});
}

// ---- Buildings ----

void StateMainMenu::initBuildings(Entity* maincity) {
    if (!maincity) return;
    // A repeated call starts from an empty map, so that no building of an earlier city can still
    // be found by name.
    buildingMenus_.Clear();
    Entity* models = maincity->FindChild("Models");
    // During loading this is caught in `Load`, which then gives up on the city.
    if (!models) throw FormatException("The city has no child named Models");
    mainCityMove_->initMoveBackLayer(*models);

    const std::vector<Entity*> children = models->ChildList();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        Entity& model = **child;
        // A child without a collider is no building. The one named "selectShow" is kept as the
        // marker that `Mark` moves about.
        if (!model.Get<engine::Collider>()) {
            if (model.Name() == "selectShow") selectShow_ = model;
            continue;
        }
        // "menu_a" becomes the building "a". "citynew_menu_a" matches the first prefix alone,
        // since the test looks at the full name, and becomes "menu_a".
        for (const char* prefix : {"citynew_", "menu_"}) {
            if (model.Name().starts_with(prefix)) AddBuilding(model, ReplaceAll(model.Name(), prefix, ""));
        }
    }
    // Row and column are kept from before, so the selection made with the keys is applied to the
    // new buildings.
    if (IsOnBuildings()) SelectColumn(column_);
}

void StateMainMenu::AddBuilding(Entity& model, std::string menuName) {
    BuildingMenu& menu = model.GetOrAdd<BuildingMenu>();
    // The configuration is looked up before the name is moved away; after that the name must be
    // read from the menu, as the last line does.
    menu.config = data::GameConfigManager::Instance().roleConfig->ModuleConfig().Get(menuName);
    menu.menuName = std::move(menuName);
    // The handler holds a handle instead of `this`, so a click that comes after the screen has
    // gone does nothing.
    menu.onClick.Set([screen = engine::Handle<StateMainMenu>(this)](BuildingMenu* sender) {
        if (screen) screen->OnBuildingMenuClick(sender);
    });
    menu.refreshModuleConfig();
    buildingMenus_.Put(menu.menuName, menu);
}

BuildingMenu* StateMainMenu::GetBuildingMenu(const std::string& menuname) const {
    // An unknown name yields an empty handle, and so null.
    return buildingMenus_.Get(menuname).Get();
}

void StateMainMenu::MoveTo(const std::string& menuname) {
    BuildingMenu* menu = GetBuildingMenu(menuname);
    if (!menu) return;
    Mark(*menu);
    mainCityMove_->MoveToNew(&menu->GetEntity());
}

void StateMainMenu::Mark(BuildingMenu& menu) {
    // The old building is unmarked before the new one is marked. If both are the same, the reverse
    // order would leave it unmarked.
    if (currentMenu_) currentMenu_->playSelect(false);
    if (selectShow_ && menu.title_n) {
        selectShow_->SetPosition(menu.title_n->Position());
        selectShow_->SetActive(true);
    }
    menu.playSelect(true);
    currentMenu_ = menu;
}

void StateMainMenu::MarkChosen() {
    // `MoveTo` marks a building without changing row or column, so the marked building can differ
    // from the one chosen with the keys. This returns to the latter.
    BuildingMenu* chosen = IsOnBuildings() ? GetBuildingMenu(BuildingAt(column_)) : nullptr;
    if (!chosen) return clearMenuSelect();
    if (chosen != currentMenu_.Get()) Mark(*chosen);
}

void StateMainMenu::clearMenuSelect() {
    if (currentMenu_) currentMenu_->playSelect(false);
    if (selectShow_) selectShow_->SetActive(false);
}

void StateMainMenu::OnBuildingMenuClick(BuildingMenu* menu) {
    // Whoever goes where a script has pointed needs no pointing any more.
    if (menu == currentMenu_.Get()) MarkChosen();
    // The scripts are told of the click whether or not the marks have changed.
    CallLua("OnBuildingMenuClick", {ToValue(menu)});
}

void StateMainMenu::refreshModuleConfig() {
    for (const engine::Handle<BuildingMenu>& menu : buildingMenus_.Values()) {
        if (menu) menu->refreshModuleConfig();
    }
}

void StateMainMenu::OnUpdate() {
    // The order of the two tests matters: while the screen is not running the request stays
    // pending, and once it runs the exchange clears it, so one request leads to one refresh.
    if (isRunning() && std::exchange(CityCues::Instance().needRefreshModule, false)) refreshModuleConfig();
}

void StateMainMenu::SetEffectEnable(bool value) {
    // The setting can change while the city is still loading, and "Effects" is optional; in both
    // cases nothing happens.
    if (Entity* effects = citynew_ ? citynew_->FindChild("Effects") : nullptr) effects->SetActive(value);
}

// ---- Entering and leaving ----

void StateMainMenu::ajustDpi() {
    // The wider the screen, the narrower the field of view: 1920 x 1080 gives 1.78 and so 30, 2160
    // x 1080 gives exactly 2 and so 27, 2340 x 1080 gives 2.17 and so 25. A height of zero counts
    // as aspect 0 and gives 30.
    const float aspect = DivideOrZero(engine::Screen::Size().x, engine::Screen::Size().y);
    MainCamera().FieldOfView = aspect <= 1.8f ? 30 : aspect <= 1.9f ? 28 : aspect <= 2.0f ? 27 : 25;
}

void StateMainMenu::ShowCity() {
    app::SceneRoots::GetRoot(kCityRoot).SetActive(true);
    // `Camera::Main` would not find one that another screen has switched off.
    for (const Entity* tagged : Entity::FindTagged(Camera::kMainTag)) {
        if (Camera* camera = tagged->Get<Camera>()) camera->SetEnabled(true);
    }
    mainCityMove_->SetEnabled(true);
    mainCityMove_->UpdateCamera();
    // This needs a main camera, so it has to follow the loop that switches the cameras on.
    ajustDpi();
    UIStage::Instance().SetHUDFilter(regionUIForm_);
    // A duel may have brought its own light and weather.
    ui::LightMaps::SetMainCityLightMap();
    if (const auto* fog = citynew_ ? citynew_->Get<ui::FogSetting>() : nullptr) fog->Apply();
}

void StateMainMenu::HideCity() {
    UIStage::Instance().SetHUDFilter({});
    Entity& root = app::SceneRoots::GetRoot(kCityRoot);
    // The effects are paused before the root is switched off. Switching it on again in `ShowCity`
    // resumes them through their `OnEnable`.
    if (auto* effects = root.Get<MainCityEffectMono>()) effects->PauseAniEffect();
    root.SetActive(false);
    // There is no controller yet when a loading is stopped before `SetUpCity`.
    if (mainCityMove_) mainCityMove_->SetEnabled(false);
}

void StateMainMenu::OnEnter() {
    // The first visit after a loading cleans up without asking the scripts. On later visits only
    // an answer of true does so; null, from a missing function, does not.
    if (RemoveLoadingView() || CallLua("needFreeMemory", {luaTable_}) == Value(true)) {
        TarvexUIEditor::Instance().CleanResourceMap(true, false);
    }
    TarvexUIEditor::Instance().CleanHoldonRes(false);
    ui::VxUIFormManager::Instance().Dispose(false);
    battle::DisposeStory();
    app::MusicMgr::Instance().PlayBackgroundMusic(data::Constants::MainCityMusic);

    // The HUD is kept between visits and made anew only if it has been disposed of in the
    // meantime.
    if (!mainUI_ || mainUI_->IsDispose()) mainUI_ = MakeRef<MainUI>();
    mainUI_->Show();
    // The scripts come after the HUD is shown, so they can already work with it.
    CallLua("OnEnter", {ToValue(this)});
    ui::RedDotManager::Instance().UpdateStateInMainState();
}

void StateMainMenu::OnExit() {
    // `OnEnter` takes the loading view down, so a view that is still here means the screen is
    // being left before it was entered.
    if (RemoveLoadingView()) StopLoading();
    Debuger::Log("=========== StateMainMenu   OnExit");
    if (mainUI_ && !mainUI_->IsDispose()) {
        mainUI_->Hide();
        mainUI_->dealWithUIEffect(false);
        mainUI_->RemoveFromParent(false);
        ui::VxUIFormManager::Instance().RemoveUIFromStage(mainUI_);
    }
    CloseConfirmDialog();
}

void StateMainMenu::OnDispose() {
    // The scripts are told first, while the HUD and the city still exist.
    CallLua("OnDispose");
    StopRoutines();
    RemoveLoadingView();
    ui::VxUISclAnnounce::DisposeInstance();
    if (const Ref<MainUI> hud = std::exchange(mainUI_, {})) hud->Dispose();
    if (const Ref<RegionUIForm> region = std::exchange(regionUIForm_, {})) {
        // The stage must let go of the form before it is disposed of.
        UIStage::Instance().SetHUDFilter({});
        region->Dispose();
    }
    // The next city screen loads a city of its own.
    if (citynew_) citynew_->Destroy();
}

}  // namespace tarvex::game
