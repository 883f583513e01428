/*
 * Turns a pane's touch and scroll events into feedback about where its view lies in the content.
 * ScrollBar sizes and places a thumb in proportion to the view, while ScrollEdgeBar switches two
 * marks on and off. Both connect through `Initialize`, which has to run before anything reacts,
 * and from then on the pane's events drive them. Moves show the parts and cancel running fades;
 * stops and releases may hide them again through the shared fade helpers.
 */
#include "game/toolkit/controls/scroll_bars.h"

#include "app/assets/loader_utils.h"
#include "core/reflection/describe.h"
#include "core/util/numbers.h"
#include "ui/core/actions/timed_actions.h"
#include "ui/core/graphics/image.h"

namespace tarvex::ui {
namespace {

/// Content that reaches no further than this beyond the view does not count as more.
constexpr float kEdgeSlack = 1;

/// A handler of any of a pane's events that calls `method` with the pane.
template <class T>
auto TellPane(T* listener, void (T::*method)(const UEScrollPanEx&)) {
    // The handler holds a counted reference, so the listener lives at least as long as the pane
    // keeps the handler. A sender that is no scroll pane is passed over.
    return [listener = RefTo(listener), method](const auto& sender) {
        if (const Ref<UEScrollPanEx> pane = As<UEScrollPanEx>(sender)) ((*listener).*method)(*pane);
    };
}

/// Leaves the node invisible but opaque. A fade that is running goes on.
void FadeAway(UICompment& node, float seconds) {
    // A second call during a fade returns here, so repeated requests to hide neither restart nor
    // lengthen it.
    if (node.IsDispose() || node.HasAction(FadeAction::ACTIONTYPE)) return;
    if (seconds <= 0) return node.SetVisible(false);
    const auto fade = MakeRef<FadeAction>();
    fade->SetTargetAlpha(0);
    fade->SetDuration(seconds);
    // Opacity returns only after the node is hidden. Without it the next `SetVisible(true)` would
    // show a node with alpha 0.
    fade->ActionFinishCallBack.Add([](const Ref<ActionNode>& faded) {
        faded->SetVisible(false);
        faded->SetAlpha(1);
    });
    node.AddAction(fade);
}

// Alpha is reset because the fade may have been stopped halfway. A node without a fade keeps the
// alpha it has.
void CancelFade(UICompment& node) {
    if (!node.HasAction(FadeAction::ACTIONTYPE)) return;
    node.RemoveAction(FadeAction::ACTIONTYPE, false);
    node.SetAlpha(1);
}

}  // namespace

// ---- ScrollBar ----

Ref<ScrollBar> ScrollBar::Create(const Ref<UEScrollPanEx>& scrollpan) {
    // The pane must already have a parent, since the bar becomes its sibling, one place after it
    // in the child order. A pane that scrolls vertically gets the bar on its right, even if it can
    // scroll sideways too.
    const Ref<Image> image = app::LoaderUtils::LoadImage("/common/", "ui_scrollbar");
    const Size2D size(static_cast<float>(image->Width()), static_cast<float>(image->Height()));
    const auto thumb = MakeRef<UEImageBox>();
    thumb->setSize(size.width, size.height);

    const auto bar = MakeRef<ScrollBar>();
    scrollpan->Parent()->AddChildAt(bar, scrollpan->Parent()->GetChildIndex(scrollpan) + 1);
    bar->AddChild(thumb);
    if (scrollpan->EnableScrollV()) {
        bar->SetLocation(scrollpan->X() + scrollpan->Width(), scrollpan->Y());
        bar->setSize(size.width, scrollpan->Height());
        // The clip size is a third of the image along the scroll direction: an image 30 high gives
        // 10.
        thumb->Layout()->SetImage(image, SkinStyle::IMAGE_STYLE_V_036, image->Height() / 3);
    } else {
        bar->SetLocation(scrollpan->X(), scrollpan->Y() + scrollpan->Height());
        bar->setSize(scrollpan->Width(), size.height);
        thumb->Layout()->SetImage(image, SkinStyle::IMAGE_STYLE_H_012, image->Width() / 3);
    }
    bar->Initialize(scrollpan, thumb);
    return bar;
}

// The thumb is settled before any handler is added, so a failed call leaves no subscription on the
// pane.
void ScrollBar::Initialize(const Ref<UEScrollPanEx>& scrollpan, Ref<UEImageBox> imgBar) {
    if (!imgBar) imgBar = As<UEImageBox>(GetUI("img_bar"));
    if (!imgBar && NumChildren() > 0) imgBar = As<UEImageBox>(GetChildAt(0));
    if (!imgBar) throw ArgumentException("A scroll bar needs an image box \"img_bar\"");
    thumb_ = imgBar;
    scrollpan->OnTouchBegin.Add(TellPane(this, &ScrollBar::OnScrollTouchBegin));
    scrollpan->OnMove.Add(TellPane(this, &ScrollBar::OnScroll));
    scrollpan->OnStop.Add(TellPane(this, &ScrollBar::OnScrollStop));
    // A finger can lift on the pane or leave it, and both end the drag in the same way.
    for (auto* end : {&scrollpan->OnTouchEnd, &scrollpan->OnTouchOut})
        end->Add(TellPane(this, &ScrollBar::OnScrollTouchEnd));
    // Nothing is shown until the first move gives the thumb its size and place.
    SetVisible(false);
}

void ScrollBar::OnScrollTouchBegin(const UEScrollPanEx& /*pane*/) {
    // Cleared at each new touch, so that after it the flag tells a drag from a mere tap.
    // `OnScroll` sets it and `OnScrollStop` clears it again.
    hasScroll = false;
}

void ScrollBar::OnScroll(const UEScrollPanEx& pane) {
    // The pane's handlers keep the object referenced even after its disposal, so events can still
    // arrive here.
    if (IsDispose()) return;
    const Rectangle2D view = pane.GetViewPort();
    if (pane.EnableScrollV()) {
        // The thumb takes the same share of the bar as the view takes of the content. With a bar
        // of 200, a view of 300 and content of 600 it is 100 long; a view starting at 150 puts it
        // at 50.
        thumb_->setSize(thumb_->Width(), DivideOrZero(Height() * view.height, pane.ContentHeight()));
        thumb_->SetY(DivideOrZero(Height() * view.y, pane.ContentHeight()));
    } else {
        thumb_->setSize(DivideOrZero(Width() * view.width, pane.ContentWidth()), thumb_->Height());
        thumb_->SetX(DivideOrZero(Width() * view.x, pane.ContentWidth()));
    }
    Show();
    hasScroll = true;
}

void ScrollBar::OnScrollStop(const UEScrollPanEx& /*pane*/) {
    Hide();
    hasScroll = false;
}

void ScrollBar::OnScrollTouchEnd(const UEScrollPanEx& pane) {
    // While the pane still glides the bar stays, and `OnScrollStop` hides it at the end.
    if (!pane.isAutoScroll()) Hide();
}

void ScrollBar::Show() {
    // The fade has to go first: left running, it would hide the bar again when it finished.
    CancelFade(*this);
    SetVisible(true);
}

void ScrollBar::Hide() {
    // An invisible bar starts no fade. With fading off, the duration of 0 makes `FadeAway` hide it
    // at once.
    if (Visible()) FadeAway(*this, enableFade ? FADE_DURATION : 0);
}

// ---- ScrollEdgeBar ----

void ScrollEdgeBar::Initialize(const Ref<UEScrollPanEx>& scrollpan, const std::string& imgBar1,
                               const std::string& imgBar2) {
    const Ref<UICompment> parent = scrollpan ? As<UICompment>(scrollpan->Parent()) : nullptr;
    if (!parent) throw ArgumentException("Invalid Argument");
    // Names are looked up only here. An empty result is rejected by the overload that takes the
    // marks themselves.
    Initialize(scrollpan, parent->GetUI(imgBar1), parent->GetUI(imgBar2));
}

void ScrollEdgeBar::Initialize(const Ref<UEScrollPanEx>& scrollpan, const Ref<UICompment>& imgBar1,
                               const Ref<UICompment>& imgBar2) {
    if (!scrollpan || !imgBar1 || !imgBar2) throw ArgumentException("Invalid Argument");
    marks_ = {imgBar1, imgBar2};
    scrollpan->OnMove.Add(TellPane(this, &ScrollEdgeBar::OnScroll));
    scrollpan->OnStop.Add(TellPane(this, &ScrollEdgeBar::OnScrollStop));
    scrollpan->OnTouchEnd.Add(TellPane(this, &ScrollEdgeBar::OnScrollTouchEnd));
    // Lets the marks show that there is more content before the first scroll.
    scrollpan->OnInitialize.Add(TellPane(this, &ScrollEdgeBar::UpdateVisible));
    for (const Ref<UICompment>& mark : marks_) mark->SetVisible(false);
}

void ScrollEdgeBar::UpdateVisible(const UEScrollPanEx& pane) {
    const auto show = [this](float position, float extent, float content) {
        // With a view of 300 on content of 600, the first mark shows once the position exceeds 1.
        // The second goes out at position 299, because 299 + 300 is no longer below 599.
        marks_[0]->SetVisible(position > kEdgeSlack);
        marks_[1]->SetVisible(position + extent < content - kEdgeSlack);
    };
    // A pane never reports less content than its own size.
    const Rectangle2D view = pane.GetViewPort();
    const Size2D grid = pane.GetContentRealSize();
    if (pane.EnableScrollV()) {
        // Equal sizes may mean that the reported content was raised to the pane's size, so the
        // real size of the content decides instead.
        show(view.y, view.height, pane.ContentHeight() == pane.Height() ? grid.height : pane.ContentHeight());
    } else {
        show(view.x, view.width, pane.ContentWidth() == pane.Width() ? grid.width : pane.ContentWidth());
    }
}

void ScrollEdgeBar::OnScroll(const UEScrollPanEx& pane) {
    // A fade still running would hide a mark that `UpdateVisible` has just shown, and would leave
    // it half transparent until then.
    for (const Ref<UICompment>& mark : marks_) CancelFade(*mark);
    UpdateVisible(pane);
}

void ScrollEdgeBar::OnScrollStop(const UEScrollPanEx& pane) {
    if (autoHide) return Hide();
    // Without `autoHide` the marks are worked out once more for the place where the pane came to
    // rest.
    OnScroll(pane);
}

void ScrollEdgeBar::OnScrollTouchEnd(const UEScrollPanEx& pane) {
    if (autoHide && pane.isAutoScroll()) Hide();
}

void ScrollEdgeBar::Hide() {
    // Each mark fades by its own action, so one that is still fading goes on while the other
    // starts.
    for (const Ref<UICompment>& mark : marks_) FadeAway(*mark, enableFade ? FADE_DURATION : 0);
}

// Registers both classes for reflection by name. `Initialize` of ScrollEdgeBar is overloaded, so
// each registration has to spell out its parameter types to pick one.
void DescribeScrollBars() {
    Class<ScrollBar, UECanvasClip>("CommonUI.Editor.UI.ScrollBar")
        .Field("FADE_DURATION", &ScrollBar::FADE_DURATION)
        .Field("hasScroll", &ScrollBar::hasScroll)
        .Method("Initialize", &ScrollBar::Initialize)
        .StaticMethod("Create", &ScrollBar::Create);

    using T = ScrollEdgeBar;
    using Pane = const Ref<UEScrollPanEx>&;
    Class<T>("CommonUI.Editor.UI.ScrollEdgeBar")
        .Field("autoHide", &T::autoHide)
        .Field("enableFade", &T::enableFade)
        .Field("FADE_DURATION", &T::FADE_DURATION)
        .Method("Initialize", Overload<Pane, const Ref<UICompment>&, const Ref<UICompment>&>(&T::Initialize))
        .Method("Initialize", Overload<Pane, const std::string&, const std::string&>(&T::Initialize));
}

}  // namespace tarvex::ui
