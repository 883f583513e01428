#pragma once

#include "core/reflection/value.h"
#include "ui/render/tutorial/tutorial_data.h"
#include "ui/render/tutorial/tutorial_target.h"

namespace tarvex::ui {

class UETutoialRenderLayer;

/// Shows one guided step over any screen, and filters the stage's touches until the expected one completes it.
///
/// A step is `BeginTutoial`, then `InputTutoialOrder`. Nodes that lie in front of the step's root are not filtered.
/// A step that is disposed with its screen is forgotten, which does not count as its end. One whose screen is only
/// covered, or whose target is out of sight, waits unseen and holds nobody. Frame thread only.
class UETutoialSystem final : public Object {
public:
    using TouchType = DisplayStage::TouchType;

    /// While a dialog lies over the step, every touch passes.
    bool HasAlertUI = false;
    // These three belong to the screens and scripts of a guided flow; the overlay never reads them.
    GuidingIndexType GuidingIndex = GuidingIndexType::DEFAULT;
    bool equiped = false;
    Value tempData;
    /// Runs when a step has been forgotten.
    std::function<void()> OnForgotten;

    static void Describe();
    static UETutoialSystem& GetInstance();

    /// The listener is dropped when a touch completes the step.
    void SetCommunicateInterface(Ref<ITutoialCommunicateInterface> listener) { listener_ = std::move(listener); }
    bool isBegin() const { return isGuideStatus(); }
    bool isGuideStatus() const { return layer_ != nullptr; }
    /// Whether the player sees the step. The back key and touches belong to it only then.
    bool IsOnScreen() const;
    /// Whether nothing but the target answers.
    bool HoldsPlayer() const { return target_.intercepts && !HasAlertUI && IsOnScreen(); }
    /// Whether its target is hidden, scrolled away or gone.
    bool IsTargetOutOfSight() const { return target_.control && !target_.control->SeenPart(); }
    /// What the step draws, if there is one: it is disposed when the step is over, however it ends.
    Ref<DisplayNode> Overlay() const;

    /// Hangs the overlay under `root`; targets are looked for in `compmentRoot`. `masker` dims the screen.
    void BeginTutoial(const Ref<UICompment>& root, const Ref<UICompment>& compmentRoot, uint32_t UIID, bool masker);
    /// Shows all the orders; the last one's target counts. Those before a failing one stay.
    void InputTutoialOrder(const std::vector<Ref<TutoialData>>& list);

    // Single orders. `eTouchNull` keeps the earlier touch type, except for a rectangle.

    void ShowAtName(const std::string& targetName, const Point2D& offset, TouchType touchType, const TutoialLook& look);
    void ShowAtRect(const Rectangle2D& golbalRect, TouchType touchType, const TutoialLook& look);
    /// Only shows: the node does not become the target of the touch filter.
    void ShowAtNode(const Ref<DisplayNode>& node, const Point2D& offset, TouchType touchType, const TutoialLook& look);

    /// The stage's question before each touch phase; true withholds it from the node. Whether the step refuses a touch
    /// is settled as that begins, and holds until its release.
    bool OnHandleTouchEvent(const Ref<DisplayNode>& node, TouchType type, const VxTouch& touch);
    /// Has the device touch the target, for the back key.
    void TouchCurrentGuide() const;

    // Four ways to take the overlay down.

    /// Tells the listener `OnTutoialEnd`, if there was an overlay.
    void EndTutoial();
    void CleanTutoial();
    /// Tells the listener `OnStepFinish`.
    void NextStep();
    /// The next `GetInstance` makes a new one.
    void Dispose();

private:
    /// What is forgotten when a step ends.
    struct Target {
        /// Wins over a rectangle.
        std::optional<TutoialTarget> control;
        std::optional<Rectangle2D> rect;
        TouchType type = TouchType::eTouchNull;
        bool intercepts = false;
        /// Where the present touch began, if it may complete the step. One that the step found under way may not.
        Ref<DisplayNode> pressed;

        bool IsSet() const { return control || rect; }
        bool IsAt(const Ref<DisplayNode>& node, const VxTouch& touch) const;
    };

    void ApplyOrder(const TutoialData& order);
    void ShowAtRectOrLog(const std::optional<Rectangle2D>& golbalRect, TouchType touchType, const TutoialLook& look);
    Ref<UICompment> GetCompmentByName(const std::string& name);
    void SettleTouch(const Ref<DisplayNode>& node, const VxTouch& touch);
    void FollowTouch(const Ref<DisplayNode>& node, TouchType type, const VxTouch& touch);
    void ShowAtControl(const TutoialTarget& control, const Point2D& offset, TouchType touchType,
                       const TutoialLook& look);
    void End(Ref<ITutoialCommunicateInterface> listener);
    void Complete();
    void Forget();
    void Tell(void (ITutoialCommunicateInterface::*news)());

    Ref<UETutoialRenderLayer> layer_;
    Ref<ITutoialCommunicateInterface> listener_;
    Weak<UICompment> compmentRoot_;
    Target target_;
    bool isTouchRefused_ = false;
};

}  // namespace tarvex::ui
