#pragma once

#include "ui/core/components/ui_compment.h"

namespace tarvex::ui {

/// A pane that clips its content to its scroll rectangle, moves it under the finger and lets it glide on release.
/// Children go into an inner container, whose position is the content's offset: at X = -100 the pane shows the content
/// from x = 100 on. Size the pane and set its `BorderSize` before use, and `Initialize` it when the content's size
/// changes.
class UIScrollBase : public UICompment {
public:
    /// The vertical values name where more content lies: `eTop` when the bottom shows. The horizontal ones name the end
    /// that shows. `eNone` when the content fits.
    enum class ScrollPosition { eTop, eBottom, eLeft, eRight, eMiddle, eNone };
    using UIEventHandler = Multicast<const Ref<UIScrollBase>&>;

    static constexpr float CHANGE_TO_NEXT_PAGE_FACTOR = 0.3f;

    /// Raised as a glide starts and as it ends.
    UIEventHandler OnStart, OnStop;
    /// Screens subscribe to it, but no pane raises it.
    UIEventHandler OnMove;

    UIScrollBase();

    bool EnableScrollH() const { return scrollsH_; }
    void SetEnableScrollH(bool enable) { scrollsH_ = enable; }
    bool EnableScrollV() const { return scrollsV_; }
    void SetEnableScrollV(bool enable) { scrollsV_ = enable; }
    /// A release snaps to a page instead of gliding.
    bool EnablePage() const { return paged_; }
    void SetEnablePage(bool enable) { paged_ = enable; }
    /// The content may be dragged past its ends, and springs back.
    bool EnableElasticity() const { return elastic_; }
    void SetEnableElasticity(bool enable) { elastic_ = enable; }
    /// The shortest and the longest glide, in seconds.
    void SetScrollMinTime(float seconds) { minGlideTime_ = seconds; }
    void SetScrollMaxTime(float seconds) { maxGlideTime_ = seconds; }
    /// The distance of a glide over the length of the release that starts it.
    float AutoElasticityValue() const { return glideFactor_; }
    void SetAutoElasticityValue(float factor) { glideFactor_ = factor; }

    /// Setting it makes the scroll rectangle from the present bounds, inset at the left and the top only.
    float BorderSize() const { return borderSize_; }
    void SetBorderSize(float size);
    /// Never set below the pane's own size; the pane must have bounds.
    float ContentWidth() const { return content_.width; }
    void SetContentWidth(float width);
    float ContentHeight() const { return content_.height; }
    void SetContentHeight(float height);
    /// The extremes of the children's bounds, whatever their positions. `width` and `height` hold the right and
    /// bottom edges.
    Rectangle2D GetContentsRealSize() const;

    const Ref<UICompment>& GetmContainer() const { return container_; }
    void AddChild(const Ref<DisplayNode>& child) override { container_->AddChild(child); }

    /// Goes back to the start of the content and works out the limits.
    virtual void Initialize();
    virtual void CalculateMinMaxXY();
    /// Where the last glide was headed.
    ScrollPosition GetScrollPosition() const;
    bool IsAutoScrolling() const { return gliding_; }

    /// One step of a drag. Without elasticity a step that would pass an end is dropped whole.
    virtual void OffsetViewPort(float dx, float dy);
    /// Glides as after a release by (dx, dy). False, and no events, when the content would not move.
    virtual bool StartScroll(float dx, float dy);
    /// Ends a glide where it is, raising `OnStop`.
    virtual void StopScroll();

    Ref<DisplayNode> PushEvent(const TouchEvent& event, bool forTouch) override;
    Ref<DisplayNode> HitTest(const Point2D& globalPoint) override;
    void TouchBegin(const VxTouch& touch) override;
    void TouchMove(const VxTouch& touch) override;
    void TouchEnd(const VxTouch& touch) override;
    void TouchOut(const VxTouch& touch) override;
    void Update(float deltaTime) override;
    void Visit(Graphics& g) override { VisitClipped(g); }
    void Dispose() override;

    virtual void OnScrollStart();
    /// Called in every update of a drag or a glide.
    virtual void OnScrolling() {}
    /// Called once a glide has ended. A handler may have begun another by the time it returns.
    virtual void OnScrollFinish();

protected:
    virtual void onTouchEnd();
    /// Turns the release into a glide or a page turn.
    virtual void SetAutoScrolling();
    /// (dx, dy) is the way the finger went since the touch began.
    virtual void StartScrollAsPageView(float /*dx*/, float /*dy*/) {}
    /// Makes `target`, kept within the limits, the goal of the next glide. False when the content is there already.
    virtual bool GetScrollTargetPoint(const Point2D& target);

    Point2D ContentOffset() const { return {container_->X(), container_->Y()}; }
    /// Ends a glide without telling anybody. False when there was none.
    bool EndGlide();
    /// Ends a glide, which would carry the content on from there.
    void PlaceContent(const Point2D& offset);
    /// Unlike the two setters, this may go below the pane's size.
    void SetContentSize(const Size2D& size) { content_ = size; }
    bool IsTurningPage() const { return paged_ && gliding_; }
    /// Ends the touch without a release.
    void ForgetTouch() { touching_ = false; }

private:
    void FollowFinger();

    Ref<UICompment> container_ = MakeRef<UICompment>();
    Size2D content_;
    float borderSize_ = 0;
    bool scrollsH_ = false;
    bool scrollsV_ = false;
    bool paged_ = false;
    bool elastic_ = true;
    float minGlideTime_ = 0.3f;
    float maxGlideTime_ = 1;
    float glideFactor_ = 10;

    // The container's position: its limits at rest, and the goal of the last glide.
    Point2D minOffset_, maxOffset_, glideTarget_;
    bool gliding_ = false;

    // The finger in the pane's coordinates: now, as the touch began, as last followed, and one and a few updates ago.
    Point2D finger_, fingerAtBegin_, fingerFollowed_, fingerBefore_, fingerSample_;
    int updatesSinceSample_ = 0;
    bool touching_ = false;
    bool dragging_ = false;
};

}  // namespace tarvex::ui
