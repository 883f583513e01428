#include "shell/boot/state_splash.h"

#include "platform/engine/assets/prefab.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/waits.h"
#include "shell/boot/res_update_ui.h"
#include "shell/screens/screen_view_mgr.h"
#include "ui/toolkit/scene/util.h"

namespace tarvex::shell {

void StateSplash::OnEnter() {
    // Started first, so that a missing picture does not hold up the game.
    StartRoutine(WaitForSplash());
    splash_ = engine::Resources::Instance().Load<engine::Prefab>("splash")->Instantiate(ui::Util::WgtRoot());
}

void StateSplash::OnExit() {
    if (splash_) splash_->Destroy();
}

Routine StateSplash::WaitForSplash() {
    co_await engine::WaitSeconds(waitTime);
    ResUpdateUI::Activate();
    ScreenViewMgr::Instance().NavTo("StateLoading");
}

}  // namespace tarvex::shell
