/*
 * Builds the actions that the rules run and the models act out. `Begin` fills in the clip, the
 * effect, the time and the damage from the action's type and the player's animation data.
 * `UpdateAction` later renews what may have changed, and swaps a blow for which the model has no
 * clip.
 */
#include "game/features/duel/rules/action_struct.h"

#include "game/data/tables/battle_tables.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/duel/rules/duel.h"

namespace tarvex::game {
namespace {

Effect InitAttDetail(ACTION_TYPE type, const PlayerStruct& player, const PlayerStruct* trigger) {
    Effect effect{.Talk_sound_res_name = SoloUtil::GetTalkSoundResName(type, player),
                  .Talk_sound_content = SoloUtil::GetTalkSoundContent(type, player),
                  .Effect_sound_res_name = SoloUtil::GetEffectSoundResName(type, player, trigger),
                  .Effect_ani_res_name = SoloUtil::GetEffectAniResName(type, player)};
    if (const auto& row = player.Ani().ActionConfig; row && type == ACTION_F_DEAD)
        effect.Effect_sound_dead_res_name = SoloUtil::FightSoundResName(row->code + "_dead");
    return effect;
}

bool IsBuffSkill(ACTION_TYPE type, const PlayerStruct& player) {
    return SoloUtil::isBigSkill(type) && player.Info().BigSkillTargetsSelf();
}

bool IsChargeOrClash(ACTION_TYPE type) {
    return type == ACTION_SPRINT || type == ACTION_SPRINT_BESNEAKED || type == ACTION_SPRINT_SECKILL ||
           SoloUtil::isFAttAction(type);
}

float TimeFromClip(ACTION_TYPE type, const PlayerAni& ani, bool buffSkill) {
    const std::string clip = SoloUtil::GetActionName(type);
    const float* length = ani.HeroActionDic.Find(clip);
    // A model without the clip still gets a time, so the duel goes on.
    if (!length) return SoloUtil::DEFAULT_TIME;
    if (SoloUtil::isPAttAction(type) && ani.ActionConfig && !buffSkill) return ani.ActionConfig->getTime(clip);
    // A clash blow lasts for half its clip: one of 1.8 seconds gives an action of 0.9.
    return SoloUtil::isFAttAction(type) ? *length / 2 : *length;
}

}  // namespace

Ref<ActionStruct> ActionStruct::Begin(ACTION_TYPE type, PlayerStruct& player, PlayerStruct* cause) {
    const auto action = MakeRef<ActionStruct>();
    action->Type = type;
    action->Player = &player;
    if (type == ACTION_F_DEAD) {
        action->Trigger = cause;
        // A death on either side ends the player's control, so the buttons go as soon as the
        // action begins.
        player.GetDuel().Stage().HideControlBtns();
    }
    const bool buffSkill = IsBuffSkill(type, player);
    // A big skill aimed at oneself has its damage made at once, with the player as both parties.
    // For other actions `damage` is not set here.
    if (buffSkill) action->damage = player.Info().GenDamage(player.Info());
    action->TargetSelf = buffSkill || IsChargeOrClash(type);
    action->effect = InitAttDetail(type, player, cause);
    // Only the left side's big skill is slowed.
    action->slowAction = SoloUtil::isBigSkill(type) && player.Pos() == POS_LEFT;

    // `ACTION_KILL_ESCAPE` borrows the clip and the time of `ACTION_P_ATTACK01`, while `Type` and
    // the effect keep to the real action.
    const ACTION_TYPE shown = type == ACTION_KILL_ESCAPE ? ACTION_P_ATTACK01 : type;
    action->ActionName = SoloUtil::GetActionName(shown);
    action->ActionQueName = SoloUtil::GetQueActionName(shown);
    action->actionTime = getActionTime(shown, player, buffSkill);
    return action;
}

Ref<ActionStruct> ActionStruct::BeginChargeAfterAmbush(PlayerStruct& player) {
    const auto charge = Begin(ACTION_SPRINT, player);
    // He sets out from where the ambush stopped him. The left one rides from z = -6.5 to -1, or
    // 5.5 units instead of 12, so half the time keeps his pace close to that of a full charge.
    charge->actionTime /= 2;
    charge->effect.Effect_sound_res_name = SoloUtil::VoiceResName(player.Info().HeroId(), SoloUtil::Voice::Ambushed);
    if (const auto& lines = player.Ani().voiceLines) charge->effect.Talk_sound_content = lines->getBeSneakedTalk();
    return charge;
}

float ActionStruct::getActionTime(ACTION_TYPE type, const PlayerStruct& player, bool buffSkill) {
    const PlayerAni& ani = player.Ani();
    if (SoloUtil::isShowAction(type)) return ani.talk_defy_time;
    switch (type) {
        case ACTION_F_WIN: return ani.talk_win_time;
        // Watching an escape is timed by the victory clip, not by `talk_win_time` as the victory
        // itself is.
        case ACTION_LOOK_ESCAPE_SUC: return TimeFromClip(ACTION_F_WIN, ani, buffSkill);
        case ACTION_SPRINT: return SoloUtil::SPRINT_TIME;
        case ACTION_SHOT_ESCAPE: return SoloUtil::ACTION_SHOT_ESCAPE_TIME;
        case ACTION_SPRINT_SECKILL: return SoloUtil::SPRINT_SECKILL_TIME;
        case ACTION_ESCAPE: return SoloUtil::ESCAPE_TIME;
        case ACTION_SNEAK_SHOT:
        // The ambusher's shot and the victim's ride share one time, so that the arrow and the
        // rider arrive together.
        case ACTION_SPRINT_BESNEAKED: return SoloUtil::SPRINT_BESNEAKED_TIME;
        case ACTION_PREPARE: return SoloUtil::PREPARE_TIME;
        case ACTION_F_RUN: return SoloUtil::INTERVAL_TIME;
        default: return TimeFromClip(type, ani, buffSkill);
    }
}

void ActionStruct::UpdateAction() {
    const PlayerAni& ani = Player->Ani();
    const bool buffSkill = IsBuffSkill(Type, *Player);
    // These times are read again because they may have changed since `Begin`, as the talk times
    // can.
    if (buffSkill || SoloUtil::isShowAction(Type)) actionTime = getActionTime(Type, *Player, buffSkill);

    const bool isAttack = SoloUtil::isPAttAction(Type);
    if ((!isAttack && !SoloUtil::isFAttAction(Type)) || ani.HasClip(Type)) return;
    // The replacement is of the same kind: a big skill or a common blow on the track, or a clash
    // blow chosen by the hero's id.
    Type = isAttack ? ani.GetPActionType(SoloUtil::isBigSkill(Type)) : ani.GetSecActionType(Player->Info().HeroId());
    // The clip's name and the time must follow the new type. The effect and the queued clip stay
    // as `Begin` set them.
    ActionName = SoloUtil::GetActionName(Type);
    actionTime = getActionTime(Type, *Player);
}

}  // namespace tarvex::game
