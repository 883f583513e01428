/*
 * Opens a progress form after login, creates the player's role data and hands the loading over to
 * the Lua module "script.MainLoading". AsyncOnEnter sets the order: ShowForm, a wait of two
 * frames, then StartScript. Reports come back through SetGlobalProgress and UpdateProgress, which
 * change the progress fields and repaint the form if there is one. OnExit drops the form but keeps
 * script_, so a later entry shows a new form without starting the script again.
 */
#include "game/shell/login/state_main_loading.h"

#include "app/lua/lua_support.h"
#include "app/lua/tarvex_lua_engine.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_fields.h"
#include "game/battle/battle.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/shell/boot/state_loading.h"
#include "game/shell/boot/tips.h"
#include "game/shell/login/loading_ui.h"
#include "game/toolkit/forms/form_manager.h"
#include "platform/lua/lua_state.h"
#include "ui/render/stage/tarvex_ui_editor.h"

namespace tarvex::game {

namespace {

/// A script's routine may outlive the screen.
Routine EnterForScript(Ref<StateMainLoading> screen) {
    // The by-value Ref sits in this coroutine's frame and holds the screen across the suspensions,
    // which the bare `this` inside AsyncOnEnter would not do.
    co_await screen->AsyncOnEnter();
}

}  // namespace

void StateMainLoading::Describe() {
    using T = StateMainLoading;
    LoadingUI::Describe();
    TARVEX_WITH_FIELDS((Class<T, ScreenView, rpc::LoadingProgress>("StateMainLoading")), T, loadingUI, progress,
                       progressBase, progressStep, tips, error, exceptionOccur)
        .Method("AsyncOnEnter", [](T& self) { return MakeRef<app::NativeRoutine>(EnterForScript(RefTo(&self))); })
        .Method("GetGlobalProgress", &T::GetGlobalProgress)
        .Method("SetGlobalProgress", &T::SetGlobalProgress)
        .Method("UpdateProgress", &T::UpdateProgress)
        .Method("OnException", &T::OnException)
        .Method("PlayTips", &T::PlayTips)
        .Method("LoadTemplates", &T::LoadTemplates);
}

Routine StateMainLoading::AsyncOnEnter() {
    if (!Attempt([this] { ShowForm(); })) co_return OnFailure();
    // The form is drawn before the work begins.
    co_await engine::NextFrame();
    co_await engine::NextFrame();
    // The player may have left during the two frames; without the isRunning check the script would
    // start, and the role be replaced, for a screen that is gone.
    if (isRunning() && !Attempt([this] { StartScript(); })) OnFailure();
}

void StateMainLoading::ShowForm() {
    ui::VxUIFormManager::Instance().Dispose(true);
    ui::TarvexUIEditor::Instance().CleanResourceMap(true, true);
    ui::TarvexUIEditor::Instance().CleanXMLCache();
    loadingUI = MakeRef<LoadingUI>();
    loadingUI->Show();
    // On a return visit the new form takes up the progress reached so far instead of starting from
    // nothing.
    loadingUI->setProgress(GetGlobalProgress());
    StateLoading::ShowLoginBg();
}

void StateMainLoading::StartScript() {
    Ref<data::RoleData>& role = data::GameDataManager::Instance().roleData;
    // `role` is a reference, so this replaces the manager's own role. With the script already at
    // work the role is kept, or what was loaded into it would be lost.
    if (!script_) role = MakeRef<data::RoleData>();
    // Every entry makes a new form, so the listener has to be set again, also on the path that
    // returns just below.
    role->showRankList.Set(std::bind_front(&LoadingUI::showRankInfo, loadingUI));
    if (script_) return;

    script_ = lua::AsTable(app::TarvexLuaEngine::Lua()->Require("script.MainLoading"));
    // script_ is still null here, so the next entry tries the module again.
    if (!script_) throw lua::LuaException("The module script.MainLoading returned no table");
    script_->CallMethod("DoLoading", std::array{Value(this)});
}

void StateMainLoading::OnExit() {
    // The field is emptied before Close runs, so a report that arrives during or after closing
    // finds no form and only updates the fields.
    if (const auto form = std::exchange(loadingUI, nullptr)) form->Close();
    StateLoading::HideLoginBg();
    ui::TarvexUIEditor::Instance().CleanResourceMap(true, false);
}

void StateMainLoading::SetGlobalProgress(float whole) {
    // With step and progress at zero the formula yields just `whole`. If the base is 0.3 and
    // progressStep is then set to 0.2, UpdateProgress(0.5) shows 0.3 + 0.2 * 0.5 = 0.4.
    progressBase = whole;
    progressStep = progress = 0;
    if (loadingUI) loadingUI->setProgress(whole);
}

void StateMainLoading::UpdateProgress(float ofStep, const std::string& tip) {
    progress = ofStep;
    tips = tip;
    if (loadingUI) loadingUI->setProgress(GetGlobalProgress());
}

void StateMainLoading::OnException(const std::string& tip) {
    // This only records the failure; the form is not touched, and scripts can read both fields
    // through the description above.
    error = tip;
    exceptionOccur = true;
}

void StateMainLoading::PlayTips(const Ref<lua::LuaTable>& table, int duration) {
    std::vector<std::string> texts;
    for (const auto& [key, text] : table->Entries()) texts.push_back(text.ToString());
    // The texts were copied out of the table, so later changes to it do not reach the rotation.
    // The callback returns false once the form is gone.
    StartRoutine(RotateTips(std::move(texts), static_cast<float>(duration), [this](const std::string& text) {
        if (loadingUI) loadingUI->SetTips(text);
        return loadingUI != nullptr;
    }));
}

void StateMainLoading::LoadTemplates() {
    battle::BattleMgr::Instance().LoadTemplates();
}

}  // namespace tarvex::game
