#pragma once

#include "game/navigation/screen_view.h"
#include "game/session/session_host.h"

namespace tarvex::lua {
class LuaTable;
}

namespace tarvex::game {

class LoadingUI;

/// The screen between the login and the city. It makes the role, and leaves the loading and the way onward to
/// `DoLoading` of the module "script.MainLoading". The session may report to it after it has been left.
class StateMainLoading final : public SignedInScreen, public rpc::LoadingProgress {
public:
    Ref<LoadingUI> loadingUI;
    /// The whole is at `progressBase + progressStep * progress`.
    float progress = 0, progressBase = 0, progressStep = 0;
    /// The last that were reported.
    std::string tips, error;
    bool exceptionOccur = false;

    static void Describe();

    float GetGlobalProgress() const { return progressBase + progressStep * progress; }
    void SetGlobalProgress(float whole);
    void UpdateProgress(float ofStep, const std::string& tip) override;
    void OnException(const std::string& tip) override;
    /// Shows the table's values in turn, each for `duration` seconds.
    void PlayTips(const Ref<lua::LuaTable>& table, int duration);
    void LoadTemplates();

    ui::Backdrop GetBackdrop() const override { return {.blurred = false}; }
    void OnEnter() override { StartRoutine(AsyncOnEnter()); }
    void OnExit() override;
    /// Shows the form, and then starts the script.
    Routine AsyncOnEnter();

private:
    void ShowForm();
    void StartScript();

    /// Once it is at work. It may lead the player to another screen and back meanwhile.
    Ref<lua::LuaTable> script_;
};

}  // namespace tarvex::game
