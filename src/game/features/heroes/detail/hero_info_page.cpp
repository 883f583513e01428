/*
 * Runs what all hero pages share: the header, the paging arrows, the experience tip and the
 * handover of keys to the form's tabs. A turn of the page goes through the host form, which steps
 * to another hero; the page takes that hero over and redraws itself through the subclass's
 * ShowHero. A change to the same hero redraws just the figures, unless the subclass holds them
 * back for an effect. The form is held weakly, so the page does not keep it alive.
 */
#include "game/features/heroes/detail/hero_info_page.h"

#include "app/sound/music_mgr.h"
#include "core/util/numbers.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/quality_map.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/toolkit/controls/counters.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/helpers/extra_actions.h"
#include "game/toolkit/icons/hero_card.h"
#include "game/toolkit/player/experience.h"

namespace tarvex::game {
namespace {

constexpr float kSwayDistance = 12, kSwaySeconds = 1;
/// Without it, the card tells the power.
constexpr const char* kPowerDigits = "cav_zhanlizhi";
constexpr float kPowerDigitScale = 0.6f;
constexpr ui::Point2D kTipTextOffset{9, 5};

}  // namespace

void PlayTapSound() {
    app::MusicMgr::Instance().PlayUIEffectMusic("ui_anniu");
}

void PlaceHidden(const Ref<ui::UICompment>& effect, ui::Point2D place, float scale) {
    if (!effect) return;
    effect->SetLocation(place.x, place.y);
    ui::ScaleEvenly(*effect, scale);
    effect->SetVisible(false);
}

void SwayArrow(ui::UICompment& arrow, int by) {
    const auto sway = MakeRef<ui::MoveRoundAction>();
    sway->SetDuration(kSwaySeconds);
    sway->SetTransitionsType(ui::Transitions::LINEAR);
    // The minus turns the sway against the paging direction: an arrow at x 100 goes to 88 when it
    // pages by 1 and to 112 when it pages by -1.
    sway->TargetX = arrow.X() - static_cast<float>(by) * kSwayDistance;
    sway->TargetY = arrow.Y();
    arrow.AddAction(sway);
}

HeroInfoPage::HeroInfoPage(std::string_view layout, HeroInfoUI& form, Ref<data::HeroData> shown, bool atlas,
                           HeaderNames names)
    : FormPanelOn(layout), hero(std::move(shown)), isAtlas(atlas), form_(WeakTo(&form)), names_(names) {
    // The page covers the whole form, whose tabs and buttons lie behind it.
    SetTouchPassHere(true);
    root->SetTouchPassHere(true);
    BindArrows();
    // The tip area is optional, and a layout without one sets its name to null.
    if (names_.tipArea) BindExperienceTip();
    Follow(&data::RoleData::OnCurrentHeroChange, [this](const Ref<protocol::HeroView>& view) {
        // The hero is read when the event arrives, not when it is bound, so after paging the test
        // follows the new hero.
        if (view->id == hero->heroView->id && !KeepsOldFigures()) ShowFigures();
    });
    // What was asked for without an answer may have been done.
    OnReload([this] { Refresh(); });
}

Ref<HeroInfoUI> HeroInfoPage::HostForm() const {
    const Ref<HeroInfoUI> form = form_.Lock();
    if (!form) throw InvalidOperationException("The hero page has outlived its form");
    return form;
}

// ---- Paging ----

void HeroInfoPage::BindArrows() {
    const auto bind = [this](const char* name, const char* highlight, int by) {
        const auto arrow = Get<ui::UETextButton>(name);
        arrow->setSelectImgTexture(highlight);
        SwayArrow(*arrow, by);
        OnTap(name, [this, by] { TurnPage(by); });
    };
    bind(kPreviousArrow, "ui_jiantou_xuanzhong_r", -1);
    bind(kNextArrow, "ui_jiantou_xuanzhong", 1);
    Focus().Row({kPreviousArrow, kNextArrow});
}

void HeroInfoPage::TurnPage(int by) {
    // Scripts reach this too, through OnLeftNav and OnRightNav, so a page that is not open turns
    // the call away before anything happens.
    if (!IsOpen()) return;
    OnPaging(by);
    PlayTapSound();
    const Ref<HeroInfoUI> form = HostForm();
    // At the end of the list the hero stays, though OnPaging and the sound have already had their
    // turn.
    if (!form->StepHero(by)) return;
    // The form has moved on by now. The page must take its hero over before ShowHero, which draws
    // from this field.
    hero = form->hero;
    ShowHero();
}

void HeroInfoPage::ShowArrows() {
    const Ref<HeroInfoUI> form = HostForm();
    SetShown(kPreviousArrow, form->HasNeighbour(-1));
    SetShown(kNextArrow, form->HasNeighbour(1));

    // At either end of the list the arrow that had the focus has just vanished.
    const std::string focused = Focus().Current();
    // The arrows' visibility has to be set before this test. On the last hero the focus goes from
    // the next arrow, now hidden, to the previous one.
    if ((focused == kPreviousArrow || focused == kNextArrow) && !IsShown(focused)) {
        Focus().MoveTo(focused == kNextArrow ? kPreviousArrow : kNextArrow);
    }
}

// ---- The header ----

void HeroInfoPage::ShowRedDots() {
    HostForm()->CheckAttendantRedDot(hero);
    HostForm()->updateYuanfenRedDot();
}

void HeroInfoPage::ShowHeader() {
    ShowRedDots();
    ShowArrows();
    // The card shows the power only where the layout has no place for the large digits, so it is
    // not told twice.
    HostForm()->ShowCardIn(Get(names_.card), hero)->setFightVisible(!Find(kPowerDigits));
    ShowFigures();
}

void HeroInfoPage::ShowFigures() {
    const protocol::HeroView& view = *hero->heroView;
    SetText(names_.name, view.name,
            data::QualityMapConfigManager::Instance().GetQualityColorRGBA(protocol::QualityColor(view.qColor)));
    SetGauge(names_.gauge, view.exp, view.levelupExp);
    // The text goes in after the gauge is set, so that it replaces the gauge's own: at level 12 it
    // reads "Lv.12", and the experience is left to the tip.
    if (names_.tipArea) SetText(names_.gauge, FormatText("Lv.{0}", view.level));
    updateCombat();
}

// A layout may have the label, the digits or both, so each is looked for on its own.
void HeroInfoPage::updateCombat() {
    const int power = hero->heroView->compositeCombat;
    ui::PutText(Find<ui::UELabel>("lbl_zhanlizhi"), NumberText(power));
    if (const auto digits = Find(kPowerDigits)) ui::DrawPower(digits, power, kPowerDigitScale);
}

void HeroInfoPage::BindExperienceTip() {
    OnPress(names_.tipArea, [this](bool pressed) {
        // Both press and release begin by removing the old tip, so there is never more than one.
        // The exchange empties the field before the tip is taken off its parent.
        if (experienceTip_) std::exchange(experienceTip_, {})->RemoveFromParent(true);
        if (!pressed) return;

        const Ref<ui::UICompment> area = Get(names_.tipArea), card = Get(names_.card);
        experienceTip_ = MakeRef<ui::ExpTip>(hero, area->Width(), area->Height(), kTipTextOffset.x, kTipTextOffset.y);
        experienceTip_->SetX(card->X());
        // This lines up the lower edges: a card at y 50 with height 300 and an area 40 high put
        // the tip at 310, and both end at 350.
        experienceTip_->SetY(card->Y() + card->Height() - area->Height());
        experienceTip_->SetEnable(false);
        // The position was worked out from the card's, so the tip must share the card's parent.
        card->Parent()->AddChild(experienceTip_);
    });
}

// ---- Keys ----

void HeroInfoPage::setCurrentBtn(bool flag) {
    hasKeys_ = flag;
    // The stop is remembered before the highlight is cleared. An empty focus is not stored, so
    // hiding twice does not lose the place.
    if (!Focus().Current().empty()) restingFocus_ = Focus().Current();
    Focus().MoveTo(flag ? restingFocus_ : "");
}

bool HeroInfoPage::OnKey(Key key) {
    if (key != Key::Left) return false;
    // Left first tries to move within the page, and only when that fails do the keys go back to
    // the tabs. It counts as handled either way.
    if (!Focus().OnKey(key)) OnEscape();
    return true;
}

void HeroInfoPage::OnEscape() {
    HostForm()->subViewBtnSelect(false);
}

void HeroInfoPage::Describe() {
    using T = HeroInfoPage;
    using Sender = const Ref<DisplayNode>&;
    // Scripts use these names, so they must stay as spelled. Reading heroInfoUI goes through
    // HostFormIfAny, which gives an empty reference once the form is gone, where HostForm would
    // throw.
    Class<T, DisplayNode>("HeroInfoPage")
        .Property("heroInfoUI", &T::HostFormIfAny, [](T& self, const Ref<HeroInfoUI>& form) { self.form_ = form; })
        .Method("OnLeftNav", [](T& self, Sender) { self.OnLeftNav(); })
        .Method("OnRightNav", [](T& self, Sender) { self.OnRightNav(); })
        .Method("setCurrentBtn", &T::setCurrentBtn)
        .Method("updateCombat", &T::updateCombat);
}

}  // namespace tarvex::game
