#pragma once

#include <array>
#include <string>
#include <string_view>

#include "game/features/duel/rules/duel_types.h"
#include "game/protocol/duel_records.h"

namespace tarvex::game {

class PlayerInfo;
class PlayerStruct;

using DuelSkill = protocol::DuelSkillTemplateView;

/// The vocabulary of the full duel: its rolls, the groups and clips of its actions, the names of their sounds and
/// effects, and the four skills that the server defines. Rates count in ten thousandths. Frame thread only.
class SoloUtil {
public:
    // The three stances and the ambush arrow.
    static constexpr int attID = -1, defID = -2, trickID = -3, arrowSneakID = 2;

    static constexpr int Ten_Thousand = 10000, Thousand = 1000;
    static constexpr int Max_Damage_Res = 6600;
    static constexpr int MaxSp = 1000, Sp_By_Damage = 200, Sp_After_Attack = 200;

    // The bow, the draw, the arrow and its hit.
    static constexpr const char* P_SHOOT_01_1 = "/res/tarvex/effect/p_shoot_01_1.assetBundles";
    static constexpr const char* P_SHOOT_01_2 = "/res/tarvex/effect/p_shoot_01_2.assetBundles";
    static constexpr const char* P_SHOOT_01_3 = "/res/tarvex/effect/p_shoot_01_3.assetBundles";
    static constexpr const char* P_SHOOT_01_HIT01 = "/res/tarvex/effect/p_shoot_01_hit01.assetBundles";
    static constexpr const char* P_HIT_ANI = "/res/tarvex/effect/qizhan_hit.assetBundles";
    // The clash.
    static constexpr const char* SEC_KILL_ANI_NAME = "/res/tarvex/effect/zhugong_jiaofeng.assetBundles";
    static constexpr const char* SEC_KILL_SOUND_NAME = "/res/tarvex/sound/fight/dantiao_pengzhuang.assetBundles";
    static constexpr const char* SOLO_SOUND_PATH = "/res/tarvex/sound/solo/";

    // In seconds.
    static constexpr float ACTION_SHOT_ESCAPE_TIME = 1.55f, SPRINT_BESNEAKED_TIME = 1.55f;
    static constexpr float SPRINT_TIME = 2, PREPARE_TIME = 2, SPRINT_SECKILL_TIME = 0.5f, ESCAPE_TIME = 1.8f;
    static constexpr float DEFAULT_TIME = 1, INTERVAL_TIME = 0.1f;

    /// The number that ends the name of a hero's voice clip.
    enum class Voice { Defy = 1, AnswerDefiance, BigSkill, Win, Death, Ambushed, Flight, Pursuit };

    // ---- The server's skills ----

    /// Takes what it still lacks. Once it has all four it takes nothing more.
    static void InitSoloSkillConfig(const Array<Ref<DuelSkill>>& views);
    static bool hasSoloSkill();
    static Ref<DuelSkill> GetSoloSkill(int skillId);
    static bool IsSoloSkill(int skillId) { return GetSoloSkill(skillId) != nullptr; }

    // ---- Rolls ----

    /// True `min` times in `max`.
    static bool isHit(int min, int max = Ten_Thousand);
    static bool calculateCrit(const PlayerInfo& attack, const PlayerInfo& def);
    static bool calculateDodge(const PlayerInfo& def);
    /// A lower `revise` makes a block likelier.
    static bool calculateBlock(const PlayerInfo& attack, const PlayerInfo& def, float revise);
    /// The wider the gap between their powers, the likelier.
    static bool TriggerSneak(const PlayerInfo& high, const PlayerInfo& low, const DuelSwitches& switches);

    // ---- Actions ----

    static bool isPAttAction(ACTION_TYPE type) { return type >= ACTION_P_ATTACK01 && type <= ACTION_P_ATTACK06; }
    static bool isFAttAction(ACTION_TYPE type) { return type >= ACTION_F_ATTACK01 && type <= ACTION_F_ATTACK04; }
    static bool isBigSkill(ACTION_TYPE type) { return type == ACTION_P_ATTACK06; }
    static bool isShowAction(ACTION_TYPE type);
    /// Parry, hurt and death, but not a dodge.
    static bool isDefAction(ACTION_TYPE type);
    static bool isShotDefAction(ACTION_TYPE type) { return type == ACTION_SHOOT_HURT; }
    static bool isShotAction(ACTION_TYPE type);

    static ACTION_TYPE GetDefActionType(protocol::AttackResult result);
    /// Its clip, and the clip that follows. Empty for none.
    static std::string GetActionName(ACTION_TYPE type);
    static std::string GetQueActionName(ACTION_TYPE type);

    // ---- Resources; a name is empty where there is none ----

    static std::string GetTalkSoundResName(ACTION_TYPE type, const PlayerStruct& player);
    static std::string GetTalkSoundContent(ACTION_TYPE type, const PlayerStruct& player);
    /// `trigger` is the side that caused the action, if any did.
    static std::string GetEffectSoundResName(ACTION_TYPE type, const PlayerStruct& player, const PlayerStruct* trigger);
    static std::string GetEffectAniResName(ACTION_TYPE type, const PlayerStruct& player);

    static std::string VoiceResName(int heroId, Voice voice);
    static std::string FightSoundResName(const std::string& name);
    static std::string EffectResName(const std::string& icon);
    /// The name if it lies among the game's resources, else nothing: reports and skills come from outside.
    static std::string OwnResource(const std::string& name);
};

}  // namespace tarvex::game
