/*
 * Remembers whether a recording is running but captures no sound: stopping a running one with send
 * set answers with a notice, and a request to play is simply answered as complete.
 */
#include "platform/device/voice.h"

#include <utility>

#include "core/util/singleton.h"
#include "platform/device/answers.h"

namespace tarvex::device {
namespace {

struct Recorder {
    bool running = false;
};

}  // namespace

void Voice::startRecording(const std::string& /*channelAndTarget*/) {
    Singleton<Recorder>::Get().running = true;
}

void Voice::stopRecording(bool send) {
    // The exchange comes first, so the flag is cleared even when nothing is to be sent.
    if (std::exchange(Singleton<Recorder>::Get().running, false) && send)
        Answer(kSdkReceiver, "OnVoiceTips", "Voice messages are not available on this device");
}

void Voice::startPlayVoice(const std::string& fileName) {
    Answer(kSdkReceiver, "OnVoicePlayComplete", fileName);
}

}  // namespace tarvex::device
