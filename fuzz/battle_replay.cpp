#include "zone/client/hosts/battle_replay.h"

#include "core/log/logger.h"
#include "skirmish/battle_data.h"
#include "zone/model/loader/editor_templates.h"

using namespace tarvex;
using namespace tarvex::zone;

namespace {

constexpr int kSteps = 50;
constexpr int kStepMS = 200;

struct Silent final : LoggerFactory {
    std::unique_ptr<Logger> CreateLogger(std::string) override { return Dummy(); }
};

Ref<EditorTemplates> LoadSample() {
    LoggerFactory::SetFactory(std::make_shared<Silent>());
    return skirmish::LoadBattleData(skirmish::BattleFolders::Sample());
}

}  // namespace

// Plays the first seconds of a record into the mirror: as a replay does, and as a client that moves things itself.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static const Ref<EditorTemplates> sample = LoadSample();
    for (const SyncMode mode : {SyncMode::ForceByServer, SyncMode::MoveByClient_PreSkillByClient}) {
        try {
            const auto record = MakeRef<MemoryStream>(ByteView(data, size));
            BattleReplay host(sample, MakeRef<BattleRecordPlayer>(*sample->Templates(), record));
            host.Layer().ActorSyncMode = mode;
            for (int step = 0; step < kSteps; ++step) {
                host.BeginUpdate(kStepMS);
                host.Update(kStepMS);
            }
        } catch (const Exception&) {
        }
    }
    return 0;
}
