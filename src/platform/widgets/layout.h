#pragma once

#include "core/util/multicast.h"
#include "platform/engine/render/vertex.h"
#include "platform/engine/scene/component.h"

namespace tarvex::widgets {

using engine::Color;
using engine::Entity;
using engine::Handle;
using engine::Rect;
using engine::Vec2;
using engine::Vec3;

/// A corner, the middle of a side or the centre of a box.
enum class Align { TopLeft, Left, BottomLeft, Top, Center, Bottom, TopRight, Right, BottomRight };

/// Where that lies, as shares of the box from its bottom left corner.
Vec2 SharesOf(Align align);

bool Contains(const Rect& rect, Vec2 point);

/// A new entity at the origin of `parent`, on the same layer.
Entity& AddChild(Entity& parent, std::string name);

/// The top of the widgets. It scales its entity so that `DesignHeight` units fill the height of an orthographic camera
/// of size 1, whatever the size of the screen.
class Root final : public engine::Component {
public:
    /// Raised in the first frame of a new screen size, while a root runs.
    static Multicast<>& ScreenResized();

    int DesignHeight() const { return designHeight_; }
    void SetDesignHeight(int height);
    /// The widget units in one pixel of the screen.
    float UnitsPerPixel() const;

private:
    void OnCreate() override;
    void OnUpdate() override;

    int designHeight_ = 720;
    Vec2 screenSize_{0};
};

/// Groups the elements below it: they are drawn together, fade together and may be cut off at a rectangle.
class Panel final : public engine::Component {
public:
    /// The elements of a deeper panel cover all those of a shallower one. The nearest panel above an element decides.
    int Depth = 0;
    float Alpha = 1;
    /// Whether whatever lies outside `Region` is neither drawn nor hit.
    bool Clips = false;
    /// In the entity's own space.
    Rect Region;

    /// Whether a point of the world is cut off by no panel on or above `entity`.
    static bool Shows(const Entity& entity, Vec3 worldPoint);
};

/// Keeps its entity at a side of what the widget camera of its layer sees.
class Anchor final : public engine::Component {
public:
    Align Side = Align::Center;
    /// In the parent's units.
    Vec2 Offset{0};

private:
    void OnStart() override { Place(); }
    void OnLateUpdate() override { Place(); }
    void Place();
};

}  // namespace tarvex::widgets
