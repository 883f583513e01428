#pragma once

#include <gmock/gmock.h>

#include "support/ui/recording_driver.h"
#include "ui/core/components/ui_compment.h"
#include "ui/core/display/default_ui_canvas.h"

namespace tarvex::ui {

using Lines = std::vector<std::string>;

inline void PrintTo(const Rectangle2D& rect, std::ostream* out) {
    *out << rect.ToString();
}
inline void PrintTo(const Point2D& point, std::ostream* out) {
    *out << point.x << "," << point.y;
}

/// A stage under the recording driver, with a finger and a log for handlers to write to.
class UITest : public testing::Test {
protected:
    ~UITest() override { stage->Dispose(); }

    /// Runs frames, and returns what the last one drew.
    Lines Paint(int frames = 1) {
        Lines drawn;
        for (int i = 0; i < frames; ++i) {
            canvas.onPaint(graphics);
            driver.totalTime += driver.frameTime;
            drawn = graphics.Take();
        }
        return drawn;
    }

    bool Press(float x, float y) { return canvas.onPointerPressed(x, y); }
    bool Release(float x, float y) { return canvas.onPointerReleased(x, y); }
    /// One frame with the finger held there.
    void Hold(float x, float y) {
        canvas.onPointerDragged(x, y);
        Paint();
    }
    void Tap(float x, float y) {
        Press(x, y);
        Release(x, y);
    }

    /// A new component that covers `area` of its parent, by default the stage.
    template <class T = UICompment>
    Ref<T> Add(const std::string& name, const Rectangle2D& area, const Ref<DisplayNode>& parent = {}) {
        const auto node = MakeRef<T>();
        node->SetName(name);
        node->SetEditName(name);
        node->SetLocation(area.x, area.y);
        node->setSize(area.width, area.height);
        (parent ? parent : Ref<DisplayNode>(stage))->AddChild(node);
        return node;
    }

    /// A handler that logs `text`, whatever its arguments.
    auto Note(std::string text) {
        return [this, text](const auto&...) { log_.push_back(text); };
    }
    /// Logs every touch event of the node as "name.begin", "name.click" and so on.
    void Watch(const Ref<DisplayNode>& node) {
        node->OnTouchBegin.Add(Note(node->Name() + ".begin"));
        node->OnTouchEnd.Add(Note(node->Name() + ".end"));
        node->OnTouchMove.Add(Note(node->Name() + ".move"));
        node->OnTouchOut.Add(Note(node->Name() + ".out"));
        node->OnTouchClick.Add(Note(node->Name() + ".click"));
        node->OnLongTouch.Add(Note(node->Name() + ".long"));
    }
    Lines TakeLog() { return std::exchange(log_, {}); }

    RecordingDriver driver;
    RecordingGraphics graphics;
    Ref<DisplayStage> stage = MakeRef<DisplayStage>();
    DefaultUICanvas canvas{stage};

private:
    Lines log_;
};

}  // namespace tarvex::ui
