#pragma once

#include "game/data/tables/battle_tables.h"
#include "game/features/duel/rules/duel.h"

// Duellists for trying the rules without a screen.

namespace tarvex::test {

inline Ref<game::DuelSkill> MakeDuelSkill(int id, const char* target, const char* property, int value, int timeMS = 0) {
    const auto skill = MakeRef<game::DuelSkill>();
    skill->id = id;
    skill->target = target;
    skill->effectProperty = property;
    skill->effectValue = value;
    skill->time = timeMS;
    return skill;
}

/// Stances worth 20% power, 30% dodge and 40% critical hits, and an arrow of half the power.
inline void GiveDuelSkills() {
    game::SoloUtil::InitSoloSkillConfig({MakeDuelSkill(-1, "self", "武力%", 2000),
                                         MakeDuelSkill(-2, "self", "闪避%", 3000),
                                         MakeDuelSkill(-3, "self", "暴击%", 4000), MakeDuelSkill(2, "", "", 5000)});
}

/// With 10,000 HP, a power of 1,000 and every clip. He never blocks, dodges, hits critically or flees.
inline game::Duellist MakeDuellist(int identity, const std::string& name) {
    const auto view = MakeRef<protocol::DuelUnitView>();
    view->identity = identity;
    view->name = name;
    view->hp = view->maxHp = 10000;
    view->power = 1000;
    view->brave = 100;

    const auto ani = MakeRef<game::PlayerAni>();
    for (int type = game::ACTION_P_ATTACK01; type <= game::ACTION_F_DEAD; ++type)
        ani->HeroActionDic.Put(game::SoloUtil::GetActionName(game::ACTION_TYPE(type)), 0.8f + 0.02f * identity);
    ani->talk_defy_time = ani->talk_win_time = 1;
    return {view, 1000 + identity, ani};
}

}  // namespace tarvex::test
