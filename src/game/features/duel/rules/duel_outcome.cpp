// Who has won, and how.

#include "app/lang_manager.h"
#include "game/features/duel/rules/duel.h"

namespace tarvex::game {
namespace {

using enum protocol::DuelResult;

/// Only his own death, with the opponent alive, counts against the player.
protocol::DuelResult ResultByHp(const DuelOutcome& outcome) {
    // With 0 against 35 HP the player fails; 0 against 0, or 120 against 300 when both still
    // stand, counts as a win.
    return outcome.leftHp == 0 && outcome.rightHp >= 1 ? DuelResultFail : DuelResultWin;
}

}  // namespace

void Duel::Conclude(bool skip) {
    phase_ = Phase::Over;
    if (isPlayback_) {
        ConcludePlayback();
        if (!skip) outcome_.resultTalk = soloReport.resultTalk;
        return;
    }
    soloReport.skip_battle = skip;
    // Must come before the HP is read, since it fights the remaining exchanges and changes it.
    if (skip) CalBack();
    soloReport.first_lasthp = outcome_.leftHp = left_.Info().Hp();
    soloReport.second_lasthp = outcome_.rightHp = right_.Info().Hp();
    // Relies on `outcome_.rightHp` from the line above.
    JudgeBy(left_.SecKill() || right_.SecKill(), Runaway());
    if (skip)
        outcome_.result = ResultByHp(outcome_);
    else
        soloReport.resultTalk = outcome_.resultTalk = GetResultTalk();
}

// It may have been skipped anywhere, so only the report knows.
void Duel::ConcludePlayback() {
    outcome_.leftHp = soloReport.first_lasthp;
    outcome_.rightHp = soloReport.second_lasthp;
    outcome_.result = ResultByHp(outcome_);
    const auto flight = std::ranges::find(soloReport.actions, ACTION_ESCAPE, &ActionStruct::Type);
    // The first recorded `ACTION_ESCAPE` names the runaway; without one, the kill flag and the
    // final HP decide.
    JudgeBy(soloReport.sec_kill_trigger, flight == soloReport.actions.end() ? nullptr : (*flight)->Player);
}

// An instant kill outweighs a flight. A runaway loses even with HP left. Otherwise the left side
// wins only if the right has none: 300 against 120 is no victory for the left.
void Duel::JudgeBy(bool instantKill, const PlayerStruct* runaway) {
    if (runaway && !instantKill) {
        outcome_.kind = DuelOutcome::kFlight;
        outcome_.leftWon = runaway == &right_;
    } else {
        outcome_.kind = instantKill ? DuelOutcome::kInstantKill : DuelOutcome::kFight;
        outcome_.leftWon = outcome_.rightHp < 1;
    }
}

/// Also sets the outcome's `result`.
std::string Duel::GetResultTalk() {
    const std::string& opponent = right_.Info().Name();
    outcome_.result = DuelResultWin;
    // An escape that succeeds keeps `DuelResultWin`, whichever side fled. A runaway who was caught
    // falls through to the ordinary sentences, which go by the right side's death.
    if (right_.hasFled && !runEscape) return "被" + opponent + "逃跑了";
    if (left_.hasFled && !runEscape) return "你从" + opponent + "手下逃跑了";
    const bool won = right_.Info().isDead();
    if (!won) outcome_.result = DuelResultFail;
    return app::LangManager::GetMsg(app::LangMsgType::BATTLE, won ? "tips_single_win" : "tips_single_lose", opponent);
}

}  // namespace tarvex::game
