/*
 * Owns the formation window and sends each key either to the 3D grid or to the window, depending
 * on `control_`. Whichever handled the key then reports who has the keys next, and
 * `setControlState` brings the other side in line.
 */
#include "game/features/formation/deployment/tab_ui_buzhen4.h"
#include "game/features/formation/formation.h"
#include "game/features/formation/scene/formation_3d_manager.h"
#include "game/features/formation/window/zhenfa_ui.h"

namespace tarvex::game {

void FormationScreen::Open() {
    control_ = FormationControl::Grid;
    window_ = MakeRef<ZhenfaUI>();
    window_->Show();
    if (window_->IsOpen()) window_->mUIFormation->ReopenDetails();
}

void FormationScreen::Close() {
    // Emptying the member first makes a nested or second call return at once.
    const Ref<ZhenfaUI> window = std::exchange(window_, nullptr);
    if (!window) return;
    if (Formation3DManager* scene = Formation3DManager::Existing()) scene->DisposeUnusedHeros();
    window->Close();
}

void FormationScreen::OnKeyUp(engine::Key key) {
    // The copy keeps the window alive if the key closes it and empties `window_`.
    const Ref<ZhenfaUI> window = window_;
    if (!window || !window->IsOpen()) return;
    if (control_ == FormationControl::Grid && !window->HasPopup()) return SteerGrid(*window, key);
    window->OnKeyUp(key);
    if (window->IsOpen()) setControlState(*window, window->currentState);
}

void FormationScreen::SteerGrid(ZhenfaUI& window, engine::Key key) {
    if (window.mUIFormation->isGuiding()) {
        // During the guide only Space gets through; it moves the guide on and then also reaches
        // the grid.
        if (key != engine::Key::Space) return;
        window.mUIFormation->changeToHeroGuiding();
    }
    Formation3DManager& scene = Formation3DManager::Instance();
    scene.OnKeyUp(key);
    setControlState(window, scene.currentState);
}

void FormationScreen::setControlState(ZhenfaUI& window, FormationControl control) {
    // The new state is stored before the comparison decides, so a repeated state does nothing.
    // `BuffTab` is only recorded. A step from the grid to the tabs marks the focused tab, with -1
    // leaving the focus where it is.
    if (std::exchange(control_, control) == control || control == FormationControl::BuffTab) return;
    if (control == FormationControl::Grid) return window.selectTab(ZhenfaUI::TAB_BUZHEN);
    window.currentState = control;
    window.setBtnSelect(-1, true);
}

}  // namespace tarvex::game
