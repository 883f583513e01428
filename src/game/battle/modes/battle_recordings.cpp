/*
 * Holds the streams that a battle's recorders write to and hands them out as gzip.
 * InitReportRecorder attaches a recorder to each stream that is switched on. The replay stream
 * stays in place from stage to stage, while EndStage sets the validation stream aside so that the
 * next stage starts a new one. JoinStages has to run before ValidateMovie or SaveRecorderStream,
 * because both read only the current validation stream.
 */
#include "game/battle/modes/battle_recordings.h"

#include "app/project_system.h"
#include "app/util/list_extensions.h"
#include "core/io/file.h"
#include "core/log/engine_log.h"
#include "game/battle/modes/battle_mgr.h"
#include "zone/client/hosts/battle_local.h"
#include "zone/client/hosts/tvx_recorder.h"
#include "zone/model/loader/editor_templates.h"

namespace tarvex::battle {
namespace {

using app::ListExtensions;

template <class Recorder>
Ref<Recorder> StartRecorder(const zone::TVXBattleLocalPlay& host, const char* name, Ref<MemoryStream>& stream) {
    // The stream is a reference to the member, so the first call fills the member itself. A later
    // call finds it set and goes on with the same stream.
    if (!stream) stream = MakeRef<MemoryStream>();
    const auto recorder = MakeRef<Recorder>(host.DataRoot()->Templates(), host.SceneData()->ID, name);
    recorder->SetOut(stream);
    return recorder;
}

Bytes MovieOf(const Ref<MemoryStream>& stream) {
    return stream ? ListExtensions::ExtGetCompressGZip(*stream) : Bytes();
}

void SaveReport(const char* name, const Ref<MemoryStream>& stream) {
    if (!stream) return;
    // The compression runs inside the guarded call too, so its failure is logged like that of the
    // write.
    CatchAndLog("Saving a battle report",
                [&] { File::WriteAllBytes(app::ProjectSystem::StorageDir() + "/reports/" + name, MovieOf(stream)); });
}

}  // namespace

void BattleRecordings::InitReportRecorder(zone::TVXBattleLocalPlay& host) {
    using zone::TVXReplayRecorder, zone::TVXValidateRecorder;
    host.SetRecoder(
        isReplayRecorder ? StartRecorder<TVXReplayRecorder>(host, "ReplayRecorder", replayStream_) : nullptr,
        isValidateRecorder ? StartRecorder<TVXValidateRecorder>(host, "ValidateRecorder", validateStream_) : nullptr);
}

void BattleRecordings::EndStage() {
    // The null left behind is what makes StartRecorder create a new stream. It also makes a second
    // call in a row do nothing.
    if (validateStream_) validateStreams_.push_back(std::exchange(validateStream_, nullptr));
}

void BattleRecordings::JoinStages() {
    EndStage();
    std::vector<const MemoryStream*> stages;
    for (const auto& stream : validateStreams_) stages.push_back(stream.get());
    // The pointers are borrowed from validateStreams_, so that list may be cleared only after the
    // join. Call this once per battle: a second call would take the joined stream for a stage and
    // wrap it again.
    validateStream_ = MakeRef<MemoryStream>(ListExtensions::ExtToMemoryStream(stages));
    validateStreams_.clear();
}

Bytes BattleRecordings::FightMovie() const {
    return MovieOf(replayStream_);
}

Bytes BattleRecordings::ValidateMovie() const {
    return MovieOf(validateStream_);
}

void BattleRecordings::SaveRecorderStream() const {
    if (!BattleMgr::Instance().isSaveReport) return;
    SaveReport("Report_Replay.zip", replayStream_);
    SaveReport("Report_Validate.zip", validateStream_);
}

void BattleRecordings::ClearRecorderStream(bool isFinalClear) {
    if (isFinalClear || !BattleMgr::Instance().isSaveReport) replayStream_ = validateStream_ = nullptr;
}

}  // namespace tarvex::battle
