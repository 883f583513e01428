#include "zone/client/hosts/battle_replay.h"

#include "game/battle/modes/replay/recording_streams.h"
#include "skirmish/battle_data.h"
#include "zone/model/loader/editor_templates.h"

using namespace tarvex;
using namespace tarvex::zone;

namespace {

constexpr int kSteps = 50;
constexpr int kStepMS = 200;
constexpr uint8_t kGzipMark = 0x1F;

/// Plays the first seconds into the mirror: as a replay does, and as a client that moves things itself.
void Play(const MemoryStream& recording) {
    static const Ref<EditorTemplates> sample = skirmish::LoadBattleData(skirmish::BattleFolders::Sample());
    for (const SyncMode mode : {SyncMode::ForceByServer, SyncMode::MoveByClient_PreSkillByClient}) {
        try {
            const auto record = MakeRef<MemoryStream>(recording);
            BattleReplay host(sample, MakeRef<BattleRecordPlayer>(*sample->Templates(), record));
            host.Layer().ActorSyncMode = mode;
            for (int step = 0; step < kSteps; ++step) {
                host.BeginUpdate(kStepMS);
                host.Update(kStepMS);
            }
        } catch (const Exception&) {
        }
    }
}

}  // namespace

// Takes the input for a movie, packed or not, of a replay and of a validation recording.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const bool isCompressed = size > 0 && data[0] == kGzipMark;
    const Ref<MemoryStream> recording = battle::OpenMovie({data, size}, isCompressed);
    Play(*recording);
    try {
        Play(*battle::FirstStageOf(*recording));
    } catch (const Exception&) {
    }
    return 0;
}
