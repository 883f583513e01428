/*
 * Draws a scene in three steps: it collects one turn for each pass that a running renderer takes
 * part in, sorts the turns by pass, order and depth, and then draws them.
 */
#include "platform/engine/render/scene_drawing.h"

#include <algorithm>
#include <tuple>

#include "platform/engine/render/renderer.h"
#include "platform/engine/render/running.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/guarded.h"

namespace tarvex::engine {
namespace {

struct Turn {
    /// In this order. Opaque things go from near to far, so that hidden pixels are not shaded.
    std::tuple<Pass, int, float> key;
    Renderer* renderer;
};

}  // namespace

void DrawScene(const SceneView& view) {
    const Vec3 forward = view.rotation * kForward;
    std::vector<Turn> turns;
    for (Renderer* renderer : Running<Renderer>::All()) {
        const Entity& entity = renderer->GetEntity();
        if (!entity.IsInLayers(view.layerMask)) continue;
        // Measured along the view direction, not as a straight distance; it is negative behind the
        // camera.
        const float depth = glm::dot(entity.Position() - view.placement.eye, forward);
        // NaN compares false with everything, which would break the ordering that the sort relies
        // on.
        if (std::isnan(depth)) continue;
        for (const Pass pass : {Pass::Opaque, Pass::Blended}) {
            if (!renderer->DrawsIn(pass)) continue;
            // Negating the depth reverses the order: blended renderers at 3 and 9 get -3 and -9,
            // so the farther one is drawn first.
            turns.push_back({{pass, renderer->DrawOrder(), pass == Pass::Opaque ? depth : -depth}, renderer});
        }
    }
    // Being stable, the sort leaves equal keys in the order in which the renderers began to run.
    std::ranges::stable_sort(turns, {}, &Turn::key);
    for (const Turn& turn : turns)
        Guarded(*turn.renderer, [&] { turn.renderer->Draw(view, std::get<Pass>(turn.key)); });
}

}  // namespace tarvex::engine
