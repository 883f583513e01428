/*
 * Pins down what one blow between a hero and a foe does, from the roll for a miss through defence,
 * criticals, immunities and shields to rage, records and tips. The tests set attributes on the two
 * units, then either call a formula directly or send a whole blow through Hit, and compare the
 * result and the flushed events with worked-out numbers. Rates such as HitRate are in
 * ten-thousandths, so 2500 is a quarter. Several tests carry shields, guards or attributes over
 * from one blow to the next, so their statements depend on their order.
 */
#include "zone/rules/combat/combat_fixture.h"

namespace tarvex::battle {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;
using enum TarvexAttackPropType;
using enum UnitBattleStatus;
using Kind = TarvexBuffType;

class Hits : public CombatTest {
protected:
    TVXFormulaHelper& formulas = TVXFormulaHelper::GetInstance();
    // The formulas read these mirror properties, so a write through either reference counts from
    // the next call on, with no step in between.
    TarvexUnitProperties& ours = *hero.mMirrorProp;
    TarvexUnitProperties& theirs = *foe.mMirrorProp;
};

TEST_F(Hits, ArmourAndResistanceFollowTheCurveUpToTheCap) {
    // Effects are in ten-thousandths: a defence of 4800 gives 3842, which takes 38.42 percent off.
    // Negative defence counts as none, the curve flattens sharply after 140, where one more point
    // adds just 0.17, and 6600 is the ceiling however high the defence.
    const std::pair<int, float> cases[] = {{-50, 0},         {140, 530.30f},   {141, 530.47f}, {2800, 1642.51f},
                                           {3200, 2400.29f}, {4300, 2842.66f}, {4800, 3842},   {6200, 4306.34f},
                                           {6600, 5122.33f}, {7600, 5458.13f}, {100000, 6600}};
    for (const auto& [defence, effect] : cases) {
        theirs.PhysicsDefense = defence;
        EXPECT_NEAR(foe.GetPhyArmorEffect(foe, hero), effect, 0.01) << defence;
    }
    // The loop raised physical defence alone, so magic resistance must still be zero.
    EXPECT_EQ(foe.GetMagicResistEffect(foe, hero), 0);
}

TEST_F(Hits, DamageAndHealingTakeEachSidesRates) {
    // The curve gives 3842 for 4800. The flat rate adds 500 and the attacker's piercing removes
    // 342, which leaves 4000, so 60 percent of the damage gets through before the 1.25 is applied.
    // The fraction is cut off.
    theirs.PhysicsDefense = 4800, theirs.defPoro = 500, ours.ReducePhysicsDefense = 342, ours.hurtPoro = 12500;
    EXPECT_EQ(foe.GetPhyDamage(1001, hero, foe), 750) << "1001 x 0.6 x 1.25 = 750.75";
    // Piercing may push resistance below zero: 500 - 3000 = -2500, which turns into a quarter more
    // damage instead of being held at nothing.
    theirs.magicDefPoro = 500, ours.ReduceMagicDefense = 3000, ours.magicHurtPoro = 5000;
    EXPECT_EQ(foe.GetMagicDamage(1000, hero, foe), 625) << "pierced below nothing: 1000 x 1.25 x 0.5";
    ours.CureAllAddRate = 5000, ours.curePoro = 12500, theirs.healPoro = 5000;
    EXPECT_EQ(foe.GetRecValue(100, hero, foe), 93) << "100 x 1.5 x 1.25 x 0.5 = 93.75";
}

TEST_F(Hits, OneRollDecidesMissAndDodge) {
    const struct {
        int hitRate, dodgeRate, roll;
        UnitBattleStatus status;
    } cases[] = {{9000, 2000, 2000, eDodge}, {9000, 2000, 2001, eNone}, {9000, 2000, 9000, eNone},
                 {9000, 2000, 9001, eMiss},  {10000, 0, 0, eDodge},     {10000, 0, 9999, eNone},
                 {0, 0, 2500, eNone},        {0, 0, 2501, eMiss}};
    for (const auto& c : cases) {
        ours.HitRate = c.hitRate;
        theirs.DodgeRate = c.dodgeRate;
        RollNext(c.roll);
        EXPECT_EQ(formulas.IsMissHit(hero, foe, nullptr), c.status) << c.roll;
    }
    EXPECT_EQ(formulas.IsMissHit(hero, hero, nullptr), eNone) << "an ally is never missed";
    Give(hero, Kind::eNOCONTROL);
    EXPECT_EQ(formulas.IsMissHit(hero, hero, nullptr), eMiss) << "unless under a charm";

    // HitRate is still 0 from the last row of the table, so this blow misses. With both rates at
    // 10000 the next one is dodged, because dodging takes its share of the roll first. The miss is
    // shown on the attacker and the dodge on the target.
    EXPECT_EQ(Hit(), 0);
    ours.HitRate = theirs.DodgeRate = 10000;
    EXPECT_EQ(Hit(), 0);
    EXPECT_THAT(FlushCommands(), ElementsAre(Tip(hero, "miss"), Tip(foe, "dodge")));
}

TEST_F(Hits, TheCriticalChanceIsStrikeLessDefence) {
    const struct {
        // The chance is what the strike value earns plus the strike rate, less the same two for
        // the defender. In the last row 5000 - 369 - 2000 leaves 2631 as the share of a defence of
        // 3000. Strike value alone stops at 6600.
        int strike, strikeRate, defence, defenceRate, chance;
    } cases[] = {{80, 0, 0, 0, 642},       {1000, 0, 0, 0, 1644},     {2200, 0, 0, 0, 3546},
                 {2400, 0, 0, 0, 5008},    {3000, 0, 0, 0, 5650},     {10000, 0, 0, 0, 6600},
                 {0, 5000, 80, 0, 4740},   {0, 5000, 1000, 0, 4331},  {0, 5000, 2000, 0, 3540},
                 {0, 5000, 2300, 0, 3089}, {0, 5000, 3000, 369, 2000}};
    for (const auto& c : cases) {
        ours.CriticalStrike = c.strike, ours.CriticalStrikeRate = c.strikeRate;
        theirs.CriticalStrikeDefense = c.defence, theirs.CriticalStrikeDefenseRate = c.defenceRate;
        // The chance itself still succeeds and one above it fails, which fixes both the number and
        // the inclusive comparison.
        RollNext(c.chance);
        EXPECT_TRUE(formulas.IsCritical(hero, foe, nullptr)) << c.chance;
        RollNext(c.chance + 1);
        EXPECT_FALSE(formulas.IsCritical(hero, foe, nullptr)) << c.chance;
    }
}

TEST_F(Hits, ACriticalStrikeNeverDoesLessAndAScriptMayVetoAForcedOne) {
    // The script exists but defines no GenMustCrit. The failed call is logged, as checked below,
    // and the forced critical stands.
    Script("skillTemplate", "");
    EXPECT_EQ(Hit(), 750);
    hero.SetMustCritNextAction();
    EXPECT_EQ(Hit(), 1125);
    // A critical starts at 1.5 times the damage. Adding 1.0 and taking off 0.5 gives 2.0, so 750
    // becomes 1500. The forced critical from before is still in effect.
    ours.CricalStrikeDamageAddRate = 10000, theirs.CricalStrikeDamageReduceRate = 5000;
    EXPECT_EQ(Hit(), 1500);
    EXPECT_TRUE(logged.Contains("lua skillTemplate GenMustCrit call "));

    Lua("function GenMustCrit(id) return id == 0 end");
    EXPECT_EQ(Hit(), 750);
    ours.CriticalStrikeRate = 5000;
    EXPECT_EQ(Hit(), 1500) << "the veto does not touch a rolled one";
    // The factor would now be 1.5 + 1.0 - 2.0 = 0.5, but it is held at 1, so the blow does its
    // plain 750.
    theirs.CricalStrikeDamageReduceRate = 20000;
    EXPECT_EQ(Hit(), 750);
}

TEST_F(Hits, TheNormalAttackStealsReflectsAndEnrages) {
    hero.mUnit->SetCurrentHP(5000);
    foe.mUnit->SetCurrentMP(30);
    // The rates are 25 percent drained and 12.5 percent reflected, while StealMP is a plain
    // amount. The foe has only 30 of the 50 to give.
    ours.AbsorbHP = 2500, ours.StealMP = 50, theirs.ReboundPhyAtt = 1250;
    EXPECT_EQ(Hit(Blow(MAGIC)), 750) << "without a skill it is physical";

    EXPECT_EQ(hero.mUnit->CurrentHP(), 5000 + 250 - 93) << "a quarter of its might, and an eighth of the damage";
    EXPECT_EQ(hero.mUnit->CurrentMP(), 30);
    // The 30 stolen points are gone before the rage for being wounded is added. In the other order
    // the foe would end with a different amount.
    EXPECT_EQ(foe.mUnit->CurrentMP(), 73) << "750 x 20 / 450 + 40";
    const auto changes = Flush<TVXValidateHPEvent>();
    ASSERT_EQ(changes.size(), 3u);
    // The drain comes first, then the reflection, then the wound itself. Losses are stored as
    // negative numbers.
    EXPECT_THAT((std::array{changes[0]->absorbHP, changes[1]->reboundHP, changes[2]->hitHP}),
                ElementsAre(250, -93, -750));

    EXPECT_EQ(Hit(Blow(MAGIC, /*skillID=*/404)), 750);
    EXPECT_EQ(hero.mUnit->CurrentHP(), 5157) << "magic is neither drained nor reflected";
}

TEST_F(Hits, RageComesFromAttacksWoundsAndKills) {
    foe.mUnit->SetMaxHP(1000);
    // Rage for a wound is damage x 20 / (4.5 percent of the maximum HP) + 40, cut to a whole
    // number. With 1000 HP the divisor is 45, so 1000 damage gives 444 + 40. No damage gives
    // nothing, not even the 40.
    for (const auto& [damage, rage] : {std::pair{0, 0}, {1, 40}, {45, 60}, {1000, 484}}) {
        EXPECT_EQ(formulas.GetUnitHitedAddMP(foe, damage), rage) << damage;
    }
    for (const int hp : {600, 1400, 2600}) {
        foe.mUnit->SetMaxHP(hp);
        EXPECT_EQ(formulas.GetUnitHitedAddMP(foe, hp * 45 / 1000), 60) << "4.5 % of " << hp;
    }
    // An attack is worth 80 by itself, and MPExtra is added on top.
    ours.MPExtra = 5, ours.KillRewardMP = 25;
    EXPECT_EQ(formulas.GetUnitAttckAddMP(hero), 85);

    hero.OnUnitDead(*hero.mUnit);
    // DeadAwardMP is a chance, not an amount: 4999 falls just short of the roll used here and 5000
    // meets it.
    theirs.DeadAwardMP = 4999;
    foe.OnUnitDead(*hero.mUnit);
    EXPECT_EQ(hero.mUnit->CurrentMP(), 0) << "nothing for one's own template, or above the chance";
    theirs.DeadAwardMP = 5000;
    // A kill is worth 300, and the killer's own KillRewardMP adds 25.
    foe.mUnit->kill(hero.mUnit);
    EXPECT_EQ(hero.mUnit->CurrentMP(), 325);

    ours.IsLaunchSkillAwardMP = false;
    EXPECT_EQ(formulas.GetUnitAttckAddMP(hero) + formulas.GetKillRewardMP(hero), 0);
}

TEST_F(Hits, TheFinalScalingRoundsHalvesToEvenAndSparesHealing) {
    // The script returns a global, so each row can change the raw damage without another script
    // being loaded.
    Script("7", "function OH_7() return amount end");
    const struct {
        int raw, percent, add, reduce, damage;
    } cases[] = {{1000, 15, 500, 0, 1207},
                 {5, 50, 0, 0, 7},
                 {7, 50, 0, 0, 11},
                 {1000, 0, 500, 3000, 750},
                 {-50, 50, 500, 0, -50}};
    for (const auto& c : cases) {
        Lua("amount = " + std::to_string(c.raw));
        theirs.dmgPoro = c.percent;
        ours.ExtraAddDamage = static_cast<std::int16_t>(c.add);
        theirs.ExtraReduceDamage = static_cast<std::int16_t>(c.reduce);
        EXPECT_EQ(Hit(Blow(PHYSICAL, 7)), c.damage);
    }
}

TEST_F(Hits, AFaultySkillScriptLeavesTheHitToTheNormalAttack) {
    const struct {
        const char* text;
        int damage;
        bool isScripted;
        // The first script tells its two arguments apart by Force: 0 x 1000 + 1 x 12.9 is cut to
        // 12, and swapped arguments would give 1000. Returning nothing is a valid result of 0,
        // whereas an error, a text or an absent function falls back to the normal attack.
        const char* logLine;
    } cases[] = {{"function OH_# (hitter, attacker) return attacker.mUnit.Force * 1000 + hitter.mUnit.Force * 12.9 end",
                  12, true, "造成效果 = 12"},
                 {"function OH_# () end", 0, true, "造成效果 = 0"},
                 {"function OH_# () error('broken') end", 750, false, "broken"},
                 {"function OH_# () return 'much' end", 750, false, " 技能OnHit出错: "},
                 {"function Other() end", 750, false, " 技能OnHit出错: "},
                 {"not Lua at all", 750, false, " 技能OnHit出错: "},
                 {nullptr, 750, false, "Load lua Faile : "}};
    for (const auto& c : cases) {
        // A script runs once per state, so each row needs an id of its own to have its text
        // loaded.
        const int id = ++nextID;
        SCOPED_TRACE(c.text ? c.text : "missing");
        if (c.text) Script(std::to_string(id), ReplaceAll(c.text, "#", std::to_string(id)));
        logged.Clear();
        EXPECT_EQ(Hit(Blow(PHYSICAL, id)), c.damage);
        EXPECT_TRUE(logged.Contains(c.logLine)) << logged.Text();
        const auto record = Flush<TVXValidateHitHPEvent>().at(0);
        // The second bit marks a blow settled by the skill's script and the first a normal attack.
        // After a fallback the record names no skill, even though the blow came from one.
        EXPECT_EQ(record->mask, c.isScripted ? 0b10 : 0b01);
        EXPECT_EQ(record->attackSkillID, c.isScripted ? id : 0);
        EXPECT_EQ(record->attackUnitID, hero.mUnit->ID());
    }
}

TEST_F(Hits, AHarmlessAttackStillRunsItsExtraFunction) {
    // The function's name is the buff function's name joined to the skill's id. It takes the
    // attacker first, the reverse of OH_7.
    Script("7", "function Mark_7(attacker, hitter) marked = hitter end  function OH_7() return 1 end");
    const auto source = Blow(PHYSICAL, 7);
    AttackPropertiesOf(source).buffFunctionName = "Mark";
    AttackPropertiesOf(source).isDamage = false;
    EXPECT_EQ(Hit(source), 0);
    EXPECT_TRUE(Lua("return marked == foe").Boolean());
    EXPECT_THAT(Flush<TVXValidateHitHPEvent>(), IsEmpty());

    // With script functions switched off, OH_7 and its result of 1 are passed over for the normal
    // attack.
    TVXTestHelper::GetInstance().SetUseLuaFunction(false);
    EXPECT_EQ(Hit(Blow(PHYSICAL, 7)), 750);
}

TEST_F(Hits, ImmunitiesStopTheirOwnKindOfDamage) {
    const struct {
        Kind kind;
        TarvexAttackPropType type;
        int damage;
        bool stopped;
    } cases[] = {{Kind::eINVINCIBLE, None, -5, true},   {Kind::ImmuneDamage, None, 5, true},
                 {Kind::ImmuneDamage, None, -5, false}, {Kind::eIMP, PHYSICAL, 5, true},
                 {Kind::eIMP, MAGIC, 5, false},         {Kind::eIMM, MAGIC, 5, true},
                 {Kind::eIMM, None, 5, false}};
    for (const auto& c : cases) {
        const int id = Give(foe, c.kind);
        auto source = Blow(c.type);
        const MitigatedDamage hit = foe.CalBuffEffect(hero, source, c.damage);
        EXPECT_EQ(hit.damage, c.stopped ? 0 : c.damage) << id;
        EXPECT_EQ(hit.status, c.stopped ? eImmunity : eHitAble) << id;

        test::Fill(source.FromSkill).ExpectTarget = zone::SkillTemplate::CastTarget::Alias;
        EXPECT_EQ(foe.CalBuffEffect(hero, source, c.damage).damage, c.damage) << "a friend's skill passes";
        foe.RemoveTargetBuff(id);
    }
}

TEST_F(Hits, ShieldsAreSpentInTurn) {
    // The first blow leaves 250 in the first shield. The second uses those 250 and 500 of the next
    // shield, leaving 100, so the third comes through with 750 - 100 = 650. The magic shield is
    // skipped all along and is then used up exactly by one magic blow.
    const int first = Give(foe, Kind::eSHP, 1000);
    const int second = Give(foe, Kind::eSHP, 600);
    const int magic = Give(foe, Kind::eSHM, 750);
    EXPECT_EQ(Hit(), 0);
    EXPECT_THAT(FlushCommands(), ElementsAre(Tip(foe, "absorb")));
    EXPECT_EQ(Hit(), 0);
    EXPECT_FALSE(foe.mUnit->GetBuffByID(first));
    EXPECT_EQ(Hit(), 650);
    EXPECT_FALSE(foe.IsContainBuff(second));
    EXPECT_EQ(Hit(Blow(MAGIC, 404)), 0);
    EXPECT_FALSE(foe.IsContainBuff(magic));
    EXPECT_EQ(PropertiesOf(content.Buff(first)).EffectValue, 1000) << "the registered template is untouched";
}

TEST_F(Hits, TakeNothingOnceTheBattleIsOver) {
    Field().ChangeToGameOverState();
    EXPECT_EQ(Hit(), 0);
    EXPECT_TRUE(Flush<TVXValidateHitHPEvent>().empty());
}

TEST_F(Hits, LocksKeepAUnitAlive) {
    foe.IsLockHP = true;
    EXPECT_EQ(Hit(), 0);
    EXPECT_EQ(Flush<TVXValidateHitHPEvent>().at(0)->damage, 750) << "the record has the full damage";

    foe.IsLockHP = false;
    // Two locks act as one: the second blow takes 749 of the remaining 750 so that 1 HP is left,
    // and a single tip is sent.
    Give(foe, Kind::eHPLOCK);
    Give(foe, Kind::eHPLOCK);
    foe.mUnit->SetCurrentHP(1500);
    EXPECT_EQ(Hit(), 750);
    EXPECT_EQ(Hit(), 749);
    EXPECT_THAT(FlushCommands(), ElementsAre(Tip(foe, "lockHP")));
}

TEST_F(Hits, AHeavyHitSparesThePlainOnesTheirReactionForThreeSeconds) {
    const auto reacts = [&](int damage, bool heavy) {
        auto source = Blow();
        source.OutIsDamage = true;
        source.OutHasKnockDown = heavy;
        foe.CalBuffEffect(hero, source, damage);
        return source.OutIsDamage;
    };
    EXPECT_TRUE(reacts(1, false));
    EXPECT_FALSE(reacts(0, false));
    // A heavy hit keeps its reaction even without damage, and it starts the three seconds measured
    // below. At 2999 ms a plain hit is still denied its reaction, at 3000 ms no longer.
    EXPECT_TRUE(reacts(0, true));
    clock.Advance(2999ms);
    Tick(2);
    EXPECT_FALSE(reacts(1, false));
    clock.Advance(1ms);
    Tick(2);
    foe.mUnit->SendMove();
    EXPECT_TRUE(reacts(1, false));
    EXPECT_FALSE(reacts(1, false)) << "being hit on the move starts the guard too";
}

TEST_F(Hits, ADebuffMayFailOnAUnitAboveTheSkillsLevel) {
    auto& veteran = dynamic_cast<TarvexUnit&>(*scene->AddUnit(foe.mInfo->ID, "", 1, /*level=*/30, 16, 10, 0));
    Tick();
    const struct {
        int skillLevel, roll;
        // The roll is compared with a chance that shrinks as the unit's level exceeds the skill's.
        // At equal levels even 9999 does not fail, one level below the limit is 9500, and twenty
        // levels below 500 is still left.
        bool fails;
    } cases[] = {{30, 9999, false}, {29, 9500, false}, {29, 9501, true},
                 {24, 6501, true},  {10, 500, false},  {10, 501, true}};
    for (const auto& c : cases) {
        // The level is stored under the skill's id, so each row takes a fresh id and the blow must
        // carry the same one.
        ours.SetSkillLv(++nextID, c.skillLevel);
        auto source = Blow(MAGIC, nextID);
        RollNext(c.roll);
        EXPECT_EQ(formulas.IsMissDebuff(hero, *veteran.GetVirtual(), source), c.fails) << c.roll;
    }
    EXPECT_TRUE(formulas.IsRateMissDebuff(hero, foe, nullptr, 10000));
    EXPECT_FALSE(formulas.IsRateMissDebuff(hero, foe, nullptr, -1));
}

}  // namespace
}  // namespace tarvex::battle
