/*
 * Rebuilds the lords and heroes of a recorded fight as the game's own data objects, so that a
 * report can show them. The lord's details come from the formation record and the heroes from the
 * side's units, so the side must be lined up before either Create function is called.
 */
#include "game/battle/modes/replay/reported_lords.h"

#include "core/text/number_text.h"
#include "game/battle/battle.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/formation/formation_detail.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "zone/rules/records/battle_events.h"

namespace tarvex::battle {
namespace {

constexpr int kAwakened = 2;

// Gives both halves of the record one shape, so that Rebuild() serves either side. The Create
// functions fill it by position, and with five integers in a row a changed order would still
// compile.
struct ReportedLord {
    const char* id;
    std::string name;
    /// "picture~frame"
    std::string head;
    int vip, level, combatScore, sex, serverID;
    std::string guildName;
};

Ref<data::HeroData> CreateHeroData(const data::TarvexUnitDimic& unit) {
    const auto hero = MakeRef<data::HeroData>();
    // This is null for a template that the tables lack, and HeroesOf() then drops the hero.
    hero->heroConfig = data::GameConfigManager::Instance().heroConfig->QueryAllHeroById(unit.templateID);
    hero->heroView = MakeRef<protocol::HeroView>();
    protocol::HeroView& view = *hero->heroView;
    view.star = unit.starCount;
    view.exp = unit.exp;
    view.qColor = unit.qualityColor;
    view.qualityLevel = unit.qualityPlus;
    view.breakLevel = unit.qualityBreakLevel;
    view.level = unit.level;
    view.awakenState = unit.IsAwaken ? kAwakened : 0;
    return hero;
}

Ref<data::FormationDetail> Rebuild(const ReportedLord& lord, const BattleSide& side) {
    const auto detail = MakeRef<data::FormationDetail>();
    // "lion~gold" gives the picture "lion" and the frame "gold". Without a tilde the whole text is
    // the picture.
    const size_t tilde = lord.head.find('~');
    detail->roleID = lord.id;
    detail->roleName = lord.name;
    detail->roleHead = lord.head.substr(0, tilde);
    // The case without a tilde needs its own test: npos + 1 wraps round to 0, which would make the
    // whole text the frame.
    detail->roleHeadFrame = tilde == std::string::npos ? "" : lord.head.substr(tilde + 1);
    detail->roleVip = lord.vip;
    detail->roleLevel = lord.level;
    detail->roleFightVal = lord.combatScore;
    detail->roleSex = lord.sex;
    detail->roleGuildName = lord.guildName;
    BattleEvents::Instance().FindServer(lord.serverID, detail->roleServerShowID, detail->roleServerName);
    detail->formation = MakeRef<data::Formation>();
    // Starts from the units in formteUnitDic, not from the whole line-up. HeroesOf() has removed
    // heroes without a configuration, so its ID can be read below.
    for (const auto& hero : HeroesOf(UnitsOf(side.formteUnitDic))) {
        detail->heros.Put(NumberText(hero->heroConfig->ID), hero);
    }
    return detail;
}

}  // namespace

std::vector<Ref<data::HeroData>> HeroesOf(const UnitDimics& units) {
    std::vector<Ref<data::HeroData>> heroes;
    for (const UnitDimic& unit : units) {
        if (const Ref<data::HeroData> hero = CreateHeroData(*unit); hero->heroConfig) heroes.push_back(hero);
    }
    return heroes;
}

// The ids "1" here and "2" for the enemy are fixed and merely tell the two lords apart; they are
// not taken from the record.
Ref<data::FormationDetail> CreateMyFormationDetail(const TVXReportFormationEvent& record, const BattleSide& side) {
    return Rebuild({"1", record.ourName, record.ourHead, record.ourVip, record.ourLevel, record.ourCombatScore,
                    record.ourSex, record.ourServerID, record.ourGuildName},
                   side);
}

Ref<data::FormationDetail> CreateEnemyFormationDetail(const TVXReportFormationEvent& record, const BattleSide& side) {
    return Rebuild({"2", record.enemyName, record.enemyHead, record.enemyVip, record.enemyLevel,
                    record.enemyCombatScore, record.enemySex, record.enemyServerID, record.enemyGuildName},
                   side);
}

}  // namespace tarvex::battle
