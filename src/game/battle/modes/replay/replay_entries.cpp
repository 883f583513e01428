// The ways into a replay.

#include "core/reflection/convert.h"
#include "game/battle/modes/battle_entry.h"
#include "game/battle/modes/replay/battle_report_replay.h"
#include "game/battle/modes/replay/battle_runtime_replay.h"
#include "game/battle/modes/replay/recording_streams.h"
#include "game/session/services/pvp_session.h"
#include "game/toolkit/forms/form_logic.h"

namespace tarvex::battle {
namespace {

void RefuseReplay() {
    ui::Toast(PVP, "pvp_tip_78");
}

// Without a script callback the result is an empty function, which the replay tests for before
// calling. Otherwise the script gets an empty hero list, 0, the remaining heroes, the result and
// then the extra values: a retreat from a won fight passes 1 and true in the third and fourth
// places. The callback and the values are captured by copy, because they are needed long after
// this returns.
BattleReportReplay::Callback ForScript(const Ref<Callable>& callback, const std::vector<Value>& more) {
    if (!callback) return {};
    return [callback, more](int remainHeroNum, bool isWin) {
        std::vector<Value> args = {/*heroList*/ Value(), /*origHeroNum*/ 0, remainHeroNum, isWin};
        Append(args, more);
        callback->Invoke(args);
    };
}

}  // namespace

void BattleMgr::EnterReplay(const protocol::FightMovieView& movie, bool isCompress, bool isShowStartDialog,
                            bool isServerReport, LuaCallback callback, const std::vector<Value>& more) {
    // Refers to the arguments of EnterReplay(), so it must not be kept beyond this call.
    const auto setUp = [&](BattleReportReplay& replay) {
        replay.setup(OpenMovie(movie.fightMovie, isCompress), movie.soloMovie, movie.isWin == 1, isShowStartDialog,
                     isServerReport, ForScript(callback, more));
    };
    // An empty movie is refused before a battle is entered for it.
    if (movie.fightMovie.empty() || !Enter<BattleReportReplay>(battleConfig, setUp)) RefuseReplay();
}

void BattleMgr::BattleReportReplayInit(const std::string& reportID, bool isShowStartDialog, LuaCallback callback) {
    // Captures by copy, as the movies may arrive after this function has returned. The fetch below
    // runs at once and can use references.
    const auto play = [isShowStartDialog, callback](const Array<Ref<protocol::FightMovieView>>& movies) {
        if (movies.empty()) return RefuseReplay();
        // Of several movies the first is played. Fetched movies are unpacked, and they count as
        // ordinary reports, so the closing dialog is shown.
        Instance().EnterReplay(*movies.front(), /*isCompress=*/true, isShowStartDialog, /*isServerReport=*/false,
                               callback, {});
    };
    const auto fetch = [&] { rpc::PvPSession::getFightMovie(reportID, play); };
    // An empty id or a battle already entered is refused without a request. A request that throws
    // is refused too, while an empty answer is dealt with in the handler above.
    if (reportID.empty() || isEnter || !CatchAndLog("Fetching a movie", fetch)) RefuseReplay();
}

void BattleMgr::BattleReportReplayInit(const Bytes& fightMovie, const Array<Ref<protocol::SceneDuelView>>& soloMovies,
                                       bool isWin, bool isShowStartDialog, bool isCompress, bool isServerReport,
                                       LuaCallback callback, const Array<Value>& arg) {
    protocol::FightMovieView movie;
    movie.fightMovie = fightMovie;
    movie.soloMovie = soloMovies;
    // EnterReplay() takes only 1 for a win.
    movie.isWin = isWin ? 1 : 0;
    // The script's extra arguments travel as a single value, so three of them reach the callback
    // as one array and not as three arguments.
    EnterReplay(movie, isCompress, isShowStartDialog, isServerReport, callback, {ToValue(arg)});
}

void BattleMgr::BattleRuntimeReplay(const Ref<MemoryStream>& stream, bool isValidate) {
    using Replay = battle::BattleRuntimeReplay;
    Enter<Replay>(battleConfig, [&](Replay& replay) { replay.setup(stream, isValidate); });
}

}  // namespace tarvex::battle
