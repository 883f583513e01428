/*
 * Keeps a unit's bars up to date and sends numbers and words up from its head. Each change of HP
 * or MP goes through `freshHPMP`, which reopens the bars for a fixed time that `OnLateUpdate`
 * counts down; words leave the bars alone. All texts end in `creatNewNum`, which finds a start,
 * borrows a label from the shared pool and launches it. The label's own tween returns it to the
 * pool.
 */
#include "game/battle/view/name_panel.h"

#include <fmt/format.h>

#include "core/log/debuger.h"
#include "core/reflection/describe_fields.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/view/panel_head_tips.h"
#include "game/battle/view/unit_mono.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/toolkit/scene/widget_layer.h"
#include "platform/engine/time.h"
#include "platform/widgets/tweens.h"

namespace tarvex::battle {
namespace {

using engine::Entity;
using engine::Vec3;

constexpr float kLowHP = 0.33f;

// The sizes of the fonts
constexpr float kLossSize = 28;
constexpr float kGainSize = 27;
constexpr float kTipSize = 30;
constexpr float kBuffSize = 24;
constexpr float kHitScale = 1.5f;
constexpr float kCriticalScale = 2;

// A label holds still, and then rises and fades.
constexpr float kHoldSeconds = 0.3f;
constexpr float kRiseSeconds = 0.5f;
constexpr float kRise = 100;
/// Words start above the numbers.
constexpr float kWordsY = 70;
/// Where a number starts while others are in the way of the places before, so that each of a flurry can be read.
constexpr Vec3 kPlaces[] = {{0, 0, 0}, {0, -28, 0}, {82, 0, 0}, {-82, 0, 0}, {82, -28, 0}, {-82, -28, 0}};

std::string Signed(int64_t number) {
    return fmt::format("{:+}", number);
}

template <class T>
void LogDetail(const char* what, const T& value) {
    // Costs no formatting unless the battle's log is switched on.
    if (BattleMgr::Instance().isShowLog) Debuger::Log(fmt::format("{}={}", what, value));
}

// Relies on the order of the tweens on the label: position tween 0 holds, position tween 1 rises,
// and alpha tween 1 fades. `PanelHeadTips` takes the label back when position tween 1 finishes,
// after 0.3 + 0.5 = 0.8 s. A start at y = 30 ends at 130.
void StartFlight(const Entity& label, Vec3 start, float scale) {
    const auto moves = label.GetAll<widgets::PositionTween>();
    widgets::PositionTween& hold = *At(moves, 0);
    widgets::PositionTween& rise = *At(moves, 1);
    widgets::AlphaTween& fade = *At(label.GetAll<widgets::AlphaTween>(), 1);
    hold.From = hold.To = rise.From = start;
    rise.To = start + engine::kUp * kRise;
    rise.Delay = fade.Delay = kHoldSeconds;
    rise.Duration = fade.Duration = kRiseSeconds;
    Require(label.Get<widgets::ScaleTween>()).To = {scale, scale, 1};
    // `ApplyLabel` has already started the tweens with the values of the last use, so they must
    // start over once the new ones are set.
    widgets::Tween::RestartAll(label);
}

}  // namespace

void NamePanel::Describe() {
    using T = NamePanel;
    TARVEX_WITH_FIELDS((Class<T, WgtExtraWidget>("NamePanel")), T, sldHP, sliMP, sprSldEffect, labTemplate, ourHurtFont,
                       enemyHurtFont, tipsFont, addHPNum, addMPNum, buffUp, buffDown, buffTips, greenHp, redHp,
                       HPHeightOffset);
}

void NamePanel::setup(UnitMono& unitMono) {
    unitMono_ = unitMono;
    FollowUnit();
}

void NamePanel::starting() {
    WgtExtraPanel::starting();
    ui::ShowPart(labTemplate, false);
    ui::ShowPart(sldHP, false);
    // Only forces 0 and 1 get a sprite and a direction here; with a higher one, or without a unit,
    // the bars stay as the template has them.
    if (!unitMono_ || unitMono_->Force() > 1) return;

    const bool isOurs = unitMono_->Force() == 0;
    if (auto* bar = dynamic_cast<widgets::Sprite*>(sldHP->Foreground.Get())) bar->SpriteName = isOurs ? greenHp : redHp;
    sldHP->Direction = sliMP->Direction = isOurs ? widgets::Fill::Rightward : widgets::Fill::Leftward;
}

void NamePanel::OnEnable() {
    // Counts pauses of either kind, unlike the listeners that look at `isPauseFrame`.
    SignalSlot::Instance().BattlePauseEvent.Add(this, [this](bool isPause, bool) { isPause_ = isPause; });
}

void NamePanel::OnDisable() {
    SignalSlot::Instance().BattlePauseEvent.RemoveAll(this);
}

// ---- Bars ----

void NamePanel::OnLateUpdate() {
    // Comes before the countdown, so that bars which are up stay up through a pause.
    if (isPause_) return;
    // The time starts out full although `starting` hides the bars, so a new panel follows its unit
    // for the first 1.5 s.
    if (showTime_ <= 0) return ui::ShowPart(sldHP, false);
    FollowUnit();
    showTime_ -= engine::Time::Delta();
}

void NamePanel::FollowUnit() {
    const Entity* anchor = unitMono_ && unitMono_->IsRunning() ? unitMono_->NameBone() : nullptr;
    // Without a running unit or its bone, the panel stays where it was, with the values it had.
    if (!anchor) return;
    freshHPMPSlider();
    const Vec3 place = ui::WidgetLayer::GetWgtPosition(anchor->Position() + engine::kUp * HPHeightOffset);
    GetEntity().SetLocalPosition({place.x, place.y, 0});
}

// Needs a unit. `FollowUnit` calls it only after checking for one.
void NamePanel::freshHPMPSlider() {
    data::TarvexUnitDimic& record = *unitMono_->XUnitDimic();
    sldHP->SetValue(record.HPPercent());
    sliMP->SetValue(record.MPercent());
    ui::ShowPart(sprSldEffect, record.HPPercent() < kLowHP);
}

void NamePanel::freshHPMP() {
    // Values and place come before the bars are shown, so that they don't appear with old ones.
    FollowUnit();
    showTime_ = kShowSeconds;
    ui::ShowPart(sldHP, true);
}

// ---- Numbers and words ----

const NamePanel::Font& NamePanel::HurtFont() const {
    return unitMono_ && unitMono_->Force() == 0 ? ourHurtFont : enemyHurtFont;
}

// `hitPoint` counts damage, so the sign is turned for display: 120 shows as -120, and -50 as +50.
void NamePanel::showHurt(int hitPoint, bool isCritical) {
    if (hitPoint == 0) return;
    Floater look = hitPoint > 0 ? Floater{HurtFont(), kLossSize} : Floater{addHPNum, kGainSize};
    look.scale = isCritical ? kCriticalScale : kHitScale;
    freshHPMP();
    // Widened before the negation, because the lowest int has no positive counterpart.
    creatNewNum(Signed(-int64_t{hitPoint}), look);
}

// Here the sign is that of the change itself, the reverse of `showHurt`: 50 is a gain and shows as
// +50.
void NamePanel::showAddHP(int num) {
    LogDetail("stage HP", num);
    if (num == 0) return;
    freshHPMP();
    const bool isGain = num > 0;
    creatNewNum(Signed(num), {.font = isGain ? addHPNum : HurtFont(),
                              .size = isGain ? kGainSize : kLossSize,
                              .fromY = 40,
                              .follows = false});
}

void NamePanel::showAddMP(int num) {
    LogDetail(num == 0 ? "showAddMP num" : "stage MP", num);
    if (num == 0) return;
    freshHPMP();
    creatNewNum(Signed(num), {.font = addMPNum, .size = kGainSize, .fromY = 0, .follows = false});
}

void NamePanel::showTips(const std::string& tips) {
    ShowWords(tips, tipsFont, kTipSize);
}

void NamePanel::showBuffUp(const std::string& tips) {
    ShowWords(tips, buffUp, kBuffSize);
}

void NamePanel::showBuffDown(const std::string& tips) {
    ShowWords(tips, buffDown, kBuffSize);
}

void NamePanel::showBuffTips(const std::string& tips) {
    ShowWords(tips, buffTips, kTipSize);
}

void NamePanel::ShowWords(const std::string& tips, const Font& font, float size) {
    LogDetail("showTips", tips);
    // Words don't reopen the bars, but the panel must catch up with its unit, as it stops
    // following once the bars are hidden.
    FollowUnit();
    creatNewNum(tips, {.font = font, .size = size, .fromY = kWordsY, .isWord = true});
}

// A failure is logged and goes no further, so the caller carries on without the number.
void NamePanel::creatNewNum(const std::string& text, const Floater& look) try {
    PanelHeadTips* const pool = labTemplate ? PanelHeadTips::Show() : nullptr;
    if (!pool) return;
    Entity& container = Require(labTemplate->GetEntity().Parent());
    Vec3 start = engine::kUp * look.fromY;
    if (!look.isWord) {
        const auto* free = std::ranges::find_if(kPlaces, [&](Vec3 place) {
            // A start of 0, as for MP, rules out the three places at -28. From 30 they are
            // allowed, since 30 - 28 = 2.
            const bool coversTheBars = start.y + place.y < 0;
            return !coversTheBars && !pool->IsTaken(container.LocalToWorld(start + place));
        });
        // In a crowd the newest is read, and the older ones go.
        if (free == std::end(kPlaces)) free = kPlaces;
        start += *free;
        // Labels around the chosen place return to the pool before one is borrowed, so they can
        // serve again at once.
        pool->Vacate(container.LocalToWorld(start));
    }
    // A label that stays behind hangs beside the panel instead of inside it, so both offsets are
    // added: with the container at (0, 10) and the panel at (300, 200), a start of (0, 40) becomes
    // (300, 250). This must follow the search above, which reckons in the container's space.
    if (!look.follows) start += container.LocalPosition() + GetEntity().LocalPosition();

    widgets::Label& label = pool->ApplyLabel();
    label.Text = text;
    label.Typeface = look.font;
    label.FontSize = look.size;
    label.Effect = look.isWord ? widgets::TextEffect::FullOutline : widgets::TextEffect::None;
    label.GetEntity().SetParent(look.follows ? &container : GetEntity().Parent(), engine::Keep::Local);
    StartFlight(label.GetEntity(), start, look.scale);
} catch (...) {
    LogCurrentException("Showing a number over a unit");
}

}  // namespace tarvex::battle
