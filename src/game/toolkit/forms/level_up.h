#pragma once

#include "platform/engine/input/key.h"

namespace tarvex::ui {

/// What scripts show when the player has reached a new level: a guide, and then a popup. Frame thread only.
class LevelUp {
public:
    /// For a new VIP level, `oldLevel` is -1.
    static void ShowGuide(int oldLevel, int newLevel);
    /// Goes on from the guide to the popup, or updates the popup.
    static void ShowLevelUp();

    static bool IsOpen();
    /// Hands the key to the guide, or else to the popup, and says whether it was taken.
    static bool OnKeyUp(engine::Key keyNum);
};

}  // namespace tarvex::ui
