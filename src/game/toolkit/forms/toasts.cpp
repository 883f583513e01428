/*
 * Two texts that fade in, stay or rise for a while, and fade out. The toast works in a circle:
 * `ShowNext` takes the waiting message and starts a delay, whose end makes the toast disappear,
 * and `OnVanished` comes back to `ShowNext` until nothing waits. The fly text makes one such pass
 * and then ends itself. `ShowFlyTxt` leaves its texts to the scripts instead.
 */
#include "game/toolkit/forms/toasts.h"

#include <utility>

#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/unicode.h"
#include "game/toolkit/helpers/scripts.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "platform/engine/time.h"
#include "ui/core/actions/timed_actions.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::ui {
namespace {

constexpr const char* kToastLayout = "/ui_edit/xml/tarvex/tanchuang/ui_tankuang_xitongtishi.gui.xml";
constexpr int kToastFontSize = 28;
constexpr float kToastPadding = 200;
constexpr float kNarrowestToast = 300;
/// A longer message stays for `kExtraSeconds` more.
constexpr size_t kLongestShortMessage = 14;
constexpr float kExtraSeconds = 0.5f;
constexpr Size2D kFlyTextPadding{10, 5};
/// An action of no length would never end.
constexpr float kShortestAction = 1e-3f;

}  // namespace

// ---- VxUICacheToast ----

VxUICacheToast::VxUICacheToast()
    : root_(VxUIExt::LoadLayout(kToastLayout)),
      label_(RequireUI<UELabel>(*root_, "lbl_tishiwenzi")),
      frame_(RequireUI<UECanvas>(*root_, "cav_tankuangdikuang")) {
    AddChild(root_);
    frame_->SetTouchPassHere(true);
    root_->SetTouchPassHere(true);
    SetTouchPassHere(true);
}

void VxUICacheToast::Show(const std::string& msg, float delay, float x, float y) {
    // Place and delay can change while a message is showing, since that one has already used its
    // own. They count for the message that waits.
    expected_ = {x, y};
    delay_ = delay;
    if (msg.empty()) return;
    // Overwrites a message that is still waiting. If A is showing and B and C follow, B is never
    // seen.
    pending_ = msg;
    if (!showing_) ShowNext();
}

void VxUICacheToast::ShowNext() {
    showing_ = pending_.has_value();
    if (!showing_) return End();
    // The slot is emptied before the message is shown. Otherwise the same text would come back
    // after every fade.
    const std::string msg = *std::exchange(pending_, std::nullopt);
    // The size must be right before `Place`, which centres by the width and height of `root_`.
    Resize(msg);
    label_->SetText(msg);
    Place();

    const auto stay = MakeRef<DelayAction>();
    // Length counts in UTF-16 units. With a delay of 2 seconds, 14 units stay for 2 and 15 units
    // for 2.5.
    stay->SetDuration(
        std::max(delay_ + (Utf16Length(msg) > kLongestShortMessage ? kExtraSeconds : 0), kShortestAction));
    stay->ActionFinishCallBack.Add([this](const Ref<ActionNode>&) { Disappear(); });
    AddAction(stay);
    Appear();
}

void VxUICacheToast::UpdateAction(float /*deltaTime*/) {
    // The player needs his time to read it, also where the interface keeps the pace of a hastened battle.
    FadingCanvas::UpdateAction(engine::Time::UnscaledDelta());
}

void VxUICacheToast::Resize(const std::string& msg) {
    // A text 60 wide would need 260 and gets the minimum of 300. One 150 wide gets 350.
    const float width = std::max(VxUIExt::StringWidth(msg, kToastFontSize)[0] + kToastPadding, kNarrowestToast);
    for (UICompment* part : std::initializer_list<UICompment*>{frame_.get(), root_.get(), label_.get()}) {
        part->setSize(width, part->Height());
    }
}

void VxUICacheToast::Place() {
    // One positive coordinate is enough to count as a place: (0, 40) is used as given, and only a
    // point with neither above zero is centred.
    if (expected_.x > 0 || expected_.y > 0) {
        // The last message's place must not count.
        SetLocation(0, 0);
        // The point is converted while the toast lies at the origin, so the result can serve as
        // its location. Where no conversion is possible, the point is taken as it is.
        const Point2D at = root_->GlobalToLocal(expected_).value_or(expected_);
        return SetLocation(at.x, at.y);
    }
    SetLocation((static_cast<float>(UIStage::SCREEN_WIDTH) - root_->Width()) / 2,
                (static_cast<float>(UIStage::SCREEN_HEIGHT) - root_->Height()) / 2);
}

// ---- VxUIFlyText ----

void VxUIFlyText::Describe() {
    using T = VxUIFlyText;
    Class<T, UECanvas>("VxUIFlyText")
        .Constructor<std::string, float, float>()
        .WriteOnly("TextColor", &T::SetTextColor)
        .Method("Show", &T::Show)
        .Defaults(Value(), kFontSize);
}

VxUIFlyText::VxUIFlyText(std::string msg, float moveDis, float delay)
    : message_(std::move(msg)), rise_(moveDis), seconds_(std::max(delay, kShortestAction)) {
    const auto [width, height] = VxUIExt::StringWidth(message_, kFontSize);
    setSize(width + kFlyTextPadding.width, height + kFlyTextPadding.height);
}

void VxUIFlyText::SetTextColor(uint32_t rgba) {
    color_ = rgba;
    // Before `Show` there is no label yet. The colour waits in `color_`, and `Show` applies it by
    // calling this again.
    if (label_ && color_ != 0) label_->SetTextColor(color_);
}

void VxUIFlyText::Show(const Ref<DisplayNode>& parent, std::function<void()> stopCallback, int fontSize) {
    // Nothing is started for an empty text, so `stopCallback` does not run either.
    if (message_.empty()) return;
    label_ = MakeRef<UELabel>();
    label_->SetFontSize(fontSize);
    label_->SetText(message_);
    label_->setSize(Width(), Height());
    SetTextColor(color_);
    AddChild(label_);

    const auto rise = MakeRef<MoveAction>();
    rise->SetTargetX(X());
    // The target is fixed here from the present position, so the owner must place the text before
    // `Show`. From Y 300 with a rise of 80 it goes to 220, and X stays.
    rise->SetTargetY(Y() - rise_);
    rise->SetDuration(seconds_);
    rise->SetTransitionsType(Transitions::EASE_OUT);
    rise->ActionFinishCallBack.Add([this, stopCallback = std::move(stopCallback)](const Ref<ActionNode>&) {
        Disappear();
        if (stopCallback) stopCallback();
    });
    AddAction(rise);
    Appear();
    parent->AddChild(RefTo(this));
}

// ---- The scripts' texts ----

void ShowFlyTxt(const std::vector<std::string>& texts, std::optional<Point2D> point, const Ref<DisplayNode>& owner) {
    // Each text is tried by itself, so a failure with one does not keep the others from flying.
    constexpr int kFontSize = 26;
    constexpr uint32_t kGreen = 0xFF00FF00;
    for (const std::string& text : texts) {
        const auto show = [&] {
            Script::Global("BubbleTips")
                .Call("SpecialShowText", text, kFontSize, ToValue(point), ToValue(kGreen), owner);
        };
        // The script says so itself when a text has flown, and until then the page is covered.
        if (!CatchAndLog("BubbleTips", show)) Value(owner).Call("FinishTipShow");
    }
}

}  // namespace tarvex::ui
