// The two ways to work a duel out in one go: a whole report, and the rest of a duel that the player skips.

#include "game/features/duel/rules/duel.h"
#include "platform/engine/services/chance.h"

namespace tarvex::game {
namespace {

// Both count two for each exchange, on top of what the opening has counted, and stop at their limit.
constexpr int kReportLimit = 41, kSkipLimit = 16;
// An undecided report thus has 19 exchanges after a plain opening (3, 5, up to 39) and 18 after an
// ambush. A skipped duel has at most 8.
constexpr int kPlainOpening = 3, kAmbushOpening = 5;

/// A pursuer's shot lasts what the flight has left when he decides on it.
constexpr float kShotAtRunawaySeconds = 1.3f;

}  // namespace

// ---- A whole report ----

ActionStruct& Duel::Write(ACTION_TYPE type, PlayerStruct& player, PlayerStruct* cause) {
    // The reference lets callers add damage or change the time afterwards. The report holds the
    // action itself, so later additions do not invalidate it.
    soloReport.AddAction(ActionStruct::Begin(type, player, cause));
    return *soloReport.actions.back();
}

void Duel::genSerReportActions() {
    recordingRec_ = true;
    PlayerStruct& defier = Defier();
    PlayerStruct& other = defier.Opponent();

    if (const Ref<DuelSkill> stance = right_.Info().getSoloSkill()) soloReport.SetAiSoloSkillId(stance->id);
    if (const Ref<DuelSkill> stance = left_.Info().getSoloSkill()) soloReport.SetPlayerSoloSkillId(stance->id);
    left_.TriggerSneak();

    Write(ACTION_F_DEFY, defier);
    Write(ACTION_F_DEFY, other);
    if (left_.SneakOpp() || right_.SneakOpp()) {
        WriteAmbush();
    } else {
        Write(ACTION_SPRINT, defier);
        Write(ACTION_SPRINT, other);
    }
    // The arrow of an ambush may already have killed, and then no blows are written.
    if (IsAnyDead()) return Conclude(/*skip=*/false);
    const float defiersBlow = Write(ACTION_F_ATTACK01, defier).actionTime;
    const float othersBlow = Write(ACTION_F_ATTACK01, other).actionTime;

    soloReport.sec_kill_trigger = Stronger().SerDoSecKill();
    // The shorter first blow goes first, and equal times favour the defier. The kill leaves one
    // side without HP, so the loop below does not run.
    if (soloReport.sec_kill_trigger) WriteInstantKill(othersBlow < defiersBlow ? other : defier);

    const auto goesOn = [&] { return !IsAnyDead() && !Runaway(); };
    const int opening = soloReport.sneak_trigger ? kAmbushOpening : kPlainOpening;
    for (int count = opening; count < kReportLimit && goesOn(); count += 2) {
        SerCalAtt(defier, other);
        if (goesOn()) SerCalAtt(other, defier);
    }
    Conclude(/*skip=*/false);
}

void Duel::WriteAmbush() {
    // If both sides have an ambush, the left one shoots.
    PlayerStruct& shooter = left_.SneakOpp() ? left_ : right_;
    PlayerStruct& victim = shooter.Opponent();
    Write(ACTION_SNEAK_SHOT, shooter);
    Write(ACTION_SPRINT_BESNEAKED, victim);
    // The arrow takes HP at once, so `isDead` can choose between a death and a wound.
    const Damage arrow = shooter.Info().tryArrow(victim.Info());
    if (victim.Info().isDead()) {
        Write(ACTION_F_DEAD, victim, &shooter).damage = arrow;
        Write(ACTION_F_WIN, shooter);
        return;
    }
    Write(ACTION_SHOOT_HURT, victim, &shooter).damage = arrow;
    soloReport.AddAction(ActionStruct::BeginChargeAfterAmbush(victim));
    // The victim's new charge is a half one, so the shooter's is halved as well.
    Write(ACTION_SPRINT, shooter).actionTime /= 2;
}

void Duel::WriteInstantKill(PlayerStruct& first) {
    Write(ACTION_SPRINT_SECKILL, first);
    Write(ACTION_SPRINT_SECKILL, first.Opponent());
    PlayerStruct& killer = left_.SecKill() ? left_ : right_;
    ActionStruct& death = Write(ACTION_F_DEAD, killer.Opponent(), &killer);
    // `Write` comes first, so the death is begun while the loser still has his HP; the damage is
    // then all of it.
    death.damage = killer.Opponent().Info().TakeAllHp();
    death.effect.Talk_sound_res_name.clear();
    Write(ACTION_F_WIN, killer);
}

void Duel::SerCalAtt(PlayerStruct& att, PlayerStruct& target) {
    const bool bigSkill = att.Info().UseFullAnger();
    if (att.Info().isEscape()) return WriteFlight(att, target);

    const int type = bigSkill ? ACTION_P_ATTACK06 : engine::Chance::Range(ACTION_P_ATTACK01, ACTION_P_ATTACK02 + 1);
    // A skill that acts on its own user deals no hit, and the turn ends here without an answer.
    if (Write(ACTION_TYPE(type), att).TargetSelf) return;

    const Damage hit = att.Info().GenDamage(target.Info());
    const bool killed = target.Info().isDead();
    Write(killed ? ACTION_F_DEAD : SoloUtil::GetDefActionType(hit.attackResult), target, &att).damage = hit;
    if (killed) Write(ACTION_F_WIN, att);
}

void Duel::WriteFlight(PlayerStruct& runaway, PlayerStruct& pursuer) {
    // Must be set before `DoEscape`, which finds the runaway by it. It also stops the exchanges of
    // `genSerReportActions`.
    runaway.hasFled = true;
    Write(ACTION_ESCAPE, runaway);
    // Kept now because a successful pursuit empties his HP. One who fled with 85 is recorded as
    // dying of 85 damage, not 0.
    const Damage lastHp{.damage = runaway.Info().Hp()};
    DoEscape();
    soloReport.runEscape = runEscape;
    if (runEscape) {
        soloReport.runType = runaway.Info().handleKillEscape(pursuer.Info());
        if (soloReport.runType == ACTION_SHOT_ESCAPE) {
            Write(ACTION_SHOT_ESCAPE, pursuer).actionTime = kShotAtRunawaySeconds;
        } else if (soloReport.runType == ACTION_RUNKILL_ESCAPE) {
            // With `TargetSelf` the pursuer answers his own action, which leads him on to the
            // `ACTION_KILL_ESCAPE` written next.
            Write(ACTION_RUNKILL_ESCAPE, pursuer).TargetSelf = true;
            Write(ACTION_KILL_ESCAPE, pursuer);
        }
        Write(ACTION_F_DEAD, runaway).damage = lastHp;
    }
    // The pursuer has won even if the runaway got away.
    Write(ACTION_F_WIN, pursuer);
}

// ---- The rest of a skipped duel ----

void Duel::CalBack() {
    int count = 0;
    if (left_.pState == PLAYER_STATE::STATE_DEFY || right_.pState == PLAYER_STATE::STATE_DEFY) {
        for (PlayerStruct* side : {&left_, &right_}) {
            if (side->SneakOpp()) side->Info().tryArrow(side->Opponent().Info());
        }
        ++count;
    }
    if (!stage_.IsInRidingView()) {
        // A roll made during the charge stands. If it succeeded but the victim has not fallen yet,
        // the next line takes his HP.
        if (!left_.HeroUnit().hasCalSec) DoSecKill();
        if (left_.SecKill() || right_.SecKill()) (left_.SecKill() ? right_ : left_).Info().TakeAllHp();
        ++count;
    }
    // A flight already under way is the last thing to settle, and no more blows are exchanged.
    if (Runaway()) return DoEscape();

    const auto goesOn = [&] { return !IsAnyDead() && !Runaway(); };
    for (; count < kSkipLimit && goesOn(); count += 2) {
        CalAtt(left_, right_);
        if (goesOn()) CalAtt(right_, left_);
    }
}

void Duel::CalAtt(PlayerStruct& att, PlayerStruct& target) {
    att.Info().UseFullAnger();
    // Someone who has already been tested for flight is not tested again, so the skip does not
    // give him a second chance to run.
    if (!att.Info().AlreadyCheckEscape() && att.Info().isEscape()) {
        att.hasFled = true;
        return DoEscape();
    }
    att.Info().GenDamage(target.Info());
    att.DoRemoveBuff();
    target.DoRemoveBuff();
}

// ---- Flight ----

PlayerStruct* Duel::Runaway() {
    if (left_.hasFled) return &left_;
    return right_.hasFled ? &right_ : nullptr;
}

void Duel::DoEscape() {
    // Needs `hasFled` on one side, as `Runaway` would otherwise give null.
    PlayerStruct& runaway = *Runaway();
    PlayerStruct& pursuer = runaway.Opponent();
    // The exchange marks the pursuit as decided and rolls only if it was not. Otherwise
    // `runEscape` keeps what `DecidePursuit` found.
    if (!std::exchange(pursuer.HeroUnit().hasCalRunEscape, true))
        runEscape = pursuer.Info().handleEscape(runaway.Info());
    if (runEscape) runaway.Info().TakeAllHp();
}

}  // namespace tarvex::game
