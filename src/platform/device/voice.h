#pragma once

#include <string>

namespace tarvex::device {

/// Stands in for the voice chat service: nothing is recorded or heard, but every request gets the answer that ends it,
/// a frame later, as a message to the object "(singleton)".
class Voice {
public:
    static void startRecording(const std::string& channelAndTarget);
    /// A recording that should be sent is answered by "OnVoiceTips", which tells the player that it was not.
    static void stopRecording(bool send);
    /// Answers "OnVoicePlayComplete".
    static void startPlayVoice(const std::string& fileName);
    /// Playback ends as soon as it starts, so there is never any to stop.
    static void stopPlayVoice() {}
};

}  // namespace tarvex::device
