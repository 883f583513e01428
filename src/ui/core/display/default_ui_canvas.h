#pragma once

#include "ui/core/display/display_stage.h"
#include "ui/core/graphics/canvas.h"

namespace tarvex::ui {

/// Paints a stage and turns the host's pointer calls into its touch events.
class DefaultUICanvas : public Canvas {
public:
    explicit DefaultUICanvas(Ref<DisplayStage> stage = MakeRef<DisplayStage>());
    DefaultUICanvas(const DefaultUICanvas&) = delete;
    DefaultUICanvas& operator=(const DefaultUICanvas&) = delete;
    ~DefaultUICanvas() override;

    /// The stage of the canvas constructed last; empty once that canvas is gone.
    static Ref<DisplayStage> Stage();

    void onPaint(Graphics& g) override { stage_->Visit(g); }
    bool onPointerPressed(float x, float y) override;
    bool onPointerReleased(float x, float y) override;
    bool onPointerDragged(float x, float y) override;
    void onUpdate() override {}
    void onResumeApp() override {}
    void onPauseApp() override {}

protected:
    /// Whether the finger, which is now there, drags. Until then it rests, and can still be a long touch.
    virtual bool IsDragging(const Point2D& finger) const;

private:
    bool Send(TouchEvent::TouchEnum type, float x, float y);

    Ref<DisplayStage> stage_;
    Point2D start_, last_;
};

}  // namespace tarvex::ui
