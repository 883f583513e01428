#pragma once

#include "game/toolkit/forms/confirm_dialog.h"

namespace tarvex::game {

/// Offers more challenges of a stage. Set its `comfirmHandler` and `Show` it.
class PvEBuyConfirmUI final : public ui::ConfirmDialog {
public:
    /// `tip` is the offer, with its price. With a `medNum`, a second line shows that count of something held.
    PvEBuyConfirmUI(int currTimes, int maxTimes, std::string tip, std::optional<int> medNum = {});

    int Bought() const { return currTimes_; }

private:
    void OnShow() override;

    int currTimes_, maxTimes_;
    std::string tip_;
    std::optional<int> medNum_;
};

/// The frame of a sweep's result, with room for two rows of drops. Whoever opens it fills "lbl_yinbi", "lbl_jingyan",
/// "cav_diaoluo" and "cav_ewai".
class PvESweepUI final : public ui::Form {
public:
    static void Describe();

    PvESweepUI() : Form("guanka/ui_guanka_saodang", kPopup | kDimmed | kClosesOnOutsideTap) {}

private:
    void OnInit() override;
    void MakeRoomFor(int drops);
};

}  // namespace tarvex::game
