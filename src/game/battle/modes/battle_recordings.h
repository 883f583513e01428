#pragma once

#include <vector>

#include "core/util/bytes.h"
#include "core/util/ref.h"

namespace tarvex {
class MemoryStream;
}
namespace tarvex::zone {
class TVXBattleLocalPlay;
}

namespace tarvex::battle {

/// The two recordings of a battle: one to show it again, and one by which the server checks it. The replay of all
/// stages goes into one stream. Each stage has a validation stream of its own, and `JoinStages` makes them one, with a
/// big-endian length before each.
class BattleRecordings {
public:
    /// Gives the host of a new stage the recorders that are switched on.
    void InitReportRecorder(zone::TVXBattleLocalPlay& host);
    void EndStage();
    /// Ends the last stage.
    void JoinStages();

    // As gzip, for the server. Empty when there is no such recording.
    Bytes FightMovie() const;
    Bytes ValidateMovie() const;

    /// Writes both movies to the folder "reports", if the developer's switch asks for it.
    void SaveRecorderStream() const;
    /// Drops the streams. Unless `isFinalClear`, those that are still to be saved stay.
    void ClearRecorderStream(bool isFinalClear);

    bool isReplayRecorder = false;
    bool isValidateRecorder = false;

private:
    Ref<MemoryStream> replayStream_, validateStream_;
    std::vector<Ref<MemoryStream>> validateStreams_;
};

}  // namespace tarvex::battle
