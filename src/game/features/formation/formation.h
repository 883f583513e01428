#pragma once

// The army: where its heroes stand, its buffs, and the screen before a battle.
// The shell and the neighbours include only this header.

#include <functional>
#include <string>

#include "core/util/ref.h"
#include "game/features/formation/formation_control.h"
#include "platform/engine/input/key.h"

namespace tarvex::data {
class Formation;
}
namespace tarvex::ui {
class VxUIFormBase;
}

namespace tarvex::game {

class ZhenfaUI;

void RegisterFormation();
/// Subscribes to the lower floors, at each start of the client.
void ConnectFormation();

/// The formation window over the 3D formation, for the screen that hosts them. One of the two has the keys, until it
/// hands them over.
class FormationScreen {
public:
    void Open();
    /// Also drops the models of heroes who are no longer placed.
    void Close();
    /// Does nothing while it is closed.
    void OnKeyUp(engine::Key key);

private:
    void SteerGrid(ZhenfaUI& window, engine::Key key);
    void setControlState(ZhenfaUI& window, FormationControl control);

    Ref<ZhenfaUI> window_;
    FormationControl control_ = FormationControl::Grid;
};

enum class FormationTab { Deployment = 1, Buffs = 2 };

/// Opens the window over the present screen's page. Its back button calls `onBack` and closes it.
Ref<ui::VxUIFormBase> OpenFormationWindow(std::function<void()> onBack, FormationTab tab = FormationTab::Deployment);

/// The form of the screen before a battle, not yet shown.
Ref<ui::VxUIFormBase> MakeBattlePrepare();
/// For whoever has had an army confirmed there: remembers it on this device, and drops that screen's handlers.
void FinishBattlePrepare(const std::string& key, const Ref<data::Formation>& army);

// The 3D formation. The first two do nothing if it has never been used.
void SetFormationClickable(bool clickable);
/// Destroys its models, as the player's data is about to be replaced. Says whether it had been used.
bool DisposeFormationScene();
void ShowFormationScene();
/// Lets the scripts know that the army's power has changed.
void MarkFormationChanged();

}  // namespace tarvex::game
