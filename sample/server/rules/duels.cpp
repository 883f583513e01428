/*
 * Builds the two sides of a duel as units for the client. Challenger starts from the hero's
 * computed view and Champion from a monster's row, and both pass through Duellist for identity,
 * health, rage limit and skill before adding their own figures. The player's side has identity 1
 * and the monster's 2.
 */
#include "server/rules/duels.h"

#include "server/rules/hero_view.h"
#include "server/rules/views.h"

namespace tarvex::server {

namespace {

constexpr int kFullRage = 1000;

/// With the duel skill that the row of its hero or monster template names.
wire::DuelUnitView Duellist(const Game& game, int identity, int health, const Row& design) {
    wire::DuelUnitView unit{};
    unit.identity = identity;
    // The three health values start out equal, so the unit enters unhurt.
    unit.hp = unit.maxHp = unit.lastHp = health;
    unit.maxSp = kFullRage;
    unit.skills = {DuelSkillOf(game.tables->One("select * from SoloSkill where ID = ?", design.Int("SoloSkill")))};
    return unit;
}

}  // namespace

wire::DuelUnitView Challenger(const Game& game, const Hero& hero) {
    const wire::HeroView view = ViewOf(game, hero);
    const Row& row = game.HeroRow(hero.id);
    if (!row.Int("IsSolo")) Refuse(view.name + " does not duel.");
    std::map<std::string, int> total;
    // Own value and bonus are summed under each property's code, and a fractional bonus loses its
    // fraction first: 120 with 15.9 gives 135. A code that the view lacks reads as 0 below,
    // because the map's index operator creates it.
    for (const auto& [code, own, bonus] : view.properties) total[code] = own + static_cast<int>(bonus);

    wire::DuelUnitView unit = Duellist(game, 1, total["hp"], row);
    unit.type = wire::DuelTemplateType::DuelTemplateTypeHero;
    unit.templateId = hero.id;
    unit.name = view.name;
    unit.level = hero.level;
    unit.star = hero.star;
    unit.colorLevel = view.qColor;
    unit.quality = hero.quality;
    unit.breakLevel = view.breakLevel;
    unit.power = total["power"];
    unit.intel = total["magic"];
    unit.brave = total["brave"];
    unit.calm = total["calm"];
    unit.critRate = total["crit%"];
    return unit;
}

wire::DuelUnitView Champion(const Game& game, int id) {
    // SoloSkill comes from the joined template, not from HeroMonster. Duellist reads that column,
    // so the query must keep selecting it.
    const Row& row = game.tables->One(
        "select HeroMonster.*, SoloSkill from HeroMonster "
        "join HeroMonsterTemplate on Resourc = HeroMonster.MTemID where ID = ?",
        id);
    wire::DuelUnitView unit = Duellist(game, 2, row.Int("HP"), row);
    unit.type = wire::DuelTemplateType::DuelTemplateTypeMonster;
    unit.templateId = id;
    unit.name = row.Text("Name");
    unit.level = row.Int("LV");
    unit.star = row.Int("Star");
    unit.colorLevel = row.Int("Color");
    unit.quality = row.Int("QLevel");
    unit.power = row.Int("STR");
    unit.intel = row.Int("INT");
    unit.brave = row.Int("Valor");
    unit.calm = row.Int("Sober");
    return unit;
}

}  // namespace tarvex::server
