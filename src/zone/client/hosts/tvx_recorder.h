#pragma once

#include "zone/model/records/battle_record_data.h"

namespace tarvex::zone {

/// Writes a battle record of the events that a subclass selects. The head goes out with the first event that is
/// offered, kept or not, and its fields may be changed until then. Frame thread only.
class TVXRecorder : public BattleRecordHead {
public:
    /// Writes to a stream that nobody reads until `SetOut` is called.
    TVXRecorder(Ref<TemplateManager> templates, std::int32_t sceneID, std::string name);
    virtual ~TVXRecorder() = default;

    /// Starts a new record, with a head of its own.
    void SetOut(Ref<Stream> stream);
    void SetPause(bool isPause) { isPause_ = isPause; }
    /// Throws for a kept event whose class has no type id.
    void Record(const Ref<Event>& evt, std::int64_t passTimeMS);

private:
    virtual bool Keeps(const Event&) const { return true; }

    void RecorderHeader();

    const Ref<TemplateManager> templates_;
    Ref<Stream> stream_;
    OutputStream output_;
    bool isRecordHeader_ = false;
    bool isPause_ = false;
};

/// Keeps all that is needed to show the battle again: everything but the records for the server's check.
class TVXReplayRecorder final : public TVXRecorder {
public:
    using TVXRecorder::TVXRecorder;

    /// Full names of further classes to leave out.
    std::vector<std::string> IgnoreMessages;

private:
    bool Keeps(const Event& evt) const override;
};

/// Keeps what the server checks a battle by: the validation records, and the units' arrivals, values, deaths and
/// removals.
class TVXValidateRecorder final : public TVXRecorder {
public:
    using TVXRecorder::TVXRecorder;

private:
    bool Keeps(const Event& evt) const override;
};

}  // namespace tarvex::zone
