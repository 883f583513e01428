#pragma once

#include "ui/core/display/display_stage.h"

namespace tarvex::ui {

/// The game's one stage. It fits the 1280 x 720 design surface into the screen, once and without distortion, and holds
/// four layers on it, from the bottom: Last, HUD (full-screen forms), UI (ordinary forms) and Alert (dialogs, toasts).
///
/// Nodes on the layers use design units, with (0, 0) at the surface's corner; global points are screen pixels. The
/// tutorial overlay is asked before any node gets a touch.
class UIStage final : public DisplayStage {
public:
    static constexpr int MAX_WIDTH = 1280, MIN_WIDTH = 1280;
    static constexpr int MAX_HEIGHT = 720, MIN_HEIGHT = 720;
    /// The size of the design surface.
    static inline int SCREEN_WIDTH = MAX_WIDTH;
    static inline int SCREEN_HEIGHT = MAX_HEIGHT;

    /// Whether the tutorial overlay withheld the last touch that it was asked about.
    bool mUETutoialSystem = false;

    static void Describe();
    /// Made on first use, and again after `Dispose`.
    static UIStage& Instance();
    UIStage();
    void Dispose() override;

    // The fit

    /// Pixels per design unit.
    float StageScale() const { return scale_; }
    /// The margin between the screen's corner and the surface's, in design units and in pixels.
    float StageOffsetX() const { return offset_.x / scale_; }
    float StageOffsetY() const { return offset_.y / scale_; }
    float UIRootOffsetX() const { return offset_.x; }
    float UIRootOffsetY() const { return offset_.y; }
    /// The whole screen, margins included, in design units.
    Rectangle2D ScreenArea() const;

    // The layers. A node is added on top.

    const Ref<DisplayNode>& GetHUDLayer() const { return hudLayer_; }
    const Ref<DisplayNode>& GetUILayer() const { return uiLayer_; }
    const Ref<DisplayNode>& GetUIAlertLayer() const { return alertLayer_; }
    void LastLayerAddChild(const Ref<DisplayNode>& child) { lastLayer_->AddChild(child); }
    void HUDLayerAddChild(const Ref<DisplayNode>& child) { hudLayer_->AddChild(child); }
    void UILayerAddChild(const Ref<DisplayNode>& child) { uiLayer_->AddChild(child); }
    void UIAlertLayerAddChild(const Ref<DisplayNode>& child) { alertLayer_->AddChild(child); }
    void HUDLayerRemoveChild(const Ref<DisplayNode>& child, bool dispose) { hudLayer_->RemoveChild(child, dispose); }
    void UILayerRemoveChild(const Ref<DisplayNode>& child, bool dispose) { uiLayer_->RemoveChild(child, dispose); }
    /// Takes away what scripts have put on the layers.
    void DropScriptNodes();

    // Touch

    /// The node that gets the touches which fall through every form, and the end of all others. May be empty.
    void SetHUDFilter(const Ref<DisplayNode>& node) { hudFilter_ = node; }
    void TouchBegin(const VxTouch& touch) override { Filter(&DisplayNode::TouchBegin, touch); }
    void TouchEnd(const VxTouch& touch) override { Filter(&DisplayNode::TouchEnd, touch); }
    void TouchMove(const VxTouch& touch) override { Filter(&DisplayNode::TouchMove, touch); }
    void TouchOut(const VxTouch& touch) override { Filter(&DisplayNode::TouchOut, touch); }
    void TouchClick(const VxTouch& touch) override { Filter(&DisplayNode::TouchClick, touch); }
    bool OutputResponseNode(const Ref<DisplayNode>& node, TouchType type, const VxTouch& touch) override;

private:
    void FitScreen();
    void LogFit() const;
    void Filter(void (DisplayNode::*phase)(const VxTouch&), const VxTouch& touch);

    float scale_ = 1;
    Point2D offset_;
    Ref<DisplayNode> lastLayer_, hudLayer_, uiLayer_, alertLayer_;
    Ref<DisplayNode> hudFilter_;
    bool filtering_ = false;
};

/// Negative when `a` is on a branch that is drawn before `b`'s, positive when after, and 0 when one holds the other.
int CompareNodeDepth(const DisplayNode& a, const DisplayNode& b);

}  // namespace tarvex::ui
