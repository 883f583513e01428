/*
 * Writes a battle record while the battle runs, into memory unless `SetOut` names another stream.
 * The head goes out with the first event, so it holds the fields as they stand then, and later
 * events are appended.
 */
#include "zone/model/records/battle_recorder.h"

#include "core/io/message_factory.h"
#include "zone/model/template_manager.h"

namespace tarvex::zone {

BattleRecorder::BattleRecorder(const TemplateManager& templates, int32_t sceneID, std::string name)
    : templates_(templates),
      currentStream_(MakeRef<MemoryStream>()),
      stream_(*currentStream_, &TemplateManager::MessageCodec()) {
    Name = std::move(name);
    Desc = "";
    SceneID = sceneID;
    ResVersion = templates.ResourceVersion();
}

// Call this before the first `Record`, because the head is written once and is not repeated on a
// new stream.
void BattleRecorder::SetOut(Ref<Stream> stream) {
    stream_.SetStream(stream.get());
    currentStream_ = std::move(stream);
}

void BattleRecorder::Record(const Ref<Event>& event, int64_t passTimeMS) {
    if (!headWritten_) {
        BattleRecordData::EncodeHead(stream_, *this);
        headWritten_ = true;
    }
    BattleRecordData::EncodeLog(templates_, stream_, {passTimeMS, event});
}

std::optional<Bytes> BattleRecorder::ToBinary() const {
    const auto memory = As<MemoryStream>(currentStream_);
    if (!memory) return std::nullopt;
    // Before the first event this is empty, without even a head.
    const ByteView written = memory->View().first(memory->Position());
    return Bytes(written.begin(), written.end());
}

}  // namespace tarvex::zone
