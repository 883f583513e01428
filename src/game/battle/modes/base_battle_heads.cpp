// The pictures and quality frames that the HUD asks a battle for.

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/text/format.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/monster_tables.h"

namespace tarvex::battle {
namespace {

// {0} takes the name of the query and {1} the id, so heroes and monsters can share the text.
constexpr const char* kNotFound = "OnUnitTalkLineEvent can't find {0} by TemplateID={1}";

// A hero whom the player does not have is merely logged. Callers must expect null.
Ref<data::HeroData> OwnHero(int templateId) {
    auto hero = data::CurrentRole().GetHeroByTemplateId(templateId);
    if (!hero) Debuger::Log(FormatText(kNotFound, "GetOurHeroQuality", templateId));
    return hero;
}

// Like OwnHero(), but an id without a table row is logged as an error.
Ref<data::HeroMonsterConfig> Monster(int monsterID) {
    auto monster = data::HeroMonsterConfig::QueryHeroMonsterByID(monsterID);
    if (!monster) EngineLog::Error(FormatText(kNotFound, "GetMonsterQuality", monsterID));
    return monster;
}

}  // namespace

HeadLook KilnBaseBattle::LordLook(int force) const {
    // An enemy lord has a picture but no frame names. Ours also depends on the player's VIP level.
    if (force != kOurForce) return {enemySide.head.Image(), {}, {}};
    return ourSide.PlayerLook(data::CurrentRole().roleView->vip);
}

HeadLook KilnBaseBattle::UnitFrames(int force, int templateID) const {
    // Only our own side is looked up among the player's heroes. For the enemy the look stays empty
    // and nothing is logged.
    const auto hero = force == kOurForce ? OwnHero(templateID) : nullptr;
    return hero ? HeadLook{{}, hero->GetQualitySpriteName(), hero->GetQualityAdvanceSpriteName()} : HeadLook();
}

// Needs no side, because a monster's frames come from the table and not from the player's heroes.
HeadLook KilnBaseBattle::MonsterFrames(int monsterID) const {
    const auto monster = Monster(monsterID);
    return monster ? HeadLook{{}, monster->GetQualitySpriteName(), monster->GetQualityAdvanceSpriteName()} : HeadLook();
}

KilnBaseBattle::Image KilnBaseBattle::GetTemplateImage(int templateId) const {
    // Null when no unit of the battle has this template, so the caller must be ready for a head
    // without a picture.
    const UnitDimic unit = FindUnit(GetUnitDimicList(true), &data::TarvexUnitDimic::templateID, templateId);
    return unit ? unit->IconImage() : nullptr;
}

}  // namespace tarvex::battle
