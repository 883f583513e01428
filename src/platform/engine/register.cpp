#include "platform/engine/register.h"

namespace tarvex::engine {

void RegisterEngine() {
    DescribeMath();
    DescribeScene();
    RegisterAssets();
    DescribeInput();
    DescribeServices();
    RegisterAudio();
}

}  // namespace tarvex::engine
