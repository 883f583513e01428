#pragma once

#include "game/toolkit/forms/form_panel.h"

namespace tarvex::game {

/// The menu that asks which of the three armies is meant. It closes with the answer.
class ZhenfaUseMenu final : public ui::FormPanel {
public:
    ZhenfaUseMenu() : FormPanelOn("buzhen/ui_buzhen_zhenfashiyong") {
        int army = 0;
        for (const char* button : {"btn_budui1", "btn_budui2", "btn_budui3"})
            OnTap(button, [this, armyType = army++] { SelectArmy(armyType); });
    }

    void SelectArmy(int armyType) {
        const auto keepAlive = Self();
        Close();
        OnMenuClose(armyType);
    }

    /// With the army's index.
    Multicast<int> OnMenuClose;
};

}  // namespace tarvex::game
