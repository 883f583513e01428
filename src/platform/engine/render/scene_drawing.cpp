#include "platform/engine/render/scene_drawing.h"

#include <algorithm>

#include "platform/engine/render/renderer.h"
#include "platform/engine/render/running.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/guarded.h"

namespace tarvex::engine {
namespace {

struct Turn {
    Renderer* renderer;
    Pass pass;
    int sortingOrder;
    float depth;

    /// Opaque things go from near to far, so that hidden pixels are not shaded.
    auto Key() const { return std::tuple(pass, sortingOrder, pass == Pass::Opaque ? depth : -depth); }
};

}  // namespace

void DrawScene(const SceneView& view) {
    const Vec3 forward = view.rotation * kForward;
    std::vector<Turn> turns;
    for (Renderer* renderer : Running<Renderer>::All()) {
        const Entity& entity = renderer->GetEntity();
        if (!entity.IsInLayers(view.layerMask)) continue;
        const float depth = glm::dot(entity.Position() - view.placement.eye, forward);
        if (std::isnan(depth)) continue;
        for (const Pass pass : {Pass::Opaque, Pass::Blended})
            if (renderer->DrawsIn(pass)) turns.push_back({renderer, pass, renderer->DrawOrder(), depth});
    }
    std::ranges::stable_sort(turns, {}, &Turn::Key);
    for (const Turn& turn : turns) Guarded(*turn.renderer, [&] { turn.renderer->Draw(view, turn.pass); });
}

}  // namespace tarvex::engine
