/*
 * Fills one side's half of the replay dialog from a recorded formation: outcome, player, server
 * and heroes. The constructor does all the work, and the panel keeps no state of its own for
 * later. Colours and frames that depend on the VIP level come from global script functions, while
 * the other pictures are loaded by name from the common, head and item paths.
 */
#include "game/battle/results/battle_replay_hero_panel.h"

#include "app/assets/loader_utils.h"
#include "game/data/constants.h"
#include "game/data/formation/formation_detail.h"
#include "game/data/player/hero_data.h"
#include "game/data/texts.h"
#include "game/toolkit/controls/counters.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/helpers/scripts.h"
#include "game/toolkit/helpers/ui_utils.h"
#include "game/toolkit/icons/hero_icons.h"
#include "game/toolkit/icons/item_icons.h"
#include "ui/core/graphics/image.h"

namespace tarvex::battle {
namespace {

using data::Constants;

constexpr float kIconSize = 57, kIconOffset = -5;
constexpr float kStarScale = 0.7f;
constexpr int kStarPadding = -5;
constexpr ui::Point2D kStarNudge{-5, -2};

Value AskScripts(const char* function, int vipLevel) {
    return ui::Script::Global("_G").Call(function, vipLevel);
}

/// Hides the frame when the scripts have no picture for that VIP level.
void ShowVipFrame(const ui::Controls& head, const char* frame, const char* function, int vipLevel) {
    const auto image = AskScripts(function, vipLevel).As<Ref<ui::Image>>();
    ui::PutImage(head.Get(frame), image);
    head.SetShown(frame, image != nullptr);
}

}  // namespace

// `win` is the outcome for this side, so the dialog passes opposite values to its two panels.
BattleReplayHeroPanel::BattleReplayHeroPanel(const data::FormationDetail& roleInfo, bool win)
    : FormPanelOn("zhandou/ui_zhandou_zhanbao002") {
    SetPicture("img_jieguo", Constants::PATH_COMMON, win ? "ui_common_shengli" : "ui_common_bai");
    SetText("lbl_ming", roleInfo.roleName,
            ui::UIUtils::ParseColorRGBAFromHtml(AskScripts("GetVipColor", roleInfo.roleVip).ToString()));
    Put("cav_touxiang", ShowHead(roleInfo));
    SetText("lbl_zhandouli02", roleInfo.roleFightVal);
    ShowServer(roleInfo);
    int index = 0;
    for (const auto& hero : roleInfo.heroList()) ShowHero(*Get("cav_wjdi"), *hero, index++);
    // A tap on it is one on the dialog's background.
    SetEnable(false);
}

// The number and the name appear only together; if either is missing, both labels are hidden.
void BattleReplayHeroPanel::ShowServer(const data::FormationDetail& side) {
    const bool isKnown = side.roleServerShowID > 0 && !side.roleServerName.empty();
    SetShown({"lbl_server", "lbl_server01"}, isKnown);
    if (!isKnown) return;
    SetText("lbl_server", Msg(BATTLE, "serverID", side.roleServerShowID));
    SetText("lbl_server01", side.roleServerName);
}

Ref<ui::UICompment> BattleReplayHeroPanel::ShowHead(const data::FormationDetail& side) {
    const Controls head = Load("common/ui_common_zhugong6464");
    head.SetPicture("img_touxiang6464", Constants::PATH_SYS_HEAD, side.roleHead);
    head.SetText("lbl_zg6464dj", side.roleLevel);
    // `SetPicture` is tried only when a frame is named, and its result counts: a frame that cannot
    // be set falls back to the VIP frames. An own frame replaces both of those, so they are hidden
    // with it.
    const bool hasOwnFrame = !side.roleHeadFrame.empty() &&
                             head.SetPicture("img_touxiangkuang", Constants::PATH_SYS_HEAD, side.roleHeadFrame);
    head.SetShown("img_touxiangkuang", hasOwnFrame);
    if (hasOwnFrame) {
        head.SetShown({"img_touxiang6464kuang", "img_touxiang6464jia"}, false);
    } else {
        ShowVipFrame(head, "img_touxiang6464kuang", "GetHeroHeadImg", side.roleVip);
        ShowVipFrame(head, "img_touxiang6464jia", "GetHeroQualityImg", side.roleVip);
    }
    return head.Root();
}

// Builds the icon of one hero and sets it in a row by `index`. The icon's size must be set before
// the stars and the location, which are worked out from its width and height.
void BattleReplayHeroPanel::ShowHero(ui::UICompment& parent, const data::HeroData& hero, int index) {
    const protocol::HeroView& view = *hero.heroView;
    const auto icon = MakeRef<ui::VxUIIcon72>();
    icon->SetQuality(view.qColor);
    icon->SetImage(Constants::PATH_ICON_ITEM, ui::HeadImageOf(hero));
    icon->Hero = hero.heroConfig;
    icon->SetHeadQualityImg(view.qColor, view.qualityLevel, view.breakLevel);
    icon->SetTouchPass(true);
    icon->SetAllExpectedSize(kIconSize, kIconSize);

    const auto stars =
        MakeRef<ui::VxUIStars>(view.star, view.star, kStarScale, kStarPadding, ui::VxUIStars::DIRECTION_HORIZONTAL);
    stars->SetStarImages(app::LoaderUtils::LoadImage(Constants::PATH_COMMON, "ui_guanka_touxiangxing"), {});
    stars->ShowAll(icon);
    // Centres the stars, then moves them left by 5: an icon 57 wide with stars 37 wide gives 10 -
    // 5 = 5.
    stars->SetX((icon->Width() - stars->Width()) / 2 + kStarNudge.x);
    // Puts the middle of the stars on the icon's lower edge, raised by 2: heights of 57 and 14
    // give 57 - 7 - 2 = 48.
    stars->SetY(icon->Height() - stars->Height() / 2 + kStarNudge.y);

    // Icons stand edge to edge: at a width of 57 the third hero, index 2, is placed at 114, and
    // the offset is set apart from that.
    icon->SetLocation(static_cast<float>(index) * icon->Width(), 0);
    icon->SetOffsetX(kIconOffset);
    parent.AddChild(icon);
}

}  // namespace tarvex::battle
