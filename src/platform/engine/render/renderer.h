#pragma once

#include <string_view>
#include <vector>

#include "platform/engine/math.h"
#include "platform/engine/scene/component.h"

namespace tarvex::engine {

class Material;
struct Placement;
struct SceneView;

/// Everything opaque is drawn before anything is blended over it.
enum class Pass { Opaque, Blended };

/// Base of the components that cameras draw. It always has at least one material.
class Renderer : public Component {
public:
    static void Describe();

    /// Among blended renderers, a higher order is drawn later, however far away it is.
    int SortingOrder = 0;
    /// Multiplies the materials' colours, without making copies of them.
    Color Tint;

    /// These may be shared with other renderers, which then see every change made to them.
    const std::vector<Ref<Material>>& Materials() const { return materials_; }
    /// Throws for an empty list or an empty entry.
    void SetMaterials(std::vector<Ref<Material>> materials);
    const Ref<Material>& SharedMaterial() const { return materials_.front(); }
    void SetSharedMaterial(Ref<Material> material) { SetMaterials({std::move(material)}); }

    /// The materials after they have been replaced, once, by copies that only this renderer uses.
    const std::vector<Ref<Material>>& OwnMaterials();
    const Ref<Material>& OwnMaterial() { return OwnMaterials().front(); }

    /// What blended renderers are sorted by, for those whose place depends on more than `SortingOrder`.
    virtual int DrawOrder() const { return SortingOrder; }
    bool DrawsIn(Pass pass) const;
    /// Draws whatever belongs to the pass. It must not change the scene.
    virtual void Draw(const SceneView& view, Pass pass) = 0;

protected:
    /// Starts with a plain material of its own.
    explicit Renderer(std::string_view shaderName);

    static Pass PassOf(const Material& material);
    /// The view's placement with this renderer's matrix and tint.
    Placement PlacementIn(const SceneView& view) const;

    void OnEnable() override;
    void OnDisable() override;

private:
    static Ref<Material> PrivateCopy(const Material& material);

    std::vector<Ref<Material>> materials_;
};

}  // namespace tarvex::engine
