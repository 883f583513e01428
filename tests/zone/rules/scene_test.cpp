/*
 * Runs a whole battle scene through its phases: forming up, fighting, fleeing, executions,
 * reinforcements and the move to the next stage. The tests place units by side and position,
 * switch the scene into a state and let time pass until a condition holds, then check positions,
 * unit states and recorded events. The field's limits recur throughout: fighters are kept between
 * 7 and 23 across and between 4 and 16 down, and whoever passes 28 has left. Handlers are attached
 * before the phase that fires them is started.
 */
#include "support/battle/battle_fixture.h"
#include "zone/rules/scene/battle_objects.h"
#include "zone/rules/tarvex_zone_factory.h"
#include "zone/rules/unit/stage_states.h"

namespace tarvex::battle {
namespace {

using testing::HasSubstr;
using testing::SizeIs;
using zone::Vector2;

using BattleScene = test::BattleTest;

TEST_F(BattleScene, PlacesFormationsAndReinforcements) {
    EXPECT_EQ(Cast<TarvexZoneFactory>(zone::TemplateManager::Factory())->TarvexScene.Lock(), scene);
    EXPECT_EQ(Field().GetFormatePosition(0, 4), Vector2(5, 10.05f));
    EXPECT_EQ(Field().GetFormatePosition(1, 0), Vector2(22.9f, 5));
    // An index without a place in the formation raises an exception instead of giving some default
    // position.
    EXPECT_THROW(Field().GetFormatePosition(0, 9), Exception);
    EXPECT_EQ(Field().GetRescuePosition(0, 5), Vector2(7.5f, 8.2f));

    HeroInfo();
    const auto lurker = MakeRef<TarvexUnitProperties>();
    lurker->ExtraData1 = 2, lurker->ExtraData2 = 1;
    EXPECT_EQ(Require(Field().AddTarvexUnit(kHero, 1, 0, 0, lurker, true)).X(), 22.5f);
}

TEST_F(BattleScene, LeavesOutAUnitThatCannotBeMade) {
    // Without properties the unit cannot be set up. The caller gets null, the error is logged, and
    // no half-made object may remain in the scene after the next tick.
    HeroInfo().Properties = nullptr;
    EXPECT_EQ(Field().AddTarvexUnit(kHero, 1, 0, 0), nullptr);
    Tick();
    EXPECT_EQ(Field().allObjsCount(), 0);
    EXPECT_THAT(Logged(), HasSubstr("TarvexUnit单位初始化错误!"));
}

TEST_F(BattleScene, GoesFromFormingUpThroughAFightToTheNextStage) {
    Attributes().HP = 5000;
    auto& ours = Hero(0, 3, 5);
    auto& theirs = Hero(1, 27, 15, 2);
    // Forming up does not start the fight by itself here. The handler does so once both sides are
    // ready, and it must be in place before BeginFormate.
    Field().OnFormateReady.Add([&] { Fight(); });
    Field().BeginFormate();
    ASSERT_TRUE(RunUntil([&] { return Field().IsInGuard(); }));
    // Both units started outside the fighting area, at 3 and 27, and must have walked in past its
    // limits.
    EXPECT_GT(ours.X(), 7);
    EXPECT_LT(theirs.X(), 23);

    ASSERT_TRUE(RunUntil([&] { return theirs.IsDead(); }));
    // They began ten units apart vertically, so the fight has to close that gap as well as the
    // horizontal one.
    EXPECT_LE(std::abs(ours.Y() - theirs.Y()), 2.5f);
    EXPECT_THAT(Events<TVXStatisticEvent>(), SizeIs(1));

    Run(500);
    bool hasLeft = false;
    Field().OnIntoNext.Add([&] { hasLeft = true; });
    Field().BeginGotoNext();
    ASSERT_TRUE(RunUntil([&] { return hasLeft; }));
    Tick();
    EXPECT_GE(ours.X(), 28);
    EXPECT_THAT(Events<TVXIntoNextEvent>(), SizeIs(1));
}

TEST_F(BattleScene, KeepsFightersInsideEverySecondTick) {
    auto& hero = Hero(0, 2, 30);
    Field().SetSceneFightStart(true);
    Tick();
    EXPECT_EQ(hero.Pos(), Vector2(7, 16));
    // The new position lies beyond two limits at once. The next tick leaves it alone, and the one
    // after brings it to the nearest corner.
    hero.setPos(40, 1, false);
    Tick();
    EXPECT_EQ(hero.X(), 40);
    Tick();
    EXPECT_EQ(hero.Pos(), Vector2(23, 4));
}

TEST_F(BattleScene, AFleeingUnitDiesOffTheFieldForGood) {
    // The unit has a rebirth ready after 100 ms. Waiting ten times as long after its death shows
    // that fleeing forfeits it.
    Attributes().rebirthTimes = 1, Attributes().rebirthTimeMS = 100;
    auto& coward = Hero(1, 20);
    // The list may contain null entries.
    Field().BeginEscape({&coward, nullptr});
    Tick(2);
    Fight();
    ASSERT_TRUE(RunUntil([&] { return coward.IsDead(); }));
    Run(1000);
    EXPECT_GT(coward.X(), 28);
    EXPECT_TRUE(coward.IsDead());
}

TEST_F(BattleScene, AnExecutionNeedsNoNormalSkill) {
    HeroInfo().BaseSkillID = nullptr;
    auto& killer = Hero(0, 14);
    auto& victim = Hero(1, 16);
    // The blow is delayed by 500 ms, so the victim is still alive after 400 and dead well before
    // 1400.
    Field().ChangeToSecKillState(killer, &victim, 500);
    Run(400);
    EXPECT_FALSE(victim.IsDead());
    Run(1000);
    EXPECT_TRUE(victim.IsDead());
    EXPECT_THAT(Events<TVXModifyHPEvent>(), SizeIs(1));
}

TEST_F(BattleScene, ACharmedUnitAttacksOnlyAlliesOfAnotherKind) {
    using enum zone::SkillTemplate::CastTarget;
    auto &self = Hero(0), &twin = Hero(0), &ally = Hero(0, 15, 10, 2), &enemy = Hero(1);
    EXPECT_FALSE(Field().IsAttackable(self, enemy, Enemy, false)) << "it has not been seen inside yet";
    // The result is dropped on purpose: asking a unit whether it is inside also notes that it has
    // been seen there, and until then it cannot be attacked.
    for (auto* unit : {&twin, &ally, &enemy}) unit->isInside();
    EXPECT_TRUE(Field().IsAttackable(self, enemy, Enemy, false));
    EXPECT_TRUE(Field().IsAttackable(self, ally, Alias, false));
    // The charm reverses whom a skill against enemies may hit. Allies become targets, except those
    // made from the same template, and real enemies no longer qualify.
    self.GetVirtual()->hasNOCONTROLBuff = true;
    EXPECT_TRUE(Field().IsAttackable(self, ally, Enemy, false));
    EXPECT_FALSE(Field().IsAttackable(self, twin, Enemy, false));
    EXPECT_FALSE(Field().IsAttackable(self, enemy, Enemy, false));
}

TEST_F(BattleScene, ThreeOrbsChooseAnElementSkill) {
    Attributes().IsElement = true;
    GiveSkill(20, TarvexSkillType::SmallSkill).elementJoinType = ElementJoinType::IceFireThunder;
    PropertiesOf(content.Item(1)).elementType = ElementType::Thunder;
    PropertiesOf(content.Item(2)).elementType = ElementType::Ice;
    PropertiesOf(content.Item(3)).elementType = ElementType::Fire;
    auto& mage = Hero(1);
    // The order of the orbs does not matter, as Thunder, Ice and Fire still form IceFireThunder.
    // The fourth orb does not alter the set of three.
    for (const int item : {1, 2, 3, 2}) mage.AddElementItem(item);
    Tick();
    EXPECT_EQ(Field().GetEnemyElementJoinType(), "IceFireThunder");
    mage.getNextQueueSkill(true);
    EXPECT_EQ(mage.currentSkill->ID, 20);
    Tick();
    // Using the element skill spends the orbs, so the next choice falls back to the normal attack.
    mage.getNextQueueSkill(true);
    EXPECT_EQ(mage.currentSkill->ID, kNormalAttack);
    EXPECT_THAT(Events<TVXElementItemEvent>(), SizeIs(0));
}

TEST_F(BattleScene, OrbsChooseAmongTheSkillsOfATransformation) {
    constexpr int kForm = 2, kFormSkill = 43;
    Attributes().IsElement = true;
    GiveSkill(20, TarvexSkillType::SmallSkill).elementJoinType = ElementJoinType::IceIceIce;
    // Both skills ask for the same three orbs but belong to different forms. Which one is chosen
    // depends on the skill list in force, which the buff replaces while it lasts.
    GiveSkill(kFormSkill, TarvexSkillType::SmallSkill, kForm).elementJoinType = ElementJoinType::IceIceIce;
    MakeBuff(5, TarvexBuffType::eNONE);
    content.Buff(5).UnitChangeSkills = true;
    content.Buff(5).UnitSkills = HeroInfo(kForm).Skills;
    PropertiesOf(content.Item(1)).elementType = ElementType::Ice;
    auto& mage = Hero(1);
    // Adds a full set of orbs on each call, since the previous choice has used up the last set.
    const auto chosen = [&] {
        for (int orb = 0; orb < 3; ++orb) mage.AddElementItem(1);
        Tick();
        mage.getNextQueueSkill(true);
        return mage.currentSkill;
    };
    EXPECT_EQ(chosen(), mage.getSkill(20));
    mage.AddBuff(5);
    EXPECT_EQ(chosen(), mage.getSkill(kFormSkill));
    mage.RemoveBuff(5);
    EXPECT_EQ(chosen(), mage.getSkill(20));
    EXPECT_THAT(Logged(), testing::Not(HasSubstr("元素组合技能重复"))) << "no two of one form share their orbs";
}

TEST_F(BattleScene, OnlyTheBorderFollowsTheExchangeRate) {
    // A rate of 1.5 moves the border out to 28.5, while the inner and outer limits keep the 23 and
    // 28 used by the other tests.
    Field().InitData({}, /*sceneWidth=*/18, /*exchangeRate=*/1.5f, /*maxBodyWidth=*/2);
    EXPECT_EQ(Field().BorderRightX(), 28.5f);
    EXPECT_EQ(Field().InsideRightX(), 23);
    EXPECT_EQ(Field().OutsideRightX(), 28);
}

TEST_F(BattleScene, AReinforcementWalksUpToItsFrontAndWaits) {
    // Without this, units could go on guard by themselves instead of staying in the waiting state
    // that is checked below.
    TarvexUnit::UseAutoGuard(false);
    Hero(0, 12);
    Field().ChangeToWaitState();
    auto& level = Require(Field().AddTarvexUnit(kHero, 1, 0, 1, nullptr, /*isRescue=*/true));
    auto& sent = Require(Field().AddTarvexUnit(kHero, 1, 1, 2, nullptr, /*isRescue=*/true, Vector2(18, 11)));
    Tick(2);
    EXPECT_TRUE(level.IsInState<TarvexUnit::StateStoryRescueEnter>());
    ASSERT_TRUE(
        RunUntil([&] { return level.IsInState<TarvexUnit::StateWait>() && sent.IsInState<TarvexUnit::StateWait>(); }));
    // With no spot given, the newcomer stops level with the hero already standing at 12. The other
    // one was given a spot and stops exactly there.
    EXPECT_EQ(level.Pos(), Vector2(12, 8.2f));
    EXPECT_EQ(sent.Pos(), Vector2(18, 11));
}

TEST_F(BattleScene, ACloseUpFreezesOnlyTheSpellsOfOthers) {
    // A long life keeps the spells from expiring while their movement is compared.
    content.Spell(3).LifeTimeMS = 10'000;
    auto &star = Hero(0), &other = Hero(1), &secondStar = Hero(1);
    Fight();
    secondStar.SetBulletTimeEnable(true);
    secondStar.SetBulletTime(5000);
    const auto cast = [&](TarvexUnit& launcher, TarvexUnit& sender) {
        const auto data = Field().Templates().getSpell(3);
        return &Require(
            Field().AddSpell(data, MakeRef<zone::LaunchSpell>(), sender, launcher, 0, {}, 15, 2, 0, 0, nullptr));
    };
    // A spell keeps moving if the star launched it or is its sender, or if its launcher has bullet
    // time of its own. The last one has no such tie and must stop.
    const zone::InstanceSpell* running[] = {cast(star, other), cast(other, star), cast(secondStar, other)};
    const zone::InstanceSpell* frozen = cast(other, other);
    Tick();

    Field().FeatureStart(star.ID());
    const float x = frozen->X();
    Tick(2);
    EXPECT_EQ(frozen->X(), x);
    for (const auto* spell : running) EXPECT_GT(spell->X(), x);
    // The frozen spell is held, not removed, so it goes on from the same place once the close-up
    // ends.
    Field().FeatureOver();
    Tick();
    EXPECT_GT(frozen->X(), x);
}

TEST_F(BattleScene, AnExecutionerWalksUpAndStrikesOnce) {
    auto &killer = Hero(0, 9), &victim = Hero(1, 20);
    Field().ChangeToWaitState();
    Field().ChangeToSecKillState(killer, &victim, 0);
    ASSERT_TRUE(RunUntil([&] { return victim.IsDead(); }));
    // The killer starts eleven units away and must come within three before the blow lands.
    EXPECT_GE(killer.X(), 17);
    Run(1000);
    EXPECT_TRUE(killer.IsInState<TarvexUnit::StateWait>());
    // Counted a full second after the death, so a repeated strike would show up as a second event.
    ASSERT_THAT(Events<TVXModifyHPEvent>(), SizeIs(1));
    EXPECT_EQ(Events<TVXModifyHPEvent>()[0]->hp, -300);
}

}  // namespace
}  // namespace tarvex::battle
