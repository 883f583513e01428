#pragma once

#include <optional>

#include "game/toolkit/forms/form.h"

namespace tarvex::data {
class FormationBuffConfig;
class FormationBuffItem;
}  // namespace tarvex::data

namespace tarvex::ui {

/// The popup that describes a formation buff and its four effects. Call the setters before `Show`.
class CommonFormationBuffUI final : public Form {
public:
    static void Describe();

    /// Both throw for a buff that the tables lack.
    explicit CommonFormationBuffUI(Ref<data::FormationBuffItem> buff);
    /// One that the player need not own, at level 1.
    explicit CommonFormationBuffUI(const Ref<data::FormationBuffConfig>& design);

    /// What confirming does, in place of closing the popup.
    void SetSureHandler(Action func) { onConfirm_ = std::move(func); }
    /// Of the single button. An empty text is ignored.
    void SetButtonText(const std::string& btnText) { caption_ = btnText.empty() ? caption_ : btnText; }
    /// Replaces the description, and adds a cancel button.
    void SetRichText(std::optional<std::string> richText) { question_ = std::move(richText); }

private:
    void OnInit() override;
    void OnShow() override;
    void OnDispose() override;

    Ref<data::FormationBuffItem> buff_;
    Action onConfirm_;
    std::string caption_;
    std::optional<std::string> question_;
};

}  // namespace tarvex::ui
