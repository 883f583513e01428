#pragma once

#include <string>

#include "platform/engine/input/input.h"
#include "platform/widgets/layout.h"
#include "support/drawing/drawing_fixture.h"
#include "support/temp_folder.h"

namespace tarvex::test {

/// A widget root with its camera, on a black screen where one unit is one pixel and (0, 0) is the centre.
///
/// The atlas "skin" has the plain sprites "red", "green" and "blue" (8 x 8), "walk1" and "walk2", and "frame", a red
/// border of 2 around green.
class WidgetTest : public DrawingTest {
protected:
    static constexpr int kLayer = 9;

    explicit WidgetTest(int width = 200, int height = 200);

    /// Makes a file a built-in resource.
    void Ship(const std::string& path, std::string_view content);
    /// An instance of a prefab under the root, on the widgets' layer.
    engine::Entity& Add(const std::string& prefab);
    /// The same for one entity with these components, of which it gives the `T`.
    template <class T>
    T& AddWith(const std::string& components) {
        return Require(Add(R"({"components": [)" + components + "]}").Get<T>());
    }

    // These take widget units, and run the frames that the events need.
    void Point(engine::PointerEvent::Kind kind, engine::Vec2 at);
    void Hover(engine::Vec2 at) { Point(engine::PointerEvent::Kind::Move, at); }
    void Tap(engine::Vec2 at);
    /// '\b' and '\n' are backspace and return.
    void Type(const std::string& text);
    /// After one more frame.
    uint32_t PixelAt(int x, int y);

    TempFolder disk;
    engine::Entity* root;
};

}  // namespace tarvex::test
