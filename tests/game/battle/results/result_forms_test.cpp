// The forms that end a battle, shown over the city with results made by hand.
#include "app/lua/tarvex_lua_engine.h"
#include "core/util/numbers.h"
#include "game/battle/results/battle_replay_dialog.h"
#include "game/battle/results/battle_result_ui.h"
#include "game/battle/results/guild_copy_battle_result_ui.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/formation/formation_data.h"
#include "game/data/formation/formation_detail.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/hero_tables.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/player/experience.h"
#include "loot.h"
#include "platform/lua/lua_state.h"
#include "support/client/client_test.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::test {
namespace {

using battle::BattleReplayDialog;
using battle::BattleResultUI;
using battle::GuildCopyBattleResultUI;
using engine::Key;
using testing::AllOf;
using testing::HasSubstr;

// A test changes army, stage or result first and calls ShowResult afterwards, since the form gets
// what these members hold at that moment. Hero and Row take the same index, so a hero can be
// compared with the row that shows it.
class ResultForms : public ClientTest {
protected:
    void SetUp() override {
        Start(R"("OpenCustomSplash": 0,)");
        SetDrawing(false);
        ReachLogin();
        EnterCity();
        // The campaign's screens, to which the results lead, would cover the next result.
        for (const char* screen : {"StatePvE", "StatePvEDetail"}) game::ScreenViewMgr::UnRegView(screen);
        // With the screens unregistered, a result that leads to StatePvE reports this text, which
        // is no failure here.
        AllowError("There is no screen StatePvE");
        army = data::CurrentFormations().GetDefaultFormation();
        // Tests write through HerosBeforeFight.Get or remove an entry, so the heroes must be
        // recorded before they begin.
        army->RecordHeroInfo();
        stage = MakeRef<data::PvEStageData>(data::PveConfigManager::Instance().GetStage(101));
        stage->dialogConfig = MakeRef<data::DialogConfig>();
        // The digit after N goes with the text box: the victory test looks for the first line in
        // tbh_duibai1 and the second in tbh_duibai2, where the spaces between the Chinese
        // characters must be gone.
        stage->dialogConfig->WinDialogueParsed = {{"$N1 Well fought, $P2.", "$N2 好 极 了"}};
        stage->dialogConfig->LoseDialogueParsed1 = {{"$N1 Fall back!", "#N2 After you, $P1."}};
        result->items = {Drop("exp", 120), Drop("iron", 3), Piece("iron_sword", 2), Drop("gold", 800)};
        for (const auto& hero : army->GetFormationHeroList()) {
            units.push_back(data::TarvexUnitDimic::OfHero(*hero, 0));
            // The unit is already in the list when it is counted, so the damages run 300, 600, 900
            // and so on.
            units.back()->enemyDamage = 300 * Count(units);
        }
    }

    Ref<BattleResultUI> ShowResult(uint8_t state, int stars) {
        const auto form = MakeRef<BattleResultUI>(state, result, stars, army, stage, units, units, true, 5, true);
        form->Show();
        return form;
    }
    void Press(ui::Form& form, std::initializer_list<Key> keys) {
        // The keys go straight to the form, without a frame between them, even when another window
        // lies over it. Settle runs once, after the last.
        for (const Key key : keys) form.OnKeyUp(key);
        Settle();
    }
    static Value Lua(const std::string& chunk) { return app::TarvexLuaEngine::Lua()->DoString(chunk); }
    static std::string RichTextOf(const std::string& box) {
        return Cast<ui::UITextBoxBase>(Find(box))->RichTextLayer()->GetText()->ToString();
    }
    static ui::Controls Row(int index) {
        return ui::Controls(
            Cast<ui::HeroInfoContent>(Cast<ui::UIScrollPan>(Find("scl_wjtxdi"))->GetGridAt(0, index))->root);
    }
    // index counts along PosInfo.Values() and is not a position number. The hero comes from the
    // current role, so its heroView is the state after the fight.
    Ref<data::HeroData> Hero(int index) const {
        return data::CurrentRole().GetHeroByID(army->PosInfo.Values().at(index)->heroId);
    }

    Ref<data::Formation> army;
    Ref<data::PvEStageData> stage;
    Ref<protocol::CopyChallengeResultView> result = MakeRef<protocol::CopyChallengeResultView>();
    BattleResultUI::Units units;
};

TEST_F(ResultForms, AVictoryPopsItsStarsAndThenFillsTheBarsInTurn) {
    // The first hero goes over into its present level with 3 to spare; the second gains nothing, the third 10.
    const auto first = Hero(0)->heroView, third = Hero(2)->heroView;
    *army->HerosBeforeFight.Get(first->id) = {first->id, 0, 1, 91, 100};
    *army->HerosBeforeFight.Get(third->id) = {third->id, 0, 2, 0, 40};
    // Before the fight the first hero had 91 of 100; the 12 gained make 103, which leaves 3 after
    // the new level. The third goes from 0 to 10 of 40.
    first->exp = 3;
    third->exp = 10;
    third->levelupExp = 40;
    // The third hero's gain stands before the first's, so a form that matched gains to rows by
    // place and not by ID would fill the wrong bars.
    result->heroExps = {MakeRef<protocol::Property>(third->id, 10), MakeRef<protocol::Property>(first->id, 12)};
    army->PosInfo.Put(11, MakeRef<protocol::FormationPosView>());  // Nobody owns this one.
    data::CurrentCampaign().chapterInfo->buff = 1;

    const auto form = ShowResult(BattleResultUI::kVictory, 3);
    EXPECT_EQ(ui::KeyWindows::Newest<BattleResultUI>(), form);
    EXPECT_FALSE(Find("btn_jieshu2") || Find("btn_tongji") || Find("img_shengli5"));
    WaitForElement("btn_jieshu2");
    EXPECT_TRUE(Find("img_shengli6") && !Find("img_shengli7"));
    EXPECT_EQ(Find("btn_fanhui2") != nullptr, stage->stageConfig->IsBigStage());
    // The bars start from the records made before the fight, so these two values must be read
    // before the frames below move them on.
    EXPECT_EQ(Row(0).Get<ui::UILabel>("lbl_dengji1")->Text(), "Lv1");
    EXPECT_EQ(Row(2).Get<ui::UIGauge>("gag_jy")->Percent(), 0);

    RunFrames(40);
    EXPECT_EQ(Row(0).Get<ui::UILabel>("lbl_dengji1")->Text(), "Lv" + std::to_string(first->level));
    EXPECT_FLOAT_EQ(Row(0).Get<ui::UIGauge>("gag_jy")->Percent(), 3.0f / static_cast<float>(first->levelupExp));
    // 10 of 40 is 0.25, which a float holds exactly; 3 over levelupExp need not be exact, hence
    // the looser comparison above.
    EXPECT_EQ(Row(2).Get<ui::UIGauge>("gag_jy")->Percent(), 0.25f);
    EXPECT_EQ(RichTextOf("tbh_shengli_exp"), "120+5");
    EXPECT_EQ(TextOf("lbl_shengli_gold"), "800");
    EXPECT_THAT(RichTextOf("tbh_duibai1"), HasSubstr(": Well fought, "));
    EXPECT_THAT(RichTextOf("tbh_duibai2"), HasSubstr(": 好极了"));
    Shot("victory");

    // Left brings the choice to the iron sword and opens its tip, and Right closes the tip again.
    // Up and Space then open the statistics.
    Press(*form, {Key::Left});
    EXPECT_EQ(TextOf("lbl_mingzi"), "Iron Sword");
    Shot("victory-tip");
    Press(*form, {Key::Right});
    EXPECT_FALSE(Find("lbl_mingzi"));
    Press(*form, {Key::Up, Key::Space});
    EXPECT_TRUE(Find("cav_ours1"));
    Shot("statistics");
    Press(*form, {Key::Escape});
    EXPECT_TRUE(form->IsOpen()) << "the statistics take the key";

    form->ShowItemBubbleEffects();
    // After this call KeyWindows no longer gives the form, yet its controls remain on the stage:
    // the button must still answer the tap and dispose of it.
    Lua("VxUIFormBase():clearVxUI(1)");
    EXPECT_FALSE(ui::KeyWindows::Newest<BattleResultUI>());
    Tap("btn_jieshu2");
    EXPECT_TRUE(form->IsDispose());
}

TEST_F(ResultForms, ADefeatGivesAdviceEvenWithoutHeroesAndTheTutorialTakesPart) {
    // The tutorial's functions are replaced by ones that add a word to heard, so the end of the
    // test can check which were called and in what order. The constant gets 40 so that its step
    // can be recognised there.
    Lua(R"(GuideConstants.GUIDE_INDEX_RE_BATTLE = 40
           heard = ""
           function GuideUtil.pve_faild_raids_guide(root) heard = heard .. "raids " end
           function GuideUtil.pve_guide_battle_result(root) heard = heard .. "result " end
           function GuideUtil.completeGuide(step) heard = heard .. step .. " " end)");
    auto form = ShowResult(BattleResultUI::kDefeat, 0);
    Settle();
    EXPECT_THAT(RichTextOf("tbh_duibai2"), AllOf(HasSubstr(": After you, "), Not(HasSubstr("$"))));
    EXPECT_FALSE(Find("btn_duohui"));
    Shot("defeat");
    Tap("btn_fanhui2");
    EXPECT_TRUE(form->IsDispose());
    EXPECT_EQ(data::CurrentCampaign().LastStage()->stageConfig, stage->stageConfig);

    // The next forms get a formation without heroes, while units still holds those of the default
    // one.
    army = MakeRef<data::Formation>();
    form = ShowResult(BattleResultUI::kDefeat, 0);
    Press(*form, {Key::Left, Key::Left, Key::Space});
    EXPECT_EQ(data::CurrentRole().ExtendData()->Get("battle_result_hero_up"), Value(true));
    Press(*form, {Key::Escape});
    EXPECT_TRUE(form->IsDispose());

    // Set after both defeats, so that it can touch just the victory, which shows lbl_jieshu_yindao
    // in place of btn_jieshu2 and closes by a tap on cav_jieshu1.
    Lua("GuideConstants.GUIDE_INDEX_PVE_2 = 41");
    form = ShowResult(BattleResultUI::kVictory, 1);
    WaitForElement("lbl_jieshu_yindao");
    EXPECT_FALSE(Find("btn_jieshu2"));
    Tap("cav_jieshu1");
    EXPECT_TRUE(form->IsDispose());
    // Step 40 is completed once, although there were two defeats, and 41 is not completed at all.
    EXPECT_EQ(Lua("return heard").ToString(), "raids raids 40 result ");
}

TEST_F(ResultForms, TheGuildsResultJoinsItsDropsAndKeepsItsBarsStill) {
    const auto dungeon = MakeRef<protocol::FactionCopyResultView>();
    // Iron stands both in items and in killItems, and the sword in bloodItems, so the form has to
    // gather its drops from three lists.
    dungeon->items = {Drop("exp", 30), Drop("iron", 3), Drop("gold", 5)};
    dungeon->killItems = {Drop("iron", 2), Drop("med2", 1)};
    dungeon->bloodItems = {Piece("iron_sword", 1)};
    // A hero already at the highest level has nothing to fill, and its bar must read MAX. The cast
    // is there because the braces below allow no narrowing.
    const auto top = static_cast<int16_t>(data::CurrentRole().GetMaxHeroLevel());
    *army->HerosBeforeFight.Get(Hero(0)->heroView->id) = {"", 0, top, 50, 50};
    // A hero without a record from before the fight must still get its row, which then shows Lv0.
    army->HerosBeforeFight.Remove(Hero(1)->heroView->id);

    const auto form = MakeRef<GuildCopyBattleResultUI>(0, dungeon, 0, army, units, units, true, 1234.9f, false);
    form->Show();
    WaitFor("the fanfare", [&] { return log.Contains("play effect music /res/tarvex/sound/common/ui_shengli001"); });
    Settle();
    // The gold is the 1234.9 given to the form, cut off and not rounded to 1235; the 5 gold among
    // the items is not added. The experience does come from the items.
    EXPECT_EQ(TextOf("lbl_shengli_gold"), "1234");
    EXPECT_EQ(RichTextOf("tbh_shengli_exp"), "30");
    const auto drops = Cast<ui::UIScrollPan>(Find("scl_rewards2"));
    EXPECT_TRUE(drops->GetGridAt(0, 1) && !drops->GetGridAt(0, 2));
    EXPECT_EQ(Row(0).Get<ui::UIGauge>("gag_jy")->Text(), "MAX");
    EXPECT_EQ(Row(1).Get<ui::UILabel>("lbl_dengji1")->Text(), "Lv0");
    EXPECT_FALSE(Find("btn_fanhui2"));

    const auto tip = MakeRef<ui::ExpTip>(Hero(0), 240, 44, 9, 5);
    form->AddChild(tip);
    // The text box is the first child of the tip's first child. Its text ends with the hero's
    // present exp, not with the 50 of 50 written into the record above.
    const auto text = Cast<ui::UITextBoxBase>(tip->GetChildAt(0)->GetChildAt(0))->RichTextLayer()->GetText();
    EXPECT_THAT(text->ToString(), testing::EndsWith(" " + std::to_string(Hero(0)->heroView->exp) + "/" +
                                                    std::to_string(Hero(0)->heroView->levelupExp)));
    Shot("guild");
    Press(*form, {Key::Escape});
    EXPECT_FALSE(ui::KeyWindows::Newest<GuildCopyBattleResultUI>());
}

TEST_F(ResultForms, TheReplayDialogLeavesUnlessThePlayerWatches) {
    const auto ours = data::FormationDetail::GenerateMyDetailInfo(army);
    const auto theirs = data::FormationDetail::GenerateMyDetailInfo(army);
    theirs->roleServerShowID = 2;
    theirs->roleServerName = "Red Cliffs";
    std::string heard;
    // The callbacks hold heard by reference, so it is declared before the dialogs that keep them.
    // word may be copied as a pointer because string literals outlive the test.
    const auto note = [&](const char* word) { return [&heard, word] { heard += word; }; };

    auto dialog = MakeRef<BattleReplayDialog>(ours, theirs, true);
    dialog->Show(note("play "), note("exit "));
    EXPECT_FALSE(Find("btn_zaikan") || Find("btn_tongji") || Find("btn_tuichu"));
    Press(*dialog, {Key::Space});
    EXPECT_FALSE(ui::KeyWindows::Newest<BattleReplayDialog>());

    dialog = MakeRef<BattleReplayDialog>(ours, theirs, false);
    dialog->ShowWhenEnd(note("again "), note("exit "), note("figures "));
    Tap("btn_tongji");
    EXPECT_EQ(ui::KeyWindows::Newest<BattleReplayDialog>(), dialog);
    EXPECT_EQ(TextOf("lbl_server"), "S2");
    Shot("replay");
    Tap("btn_zaikan");
    Settle();

    dialog = MakeRef<BattleReplayDialog>(ours, theirs, false);
    dialog->ShowWhenEnd(note("again "), note("exit "), note("figures "));
    Settle();
    // Both this tap and the Close after it could end the dialog, but exit must be heard once.
    TapAt({20, 20});
    dialog->Close();
    // Space gave play, btn_tongji gave figures and left the dialog open, btn_zaikan gave again
    // without an exit, and the last dialog gave exit.
    EXPECT_EQ(heard, "play figures again exit ");
}

}  // namespace
}  // namespace tarvex::test
