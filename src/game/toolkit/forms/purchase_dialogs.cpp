#include "game/toolkit/forms/purchase_dialogs.h"

#include "app/lang_manager.h"

namespace tarvex::ui {
namespace {

using app::LangManager;
using app::LangMsgType;

constexpr int kMostLinesMoved = 2;

template <class... Args>
std::string CampaignText(const std::string& key, const Args&... args) {
    return LangManager::GetMsg(LangMsgType::PVE, key, args...);
}

}  // namespace

void VitConfirmUI::Init() {
    SetIsFullScreen(false);
    Build({.title = CampaignText("pve_txt_45"),
           .okCaption = LangManager::GetMsg(LangMsgType::HERO, "hero_txt_4"),
           .cancelCaption = LangManager::GetMsg(LangMsgType::HERO, "hero_txt_3")});
    refeshSelect();
    Track();
}

void VitConfirmUI::OnShow() {
    constexpr const char* kStyle = "<font size='24' color='ff855434'>{0}</font>";
    CenterMessage();
    ShowMessage(FormatText(kStyle, CampaignText("pve_txt_46", vit_, rmby_)), kMostLinesMoved);
    ShowCountLine(CampaignText("pve_txt_50"),
                  FormatText(kStyle, FormatText("{0}/{1}", maxTimes_ - currTimes_, maxTimes_)));
}

ClearConfirmUI::ClearConfirmUI(int rmby, int needCount, int currCount, Text title, Text tips, Text leftBtnText,
                               Text rightBtnText)
    : rmby_(rmby),
      needCount_(needCount),
      currCount_(currCount),
      title_(std::move(title)),
      tips_(std::move(tips)),
      leftBtnText_(std::move(leftBtnText)),
      rightBtnText_(std::move(rightBtnText)) {}

void ClearConfirmUI::Init() {
    SetIsFullScreen(false);
    Build({.title = title_.value_or(CampaignText("pve_txt_9")),
           .okCaption = rightBtnText_.value_or(CampaignText("pve_txt_4")),
           .cancelCaption = leftBtnText_.value_or(CampaignText("pve_txt_3"))});
}

void ClearConfirmUI::OnShow() {
    constexpr const char* kStyle = "<font size='{0}' face='Helvetica' color='ff855434'>{1}</font>";
    constexpr int kMessageSize = 24;
    constexpr int kCountSize = 20;
    CenterMessage();
    ShowMessage(FormatText(kStyle, kMessageSize, tips_ ? *tips_ : CampaignText("pve_txt_8", rmby_)), kMostLinesMoved);
    ShowCountLine(CampaignText("pve_txt_34"),
                  FormatText(kStyle, kCountSize, FormatText("{0}/{1}", needCount_, currCount_)));
}

}  // namespace tarvex::ui
