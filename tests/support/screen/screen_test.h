#pragma once

#include "platform/engine/input/input.h"
#include "support/app/app_test.h"
#include "support/drawing/drawing_fixture.h"
#include "ui/core/components/ui_compment.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::test {

/// The started UI on the real engine, in a window that needs no display, with the sample game's packages mounted and
/// the player's finger and keyboard. `PutResource` adds files. Points are design units, whatever the window's size.
/// Each test ends with `SaveScreenIfAsked`.
class ScreenTest : public AppTest {
protected:
    explicit ScreenTest(int width = 1280, int height = 720);
    void TearDown() override;

    /// Loads "/ui_edit/xml/tarvex/<name>.gui.xml" onto the UI layer, and runs a frame.
    Ref<ui::UICompment> Show(const std::string& name);

    // Each of these runs the frames that it takes.
    void Press(const ui::Point2D& at);
    void MoveTo(const ui::Point2D& at);
    void Release();
    void Tap(const ui::Point2D& at);
    void Tap(const Ref<ui::DisplayNode>& node) { Tap(CentreOf(node)); }
    /// In even steps, one a frame, the last of which lifts the finger: a flick.
    void Drag(const ui::Point2D& from, const ui::Point2D& to, int frames = 5);
    /// '\n' is the return key and '\b' backspace.
    void Type(const std::string& text);
    engine::Picture Frame();

    /// Of the node's bounds.
    static ui::Point2D CentreOf(const Ref<ui::DisplayNode>& node);
    /// The colour at a point of a picture of the screen, for `IsColor`.
    static uint32_t ColorAt(const engine::Picture& screen, const ui::Point2D& at);

    engine::Window window;
    /// It paints the UI over black.
    engine::Handle<engine::Camera> camera;

private:
    void Point(engine::PointerEvent::Kind kind, const ui::Point2D& at);

    ui::Point2D finger_;
};

}  // namespace tarvex::test
