// Hands the input to the servants as a push to a player who has just logged in: an operation's name and its arguments.
#include "game/data/player/player_fixture.h"
#include "game/session/services/formation_session.h"
#include "game/session/services/role_session.h"
#include "support/memory_reply.h"

using namespace tarvex;

namespace {

class Player final : public test::PlayerDataTest {
public:
    void Receive(ByteView push) {
        *role = {};
        role->heroList = {HeroView(1001), HeroView(1002)};
        LogIn();
        Dispatch<rpc::RoleSessionCallBackI>(push);
        Dispatch<rpc::FormationCallbackI>(push);
        PlayerDataTest::Player().Dispose();
        log.Clear();
    }

private:
    template <class Servant>
    static void Dispatch(ByteView push) {
        test::MemoryReply stream(push);
        try {
            Servant().dispatcher(stream.in.readString(), stream.in);
        } catch (const Exception&) {
        }
    }

    void TestBody() override {}
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static Player& player = *new Player();
    player.Receive({data, size});
    return 0;
}
