#include "zone/model/messages/battle_codec.h"
#include "zone/model/plugin/simple_plugin.h"
#include "zone/model/template_manager.h"

using namespace tarvex;
using namespace tarvex::zone;

// Decodes one message, and encodes whatever came of it.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    [[maybe_unused]] static const bool registered =
        (TemplateManager::setFactory(MakeRef<SimpleInstanceZoneFactory>()), true);
    static const TemplateManager templates;
    static SynchronizedBattleCodec codec(templates);
    try {
        Ref<Object> message;
        Bytes encoded;
        if (codec.doDecodeBin({data, size}, message)) codec.doEncodeBin(encoded, message);
    } catch (const Exception&) {
    }
    return 0;
}
