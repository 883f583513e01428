#include "game/shell/boot/state_splash.h"

#include "game/navigation/screen_view_mgr.h"
#include "game/shell/boot/res_update_ui.h"
#include "game/toolkit/scene/widget_layer.h"
#include "platform/engine/assets/prefab.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/waits.h"

namespace tarvex::game {

void StateSplash::OnEnter() {
    // Started first, so that a missing picture does not hold up the game.
    StartRoutine(WaitForSplash());
    splash_ = engine::Resources::Instance().Load<engine::Prefab>("splash")->Instantiate(ui::WidgetLayer::WgtRoot());
}

void StateSplash::OnExit() {
    if (splash_) splash_->Destroy();
}

Routine StateSplash::WaitForSplash() {
    co_await engine::WaitSeconds(waitTime);
    ResUpdateUI::Activate();
    ScreenViewMgr::Instance().NavTo("StateLoading");
}

}  // namespace tarvex::game
