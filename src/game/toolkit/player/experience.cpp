/*
 * Animates the experience that a hero gains in a fight, and builds a small tip with its present
 * amounts. InitData must come before update, since it stores the hero that update reads, and it
 * starts the bar from the snapshot. The caller then passes the same counter to update until that
 * reaches 0. The last step swaps the counted values for the hero's present ones.
 */
#include "game/toolkit/player/experience.h"

#include <fmt/format.h>

#include "app/assets/loader_utils.h"
#include "app/sound/music_mgr.h"
#include "core/util/numbers.h"
#include "game/data/constants.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/texts.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/helpers/ui_utils.h"
#include "game/toolkit/icons/hero_icons.h"

namespace tarvex::ui {
namespace {

constexpr int kExpPerStep = 4;
constexpr Point2D kHeadPosition{-4, -5};

// {0} takes the label and {1} the amounts; the inner font element turns only the amounts white.
constexpr const char* kTipMarkup =
    "<font size='24' face='Helvetica' color='ff855434'>{0}<font color='ffffffff'>{1}</font></font>";
constexpr float kTipLineWidth = 600;
constexpr int kTipClip = 16;

int HighestLevel() {
    return data::CurrentRole().GetMaxHeroLevel();
}

}  // namespace

void PlayEffectOnce(UIImageBox& effect) {
    effect.SetVisible(true);
    effect.PlayAnimate(0, 1, [](const Ref<UIImageBox>& played) { played->SetVisible(false); });
}

HeroInfoContent::HeroInfoContent() : FormPanelOn("zhandou/ui_zhandou_shengjiesuan002") {}

void HeroInfoContent::InitData(const Ref<data::HeroData>& hero, const Ref<data::HeroSimpleInfo>& beforeFight) {
    hero_ = hero;
    if (beforeFight) {
        levelupExp_ = beforeFight->levelupExp;
        level_ = beforeFight->level;
        exp_ = beforeFight->exp;
    }
    const auto head = Put("img_touxiang1", MakeRef<VxUIHeroIcon>());
    head->SetHero(hero);
    head->HeroConfig = hero->heroConfig;
    head->setBaseScale(1);
    head->SetLocation(kHeadPosition.x, kHeadPosition.y);
    ShowProgress();
}

void HeroInfoContent::update(int& toAddExp) {
    if (toAddExp <= 0) return;
    // A gain of 10 goes in as 4, 4 and 2.
    const int step = std::min(toAddExp, kExpPerStep);
    toAddExp -= step;
    exp_ += step;
    // A bar that needs nothing would overflow for ever.
    if (levelupExp_ > 0 && exp_ >= levelupExp_ && level_ < HighestLevel()) {
        // The surplus goes back to the counter and the bar restarts at 0. With 98 of 100 and 10 to
        // add, the step leaves 6 to add and 102 in the bar; the surplus of 2 makes that 8. This
        // has to use the old levelupExp_, so it comes before the new one is read.
        toAddExp += std::exchange(exp_, 0) - levelupExp_;
        level_ = hero_->heroView->level;
        levelupExp_ = hero_->heroView->levelupExp;
        app::MusicMgr::Instance().PlayUIEffectMusic("ui_wujiangshengji");
        showEffect();
    }
    // Tested only after the surplus is returned, which can lift the counter above 0 again: 98 of
    // 100 with 4 to add leaves 2 for another call.
    if (toAddExp == 0) TakePresentState();
    ShowProgress();
}

/// After several levels at once the steps alone would end elsewhere.
void HeroInfoContent::TakePresentState() {
    level_ = hero_->heroView->level;
    levelupExp_ = hero_->heroView->levelupExp;
    exp_ = hero_->heroView->exp;
}

void HeroInfoContent::ShowProgress() {
    const float share = DivideOrZero(static_cast<float>(exp_), static_cast<float>(levelupExp_));
    // At the highest level the points are no longer carried over, so exp_ can pass levelupExp_ and
    // the share can exceed 1.
    Get<UIGauge>("gag_jy")->SetPercent(std::clamp(share, 0.0f, 1.0f));
    // The empty text matters too: it removes a message that an earlier call may have set.
    SetText("gag_jy", exp_ >= levelupExp_ && level_ >= HighestLevel() ? FullText() : "");
    SetText("lbl_dengji1", fmt::format("Lv{}", level_));
}

void HeroInfoContent::showEffect() {
    PlayEffectOnce(*Get<UIImageBox>("img_shenjitx"));
}

std::string HeroInfoContent::FullText() const {
    return Msg(STATE, "state_460");
}

std::string GuildCopyHeroInfoContent::FullText() const {
    return Msg(CONFIG, "config_116");
}

ExpTip::ExpTip(const Ref<data::HeroData>& hero, float w, float h, float x, float y) {
    const std::string amounts = fmt::format("       {}/{}", hero->heroView->exp, hero->heroView->levelupExp);
    const auto text = MakeRef<UETextBoxHtml>();
    text->SetLocation(x, y);
    text->RichTextLayer()->SetWidth(kTipLineWidth);
    text->RichTextLayer()->SetString(UIUtils::FormatHtmlText(FormatText(kTipMarkup, Msg(STATE, "state_490"), amounts)));

    const auto canvas = MakeRef<UECanvas>();
    canvas->setSize(w, h);
    PutImage(canvas, app::LoaderUtils::LoadImage(data::Constants::PATH_COMMON, "ui_guanka_tongyongbantouming85"),
             SkinStyle::IMAGE_STYLE_ALL_9, kTipClip);
    canvas->AddChild(text);
    AddChild(canvas);
    SetBounds(MakeRef<Rectangle2D>(w, h));
}

}  // namespace tarvex::ui
