// Long play. TARVEX_ROUNDS and TARVEX_TAPS make it longer than everyday runs have time for.

#include "core/text/number_text.h"
#include "core/util/random.h"
#include "net/rpc/services/role_session.h"
#include "net/rpc/session/game_session.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/scene/scene.h"
#include "support/client/client_test.h"

namespace tarvex::test {
namespace {

using engine::Key;

int Setting(const char* variable, int fallback) {
    const char* text = std::getenv(variable);
    // An unset variable gives the fallback, while one that is set but empty still goes to Parse.
    return text ? Parse<int>(text) : fallback;
}

int CountEntities() {
    int count = 0;
    for (const auto& top : engine::Scene::Current().TopEntities())
        top->Walk(engine::Search::All, [&](auto&) { ++count; });
    return count;
}

class Endurance : public ClientTest {
protected:
    void SetUp() override {
        Start(R"("OpenCustomSplash": 0,)");
        ReachLogin();
    }
};

TEST_F(Endurance, RoundsOfLoginAndLogoutLeaveNothingBehind) {
    const auto playARound = [&] {
        EnterCity();
        LogOut();
        return std::pair(CountEntities(), ui::DisplayNode::GetDisplayNodeReferenceCount());
    };
    // The first round is the baseline, so what a first login leaves loaded for good does not
    // count. With the default of 3, rounds 2 and 3 are compared with it, and either more or less
    // than the baseline fails.
    const auto afterTheFirst = playARound();
    for (int round = 2; round <= Setting("TARVEX_ROUNDS", 3); ++round) EXPECT_EQ(playARound(), afterTheFirst) << round;
}

TEST_F(Endurance, RandomTapsAndKeysRaiseNoError) {
    constexpr std::array kKeys = {Key::Escape, Key::Space, Key::Up, Key::Down, Key::Left, Key::Right};
    EnterCity();
    // The fixed seed repeats the same keys and taps on a screen of the same size.
    Random random(1);
    for (int tap = 0; tap < Setting("TARVEX_TAPS", 200); ++tap) {
        // About one event in three is a key.
        if (random.Next(3) == 0) {
            engine::Input::PostKeyStroke(kKeys[random.Next(std::ssize(kKeys))]);
        } else {
            // Values in braces are evaluated from left to right, so x is drawn before y and the
            // sequence does not depend on the compiler.
            engine::Input::PostTap({random.Next(engine::Screen::Width()), random.Next(engine::Screen::Height())});
        }
        RunFrames(2);
    }
}

TEST_F(Endurance, ThePlayerIsAskedWhenTheRouterDies) {
    AllowError("");
    EnterCity();
    // The router has to live until the city is reached, and the request goes out only after it is
    // gone.
    server.KillRouter();
    rpc::RoleSession::RandomName(0, {});
    WaitForElement("btn_queding");
    Settle();
    Shot("connection-lost");
    EXPECT_NE(rpc::GameSession::Instance().state(), rpc::GameSession::State::Loaded);
}

}  // namespace
}  // namespace tarvex::test
