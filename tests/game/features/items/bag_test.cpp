/*
 * Runs the bag screen through selling, using, opening and composing, and through item changes that
 * arrive while a popup is open. Items come either from the server through grants or straight into
 * the client's data through a push, which can also carry entries the server would not know. After
 * each step the tests compare labels, open popups and held counts. Some cases change shared tables
 * or Lua modules, and do so before the bag is opened or the popup that reads them is shown.
 */
#include "game/features/items/common.h"
#include "game/navigation/screen_view_mgr.h"
#include "support/client/items_test.h"
#include "support/client/shown_texts.h"
#include "support/server/relay.h"

namespace tarvex::game {
namespace {

using engine::Key;

class Bag : public test::ItemsTest {
protected:
    static int Held(const std::string& templateId) { return data::CurrentItems().GetItemNum(templateId); }
    static int64_t Gold() { return Lua("return Player.roleData.roleView.jinbi").Integer(); }
    static bool PopupIsOpen() { return Find("btn_chushou") != nullptr; }

    /// As if the server had sent it.
    void Push(const std::string& id, const std::string& templateId, int count, const std::string& properties = "") {
        // Goes through the same ItemChange that updates the held items. A count of 0 takes the
        // stack away, and two frames let the open screen react.
        const auto view = MakeRef<protocol::ItemView>();
        view->id = id;
        view->templateId = templateId;
        view->num = count;
        view->extendsProperty = properties;
        data::CurrentItems().ItemChange(view);
        RunFrames(2);
    }

    /// The screen stack passes on only Escape.
    void Keys(std::initializer_list<Key> keys) {
        for (const Key key : keys) {
            ScreenViewMgr::Instance().currentView()->OnKeyUp(key);
            Settle();
        }
    }
};

TEST_F(Bag, SellsUsesOpensAndComposes) {
    EnterGame();
    Grant("ref", -3);
    Grant("rations", 2);
    OpenBag();
    EXPECT_FALSE(Label("Military Order"));

    const int64_t gold = Gold();
    TapText("Whetstone");
    Do("btn_chushou");
    // The amount starts at the whole stack of 5. Two taps on minus leave 3, at 30 each 90 gold.
    // The second tap on the confirm button must not sell the remaining 2. They go with the next
    // sale, which brings the total to 150.
    EXPECT_EQ(TextOf("lbl_maichu"), "5");
    Tap("btn_jian");
    Tap("btn_jian");
    EXPECT_EQ(TextOf("lbl_huode02"), "90");
    Tap("btn_queren");
    WaitFor("the sale", [] { return TextOf("lbl_yongyou") == "2"; });
    TapAt(PixelOf(*Find("btn_queren")));
    Rest();
    EXPECT_EQ(TextOf("lbl_yongyou") + " " + TextOf("lbl_maichu"), "2 2") << "A double tap sells once";
    Do("btn_queren");
    EXPECT_EQ(Gold(), gold + 150);
    EXPECT_FALSE(Find("btn_queren") || PopupIsOpen() || Find("img_mask") || Label("Whetstone"));

    Do("tbn_xiaohaopin");
    const int orders = Held("med1");
    TapText("Rations");
    Do("btn_shiyong");
    EXPECT_TRUE(PopupIsOpen()) << "One is left";
    Do("btn_shiyong");
    EXPECT_EQ(Held("med1"), orders + 20);
    EXPECT_FALSE(PopupIsOpen());

    Do("tbn_baoxiang");
    EXPECT_TRUE(Find("img_baoxiangtx"));
    TapText("Supply Chest");
    Do("btn_shiyong");
    EXPECT_TRUE(Label("Art of War X 3"));
    TapText("Iron Sword X 1");
    EXPECT_EQ(TextOf("lbl_leixing02"), "Weapon");
    Do("btn_queding");
    Do("btn_queding");
    EXPECT_FALSE(PopupIsOpen() || Find("img_baoxiangtx"));
    EXPECT_TRUE(Find("lbl_noitem"));

    Do("tbn_suipian");
    TapText("Dragon Blade Shard");
    Do("btn_shiyong");
    Do("btn_compose");
    EXPECT_EQ(data::CurrentEquips().GetItemNum("dragon_blade"), 1);
    EXPECT_EQ(Held("dragon_blade-1"), 0);
}

TEST_F(Bag, SaysWhereAPieceIsWhenTheAnswerToItsMakingIsLost) {
    for (const char* error : {"Exception", "connection to the router was lost"}) AllowError(error);
    EnterGame();
    test::Relay relay(server.RouterPort());
    ReconnectThrough(relay);
    OpenBag();
    Do("tbn_suipian");
    TapText("Dragon Blade Shard");
    Do("btn_shiyong");

    // The relay falls silent before the tap, so the server makes the piece but its answer is lost.
    // Waiting for the swallowed answer ensures that the work is done before the cut. The relay
    // must speak again first, or the new connection would stay mute as well.
    relay.FallSilent();
    Tap("btn_compose");
    WaitFor("the loss", [&] { return relay.HasSwallowedAnAnswer(); });
    relay.SpeakAgain();
    relay.Cut();
    WaitFor("word of it", [] { return Contains(test::Texts(), "Look in the smithy"); });
    WaitFor("the piece", [] { return data::CurrentEquips().GetItemNum("dragon_blade") == 1; });
    EXPECT_EQ(Held("dragon_blade-1"), 0);
}

TEST_F(Bag, StaysUsableWhateverIsPushedAndFollowsTheKeys) {
    EnterGame();
    OpenBag();
    data::CurrentItems().items.clear();
    // Neither a count of 0 nor a template without a table row may leave a cell behind. The bag
    // counts as empty, and Space finds nothing to open.
    Push("none", "iron", 0);
    Push("odd", "no_such_item", 1);
    EXPECT_TRUE(Find("lbl_noitem"));
    Keys({Key::Space, Key::Space});
    EXPECT_FALSE(Find("bag_select") || PopupIsOpen());

    Push("a", "iron", 15'000);
    Push("b", "s1001", 1);
    Keys({Key::Right, Key::Right, Key::Down, Key::Space});
    EXPECT_EQ(TextOf("lbl_wupinming"), "Guan Yu's Soul");
    Keys({Key::Space});
    EXPECT_TRUE(Label("Battles of the campaign") && !Label("Chests of a chapter"));
    Keys({Key::Escape, Key::Escape, Key::Left, Key::Space});
    EXPECT_EQ(TextOf("lbl_wupinming"), "Scrap Iron");

    Lua("DataManager.extendData.note = 'of the role'");
    // Type 1 needs a limitTime and type 2 a real date, so month 13 shows no validity. Text that
    // does not parse leaves the earlier values alone: the final limitType is the 1 of the fourth
    // entry. The role's own note survives because properties are merged into the table instead of
    // replacing it.
    const std::pair<const char*, bool> validities[] = {{"{limitType=1,limitTime=7}", true},
                                                       {"{limitType=2,limitTime='2020.5.31 18:30'}", true},
                                                       {"{limitType=2,limitTime='2020.13.1 0:0'}", false},
                                                       {"{limitType=1}", false},
                                                       {"{{{", false}};
    for (const auto& [properties, shown] : validities) {
        Push("a", "iron", 15'000, properties);
        EXPECT_EQ(Find("cav_youxiaoqi") != nullptr, shown) << properties;
    }
    EXPECT_EQ(Lua("return DataManager.extendData.limitType .. DataManager.extendData.note").ToString(), "1of the role");

    // A sale is capped at 9999 pieces although 15,000 are held. At a million each that makes
    // 9,999,000,000, which does not fit in 32 bits.
    PropsTables().QueryPropsById("iron")->Price = 1'000'000;
    Keys({Key::Left, Key::Space});
    EXPECT_EQ(TextOf("lbl_huode02"), "9999000000");
    Keys({Key::Escape});
    Push("a", "iron", 0);
    EXPECT_FALSE(PopupIsOpen() || Find("img_mask"));
    Keys({Key::Escape, Key::Escape});
    WaitForScreen("StateMainMenu");
}

TEST_F(Bag, ClosesThePopupOfAStackThatRunsOutAfterARefusedUse) {
    AllowError("NoteException");
    EnterGame();
    OpenBag();
    data::CurrentItems().items.clear();
    Push("unknown to the server", "rations", 20);
    TapText("Rations");
    Do("btn_shiyong");
    Do("btn_chushou");

    // A key that is held repeats from its sixteenth frame, and steps once more as it is released.
    ScreenViewMgr::Instance().currentView()->OnKeyDown(Key::Left);
    RunFrames(20);
    Keys({Key::Left});
    // The amount opens at 20, the whole stack. Three repeats while the key is held and one step on
    // release leave 16.
    EXPECT_EQ(TextOf("lbl_maichu"), "16");

    Push("unknown to the server", "rations", 0);
    Settle();
    EXPECT_FALSE(Find("btn_queren") || PopupIsOpen());
}

TEST_F(Bag, OffersToExchangeGoldItemsAndThenWarnsThatItIsFull) {
    EnterGame();
    Grant("iron_sword", 200);
    OpenBag();
    EXPECT_EQ(TextOf("lbl_beibao"), "Bag") << "The sample's has no limit";
    Do("btn_fanhui");
    const auto row = PropsTables().QueryPropsById("iron");
    row->ItemID = "glv1";
    row->Price = 1'000'000'000;
    auto& parameters = data::GameConfigManager::Instance().GlobalConfigs;
    parameters.Put("bagItemTipCount", "3");
    parameters.Put("bagItemLimit", "200");
    // Replaces the module before the bag opens and records what it is given: the number of kinds
    // and their total value. It returns the form of a real notice, because the bag's warning
    // follows when that form closes.
    Lua(R"(package.loaded['script.common.ExchangeGoldConfirm'] = {new = function() return {} end, ShowList = function(_, args)
        Offer = #args[0] .. ' ' .. tostring(args[1])
        return require('script.common.Notice').open('Exchange', '').form
    end})");
    OpenBag();
    // One kind of item, worth 8 pieces times 1,000,000,000, a total beyond 32 bits.
    EXPECT_EQ(Lua("return Offer").Text(), "1 8000000000");
    EXPECT_THAT(TextOf("lbl_beibao"), testing::EndsWith("/200)"));
    Do("btn_queding");
    EXPECT_FALSE(Label("Exchange"));
    EXPECT_TRUE(Lua("return ComfirmPop.selfVxUI ~= nil").Boolean());
}

}  // namespace
}  // namespace tarvex::game
