// The HUD in a real battle, by touch and by keys.
#include "app/lua/tarvex_lua_engine.h"
#include "game/battle/hud/base_battle_ui.h"
#include "game/battle/hud/battle_pause_dialog.h"
#include "game/battle/hud/guide_release_skill.h"
#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/hud/panel_single_tips.h"
#include "game/battle/hud/panel_unit_control.h"
#include "game/battle/hud/tips_panels.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/view/loot_item_mono.h"
#include "game/data/setting_data.h"
#include "game/protocol/campaign_records.h"
#include "game/protocol/duel_records.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/scene/widget_layer.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/time.h"
#include "platform/lua/lua_state.h"
#include "support/client/client_battle_test.h"

namespace tarvex::battle {
namespace {

using engine::Entity;
using engine::Handle;
using engine::Key;

constexpr int kGuanYu = 1001, kAwakenedGuanYu = 10010001, kHuaTuo = 1004, kZhugeLiang = 1005, kZhaoYun = 1006;
constexpr int kStage = 103;

template <class Part>
bool Shows(const Handle<Part>& part) {
    // A hidden part still exists and its handle stays set, so testing the handle alone would not
    // do.
    return part->GetEntity().IsActive();
}

// Enters the game before each test but starts no battle, so tests call Fight themselves. The
// accessors below look up the live panels on every call, because the panels vanish with the battle
// and a kept reference would dangle.
class Hud : public test::ClientBattleTest {
protected:
    void SetUp() override { EnterGame(); }

    void Fight() {
        StartStage(kStage);
        WaitForFight();
    }
    static PanelBaseBattle& Top() { return Require(PanelBaseBattle::Get()); }
    static PanelUnitControl& Bottom() { return Require(PanelUnitControl::Get()); }
    static UnitControl& HeadOf(int templateId) {
        // Searches the formation heads only, not the reserve ones. It goes by the unit behind the
        // head, skips empty heads, and still finds a unit that has fallen.
        for (const auto& head : Bottom().formateUnits) {
            if (head->unitDimic() && head->unitDimic()->templateID == templateId) return *head;
        }
        throw Exception("No such head");
    }
    static Value Lua(const std::string& chunk) { return app::TarvexLuaEngine::Lua()->DoString(chunk); }

    // Builds a duel record by hand: our side comes first with 3 stars, and the opponent is fixed
    // with 5. Passing an unknown template gives a duel that cannot be shown.
    static Ref<protocol::SceneDuelView> Duel(int ourTemplate) {
        const auto duel = MakeRef<protocol::SceneDuelView>();
        duel->report = MakeRef<protocol::DuelReportView>();
        duel->report->first = Duellist(ourTemplate, "Guan Yu", 3);
        duel->report->second = Duellist(kZhaoYun, "Zhao Yun", 5);
        return duel;
    }
    static Ref<protocol::DuelUnitView> Duellist(int templateId, const char* name, int stars) {
        const auto unit = MakeRef<protocol::DuelUnitView>();
        unit->templateId = templateId;
        unit->name = name;
        unit->star = stars;
        unit->colorLevel = stars - 1;
        return unit;
    }
};

TEST_F(Hud, TheCountdownRunsItsTasksAndStandsStillWhilePausedOrHidden) {
    Fight();
    // The battle stands still for as long as this object lives. Setting it to null lets the battle
    // go on.
    auto hold = Battle().Hold();
    Top().getBattleUI()->ShowTime(59.5f);
    // The half second is cut off, not rounded up to 1:00.
    EXPECT_EQ(TextOf("lbl_time"), "0:59");
    const float held = Top().battleTimeCD;
    RunFrames(3);
    hold = nullptr;
    // The hold is gone by now, so the unchanged countdown below is due to the hidden panel alone.
    Top().setVisible(false);
    RunFrames(3);
    EXPECT_EQ(Top().battleTimeCD, held);
    EXPECT_FALSE(Find("lbl_time"));
    Top().setVisible(true);

    // Tasks count from the stage's start, however late they are added.
    Top().battleTimeCD = Battle().BattleCD() - 19;
    std::string fired;
    const auto note = [&](const Value& word) { fired += word.ToString(); };
    // With 19 of the battle's seconds gone, a task at 20000 ms is one second ahead, while one at
    // 5000 ms is long past and fires in the next frame.
    Top().AddScudTask(20000, "due ", note);
    Top().AddScudTask(5000, "overdue ", note);
    RunFrames();
    EXPECT_EQ(fired, "overdue ");
    RunFrames(10);
    EXPECT_EQ(fired, "overdue due ");

    // Less than one frame remains, so the next one ends the battle by time.
    Top().battleTimeCD = 0.01f;
    RunFrames();
    EXPECT_TRUE(Battle().IsOver());
    WaitForResultForm();
    EXPECT_FALSE(PanelBaseBattle::Get() || PanelUnitControl::Get() || Find("lbl_stage"));
}

TEST_F(Hud, ThereIsOnlyEverOnePauseDialog) {
    Fight();
    TapRetreat();
    const auto dialog = ui::KeyWindows::Newest<BattlePauseDialog>();
    Tap("btn_shengyin");
    EXPECT_FALSE(data::SettingData::Instance().BackgroundSound() || data::SettingData::Instance().GameSound());
    // The button counts as selected when the sound is off.
    EXPECT_TRUE(Cast<ui::UITextButton>(Find("btn_shengyin"))->btnSelect());
    Shot("pause");
    // These keys go to the dialog and not to the heads: they reach the sound button and switch it
    // back on.
    BattleMgr::Instance().OnKeyUp(Key::Left);
    BattleMgr::Instance().OnKeyUp(Key::Space);
    EXPECT_TRUE(BattlePauseDialog::IsSoundPlaying());

    const bool wasAuto = Battle().IsAuto();
    TapAuto();
    EXPECT_EQ(Battle().IsAuto(), wasAuto) << "the HUD lies beneath the dialog";
    PressKey(Key::Escape);
    EXPECT_FALSE(ui::KeyWindows::Newest<BattlePauseDialog>());
    // Closing the dialog must also let the countdown run again.
    EXPECT_TRUE(Top().IsCanCoutTime());

    PressKey(Key::Escape);
    EXPECT_TRUE(ui::KeyWindows::Newest<BattlePauseDialog>());
    EXPECT_NE(ui::KeyWindows::Newest<BattlePauseDialog>(), dialog);
    // Quit, and press Escape while the dialog fades.
    for (const Key key : {Key::Left, Key::Left, Key::Space, Key::Escape}) BattleMgr::Instance().OnKeyUp(key);
    WaitFor("the retreat", [] { return !BattleMgr::Instance().IsInBattle(); });
    EXPECT_FALSE(ui::KeyWindows::Newest<BattlePauseDialog>());
}

TEST_F(Hud, StaysOutOfReachBehindAStorysLineAlsoAfterAPause) {
    Fight();
    KillAll(kEnemy);
    // Killing the enemies brings up a story line, which locks the HUD while it waits for an
    // answer.
    WaitForElement("cav_next");
    PressKey(Key::Escape);
    // Closing the pause dialog must not lift the story's lock along with its own, so the tap on
    // the retreat button below has to stay without effect.
    Tap("btn_jixu");
    Settle();
    TapRetreat();
    EXPECT_FALSE(ui::KeyWindows::Newest<BattlePauseDialog>());
}

TEST_F(Hud, NothingBehindADialogHearsATouch) {
    Fight();
    UnitControl& guanYu = HeadOf(kGuanYu);
    guanYu.unitDimic()->AddMaxMP();
    // The glow marks a head that is ready to release its skill. Without it a tap on the head would
    // change nothing, and the test would prove nothing.
    WaitFor("the glow", [&] { return Shows(guanYu.sprEffect); });
    auto hold = Battle().Hold();
    // Speed and automatic play have two buttons each, one per state, and the one that matches the
    // current state is picked. The hero's button must stay last, because it opens the pause
    // dialog, which would cover the others.
    const auto controls = [&]() -> std::vector<const ui::WgtExtraButton*> {
        const auto& speed = Battle().IsAddSpeed() ? Bottom().btnAddSpeedActive : Bottom().btnAddSpeedDeactive;
        const auto& automatic = Battle().IsAuto() ? Bottom().btnAuto : Bottom().btnMaual;
        return {guanYu.btnHead.Get(), speed.Get(), automatic.Get(), Top().btnOurHero.Get()};
    };
    // Holds one value for each control, so a tap that gets through changes the result: speed,
    // automatic play, the head's skill points and the pause dialog.
    const auto look = [&] {
        return std::tuple(Battle().IsAddSpeed(), Battle().IsAuto(), guanYu.sliMP->Value(),
                          ui::KeyWindows::Newest<BattlePauseDialog>() != nullptr);
    };
    const auto dialog = ui::ComfirmPop::Popup("Connection lost", {}, true);
    Settle();
    const auto before = look();
    for (const auto* control : controls()) {
        TapWidget(*control);
        RunFrames(10);
        EXPECT_EQ(look(), before) << control->GetEntity().Name();
    }
    dialog->Close();
    // The battle must run again, since the taps below are meant to take effect.
    hold = nullptr;
    Settle();
    // What a script only shows over the battle takes no touch from it.
    Lua(R"(
        local UI = CommonUI.Editor.UI
        local note, text = UI.UECanvas(), UI.UELabel()
        note:AddChild(text)
        for _, part in ipairs({note, text}) do part:setSize(1280, 720) end
        VxUI.UIStage.Instance:UILayerAddChild(note))");
    for (const auto* control : controls()) {
        const auto last = look();
        TapWidget(*control);
        // The effect may take some frames, so this waits for a change instead of looking once.
        WaitFor(control->GetEntity().Name(), [&] { return look() != last; });
    }
}

TEST_F(Hud, TheKeysWalkOverHeadsAndSwitchesAndTheHeadsFollowTheirUnits) {
    SetLevel(15);
    for (const auto& [hero, position] : {std::pair{kZhugeLiang, 9}, {kZhaoYun, 11}}) {
        SetHero(hero, 10);
        PlaceHero(hero, position);
    }
    Fight();
    // The places of the reserve heads do not follow their order in the list: 5 is the third head
    // and 6 the first.
    EXPECT_EQ(Bottom().getTargetBtn(5), Bottom().rescueUnits[2]->btnHead.Get());
    EXPECT_EQ(Bottom().getTargetBtn(6), Bottom().rescueUnits[0]->btnHead.Get());
    // Each pair is a key and the place selected after it. Some keys leave the place as it is, such
    // as the second Right at 0 and the Left at 6. The walk ends at 7, the speed switch, which
    // Space then presses.
    const std::pair<Key, int> walk[] = {{Key::Down, 1}, {Key::Right, 0}, {Key::Right, 0}, {Key::Up, 7}, {Key::Left, 1},
                                        {Key::Up, 7},   {Key::Right, 6}, {Key::Left, 6},  {Key::Up, 7}};
    for (const auto& [key, place] : walk) {
        Bottom().OnKeyUp(key);
        EXPECT_EQ(Bottom().currentSelect(), place);
    }
    Bottom().OnKeyUp(Key::Space);
    EXPECT_TRUE(Battle().IsAddSpeed());
    EXPECT_TRUE(Shows(Bottom().btnAddSpeedActive->sprSelect) && !Shows(Bottom().btnAddSpeedDeactive));
    // Switches the speed back off, so the rest runs at normal pace.
    Bottom().OnKeyUp(Key::Space);

    UnitControl& guanYu = HeadOf(kGuanYu);
    guanYu.unitDimic()->AddMaxMP();
    WaitFor("the glow", [&] { return Shows(guanYu.sprEffect); });
    Kill(Unit(kOurs, kHuaTuo));
    // The fallen unit leaves room for a reserve, and the reserve heads light up to offer
    // themselves.
    WaitFor("the gap", [] { return Shows(Bottom().rescueUnits[2]->sprEffect); });
    EXPECT_EQ(guanYu.sliMP->Value(), 1);
    EXPECT_TRUE(Shows(HeadOf(kHuaTuo).sprMask));
    EXPECT_EQ(HeadOf(kHuaTuo).sliHP->Value(), 0);
    Shot("heads");

    TapHead(kZhaoYun);
    // There was a single gap, so sending one reserve in puts out the glow of both heads.
    EXPECT_FALSE(Shows(Bottom().rescueUnits[0]->sprEffect) || Shows(Bottom().rescueUnits[2]->sprEffect));
    Bottom().OnKeyUp(Key::Down);
    Bottom().OnKeyUp(Key::Space);
    EXPECT_TRUE(Shows(Bottom().btnAuto) && !Shows(Bottom().btnMaual));
    // Nobody taps the head: automatic play has just been switched on and spends the full points by
    // itself.
    WaitFor("the big skill", [&] { return guanYu.sliMP->Value() < 1; });
}

TEST_F(Hud, LinesNoticesAndLootComeAndGo) {
    Fight();
    const auto hold = Battle().Hold();
    Settle();
    // Kept to check that the speaker's face replaces the lord's only for the length of the line.
    const auto lord = Top().btnOurHero->texIcon->Image;
    SignalSlot::ExcUnitTalkLineEvent(kGuanYu, 0, TalkLineType::BigSkill, 0);
    // No unit has this identifier, so the line for the other side must not appear at all.
    SignalSlot::ExcUnitTalkLineEvent(424242, 0, TalkLineType::BigSkill, 1);
    EXPECT_TRUE(Find("lbl_left_talk") && !Find("lbl_right_talk"));
    EXPECT_NE(Top().btnOurHero->texIcon->Image, lord);

    const Handle<PanelTips> notice = PanelTips::Show(), stray = PanelTips::Show();
    notice->setup("First blood!", Unit(kOurs, kGuanYu).ID());
    // A notice about an enemy removes itself within a frame, and its handle then reads as null.
    stray->setup("By an enemy", Battle().GetForceUnit(kEnemy)[0]->ID());
    RunFrames();
    EXPECT_TRUE(notice && !stray);

    const std::string chestsBefore = TextOf("lbl_box");
    const auto item = MakeRef<protocol::ItemView>();
    item->templateId = "iron";
    item->num = 3;
    const Handle<PanelLootItem> loot = PanelLootItem::Show();
    loot->setup({200, 0, 0}, item);
    EXPECT_EQ(loot->btnLootItem->labText->Text, "3");
    PanelWorldTips::Show()->setup("Ambush", {0, 100, 0});
    HitHPPanel::Show()->showHitHpNum({-200, 0, 0}, 42, "hit");
    Shot("notices");

    // The battle is still held here, so these displays must run out on a time of their own.
    WaitFor("all of them to end", [&] { return !notice && !loot && !PanelWorldTips::Get() && !Entity::Find("hit"); });
    // The chest counter goes from X0 to X1 once the loot has arrived.
    EXPECT_EQ(chestsBefore + TextOf("lbl_box"), "X0X1");
    EXPECT_FALSE(Find("lbl_left_talk"));
    EXPECT_EQ(Top().btnOurHero->texIcon->Image, lord);
}

// Takes the width and height of the screen as its parameter. It enters the game inside the test
// and not in SetUp, because the size goes into the start settings.
class HudShapes : public test::ClientBattleTest, public testing::WithParamInterface<std::pair<int, int>> {};

TEST_P(HudShapes, TheTopStripKeepsToTheEdgesOfTheScreen) {
    const auto& [width, height] = GetParam();
    // Both screen sizes share this factor: 960 is 0.75 of 1280, and 540 is 0.75 of 720.
    const float scale = 0.75f;
    EnterGame(fmt::format(R"("ScreenWidth": {}, "ScreenHeight": {},)", width, height));
    StartStage(kStage);
    WaitForFight();
    // Pixels count from the bottom left, so y is flipped. The division turns them into layout
    // units, which makes the expected places the same for both sizes.
    const auto fromTopLeft = [&, top = height](engine::Vec2 pixel) {
        return engine::Vec2(pixel.x, static_cast<float>(top) - pixel.y) / scale;
    };
    EXPECT_NEAR(fromTopLeft(PixelOf(*Find("cav_stage"))).y, 24, 1);
    EXPECT_LT(glm::distance(fromTopLeft(PixelOf(*Find("cav_box"))), {64, 135}), 1);

    const Entity& chest = Require(PanelBaseBattle::Get()).btnTreasure->GetEntity();
    EXPECT_LT(glm::distance(fromTopLeft(engine::Vec2(ui::WidgetLayer::GetWgtScreen(chest))), {36, 134}), 1);
    EXPECT_EQ(BattleStage::Instance().finalWgtPosition, ui::WidgetLayer::GetWgtPosition(chest)) << "Loot flies there";
    Shot(fmt::format("strip-{}x{}", width, height));
}

// One screen is narrower than 16:9 and the other wider, so spare room appears below or beside the
// layout.
INSTANTIATE_TEST_SUITE_P(, HudShapes, testing::Values(std::pair{960, 720}, std::pair{1260, 540}));

TEST_F(Hud, ATapCollectsAChestUnlessAHeadLiesInFrontOfIt) {
    // Both chests are placed at this distance from the camera, so only the head in front of the
    // first one makes the difference.
    constexpr float kFromCamera = 45;
    Fight();
    const auto hold = Battle().Hold();
    const engine::Camera& camera = *engine::Camera::Main();
    const engine::Entity& head = Bottom().formateUnits[0]->btnHead->GetEntity();
    const auto item = MakeRef<protocol::ItemView>();
    item->templateId = "iron";
    for (const auto& [place, isBehindHead] :
         {std::pair{ui::WidgetLayer::GetWorldPositionFromWgt(head, kFromCamera), true},
          {camera.RayThrough({500, 250}).PointAt(kFromCamera), false}}) {
        const Handle<LootItemMono> chest = &LootItemMono::show(place, place, item);
        Settle();
        // Projects the chest back onto the screen so that the tap hits its exact pixel in both
        // cases.
        const engine::Vec3 pixel = camera.WorldToScreen(place);
        TapAt({pixel.x, pixel.y});
        // The handle turns null when the chest is collected. Behind a head the tap belongs to the
        // head, and the chest stays.
        EXPECT_EQ(chest != nullptr, isBehindHead);
    }
}

TEST_F(Hud, TheTutorialPointsAtAReadyHeadAndAnyKeyTapsIt) {
    // Ties the tutorial to this stage and replaces completeGuide so that it does nothing but
    // complete the step.
    Lua(fmt::format(R"(GuideConstants.stage_1, GuideConstants.GUIDE_INDEX_SKILL_1 = {}, 50
                       function GuideUtil.completeGuide(step) GuideUtil.CompleteGuide4Obj(step) end)",
                    kStage));
    Fight();
    UnitControl& guanYu = HeadOf(kGuanYu);
    guanYu.unitDimic()->AddMaxMP();
    WaitFor("the hint", [] { return UnitControl::hasSkillGuid().x != 0; });
    // The hint has moved the key selection to the head it points at.
    EXPECT_EQ(Bottom().currentSelect(), guanYu.getBtnIndex());
    Shot("hint");
    // Opens and closes the pause dialog on top of the hint. Continuing must not resume the battle,
    // because the hint has paused it as well.
    PressKey(Key::Escape);
    Tap("btn_jixu");
    Settle();
    EXPECT_TRUE(Battle().IsPause() && !Top().IsCanCoutTime()) << "the hint still waits for its answer";
    // Up would normally move the selection. While the hint shows, it releases the skill instead,
    // and the selection stays on the head.
    BattleMgr::Instance().OnKeyUp(Key::Up);
    WaitFor("the big skill", [&] { return guanYu.sliMP->Value() < 1; });
    EXPECT_EQ(Bottom().currentSelect(), guanYu.getBtnIndex());
    EXPECT_TRUE(Find("lbl_time"));
}

TEST_F(Hud, TheDuelStepAlwaysHandsTheBattleBack) {
    Fight();
    Handle<PanelSingleTips> step = PanelSingleTips::Show();
    step->setup(Duel(kAwakenedGuanYu), false, nullptr, false, false);
    EXPECT_TRUE(step->btnOurHead->texIcon->Image) << "he has no other head";
    // There is one picture for each number of stars, at that number minus one, and only the
    // matching one shows: 3 stars light index 2.
    EXPECT_TRUE(step->ourStar[2]->IsActive() && !step->ourStar[1]->IsActive());
    Shot("duel");
    EXPECT_FALSE(Battle().isCanControlUI);
    // The step closes by itself, and only then may the player use the HUD again.
    WaitFor("the step's end", [&] { return !step; });
    EXPECT_TRUE(Battle().isCanControlUI);

    AllowError("The duellists cannot be shown");
    const auto candidates = MakeRef<protocol::CopyChallengeResultView>();
    candidates->duelCandidate = {Duellist(kGuanYu, "The chosen", 1)};
    // Three duels that cannot take place: one whose candidate may not be chosen, one without data
    // and one with an unknown unit. Each has to end within setup and give the controls back, or
    // the battle would stay locked.
    const std::pair<Ref<protocol::SceneDuelView>, bool> atOnce[] = {
        {Duel(kGuanYu), true}, {nullptr, false}, {Duel(4242), false}};
    for (const auto& [duel, withChoice] : atOnce) {
        PanelSingleTips::Show()->setup(duel, withChoice, candidates, false, false);
        EXPECT_TRUE(Battle().isCanControlUI && !PanelSingleTips::Get());
    }

    // Only a duellist who stands in the middle row can be chosen.
    UnitControl& guanYu = HeadOf(kGuanYu);
    // Moves him to the middle row, which makes him eligible for the choice below.
    guanYu.unitDimic()->index = 4;
    step = PanelSingleTips::Show();
    step->setup(Duel(kHuaTuo), false, candidates, false, false);
    step->showChoiceUi();
    WaitFor("the candidates", [&] { return step->selectObj->IsActive(); });
    // Hua Tuo is not among the candidates, so his click must not start the duel. The button index
    // counts from 1, hence the subtraction.
    step->formateUnits[HeadOf(kHuaTuo).getBtnIndex() - 1]->btnHead->Click();
    EXPECT_FALSE(step->vsEffect->IsActive());
    step->formateUnits[guanYu.getBtnIndex() - 1]->btnHead->Click();
    // The name comes from the candidate's record and replaces that of the duellist passed to
    // setup.
    EXPECT_EQ(step->btnOurHead->labText->Text, "The chosen");
}

TEST_F(Hud, TheWordsOfAHintShowBesideAnyHead) {
    Lua("GuideConstants.GUIDE_INDEX_SOTRY_FROMATE = 51");
    Fight();
    // Heads near either edge are the hard cases, so both rows are tried in full.
    for (const auto* heads : {&Bottom().formateUnits, &Bottom().rescueUnits}) {
        for (const auto& head : *heads) {
            GuideReleaseSkill::ShowAt(head->GetEntity(), "GUIDE_INDEX_SOTRY_FROMATE", true, "Tap here, my lord.");
            Settle();
            const auto bubble = Find("cav_hua");
            // The found position is the bubble's centre, so half the width leads to its left edge.
            // Both edges must lie on the screen.
            const float left = PixelOf(*bubble).x - bubble->Width() / 2;
            EXPECT_GE(left, 0) << head->GetEntity().Name();
            EXPECT_LE(left + bubble->Width(), engine::Screen::Size().x) << head->GetEntity().Name();
            if (head == Bottom().rescueUnits[0]) Shot("hint-at-the-left");
            // Tapping the head answers the hint. It has to close and release the battle before the
            // next head gets its turn.
            TapWidget(*head);
            Settle();
            EXPECT_FALSE(Find("cav_hua") || Battle().IsPause());
        }
    }
}

TEST_F(Hud, AToastStaysForItsTwoSecondsInAFastBattle) {
    // Refuses automatic play with a toast, so the tap on the switch below is enough to bring one
    // up.
    Lua("function IsCanBattleAuto() Tip.Toast('Not yet, my lord.') return false end");
    Fight();
    TapAuto();
    const auto isShown = [] { return Find("lbl_tishiwenzi") != nullptr; };
    // Unscaled time ignores the speed of the battle. In scaled time a toast could seem to last two
    // seconds and still vanish early for the player.
    const double start = engine::Time::UnscaledNow();
    ASSERT_TRUE(isShown());
    WaitFor("the toast's end", [&] { return !isShown(); });
    // Leaves a margin below two seconds, since the start is read after the toast has appeared.
    EXPECT_GT(engine::Time::UnscaledNow() - start, 1.8);
}

}  // namespace
}  // namespace tarvex::battle
