#pragma once

#include "game/toolkit/forms/form_base.h"

namespace tarvex::game {

/// The page of "StateFormation": the frame of the formation layout, without its map and content.
class MainFormationUI final : public ui::VxUIFormBase {
public:
    void Init() override;
    /// Puts the model of one of the player's heroes into the city.
    static void loadHero();
};

}  // namespace tarvex::game
