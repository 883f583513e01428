/*
 * Checks how heroes and monsters get the numbers they fight with. Growable properties, skill
 * levels and table rows go in, and the tests read the resulting battle properties, the duel
 * records and, at the end, the winner of a simulated fight. Tables are changed by SQL and heroes
 * enlisted before LoadRole or LogIn builds the player's data. Settings and templates reach the
 * code through the sources of BattleSetup, which the tests replace with lambdas.
 */
#include "game/data/battle/battle_setup.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/formation/formation_detail.h"
#include "game/data/tables/battle_tables.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/monster_tables.h"
#include "game/protocol/duel_records.h"
#include "player_fixture.h"
#include "skirmish/battle_data.h"
#include "skirmish/skirmish.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::data {
namespace {

using protocol::GrowableProperty;

class BattleAttributesTest : public test::PlayerDataTest {
protected:
    /// It has learnt its big and its small skill.
    void Enlist(int templateId, const std::vector<GrowableProperty>& properties) {
        const auto& view = role->heroList.emplace_back(HeroView(templateId));
        // Skill ids are the template id times 100 plus a slot, so hero 1001 knows 100103 at level
        // 2 and 100102 at level 1.
        view->skills = PairsOf({{100 * templateId + 3, 2}, {100 * templateId + 2, 1}});
        for (const auto& property : properties) view->properties.push_back(property.Clone());
    }

    static Ref<zone::EditorTemplates> UseSampleBattles() {
        auto dataRoot = skirmish::LoadBattleData(skirmish::BattleFolders::Sample());
        // The lambda holds dataRoot, which keeps the templates alive while the source is
        // installed. The caller gets the same root, so edits made through it show up in the battle
        // properties.
        BattleSetup::Instance().templateSource = [dataRoot] { return dataRoot->Templates(); };
        return dataRoot;
    }
};

TEST_F(BattleAttributesTest, EachCodeSetsItsAttribute) {
    // A row that gives only the code and the attribute expects 312 in both columns: the base of
    // 300 plus a growth of 12.7 cut to 12. Where 12 is expected, the base leaves no mark. Savings
    // count in ten-thousandths: 1000 less 3.12 per cent is 968.8, cut to 968, and 10000 - 312 is
    // 9688. "SPAN" is not taken for "span", so codes are case-sensitive and its attribute stays at
    // 1500.
    const struct {
        const char* code;
        const char* attribute;
        int inBattle = 312, inDuel = 312;
    } cases[] = {{"hp", "HP"},
                 {"hp", "HPMax"},
                 {"power", "PhysicsAttack"},
                 {"magic", "MagicAttack"},
                 {"armor", "PhysicsDefense"},
                 {"resist", "MagicDefence"},
                 {"defPoro%", "defPoro", 12, 312},
                 {"magicDefPoro%", "magicDefPoro", 12, 12},
                 {"crit", "CriticalStrike"},
                 {"crit%", "CriticalStrikeRate", 12, 312},
                 {"crit_res", "CriticalStrikeDefense"},
                 {"crit_res%", "CriticalStrikeDefenseRate", 12, 312},
                 {"hp_rec", "RecoverHPStage"},
                 {"dodge%", "DodgeRate"},
                 {"att_speed%", "LaunchSkillIntervalRate"},
                 {"att_speed%", "AttackSpeedRate"},
                 {"armor_pierce%", "ReducePhysicsDefense"},
                 {"resist_pierce%", "ReduceMagicDefense"},
                 {"anger", "MP"},
                 {"anger_rec", "RecoverMPStage"},
                 {"anger_save%", "MPMax", 968, 968},
                 {"crit_damage%", "CricalStrikeDamageAddRate"},
                 {"crit_redamage%", "CricalStrikeDamageReduceRate"},
                 {"hp_cure%", "CureAllAddRate"},
                 {"healPoro%", "healPoro"},
                 {"hurtPoro%", "hurtPoro"},
                 {"magicHurtPoro%", "magicHurtPoro"},
                 {"move_speed%", "MoveSpeedRate", 10000, 10000},
                 {"ll%", "AbsorbHP"},
                 {"al%", "StealMP"},
                 {"ref", "ReboundPhyAtt"},
                 {"psh", "AbsorbPhyAtt"},
                 {"msh", "AbsorbMagAtt"},
                 {"skills", "AddAllSkillLv"},
                 {"span", "LaunchSkillInterval"},
                 {"SPAN", "LaunchSkillInterval", 1500, 1500},
                 {"ChangeBuffLifetime%", "ChangeBuffLifetime", 9688, 9688},
                 {"DeadAwardMP%", "DeadAwardMP", 9688, 9688}};
    Enlist(1001, {});
    LoadRole();
    const auto hero = Role().heroList.at(0);
    for (const auto& c : cases) {
        // The list is replaced in each round, so no case adds to the one before. Its null entry
        // has to be skipped without harm.
        hero->heroView->properties = {nullptr, MakeRef<GrowableProperty>(c.code, 300, 12.7f)};
        EXPECT_EQ(Value(hero->getTarvexHeroProp()).Get(c.attribute).Integer(), c.inBattle) << c.code;
        EXPECT_EQ(Value(FormationDetail().getSoloHeroProp(hero)).Get(c.attribute).Integer(), c.inDuel) << c.code;
    }
}

TEST_F(BattleAttributesTest, TheKindOfBattleScalesHPAndRage) {
    // The growth is cut toward zero before it is added. For HP that makes 1000 + 50 = 1050, and
    // for power 80 + 0 = 80, where cutting the sum of 79.3 would give 79.
    Enlist(1001, {{"hp", 1000, 50.9f},
                  {"power", 80, -0.7f},
                  {"anger_save%", 2500, 0},
                  {"defPoro%", 7000, 0},
                  {"DeadAwardMP%", -30000, 0},
                  {"brave", 9, 5}});
    LoadRole();
    const auto kind = MakeRef<BattleHpConfig>();
    BattleSetup::Instance().configSource = [kind] { return kind; };
    // The source hands out this same object, so values set after its installation still count.
    kind->HPRatio = 1.5f;
    kind->angerMax = 800;
    const auto prop = Hero(1001).getTarvexHeroProp();
    // HP is 1050 * 1.5 = 1575, where scaling the uncut 1050.9 would give 1576. A saving of 2500
    // ten-thousandths takes a quarter off 800 and leaves 600. The last value, 10000 + 30000 =
    // 40000, does not fit a signed 16-bit number and wraps to -25536.
    EXPECT_EQ(std::tuple(prop->HP, prop->PhysicsAttack, prop->MPMax, prop->DeadAwardMP),
              std::tuple(1575, 80, 600, 40000 - 65536));

    const auto duellist = FormationDetail().GetOneSoloHeroUnit(1, Role().heroList[0]);
    // The duel record has the same HP and rage as the battle. Its brave is the bare 9, without the
    // growth of 5, and calm is 0 for want of a property.
    EXPECT_EQ(std::tuple(duellist->lastHp, duellist->maxSp, duellist->damageRes, duellist->brave, duellist->calm),
              std::tuple(1575, 600, 6600, 9, 0));
    EXPECT_EQ(duellist->skill->desc, "Thunderbolt");
}

TEST_F(BattleAttributesTest, SkillsOpenWithTheHerosLevel) {
    Sql("UPDATE hero SET AwakenSkill = '[100104,1]', Awaken3DID = 1101");
    const auto dataRoot = UseSampleBattles();
    auto& awakenSkill = battle::PropertiesOf(*dataRoot->Templates()->getSkill(100104));
    awakenSkill.SkillAbility = battle::TarvexSkillAbility::Rebirth;
    // This value returns below as rebirthTimes, while the 900 ms come from the template of unit
    // 1001, even though the awakened hero's own template is 1101.
    awakenSkill.SkillEffectValue1 = 2;
    Cast<battle::TarvexUnitProperties>(dataRoot->Templates()->getUnit(1001)->Properties)->rebirthTimeMS = 900;
    Sql("UPDATE SkillLevelUp SET HeroLv1 = Lv1 + 1, HeroLv2 = Lv1 + 2");
    Enlist(1001, {});
    LoadRole();
    HeroData& hero = Hero(1001);

    // At level 9 the first skill takes a hero of level 10, and the second one of 11.
    hero.heroSkillLevels = {{100102, 9}, {100103, 9}, {555, 1}};
    auto prop = hero.getTarvexHeroProp();
    // Skill 100102 opens at hero level 11 and is missing, while 100103 is listed. The entry for
    // 555, which is no skill of this hero, changes neither list.
    EXPECT_EQ(std::tuple(prop->LaunchSkillActive, prop->LaunchSkillQueue),
              std::tuple("100101,100103", "100101,100101"));
    EXPECT_EQ(std::tuple(prop->GetUnitSkillLv(100102), prop->GetSkillOpenLv(100102)), std::tuple(9, 11));
    // The template's 900 ms do not apply as long as the hero has not awakened.
    EXPECT_EQ(prop->rebirthTimeMS, 0);

    // Level 11 opens 100102, and the awakened state adds 100104. The properties are asked for
    // anew, after both changes.
    hero.heroView->level = 11;
    hero.heroView->awakenState = 2;
    prop = hero.getTarvexHeroProp();
    EXPECT_EQ(prop->LaunchSkillActive, "100101,100102,100103,100104");
    EXPECT_EQ(std::tuple(prop->rebirthTimes, prop->rebirthTimeMS, hero.TemplateID()), std::tuple(2, 900, 1101));
}

TEST_F(BattleAttributesTest, AMonsterFightsWithItsRow) {
    // The four combat columns get different numbers, so a mix-up between two of them would show.
    Sql("UPDATE HeroMonster SET LV = 4, HP = 1100, STR = 30, INT = 90, DEF = 10, RES = 20, SLv3 = 0 WHERE ID = 2004");
    Sql("UPDATE HeroMonsterTemplate SET skill1 = '[130103,4]', skill4 = '[130105,5]' WHERE Resourc = 1301");
    const auto unit = HeroMonsterConfig::QueryHeroMonsterByID(2004)->GetUnitDimic();
    const battle::TarvexUnitProperties& prop = *unit->prop;
    EXPECT_EQ(std::tuple(unit->TemplateID(), unit->force, unit->level, unit->MaxHP), std::tuple(1301, 1, 4, 1100));
    EXPECT_EQ(std::tuple(prop.PhysicsAttack, prop.MagicAttack, prop.PhysicsDefense, prop.MagicDefence, prop.HPRecover),
              std::tuple(30, 90, 10, 20, 20));
    // ElementsAre checks the order too. Skill 130105, written into skill4 above, is in neither
    // list, and 130103 is active without being in the queue.
    EXPECT_THAT(unit->ActiveSkillList(), testing::ElementsAre(130101, 130103, 130102));
    EXPECT_THAT(unit->GetSkillIDQueue(), testing::ElementsAre(130101, 130102));
}

TEST_F(BattleAttributesTest, ThePlayersLineUpFightsAStage) {
    const auto dataRoot = UseSampleBattles();
    Enlist(1001, {});
    Enlist(1003, {});
    role->formations = {Army(0, {{1, "h1001"}, {7, "h1003"}})};
    LogIn();
    PveConfigManager::Instance().LoadChapter();
    PvEStageData stage(PveConfigManager::Instance().GetStage(103));
    stage.Load();
    const auto lineUp = FormationDetail::GenerateMyDetailInfo(Player().formationData->GetDefaultFormation());

    // Fights the last scene of the stage with heroes of the given strength and returns the winning
    // side: 1 is the force of the monsters, 0 that of the player.
    const auto winnerWith = [&](int hp, int power) {
        std::vector<skirmish::Fighter> fighters;
        const auto add = [&](const TarvexUnitDimic& unit) {
            // Each fighter gets a copy of the properties, because the stage's monsters serve in
            // both fights and must start the second one unchanged.
            fighters.push_back({unit.TemplateID(), unit.level, unit.force, unit.index, unit.prop->Copy()});
        };
        for (const auto& position : lineUp->formation->FieldPositions()) {
            const HeroData& hero = *lineUp->GetHeroDataByHeroId(position->heroId);
            // The properties have to be in place before OfHero makes a unit from the hero. A
            // growth of 0 keeps the given numbers independent of level.
            hero.heroView->properties = {MakeRef<GrowableProperty>("hp", hp, 0),
                                         MakeRef<GrowableProperty>("power", power, 0)};
            add(*TarvexUnitDimic::OfHero(hero, position->index));
        }
        for (const auto& [position, monster] : stage.Scenes.back()->GetBattleMonsters()) add(*monster);
        // A fixed seed makes the fight repeatable, so only the heroes' strength differs between
        // the two calls.
        skirmish::Skirmish battle(dataRoot, /*seed=*/1, fighters);
        battle.Play();
        return battle.Winner();
    };
    EXPECT_EQ(winnerWith(/*hp=*/1500, /*power=*/200), 0);
    EXPECT_EQ(winnerWith(/*hp=*/150, /*power=*/20), 1);
}

}  // namespace
}  // namespace tarvex::data
