/*
 * Draws widgets and works out what they take over from the entities above them. Draw gathers alpha
 * and clipping, has the subclass add its shapes, cuts them to the filled share and to the clipping
 * panels, and sends the rest to the Gpu in batches. Inherited values are gathered anew for each
 * draw, so a change to a panel needs no notice to the elements below it. HitArea tests rays
 * against the box of the element beside it.
 */
#include "platform/widgets/element.h"

#include <algorithm>
#include <typeinfo>
#include <unordered_map>

#include "core/util/numbers.h"
#include "platform/engine/render/builtin_shaders.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/scene_drawing.h"
#include "platform/engine/scene/entity.h"
#include "platform/widgets/shapes.h"

namespace tarvex::widgets {
namespace {

/// Depths of panels and elements count up to this, either way.
constexpr int kMaxDepth = 16000;

int Limited(int depth) {
    return std::clamp(depth, -kMaxDepth, kMaxDepth);
}

enum class Kind { Other, Element, Panel };

/// Every element asks this of all its ancestors' components in every frame, and `Entity::Get` is dear: a cast that
/// fails, or a comparison of two types, compares names.
Kind KindOf(const engine::Component& component) {
    // Each type is examined once and then found by the address of its type_info. Classes derived
    // from Element count as elements, while a panel has to be exactly Panel. The map has no lock,
    // so all calls must come from one thread.
    static std::unordered_map<const std::type_info*, Kind> kinds;
    const std::type_info* type = &typeid(component);
    if (const auto known = kinds.find(type); known != kinds.end()) return known->second;
    const bool isElement = dynamic_cast<const Element*>(&component);
    return kinds[type] = isElement ? Kind::Element : *type == typeid(Panel) ? Kind::Panel : Kind::Other;
}

/// The first element and the first panel that an entity has.
struct Widgets {
    const Element* element = nullptr;
    const Panel* panel = nullptr;

    explicit Widgets(const Entity& entity) {
        for (const Ref<engine::Component>& each : entity.Components()) {
            const engine::Component& component = *each.get();
            const Kind kind = KindOf(component);
            // The static cast relies on KindOf having checked the type. Later components of the
            // same kind are ignored.
            if (kind == Kind::Element && !element) element = static_cast<const Element*>(&component);
            if (kind == Kind::Panel && !panel) panel = static_cast<const Panel*>(&component);
        }
    }
};

/// What an entity takes over from the elements and panels on and above it.
struct Inherited {
    float alpha = 1;
    bool isClipped = false;

    explicit Inherited(const Entity& entity) {
        // Starts at the entity itself, so its own element and panel count too. Alphas multiply: an
        // element at 0.5 under a panel at 0.8 gives 0.4.
        for (const Entity* above = &entity; above; above = above->Parent()) {
            const auto [element, panel] = Widgets(*above);
            if (element) alpha *= element->Alpha();
            if (!panel) continue;
            alpha *= panel->Alpha;
            isClipped |= panel->Clips;
        }
    }
};

}  // namespace

Element::Element() : Renderer(engine::shaders::kOverlay) {}

float Element::AlphaAt(const Entity& entity) {
    return Inherited(entity).alpha;
}

Rect Element::Box() const {
    const Vec2 corner = -SharesOf(Pivot) * Vec2(Width, Height);
    return {corner.x, corner.y, Width, Height};
}

void Element::FitContent() {
    const Vec2 size = ContentSize();
    Width = size.x;
    Height = size.y;
}

int Element::DrawOrder() const {
    const Panel* panel = nullptr;
    for (const Entity* above = &GetEntity(); above && !panel; above = above->Parent()) panel = Widgets(*above).panel;
    // Each panel depth gets a band of 32001 values, one for each element depth from -16000 to
    // 16000, so bands cannot overlap. The lowest element in a panel of depth 1 gets 16001, just
    // above the 16000 of the highest in depth 0. The largest result, 512032000, still fits an int.
    // Without a panel, the depth of one counts as 0.
    return (panel ? Limited(panel->Depth) : 0) * (2 * kMaxDepth + 1) + Limited(Depth);
}

void Element::Draw(const engine::SceneView& view, engine::Pass pass) {
    engine::Placement placement = PlacementIn(view);
    const Inherited inherited(GetEntity());
    // This alpha already includes the element's own, because Inherited starts at its entity.
    placement.tint = {1, 1, 1, inherited.alpha};
    if (pass != PassOf(*SharedMaterial()) || placement.tint.a <= 0 || FillAmount <= 0) return;

    Shapes shapes;
    AddShapes(shapes, GridOf(placement));
    CutToFill(shapes);
    if (inherited.isClipped) CutToPanels(shapes);

    // A copy, so that the adjustments and batch textures below do not change the shared material.
    engine::Shading shading = SharedMaterial()->Values();
    AdjustShading(shading);
    for (const Shapes::Batch& batch : shapes.Batches()) {
        if (batch.texture) shading.Set(engine::Material::kMainTexture).texture = batch.texture;
        engine::Gpu::Current().Draw(shading, placement, engine::Topology::Triangles, batch.corners);
    }
}

Element::PixelGrid Element::GridOf(const engine::Placement& placement) {
    const engine::PixelRect viewport = engine::Gpu::Current().Viewport();
    const engine::Mat4 toClip = placement.viewProjection * placement.model;
    const auto onScreen = [&](Vec2 point) {
        const engine::Vec4 clip = toClip * engine::Vec4(point, 0, 1);
        return (Vec2(clip) * DivideOrZero(1.0f, clip.w) + 1.0f) / 2.0f * Vec2(viewport.width, viewport.height);
    };
    // Measured over many units, since one alone may be lost in the rounding of the position.
    constexpr float kYardstick = 64;
    const Vec2 origin = onScreen({0, 0});
    const float pixelsPerUnit = glm::distance(origin, onScreen({0, kYardstick})) / kYardstick;
    // The second value is the shift, in local units, that brings the origin to a whole pixel. If
    // 64 units span 128 pixels, there are 2 pixels to a unit, and an origin at 10.3 needs -0.3
    // pixels or -0.15 units. At a scale of 0 the shift is 0.
    return {pixelsPerUnit, (glm::round(origin) - origin) * DivideOrZero(1.0f, pixelsPerUnit)};
}

void Element::CutToFill(Shapes& shapes) const {
    if (FillAmount >= 1) return;
    const Rect box = Box();
    const Vec2 filled = Vec2(Width, Height) * FillAmount;
    switch (FillMode) {
        // The three numbers are a, b and c of a line, and the side where a * x + b * y + c is at
        // least 0 stays. For a box from -50 to 50 filled to 0.25, Rightward keeps x up to -25 and
        // Leftward keeps x from 25.
        case Fill::Rightward: return shapes.Keep({-1, 0, box.x + filled.x});
        case Fill::Leftward: return shapes.Keep({1, 0, filled.x - box.x - Width});
        case Fill::Upward: return shapes.Keep({0, -1, box.y + filled.y});
        case Fill::Downward: return shapes.Keep({0, 1, filled.y - box.y - Height});
        case Fill::Clockwise: return shapes.KeepSector({box.x + Width / 2, box.y + Height / 2}, FillAmount);
    }
}

void Element::CutToPanels(Shapes& shapes) const {
    // Built from local placements, so that no matrix has to be inverted: a scale may well be 0.
    engine::Mat4 toAbove(1);
    for (const Entity* above = &GetEntity(); above; above = above->Parent()) {
        const Panel* panel = Widgets(*above).panel;
        // At this point toAbove leads from the element's space to that of this entity, in which
        // the panel's region is given. The step to the parent must therefore come after the cut.
        // Every clipping panel on the way up cuts, so nested ones leave only what they share.
        if (panel && panel->Clips) shapes.KeepInside(panel->Region, toAbove);
        toAbove = engine::Compose(above->LocalPosition(), above->LocalRotation(), above->LocalScale()) * toAbove;
    }
}

void ColorBox::AddShapes(Shapes& shapes, const PixelGrid&) const {
    shapes.AddQuad(nullptr, Box(), {}, SolidTint());
}

std::optional<float> HitArea::Intersect(const engine::Ray& ray) const {
    const Entity& entity = GetEntity();
    const Element* element = entity.Get<Element>();
    const std::optional<float> distance = engine::IntersectPlane(ray, entity.Position(), entity.Forward());
    const Vec3 scale = entity.WorldScale();
    // A width or height scaled to 0 leaves nothing to hit, and the way back into local space would
    // have to undo that scale.
    if (!element || !distance || scale.x * scale.y == 0) return std::nullopt;
    // Subtracting Center from the point has the same effect as moving the box by Center.
    const Vec2 point = entity.WorldToLocal(ray.PointAt(*distance)) - Center;
    return Contains(element->Box(), point) ? distance : std::nullopt;
}

}  // namespace tarvex::widgets
