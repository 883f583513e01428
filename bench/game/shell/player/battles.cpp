/*
 * Starts battles from the loaded player and tables, and tells when one is under way. The first
 * battle takes the default formation into the first stage as it stands. The crowded one fills the
 * field positions of both sides, and after the start raises the health of all units so that they
 * last. That raised health is also the mark IsFighting compares with. The shared managers must
 * already hold the role and the tables.
 */
#include "battles.h"

#include "game/battle/battle.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/formation/formation.h"
#include "game/data/formation/formation_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/monster_tables.h"
#include "game/protocol/campaign_records.h"
#include "game/protocol/role_records.h"
#include "zone/rules/properties/unit_properties.h"

namespace tarvex::game {
namespace {

constexpr int kStage = 101;
constexpr int kFirstMonster = 2001;
constexpr int kPlaces = data::Formation::kFieldPositions;
// Both the health given to units in the crowded battle and the limit below which IsFighting counts
// a unit, so the two uses must keep the same value.
constexpr int kLastingHP = 1'000'000;

Ref<data::Formation> FullFormation() {
    const auto formation = MakeRef<data::Formation>();
    const auto& heroes = data::CurrentRole().GetHeroList();
    for (int index = 0; index < kPlaces; ++index) {
        const auto place = MakeRef<protocol::FormationPosView>();
        // Starts again with the first hero when there are fewer heroes than places: with six,
        // place 7 gets the hero at index 1. The list must not be empty.
        place->heroId = heroes[index % heroes.size()]->heroView->id;
        formation->PosInfo.Put(index, place);
    }
    return formation;
}

Ref<data::PvEStageData> FirstStage() {
    const auto stage = MakeRef<data::PvEStageData>(data::GameConfigManager::Instance().pveConfig->GetStage(kStage));
    // Has to run before FullStage reaches into the scenes.
    stage->Load();
    return stage;
}

Ref<data::PvEStageData> FullStage() {
    const auto stage = FirstStage();
    for (int index = 0; index < kPlaces; ++index) {
        // Takes monsters with consecutive IDs from 2001 on, one for each place, so the table must
        // hold them all.
        const auto unit = data::HeroMonsterConfig::QueryHeroMonsterByID(kFirstMonster + index)->GetUnitDimic();
        unit->index = index;
        // Stored under the same number as the unit's own index. A monster that the stage already
        // had at that place gives way to this one.
        At(stage->Scenes, 0)->monsterFormateDic.Put(index, unit);
    }
    return stage;
}

}  // namespace

void EnterFirstBattle() {
    battle::BattleMgr::Instance().TroopsPVEInit(MakeRef<protocol::CopyChallengeResultView>(),
                                                data::GameDataManager::Instance().formationData->GetDefaultFormation(),
                                                FirstStage(), 0);
}

void EnterCrowdedBattle() {
    battle::BattleMgr& manager = battle::BattleMgr::Instance();
    manager.TroopsPVEInit(MakeRef<protocol::CopyChallengeResultView>(), FullFormation(), FullStage(), 0);
    // Comes after the start, because the units are taken from the running battle. Forces 0 and 1
    // are the two sides.
    for (const int force : {0, 1}) {
        for (const auto& unit : manager.clientBattle->GetForceUnit(force)) {
            // Current and maximum health are set together, so that no unit starts out wounded.
            unit->InitHP = unit->MaxHP = unit->prop->HP = unit->prop->HPMax = kLastingHP;
            unit->isSolo = false;
        }
    }
}

bool IsFighting() {
    // Held by reference and checked for null, so asking before a battle exists gives false.
    const auto& running = battle::BattleMgr::Instance().clientBattle;
    // A unit needs its XUnit and less health than the mark. In the crowded battle that means it
    // has been hurt. The first battle keeps its own health values, so there a unit below the mark
    // counts even when unhurt.
    return running && std::ranges::any_of(running->getAllUnits(), [](const battle::UnitDimic& unit) {
               return unit->XUnit && unit->RemainHP() < kLastingHP;
           });
}

}  // namespace tarvex::game
