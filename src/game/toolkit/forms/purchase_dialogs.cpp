/*
 * Two confirm dialogs that fill the shared layout with a price message and a count line. Their
 * constructors hand the captions to `ConfirmDialog` and keep the numbers, which `OnShow` turns
 * into styled text. `VitConfirmUI` can change its numbers while it is open: a new day makes it
 * fetch the offer again and redraw.
 */
#include "game/toolkit/forms/purchase_dialogs.h"

#include "game/session/game_session.h"
#include "game/session/services/pve_session.h"

namespace tarvex::ui {
namespace {

constexpr int kMostPriceLinesMoved = 2;

}  // namespace

VitConfirmUI::VitConfirmUI(int vit, int rmby, int currTimes, int maxTimes)
    : ConfirmDialog({.title = Msg(PVE, "pve_txt_45"),
                     .okCaption = Msg(HERO, "hero_txt_4"),
                     .cancelCaption = Msg(HERO, "hero_txt_3")},
                    kPopup | kAtOnce),
      vit_(vit),
      rmby_(rmby),
      currTimes_(currTimes),
      maxTimes_(maxTimes) {}

void VitConfirmUI::OnInit() {
    ConfirmDialog::OnInit();
    refeshSelect();
    Follow(rpc::GameSession::Instance().OnNewDay, [this] { Renew(); });
}

void VitConfirmUI::Renew() {
    // The callback holds a bare `this`, so it must not run once the dialog is gone.
    rpc::PvESession::GetBuyMilitaryOrderView(WhileOpen([this](const Ref<protocol::BuyMilitaryOrderView>& offer) {
        vit_ = offer->militaryOrder;
        rmby_ = offer->yuanbao;
        currTimes_ = offer->alreadyCount;
        maxTimes_ = offer->maxCount;
        // The fields alone change nothing on the screen. `OnShow` builds both lines anew from
        // them, so it must be able to run more than once.
        OnShow();
    }));
}

void VitConfirmUI::OnShow() {
    constexpr const char* kStyle = "<font size='24' color='ff855434'>{0}</font>";
    CenterMessage();
    ShowMessage(FormatText(kStyle, Msg(PVE, "pve_txt_46", vit_, rmby_)), kMostPriceLinesMoved);
    // Counts what is left, not what is used: with 2 of 5 purchases made it shows "3/5".
    ShowCountLine(Msg(PVE, "pve_txt_50"), FormatText(kStyle, FormatText("{0}/{1}", maxTimes_ - currTimes_, maxTimes_)));
}

ClearConfirmUI::ClearConfirmUI(int rmby, int needCount, int currCount, Text title, Text tips, Text leftBtnText,
                               Text rightBtnText)
    : ConfirmDialog({.title = title.value_or(Msg(PVE, "pve_txt_9")),
                     .okCaption = rightBtnText.value_or(Msg(PVE, "pve_txt_4")),
                     .cancelCaption = leftBtnText.value_or(Msg(PVE, "pve_txt_3"))},
                    kPopup | kAtOnce),
      rmby_(rmby),
      needCount_(needCount),
      currCount_(currCount),
      tips_(std::move(tips)) {}

void ClearConfirmUI::OnShow() {
    constexpr const char* kStyle = "<font size='{0}' face='Helvetica' color='ff855434'>{1}</font>";
    constexpr int kMessageSize = 24;
    constexpr int kCountSize = 20;
    CenterMessage();
    // A caller's own `tips_` replaces the whole message, and the price in `rmby_` then appears
    // only if that text names it.
    ShowMessage(FormatText(kStyle, kMessageSize, tips_ ? *tips_ : Msg(PVE, "pve_txt_8", rmby_)), kMostPriceLinesMoved);
    ShowCountLine(Msg(PVE, "pve_txt_34"),
                  FormatText(kStyle, kCountSize, FormatText("{0}/{1}", needCount_, currCount_)));
}

}  // namespace tarvex::ui
