/*
 * Fills a confirm dialog with a styled message built from two amounts and a line that counts what
 * is left. The constructor stores the numbers, and OnShow writes them once the base dialog has
 * done its own showing.
 */
#include "game/features/heroes/skills/hero_skill_confirm_ui.h"

namespace tarvex::game {

HeroSkillConfirmUI::HeroSkillConfirmUI(int skillPoint, int rmby, int currTimes, int maxTimes)
    : ConfirmDialog({.title = Msg(HERO, "hero_txt_5"),
                     .okCaption = Msg(HERO, "hero_txt_4"),
                     .cancelCaption = Msg(HERO, "hero_txt_3")},
                    kPopup | kAtOnce),
      skillPoint_(skillPoint),
      rmby_(rmby),
      currTimes_(currTimes),
      maxTimes_(maxTimes) {}

void HeroSkillConfirmUI::OnShow() {
    constexpr const char* kStyle = "<font size='24' face='Helvetica' color='ff855434'>{0}</font>";
    constexpr int kMostLinesMoved = 2;
    ConfirmDialog::OnShow();
    refeshSelect();
    CenterMessage();
    ShowMessage(FormatText(kStyle, Msg(HERO, "hero_skill_7", skillPoint_, rmby_)), kMostLinesMoved);
    // With 3 of 10 used, the line reads 7/10.
    ShowCountLine(Msg(PVE, "pve_txt_50"), FormatText(kStyle, FormatText("{0}/{1}", maxTimes_ - currTimes_, maxTimes_)));
}

}  // namespace tarvex::game
