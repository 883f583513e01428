/*
 * Tallies a formation's heroes into field and reinforcements, and plays a hero's first voice line
 * if the tables have one.
 */
#include "game/features/formation/army.h"

#include "app/sound/music_mgr.h"
#include "core/log/debuger.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/texts.h"

namespace tarvex::game {

Headcount getHeroNum(const Ref<data::Formation>& army) {
    Headcount heads;
    if (!army) return heads;
    for (const data::Formation::Position& entry : army->GetFormationPosList()) {
        if (!data::CurrentRole().GetHeroByID(entry->heroId)) {
            Debuger::Log(Msg(STATE, "state_546") + entry->heroId);
            continue;
        }
        // Indexes below kFieldPositions belong to the field. Were that 5, index 4 would count for
        // the field and index 5 for the reinforcements.
        ++(entry->index < data::Formation::kFieldPositions ? heads.field : heads.reinforcements);
    }
    return heads;
}

void PlayHeroVoice(const data::HeroData& hero) {
    const auto lines = data::GameDataManager::Instance().getHeroVoiceLinesConfig(hero.heroConfig->ID);
    if (lines && !lines->voice1.empty()) app::MusicMgr::Instance().PlayHeroVoiceMusic(lines->voice1);
}

}  // namespace tarvex::game
