/*
 * Delivers events to units on the field and checks what the view makes of them: clips, scale,
 * colour, effects, name panels and flying numbers. A test prepares skills and buffs in content,
 * brings units in with Place or Enter, delivers events and lets time run before it looks. Pauses,
 * close-ups and the battle's end come through SignalSlot instead, and reach the view as a whole
 * and not one unit. Several tests end an action within the frame that began it, since a model or
 * effect may still be loading then.
 */
#include "app/lua/tarvex_lua_engine.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/view/front_camera.h"
#include "game/battle/view/name_panel.h"
#include "game/battle/view/unit_effect_mono.h"
#include "game/data/battle/battle_setup.h"
#include "game/toolkit/scene/backgrounds.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/mesh_renderer.h"
#include "platform/engine/time.h"
#include "platform/lua/lua_state.h"
#include "platform/skeleton/skeleton.h"
#include "view_fixture.h"
#include "zone/model/messages/unit_events.h"

namespace tarvex::battle {
namespace {

using test::IsColor;
using test::IsNear;
using testing::ElementsAre;
using ui::TransparentBlack;

// Numbers under which the tests prepare their big skill and their buff; a test that needs more
// buffs takes the numbers after kBuff.
constexpr int kBigSkill = 20;
constexpr int kBuff = 30;

class UnitView : public ViewTest {
protected:
    // Reads the screen at a point one unit above the entity's origin, in its own space. Drawing is
    // switched on for the one frame that is read.
    uint32_t ColorOf(const Shown& unit) {
        const engine::Vec3 pixel = engine::Camera::Main()->WorldToScreen(unit.entity->LocalToWorld({0, 1, 0}));
        window.SetDrawing(true);
        const engine::Picture screen = Frame();
        window.SetDrawing(false);
        return screen.At(static_cast<int>(pixel.x), static_cast<int>(pixel.y));
    }

    // A positive hp is damage and a negative one healing: 68 floats up as -68, and -50 as +50.
    void Hit(int id, int hp, bool isCritical = false) {
        const auto hit = MakeRef<zone::UnitHitEvent>(id);
        hit->hp = hp;
        hit->SetisCritical(isCritical);
        Deliver(hit);
    }

    /// The text and scale of each number and word in flight.
    std::vector<std::string> Floaters() {
        std::vector<std::string> found;
        for (const widgets::Label* label : All<widgets::Label>())
            found.push_back(fmt::format("{} x{}", label->Text, label->GetEntity().LocalScale().x));
        return found;
    }

    void BeginBuff(int id, int buff = kBuff) { Deliver(MakeRef<zone::UnitLaunchBuffEvent>(id, buff, 9000, false, 0)); }
    // Ends kBuff, whatever number BeginBuff was given, so buffs under other numbers go on.
    void EndBuff(int id) { Deliver(MakeRef<zone::UnitStopBuffEvent>(id, kBuff)); }
};

TEST_F(UnitView, StandsWhereItsUnitDoesAndFacesItsWay) {
    // Set before Place, because the positions depend on it: with 0.5 the unit at 11 comes to stand
    // at 13, half as far from 15.
    data::BattleSetup::Instance().aspectRatioFit = 0.5f;
    const Shown ours = Place(1, 0, 11), theirs = Place(7, 1, 19);
    EXPECT_THAT(ours.entity->Position(), IsNear(13, 0, 10));
    // The name is made of the force, the ID and the model, here 1 and 7.
    EXPECT_EQ(theirs.entity->Name(), std::string("1_7_") + kBoardModel);
    EXPECT_THAT(ours.record->kilnGameObject->LocalScale(), IsNear(1.4f, 1.4f, 1.4f));
    EXPECT_EQ(ours.Clip(), "idle");

    // The art faces left, and both units face right.
    for (const Shown& unit : {ours, theirs})
        EXPECT_GT(unit.entity->LocalToWorld({-1, 0, 0}).x, unit.entity->Position().x);
}

TEST_F(UnitView, AUnitWithoutAModelIsCountedAndStillDies) {
    content.Unit(2);
    content.Unit(3).FileName = "/res/test/nobody.assetBundles";
    int allLoaded = 0;
    SignalSlot::Instance().LoadAllUnitFinishEvent.Add([&] { ++allLoaded; });
    // The two units that get no model must count as loaded as well, or the count of three would
    // not be reached and the event would not come.
    BattleStage::Instance().LoadingCount = 3;
    const Shown unnamed = Enter(1, 0, 15, 2), missing = Enter(2, 0, 15, 3);
    Enter(3, 0);
    AwaitLoads();
    EXPECT_EQ(allLoaded, 1);
    EXPECT_TRUE(log.Contains("unit resName is null") && log.Contains("nobody"));

    for (const Shown& unit : {unnamed, missing}) {
        Kill(unit.record->ID(), 3);
        EXPECT_TRUE(unit.record->isRealDead);
    }
    log.Clear();
}

TEST_F(UnitView, AMissingClipBoneOrEffectIsLoggedAndLeavesNothing) {
    // Three things are missing in turn: the clip of the skill, the bone of the first effect and
    // the file of the second. The log has to name each of them.
    BigSkill(kBigSkill).ActionQueue[0]->ActionName = "somersault";
    const Shown unit = Place(1, 1);
    Launch(1, kBigSkill);
    Deliver(MakeRef<zone::UnitEffectEvent>(1, Effect(kSpark, "Tail_Buff")));
    Deliver(MakeRef<zone::UnitEffectEvent>(1, Effect("/res/test/nothing.assetBundles")));
    RunSeconds(2);
    EXPECT_EQ(unit.Clip(), "idle");
    EXPECT_TRUE(All<UnitEffectMono>().empty());
    for (const char* name : {"somersault", "Tail_Buff", "nothing"}) EXPECT_TRUE(log.Contains(name)) << name;
    log.Clear();
}

TEST_F(UnitView, ABigSkillDimsAllButItsCaster) {
    BigSkill(kBigSkill);
    const Shown caster = Place(1, 0, 12), other = Place(2, 1, 18);
    caster.record->isEnableFeature = true;
    Launch(1, kBigSkill);
    RunSeconds(0.3f);
    EXPECT_EQ(caster.Clip(), "idle");
    EXPECT_THAT(caster.entity->LocalScale(), IsNear(1.3f, 1.3f, 1.3f));
    EXPECT_THAT(ColorOf(caster), IsColor(test::kWhite));
    // Compares the top byte of the packed colour: below 160 of 255 the unit is clearly darker than
    // the white it has when the close-up is over.
    EXPECT_LT(ColorOf(other) >> 24, 0xA0u);

    SignalSlot::ExcBattlePauseEvent(true, true);
    // The close-up ends within the next 1.5 seconds of running time, so two seconds would have
    // finished it if the pause did not hold it. The caster stays idle until the battle goes on.
    RunSeconds(2);
    EXPECT_TRUE(TransparentBlack::Instance().Visible());
    EXPECT_EQ(caster.Clip(), "idle");
    SignalSlot::ExcBattlePauseEvent(false, true);
    RunSeconds(0.1f);
    EXPECT_EQ(caster.Clip(), "bigskill");

    RunSeconds(1.4f);
    EXPECT_THAT(ColorOf(other), IsColor(test::kWhite));
    EXPECT_THAT(caster.entity->LocalScale(), IsNear(1, 1, 1));

    Launch(2, kBigSkill);
    EXPECT_FALSE(TransparentBlack::Instance().Visible()) << "the enemy gets no close-up";
}

TEST_F(UnitView, ASecondCloseUpProlongsTheFirstOnlyIfItNeedsLonger) {
    // The second close-up starts at 0.5. With 1 second it would end at 1.5, before the first one's
    // 2.0, and changes nothing; with 2 seconds it moves the end to 2.5.
    for (const auto& [second, end] : {std::pair(1.0f, 2.0f), std::pair(2.0f, 2.5f)}) {
        FrontCamera::Show()->StartFeature(1, 2);
        RunSeconds(0.5f);
        FrontCamera::Show()->StartFeature(2, second);
        // Together with the 0.5 above this stops 0.1 before the expected end, and the 0.2 below go
        // 0.1 past it.
        RunSeconds(end - 0.6f);
        EXPECT_TRUE(TransparentBlack::Instance().Visible());
        RunSeconds(0.2f);
        EXPECT_FALSE(TransparentBlack::Instance().Visible());
    }
}

TEST_F(UnitView, AOneShotEffectLastsAsLongAsItsClipAndWaitsOutPausesAndCloseUps) {
    const Shown unit = Place(1, 1);
    for (const char* bone : {"", "Chest_Buff"}) Deliver(MakeRef<zone::UnitEffectEvent>(1, Effect(kSpark, bone)));
    AwaitLoads();
    // A pause begins and ends inside the close-up. Its end must not set the effects going again
    // while the close-up still holds them.
    SignalSlot::ExcFeatureStart(2);
    SignalSlot::ExcBattlePauseEvent(true, true);
    SignalSlot::ExcBattlePauseEvent(false, true);
    RunSeconds(1);
    SignalSlot::ExcFeatureOver();
    // The second spent in the close-up does not count: after 0.2 both effects are still there, and
    // 0.4 later they are gone.
    RunSeconds(0.2f);
    ASSERT_EQ(All<UnitEffectMono>().size(), 2u);
    // The expected direction is a tilt of 25 degrees, whose sine is 0.4226 and cosine 0.9063.
    for (const UnitEffectMono* effect : All<UnitEffectMono>())
        EXPECT_THAT(effect->GetEntity().Forward(), IsNear(0, -0.4226f, 0.9063f)) << "flat, like its unit";
    RunSeconds(0.4f);
    EXPECT_TRUE(All<UnitEffectMono>().empty());
}

TEST_F(UnitView, ABuffsEffectAndAvatarEndWithItHoweverSoon) {
    zone::BuffTemplate& buff = content.Buff(kBuff);
    buff.BindingEffect = Effect(kSpark, "Foot_Buff");
    buff.MakeAvatar = true;
    buff.UnitFileName = kSpark;
    const Shown unit = Place(1, 0);
    // The unit as it was before the buff: one child, its own model shown and no effect. Waiting
    // for the loads first gives a late effect or avatar the chance to appear wrongly.
    const auto expectPlain = [&] {
        AwaitLoads();
        EXPECT_EQ(unit.entity->ChildCount(), 1);
        EXPECT_TRUE(unit.record->kilnGameObject->IsActive());
        EXPECT_TRUE(All<UnitEffectMono>().empty());
    };
    BeginBuff(1);
    // Ended before a frame has run, so whatever the buff began to load must be dropped when it
    // arrives.
    EndBuff(1);
    expectPlain();

    BeginBuff(1);
    // Beginning a buff that is already on must not hang a second effect on the unit.
    BeginBuff(1);
    RunSeconds(2);
    EXPECT_FALSE(unit.record->kilnGameObject->IsActive());
    EXPECT_EQ(unit.entity->GetAllInTree<UnitEffectMono>(engine::Search::All).size(), 1u);
    EndBuff(1);
    expectPlain();

    BeginBuff(1);
    Kill(1, 1);
    EndBuff(1);
    RunSeconds(3);
    EXPECT_FALSE(unit.entity) << "its corpse fades, though the avatar was to";
}

TEST_F(UnitView, ATransformedUnitActsInItsNewShape) {
    BigSkill(kBigSkill);
    zone::BuffTemplate& buff = content.Buff(kBuff);
    buff.MakeAvatar = true;
    buff.UnitFileName = kBoardModel;
    const Shown unit = Place(1, 0);
    BeginBuff(1);
    RunSeconds(0.1f);
    ASSERT_FALSE(unit.record->kilnGameObject->IsActive());
    Launch(1, kBigSkill);
    RunSeconds(0.6f);
    EXPECT_EQ(unit.Clip(), "bigskill");
    // No time runs before the next check, so the unit's own model must take up the running clip at
    // once instead of starting from idle.
    EndBuff(1);
    EXPECT_EQ(unit.Clip(), "bigskill") << "it ends the move in its own";
}

TEST_F(UnitView, ATransformedUnitKeepsTheEffectsOnIt) {
    for (const int id : {kBuff, kBuff + 1, kBuff + 2}) content.Buff(id).BindingEffect = Effect(kSpark, "Foot_Buff");
    content.Buff(kBuff).MakeAvatar = true;
    content.Buff(kBuff).UnitFileName = kBoardModel;
    const Shown unit = Place(1, 0);
    const auto countShown = [&] {
        RunSeconds(0.1f);
        return unit.entity->GetAllInTree<UnitEffectMono>().size();
    };
    // Buff 31 and the transforming buff 30 give two effects. Buff 32, begun in the new shape,
    // makes three. Ending 30 takes away just its own effect, and beginning it again brings back
    // the third.
    BeginBuff(1, kBuff + 1);
    BeginBuff(1);
    EXPECT_EQ(countShown(), 2u);
    BeginBuff(1, kBuff + 2);
    EXPECT_EQ(countShown(), 3u);
    EndBuff(1);
    EXPECT_EQ(countShown(), 2u);
    BeginBuff(1);
    EXPECT_EQ(countShown(), 3u);
    SignalSlot::ExcBattleGameOverEvent(true);
    EXPECT_EQ(countShown(), 0u);
}

TEST_F(UnitView, OnlyAFinalDeathIsAKillAndFadesAway) {
    std::vector<int> killed;
    SignalSlot::Instance().KillUnitEvent.Add([&](int, int, uint8_t, int id) { killed.push_back(id); });
    const Shown unit = Place(1, 0);
    // What it was said to be before no longer counts: a skill may have blessed or cursed it.
    DeliverTo(1, EventWith(&TVXRebirthEvent::IsCanRebirth, false));
    // The time for rebirth makes this death a passing one, although the event before it said
    // otherwise: the body stays for three seconds and no kill is reported.
    Kill(1, 2, /*rebirthTimeMS=*/3000);
    RunSeconds(3);
    EXPECT_EQ(unit.Clip(), "die");
    SetHP(1, 50);
    DeliverTo(1, MakeRef<zone::UnitRebirthEvent>());
    EXPECT_EQ(unit.Clip(), "idle");
    EXPECT_TRUE(killed.empty());

    DeliverTo(1, EventWith(&TVXRebirthEvent::IsCanRebirth, true));
    // Without a rebirth time the death is final, even though the unit was just said to be able to
    // return.
    Kill(1, 2);
    // This pause has false as its second argument and does not stop the fading: after 2 seconds
    // the body is half transparent, and 0.6 later it is gone. The pauses with true in the other
    // tests do hold the figures.
    SignalSlot::ExcBattlePauseEvent(true, false);
    RunSeconds(2);
    EXPECT_EQ(unit.Clip(), "die");
    EXPECT_NEAR(unit.entity->GetInTree<engine::MeshRenderer>()->SharedMaterial()->ColorOf("_clrBase").a, 0.5f, 0.02f);
    RunSeconds(0.6f);
    EXPECT_FALSE(unit.entity);
    EXPECT_TRUE(All<NamePanel>().empty());
    EXPECT_THAT(killed, ElementsAre(1));
}

TEST_F(UnitView, ALockedModelDoesNotFlinchUntilItHasCheered) {
    const Shown unit = Place(1, 0);
    auto& animator = Require(unit.entity->GetInTree<ui::AnimaterMono>());
    animator.buffLock(true);
    // While the lock is on, a hurt is ignored. PlayWin gets through, its clip ends between 3.9 and
    // 4.1 seconds, and after it the hurt below is shown again.
    animator.PlayHurt();
    EXPECT_EQ(unit.Clip(), "idle");
    animator.PlayWin();
    RunSeconds(3.9f);
    EXPECT_EQ(unit.Clip(), "win");
    RunSeconds(0.2f);
    EXPECT_EQ(unit.Clip(), "idle");
    animator.PlayHurt();
    EXPECT_EQ(unit.Clip(), "hurt");
}

TEST_F(UnitView, APauseHoldsAFigureInMidMoveUntilTheBattleGoesOnOrIsOver) {
    const Shown unit = Place(1, 0);
    Require(unit.entity->GetInTree<ui::AnimaterMono>()).PlayHurt();
    SignalSlot::ExcBattlePauseEvent(true, true);
    // Longer than the hurt clip lasts, as the same two seconds after the pause bring the unit back
    // to idle.
    RunSeconds(2);
    EXPECT_EQ(unit.Clip(), "hurt");
    SignalSlot::ExcBattlePauseEvent(false, true);
    RunSeconds(2);
    EXPECT_EQ(unit.Clip(), "idle");

    SignalSlot::ExcBattlePauseEvent(true, true);
    // The second pause is not lifted, so the battle's end has to set the skeleton going again by
    // itself.
    SignalSlot::ExcBattleGameOverEvent(true);
    EXPECT_TRUE(unit.entity->GetInTree<skeleton::Skeleton>()->Enabled());
}

TEST_F(UnitView, AUnitThatLeavesAtOnceGetsNoNamePanel) {
    Place(1, 0);
    Enter(2, 0);
    // Delivered before the loads are awaited, so the unit is told to leave while its model may
    // still be on the way. The one panel left belongs to unit 1.
    DeliverTo(2, MakeRef<TVXIntoNextEvent>());
    AwaitLoads();
    EXPECT_EQ(All<NamePanel>().size(), 1u);
}

TEST_F(UnitView, NumbersStayReadableAtAnySpeedAndBarsShowForAMoment) {
    Place(1, 1);
    NamePanel& panel = *All<NamePanel>().at(0);
    engine::Time::SetScale(3);
    SetHP(1, 32);
    // The hit of 0 shows no number, and neither does the tip below for unit 2, which is not on the
    // field. Scales tell the rest apart: healing 1.5, a critical hit 2, words and MP 1.
    for (const int hp : {0, -50}) Hit(1, hp);
    Hit(1, 68, true);
    auto words = EventWith(&TVXFlyWordTipsEvent::tips, "dodge");
    DeliverTo(1, words);
    DeliverTo(1, EventWith(&TVXModifyMPEvent::mp, -5));
    SignalSlot::ExcTipsEvent(2, TipsType::HP, 7);
    RunSeconds(0.4f);
    EXPECT_THAT(Floaters(), testing::UnorderedElementsAre("+50 x1.5", "-68 x2", "Dodge x1", "-5 x1"));
    // The bar follows SetHP, 32 of 100, and is not moved by the hits.
    EXPECT_FLOAT_EQ(panel.sldHP->Value(), 0.32f);
    EXPECT_EQ(panel.sldHP->Direction, widgets::Fill::Leftward);
    EXPECT_TRUE(panel.sprSldEffect->IsRunning());

    RunSeconds(0.5f);
    EXPECT_TRUE(Floaters().empty());
    EXPECT_FALSE(panel.sldHP->IsRunning());
}

TEST_F(UnitView, OfManyNumbersAtOnceTheNewestShows) {
    constexpr int kHits = 30;
    Place(1, 1);
    for (int hp = 1; hp <= kHits; ++hp) Hit(1, hp);
    RunSeconds(0.1f);
    // The older numbers are given up so that the 30 do not pile up; the blank after -30 below
    // closes the number before its scale.
    EXPECT_LT(Floaters().size(), 10u);
    EXPECT_THAT(Floaters(), testing::Contains(testing::StartsWith("-30 ")));
}

TEST_F(UnitView, ScriptsReadTheRecordAndHearAViewOfTheirOwn) {
    const Shown unit = Place(4, 1);
    StartLua();
    app::TarvexLuaEngine::Lua()->Set("record", ToValue(unit.record));
    Lua(R"(
        view = K3DZoneUnit(record.unit.zoneUnit, nil, nil)
        heard = ""
        view.onHurt = function(hit) heard = heard .. hit.hp end
        view.OnBigSkillLaunchChange = function() heard = heard .. tostring(view.IsBigSkillCanLaunch) end)");
    Hit(4, 9);
    DeliverTo(4, EventWith(&TVXBigSkillLaunchEvent::IsCanLaunch, true));
    // A disposed view calls back no more, so the hit of 1 is not heard, but its HPPercent still
    // follows the unit to 0.25.
    Lua("view:Dispose()");
    Hit(4, 1);
    SetHP(4, 25);
    // 9 is the hit and true the launch that were heard before Dispose; after them come the ID 4
    // and the values read straight from the view and the record. The last -1 is the ID of a record
    // that belongs to no unit.
    EXPECT_EQ(Lua(R"(return table.concat({heard, record.ID, view.HPPercent, view.MPPercent, view.Scale.x,
                                   record.kilnGameObject.Name, record:RemainMP(), TarvexUnitDimic().ID}, " "))"),
              Value(fmt::format("9true 4 0.25 0 -1 {} 0 -1", kBoardModel)));
}

}  // namespace
}  // namespace tarvex::battle
