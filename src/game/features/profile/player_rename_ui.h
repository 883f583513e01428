#pragma once

#include "game/toolkit/forms/form.h"

namespace tarvex::game {

/// Renames the lord, at a price that the server tells with each name that it proposes.
class PlayerRenameUI final : public ui::Form {
public:
    PlayerRenameUI() : Form("main/ui_main_gaimingzi", kPopup | kDimmed | kAtOnce | kClosesOnOutsideTap) {}
    /// With `showOld` the input keeps its text, and only the price is shown anew.
    void ReqRandomName(bool showOld);
    void ReqRename();

private:
    void OnInit() override;
};

}  // namespace tarvex::game
