/*
 * Drives labels and boards that change over time. In the number label, the animated setters choose
 * the ends and the speed, and the fixed update moves `source_` to `target_`; both sides share
 * `sourceBackup_`, from which the flashed change is measured. The typewriter works from a copy of
 * the full text and writes ever longer beginnings of it to its label. The notice board finds its
 * parts in `initialize`, then writes its message and fits the background in `starting`.
 */
#include "ui/widgets/animated_labels.h"

#include "core/text/format.h"
#include "core/text/number_text.h"
#include "core/text/unicode.h"
#include "platform/engine/time.h"
#include "platform/widgets/tweens.h"

namespace tarvex::ui {
namespace {

using engine::Time;

constexpr float kSlowestCount = 10;
constexpr float kSmallestChange = 0.0001f;
constexpr double kBurstSeconds = 2;
constexpr float kBackgroundPadding = 16;
constexpr std::u32string_view kPausing = U"\n !.?";
constexpr float kPauseFactor = 4;
constexpr engine::Color kKeepColor{0, 0, 0, 0};

/// In the units of the label's parent.
Vec2 ScaledTextSize(const widgets::Label& label) {
    return label.PrintedSize() * Vec2(label.GetEntity().LocalScale());
}

void Stretch(const widgets::Sprite& background, Vec2 size) {
    background.GetEntity().SetLocalScale({size, background.GetEntity().LocalScale().z});
}

}  // namespace

void WgtExtraAnimNumLabel::initialize() {
    WgtExtraComponent::initialize();
    if (!label) label = GetEntity().Get<widgets::Label>();
    if (!label) return;
    source_ = sourceBackup_ = target_ = TryParse<float>(label->Text).value_or(0);
    speed_ = kSlowestCount;
}

void WgtExtraAnimNumLabel::starting() {
    WgtExtraComponent::starting();
    if (sprGoldAnimBackground) sprGoldAnimBackground->SetAlpha(0);
}

void WgtExtraAnimNumLabel::setValue(float value) {
    source_ = target_ = sourceBackup_ = value;
    ShowValue();
}

void WgtExtraAnimNumLabel::setAnimSourceValue(float value, float animTime) {
    source_ = sourceBackup_ = value;
    ChooseSpeed(animTime);
    // Opens a burst, so that a target set within two seconds flashes its distance from this
    // source, not from the old target.
    lastChangeTime_ = Time::RealNow();
}

// While a count from 100 to 130 still runs, a target of 150 set within two seconds flashes +50, as
// `sourceBackup_` stays at 100; set later, it flashes +20. Each change restarts the two seconds.
void WgtExtraAnimNumLabel::setAnimTargetValue(float value, float animTime) {
    const float previous = std::exchange(target_, value);
    ChooseSpeed(animTime);
    if (Time::RealNow() - lastChangeTime_ > kBurstSeconds) sourceBackup_ = previous;
    lastChangeTime_ = Time::RealNow();
    FlashChange(value - sourceBackup_);
}

void WgtExtraAnimNumLabel::setDelayAnimTargetValue(float value, float inDelayStartAnimTime, float animTime) {
    target_ = value;
    delay_ = inDelayStartAnimTime;
    ChooseSpeed(animTime);
    FlashChange(value - source_);
}

void WgtExtraAnimNumLabel::ChooseSpeed(float animTime) {
    // No time at all gives an infinite speed, which arrives in one step.
    speed_ = std::max(kSlowestCount, std::abs(target_ - source_) / animTime);
}

void WgtExtraAnimNumLabel::FlashChange(float shownChange) {
    if (!animLabel || std::abs(target_ - source_) <= kSmallestChange) return;
    // The text has to be in place before the background is fitted to it.
    animLabel->Text = (target_ >= source_ && shownChange >= 0 ? "+" : "") + FormatText(formatString, shownChange);
    widgets::Tween::RestartAll(animLabel->GetEntity());
    showBackgroundOnAnimLabelTrigger();
}

void WgtExtraAnimNumLabel::showBackgroundOnAnimLabelTrigger() {
    if (!sprGoldAnimBackground || !animLabel) return;
    Stretch(*sprGoldAnimBackground, ScaledTextSize(*animLabel) + Vec2(kBackgroundPadding, 0));
    widgets::Tween::RestartAll(sprGoldAnimBackground->GetEntity());
}

void WgtExtraAnimNumLabel::OnFixedUpdate() {
    if (delay_ > 0) delay_ -= Time::Delta();
    if (delay_ > 0) return;
    if (source_ != target_) {
        const float step = Time::Delta() * speed_;
        // The clamp lands exactly on the target, which the exact comparisons rely on: from 9.9
        // towards 10, a step of 0.2 gives 10.
        source_ = source_ < target_ ? std::min(target_, source_ + step) : std::max(target_, source_ - step);
        if (isFixedUpdateLabel) ShowValue();
    }
    // Arrival ends the burst, so the next change is measured from here.
    if (source_ == target_) sourceBackup_ = source_;
}

void WgtExtraAnimNumLabel::ShowValue() {
    if (label) label->Text = FormatText(formatString, source_);
}

void WgtExtraAnimColor::OnFixedUpdate() {
    if (auto* element = GetEntity().Get<widgets::Element>()) element->Tint = color;
}

void WgtExtraTypeWriterEffect::setup(widgets::Label* lab, const std::optional<std::string>& text) {
    if (!lab) return;
    label_ = lab;
    // Wrapping the whole text first keeps a word from jumping to the next line while it appears.
    // UTF-32 lets `offset_` cut between code points.
    text_ = ToUtf32(lab->Wrapped(text.value_or(lab->Text)));
}

void WgtExtraTypeWriterEffect::OnUpdate() {
    if (!label_) setup(GetEntity().Get<widgets::Label>());
    if (!label_ || offset_ >= text_.size()) return Destroy();
    if (!Time::HasReached(nextCharTime_)) return;
    charsPerSecond = std::max(charsPerSecond, 1);
    // At 40 per second the wait is 0.025 seconds, or 0.1 after a pausing character. A frame takes
    // one step at most, so the frame rate limits the speed too.
    nextCharTime_ = Time::Now() + (Advance() ? kPauseFactor : 1) / static_cast<float>(charsPerSecond);
    label_->Text = ToUtf8(std::u32string_view(text_).substr(0, offset_));
}

// Needs `offset_` inside the text, which `OnUpdate` checks. `[b]` passes in one step, as does a
// carriage return with the character after it; a bracket that is never closed is a plain
// character.
bool WgtExtraTypeWriterEffect::Advance() {
    if (text_[offset_] == U'[') {
        if (const size_t close = text_.find(U']', offset_); close != text_.npos) offset_ = close;
    } else if (text_[offset_] == U'\r' && offset_ + 1 < text_.size()) {
        ++offset_;
    }
    return kPausing.find(text_[offset_++]) != kPausing.npos;
}

void NoticeBoard::initialize() {
    WgtExtraSubWidget::initialize();
    panel_ = getChild("panel", MatchPattern::Include);
    text_ = getChildControl<widgets::Label>("lab_text", MatchPattern::Include);
    if (Entity* holder = getChild("background", MatchPattern::Include)) {
        background_ = getChildControl<widgets::Sprite>("spr_beijing", MatchPattern::Include, holder);
    }
    // Has to be read before `setText` stretches the background.
    if (background_) designedWidth_ = background_->GetEntity().LocalScale().x;
}

void NoticeBoard::starting() {
    WgtExtraSubWidget::starting();
    setText(msg_);
}

void NoticeBoard::setup(std::string msg, engine::Color textColor, engine::Color backgroundColor) {
    msg_ = std::move(msg);
    setTextColor(textColor);
    setBackgroundColor(backgroundColor);
}

void NoticeBoard::setText(std::string text) {
    if (!text_) return;
    msg_ = std::move(text);
    text_->Text = text_->Wrapped(msg_);
    // A text of 100 by 20 gets a background of 116 by 36, wider if `LeastWidth` asks for more.
    const Vec2 size = ScaledTextSize(*text_) + kBackgroundPadding;
    if (background_) Stretch(*background_, {std::max(size.x, LeastWidth(designedWidth_)), size.y});
}

void NoticeBoard::Paint(widgets::Element* element, engine::Color color) {
    if (!element || color == kKeepColor) return;
    element->Tint = color;
    // `OnPainted` may read the new tint, so it comes after the assignment.
    OnPainted(*element);
}

void WgtExtraSystemBroadcastBoard::OnPainted(widgets::Element& element) {
    if (auto* holder = element.GetEntity().Get<WgtExtraAnimColor>()) holder->color = element.Tint;
}

}  // namespace tarvex::ui
