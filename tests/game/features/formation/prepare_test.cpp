/*
 * Plays the road from the preparation screen into battle and back: choosing an army, giving it
 * skills, arranging it, marching, and the hints shown on the way. The fixture enters the game, and
 * a test then sets its progress with WinStages before it opens the screen. BattlePrepareDelegate,
 * a singleton, carries the chosen army and the handlers between screens, so what one step leaves
 * there reaches the next. Screens change over several frames, which is why taps are followed by a
 * wait before anything is read.
 */
#include "game/data/campaign/pve_data.h"
#include "game/data/formation/master_skill_config.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/texts.h"
#include "game/features/formation/army.h"
#include "game/features/formation/prepare/battle_prepare_delegate.h"
#include "game/features/formation/prepare/prepare_guide.h"
#include "game/features/formation/prepare/pve_battle_prepare_ui.h"
#include "game/session/game_session.h"
#include "game/session/services/formation_session.h"
#include "support/client/army_test.h"
#include "support/client/shown_texts.h"
#include "ui/render/tutorial/tutorial_system.h"
#include "zone/rules/unit/tarvex_player_unit.h"
#include "zone/sim/unit/buff_state.h"

namespace tarvex::game {
namespace {

using testing::HasSubstr;
using testing::Not;

constexpr int kZhugeLiang = 1005;
// The buffs by which a cast is recognised: War Drums leaves kMight on our units, Fire Attack
// kBurning on the enemy.
constexpr int kMight = 302, kBurning = 310;
constexpr ui::Point2D kSkillIcon{52, 36};

class Prepare : public test::ArmyTest {
protected:
    void SetUp() override { EnterGame(); }

    // Joins the texts of stem1 to stemN with a semicolon after each, so an empty slot stays
    // visible: ";;Zhuge Liang;" means that the third is the first one filled.
    static std::string Names(const char* stem, int count) {
        std::string names;
        for (int i = 1; i <= count; ++i) names += TextOf(stem + ToText(i)) + ";";
        return names;
    }

    // The sender must be the player unit, so the same buff from another kind of unit does not
    // count. Units without the buff are passed over.
    static bool LordHasGiven(int force, int buffID) {
        return std::ranges::any_of(Battle().GetForceUnit(force), [&](const auto& unit) {
            const auto buff = unit->XUnit->GetBuffByID(buffID);
            return buff && dynamic_cast<battle::TarvexPlayerUnit*>(buff->Sender());
        });
    }
    static bool IsCoolingDown(const std::string& button) {
        return Cast<ui::UICompment>(Find(button))->GetUI("lbl_lord_wait")->Visible();
    }

    /// War Drums at once, and Fire Attack, which is not ready at first, as the last enemy falls: it meets the next
    /// wave.
    void CastLordSkills() {
        WaitForElement("lord_skill_1");
        EXPECT_FALSE(Find("lord_skill_3"));
        // This tap comes too early and must do nothing. The wait for the drums gives a wrongly
        // accepted fire time to show before the check for kBurning.
        TapIn("lord_skill_2", kSkillIcon);
        TapIn("lord_skill_1", kSkillIcon);
        WaitFor("the drums", [] { return LordHasGiven(kOurs, kMight); });
        EXPECT_TRUE(IsCoolingDown("lord_skill_1"));
        EXPECT_FALSE(LordHasGiven(kEnemy, kBurning));
        Shot("lord-skills");

        // Refills the enemy on every check, since otherwise the wave could fall before the
        // cooldown is over.
        WaitFor("the fire to be ready", [] {
            for (const auto& unit : Battle().GetForceUnit(kEnemy)) unit->XUnit->SetCurrentHP(unit->XUnit->MaxHP());
            return !IsCoolingDown("lord_skill_2");
        });
        KillAll(kEnemy);
        TapIn("lord_skill_2", kSkillIcon);
        // Fights on until the second wave, index 1, has begun and the skill buttons are back.
        FightByTaps([] { return Battle().StageIndex() == 1 && Find("lord_skill_2"); });
        WaitFor("the fire", [] { return LordHasGiven(kEnemy, kBurning); });
    }
};

TEST_F(Prepare, AnArmyGetsASkillAndCastsItInBattle) {
    PlaceHero(kZhugeLiang, 10);
    // With 102 won, the march goes to 103, which LastStageID confirms once the fight has begun.
    WinStages(102);
    OpenPrepare();
    EXPECT_EQ(Names("lbl_name", 8), ";;Zhuge Liang;;Huang Zhong;Hua Tuo;Guan Yu;Zhang Fei;");
    EXPECT_EQ(TextOf("lbl_zhenfadangqian"), "Field 4/5");
    Tap("tbn_budui2");
    EXPECT_EQ(Names("lbl_name", 8), ";;;;;;;;");
    // An empty army may not march: a message appears and the screen stays, so the first army can
    // be chosen next.
    Tap("btn_zhandou");
    EXPECT_EQ(TextOf("lbl_tishiwenzi"), Msg(FORMATION, "f_tip_1"));

    Tap("tbn_budui1");
    // Opens the third skill slot. The first choice is refused and leaves the slots as they were;
    // the second puts Fire Attack there.
    Tap("cav_zgjkuang03");
    TapSkill(2);
    Rest();
    EXPECT_EQ(TextOf("lbl_xingshu") + " " + TextOf("lbl_cd002"), "15 20");
    EXPECT_EQ(Names("lbl_jinengname0", 4), "War Drums;Choose;Choose;Choose;") << "that one needs more stars";
    TapSkill(1);
    Rest();
    EXPECT_EQ(Names("lbl_jinengname0", 4), "War Drums;Choose;Fire Attack;Choose;");
    Tap("btn_guanbi");

    // The errand outlasts a visit to the formation window.
    Tap("btn_budui");
    AwaitEdit();
    Tap("btn_fanhui");
    Tap("btn_zhandou");
    WaitForScreen("StateBattleTroops");
    WaitForFight();
    EXPECT_EQ(data::CurrentCampaign().LastStageID, 103);
    CastLordSkills();
    battle::BattleMgr::Instance().BattleExit();
    ScreenViewMgr::Instance().NavBack();
    WaitForScreen("StateBattlePrepare");
    EXPECT_FALSE(Find("lord_skill_1"));
    Tap("btn_fanhui");
    WaitForScreen("StateMainMenu");
    // Going back to the city must drop the handler, or the finished errand would still be waiting
    // at the next confirmation.
    EXPECT_FALSE(BattlePrepareDelegate::Instance().OnConfirmLua);
}

TEST_F(Prepare, ArrangesTheArmyThatItShows) {
    const Places first = Stored();
    OpenPrepare();
    Tap("tbn_budui2");
    Tap("btn_budui");
    AwaitEdit();
    // A short visit to another page, left after two frames, must lead back to the second army,
    // which is still empty.
    Tap("btn_zhenfa");
    RunFrames(2);
    Tap("btn_fanhui");
    AwaitEdit();
    EXPECT_EQ(Standing(), Places());
    DeployFirstHero(4);
    EXPECT_EQ(Standing(), Stored());
    EXPECT_EQ(Find("cav_shangpin")->NumChildren(), 0) << "the others stand in the first army";
    // Reconnects and waits until the formation data is a new object. Holding the former one keeps
    // its address from being used again.
    const auto reconnect = [&] {
        const auto former = data::GameDataManager::Instance().formationData;
        rpc::GameSession::Instance().reconnector.reconnect();
        WaitFor("the armies", [&] { return data::GameDataManager::Instance().formationData != former; });
    };
    reconnect();
    AwaitEdit();
    EXPECT_EQ(Count(Standing()), 1) << "a reconnection leaves the window at its army";
    // Reloads while the shop covers the formation window, which must still show its one hero when
    // it is uncovered.
    ScreenViewMgr::Instance().NavTo("StateShopView");
    WaitForScreen("StateShopView");
    reconnect();
    ScreenViewMgr::Instance().NavBack();
    AwaitEdit();
    EXPECT_EQ(Count(Standing()), 1) << "also beneath another screen";
    Tap("btn_fanhui");
    WaitForScreen("StateBattlePrepare");
    Settle();
    EXPECT_EQ(TextOf("lbl_zhenfadangqian"), "Field 1/5");

    Tap("btn_budui");
    AwaitEdit();
    // Sends a placement and leaves without waiting for the answer. It must still reach the second
    // army, index 1, at position 8, without disturbing the first army now on show.
    Scene().currentSelect = 9;
    EXPECT_TRUE(Scene().ArrageTargetHero(data::CurrentRole().GetHeroByTemplateId(kZhugeLiang)));
    ScreenViewMgr::Instance().NavTo("StateMainMenu");
    WaitForScreen("StateMainMenu");
    OpenArmy();
    EXPECT_EQ(Standing(), first) << "from the city, the first army is arranged";
    EXPECT_TRUE(data::CurrentFormations().GetFormationByIndex(1)->GetFormationPos(8)) << "the answer came late";
}

TEST_F(Prepare, AMarchGoesOnToTheHardStagesAndComesBackToItsArmy) {
    SetLevel(12);
    // Closes the notice of the new level, which would otherwise lie over the screens to come.
    Tap("btn_queding");
    WinStages(203);
    // Puts one hero into the second army, since an empty one could not march. His "Field 1/5"
    // later tells that army from the first.
    rpc::FormationSession::UpdateHeroPos("f1", data::Constants::HeroPositionType(4), "h1005", [](auto&&...) {}, {});
    Rest();
    OpenPrepare();
    Tap("tbn_budui2");
    Tap("btn_zhandou");
    WaitForScreen("StateBattleTroops");
    // 203 is followed by 301, so the march passes from one group of stages to the next.
    EXPECT_EQ(data::CurrentCampaign().LastStageID, 301);
    WaitForFight();
    battle::BattleMgr::Instance().BattleExit();
    ScreenViewMgr::Instance().NavBack();
    WaitForScreen("StateBattlePrepare");
    EXPECT_EQ(TextOf("lbl_zhenfadangqian"), "Field 1/5");
}

TEST_F(Prepare, AWonMarchLeadsOnAndANewLevelWaitsForThat) {
    WinStages(0);
    OpenPrepare();
    Tap("btn_zhandou");
    WaitForScreen("StateBattleTroops");
    WaitForFight();
    // The condition is used for its side effect: it fells the enemy at each check during the fight
    // and never asks to stop, so the battle runs to its own end.
    FightByTaps([] {
        if (IsFighting()) KillAll(kEnemy);
        return false;
    });
    // The level rises before the result form is up, so its notice has to be held back rather than
    // shown at once.
    SetLevel(12);
    WaitForResultForm();
    Settle();
    EXPECT_THAT(test::Texts(), Not(HasSubstr("Level"))) << "it would cover the result";

    PressKey(engine::Key::Escape);
    WaitForScreen("StatePvE");
    Settle();
    const Ref<ui::UICompment> markers = Find("cav_flag");
    EXPECT_TRUE(markers->FindChildByName("imgFlag"));
    EXPECT_FALSE(markers->FindChildByName("ring")) << "that marks what the player was sent to";
    // The map has two messages of its own. The level must be absent before each is dismissed and
    // appear only after both.
    for (const char* read : {"btn_skip", "btn_queding"}) {
        EXPECT_THAT(test::Texts(), Not(HasSubstr("Level"))) << "it would cover what the map has to say";
        Tap(read);
        Settle();
    }
    EXPECT_THAT(test::Texts(), HasSubstr("Level 12"));
}

TEST_F(Prepare, AChooserHandsItsArmyToBothKindsOfHandler) {
    BattlePrepareDelegate& errand = BattlePrepareDelegate::Instance();
    errand.Clear();
    // Clearing twice checks that an errand which is already empty can be cleared again.
    errand.Clear();
    // One handler in C++ and one in Lua, both of which the single confirmation below must call
    // with the same army.
    errand.OnConfirm = [&](const auto& army) { errand.RecordLastFormation("defence", army); };
    Lua("BattlePrepareDelegate.Instance:AddLuaEvent(function(army) chosen = army.index end)");
    errand.CurrSelectedFormation = data::CurrentFormations().GetFormationByIndex(2);
    data::CurrentFormations().UpdateHeroPos(errand.CurrSelectedFormation,
                                            data::CurrentRole().heroList.back()->heroView->id, 4);
    // Removing the second army leaves the one with index 2 in second position. The Lua handler
    // must still get 2, so the index has to come from the army and not from its position in the
    // list.
    data::CurrentFormations().FormationList.Remove(1);
    const auto form = MakeRef<PvEBattlePrepareUI>(PvEBattlePrepareUI::FROM_TYPE_DEF);
    form->Show();
    EXPECT_FALSE(Find("tbn_budui2") || Find("btn_zhandou"));
    Tap("btn_queding");
    EXPECT_EQ(Lua("return chosen").As<int>(), 2);
    EXPECT_EQ(errand.GetLastSelectedFormation("defence"), errand.CurrSelectedFormation);
    // A key under which nothing was recorded falls back to the army being edited.
    EXPECT_EQ(errand.GetLastSelectedFormation("never stored"), EditedArmy());
    // Escape closes the form and also clears the handler, so nothing is left for a later errand.
    form->OnKeyUp(engine::Key::Escape);
    EXPECT_FALSE(form->IsOpen() || errand.OnConfirm);
}

TEST_F(Prepare, ALordWhoHasDeployedNobodyIsLedToTheArmyAndNeedsNoHintForIt) {
    AllowError("no function pve_guide_choose_team_tip");
    Lua("GuideConstants.GUIDE_INDEX_CHOOSE_TEAM = 50");
    WinStages(103);
    data::CurrentCampaign().LastStageID = 201;
    // Lua evaluates the right side first, so Hint receives the function before its field becomes
    // nil. The screen then opens without it, logs the error allowed above, and must still let the
    // player leave.
    Lua("Hint, GuideUtil.pve_guide_choose_team_tip = GuideUtil.pve_guide_choose_team_tip, nil");
    OpenPrepare();
    Tap("btn_fanhui");
    WaitForScreen("StateMainMenu");

    // With the function restored, the same screen shows the hint, and following it to the army
    // takes it away.
    Lua("GuideUtil.pve_guide_choose_team_tip = Hint");
    OpenPrepare();
    Settle();
    Shot("hint");
    EXPECT_TRUE(ui::UETutoialSystem::GetInstance().IsOnScreen());
    Tap("btn_budui");
    AwaitEdit();
    EXPECT_FALSE(ui::UETutoialSystem::GetInstance().IsOnScreen());
}

TEST_F(Prepare, AHerosBriefHasLinks) {
    Lua(R"(local row = GameDataManager.Instance.roleData.heroList[0].heroConfig
           brief = BattlePrepareHeroBriefUI(row, 30)
           brief:Show())");
    Settle();
    EXPECT_EQ(TextOf("lbl_wujiangming"), "Guan Yu（Lv.1）");
    // Two points in the same text: the first hits plain words and must change nothing, the second
    // hits the link, which closes the brief and leaves its target in NavToArgs.
    TapIn("tbh_tishiwenzi", {130, 12});
    EXPECT_TRUE(Find("tbh_tishiwenzi")) << "that is no link";
    TapIn("tbh_tishiwenzi", {240, 39});
    Settle();
    EXPECT_FALSE(Find("tbh_tishiwenzi"));
    const auto args = data::CurrentRole().ExtendData()->Get("NavToArgs").As<Array<Value>>();
    ASSERT_EQ(args.size(), 2u);
    EXPECT_EQ(args[0].As<Ref<data::HeroData>>()->heroView->level, 1);

    // "Ask " and "him" make 7 characters, and the click region carries the link "ask", hence
    // "ask7". Filling the label with nothing must also drop the region, hence "nil".
    EXPECT_EQ(Lua(R"(local label, first, second = ChatRichTextLabel(), RichTextLabelData(), RichTextLabelData()
                     first.text, second.text = "Ask ", "him"
                     first.attribute.link = "ask"
                     label:InitData({first, second})
                     local region = label:GetClickInfo().mRegion
                     local seen = region.Attribute.link .. label.RichTextLayer.TextLength
                     label:InitData({})
                     return seen .. tostring(label:GetClickInfo().mRegion))")
                  .ToString(),
              "ask7nil");
}

TEST_F(Prepare, TheTutorialGetsTheFirstHintThatIsDue) {
    // Replaces GuideUtil: need_guide answers from the table due, and any other function only notes
    // its own name in shown. The constants get numbers built from the key's length, last character
    // and first character after the prefix, so PVE_1 becomes 17000 + 343 + 80 = 17423 and PVE_2
    // 17430. makeDue empties both variables first, so no case inherits a hint from the one before.
    Lua(R"(local hint = function(_, name) return function() shown = name end end
           GuideUtil = setmetatable({need_guide = function(step) return due[step] == true end}, {__index = hint})
           for key in pairs(GuideConstants) do
               if key:find("^GUIDE_INDEX_") then GuideConstants[key] = #key * 1000 + key:byte(-1) * 7 + key:byte(13) end
           end
           function makeDue(steps)
               due, shown = {}, ""
               for step in steps:gmatch("%S+") do due[GuideConstants["GUIDE_INDEX_" .. step]] = true end
           end)");
    WinStages(403);
    // The order of names within due does not matter, as makeDue turns them into a set. The last
    // stage decides as well: CHOOSE_SKILL_1 gives a hint at 101 and none at 0.
    const struct {
        std::string due;
        int lastStage;
        const char* hint;
    } cases[] = {
        {"", 101, ""},
        {"PVE_1 PVE_2", 101, "pve_guide_choose_fight"},
        {"PVE_4 CHOOSE_TEAM", 201, "pve_guide_choose_team_tip"},
        {"PVE_3 EQUIP_STRENGTH", 101, "pve_guide_choose_team"},
        {"PILLAGE", -1, "pve_guide_choose_fight"},
        {"CHOOSE_SKILL HERO_UP", 101, "pve_guide_choose_skill"},
        {"CHOOSE_TEAM HERO_UP", 101, "pve_guide_choose_team"},
        {"CHOOSE_TEAM CHOOSE_SKILL_1", 101, ""},
        {"PVE_5 FORMATION", 401, "pve_guide_choose_team"},
        {"CHOOSE_SKILL_1", 101, "open_new_skill_1"},
        {"CHOOSE_SKILL_1", 0, ""},
        {"CHOOSE_SKILL_2", 101, ""},
    };
    // A reference to the manager's own pointer, so that the exchange below really takes the
    // campaign away from the game.
    Ref<data::PvEData>& campaign = data::GameDataManager::Instance().pveData;
    const auto hintFor = [](const std::string& due) {
        Lua("makeDue('" + due + "')");
        PrepareGuide({}, EditedArmy()).OnOpened();
        return Lua("return shown").ToString();
    };
    for (const auto& c : cases) {
        campaign->LastStageID = c.lastStage;
        EXPECT_EQ(hintFor(c.due), c.hint) << c.due;
    }
    // Without a campaign, a step that gave a hint at 101 must give none. The campaign is put back
    // because the manager is shared.
    const auto kept = std::exchange(campaign, nullptr);
    EXPECT_EQ(hintFor("CHOOSE_SKILL_1"), "");
    campaign = kept;
}

}  // namespace
}  // namespace tarvex::game
