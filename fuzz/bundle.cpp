#include "platform/engine/assets/bundle.h"

#include "core/util/scope_exit.h"
#include "platform/engine/assets/prefab.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/engine.h"
#include "platform/engine/scene/entity.h"
#include "platform/skeleton/skeleton.h"
#include "ui/widgets/register.h"

using namespace tarvex;
using namespace tarvex::engine;

namespace {

/// Loads the prefabs and clips, and lets them live for a moment.
void Exercise(const Ref<Bundle>& bundle) {
    static Engine& loop = *new Engine();  // Starting one for each input would take most of the time.
    const auto stage = RefTo(&Entity::Create("stage"));
    ScopeExit clear([&] {
        stage->Destroy();
        loop.Step();
    });
    for (const std::string& path : bundle->Paths()) {
        if (!path.ends_with(".prefab") && !path.ends_with(".clip")) continue;
        if (const Ref<Prefab> prefab = bundle->Load<Prefab>(path)) prefab->Instantiate(stage.get());
    }
    loop.Step();
}

}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    skeleton::RegisterSkeletonTypes();
    ui::RegisterWidgetExtensions();
    Resources::Instance().SetFolder(SAMPLE_WIDGETS);
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    try {
        // Bare text is wrapped, so that changing its length does not just break the bundle around it.
        const ByteView input(data, size);
        const bool isText = AsText(input).starts_with('{');
        const char* path = AsText(input).starts_with("{\"tracks") ? "only.clip" : "only.prefab";
        Exercise(Bundle::FromMemory(isText ? BundleWriter().Add(path, input).Finish() : Bytes(data, data + size)));
    } catch (const Exception&) {
    }
    return 0;
}
