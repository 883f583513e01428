/*
 * Puts priests whose passive skill gives them two halo buffs between an ally and an enemy, and
 * follows the armour these two gain or lose as givers die, vanish, are dispelled or run out of
 * time. Most checks compare a unit's current physical defence with its unmodified one, so a result
 * reads as the sum of all auras in force. Time moves through Run and Tick, and several tests check
 * right after an action, without a tick, to require that it works at once.
 */
#include "support/battle/battle_fixture.h"
#include "zone/rules/unit/tarvex_hate_system.h"
#include "zone/rules/unit/tarvex_player_unit.h"

namespace tarvex::battle {
namespace {

using testing::ElementsAre;

/// Priests give their allies 100 armour, and take 7 from their enemies.
class Auras : public test::BattleTest {
protected:
    Auras() {
        HeroInfo(kPriest).BaseSkillID = nullptr;
        GiveSkill(44, TarvexSkillType::PassiveSkill, kPriest);
        // The skill gives both auras to the priest itself; their halo flag then carries them to
        // the units around.
        Script(44, "function PST_44(u) for aura = 5, 6 do u.mUnit:AddBuff(aura, u.mUnit) end end");
        for (const int id : {kBlessing, kCurse}) {
            TarvexBuffProperties& aura = MakeBuff(id, TarvexBuffType::eARMOR);
            aura.IsHaloBuff = true;
            aura.IsDebuff = aura.IsDispelable = id == kCurse;
            aura.EffectValue = id == kCurse ? -7 : 100;
            content.Buff(id).LifeTimeMS = 60'000;
        }
    }

    /// Who does no harm.
    TarvexUnit& Bystander(std::uint8_t force, float x) {
        HeroInfo().BaseSkillID = nullptr;
        HeroInfo().DeadTimeMS = 60'000;
        return Hero(force, x);
    }
    TarvexUnit& Priest() {
        TarvexUnit& priest = Hero(0, 14, 10, kPriest);
        priest.ChangeToGuardState();
        return priest;
    }
    /// With an aura that stays on the dead, too.
    TarvexUnit& Saint() {
        // The flag sits on the shared templates, so it also holds for the auras of a priest raised
        // later in the same test.
        for (const int id : {kBlessing, kCurse}) content.Buff(id).IsPassive = true;
        return Priest();
    }
    // Lists the ally first and the foe second: {100, -7} means that one is blessed and the other
    // cursed.
    std::vector<int> Armour() const {
        std::vector<int> gained;
        for (const TarvexUnit* unit : {&ally, &foe})
            gained.push_back(unit->GetVirtual()->mMirrorProp->PhysicsDefense - unit->tarvexProp->PhysicsDefense);
        return gained;
    }

    static constexpr int kPriest = 3, kBlessing = 5, kCurse = 6, kLord = 9;

    // These initialisers run before the constructor's body, so both bystanders stand on the field
    // before the skill and the auras are set up.
    TarvexUnit &ally = Bystander(0, 13), &foe = Bystander(1, 16);
};

TEST_F(Auras, LastWhileAnyLivingGiverSeesTheUnit) {
    Fight();
    for (const bool isPassive : {false, true}) {
        TarvexUnit &first = isPassive ? Saint() : Priest(), &second = Priest();
        Run(2000);
        ASSERT_THAT(Armour(), ElementsAre(100, -7));
        for (TarvexUnit* priest : {&first, &second}) {
            EXPECT_EQ(priest->GetVirtual()->mMirrorProp->PhysicsDefense - priest->tarvexProp->PhysicsDefense, 100);
        }
        // With a second giver alive, nothing may flicker: the armour is checked on every tick,
        // beginning before the first.
        first.kill();
        for (int tick = 0; tick < 20; ++tick) {
            EXPECT_THAT(Armour(), ElementsAre(100, -7)) << tick;
            Tick();
        }
        second.kill();
        // A passive aura gets another second to go, whereas an ordinary one has to be gone as soon
        // as kill() returns.
        if (isPassive) Run(1000);
        EXPECT_THAT(Armour(), ElementsAre(0, 0));
    }
}

TEST_F(Auras, ReachThoseAroundAlsoWhenTheyBeginOrAreRenewedInMidFight) {
    HeroInfo(kLord).UType = zone::UnitInfo::UnitType::TYPE_PLAYER;
    const TarvexPlayerUnit& lord = Require(Field().AddMasterUnit(kLord, nullptr, 0));
    Fight();
    TarvexUnit& priest = Priest();
    Run(2000);
    priest.clearBuffs();
    ASSERT_THAT(Armour(), ElementsAre(0, 0));
    // The second blessing replaces the first, giving 200 and not 300, and each arrives without a
    // tick.
    for (const int blessing : {100, 200}) {
        priest.AddUnitBuff(priest.GetVirtual(), kBlessing, 0, blessing);
        EXPECT_THAT(Armour(), ElementsAre(blessing, 0));
        EXPECT_FALSE(lord.GetBuffByID(kBlessing)) << "he does not fight";
    }
}

TEST_F(Auras, OfALordReachReinforcements) {
    HeroInfo(kLord).UType = zone::UnitInfo::UnitType::TYPE_PLAYER;
    TarvexPlayerUnit& lord = Require(Field().AddMasterUnit(kLord, nullptr, 0));
    Fight();
    Run(1000);
    lord.AddBuff(kBlessing);
    EXPECT_THAT(Armour(), ElementsAre(100, 0));
    // This unit arrives after the buff was given, so it depends on the lord's aura being passed on
    // again within the second that follows.
    const TarvexUnit& late = Bystander(0, 15);
    Run(1000);
    EXPECT_TRUE(late.GetBuffByID(kBlessing));
}

TEST_F(Auras, NeverOutlastTheGiversBody) {
    HeroInfo(kPriest).DeadTimeMS = 300;
    Fight();
    // Each trial moves the death by one tick against that rhythm, so that the result does not hang
    // on a lucky moment.
    for (int trial = 0; trial < 11; ++trial) {
        TarvexUnit& priest = Saint();
        Run(2000 + trial * kTickMS);  // It looks around once a second.
        ASSERT_THAT(Armour(), ElementsAre(100, -7));
        priest.kill();
        ASSERT_TRUE(RunUntil([&] { return !priest.Enable(); }, 1000));
        EXPECT_THAT(Armour(), ElementsAre(0, 0)) << trial;
        // Spreading halos anew from a giver whose body is gone must not bring the armour back.
        priest.GetVirtual()->FreshHaloBuff();  // by a script that had waited
        EXPECT_THAT(Armour(), ElementsAre(0, 0)) << trial;
    }
}

TEST_F(Auras, LeaveThoseWhoWereHiddenAsTheGiverFell) {
    Fight();
    TarvexUnit& priest = Priest();
    Run(2000);
    // Being hidden does not by itself take the armour away, as the assertion shows; the giver's
    // death must still clear units that have dropped out of its sight.
    for (TarvexUnit* unit : {&ally, &foe}) unit->SetInvisibleTimeMS(200);
    priest.mHateSystem->FreshHateList();
    ASSERT_THAT(Armour(), ElementsAre(100, -7));
    priest.kill();
    EXPECT_THAT(Armour(), ElementsAre(0, 0));
}

TEST_F(Auras, ReturnWithARebirthButNotAfterADispelOrARefusal) {
    Fight();
    TarvexUnit &first = Priest(), &second = Priest();
    MakeBuff(8, TarvexBuffType::eIMP);
    // Makes the curse a physical one, which the immunity of buff 8 refuses.
    PropertiesOf(content.Buff(kCurse)).BuffPropType = TarvexAttackPropType::PHYSICAL;
    Run(2000);
    for (int trial = 0; trial < 11; ++trial) {
        for (TarvexUnit* unit : {&ally, &foe}) {
            unit->kill();
            unit->rebirth();
        }
        Run(1500 + trial * kTickMS);
        EXPECT_THAT(Armour(), ElementsAre(100, -7)) << trial;
    }

    ally.RemoveBuff(kBlessing);
    // The immunity has to come before the purge, or the curse could be taken on again.
    foe.AddBuff(8, &foe);
    foe.GetVirtual()->PurgeAllDebuff();
    // The second priest still lives and gives both auras, yet after the first one's death neither
    // may return to a unit that was dispelled or is immune.
    first.kill();
    Run(3000);
    EXPECT_THAT(Armour(), ElementsAre(0, 0));
    second.kill();
}

TEST_F(Auras, LastOnOthersAsLongAsOnTheirGiver) {
    Fight();
    TarvexUnit& priest = Hero(0, 14, 10, kPriest);
    Run(2000);
    priest.clearBuffs();
    content.Buff(kBlessing).LifeTimeMS = 1000;  // of which scripts make what they like
    // The 5000 ms given here outweigh the template's 1000: the ally keeps the armour at 4900 ms
    // and has lost it at 5100.
    priest.AddUnitBuff(priest.GetVirtual(), kBlessing, /*lifeTime=*/5000, 100);
    Run(4900);
    EXPECT_THAT(Armour(), ElementsAre(100, 0));
    Run(200);
    EXPECT_THAT(Armour(), ElementsAre(0, 0));
    priest.AddBuff(priest.CreateBuffByID(kBlessing), &priest, /*isLiveForever=*/true);
    Run(5000);
    EXPECT_THAT(Armour(), ElementsAre(100, 0));
}

TEST_F(Auras, FollowOnEachOtherWithoutAGap) {
    content.Buff(kBlessing).LifeTimeMS = 3000;
    Fight();
    TarvexUnit &first = Priest(), &second = Priest();
    Run(2000);
    for (TarvexUnit* priest : {&first, &second}) priest->clearBuffs();
    // Each aura lasts 3000 ms and the next follows after 2000, so they overlap by a second and
    // still count once. The last begins at 4000 and ends at 7000: the armour is there at 6900 and
    // gone at 7100.
    for (TarvexUnit* priest : {&first, &second, &first}) {
        priest->AddBuff(kBlessing);
        for (int timeMS = 0; timeMS < 2000; timeMS += kTickMS, Tick()) EXPECT_THAT(Armour(), ElementsAre(100, 0));
    }
    Run(900);
    EXPECT_THAT(Armour(), ElementsAre(100, 0));
    Run(200);
    EXPECT_THAT(Armour(), ElementsAre(0, 0));
}

TEST_F(Auras, PassToAGiverWhoseOwnHasRunOut) {
    Fight();
    TarvexUnit &first = Priest(), &second = Priest();
    Run(2000);
    // Ends the first priest's own blessing; the second's must take its place on the first, until
    // that giver dies too.
    first.GetVirtual()->RemoveHaloBuff(kBlessing);
    Tick();
    EXPECT_EQ(first.GetVirtual()->mMirrorProp->PhysicsDefense - first.tarvexProp->PhysicsDefense, 100);
    second.kill();
    EXPECT_EQ(first.GetVirtual()->mMirrorProp->PhysicsDefense, first.tarvexProp->PhysicsDefense);
}

}  // namespace
}  // namespace tarvex::battle
