// The hero detail form and its attributes page, played against the local server.

#include "app/lua/tarvex_lua_engine.h"
#include "game/data/battle/battle_setup.h"
#include "game/data/items/equip_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/level_up_tables.h"
#include "game/features/heroes/detail/growth_gates.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/detail/tab_ui_hero_value.h"
#include "game/features/heroes/heroes.h"
#include "game/features/heroes/return_context.h"
#include "game/navigation/navigation_events.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/services/equip_session.h"
#include "game/session/services/item_session.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/forms/form_panel.h"
#include "game/toolkit/icons/hero_card.h"
#include "game/toolkit/icons/item_icons.h"
#include "game/toolkit/scene/views_3d.h"
#include "platform/engine/render/screen.h"
#include "platform/lua/lua_state.h"
#include "platform/skeleton/skeleton.h"
#include "support/client/client_campaign_test.h"
#include "support/client/shown_texts.h"
#include "zone/rules/properties/unit_properties.h"

namespace tarvex::test {
namespace {

using engine::Key;
using game::HeroInfoUI;
using testing::ElementsAre;

// Template ids, as Hero() and View() take them. The ids that requests to the server need are
// different ones, in heroView->id.
constexpr int kGuanYu = 1001, kZhangFei = 1002, kZhugeLiang = 1005;
// Indexes into a hero's equips, where an empty slot is null.
constexpr int kHeadSlot = 0, kShoeSlot = 3, kWeaponSlot = 4;

// Opens the detail form of a hero and drives it by taps or by keys, while the helpers read what
// the page shows and what the data says. The two are kept apart because the page may lag behind
// the data on purpose, for example until an effect has ended.
class HeroDetail : public ClientCampaignTest {
protected:
    void SetUp() override { EnterGame(); }

    static Ref<data::HeroData> Hero(int id) { return data::CurrentRole().GetHeroByTemplateId(id); }
    // Refers to the live view, so a value needed for a later comparison has to be copied before
    // the change. The hero must be owned, because the lookup gives null otherwise.
    static const protocol::HeroView& View(int id) { return *Hero(id)->heroView; }
    static int CurrentTab() { return game::HeroInfoContext::Instance().mCurrTab; }
    // Results come back as text: a nil as an empty string and a true as "True", which the test of
    // the flying stars relies on.
    static std::string Lua(const std::string& chunk) { return app::TarvexLuaEngine::Lua()->DoString(chunk).ToString(); }

    // Makes a form the one that Form(), Page() and SendKeys() work on. A form that a test reaches
    // in another way, for example from the result of a battle, has to be passed here first.
    void Use(const Ref<ui::VxUIFormBase>& form) {
        form_ = Cast<HeroInfoUI>(form);
        Settle();
    }
    void Open(int id) { Use(game::OpenHeroDetail(Hero(id))); }
    Ref<HeroInfoUI> Form() const { return form_.Lock(); }
    Ref<game::TabUIHeroValue> Page() const { return Form()->AttributesPage(); }
    // Hands the keys straight to the form, past the input queue. The form is looked up anew for
    // each key, so a key that closes it for good must be the last in the list.
    void SendKeys(std::initializer_list<Key> keys) {
        for (const Key key : keys) Form()->OnKeyUp(key);
    }
    static std::string GaugeText(const std::string& name) { return Cast<ui::UIGauge>(Find(name))->Text(); }
    /// The first of the attributes.
    std::string ShownHealth() const {
        // Health is the first attribute, hence the cell at 0, 0. This is the text on the page, not
        // the value in the data.
        const auto row = Cast<ui::UICompment>(Page()->Get<ui::UIScrollPan>("scl_sxgddi")->GetGridAt(0, 0));
        return ui::Controls(row).Get<ui::UILabel>("lbl_qixuezhi")->Text();
    }
    // Compares the page with the attributes worked out from the current data, so it ends when the
    // page has caught up and not when the server has answered.
    void WaitForHealthOf(int id) {
        WaitFor("the new health", [&] { return ShownHealth() == ToText(game::MainProperties(*Hero(id))[0]); });
    }
    /// How many pixels around a point the advance's amber covers.
    int AmberAround(engine::Vec2 centre) {
        // The square runs from -160 to 159 in both directions, which makes 320 x 320 = 102,400
        // pixels.
        constexpr int kReach = 160;
        // Drawing is switched on just for the picture, and a few frames must run before the
        // capture so that there is something on the screen.
        SetDrawing(true);
        RunFrames();
        const engine::Picture screen = engine::Screen::Capture();
        SetDrawing(false);
        int count = 0;
        for (int dx = -kReach; dx < kReach; ++dx) {
            for (int dy = -kReach; dy < kReach; ++dy) {
                const uint32_t rgba = screen.At(ToInt(centre.x) + dx, ToInt(centre.y) + dy);
                // Red is in the highest byte and green in the one below. 0xF0C040FF counts, since
                // 0xF0 > 0xE8 and 0xC0 > 0xB0. Blue is not looked at, so white counts too, and a
                // single count means little without a second one to compare it with.
                if (rgba >> 24 > 0xE8 && (rgba >> 16 & 0xFF) > 0xB0) ++count;
            }
        }
        return count;
    }

private:
    // Weak, so that the fixture does not keep a closed form alive. Tests rely on Form() turning
    // null to see that nobody else does either.
    Weak<HeroInfoUI> form_;
};

TEST_F(HeroDetail, TheCardStaysFromTabToTab) {
    // The card is the first child of its place, and the result is the entity of its 3D model. The
    // place differs from tab to tab.
    const auto model = [](const char* place) {
        return Cast<ui::VxUIHeroCard>(Find(place)->GetChildAt(0))->heroImg3D->heroObject;
    };
    Open(kGuanYu);
    // A handle does not keep the entity alive. It turns false once the model has been destroyed,
    // which is how the test notices that a card was built anew.
    const engine::Handle<engine::Entity> first = model("cav_zhangliao");
    ASSERT_TRUE(first);
    for (const auto& [tab, place] : {std::pair("tbn_jineng", "cav_wujiangkapai"),
                                     {"tbn_yuanfen", "cav_wujiangkapaidi"},
                                     {"tbn_suicong", "cav_wujiangkapaidi"},
                                     {"tbn_shuxing", "cav_zhangliao"}}) {
        Tap(tab);
        // Two things are asked: the model from the first page still lives, and the place on this
        // tab has one to show.
        EXPECT_TRUE(first && model(place)) << tab;
    }
    Tap("tbn_xiulian");
    Tap("tbn_shuxing");
    EXPECT_TRUE(first && model("cav_zhangliao")) << "after a page of the scripts, which has a picture of its own";
    Tap("btn_xiayige");
    EXPECT_FALSE(first) << "It is the next hero's";
}

TEST_F(HeroDetail, AdvancesStarsUpAndTrainsForTheNextBattle) {
    Grant("s1001", 200);
    Open(kGuanYu);
    // A copy, not a reference: the live view changes with the advance and with the star, and both
    // are compared with these old values.
    const protocol::HeroView before = View(kGuanYu);
    const std::string firstHealth = ShownHealth();

    // The popup was opened by touch, and has the keys all the same.
    Tap("btn_jinjiezi");
    WaitForElement("lbl_shensimayi");
    EXPECT_EQ(TextOf("lbl_shensimayi"), FormatText("Guan Yu+{0}", before.qualityLevel + 1));
    SendKeys({Key::Space});
    WaitFor("the popup to close", [] { return !Find("lbl_shensimayi"); });
    EXPECT_EQ(View(kGuanYu).qualityLevel, before.qualityLevel + 1);
    // The data has the new level already, but the page holds the old health back while the effect
    // plays.
    EXPECT_EQ(ShownHealth(), firstHealth) << "until the effect has ended";
    const auto effect = Cast<ui::UEImageBox3dEffect>(Find("img_jinjietx_effect"));
    WaitFor("the effect", [&] { return static_cast<bool>(effect->effectObject); });
    // The clip has to end within the time that the effect node is given, or it would be cut off.
    EXPECT_LE(Require(effect->effectObject->Get<skeleton::Skeleton>()).ClipLength("animation"), effect->duration)
        << "it must fade before it is taken away";
    RunFrames(6);
    // The position is taken now because the node goes away with the effect, while the second count
    // below needs the same spot.
    const engine::Vec2 overCard = PixelOf(*effect);
    // Counted while the effect plays and again once the new health is shown. The bright pixels of
    // the card itself are in both counts, so the difference of more than 2000 belongs to the
    // effect.
    const int amber = AmberAround(overCard);
    WaitForHealthOf(kGuanYu);
    EXPECT_GT(amber, AmberAround(overCard) + 2000) << "the effect must be seen";
    EXPECT_NE(ShownHealth(), firstHealth);

    // The popup that has been hidden sends nothing more.
    Tap("btn_shengxingzi");
    Tap("btn_quedingshengxing");
    WaitForElement("cav_star");
    // The second Space comes when the first has already confirmed. The check of star + 1 further
    // down shows that only one request went out.
    SendKeys({Key::Space, Key::Space});
    WaitForElement("img_zhe");
    // Y grows downwards, so the largest Y seen over all frames is the lowest point at which a gain
    // appeared. Sampling goes on until only the last gain, the one for Strategy, leads the layer.
    float lowestGain = 0;
    WaitFor("the last of the gains", [&] {
        const Ref<ui::DisplayNode> layer = ui::UIStage::Instance().GetUIAlertLayer();
        for (const auto& gain : layer->GetChildren()) {
            // "Might" rises as the answer comes, while the popup is open.
            if (!Texts(gain).starts_with("Might")) lowestGain = std::max(lowestGain, gain->Y());
        }
        return Texts(layer).starts_with("Strategy");
    });
    EXPECT_LT(lowestGain, 90) << "All three rise at the top";
    // This node covers the page while the stars and gains fly. If it stayed, the page would take
    // no more taps.
    EXPECT_FALSE(Find("img_zhe"));
    Settle();
    EXPECT_EQ(View(kGuanYu).star, before.star + 1);
    EXPECT_EQ(ShownHealth(), ToText(game::MainProperties(*Hero(kGuanYu))[0]));

    // Both popups have dropped the listeners of the heroes.
    SetHero(kGuanYu, 12);
    EXPECT_EQ(TextOf("lbl_zhandouli2"), "12");
    Tap("btn_jiajineng");
    Tap("btn_queding");
    WaitFor("the pills for a level", [] { return game::HeldCount("exp1") == 10; });
    Settle();
    using Kind = engine::PointerEvent::Kind;
    const engine::Vec2 button = PixelOf(*Find("btn_queding"));
    // Down is posted without Up, so the button counts as held. The tap before left 10 pills, and
    // holding must use up all of them, which a second tap for one level would not show.
    engine::Input::Post(engine::PointerEvent{Kind::Down, button});
    WaitFor("all others to be given at once", [] { return game::HeldCount("exp1") == 0; });
    engine::Input::Post(engine::PointerEvent{Kind::Up, button});
    Settle();
    // Built from the server's view after the last answer. The window and the page beneath it have
    // a gauge each, and both must agree with it.
    const std::string experience = FormatText("{0}/{1}", View(kGuanYu).exp, View(kGuanYu).levelupExp);
    EXPECT_EQ(GaugeText("gag_exp"), experience) << "in the window";
    EXPECT_EQ(TextOf("lbl_hint"), "") << "There is nothing to tap or hold for";
    EXPECT_EQ(GaugeText("gag_exp2"), experience) << "on the page";

    // Read before the form closes, because the label goes with the page.
    const float health = std::stof(ShownHealth());
    Form()->Close();
    StartStage(101);
    WaitForFight();
    const battle::TarvexUnitProperties& fighter = *Unit(kOurs, kGuanYu).prop;
    EXPECT_EQ(fighter.combatValue, View(kGuanYu).compositeCombat);
    // Ties the page to the battle: the health shown, times the battle's rate, must be what the
    // fighter starts with.
    EXPECT_EQ(fighter.HPMax, ToInt(health * data::BattleSetup::Instance().GetBattleHPRate()));
}

TEST_F(HeroDetail, TheEffectOfAnAdvanceEndsWithTheHerosPage) {
    Open(kGuanYu);
    Tap("btn_jinjiezi");
    SendKeys({Key::Space});
    WaitForElement("img_jinjietx_effect");
    Tap("btn_xiayige");
    EXPECT_FALSE(Find("img_jinjietx_effect")) << "It would celebrate the next hero";
    // The next hero's popup must open at once, so cutting the effect short may not leave the page
    // blocked.
    Tap("btn_jinjiezi");
    EXPECT_TRUE(Find("lbl_shensimayi"));
}

TEST_F(HeroDetail, AnAdvanceWithFewerGainsShowsNoneOfTheOneBefore) {
    Open(kGuanYu);
    Tap("btn_jinjiezi");
    // The node is kept and looked at twice, so the second check sees whether the same text box was
    // emptied and not whether a new one was made.
    const auto secondGain = Cast<ui::UITextBoxBase>(Find("tbh_xiaoguo02"))->RichTextLayer();
    EXPECT_GT(secondGain->TextLength(), 0);
    const Ref<protocol::HeroView> view = Hero(kGuanYu)->heroView;
    ++view->qualityLevel;
    // The popup describes the advance after the current one. With the level raised from q to q +
    // 1, that is the row for q + 2, and it is cut down to one gain, so the second box has nothing
    // to show.
    game::AdvanceGains(*Hero(kGuanYu), view->qualityLevel + 1)->PropCount = 1;
    // Raises by hand the event that a change of the hero brings. The level and the row must be in
    // place before, since the popup redraws itself in answer to it.
    data::CurrentRole().OnCurrentHeroChange(view);
    EXPECT_EQ(secondGain->TextLength(), 0);
}

TEST_F(HeroDetail, StaysUsableWhenItsScriptsFail) {
    AllowError("a mistake");
    // One failing function stands in for two: the flying texts of the gains and the details of a
    // piece of equipment. Each is then reached through the page.
    Lua("function BubbleTips.SpecialShowText() error('a mistake') end "
        "require('script.State.StateEquip.EquipInfoUI').Show = BubbleTips.SpecialShowText");
    Grant("s1001", 120);
    Open(kGuanYu);
    Tap("cav_tou");
    EXPECT_TRUE(log.Contains("a mistake"));
    // Emptied so that the wait below can be met only by the second failure and not by the one
    // already logged.
    log.Clear();

    Tap("btn_shengxingzi");
    Tap("btn_quedingshengxing");
    WaitFor("the gains", [&] { return log.Contains("a mistake"); });
    Settle();
    // The cover over the page must be lifted even though the script that shows the gains broke
    // off.
    EXPECT_FALSE(Find("img_zhe"));
}

TEST_F(HeroDetail, TheScriptsDetailsOfAPieceHearTheirKeysThroughTheirModule) {
    // The object that new() returns is an empty table without methods. Keys can therefore arrive
    // only if they are passed to the module's own OnKeyUp, with the object as its first argument.
    // Escape, 27, sets uiOpen to false, by which the details report that they have closed.
    Lua(R"(
        keys = {}
        package.loaded["script.State.StateEquip.EquipInfoUI"] = {
            new = function() return {} end,
            Show = function() return CommonUI.Editor.UI.UERoot() end,
            smooth = function() end,
            OnKeyUp = function(details, key)
                keys[#keys + 1] = key
                details.uiOpen = key ~= 27
            end})");
    Open(kGuanYu);
    Tap("cav_tou");
    SendKeys({Key::Space, Key::Escape});
    // Space is 32 and Escape 27, in the order in which they were sent.
    EXPECT_EQ(Lua("return table.concat(keys, ',')"), "32,27");
    Tap("btn_jinjiezi");
    EXPECT_TRUE(Find("lbl_shensimayi")) << "The page must not stay dark";
}

TEST_F(HeroDetail, StaysUsableOverADefeat) {
    // Which hero the result form leads to is left open, so souls are granted for four of them and
    // the id is read from the form afterwards.
    for (const char* souls : {"s1001", "s1002", "s1003", "s1004"}) Grant(souls, 200);
    StartStage(101);
    WaitForFight();
    Battle().CountDownOver();
    WaitForResultForm();
    Tap("btn_sjjn");
    // The form was opened by the button on the result and not by Open(), so it is fetched from the
    // top of the stack.
    Use(ui::VxUIFormManager::Instance().mHUDStack->back());
    const int id = Form()->hero->heroView->templateId, stars = View(id).star;
    Tap("btn_shengxingzi");
    Tap("btn_quedingshengxing");
    WaitFor("the star", [&] { return View(id).star > stars; });
    WaitForHealthOf(id);
    // The star flies over the result of the battle here, and the cover has to go away there as
    // well.
    WaitFor("the page to answer again", [] { return !Find("img_zhe"); });
}

TEST_F(HeroDetail, BreaksAfterTheLastAdvance) {
    SetHero(kGuanYu, 60);
    Grant("med3", 1000);
    Grant("gold", 1'000'000);
    // Asks for one advance at a time and waits until the level has risen. Without the wait the
    // loop would send more requests on the strength of old data.
    while (game::HasAdvancesLeft(*Hero(kGuanYu))) {
        const int reached = View(kGuanYu).qualityLevel;
        Lua("HeroSession.heroColorUp('" + View(kGuanYu).id + "', function() end)");
        WaitFor("an advance", [&] { return View(kGuanYu).qualityLevel > reached; });
    }
    EXPECT_FALSE(game::CanAdvance(*Hero(kGuanYu)));
    // With no advances left, breaking is the next step, and it fails for want of the elixir that
    // is granted right after.
    EXPECT_EQ(game::BreakObstacle(*Hero(kGuanYu)), "Not enough Breakthrough Elixirs.");
    Grant("tdan", 1);
    Open(kGuanYu);
    // The same button serves for both steps, and its text tells which one is due.
    EXPECT_EQ(Cast<ui::UITextButton>(Find("btn_jinjiezi"))->ButtonText(), "Break");
    Tap("btn_jinjiezi");
    WaitForElement("btn_queding");
    EXPECT_EQ(Cast<ui::UITextButton>(Find("btn_queding"))->ButtonText(), "Break") << "This pays";
    Tap("btn_queding");
    WaitFor("the break", [] { return View(kGuanYu).breakLevel == 1; });
    WaitForHealthOf(kGuanYu);
}

TEST_F(HeroDetail, StrengthensAsFarAsTheGoldGoesAndTakesOff) {
    const auto hero = Hero(kGuanYu);
    const int cap = game::StrengthCap();
    const int64_t cost = game::StrengtheningCost(*hero, cap);
    // Tops the gold up to exactly a quarter of the cost. If the cost is 1000 and 100 are held, 150
    // are granted and 250 are there, which the window shows as "1000/250".
    Grant("gold", static_cast<int>(cost / 4 - game::HeldGold()));
    Open(kGuanYu);
    Tap("btn_yijianqiang");
    Settle();
    EXPECT_EQ(TextOf("lbl_tishi005"), FormatText("{0}/{1}", cost, cost / 4));
    Tap("btn_yjqz");
    Tap("btn_quxiao");
    // A quarter of the gold has to stop short of the cap. The level reached is read from the data
    // and then looked for on the icon.
    const int reached = hero->equips[kHeadSlot]->equipView->level;
    EXPECT_LT(reached, cap);
    EXPECT_THAT(Cast<ui::VxUIIcon88>(Find("cav_tou")->GetChildAt(0))->NumText(), testing::EndsWith(ToText(reached)));

    // The server's arithmetic is its own, and must come to the estimate.
    Grant("gold", static_cast<int>(game::StrengtheningCost(*hero, cap) - game::HeldGold()));
    Settle();
    Tap("btn_yjqz");
    WaitFor("all to be done", [] { return Cast<ui::UITextButton>(Find("btn_yjqz"))->ButtonText() == "All done"; });
    EXPECT_EQ(game::HeldGold(), 0);
    EXPECT_EQ(hero->equips[kWeaponSlot]->equipView->level, cap);
    SendKeys({Key::Escape});
    Settle();

    const Ref<ui::UECanvas> weapon = Cast<ui::VxUIIcon88>(Find("cav_xie")->GetChildAt(0))->ClickableNode();
    // A long touch on a worn piece asks whether to take it off. The handler is called directly,
    // without holding a pointer down.
    weapon->OnLongTouch(weapon);
    Tap("btn_queding");
    WaitForElement("cav_xiezic");
    EXPECT_EQ(hero->equips[kWeaponSlot], nullptr);
}

TEST_F(HeroDetail, ShowsAfterAReconnectionWhatAStrengtheningWithoutAnAnswerHasDone) {
    // Looks the icon up at each call, since the page may have put another one there after a
    // reconnection.
    const auto icon = [] { return Cast<ui::VxUIIcon88>(Find("cav_tou")->GetChildAt(0)); };
    const auto strengthenAndReconnect = [this] {
        // The request goes out past the page and the callback drops the answer. The page can learn
        // of the new level only from the data that the reconnection brings.
        rpc::EquipSession::levelup(Hero(kGuanYu)->equips[kHeadSlot]->equipView->id, [](const auto&) {});
        Rest();
        Reconnect();
    };
    Open(kGuanYu);
    TapAt(PixelOf(*icon()->ClickableNode()));
    Tap("btn_strengthen");
    Settle();
    strengthenAndReconnect();
    EXPECT_FALSE(Find("btn_strengthen")) << "the card of a piece as it was";

    Tap("btn_yijianqiang");
    Settle();
    const std::string before = icon()->NumText();
    strengthenAndReconnect();
    EXPECT_NE(icon()->NumText(), before);
}

TEST_F(HeroDetail, TheWindowWithThePillsShowsAfterAReconnectionWhatWasEatenWithoutAnAnswer) {
    Open(kGuanYu);
    Tap("btn_jiajineng");
    Settle();
    const std::string before = GaugeText("gag_exp");
    const auto pill = data::CurrentItems().GetItemByTemplateId("exp1");
    rpc::ItemSession::useItem(pill->itemView->id, 1, View(kGuanYu).id, [](const auto&...) {});
    Rest();
    // The pill has been eaten by now, but the window was not told. This makes sure that the change
    // below comes from the reconnection.
    EXPECT_EQ(GaugeText("gag_exp"), before);
    Reconnect();
    EXPECT_NE(GaugeText("gag_exp"), before);
}

TEST_F(HeroDetail, ShowsWhatWasAskedForInAWindowThatClosedBeforeTheAnswer) {
    // Calls the handler and returns at once, without running frames as Tap does. This leaves time
    // to close the window before the answer comes.
    const auto press = [](const char* name) {
        const auto button = Find(name);
        button->OnTouchClick(button);
    };
    Open(kGuanYu);
    TapAt(PixelOf(*Cast<ui::VxUIIcon88>(Find("cav_tou")->GetChildAt(0))->ClickableNode()));
    Tap("btn_strengthen");
    Settle();
    const auto piece = Hero(kGuanYu)->equips[kHeadSlot];
    const int level = piece->equipView->level;
    press("btn_qianghua");
    // The button lies somewhere inside the panel to be closed, so the loop climbs from parent to
    // parent until it meets a SlidingPanel. It relies on there being one.
    Ref<ui::DisplayNode> panel = Find("btn_qianghua");
    while (!As<ui::SlidingPanel>(panel)) panel = panel->Parent();
    As<ui::SlidingPanel>(panel)->Close(false);
    WaitFor("the answer", [&] { return piece->equipView->level > level; });
    Rest();
    // The window that asked is gone, so the card beneath it has to take up the answer.
    EXPECT_EQ(TextOf("lbl_level"), ToText(level + 1)) << "on the card";
    SendKeys({Key::Escape});
    Settle();

    Tap("btn_jinjiezi");
    Tap("btn_dengji");
    Settle();
    press("btn_queding");
    SendKeys({Key::Escape});
    // Read after the press, yet it must still be the old level. If the answer had come by now, the
    // wait below could not be met.
    const int before = View(kGuanYu).level;
    WaitFor("the pills", [&] { return View(kGuanYu).level > before; });
    Rest();
    EXPECT_THAT(Texts(Find("cav_touxiang1")), testing::HasSubstr(FormatText("lv.{0}", View(kGuanYu).level)))
        << "in the popup that advances him";
}

TEST_F(HeroDetail, ReopensWhatThePlayerLeftToFetchSomething) {
    auto& errand = game::HeroSoulAcquireContext::Instance();
    // A reference to the shared index of the slot last clicked. Assigning to it decides for which
    // slot the list of equipment is opened again.
    int& slot = data::CurrentEquips().equipClickIndex;
    // Sets a marker as an errand would and opens the hero's page. The page must bring back the
    // window that belongs to the marker, and closing the page must clear the marker and let the
    // form die.
    const auto comeBack = [&](bool& marker, const char* reopened) {
        marker = true;
        Use(game::OpenSingleHeroDetail(Hero(kGuanYu), false));
        EXPECT_TRUE(Find(reopened)) << reopened;
        Form()->Close();
        Rest();
        EXPECT_FALSE(marker) << reopened;
        EXPECT_FALSE(Find(reopened)) << reopened;
        EXPECT_FALSE(Form()) << reopened;
    };
    slot = kShoeSlot;
    comeBack(errand.uiFromRelationEquip, "tbn_weizhuang");
    slot = kWeaponSlot;
    comeBack(errand.uiFromGenghuanRelationEquip, "btn_remove");
    comeBack(game::HeroInfoContext::Instance().uiFromTupoDanAcquire, "lbl_shensimayi");

    // While the player only looks at another hero, it goes on waiting.
    errand.uiFromRelationEquip = true;
    // A page that is opened only for a look neither opens the waiting window nor uses up its
    // marker, even when it closes.
    const auto look = [&](const Ref<ui::VxUIFormBase>& page) {
        Use(page);
        EXPECT_FALSE(Find("tbn_weizhuang"));
        Form()->Close();
        EXPECT_TRUE(errand.uiFromRelationEquip);
    };
    look(game::OpenSingleHeroDetail(Hero(kZhangFei), /*isAtlas=*/true));
    look(game::OpenHeroDetailOverResult(Hero(kZhangFei), game::HeroPage::Skills, nullptr));

    // In the city the player gives it up, also from there.
    Use(game::OpenSingleHeroDetail(Hero(kZhangFei), /*isAtlas=*/true));
    // The city is announced while the atlas page is still open, so giving up the errand cannot
    // depend on the page that had set it.
    game::NavigationEvents::Instance().ReturningToCity();
    Form()->Close();
    EXPECT_FALSE(errand.uiFromRelationEquip);

    // The ways to get souls belong to the hero for whom they are.
    errand.uiFromHeroSoulAcquire = true;
    Use(game::OpenSingleHeroDetail(Hero(kZhangFei), false));
    EXPECT_FALSE(Find("scl_tujing"));
}

TEST_F(HeroDetail, PagesAndMovesByKeys) {
    // A card's model may arrive when the next hero is shown already.
    AllowError("camera is null");
    Open(kGuanYu);
    EXPECT_FALSE(Find("btn_shangyige"));
    // Brings the focus to the arrow for the next hero. It stays there, so one Space for each hero
    // is enough in the loop.
    SendKeys({Key::Right, Key::Right, Key::Right, Key::Right, Key::Up});
    for (size_t i = 1; i < Form()->heroList.size(); ++i) {
        // Changes Guan Yu, the first in the list. At i = 1 he is still on the page, at level 11.
        // From i = 2 on he is not, and his new level must not get into the labels of the hero
        // shown.
        SetHero(kGuanYu, 10 + static_cast<int>(i));
        SendKeys({Key::Space});
        RunFrames();
        const auto hero = Form()->heroList[i];
        EXPECT_EQ(TextOf("lbl_wujiangshuxing_ming"), hero->heroView->name);
        EXPECT_EQ(TextOf("lbl_zhandouli2"), ToText(hero->heroView->level));
        EXPECT_EQ(ShownHealth(), ToText(game::MainProperties(*hero)[0]));
        EXPECT_THAT(TextOf("lbl_sgyf"), testing::EndsWith(FormatText("/{0})", Count(game::RelationsOf(*hero)))));
    }
    EXPECT_FALSE(Find("btn_xiayige"));
    // The last hero has no arrow onward. The focus may not stay on a button that has gone, so it
    // passes to the arrow back.
    EXPECT_EQ(Page()->Focus().Current(), "btn_shangyige");

    SendKeys({Key::Left, Key::Down});
    EXPECT_EQ(CurrentTab(), HeroInfoUI::TAB_SKILL);
    Tap("tbn_shuxing");
    EXPECT_EQ(Page()->hero, Hero(kZhugeLiang));
    const engine::Vec2 relations = PixelOf(*Find("scl_yuanfen"));
    // A finger that moves by 30 pixels is scrolling the relations. Only a tap in place may lead to
    // their tab.
    Drag(relations, relations + engine::Vec2(30, 0));
    EXPECT_EQ(CurrentTab(), HeroInfoUI::TAB_HEROVALUE);
    Tap("scl_yuanfen");
    EXPECT_EQ(CurrentTab(), HeroInfoUI::TAB_DESTINY_MAIN);
    // This tab is entered from the attributes, so the button back returns to them instead of
    // closing the form.
    Form()->ShowTab(HeroInfoUI::TAB_DESTINY);
    Tap("btn_fanhui");
    EXPECT_EQ(CurrentTab(), HeroInfoUI::TAB_HEROVALUE);
    SendKeys({Key::Escape});
    Settle();
    EXPECT_FALSE(Form()) << "nothing may keep the closed form alive";
}

TEST_F(HeroDetail, TheAtlasScreenHasNothingToPress) {
    // The screen takes its arguments from NavToArgs: the hero, and whether he is shown as an entry
    // of the atlas.
    Lua(R"(local role = GameDataManager.Instance.roleData
           role.extendData.NavToArgs = {role:GetHeroByTemplateId(1001), true}
           ScreenViewMgr.Instance:NavTo('StateHeroInfo'))");
    WaitForScreen("StateHeroInfo");
    for (const char* button :
         {"btn_jiajineng", "btn_jinjiezi", "btn_yijianqiang", "btn_shengxingzi", "btn_jiaxing", "btn_equip_tou"}) {
        // The buttons are there but disabled, hence the question whether they are enabled and not
        // whether they can be found.
        EXPECT_FALSE(Find(button)->Enable()) << button;
    }
    Tap("btn_fanhui");
    WaitForScreen("StateMainMenu");
    // The flag belongs to the role and not to the form, so it has to be taken back on leaving or
    // later pages would be locked too.
    EXPECT_FALSE(data::CurrentRole().isAtlas);
}

TEST_F(HeroDetail, ItsScreenIsLeftOnceWhoeverClosesTheForm) {
    // Puts a known screen beneath. One step back from the hero must arrive here, and a second step
    // would go past it.
    Lua("ScreenViewMgr.Instance:NavTo('StateBag')");
    WaitForScreen("StateBag");
    const auto enter = [&] {
        Lua(R"(local role = GameDataManager.Instance.roleData
               role.extendData.NavToArgs = {role:GetHeroByTemplateId(1003), false}
               ScreenViewMgr.Instance:NavTo('StateHeroInfo'))");
        WaitForScreen("StateHeroInfo");
        Rest();
    };
    enter();
    Open(kZhangFei);
    Tap("btn_fanhui");
    Rest();
    // Two forms are open on one screen. Closing the upper one must not leave the screen, since the
    // lower one still needs it.
    EXPECT_EQ(game::ScreenViewMgr::Instance().currentState(), "StateHeroInfo") << "The first form is still there";
    Tap("btn_fanhui");
    WaitForScreen("StateBag");

    // Ways to leave, each with the screen it must lead to: back by navigation, by closing the form
    // from a script or by its button, and onward to two other screens.
    const std::pair<std::function<void()>, const char*> ways[] = {
        {[] { Lua("ScreenViewMgr.Instance:NavBack()"); }, "StateBag"},
        {[] { Lua("local pages = VxUIFormManager.Instance.mHUDStack pages[#pages - 1]:Close()"); }, "StateBag"},
        {[&] { Tap("btn_fanhui"); }, "StateBag"},
        {[] { Lua("ScreenViewMgr.Instance:NavTo('StateEquip')"); }, "StateEquip"},
        {[&] {
             Tap("btn_jiaxing");
             Rest();
             const auto way = Cast<ui::UIScrollPan>(Find("scl_tujing"))->GetGridAt(0, 0);
             TapAt(PixelOf(*Cast<ui::UICompment>(way)->GetUI("btn_qianwang")));
         },
         "StatePvE"},
    };
    for (const auto& [leave, arrival] : ways) {
        SCOPED_TRACE(arrival);
        enter();
        leave();
        // Gives a second, unwanted step back time to happen before the screen is checked.
        RunFrames(3);
        WaitForScreen(arrival);
        // Both sides are const char*, so one is wrapped to compare the characters and not the
        // addresses. The ways back to the bag end here, while the others must also find the way
        // back to the hero.
        if (arrival == std::string_view("StateBag")) continue;
        Rest();
        Lua("ScreenViewMgr.Instance:NavBack()");
        WaitForScreen("StateHeroInfo");
        EXPECT_TRUE(Find("btn_jiaxing"));
    }
}

TEST_F(HeroDetail, ScriptsOpenItAndAddTheirOwnPages) {
    // The results are joined in one line: an unshown form has no container, the 7 written to
    // previousPropValues reads back, and the methods and static values of the page follow. The
    // list is filled by the script with just two heroes, and told records the calls that reach its
    // own page.
    EXPECT_EQ(Lua(R"(
        told = {}
        local function note(text) told[#told + 1] = text end
        function GetGuildOpenLevel() return "1" end
        package.loaded["script.State.StateHero.TabPractice"] = {Show = function(_, _, hero)
            note(hero.heroView.name)
            return {Hide = function() note("hide") end}
        end}
        local heroes = GameDataManager.Instance.roleData.heroList
        local unshown = HeroInfoUI()
        form = HeroInfoUI(heroes[0], HeroInfoUI.BaseClose(function() note("closed") end), false)
        form.heroList:Add(heroes[0])
        form.heroList:Add(heroes[1])
        form:Show(heroes[0], HeroInfoUI.TAB_HEROVALUE, function() note("back") end)
        local page = form.mTabContainer:GetChildAt(0)
        page.previousPropValues[2] = 7
        return table.concat({tostring(unshown.mTabContainer), page.previousPropValues[2],
            tostring(page:canJinjie()), tostring(page:canShengxing()), page:canBreak(),
            TabUIHeroValue.numJunling, page.equipTouchList[1], TabUIHeroValue.GetColorStrByLevel(5)}, " "))"),
              "nil 7 true false 0 25 2 FFFFFFFF");
    Tap("tbn_xiulian");
    Tap("img_xiayige1");
    // The list holds two heroes, so after one step there is no next one.
    EXPECT_FALSE(Find("img_xiayige1"));
    Tap("btn_fanhui");
    // The scripted page shows Guan Yu, is hidden, shows Zhang Fei, and then the button back calls
    // "back", hides the page and reports "closed". The tab, 9, can still be read after the form
    // has closed.
    EXPECT_EQ(Lua("return HeroInfoUI.mCurrTab .. ':' .. table.concat(told, ',')"),
              "9:Guan Yu,hide,Zhang Fei,back,hide,closed");
}

TEST_F(HeroDetail, ScriptsReplaceItsParts) {
    // Scripts may assign to elements of the page's arrays, to its buttons and to the container of
    // the form. With the container exchanged, the next tab has to be built in the new place.
    EXPECT_EQ(Lua(R"(
        local form = HeroInfoUI(GameDataManager.Instance.roleData.heroList[0], HeroInfoUI.TAB_HEROVALUE)
        form:Show()
        local page, place = form.mTabContainer:GetChildAt(0), CommonUI.Editor.UI.UECanvas()
        page.equipIcons[0], page.equips[0], page.equipTouchList[1] = page.equipIcons[1], page.equips[1], 5
        page.btn_jinjiezi = page.btn_shengxingzi
        form.mTabContainer = place
        form:ShowTab(HeroInfoUI.TAB_SKILL)
        HeroSoulAcquire.junlinItemName = "med4"
        return table.concat({tostring(page.equips[0] == page.equips[1]), page.equipTouchList[1],
            tostring(place:GetChildAt(0) ~= nil), HeroSoulAcquire.junlinItemName}, " "))"),
              "true 5 true med4");
}

TEST_F(HeroDetail, AScriptRunsTheFlightOfTheStars) {
    Open(kGuanYu);
    // The callback comes when StarImgFly has run to its end, not when it starts. This is why
    // areFlying is still nil right after the call.
    Lua(R"(local pages = VxUIFormManager.Instance.mHUDStack
           local page = pages[#pages - 1].mTabContainer:GetChildAt(0)
           LuaSupport.RunCoroutine(page:StarImgFly(), function() areFlying = true end))");
    EXPECT_EQ(Lua("return areFlying"), "");
    WaitFor("the stars to fly", [] { return Lua("return areFlying") == "True"; });
    // At the end of the coroutine the stars have done their flight but the gains have not, so the
    // cover is still there and goes away by itself later.
    EXPECT_TRUE(Find("img_zhe"));
    WaitFor("the gains to have flown", [] { return !Find("img_zhe"); });
}

TEST_F(HeroDetail, RulesOfThePage) {
    // Attributes: by rank, without the unranked and the empty minor ones, and the growth rates last.
    protocol::HeroView view;
    const auto property = [](const char* code, int value, float grow) {
        return MakeRef<protocol::GrowableProperty>(code, value, grow);
    };
    view.properties = {property("defPoro%", 6600, 1.5f), property("crit%", 6600, 0), nullptr,
                       property("hp_rec", 9, 0),         property("crit", 0, 0),     property("hp", 0, 0)};
    view.hpGrow = 4.5f;
    std::vector<std::string> rows;
    // The "?" is added here to mark the rows that are over their limit.
    for (const auto& row : game::AttributeList::RowsOf(view)) rows.push_back(row.value + (row.overLimit ? "?" : ""));
    // The null entry, hp_rec and the crit of 0 give no row, while an hp of 0 is kept and comes
    // first. The last three are the growth rates, with the 4.5 set above and two at 0.
    EXPECT_THAT(rows, ElementsAre("0", "66%", "66.01%?", "4.5", "0", "0"));

    // A suit's members are whole ids.
    const auto hero = Hero(kGuanYu);
    const auto suit = MakeRef<data::EquipsSuiteConfig>();
    data::GameConfigManager::Instance().equipConfig->suiteConfig = {suit};
    suit->EquipId_p1 = "tiger_helm";
    // Begins with the id of the sword the hero wears but is longer. A comparison by a part of the
    // text would wrongly take the suit for complete.
    suit->EquipId_p2 = "iron_sword10";
    EXPECT_FALSE(game::CompletesSuit(*hero, *hero->equips[kHeadSlot]));
    suit->EquipId_p2 = "iron_sword";
    EXPECT_TRUE(game::CompletesSuit(*hero, *hero->equips[kHeadSlot]));

    // A raised relation is active through the row of its level, and through no other.
    const auto isSwordActive = [&](int raisedBy, int activeId) {
        hero->heroView->levelupRelations = {MakeRef<protocol::IntIntPair>(201, raisedBy)};
        hero->heroView->activeRelations = {MakeRef<protocol::IntIntPair>(activeId, kZhangFei)};
        return std::ranges::any_of(game::RelationSummary::EntriesOf(*hero), &game::RelationSummary::Entry::active);
    };
    EXPECT_TRUE(isSwordActive(1, 202));
    EXPECT_FALSE(isSwordActive(0, 202));
    EXPECT_FALSE(isSwordActive(2, 202));
}

}  // namespace
}  // namespace tarvex::test
