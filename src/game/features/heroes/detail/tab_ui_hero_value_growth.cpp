// The attributes page's ways to grow, and the effects that follow them.

#include "app/assets/loader_utils.h"
#include "app/sound/music_mgr.h"
#include "game/data/constants.h"
#include "game/data/player/hero_data.h"
#include "game/features/heroes/detail/growth_gates.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/detail/jin_jie_content.h"
#include "game/features/heroes/detail/sheng_xing_content.h"
#include "game/features/heroes/detail/tab_ui_hero_value.h"
#include "game/features/heroes/list/hero_rules.h"
#include "game/features/heroes/list/hero_soul_acquire.h"
#include "game/features/heroes/return_context.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/toasts.h"
#include "game/toolkit/scene/views_3d.h"
#include "platform/engine/waits.h"

namespace tarvex::game {

using ui::Point2D;
using ui::Script;

namespace {

constexpr const char* kAdvanceEffect = "img_jinjietx_effect";
// Serves both as the length given to the effect and as the timer that ends it, so the two stay
// together.
constexpr float kAdvanceSeconds = 2;
constexpr Point2D kAdvanceEffectScale{1.8f, 1.76f};

// These two are the form's.
constexpr const char *kStars = "cav_star", *kSparkle = "img_shengxingtx";
constexpr float kStarPitch = 25;
/// From the card's corner.
constexpr Point2D kStarsStart{290, 110};
/// From the card's lower left corner, plus the place of the form's practice host.
constexpr Point2D kStarsTarget{265, -336};
/// From where the layout has it, for a first star.
constexpr Point2D kSparkleShift{370, -50};
constexpr float kStarsRestSeconds = 0.3f, kStarsFlightSeconds = 0.9f;

void AddLitStar(ui::UICompment& column, int index) {
    const Ref<ui::Image> image = app::LoaderUtils::LoadImage(data::Constants::PATH_COMMON_TV, "ui_xingxingliang");
    const auto star = MakeRef<ui::UEImageBox>();
    star->SetLayout(MakeRef<ui::UILayout>());
    star->setSize(ui::SizeOf(image).width, ui::SizeOf(image).height);
    // Stars go downwards from the column's top: index 0 lies at 0, index 2 at 50.
    star->SetY(static_cast<float>(index) * kStarPitch);
    ui::PutImage(star, image);
    column.AddChild(star);
}

}  // namespace

void TabUIHeroValue::updateTx() {
    if (!IsOpen()) return;
    SetText(kAdvanceButton, HasAdvancesLeft(*hero) ? Msg(STATE, "state_486") : Msg(HERO, "button_text_break"));

    const auto cost = NextStarCost(*hero);
    const int souls = SoulsHeld(*hero);
    // The counts for the scripts are refreshed here, in the atlas as well, each time the marks
    // are.
    Shared().numJianghun = souls;
    Shared().numJunling = HeldCount(kAdvanceItem);
    ui::ShowPart(Find("img_jinjietx"), false);
    SetShown("img_max", !cost);
    // The cost is tested before it is read, since there is none without a next star. Souls and
    // gold must both suffice, and holding exactly the cost is enough.
    SetShown("img_shengxing_p", !isAtlas && cost && souls >= cost->StarUp && HeldGold() >= cost->Spend);
    if (cost) return SetGauge("gag_shengxing", souls, cost->StarUp);
    // Without a next star there is nothing to count towards, so the gauge is shown full, as 1 of
    // 1. The text is cleared afterwards so that nothing SetGauge writes there remains.
    SetGauge("gag_shengxing", 1, 1);
    SetText("gag_shengxing", "");
}

// ---- The buttons ----

void TabUIHeroValue::AfterGrowthPopup() {
    // The buttons answer again at once, but the figures wait if the advance effect is still
    // running; ShowHero then redraws them.
    Shared().current_stat = 0;
    if (!KeepsOldFigures()) update();
}

void TabUIHeroValue::JumpEatPillUI() {
    if (!isAtlas) pillScreen_ = Adopt(OpenPillScreen(hero, Self()));
}

void TabUIHeroValue::OpenAdvance() {
    const BreakStage stage = BreakStageOf(*hero);
    if (stage == BreakStage::Finished) return ui::Toast(HERO, "tip_break_max");
    if (stage == BreakStage::BreakNext) return OpenBreak();

    const auto popup = MakeRef<JinJieContent>(hero, *HostForm());
    popup->delegateshoweffect = WhileOpen([this](const Ref<protocol::HeroView>& view) { showJinjieEffect(view); });
    popup->Show();
    // Only the popup sets this. After a message or a break screen it stays 0, and the page's
    // buttons go on answering.
    Shared().current_stat = tab_jingjie;
    advancePopup_ = Adopt(popup, [this] { AfterGrowthPopup(); });
}

void TabUIHeroValue::OpenBreak() {
    const Ref<data::BreakLevelUpConfig> next = NextBreak(*hero);
    // That a break comes next does not prove that there is a configuration for it, so a missing
    // one ends in a message.
    if (!next) return ui::Toast(HERO, "tip_break_noconfig");
    const Script screen = Script::Module("script.State.StateEatPills.SoldierBreak");
    breakScreen_ = Adopt(screen.CallOnNewWithList("Show", next, hero, Self(), ToValue(BreakObstacle(*hero))));
}

void TabUIHeroValue::OpenStarUp() {
    if (!NextStarCost(*hero)) return ui::Toast(STATE, "state_482");
    const auto popup = MakeRef<ShengXingContent>(*this, hero);
    popup->Show();
    Shared().current_stat = tab_shengxing;
    starPopup_ = Adopt(popup, [this] { AfterGrowthPopup(); });
}

void TabUIHeroValue::OpenWaysToGetSouls() {
    auto& errand = HeroSoulAcquireContext::Instance();
    errand.uiFromRelationEquip = errand.uiFromGenghuanRelationEquip = false;
    errand.uiFromHeroSoulAcquire = true;
    const auto cost = NextStarCost(*hero);
    // Without a next star no number of souls is needed, and 0 is passed; the window opens all the
    // same.
    const auto ways = HeroSoulAcquire::ForSoulsOf(hero, cost ? cost->StarUp : 0, HostForm());
    ways->Show();
    Adopt(ways);
}

// ---- After an advance ----

void TabUIHeroValue::showJinjieEffect(const Ref<protocol::HeroView>& view) {
    // The player may have paged on before the reply came. Its view must not be stored in another
    // hero, nor the effect be played for one.
    if (!IsOpen() || Require(view.get()).id != hero->heroView->id) return;
    // The hero has the new view at once, while the page goes on showing the old figures:
    // KeepsOldFigures holds them until the timer calls ShowHero.
    hero->heroView = view;
    btn_jinjiezi->SetEnable(false);

    const auto effect = ui::VxUIExt::GetUICustom<ui::UEImageBox3dEffect>(root, kAdvanceEffect);
    effect->SetScaleX(kAdvanceEffectScale.x);
    effect->SetScaleY(kAdvanceEffectScale.y);
    effect->SetVisible(true);
    effect->playEffect("/res/tarvex/effect/ui_wujiang_jinjie01.assetBundles", kAdvanceSeconds);
    app::MusicMgr::Instance().PlayUIEffectMusic("ui_jinjie");
    // By the clock, since an effect that fails to load never reports its end.
    advanceEffect_ = After(kAdvanceSeconds, [this] { ShowHero(); });
}

/// Ends the effect, too: after paging it would celebrate the wrong hero.
void TabUIHeroValue::ShowHero() {
    if (advanceEffect_.IsRunning()) {
        advanceEffect_.Stop();
        SetShown(kAdvanceEffect, false);
        btn_jinjiezi->SetEnable(true);
    }
    update();
}

// ---- After a star-up: the new star sparkles beside the old ones, then all fly onto the card ----

void TabUIHeroValue::showStatUpEffect(int starNum) {
    if (!IsOpen()) return;
    // Bounds the loop below, whatever number comes in: -1 draws no old star, and a number above
    // kMostStars draws kMostStars.
    starNum = std::clamp(starNum, 0, kMostStars);
    btn_shengxingzi->SetEnable(false);
    app::MusicMgr::Instance().PlayUIEffectMusic("ui_wujiangshengxing");

    const Ref<HeroInfoUI> form = HostForm();
    const Ref<ui::UICompment> card = Get("cav_zhangliao"), stars = form->Get(kStars);
    // The column is used again for each star-up. It still holds the last stars and lies where
    // their flight ended, so it is emptied and put back beside the card.
    stars->RemoveAllChildren(true);
    stars->SetLocation(card->X() + kStarsStart.x, card->Y() + kStarsStart.y);
    stars->SetVisible(true);
    for (int index = 0; index < starNum; ++index) AddLitStar(*stars, index);

    const auto sparkle = form->Get<ui::UEImageBox>(kSparkle);
    LoadSprite(*sparkle, "ui_wujiang_shengxing01");
    // The sparkle appears at the height of the star to come. With 3 old stars at 0, 25 and 50 it
    // is moved down by 75, which is also where AddLitStar puts index 3.
    sparkle->SetLocation(form->startX + kSparkleShift.x,
                         form->startY + kSparkleShift.y + static_cast<float>(starNum) * kStarPitch);
    sparkle->SetVisible(true);
    // From here each step starts the next: the sparkle's end adds the star and runs StarImgFly,
    // whose slide ends in LandStars. That last step closes the popup and enables the button again.
    sparkle->PlayAnimate(0, 1, WhileOpen([this, stars, starNum] {
                             AddLitStar(*stars, starNum);
                             HostForm()->SetShown(kSparkle, false);
                             Run(StarImgFly());
                         }));
}

Routine TabUIHeroValue::StarImgFly() {
    co_await engine::WaitSeconds(kStarsRestSeconds);
    const Ref<HeroInfoUI> form = HostForm();
    const Ref<ui::UICompment> card = Get("cav_zhangliao"), origin = form->Get("cav_practice");
    // Worked out after the rest, from where the card is by then. With the card at x 100 and the
    // host at x 50, the stars fly to 415; with y 80, height 400 and host y 20, to 164.
    const Point2D target{card->X() + origin->X() + kStarsTarget.x,
                         card->Y() + card->Height() + origin->Y() + kStarsTarget.y};
    // Laid before the flight starts. It comes off in LandStars if nothing was gained, and
    // otherwise when the scripts call FinishTipShow.
    ShowCover(true);
    ui::SlideTo(*form->Get(kStars), target, ui::Transitions::EASE_OUT, WhileOpen([this] { LandStars(); }),
                kStarsFlightSeconds);
}

void TabUIHeroValue::LandStars() {
    // First of all, since the texts rise elsewhere while a window is open.
    starPopup_.Close();
    HideStarEffect();
    btn_shengxingzi->SetEnable(true);
    // Health alone decides whether the texts rise. Without a gain in it none of the three is
    // shown, and since no flight would then end in FinishTipShow, the cover is taken off here.
    if (const auto [health, power, magic] = TakeGains(); health > 0) {
        ui::ShowFlyTxt({Msg(STATE, "state_483") + ToText(health), Msg(STATE, "state_484") + ToText(power),
                        Msg(STATE, "state_485") + ToText(magic)},
                       {}, Self());
    } else {
        ShowCover(false);
    }
}

void TabUIHeroValue::HideStarEffect() const {
    // The page's closing calls this too, when the form may be closed or gone already.
    const Ref<HeroInfoUI> form = HostFormIfAny();
    if (form && form->IsOpen()) form->SetShown({kStars, kSparkle}, false);
}

std::array<int, 3> TabUIHeroValue::TakeGains() {
    // The gains are the present values minus those noted before: 1100, 330 and 210 after 1000, 300
    // and 200 give 100, 30 and 10. The earlier values are not moved on, so they must be noted anew
    // before each star-up.
    currentPropValues = MainProperties(*hero);
    std::array<int, 3> gains{};
    std::ranges::transform(currentPropValues, previousPropValues, gains.begin(), std::minus());
    return gains;
}

void TabUIHeroValue::ShowCover(bool show) {
    if (const Ref<HeroInfoUI> form = HostFormIfAny()) form->ShowCover(show);
}

}  // namespace tarvex::game
