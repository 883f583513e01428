/*
 * Draws the attack and clash clips that a hero's model can show. Both public draws hand a rule to
 * one loop, which keeps drawing until the rule accepts a type, so the clips he has are equally
 * likely.
 */
#include "game/features/duel/rules/player_ani.h"

#include "game/features/duel/rules/solo_util.h"
#include "platform/engine/services/chance.h"

namespace tarvex::game {
namespace {

constexpr int kHeroWithoutSecondClashBlow = 4205;

ACTION_TYPE Draw(ACTION_TYPE first, ACTION_TYPE last) {
    return ACTION_TYPE(engine::Chance::Range(first, last + 1));
}

/// Draws until `usable` gives a type for the number drawn. If it would for none, the answer is `first`.
template <class Usable>
ACTION_TYPE DrawUsable(ACTION_TYPE first, ACTION_TYPE last, Usable usable) {
    // Without this check the loop below would never end for a model that has no clip in the range.
    // No roll is spent then.
    bool any = false;
    for (int type = first; type <= last; ++type) any = any || usable(ACTION_TYPE(type));
    if (!any) return first;
    for (;;) {
        if (const std::optional<ACTION_TYPE> type = usable(Draw(first, last))) return *type;
    }
}

bool IsBigSkillClip(const std::string& name) {
    return name.starts_with("p_attack0") && name.back() > '5' && name.back() <= '9';
}

}  // namespace

bool PlayerAni::HasClip(ACTION_TYPE type) const {
    return HeroActionDic.ContainsKey(SoloUtil::GetActionName(type));
}

ACTION_TYPE PlayerAni::GetPActionType(bool bigSkill) const {
    const bool showsBigSkill = bigSkill && std::ranges::any_of(HeroActionDic.Keys(), &IsBigSkillClip);
    return DrawUsable(ACTION_P_ATTACK01, ACTION_P_ATTACK05, [&](ACTION_TYPE type) -> std::optional<ACTION_TYPE> {
        // The number drawn is ignored, but one roll is still spent on it.
        if (showsBigSkill) return ACTION_P_ATTACK06;
        return HasClip(type) ? std::optional(type) : std::nullopt;
    });
}

ACTION_TYPE PlayerAni::GetSecActionType(int heroId) const {
    return DrawUsable(ACTION_F_ATTACK01, ACTION_F_ATTACK04, [&](ACTION_TYPE type) {
        // The swap comes before the clip check, so both numbers stand for the first blow: with all
        // four clips he shows it in two draws of four.
        if (heroId == kHeroWithoutSecondClashBlow && type == ACTION_F_ATTACK02) type = ACTION_F_ATTACK01;
        return HasClip(type) ? std::optional(type) : std::nullopt;
    });
}

}  // namespace tarvex::game
