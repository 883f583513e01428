/*
 * Makes the engine's classes and loaders known by running each area's own step in a fixed order.
 */
#include "platform/engine/register.h"

#include "platform/engine/render/register_drawing.h"

namespace tarvex::engine {

void RegisterEngine() {
    DescribeMath();
    DescribeScene();
    RegisterAssets();
    RegisterDrawing();
    DescribeInput();
    DescribePanels();
    DescribeServices();
    RegisterAudio();
    RegisterAnimation();
}

}  // namespace tarvex::engine
