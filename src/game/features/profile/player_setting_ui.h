#pragma once

#include "game/toolkit/forms/form.h"

namespace tarvex::ui {
class UETextButton;
}

namespace tarvex::game {

/// Switches for the music, the sounds and each reminder. Every one is saved as it is flipped.
class PlayerSettingUI final : public ui::Form {
public:
    PlayerSettingUI();

private:
    void OnInit() override;

    void BindSound(std::string_view button, bool on, std::function<void(bool)> save);
    void BindReminders();
    /// The keys know the switches by their numbers, in two columns.
    void AddStop(const Ref<ui::UETextButton>& button, Action onFocus = {});

    int stops_ = 0;
};

}  // namespace tarvex::game
