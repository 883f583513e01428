#pragma once

#include "game/toolkit/forms/form.h"

namespace tarvex::game {

/// The page of "StateFormation": the frame of the formation layout, without its map and content.
class MainFormationUI final : public ui::Form {
public:
    MainFormationUI() : Form("buzhen/ui_buzhen_tongyong", kCentred) {}

    /// Puts the model of one of the player's heroes into the city.
    static void loadHero();

private:
    void OnInit() override;
};

}  // namespace tarvex::game
