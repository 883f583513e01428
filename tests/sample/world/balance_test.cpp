#include "app/lang_manager.h"
#include "game/data/battle/battle_setup.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/formation/formation_data.h"
#include "game/data/lists.h"
#include "game/data/tables/campaign_tables.h"
#include "game/session/services/equip_session.h"
#include "game/session/services/formation_session.h"
#include "game/session/services/hero_session.h"
#include "game/session/services/item_session.h"
#include "skirmish/battle_data.h"
#include "skirmish/skirmish.h"
#include "world_test.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/rules/properties/unit_properties.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::rpc {
namespace {

using skirmish::Fighter;
using test::kIgnore;

Fighter FighterOf(const data::TarvexUnitDimic& unit) {
    return {unit.TemplateID(), unit.level, unit.force, unit.index, unit.prop->Copy()};
}

/// Gives the orders of a player who taps each portrait that glows. In the close-up that follows, everyone else waits.
class Taps {
public:
    explicit Taps(battle::TarvexScene& scene) : scene_(scene) {
        for (zone::InstanceZoneObject* object : scene.allObjs()) {
            auto* hero = dynamic_cast<battle::TarvexUnit*>(object);
            if (!hero || hero->Force() != battle::kOurForce) continue;
            hero->SetAutoLaunchSkill(false);
            hero->SetBulletTimeEnable(true);
            heroes_.push_back(hero);
        }
    }

    void Tick() {
        const auto glowing = std::ranges::find_if(heroes_, [](auto* hero) { return hero->CanLaunchSkill(); });
        if (glowing != heroes_.end()) (*glowing)->LaunchBigSkill();

        const auto shown = std::ranges::find_if(heroes_, [](auto* hero) { return hero->IsBigSkillFeature(); });
        const int id = shown == heroes_.end() ? 0 : (*shown)->ID();
        if (id == closeUp_) return;
        closeUp_ = id;
        id == 0 ? scene_.FeatureOver() : scene_.FeatureStart(id);
    }

private:
    battle::TarvexScene& scene_;
    std::vector<battle::TarvexUnit*> heroes_;
    int closeUp_ = 0;
};

/// Hua Xiong, whom the stages 201 and 401 send to a duel. He is dead in the battle if he loses.
constexpr int kChampion = 1302;

constexpr auto kHard = data::Constants::PvEDifficultyType::NORMAL;

/// Fights the campaign's real battles as a player who taps and wins his duels unhurt, but without the lord's skills.
class Balance : public test::WorldTest {
protected:
    void SetUp() override {
        WorldTest::SetUp();
        // From here on resources come from the battles' sources, so the texts of the pushes must have been read.
        app::LangManager::GetMsg(app::LangMsgType::ROLE, "fight_get");
        app::LangManager::GetMsg(app::LangMsgType::DATA, "data_13");
        data_ = skirmish::LoadBattleData(skirmish::BattleFolders::Sample());
        data::BattleSetup::Instance().templateSource = [data = data_] { return data->Templates(); };
    }

    /// The campaign's stages, in the order in which they are fought.
    static data::Rows<data::PvEStageConfig> Road() {
        data::Rows<data::PvEStageConfig> road;
        for (int id = 1; const auto chapter = data::PveConfigManager::Instance().GetPvEChapter(id); ++id)
            road.insert(road.end(), chapter->Stages.begin(), chapter->Stages.end());
        return road;
    }

    /// How many heroes of the first army are left after all the scenes of a stage.
    int Survivors(int stageId) {
        std::vector<Fighter> army;
        for (const auto& place : data::CurrentFormations().GetDefaultFormation()->FieldPositions()) {
            army.push_back(FighterOf(
                *data::TarvexUnitDimic::OfHero(*data::CurrentRole().GetHeroByID(place->heroId), place->index)));
        }
        data::PvEStageData stage(data::PveConfigManager::Instance().GetStage(stageId));
        stage.Load();
        for (const auto& scene : stage.Scenes) {
            if (!army.empty()) army = Fight(army, *scene);
        }
        return static_cast<int>(army.size());
    }

    /// Spends the pills evenly, and advances and strengthens as far as the purse allows.
    void Grow() {
        const auto heroes = data::CurrentRole().getFormationHeroList();
        for (int pills = Held("exp1"); pills > 0; --pills) {
            const auto youngest = std::ranges::min(heroes, {}, [](const auto& hero) { return hero->heroView->level; });
            ItemSession::useItem(IdOf("exp1"), 1, youngest->heroView->id, kIgnore);
            Settle();
        }
        for (const auto& hero : heroes) HeroSession::heroColorUp(hero->heroView->id, kIgnore);
        for (const auto& hero : heroes) EquipSession::levelupAll(hero->heroView->id, kIgnore);
        Settle();
        host->toasts.clear();
        log.Clear();
    }

private:
    /// Gives those who march on, with their wounds.
    std::vector<Fighter> Fight(const std::vector<Fighter>& army, data::PvESceneData& scene) {
        std::vector<Fighter> fighters = army;
        for (const auto& [position, monster] : scene.GetBattleMonsters()) {
            if (monster->TemplateID() != kChampion) fighters.push_back(FighterOf(*monster));
        }
        skirmish::Skirmish battle(data_, /*seed=*/1, fighters);
        const std::vector<skirmish::UnitReport> atStart = battle.Units();
        Taps taps(battle.Scene());
        while (!battle.Winner() && battle.Scene().PassTimeMS() < skirmish::Skirmish::kTimeLimitMS) {
            battle.Tick();
            taps.Tick();
        }
        const std::vector<skirmish::UnitReport> atEnd = battle.Units();
        std::vector<Fighter> survivors;
        for (size_t i = 0; i < army.size() && battle.Winner() == 0; ++i) {
            const auto unit = std::ranges::find(atEnd, atStart[i].id, &skirmish::UnitReport::id);
            if (unit == atEnd.end() || unit->hp <= 0) continue;
            auto& properties = *survivors.emplace_back(army[i]).properties;
            properties.HP = std::min(properties.HPMax, unit->hp + properties.RecoverHPStage);
        }
        return survivors;
    }

    Ref<zone::EditorTemplates> data_;
};

TEST_F(Balance, TheStartingArmyWinsTheFirstChapterAndNothingElse) {
    for (const auto& stage : Road()) {
        // A chapter that an author adds is as easy as he likes.
        if (stage->ChapterID > 2 && stage->DiffType != kHard) continue;
        EXPECT_EQ(Survivors(stage->ID), stage->ChapterID == 1 ? 4 : 0) << stage->ID;
    }
}

TEST_F(Balance, AnArmyThatSpendsItsLootWinsEveryStage) {
    HeroSession::SummonHero(1006, kIgnore);
    FormationSession::UpdateHeroPos("f0", data::Constants::HeroPositionType::C_UP, "h1006", kIgnore, {});
    HeroSession::SetHeroEquip("h1003", IdOf("steel_sabre"), kIgnore);
    HeroSession::SetHeroEquip("h1004", IdOf("feather_fan"), kIgnore);
    Succeed();
    const auto road = Road();
    const auto hard = data::AllThat(road, [](const auto& stage) { return stage->DiffType == kHard; });
    for (const auto& each : road) {
        const int stage = each->ID;
        if (data::CurrentCampaign().GetStar(each->DiffType, stage) > 0) continue;
        if (each == hard.front()) {
            EXPECT_EQ(Survivors(hard.back()->ID), 0) << "The hard chapters take more growing";
        }
        Grow();
        const int survivors = Survivors(stage);
        EXPECT_GT(survivors, 0) << stage;
        FightStage(stage, std::max(1, survivors));
    }
}

}  // namespace
}  // namespace tarvex::rpc
