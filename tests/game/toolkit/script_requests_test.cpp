// What scripts ask of the server through the toolkit.
#include "app/lua/tarvex_lua_engine.h"
#include "game/toolkit/register.h"
#include "game/toolkit/toolkit_events.h"
#include "support/rpc/player_test.h"

namespace tarvex::test {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Each request is made from Lua, and both ends are looked at: the call that reached the server and
// what the script's callback was given.
TEST_F(PlayerTest, AScriptHearsTheAnswersToItsRequests) {
    // The toolkit's types are registered before the engine binds its classes, so that `UIUtils`
    // can be reached from scripts.
    ui::RegisterUIToolkitTypes();
    app::TarvexLuaEngine::Lua()->BindClasses();
    ASSERT_THAT(LoadPlayer(), IsEmpty()) << log.Text();
    // `ShowEquipInfo` is given no callback, so this view passes the piece on to `f`.
    PutScript("script.common.CommonEquipInfoView",
              "return {new = function() return {} end, ShowEquipData = function(_, piece) f(piece) end}");
    // Tells an empty answer from none: called without arguments it leaves an empty table, while
    // `Got` stays nil if it is not called.
    Lua("function f(...) Got = {...} end");
    int duels = 0;
    ui::ToolkitEvents::Instance().ChallengeBegun.Add([&](const auto&, const auto& hide, const auto& comeBack) {
        ++duels;
        // Goes through to the script's `f`, which is how `Got[1]` becomes 1 in the last request.
        hide->Call({1});
        EXPECT_TRUE(comeBack);
    });
    Probe("rehearse");
    // In the first request 'a;b' is split at the pattern '[;,]', so the server gets the list [a,
    // b].
    const struct {
        const char *call, *received, *answered;
    } requests[] = {
        {"ReqStar('e1', 'a;b', '[;,]', f)", "equip.starUp(e1, [a, b])", "Got[1].star"},
        {"ReqSmelt('e1', f)", "equip.smelt(e1)", "Got[1].Length == 1 and not Got[2]"},
        {"ReqSale('i', 2, f)", "item.sale(i, 2)", "#Got == 0"},
        {"ReqSale('i', 2, nil)", "item.sale(i, 2)", "not Got"},
        {"UseItem('i', 3, f)", "item.useItem(i, 3, )", "#Got == 0"},
        {"ShowEquipInfo(2, 'e1', 'iron_sword')", "chat.viewEquip(e1)", "Got[1].equipView and Got[1].equipsConfig"},
        {"challenge('h', f, print)", "trader.beginChallenge(h)", "Got[1] == 1"},
    };
    for (const auto& [call, received, answered] : requests) {
        SCOPED_TRACE(call);
        // Clearing `Got` keeps the answer to one request from satisfying the check of the next.
        Lua(fmt::format("Got = nil UIUtils.{}", call));
        EXPECT_THAT(NewCalls(), ElementsAre(received));
        EXPECT_NO_THROW(Lua(fmt::format("assert({})", answered)));
    }
    EXPECT_EQ(duels, 1);
}

}  // namespace
}  // namespace tarvex::test
