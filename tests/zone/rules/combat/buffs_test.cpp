/*
 * Gives buffs to a fighter, reads back its attributes, flags and hit points, and checks that the
 * end of a buff undoes what its beginning did. It builds on a fixture with a standing clock and a
 * fixed roll, so the damage numbers are exact. A template is made first, then given by the hero
 * and removed again; the events of a tick show what was reported. Beyond single effects it covers
 * immunities, purges, scripts that remove buffs midway, death and halos.
 */
#include <set>

#include "core/reflection/convert.h"
#include "zone/rules/buffs/tvx_buff_base.h"
#include "zone/rules/combat/combat_fixture.h"
#include "zone/sim/instance_spell.h"
#include "zone/sim/states/state_skill.h"

namespace tarvex::battle {
namespace {

using testing::ElementsAre;
using enum TarvexAttackPropType;
using Kind = TarvexBuffType;
using Readings = std::map<std::string, std::int64_t>;

class Buffs : public CombatTest {
protected:
    /// The numbers and flags of the foe's battle state and current attributes.
    Readings Read();
    /// Those that differ from `before`.
    Readings Changes(const Readings& before) {
        Readings now = Read();
        // Both maps come from Read(), so each name is present in the other; at() would throw for
        // one that is not.
        std::erase_if(now, [&](const auto& entry) { return before.at(entry.first) == entry.second; });
        return now;
    }

    /// A buff that hits its holder once a second.
    zone::BuffTemplate& Periodic(Kind kind, int value, bool isDebuff = true) {
        zone::BuffTemplate& buff = Buff(kind, value, isDebuff);
        buff.HitIntervalMS = 1000;
        // Only the attack is taken over from the standard blow, so the hit counts as physical
        // unless the buff's kind has its own rule.
        test::Fill(buff.HitKeyFrame).Attack = Blow().Attack;
        return buff;
    }

    /// The HP that the first hit of that buff takes from the foe.
    int FirstHit(const zone::BuffTemplate& buff) {
        const int before = foe.mUnit->CurrentHP();
        Give(foe, buff);
        // One tick is enough, although the interval is a second: the first hit falls due at the
        // beginning.
        Tick();
        foe.RemoveTargetBuff(buff.ID);
        // A healing buff makes this negative.
        return before - foe.mUnit->CurrentHP();
    }
};

Readings Buffs::Read() {
    Readings readings;
// Expands to one reading per validated attribute, so an attribute added to that list is watched
// here without further work.
#define READ_ATTRIBUTE(code, field, type, initial) readings[#field] = Value(foe.mMirrorProp).Get(#field).Integer();
    TARVEX_VALIDATED_PROPERTIES(READ_ATTRIBUTE)
#undef READ_ATTRIBUTE
    readings["ExtraReduceDamage"] = foe.mMirrorProp->ExtraReduceDamage;
    // The flags are looked up by name through reflection, hence the spelling has to match the
    // members exactly.
    for (const char* flag :
         {"hasStunBuff", "hasNOMOVEBuff", "hasNOPOWERBuff", "hasNOCONTROLBuff", "hasSCOFFBuff", "hasSilenceBuff",
          "hasInvincibleBuff", "hasFearBuff", "IsImmunityDamage", "IsImmunityPhysicDamage", "IsImmunityMagicDamage"}) {
        readings[flag] = Value(&foe).Get(flag).Integer();
    }
    return readings;
}

// Rates count in ten-thousandths, so 2500 is 25% there and a plain 2500 elsewhere. Might goes from
// 1000 to 3500 by addition, while a taunt cuts it by a quarter to 750, as the reduction of maximum
// magic does with its 1000. Rates that start at 10000 rise to 12500. The table holds final values,
// not differences.
TEST_F(Buffs, EveryKindChangesWhatItShouldAndItsEndTakesThatBack) {
    // With a value of 2500. The kinds that are not here change no attribute and no flag.
    const std::map<Kind, Readings> effects = {
        {Kind::eVERTIGO, {{"hasStunBuff", 1}}},
        {Kind::eLOCK, {{"hasStunBuff", 1}}},
        {Kind::eFROZEN, {{"hasStunBuff", 1}}},
        {Kind::eSLEEP, {{"hasStunBuff", 1}}},
        {Kind::eEXILE, {{"hasStunBuff", 1}}},
        {Kind::eNOMAGIC, {{"hasSilenceBuff", 1}}},
        {Kind::eNOCONTROL, {{"hasNOCONTROLBuff", 1}}},
        {Kind::eNOMOVE, {{"hasNOMOVEBuff", 1}}},
        {Kind::eNOPOWER, {{"hasNOPOWERBuff", 1}}},
        {Kind::Fear, {{"hasFearBuff", 1}}},
        {Kind::eINVINCIBLE, {{"hasInvincibleBuff", 1}}},
        {Kind::ImmuneDamage, {{"IsImmunityDamage", 1}}},
        {Kind::eIMP, {{"IsImmunityPhysicDamage", 1}}},
        {Kind::eIMM, {{"IsImmunityMagicDamage", 1}}},
        {Kind::eSCOFF, {{"hasSCOFFBuff", 1}, {"PhysicsAttack", 750}, {"MagicAttack", 750}}},
        {Kind::eNOSIGHT, {{"HitRate", 12500}}},
        {Kind::eRPD, {{"ReducePhysicsDefense", 2500}}},
        {Kind::eRMD, {{"ReduceMagicDefense", 2500}}},
        {Kind::ExtraReduceDamage, {{"ExtraReduceDamage", 2500}}},
        {Kind::ePOWER, {{"PhysicsAttack", 3500}}},
        {Kind::eMAGIC, {{"MagicAttack", 3500}}},
        {Kind::eHPMAX, {{"HPMax", 12500}}},
        {Kind::eARMOR, {{"PhysicsDefense", 2500}}},
        {Kind::eRESIST, {{"MagicDefence", 2500}}},
        {Kind::eCRIT, {{"CriticalStrikeRate", 2500}}},
        {Kind::eCRIT_RESIST, {{"CriticalStrikeDefense", 2500}}},
        {Kind::eDODGE, {{"DodgeRate", 2500}}},
        {Kind::eATK_SPEED, {{"LaunchSkillIntervalRate", 2500}, {"LaunchSkillInterval", 1600}}},
        {Kind::eMOVE_SPEED, {{"MoveSpeedRate", 12500}}},
        {Kind::eREC_HP_STAGE, {{"RecoverHPStage", 2600}}},
        {Kind::eABSORB_HP, {{"AbsorbHP", 2500}}},
        {Kind::eSTEALMP, {{"StealMP", 2500}}},
        {Kind::eRPA, {{"ReboundPhyAtt", 2500}}},
        {Kind::eKRMP, {{"KillRewardMP", 2500}}},
        {Kind::eHURT_PORO, {{"hurtPoro", 12500}}},
        {Kind::eDEF_PORO, {{"defPoro", 2500}}},
        {Kind::eMAGIC_HURT_PORO, {{"magicHurtPoro", 12500}}},
        {Kind::eMAGIC_DEF_PORO, {{"magicDefPoro", 2500}}},
        {Kind::eHEAL_PORO, {{"healPoro", 12500}}},
        {Kind::eCURE_PORO, {{"curePoro", 12500}}},
        {Kind::eMPMax_Reduce, {{"MPMaxReduceRate", 2500}, {"MPMax", 750}}},
        {Kind::ChangeBuffLifetime, {{"ChangeBuffLifetime", 12500}}},
        {Kind::DeadAwardMP, {{"DeadAwardMP", 12500}}},
        {Kind::IsLaunchSkillAwardMP, {{"IsLaunchSkillAwardMP", 0}}}};
    // These change in the fighter's attributes but are left out of the comparison with the
    // reported changes.
    const std::set<std::string> unrecorded = {"LaunchSkillInterval", "MPMaxReduceRate", "MPMax"};

    // Taken once for all kinds: a buff that left anything behind would make the checks of the
    // following kinds fail as well.
    const Readings before = Read();
    // Walks through the enumeration itself, so a kind missing from the table is tested too, and
    // has to change nothing.
    for (const Type::Enumerator& each : TypeOf<Kind>().Enumerators()) {
        SCOPED_TRACE(each.name);
        const auto kind = static_cast<Kind>(each.value);
        const Readings expected = effects.contains(kind) ? effects.at(kind) : Readings();
        // The server must hear of the same differences, under the same names.
        const auto expectRecords = [&](int sign) {
            Readings wanted, recorded;
// Adds up, for each attribute, the changes found in ordinary records, leaving out those that
// merely validate. For ePOWER the wanted sum is 3500 - 1000 = 2500 at the beginning and -2500 at
// the end.
#define NOTE_RECORDS(code, field, type, initial)                           \
    if (expected.contains(#field) && !unrecorded.contains(#field))         \
        wanted[#field] = sign * (expected.at(#field) - before.at(#field)); \
    for (const auto& record : records) {                                   \
        if (!record->IsValidateChange && record->Has(BaseProperty::code))  \
            recorded[#field] += Value(record).Get(#field).Integer();       \
    }
            // Flush ticks and empties the log, so the records of the beginning do not count again
            // at the end. The macro below reads this variable by its name.
            const auto records = Flush<TVXValidatePropertyEvent>();
            TARVEX_VALIDATED_PROPERTIES(NOTE_RECORDS)
#undef NOTE_RECORDS
            if (kind == Kind::IsLaunchSkillAwardMP) wanted.begin()->second = sign < 0;  // the value, not a difference
            // Maps compare their keys too: an attribute reported without need fails the test even
            // if its changes add up to 0.
            EXPECT_EQ(recorded, wanted);
        };

        const int id = Give(foe, kind, 2500);
        EXPECT_TRUE(foe.IsContainBuff(id));
        EXPECT_EQ(Changes(before), expected);
        expectRecords(+1);

        foe.mUnit->removeBuff(id);
        EXPECT_FALSE(foe.IsContainBuff(id));
        // Checked before the next tick, so the end has to take effect within removeBuff itself.
        EXPECT_EQ(Changes(before), Readings());
        expectRecords(-1);
    }
}

TEST_F(Buffs, AStunThatIsDispelledTakesAllOthersWithIt) {
    auto& stun = Buff(Kind::eVERTIGO);
    // A stun of 5 seconds that belongs to no buff; it ends with the buff although its time has not
    // run out.
    foe.mUnit->SetStunTimeMS(5000);
    Give(foe, stun);
    EXPECT_TRUE(foe.mUnit->IsStun());
    foe.RemoveTargetBuff(stun.ID);
    EXPECT_FALSE(foe.mUnit->IsStun());
}

TEST_F(Buffs, SpeedsAndMaximaReachTheUnit) {
    // A maximum of 1001 leaves fractions under a percentage, so the rounding shows below.
    auto& unit = Fighter(1, [](auto& prop) { prop.HP = 1001, prop.MPMax = 600, prop.MoveSpeedRate = 5000; });
    EXPECT_EQ(unit.mUnit->MoveSpeedSEC(), 6) << "the first rate is ignored";
    Give(unit, Kind::eMOVE_SPEED, 2500);
    // From now on the rate counts, and the template's is included: 5000 + 2500 makes 75%, and 75%
    // of 6 is 4.5.
    EXPECT_EQ(unit.mUnit->MoveSpeedSEC(), 4.5f);
    Give(unit, Kind::eATK_SPEED, -2500);
    EXPECT_EQ(unit.mMirrorProp->LaunchSkillInterval, 2500);
    unit.RemoveTargetBuff(Give(unit, Kind::eMPMax_Reduce, 2500));
    EXPECT_EQ(unit.mUnit->MaxMP(), 1000) << "its own maximum never comes back";

    // 15% more than 1001 is 1151.15, cut to 1151; 15% less is 850.85, cut to 850. The second row
    // starts from the 1001 hit points that the first leaves, and ends at 699, which is 1001 less
    // twice the 151 missing from the maximum.
    const struct {
        int rate, maxHP, hpAfterwards;
    } cases[] = {{1500, 1151, 1001}, {-1500, 850, 699}};
    for (const auto& c : cases) {
        auto& buff = Buff(Kind::eHPMAX, c.rate);
        PropertiesOf(buff).IsPercent = true;
        Give(unit, buff);
        EXPECT_EQ(unit.mUnit->MaxHP(), c.maxHP);
        unit.RemoveTargetBuff(buff.ID);
        EXPECT_EQ(unit.mUnit->MaxHP(), 1001);
        EXPECT_EQ(unit.mUnit->CurrentHP(), c.hpAfterwards);
    }
}

TEST_F(Buffs, StackingReplacesAndOnlyAProperEndTakesBack) {
    auto& armour = Buff(Kind::eARMOR, 100);
    armour.IsOverlay = true;
    armour.MaxOverlay = 3;
    // The fourth application meets the limit of three layers and adds nothing.
    for (const int expected : {100, 200, 300, 300}) {
        Give(foe, armour);
        EXPECT_EQ(foe.mMirrorProp->PhysicsDefense, expected);
    }
    // RemoveBuff drops the buff but leaves its 300 armour in place; RemoveTargetBuff, used below,
    // is the way that takes the value back.
    foe.RemoveBuff(armour.ID);
    EXPECT_FALSE(foe.mUnit->GetBuffByID(armour.ID));
    EXPECT_EQ(foe.mMirrorProp->PhysicsDefense, 300);

    const int might = Give(foe, Kind::ePOWER, 500);
    // Taking back 500 from 100 would give -400; might stops at 1 instead.
    foe.mMirrorProp->PhysicsAttack = 100;
    foe.RemoveTargetBuff(might);
    EXPECT_EQ(foe.mMirrorProp->PhysicsAttack, 1);
}

TEST_F(Buffs, ABuffThatItsOwnEndFrameAppliesAgainStaysInForce) {
    auto& armour = Buff(Kind::eARMOR, 100);
    const auto again = Blow().Attack;
    // Without damage the attack does nothing but give its buff, at a chance of 100.
    PropertiesOf(*again).isDamage = false;
    test::Fill(again->Buff).BuffID = armour.ID;
    again->Buff->LaunchPercent = 100;
    test::Fill(armour.EndKeyFrame).Attack = again;
    Give(foe, armour);
    // The end frame gives the same ID while the old buff is being removed, so the removal must not
    // sweep away the new one. The armour stays at one helping: 100, neither 0 nor 200.
    foe.RemoveTargetBuff(armour.ID);
    EXPECT_TRUE(foe.IsContainBuff(armour.ID));
    EXPECT_EQ(foe.mMirrorProp->PhysicsDefense, 100);
}

TEST_F(Buffs, ImmunitiesRefuseDebuffs) {
    const struct {
        Kind held, offered;
        TarvexAttackPropType type;
        bool isDebuff, accepted;
    } cases[] = {
        {Kind::eINVINCIBLE, Kind::eBLEED, None, true, false}, {Kind::eINVINCIBLE, Kind::eARMOR, None, false, true},
        {Kind::eIMC, Kind::eNOMAGIC, None, true, false},      {Kind::eIMC, Kind::Fear, None, true, false},
        {Kind::eIMC, Kind::eEXILE, None, true, true},         {Kind::eIMP, Kind::eBLEED, PHYSICAL, true, false},
        {Kind::eIMP, Kind::eBLEED, MAGIC, true, true},        {Kind::eIMM, Kind::eBLEED, MAGIC, true, false},
        {Kind::eIMM, Kind::eBLEED, None, true, true}};
    // The first immunity refuses by the debuff flag, eIMC by kind, letting eEXILE through, and the
    // last two by attack type, so that a debuff of type None passes eIMM.
    for (const auto& c : cases) {
        const int held = Give(foe, c.held);
        auto& offered = Buff(c.offered, 0, c.isDebuff);
        PropertiesOf(offered).BuffPropType = c.type;
        EXPECT_EQ(Give(foe, offered), c.accepted) << held;
        // A refusal puts out one script command, an accepted buff none.
        EXPECT_EQ(FlushCommands().size(), c.accepted ? 0u : 1u);
        EXPECT_TRUE(foe.IsContainBuff(held));
        // Otherwise the immunity of this row would also judge the offers of the next ones.
        foe.mUnit->clearBuffs();
    }

    auto& twoCharges = Buff(Kind::eIMC);
    // Each refusal uses up one of the two charges. The third stun finds the immunity gone and is
    // accepted.
    PropertiesOf(twoCharges).EffectTimes = 2;
    Give(foe, twoCharges);
    for (const bool accepted : {false, false, true}) EXPECT_EQ(Give(foe, Buff(Kind::eVERTIGO, 0, true)), accepted);
    EXPECT_FALSE(foe.mUnit->GetBuffByID(twoCharges.ID));
}

TEST_F(Buffs, PurgingTakesOnlyDispellableDebuffs) {
    const auto give = [&](bool isDebuff, bool isDispelable, int armour) {
        auto& buff = Buff(Kind::eARMOR, armour, isDebuff);
        PropertiesOf(buff).IsDispelable = isDispelable;
        Give(foe, buff);
    };
    // Each amount fills a decimal place of its own, so the sum tells which buffs are left: 110 is
    // the 10 that cannot be dispelled and the 100 that is no debuff. The last one checks that the
    // purge goes on past those it spares.
    give(true, true, 1), give(true, false, 10), give(false, true, 100), give(true, true, 1000);
    foe.PurgeAllDebuff();
    EXPECT_EQ(foe.mMirrorProp->PhysicsDefense, 110);

    // Two at once, since a single one left over would keep the flag set.
    Give(foe, Kind::Fear), Give(foe, Kind::Fear);
    foe.RemoveFearBuff();
    EXPECT_FALSE(foe.hasFearBuff);
}

TEST_F(Buffs, TauntsAndMarksCanBeFound) {
    const int taunt = Give(foe, Kind::eSCOFF);
    // Marks are found by their value, here 7, and not by the ID of their template.
    const int mark = Give(foe, Kind::eMARK, 7);
    EXPECT_EQ(Require(foe.GetScoffBuff()).mSender.Lock().get(), &hero);
    EXPECT_EQ(Require(foe.GetMarkBuff(7)).mTemplateID, mark);
    EXPECT_FALSE(foe.GetMarkBuff(8));
    foe.RemoveTargetBuff(taunt);
    EXPECT_FALSE(foe.GetScoffBuff());
}

TEST_F(Buffs, SilenceAndDisarmingBreakOffTheirKindOfSkill) {
    using enum TarvexSkillType;
    const struct {
        Kind kind;
        TarvexAttackPropType type;
        TarvexSkillType skill;
        bool broken;
    } cases[] = {{Kind::eNOMAGIC, MAGIC, NormalSkill, true},
                 {Kind::eNOMAGIC, PHYSICAL, BigSkill, false},
                 {Kind::eNOPOWER, PHYSICAL, SmallSkill, true},
                 {Kind::eNOPOWER, PHYSICAL, NormalSkill, false},
                 {Kind::eNOPOWER, MAGIC, BigSkill, false}};
    for (const auto& c : cases) {
        // A new caster for each row, as an earlier one may have been interrupted or still carry
        // its buff.
        auto& caster = Fighter(1);
        const auto casting = caster.mUnit->LaunchSkill(kNormalAttack, hero.mUnit->ID(), 0, 0);
        Tick();
        ASSERT_EQ(caster.mUnit->CurrentState(), casting);
        // Relabels the cast that is already running, so one basic attack can stand for each mix of
        // attack and skill type.
        PropertiesOf(*casting->SkillData()).SkillProp = c.type;
        PropertiesOf(*casting->SkillData()).SkillType = c.skill;
        // No tick follows: the buff has to break off the cast as it begins.
        const int id = Give(caster, c.kind);
        EXPECT_EQ(casting->IsDone(), c.broken) << id;
    }
}

TEST_F(Buffs, PeriodicHitsHurtHealAndEnrage) {
    // Bleeding goes by the physical reduction and 50 of 100 remain; flames go by the magic one and
    // 75 remain; poison heeds neither. Healing goes by the giver's cure rate: 100 at 150% is 150.
    // The three hits before it have taken 225, which leaves room for that much.
    foe.mMirrorProp->defPoro = 5000;
    foe.mMirrorProp->magicDefPoro = 2500;
    hero.mMirrorProp->curePoro = 15000;
    EXPECT_EQ(FirstHit(Periodic(Kind::eBLEED, 100)), 50);
    EXPECT_EQ(FirstHit(Periodic(Kind::eFLAME, 100)), 75);
    EXPECT_EQ(FirstHit(Periodic(Kind::ePOSION, 100)), 100);
    EXPECT_EQ(FirstHit(Periodic(Kind::eREC, 100, false)), -150);
    EXPECT_EQ(FirstHit(Periodic(Kind::eMP_SLOW, 100)), 0);
    // The eMP_SLOW hit took no hit points; its 100 shows up here as magic points.
    EXPECT_EQ(foe.mUnit->CurrentMP(), 100);

    // The shield of 30 is still whole after the harmless-flagged poison, as the next one loses the
    // full 30 to it and takes 70.
    Give(foe, Kind::eSHP, 30);
    EXPECT_EQ(FirstHit(Periodic(Kind::ePOSION, 100, false)), 100) << "only a debuff meets the shields";
    EXPECT_EQ(FirstHit(Periodic(Kind::ePOSION, 100)), 70);
    // Each new template counts nextID up, so it still names the poison that hit last.
    EXPECT_EQ(Flush<TVXValidateHitHPEvent>().back()->attackBuffID, nextID);
}

TEST_F(Buffs, AScriptedBuffCallsItsFourFunctions) {
    // The function names end in the buff's value and its EffectTimes, here 12 and 0; the second
    // set answers to EffectTimes 1.
    Script("12", R"(
        function OBB_12_0(unit, sender) calls = sender == hero and unit == foe and "begin" end
        function OBE_12_0(unit, sender) calls = sender == hero and calls .. " end" end
        function OH_12_0(hitter, attacker, source, buff) return buff.mProp.EffectValue + 0.9 end
        function CD_12_0(damage, hitter, attacker) return hitter == foe and damage * 2.55 end
        function OBB_12_1() error("no begin") end
        function OH_12_1() return {} end
        function CD_12_1() error("no change") end)");
    // OH returns 12.9, cut to 12; CD makes 30.6 of it, cut to 30. Rounding at the end, or keeping
    // the first fraction, would give another number.
    EXPECT_EQ(FirstHit(Periodic(Kind::eEXPAND, 12)), 30);
    EXPECT_EQ(Lua("return calls").Text(), "begin end");

    auto& faulty = Periodic(Kind::eEXPAND, 12);
    PropertiesOf(faulty).EffectTimes = 1;
    TVXLogger::SetLogEnable(false);
    // Functions that raise an error or return a table must not stop the battle: the hit counts as
    // 0 and the failures are logged.
    EXPECT_EQ(FirstHit(faulty), 0);
    EXPECT_EQ(logged.Count("_12_1 出错："), 3);
    Give(foe, faulty);
    // The faulty buff is still held, and an ordinary blow lands all the same.
    EXPECT_EQ(Hit(), 750);
}

TEST_F(Buffs, ScriptsMayRemoveBuffsWhileOthersBeginOrAreRemoved) {
    const int armour = Give(foe, Kind::eARMOR, 100);
    const int resistance = Give(foe, Kind::eRESIST, 100);
    const int dodge = Give(foe, Kind::eDODGE, 100);
    // While its own buff ends, the script removes one buff directly and puts another on the
    // removal list, so both collections change under the loop that is working on them.
    Script("1", FormatText("function OBE_1_0(u) u:RemoveTargetBuff({0}) u:AddToBuffRemoveList({1}) end", armour,
                           resistance));
    foe.AddToBuffRemoveList(Give(foe, Kind::eEXPAND, 1));
    foe.RemoveTargetBuff(dodge);
    // No tick has run since, so the calls above must also have dealt with the entry that was added
    // on the way.
    for (const int id : {armour, resistance, dodge}) EXPECT_FALSE(foe.IsContainBuff(id)) << id;

    const auto& fleeting = Buff(Kind::eEXPAND, 2);
    // The begin function removes the very buff that is beginning. Its end function still has to
    // run, and Give must cope with the buff being gone on return.
    Script("2", FormatText("function OBB_2_0(u) u.mUnit:RemoveBuff({0}) end  function OBE_2_0() ended = true end",
                           fleeting.ID));
    Give(foe, fleeting);
    EXPECT_FALSE(foe.IsContainBuff(fleeting.ID));
    EXPECT_TRUE(Lua("return ended").Boolean());
}

TEST_F(Buffs, DeathLaunchesTheDeathSpellsAndKeepsTheKillersChance) {
    // Long enough for the spells to be still on the scene when they are counted.
    content.Spell(5).LifeTimeMS = 10'000;
    const auto deathSpell = [&]() -> zone::BuffTemplate& {
        auto& buff = Buff(Kind::eDead_Dmg);
        // With a minute between hits, no regular hit can fall into the few ticks around the death.
        buff.HitIntervalMS = 60'000;
        test::Fill(test::Fill(buff.HitKeyFrame).Spell).SpellID = 5;
        return buff;
    };
    const auto spells = [&] {
        return std::ranges::count_if(scene->allObjs(),
                                     [](const auto& o) { return dynamic_cast<zone::InstanceSpell*>(&*o); });
    };
    Give(foe, deathSpell()), Give(foe, deathSpell());
    Give(foe, Kind::eDead_Dmg);  // It has no spell.
    Give(foe, Kind::DeadAwardMP, 500);
    foe.mInfo->DeadTimeMS = 10'000;
    Tick(2);
    // Counted after two ticks, so that spells launched before the death are not taken for death
    // spells.
    const auto before = spells();

    foe.mUnit->kill();
    Tick(3);
    EXPECT_EQ(spells() - before, 2);
    // 10000 + 500: the end of life does not take this bonus back, so it can still be read when the
    // kill is rewarded.
    EXPECT_EQ(foe.mMirrorProp->DeadAwardMP, 10500);
}

TEST_F(Buffs, AHaloReachesOneSideAndLeavesWithItsSource) {
    auto& ally = Fighter(0);
    const auto armours = [&] {
        return std::array{hero.mMirrorProp->PhysicsDefense, ally.mMirrorProp->PhysicsDefense,
                          foe.mMirrorProp->PhysicsDefense};
    };
    auto& blessing = Buff(Kind::eARMOR, 100);
    auto& curse = Buff(Kind::eARMOR, -7, /*isDebuff=*/true);
    for (auto* halo : {&blessing, &curse}) {
        PropertiesOf(*halo).IsHaloBuff = true;
        Give(hero, *halo);
    }
    hero.FreshHaloBuff();
    // Spreading a second time must not stack: the armour stays at 100 and -7.
    hero.FreshHaloBuff();
    EXPECT_THAT(armours(), ElementsAre(100, 100, -7));

    // Removes one halo from everyone it reached, the other stays in force.
    hero.RemoveHaloBuff(curse.ID);
    EXPECT_THAT(armours(), ElementsAre(100, 100, 0));
    // Takes the hero's halos from this one unit and leaves the hero's own blessing alone.
    hero.OnHaloBuffEnd(*ally.mUnit);
    EXPECT_THAT(armours(), ElementsAre(100, 0, 0));
    hero.RemoveHaloBuff(blessing.ID);
    EXPECT_THAT(armours(), ElementsAre(0, 0, 0));
}

TEST_F(Buffs, AHaloAlsoReachesAStateThatAScriptHasReplaced) {
    auto& ally = Fighter(0);
    ally.FreshHaloBuff();
    // Building a new state around the hero's unit replaces the one that the unit points to, while
    // the reference `hero` keeps naming the old one. Hence the check goes through GetVirtual().
    Lua("TarvexCommon.Plugin.TarvexVirtualUnit(hero.mUnit, hero.mInfo, hero.mProp)");
    auto& halo = Buff(Kind::eARMOR, 100);
    PropertiesOf(halo).IsHaloBuff = true;
    Give(ally, halo);
    EXPECT_EQ(hero.mUnit->GetVirtual()->mMirrorProp->PhysicsDefense, 100);
}

TEST_F(Buffs, AskingAboutAnImmunityShowsItEachTime) {
    Give(foe, Kind::eIMP);
    EXPECT_FALSE(foe.IsImmunityMagicDamage());
    // The second call runs only if the first is true, and each of them shows a word. The question
    // about magic, answered with no, shows none, which makes two in all.
    EXPECT_TRUE(foe.IsImmunityPhysicDamage() && foe.IsImmunityPhysicDamage());
    const auto words = Flush<TVXFlyWordTipsEvent>();
    ASSERT_EQ(words.size(), 2u);
    EXPECT_EQ(words[0]->tips, "immunity");
}

}  // namespace
}  // namespace tarvex::battle
