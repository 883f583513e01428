#pragma once

#include "platform/engine/input/collider.h"
#include "platform/engine/render/renderer.h"
#include "platform/widgets/layout.h"

namespace tarvex::engine {
struct Shading;
}

namespace tarvex::widgets {

class Shapes;

/// The way in which a partly filled element grows.
enum class Fill { Rightward, Leftward, Upward, Downward, Clockwise };

/// Base of everything that widgets show: a flat box in its entity's x-y plane. `Tint` is its colour; the alpha of that
/// also fades the elements below it.
class Element : public engine::Renderer {
public:
    float Width = 100;
    float Height = 100;
    /// The point of the box that lies on the entity.
    Align Pivot = Align::Center;
    /// Within one panel, a deeper element covers a shallower one.
    int Depth = 0;
    Fill FillMode = Fill::Rightward;
    /// The share of the box that is shown.
    float FillAmount = 1;

    float Alpha() const { return Tint.a; }
    void SetAlpha(float alpha) { Tint.a = alpha; }
    /// The product of the alphas of the elements and panels on and above `entity`.
    static float AlphaAt(const Entity& entity);

    /// In the entity's own space.
    Rect Box() const;
    /// Takes the size of what it shows, one unit to a pixel.
    void FitContent();

    int DrawOrder() const final;
    void Draw(const engine::SceneView& view, engine::Pass pass) final;

protected:
    /// How the element's own space lies on the screen.
    struct PixelGrid {
        float pixelsPerUnit = 1;
        /// The offset from the entity's origin to the nearest pixel corner, in units.
        Vec2 snap{0};
    };

    Element();

    /// `Tint` without its alpha, which is applied to the element as a whole.
    Color SolidTint() const { return {Tint.r, Tint.g, Tint.b, 1}; }

    virtual Vec2 ContentSize() const { return {Width, Height}; }
    virtual void AddShapes(Shapes& shapes, const PixelGrid& grid) const = 0;
    virtual void AdjustShading(engine::Shading& /*shading*/) const {}

private:
    static PixelGrid GridOf(const engine::Placement& placement);
    void CutToFill(Shapes& shapes) const;
    void CutToPanels(Shapes& shapes) const;
};

/// A box of plain colour.
class ColorBox final : public Element {
    void AddShapes(Shapes& shapes, const PixelGrid& grid) const override;
};

/// A collider that always has the box of the element beside it.
class HitArea final : public engine::Collider {
public:
    std::optional<float> Intersect(const engine::Ray& ray) const override;
};

}  // namespace tarvex::widgets
