/*
 * Turns the input into a report and stages it between two made-up duellists. Playback moves in
 * steps of a quarter of a second without a limit on their number, so a report that never ends
 * shows as a hang.
 */
#include "game/protocol/register.h"
#include "support/duel/duellists.h"
#include "support/memory_reply.h"

using namespace tarvex;

/// Reads a duel's report and plays it. It must come to an end.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    // The comma turns the call into an initialiser, which runs once.
    [[maybe_unused]] static const bool registered = (protocol::RegisterProtocolTypes(), true);
    try {
        test::MemoryReply reply({data, size});
        const auto report = reply.in.readObject<protocol::SoloReportN>();
        test::GiveDuelSkills();
        game::DuelStage stage;
        game::Duel duel(stage, {}, game::POS_LEFT, test::MakeDuellist(1, "Left"), test::MakeDuellist(2, "Right"));
        duel.BeginPlayback(*report);
        while (duel.isInSolo()) duel.Step(0.25f);
    } catch (const Exception&) {
    }
    return 0;
}
