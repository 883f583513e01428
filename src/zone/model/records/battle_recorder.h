#pragma once

#include "zone/model/records/battle_record_data.h"

namespace tarvex::zone {

/// Writes a battle record while the battle runs. The head goes out with the first entry, and its fields may be changed
/// until then. The templates must outlive the recorder. Frame thread only.
class BattleRecorder : public BattleRecordHead {
public:
    /// Writes to memory until SetOut is called.
    BattleRecorder(const TemplateManager& templates, int32_t sceneID, std::string name);

    /// What has been written stays where it is.
    void SetOut(Ref<Stream> stream);
    void Record(const Ref<Event>& event, int64_t passTimeMS);
    /// The current stream's bytes up to its position; none unless it is a MemoryStream.
    std::optional<Bytes> ToBinary() const;

private:
    const TemplateManager& templates_;
    Ref<Stream> currentStream_;
    OutputStream stream_;
    bool headWritten_ = false;
};

}  // namespace tarvex::zone
