#include "ui/render/tutorial/tutorial_system.h"

#include "app/sdk/vx_sdk_wrapper.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/util/numbers.h"
#include "core/util/singleton.h"
#include "ui/core/components/ui_toggle_button.h"
#include "ui/core/scroll/ui_scroll_pan.h"
#include "ui/render/stage/ui_stage.h"
#include "ui/render/tutorial/tutorial_render_layer.h"

namespace tarvex::ui {
namespace {

/// What fails there is only logged. It must not keep a touch from its target, or a forced step would hold the player
/// for ever, nor stop what has ended a step, such as a change of screens or the word of a lost connection.
constexpr const char* kListener = "The tutorial's listener";

Point2D MiddleOf(const Rectangle2D& area) {
    return {area.x + area.width * 0.5f, area.y + area.height * 0.5f};
}

/// A step waits in vain, and holds the player, where something else takes the touches of its target: a button in there,
/// or the page behind a picture.
void WarnOfTaker(const TutoialTarget& target, const Ref<DisplayNode>& touched, const VxTouch& touch) {
    const auto control = As<UICompment>(target.Node()), taker = As<UICompment>(touched);
    const std::optional<Rectangle2D> seen = target.SeenPart();
    if (!control || !seen || !seen->contains(touch.GlobalX, touch.GlobalY)) return;
    const std::string name = taker ? taker->EditName() : "";
    EngineLog::Warning(fmt::format("The tutorial waits for a touch on \"{}\", where {} takes it", control->EditName(),
                                   name.empty() ? "the screen behind" : '"' + name + '"'));
}

}  // namespace

UETutoialSystem& UETutoialSystem::GetInstance() {
    return Singleton<UETutoialSystem>::Get();
}

// ---- Showing a step ----

void UETutoialSystem::BeginTutoial(const Ref<UICompment>& root, const Ref<UICompment>& compmentRoot, uint32_t UIID,
                                   bool masker) {
    const bool isNew = !layer_;
    const Ref<UETutoialRenderLayer> layer = isNew ? MakeRef<UETutoialRenderLayer>(masker) : layer_;
    root->AddChild(layer);
    layer_ = layer;
    if (isNew) {
        layer->OnDisposed.Add([weak = WeakTo(this), overlay = layer.get()] {
            if (const auto self = weak.Lock(); self && self->layer_.get() == overlay) self->Forget();
        });
    }
    compmentRoot_ = compmentRoot;
    if (const auto listener = listener_) listener->OnTutoialBegin(UIID);
}

void UETutoialSystem::InputTutoialOrder(const std::vector<Ref<TutoialData>>& list) {
    if (list.empty()) throw ArgumentException("TutoialOrderList can not be null");
    for (const Ref<TutoialData>& order : list) {
        if (!order) throw ArgumentException("TutoialOrder can not be null");
        ApplyOrder(*order);
    }
}

void UETutoialSystem::ApplyOrder(const TutoialData& order) {
    using enum TutoialData::DataType;
    if (order.mDataType != eName && order.mDataType != eRect) throw ArgumentException("TutoialOrder wrong format");
    if (order.mDataType == eName && order.targetName.empty()) {
        throw ArgumentException("TutoiaSystem : TutoiaData.targetname can not be null");
    }
    target_.intercepts = order.interceptTouchEvent;
    if (order.mDataType == eName) {
        ShowAtName(order.targetName, {order.offsetX, order.offsetY}, order.touchType, order);
    } else if (order.tipsContent.empty()) {
        ShowAtRectOrLog(order.golbalRect, order.touchType, order);
    } else {
        if (!order.golbalRect) ThrowNullReference();
        ShowAtRect(*order.golbalRect, order.touchType, order);
    }
}

Ref<UICompment> UETutoialSystem::GetCompmentByName(const std::string& name) {
    if (name.empty()) throw ArgumentException("name Can not be null");
    const Ref<UICompment> tree = compmentRoot_.Lock();
    if (!tree) throw InvalidOperationException("need Use BeginTutoial Method Before");
    if (Ref<UICompment> found = tree->GetUI(name)) return found;

    const std::string failure = name + "can not find compment";
    Debuger::Log(failure);
    target_.control.reset();
    throw ArgumentException(failure);
}

void UETutoialSystem::ShowAtName(const std::string& targetName, const Point2D& offset, TouchType touchType,
                                 const TutoialLook& look) {
    const TutoialTarget target(GetCompmentByName(targetName), compmentRoot_.Lock());
    ShowAtControl(target, offset, touchType, look);
    // Last, since a step that cannot be shown must not hold the player.
    target_.control = target;
}

void UETutoialSystem::ShowAtNode(const Ref<DisplayNode>& node, const Point2D& offset, TouchType touchType,
                                 const TutoialLook& look) {
    ShowAtControl(TutoialTarget(node), offset, touchType, look);
}

void UETutoialSystem::ShowAtControl(const TutoialTarget& control, const Point2D& offset, TouchType touchType,
                                    const TutoialLook& look) {
    if (touchType != TouchType::eTouchNull) target_.type = touchType;
    layer_->RenderTutoialAnimate(control, offset, look);
    layer_->RenderMask(target_.intercepts);
    if (target_.intercepts) layer_->RenderHightLightObject(control);
}

void UETutoialSystem::ShowAtRect(const Rectangle2D& golbalRect, TouchType touchType, const TutoialLook& look) {
    layer_->RenderTutoialAnimate({golbalRect.x, golbalRect.y}, look);
    target_.type = touchType;
    target_.control.reset();
    target_.rect = golbalRect;
}

void UETutoialSystem::ShowAtRectOrLog(const std::optional<Rectangle2D>& golbalRect, TouchType touchType,
                                      const TutoialLook& look) {
    try {
        if (!golbalRect) ThrowNullReference();
        ShowAtRect(*golbalRect, touchType, look);
    } catch (const Exception& error) {
        EngineLog::Error(error.what());
    }
}

// ---- Touches ----

bool UETutoialSystem::OnHandleTouchEvent(const Ref<DisplayNode>& node, TouchType type, const VxTouch& touch) {
    // The listener may dispose the system.
    const Ref<UETutoialSystem> keepAlive = RefTo(this);
    if (type == TouchType::eTouchBegin) SettleTouch(node, touch);
    if (target_.pressed) FollowTouch(node, type, touch);
    // What lies in a rectangle is to answer to the tap, but a drag would move it away, or let it go.
    if (type == TouchType::eTouchMove && target_.pressed && target_.intercepts && !target_.control) return true;
    // A list feels each drag over it, also a refused one, and must hear that the finger has left.
    return isTouchRefused_ && type != TouchType::eTouchOut;
}

void UETutoialSystem::SettleTouch(const Ref<DisplayNode>& node, const VxTouch& touch) {
    target_.pressed = nullptr;
    isTouchRefused_ = false;
    if (HasAlertUI || !IsOnScreen() || (node && CompareNodeDepth(*node, *layer_->Parent()) > 0)) return;
    // A step on a part of the screen leaves lists to the player.
    if (!target_.control && As<UIScrollPan>(node)) return;

    if (!target_.intercepts || target_.IsAt(node, touch)) {
        target_.pressed = node;
        return;
    }
    isTouchRefused_ = true;
    if (target_.control) {
        WarnOfTaker(*target_.control, node, touch);
    } else {
        Tell(&ITutoialCommunicateInterface::OnTutoialClick);
    }
}

void UETutoialSystem::FollowTouch(const Ref<DisplayNode>& node, TouchType type, const VxTouch& touch) {
    const bool isAtTarget = target_.IsAt(node, touch);
    // A toggle acts as the finger comes down. What that brings up, such as the wait indicator, may take the release.
    const bool isTapOfToggle = type == TouchType::eTouchOut && node == target_.pressed && As<UIToggleButton>(node);
    if (type == target_.type || (isTapOfToggle && target_.type == TouchType::eTouchClick)) {
        if (isAtTarget || !target_.intercepts) Complete();
    } else if (isAtTarget && target_.control) {
        Tell(&ITutoialCommunicateInterface::OnTutoialClick);
    }
}

bool UETutoialSystem::Target::IsAt(const Ref<DisplayNode>& node, const VxTouch& touch) const {
    return control ? node && node == control->Node() : rect && rect->contains(touch.GlobalX, touch.GlobalY);
}

bool UETutoialSystem::IsOnScreen() const {
    // A script's mistake may have left it without a target.
    return layer_ && target_.IsSet() && IsShown(layer_->Parent()) && !IsTargetOutOfSight();
}

Ref<DisplayNode> UETutoialSystem::Overlay() const {
    return layer_;
}

void UETutoialSystem::TouchCurrentGuide() const {
    if (!target_.IsSet()) return;
    const std::optional<Point2D> at = target_.control ? target_.control->TouchPoint() : MiddleOf(*target_.rect);
    if (at) app::VxSDKWrapper::Instance().TouchPosition(ToInt(at->x), ToInt(at->y), false);
}

// ---- Ending a step ----

void UETutoialSystem::Complete() {
    // It may show the next step, whose listener then stays.
    End(std::exchange(listener_, nullptr));
}

void UETutoialSystem::EndTutoial() {
    End(listener_);
}

// By value, since the listener may install another.
void UETutoialSystem::End(Ref<ITutoialCommunicateInterface> listener) {
    if (!layer_) return;
    CleanTutoial();
    if (listener) CatchAndLog(kListener, [&] { listener->OnTutoialEnd(); });
}

void UETutoialSystem::Tell(void (ITutoialCommunicateInterface::*news)()) {
    if (const auto listener = listener_) CatchAndLog(kListener, [&] { (*listener.*news)(); });
}

void UETutoialSystem::Forget() {
    CleanTutoial();
    listener_ = nullptr;
    if (OnForgotten) OnForgotten();
}

void UETutoialSystem::CleanTutoial() {
    target_ = {};
    HasAlertUI = false;
    if (layer_) std::exchange(layer_, nullptr)->Dispose();
}

void UETutoialSystem::NextStep() {
    CleanTutoial();
    Tell(&ITutoialCommunicateInterface::OnStepFinish);
}

void UETutoialSystem::Dispose() {
    CleanTutoial();
    listener_ = nullptr;
    if (Singleton<UETutoialSystem>::Peek() == this) Singleton<UETutoialSystem>::Reset();
}

}  // namespace tarvex::ui
