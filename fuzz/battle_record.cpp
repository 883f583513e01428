/*
 * Runs the input through both readers of a battle record: the player, which takes it from a
 * stream, and the loader, which parses it whole and then writes it out again. An Exception is a
 * proper answer to bad input.
 */
#include "skirmish/battle_data.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/records/battle_record_player.h"

using namespace tarvex;
using namespace tarvex::zone;

namespace {
struct DeafListener final : IBattleRecordListener {
    void onEventHandler(const Ref<Event>&) override {}
};
}  // namespace

// Plays a record from its stream, then loads it and writes it again.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static const Ref<EditorTemplates> sample = skirmish::LoadBattleData(skirmish::BattleFolders::Sample());
    const TemplateManager& templates = *sample->Templates();
    const ByteView bytes(data, size);
    try {
        DeafListener listener;
        BattleRecordPlayer player(templates, MakeRef<MemoryStream>(bytes));
        player.Start(listener);
        // One step of the greatest length asks for the whole record at once.
        player.Update(INT32_MAX);
        // Reached only if the playback did not throw.
        BattleRecordData::ToBinary(templates, BattleRecordData::FromBinary(templates, bytes).value());
    } catch (const Exception&) {
    }
    return 0;
}
