#include "platform/engine/assets/bundle.h"

#include "core/log/engine_log.h"
#include "platform/engine/assets/prefab.h"
#include "platform/engine/engine.h"

using namespace tarvex;
using namespace tarvex::engine;

namespace {

/// Loads the prefabs and clips, and lets them live for a moment.
void Exercise(const Ref<Bundle>& bundle) {
    Engine loop;
    for (const std::string& path : bundle->Paths()) {
        if (!path.ends_with(".prefab") && !path.ends_with(".clip")) continue;
        if (const Ref<Prefab> prefab = bundle->Load<Prefab>(path)) prefab->Instantiate();
    }
    loop.Step();
    loop.Step();
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    EngineLog::SetEcho(false);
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
