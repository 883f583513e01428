/*
 * Puts the input through the battle codec in both directions, with the templates of the sample
 * battle folder behind it. Encoding runs only if decoding reports success.
 */
#include "skirmish/battle_data.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/messages/battle_codec.h"

using namespace tarvex;
using namespace tarvex::zone;

// Decodes one message, and encodes whatever came of it.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // Comes before the codec, which is built from its templates. Both are made on the first input
    // and kept.
    static const Ref<EditorTemplates> sample = skirmish::LoadBattleData(skirmish::BattleFolders::Sample());
    static SynchronizedBattleCodec codec(*sample->Templates());
    try {
        Ref<Object> message;
        Bytes encoded;
        if (codec.doDecodeBin({data, size}, message)) codec.doEncodeBin(encoded, message);
    } catch (const Exception&) {
    }
    return 0;
}
