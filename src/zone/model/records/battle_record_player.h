#pragma once

#include <deque>

#include "zone/model/records/battle_record_data.h"

namespace tarvex::zone {

class IBattleRecordListener {
public:
    /// `event` is empty for an entry without one.
    virtual void onEventHandler(const Ref<Event>& event) = 0;

protected:
    ~IBattleRecordListener() = default;
};

/// Plays a battle record once, handing each event to a listener when its time has come, strictly in record order.
/// A damaged tail ends the play quietly, and so do thousands of events that are due at once. The templates and the
/// listener must outlive the play. Frame thread only.
class BattleRecordPlayer : public BattleRecordHead {
public:
    /// Reads the head at once, and throws IOException without one. Entries are read as they are needed.
    BattleRecordPlayer(const TemplateManager& templates, Ref<Stream> stream);
    BattleRecordPlayer(const TemplateManager& templates, const BattleRecordData& data);

    const TemplateManager& Templates() const { return templates_; }
    bool IsDone() const { return isDone_; }
    /// Whether the play ended before the record's last byte.
    bool IsCutShort() const { return isCutShort_; }

    /// Only the first call counts.
    void Start(IBattleRecordListener& listener);
    /// The update that delivers the last entry also ends the play.
    void Update(int32_t intervalMS);

private:
    /// Whether an entry waits at the front of logs_.
    bool FetchNext();

    const TemplateManager& templates_;
    const Ref<Stream> stream_;  // empty when playing from memory
    InputStream input_;
    std::deque<BattleRecordData::EventLog> logs_;  // read, but not yet due
    IBattleRecordListener* listener_ = nullptr;
    int64_t passTime_ = 0;
    bool isDone_ = false;
    bool isCutShort_ = false;
};

}  // namespace tarvex::zone
