/*
 * Places widgets by shares of a box and converts between design units, pixels and the world. A
 * root's scale sets the size of a unit for what lies below it; anchors turn a point of the
 * viewport into their parent's units, and panels test world points in their own space. Each root
 * notices a resize by comparing sizes every update and raises one shared event.
 */
#include "platform/widgets/layout.h"

#include "core/util/singleton.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/scene/entity.h"
#include "platform/widgets/widget_camera.h"

namespace tarvex::widgets {
namespace {

/// What an orthographic camera of size 1 sees from bottom to top.
constexpr float kViewHeight = 2;

struct ResizeEvent : Multicast<> {};

}  // namespace

Vec2 SharesOf(Align align) {
    constexpr int kRows = 3;
    // TopRight is 6, so column 2 and row 0 give (1, 1). The order of `Align` must stay column by
    // column, from top to bottom.
    const int column = static_cast<int>(align) / kRows;
    const int row = static_cast<int>(align) % kRows;
    return Vec2(column, kRows - 1 - row) / 2.0f;
}

bool Contains(const Rect& rect, Vec2 point) {
    return point.x >= rect.x && point.x <= rect.x + rect.width && point.y >= rect.y && point.y <= rect.y + rect.height;
}

Entity& AddChild(Entity& parent, std::string name) {
    Entity& child = Entity::Create(std::move(name), &parent);
    child.SetLayer(parent.Layer());
    return child;
}

Multicast<>& Root::ScreenResized() {
    return Singleton<ResizeEvent>::Get();
}

void Root::SetDesignHeight(int height) {
    // At least 1, as it is divided by; 720 gives a scale of 2/720.
    designHeight_ = std::max(height, 1);
    GetEntity().SetLocalScale(Vec3(kViewHeight / static_cast<float>(designHeight_)));
}

float Root::UnitsPerPixel() const {
    return static_cast<float>(designHeight_) / engine::Screen::Size().y;
}

void Root::OnCreate() {
    // Taken here so that the first update does not report a resize.
    screenSize_ = engine::Screen::Size();
    SetDesignHeight(designHeight_);
}

void Root::OnUpdate() {
    if (std::exchange(screenSize_, engine::Screen::Size()) != engine::Screen::Size()) ScreenResized()();
}

bool Panel::Shows(const Entity& entity, Vec3 worldPoint) {
    for (const Entity* above = &entity; above; above = above->Parent()) {
        const Panel* panel = above->Get<Panel>();
        if (panel && panel->Clips && !Contains(panel->Region, above->WorldToLocal(worldPoint))) return false;
    }
    return true;
}

void Anchor::Place() {
    Entity& entity = GetEntity();
    const WidgetCamera* camera = WidgetCamera::Seeing(entity);
    if (!camera) return;
    const Vec3 world = camera->View().ViewportToWorld({SharesOf(Side), 0});
    const Vec2 local = entity.Parent() ? entity.Parent()->WorldToLocal(world) : world;
    entity.SetLocalPosition({local + Offset, entity.LocalPosition().z});
}

}  // namespace tarvex::widgets
