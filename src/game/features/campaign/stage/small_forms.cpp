/*
 * Fills two small dialogs. The purchase dialog writes its offer, the purchases left and, on
 * request, a count of something held. The sweep dialog enlarges its layout once, when it is set
 * up, so that the drops put in later have room.
 */
#include "game/features/campaign/stage/small_forms.h"

#include "core/reflection/describe.h"
#include "game/toolkit/controls/skinning.h"

namespace tarvex::game {

// ---- PvEBuyConfirmUI ----

PvEBuyConfirmUI::PvEBuyConfirmUI(int currTimes, int maxTimes, std::string tip, std::optional<int> medNum)
    : ConfirmDialog(
          {.title = Msg(PVE, "pve_txt_5"), .okCaption = Msg(PVE, "pve_txt_4"), .cancelCaption = Msg(PVE, "pve_txt_3")},
          kPopup),
      currTimes_(currTimes),
      maxTimes_(maxTimes),
      tip_(std::move(tip)),
      medNum_(medNum) {}

void PvEBuyConfirmUI::OnShow() {
    constexpr int kMessageSize = 24, kCountSize = 20, kMostLinesMoved = 2;
    const auto styled = [](int size, const FormatArg& text) {
        return FormatText("<font size='{0}' face='Helvetica' color='ff855434'>{1}</font>", size, text);
    };
    refeshSelect();
    CenterMessage();
    ShowMessage(styled(kMessageSize, tip_), kMostLinesMoved);
    // Shows what is left, not what is used: 2 bought of 5 gives "3/5".
    ShowCountLine(Msg(PVE, "pve_txt_50"), styled(kCountSize, FormatText("{0}/{1}", maxTimes_ - currTimes_, maxTimes_)));
    if (!medNum_ || !Find("cav_tishi")) return;
    SetShown({"lbl_jl001", "tbh_jl002"}, true);
    SetMarkup("tbh_jl002", styled(kCountSize, *medNum_));
}

// ---- PvESweepUI ----

void PvESweepUI::OnInit() {
    constexpr int kMostDrops = 10;
    MakeRoomFor(kMostDrops);
}

void PvESweepUI::MakeRoomFor(int drops) {
    constexpr int kDropsPerRow = 5;
    // Rounds up: 10 drops give 14 / 5 = 2 rows, and 11 give 3.
    const int rows = (drops + kDropsPerRow - 1) / kDropsPerRow;
    const Ref<ui::UICompment> container = Get("cav_diaoluo");
    // Read the height before `Stretch` changes it. Two rows of 90 need 90 more, and the nodes
    // below and the scrolled content both grow by that amount. No drops would give -1 rows, which
    // `max` turns into 0.
    const float extra = static_cast<float>(std::max(rows - 1, 0)) * container->Height();
    ui::Stretch(container, 1, static_cast<float>(rows));
    for (const char* below : {"img_wenzidi002", "lbl_ewai", "cav_ewai"}) ui::MoveBy(Get(below), 0, extra);

    const auto pane = Get<ui::UIScrollPan>("scl_shezhi");
    pane->SetContentHeight(pane->Height() + extra);
    pane->Initialize();
}

void PvESweepUI::Describe() {
    Class<PvESweepUI, VxUIFormBase>("PvESweepUI");
}

}  // namespace tarvex::game
