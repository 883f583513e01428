/*
 * Joins the formation feature to the rest of the client and carries out the functions that other
 * features call. RegisterFormation describes its classes and sets what a login resets, while
 * ConnectFormation subscribes to the toolkit's events. The others are thin steps onto the window,
 * the battle preparation and the 3D scene. Those that should leave an unused scene alone ask
 * Existing() and check for null, and those that need it use Instance().
 */
#include "game/features/formation/formation.h"

#include "app/util/scene_roots.h"
#include "game/data/login_scope.h"
#include "game/features/formation/deployment/tab_ui_buzhen4.h"
#include "game/features/formation/prepare/battle_prepare_delegate.h"
#include "game/features/formation/prepare/battle_prepare_hero_brief_ui.h"
#include "game/features/formation/prepare/pve_battle_prepare_ui.h"
#include "game/features/formation/scene/formation_3d_manager.h"
#include "game/features/formation/scene/formation_cache_manager.h"
#include "game/features/formation/window/zhenfa_ui.h"
#include "game/toolkit/toolkit_events.h"

namespace tarvex::game {

void RegisterFormation() {
    Formation3DManager::Describe();
    ZhenfaUI::Describe();
    TabUIBuzhen4::Describe();
    BattlePrepareDelegate::Describe();
    BattlePrepareHeroBriefUI::Describe();
    // Handlers, the selected army, the scene's root and the cached models belong to one player's
    // data, so none may carry over to the next login.
    data::ResetAtLogin([] {
        BattlePrepareDelegate::Instance().Clear();
        BattlePrepareDelegate::Instance().CurrSelectedFormation = nullptr;
        app::SceneRoots::clearRoot(Formation3DManager::kRootName);
        FormationCacheManager::Instance().DisposeAll();
    });
}

void ConnectFormation() {
    ui::ToolkitEvents::Instance().HelpOpened.Add([](const ui::ChildWindow& help) {
        if (Formation3DManager* scene = Formation3DManager::Existing()) scene->RestDuring(help);
    });
    ui::ToolkitEvents::Instance().SceneChosen.Add([](ui::Backdrop::Scene scene) {
        // The drill ground is the one backdrop that shows the 3D formation; any other choice hides
        // it, if it exists.
        if (scene == ui::Backdrop::DrillGround) return ShowFormationScene();
        if (Formation3DManager* ground = Formation3DManager::Existing()) ground->HideFormation();
    });
}

Ref<ui::VxUIFormBase> OpenFormationWindow(std::function<void()> onBack, FormationTab tab) {
    const auto window = MakeRef<ZhenfaUI>();
    // The window is shown before it is returned, unlike the form from MakeBattlePrepare.
    window->ShowWithCallback(std::move(onBack), static_cast<int>(tab));
    return window;
}

Ref<ui::VxUIFormBase> MakeBattlePrepare() {
    return MakeRef<PvEBattlePrepareUI>(PvEBattlePrepareUI::FROM_TYPE_BATTLE);
}

void FinishBattlePrepare(const std::string& key, const Ref<data::Formation>& army) {
    BattlePrepareDelegate::Instance().RecordLastFormation(key, army);
    BattlePrepareDelegate::Instance().Clear();
}

void SetFormationClickable(bool clickable) {
    if (Formation3DManager* scene = Formation3DManager::Existing()) scene->Clickable = clickable;
}

bool DisposeFormationScene() {
    // Null if there is nothing to dispose of or no manager exists, and the result is then false.
    Formation3DManager* scene = Formation3DManager::IsNeedDispose() ? Formation3DManager::Existing() : nullptr;
    if (scene) scene->DisposeFormation();
    return scene != nullptr;
}

void ShowFormationScene() {
    Formation3DManager::Instance().ShowFormation();
}

void MarkFormationChanged() {
    // Sets the flag even if the 3D formation has not been used yet.
    Formation3DManager::Instance().IsChangge = true;
}

}  // namespace tarvex::game
