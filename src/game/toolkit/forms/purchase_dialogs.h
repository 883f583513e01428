#pragma once

#include "game/toolkit/forms/confirm_dialog.h"

// Questions about spending the premium currency. Make one, set its `comfirmHandler` and `Show` it: it appears at once,
// as a popup, and calls the handler before it closes.
namespace tarvex::ui {

/// Offers stamina, and shows how many purchases are left today. A new day brings it new terms.
class VitConfirmUI final : public ConfirmDialog {
public:
    VitConfirmUI(int vit, int rmby, int currTimes, int maxTimes);

private:
    void OnInit() override;
    void OnShow() override;
    void Renew();

    int vit_, rmby_, currTimes_, maxTimes_;
};

/// Offers to pay for an action of the campaign, and shows a needed and a present count. It takes no keys.
class ClearConfirmUI final : public ConfirmDialog {
public:
    /// None stands for the usual text.
    using Text = std::optional<std::string>;

    /// Here the left text is the caption of cancel.
    ClearConfirmUI(int rmby, int needCount, int currCount, Text title = {}, Text tips = {}, Text leftBtnText = {},
                   Text rightBtnText = {});

    void OnKeyUp(engine::Key /*keyNum*/) override {}

private:
    void OnShow() override;

    int rmby_, needCount_, currCount_;
    Text tips_;
};

}  // namespace tarvex::ui
