#pragma once

#include "core/reflection/object.h"
#include "ui/core/geometry/geometry.h"

namespace tarvex::ui {

class Graphics;

/// What the host paints once per frame and sends the pointer to, in stage coordinates. The pointer calls return
/// whether the UI took the event.
class Canvas : public Object {
public:
    /// Kept up to date by the host.
    Point2D Pointer;

    virtual void onUpdate() = 0;
    virtual void onPaint(Graphics& g) = 0;
    virtual bool onPointerPressed(float /*x*/, float /*y*/) { return false; }
    virtual bool onPointerReleased(float /*x*/, float /*y*/) { return false; }
    /// Called in every frame while the pointer is held, the frame of the press included, moved or not.
    virtual bool onPointerDragged(float /*x*/, float /*y*/) { return false; }
    virtual void onResumeApp() = 0;
    virtual void onPauseApp() = 0;
};

}  // namespace tarvex::ui
