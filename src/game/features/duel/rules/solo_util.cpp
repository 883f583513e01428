/*
 * Answers the duel's questions about skills, chances and action types. The server's skills are
 * kept in one shared store, which `InitSoloSkillConfig` has to fill before `GetSoloSkill` can
 * return them; everything else is worked out from the arguments. The rolls turn two fighters'
 * values into a rate in ten thousandths and leave the draw to `isHit`. The remaining methods map
 * an action type, and for sounds and effects also its side, to clip, voice, spoken line, sound and
 * effect, with an empty string for none.
 */
#include "game/features/duel/rules/solo_util.h"

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/text/strings.h"
#include "core/util/numbers.h"
#include "core/util/singleton.h"
#include "game/data/tables/battle_tables.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/duel/rules/player_struct.h"
#include "platform/engine/services/chance.h"

namespace tarvex::game {
namespace {

// Caps a block at 2500 in 10000, however calm the defender is.
constexpr float kLikeliestBlock = 0.25f;

/// By action type.
constexpr std::array ACTION_NAMES_STRING = {
    "Take 001",   "p_attack01", "p_attack02", "p_attack03", "p_attack04", "p_attack05", "p_attack06", "p_shoot",
    "f_defy",     "p_parry",    "p_dodge",    "p_hurt",     "f_run",      "f_idle",     "f_attack01", "f_attack02",
    "f_attack03", "f_attack04", "f_skill01",  "f_parry",    "f_hurt",     "f_win",      "f_dead"};
// Checks only the number of names. The order must be kept by hand, since an action type is used
// directly as the index.
static_assert(ACTION_NAMES_STRING.size() == ACTION_F_DEAD + 1);

// The position of an id here is its slot in the store, and the store takes its size from this
// list.
constexpr std::array kSkillIds = {SoloUtil::attID, SoloUtil::defID, SoloUtil::trickID, SoloUtil::arrowSneakID};

struct ServerSkills {
    /// In the order of `kSkillIds`.
    std::array<Ref<DuelSkill>, kSkillIds.size()> soloSkills;
};

// Null for an id that is not one of the four, so callers must test it. Otherwise it points into
// the shared store, and writing through it changes the skill for everybody.
Ref<DuelSkill>* SlotOf(int skillId) {
    const auto found = std::ranges::find(kSkillIds, skillId);
    return found == kSkillIds.end() ? nullptr : &Singleton<ServerSkills>::Get().soloSkills[found - kSkillIds.begin()];
}

// The three share one voice clip and one spoken line.
bool IsPursuit(ACTION_TYPE type) {
    return type == ACTION_RUNKILL_ESCAPE || type == ACTION_LOOK_ESCAPE_SUC || type == ACTION_SHOT_ESCAPE;
}

bool IsLeftClash(ACTION_TYPE type, const PlayerStruct& player) {
    return SoloUtil::isFAttAction(type) && player.Pos() == POS_LEFT;
}

// A missing row or an empty sound is logged and gives silence, unlike `HitSound`, which falls back
// to a common sound.
std::string BigSkillSound(const PlayerStruct& player) {
    const auto& row = player.Ani().ActionConfig;
    if (row && !row->sound.empty()) return SoloUtil::FightSoundResName(row->sound);
    EngineLog::Error("单挑技能脚本sound 未配置");
    return {};
}

// The sound of a hit belongs to the attacker's configuration, not to the fighter who is hit. With
// no attacker, no row or no sound in it, the common "hit" is used.
std::string HitSound(const PlayerStruct* attacker) {
    if (const auto row = attacker ? attacker->Ani().ActionConfig : nullptr) {
        if (!row->sound_attack.empty()) return SoloUtil::FightSoundResName(row->sound_attack);
        EngineLog::Error("单挑技能脚本sound_attack 未配置");
    }
    Debuger::Log("GetEffectSoundResName::trigger!=null");
    return SoloUtil::FightSoundResName("hit");
}

}  // namespace

// ---- The server's skills ----

void SoloUtil::InitSoloSkillConfig(const Array<Ref<DuelSkill>>& views) {
    // Until all four are there, each call may add some, and a view whose id is known fills or
    // replaces its slot. Null views and other ids are passed over.
    if (hasSoloSkill()) return;
    for (const Ref<DuelSkill>& view : views) {
        if (Ref<DuelSkill>* slot = view ? SlotOf(view->id) : nullptr) *slot = view;
    }
}

bool SoloUtil::hasSoloSkill() {
    return std::ranges::all_of(kSkillIds, &IsSoloSkill);
}

Ref<DuelSkill> SoloUtil::GetSoloSkill(int skillId) {
    const Ref<DuelSkill>* slot = SlotOf(skillId);
    return slot ? *slot : nullptr;
}

// ---- Rolls ----

bool SoloUtil::isHit(int min, int max) {
    // Draws from 1 to `max`, so a `min` of 0 or less never hits and one of `max` or more always
    // does. Callers may therefore pass differences without clamping them.
    return engine::Chance::Range(1, max + 1) <= min;
}

bool SoloUtil::calculateCrit(const PlayerInfo& attack, const PlayerInfo& def) {
    // A rate of 1500 against a resistance of 500 leaves 1000, one in ten. A resistance above the
    // rate gives a negative number and so no critical hit.
    return isHit(attack.getCritRate() - def.getCritResRate());
}

bool SoloUtil::calculateDodge(const PlayerInfo& def) {
    return isHit(def.getDodge());
}

bool SoloUtil::calculateBlock(const PlayerInfo& attack, const PlayerInfo& def, float revise) {
    if (def.getCalm() == 0) return false;
    // At a `revise` of 1, a calm of 100 against 300 gives 100 / 800, or 1250 in ten thousand.
    // Equal calm gives 100 / 400, which is already the cap, so being calmer than the attacker
    // helps only when `revise` is above 1.
    const auto doubledSum = static_cast<float>(2 * (def.getCalm() + attack.getCalm()));
    const float share = DivideOrZero(static_cast<float>(def.getCalm()), doubledSum * revise);
    return isHit(ToInt(std::min(share, kLikeliestBlock) * Ten_Thousand));
}

bool SoloUtil::TriggerSneak(const PlayerInfo& high, const PlayerInfo& low, const DuelSwitches& switches) {
    // The order of the two does not matter, as the gap is taken from the larger to the smaller.
    // Powers of 3000 and 1000 give 2000 * 10000 / 4000 = 5000, an even chance, and equal powers
    // give 0.
    const int gap = std::max(high.GetPower(), low.GetPower()) - std::min(high.GetPower(), low.GetPower());
    const int chance = DivideOrZero(gap * Ten_Thousand, high.GetPower() + low.GetPower());
    // The switches correct the roll afterwards: `mustNotSneak` cancels a success, and `mustSneak`
    // turns a failure into one.
    return isHit(chance) ? !switches.mustNotSneak : switches.mustSneak;
}

// ---- Actions ----

bool SoloUtil::isShowAction(ACTION_TYPE type) {
    return type == ACTION_F_DEFY || type == ACTION_SHOW_LEFT || type == ACTION_SHOW_RIGHT;
}

bool SoloUtil::isDefAction(ACTION_TYPE type) {
    return type == ACTION_P_PARRY || type == ACTION_P_HURT || type == ACTION_F_DEAD;
}

bool SoloUtil::isShotAction(ACTION_TYPE type) {
    return type == ACTION_SNEAK_SHOT || type == ACTION_SHOT_ESCAPE || type == ACTION_P_SHOOT;
}

// Any result other than a block or a dodge counts as a hurt.
ACTION_TYPE SoloUtil::GetDefActionType(protocol::AttackResult result) {
    if (result == protocol::AttackResult::Block) return ACTION_P_PARRY;
    return result == protocol::AttackResult::Dodge ? ACTION_P_DODGE : ACTION_P_HURT;
}

std::string SoloUtil::GetActionName(ACTION_TYPE type) {
    // Types that have no clip of their own borrow one: the runs share "f_run", and the shots share
    // "p_shoot". The range test in the default keeps a type outside the table from being used as
    // an index.
    switch (type) {
        case ACTION_RUNKILL_ESCAPE:
        case ACTION_SPRINT_SECKILL:
        case ACTION_ESCAPE:
        case ACTION_SPRINT_BESNEAKED:
        case ACTION_SPRINT: return ACTION_NAMES_STRING[ACTION_F_RUN];
        case ACTION_SNEAK_SHOT:
        case ACTION_SHOT_ESCAPE: return ACTION_NAMES_STRING[ACTION_P_SHOOT];
        case ACTION_SHOOT_HURT: return ACTION_NAMES_STRING[ACTION_P_HURT];
        default: return type >= ACTION_TAKE_001 && type <= ACTION_F_DEAD ? ACTION_NAMES_STRING[type] : "";
    }
}

std::string SoloUtil::GetQueActionName(ACTION_TYPE type) {
    // After a shot, a defiance or a win the fighter stands idle, and after an attack or an answer
    // to one he runs on. Death has no entry, so nothing follows it.
    switch (type) {
        case ACTION_SHOT_ESCAPE:
        case ACTION_P_SHOOT:
        case ACTION_F_DEFY:
        case ACTION_F_WIN: return ACTION_NAMES_STRING[ACTION_F_IDLE];
        case ACTION_P_PARRY:
        case ACTION_P_DODGE:
        case ACTION_P_HURT:
        case ACTION_SHOOT_HURT: return ACTION_NAMES_STRING[ACTION_F_RUN];
        default: return isPAttAction(type) || isFAttAction(type) ? ACTION_NAMES_STRING[ACTION_F_RUN] : "";
    }
}

// ---- Resources ----

std::string SoloUtil::GetTalkSoundResName(ACTION_TYPE type, const PlayerStruct& player) {
    const int hero = player.Info().HeroId();
    if (isShowAction(type)) return player.Ani().talk_defy_key;
    if (IsPursuit(type)) return VoiceResName(hero, Voice::Pursuit);
    switch (type) {
        case ACTION_P_ATTACK06: return VoiceResName(hero, Voice::BigSkill);
        case ACTION_F_WIN: return VoiceResName(hero, Voice::Win);
        case ACTION_F_DEAD: return VoiceResName(hero, Voice::Death);
        case ACTION_ESCAPE: return VoiceResName(hero, Voice::Flight);
        default: return {};
    }
}

std::string SoloUtil::GetTalkSoundContent(ACTION_TYPE type, const PlayerStruct& player) {
    const auto& lines = player.Ani().voiceLines;
    // A fighter without voice lines stays without text, though `GetTalkSoundResName` may still
    // name a clip for him.
    if (!lines) return {};
    if (isShowAction(type)) return lines->getOneVsOneTalk(player.IsDefier());
    if (IsPursuit(type)) return lines->getShotEscapeTalk();
    switch (type) {
        case ACTION_P_ATTACK06: return lines->getOneVsOneBigSkillTalk();
        case ACTION_F_WIN: return lines->getWinTalk();
        case ACTION_F_DEAD: return lines->getLoseTalk();
        case ACTION_ESCAPE: return lines->getEscapeTalk();
        default: return {};
    }
}

std::string SoloUtil::GetEffectSoundResName(ACTION_TYPE type, const PlayerStruct& player, const PlayerStruct* trigger) {
    // Both sides strike at the clash, and it is to be heard and seen once.
    if (IsLeftClash(type, player)) return SEC_KILL_SOUND_NAME;
    if (isBigSkill(type) || type == ACTION_SECKILL) return BigSkillSound(player);
    if (isShotDefAction(type)) return FightSoundResName("hit_gong01");
    // A dodge is named separately because `isDefAction` leaves it out. It is heard like a hit, but
    // `GetEffectAniResName` gives it nothing to see.
    return isDefAction(type) || type == ACTION_P_DODGE ? HitSound(trigger) : "";
}

std::string SoloUtil::GetEffectAniResName(ACTION_TYPE type, const PlayerStruct& player) {
    if (IsLeftClash(type, player)) return SEC_KILL_ANI_NAME;
    if (isShotDefAction(type)) return P_SHOOT_01_HIT01;
    if (isDefAction(type)) return P_HIT_ANI;
    if (isShotAction(type)) return P_SHOOT_01_2;
    const Ref<DuelSkill>& skill = player.Info().SkillT();
    // The big skill's effect is named by the icon of the fighter's skill, so without a skill or an
    // icon there is none.
    return isBigSkill(type) && skill ? EffectResName(skill->icon) : "";
}

std::string SoloUtil::VoiceResName(int heroId, Voice voice) {
    // Hero 12 with `Voice::BigSkill` ends in "12_3.assetBundles", so renumbering `Voice` would
    // point at other clips.
    return fmt::format("{}{}_{}.assetBundles", SOLO_SOUND_PATH, heroId, static_cast<int>(voice));
}

std::string SoloUtil::FightSoundResName(const std::string& name) {
    return "/res/tarvex/sound/fight/" + name + ".assetBundles";
}

std::string SoloUtil::EffectResName(const std::string& icon) {
    // The finished path is checked, because an icon containing ".." would otherwise lead out of
    // the effect folder.
    return icon.empty() ? "" : OwnResource("/res/tarvex/effect/" + icon + ".assetBundles");
}

std::string SoloUtil::OwnResource(const std::string& name) {
    // The prefix alone is not enough, since ".." after it could climb out of the folder again. One
    // failing test empties the whole name; nothing is repaired.
    return name.starts_with("/res/tarvex/") && !Contains(name, "..") && !Contains(name, "\\") ? name : "";
}

}  // namespace tarvex::game
