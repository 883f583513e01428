// A long session. It draws only now and then, to be quick.

#include "support/client/census.h"
#include "support/client/client_test.h"

namespace tarvex::test {
namespace {

class Endurance : public ClientTest {
protected:
    void SetUp() override {
        Start(R"("OpenCustomSplash": 0,)");
        SetDrawing(false);
        ReachLogin();
    }

    void DrawOneFrame() {
        SetDrawing(true);
        RunFrames();
        SetDrawing(false);
    }
};

TEST_F(Endurance, NothingPilesUpOverTwentyLogins) {
    constexpr int kRounds = 20;
    /// By then every cache is filled.
    constexpr int kReferenceRound = 2;
    /// Until the mask has faded and the greetings are over.
    constexpr int kFramesToRest = 100;

    Census reference;
    for (int round = 1; round <= kRounds; ++round) {
        EnterCity();
        if (round == kReferenceRound || round == kRounds) RunFrames(kFramesToRest);
        DrawOneFrame();
        if (round == kReferenceRound) reference = TakeCensus();
        if (round == kRounds) break;
        LogOut();
        DrawOneFrame();
    }
    for (const auto& [what, count] : TakeCensus()) {
        EXPECT_LE(count, reference[what]) << what;
    }
}

}  // namespace
}  // namespace tarvex::test
