/*
 * Carries the player's dealings with rivals outside the arena: chat sparring, guild fights, castle
 * attacks and the monthly ladder. Each class talks to one facet of the player's `role` proxy,
 * which its `InitSession` stores in `GameSession` before the other methods can be used. Calls that
 * open a fight pair a formation with a `Lord` and hand the resulting line-up to the callback.
 * Recordings go to `Watch` or `ReplayServerReport` instead. The classes differ most in how they
 * treat failures: castle attacks log them, the ladder turns them into a text for the player, and
 * the guild's dungeon passes them to the caller.
 */
#include "game/session/services/rival_sessions.h"

#include "app/lang_manager.h"
#include "core/reflection/describe.h"
#include "game/data/formation/formation_detail.h"
#include "game/protocol/user_exceptions.h"
#include "game/session/services/line_ups.h"

namespace tarvex::rpc {

using namespace protocol;

namespace {

// Builds the failure handler for both ladder calls. As it takes the failure over from the session,
// it has to stop the wait indicators itself, and does so before testing `tell`, so that they also
// stop for a caller who passed no callback.
Ice::ExceptionCallback TellingLadderFailure(TextCallback tell) {
    return [tell](const Ref<Ice::Exception>& failure) {
        SessionHost::Instance().StopWaitIndicators();
        if (!tell) return;
        // The pointer form of `dynamic_cast` gives null for other exceptions instead of throwing.
        // A `NoteException` thus shows the server's own reason, and anything else, such as a lost
        // connection, the general ladder message.
        const auto* note = dynamic_cast<const NoteException*>(failure.get());
        tell(note ? note->reason : app::LangManager::GetMsg(app::LangMsgType::PVP, "pvp_tip_76"));
    };
}

// Takes the place of the session's handling when an attack cannot begin: the indicators stop and
// the failure is logged, but the callback of `beginChallenge` is not told.
void LogCastleFailure(const Ref<Ice::Exception>& failure) {
    SessionHost::Instance().StopWaitIndicators();
    GameSession::Instance().LogFailure(failure);
}

}  // namespace

bool ChatSession::InitSession(GameSession& gameSession) {
    // Needs `role` to be set. Making the facet's proxy is a local step, so success here does not
    // show that the server has such a facet.
    gameSession.chat = gameSession.role->ice_facet("chat");
    return true;
}

void ChatSession::viewEquip(const std::string& id, Callback_Chat_viewEquip successCallback) {
    // Viewing changes nothing in the fight or the item shown, so this call and the two below are
    // marked as repeatable, unlike the ones that begin or end a fight.
    ServiceCall(&GameSession::chat, "viewEquip", id).Repeatable().Send(successCallback);
}

void ChatSession::viewItem(const std::string& id, Callback_Chat_viewItem successCallback) {
    ServiceCall(&GameSession::chat, "viewItem", id).Repeatable().Send(successCallback);
}

void ChatSession::viewHero(const std::string& id, std::function<void(const Ref<HeroView>&)> callback) {
    ServiceCall(&GameSession::chat, "viewHero", id).Repeatable().Send(callback);
}

void ChatSession::beginChallenge(const std::string& formationID, const std::string& roleID, const std::string& roleName,
                                 const std::string& roleHead, int vip, int sex, int level, LineUpCallback callback) {
    // Shares `BeginFight` with the arena and differs in the proxy: the operation has the same name
    // there, so `&GameSession::chat` is what makes this a sparring match.
    BeginFight(&GameSession::chat, "beginChallenge", formationID, {roleID, roleName, roleHead, vip, sex, level},
               callback);
}

void ChatSession::endChallenge(const std::string& targetID, int resFlag, int remainHero, TextCallback callback) {
    EndFight(&GameSession::chat, "endChallenge", targetID, resFlag, remainHero, callback);
}

void ChatSession::Describe() {
    using T = ChatSession;
    Class<T>("ChatSession")
        .Abstract()
        .StaticMethod("InitSession", &T::InitSession)
        .StaticMethod("viewEquip", &T::viewEquip)
        .StaticMethod("viewItem", &T::viewItem)
        .StaticMethod("viewHero", &T::viewHero)
        .StaticMethod("beginChallenge", &T::beginChallenge)
        .StaticMethod("endChallenge", &T::endChallenge);
}

bool FactionSession::InitSession(GameSession& gameSession) {
    gameSession.faction = gameSession.role->ice_facet("faction");
    return true;
}

void FactionSession::StartChallenge(Callback_Faction_beginChallenge callback, Ice::ExceptionCallback expCallback) {
    ServiceCall(&GameSession::faction, "beginChallenge").ReportingAllFailures(expCallback).Send(callback);
}

void FactionSession::EndChallenge(const Array<Ref<MonsterView>>& monsterViews, bool isKill, bool isHurtBlood,
                                  int dropBlood, Callback_Faction_endChallenge callback,
                                  Ice::ExceptionCallback expCallback) {
    ServiceCall(&GameSession::faction, "endChallenge", monsterViews, isKill, isHurtBlood, dropBlood)
        .ReportingAllFailures(expCallback)
        .Once(callback)
        .Send(callback);
}

void FactionSession::GetRivalFormation(const std::string& roleID, LineUpCallback callback) {
    ServiceCall(&GameSession::faction, "getRivalFormation", roleID)
        .Repeatable()
        .Send([callback](const Ref<GvgChallengeView>& view) {
            // Here the answer itself describes the rival, so the caller needs to know only the id.
            // The fields must stay in the order of `Lord`: the VIP level, then the sex, then the
            // level.
            const Lord rival{view->roleId, view->roleName, view->headImg, view->vipLevel, view->sex, view->level};
            if (callback) callback(rival.Leading(view->formationView));
        });
}

void FactionSession::getBattleMovie(int /*id*/, int /*index*/, bool win, bool isCompress, ReplayCallback callback) {
    // The call has no arguments. `win` and `isCompress` stay on the client and only steer how
    // `Watch` shows the recording.
    Watch(ServiceCall(&GameSession::faction, "lookFactionBattleMovieView").Repeatable(), win, isCompress, callback);
}

void FactionSession::Describe() {
    using T = FactionSession;
    Class<T>("FactionSession")
        .Abstract()
        .StaticMethod("InitSession", &T::InitSession)
        .StaticMethod("StartChallenge", &T::StartChallenge)
        .StaticMethod("EndChallenge", &T::EndChallenge)
        .StaticMethod("GetRivalFormation", &T::GetRivalFormation)
        .StaticMethod("getBattleMovie", &T::getBattleMovie);
}

bool NorthBattleSession::InitSession(GameSession& gameSession) {
    gameSession.northBattle = gameSession.role->ice_facet("attackCastle");
    return true;
}

void NorthBattleSession::beginChallenge(int stageID, const std::string& roleID, const std::string& roleName,
                                        const std::string& roleHead, int vip, int sex, int level,
                                        DefendersCallback callback) {
    // The caller describes the defender, as the handler takes only the formation and the
    // recording's id from the answer. The lambda keeps a copy until then.
    const Lord defender{roleID, roleName, roleHead, vip, sex, level};
    ServiceCall(&GameSession::northBattle, "beginAttackCastle", stageID)
        .OnFailure(&LogCastleFailure)
        .Send([=](const Ref<CastleNodeView>& castle) {
            if (callback) callback(defender.Leading(castle->opponent), castle->movieId);
        });
}

void NorthBattleSession::FailChallenge(int stageID) {
    // Sent without a handler, so the caller does not learn when the server has noted the retreat.
    ServiceCall(&GameSession::northBattle, "exitAttackCastle", stageID).Repeatable().Send();
}

void NorthBattleSession::Describe() {
    using T = NorthBattleSession;
    Class<T>("NorthBattleSession")
        .Abstract()
        .StaticMethod("InitSession", &T::InitSession)
        .StaticMethod("beginChallenge", &T::beginChallenge)
        .StaticMethod("FailChallenge", &T::FailChallenge);
}

bool MonthBattleSession::InitSession(GameSession& gameSession) {
    gameSession.ladder = gameSession.role->ice_facet("ladder");
    return true;
}

void MonthBattleSession::beginFight(const std::string& formationID, LineUpCallback callback, TextCallback callbackExe) {
    ServiceCall(&GameSession::ladder, "beginFight", formationID)
        .OnFailure(TellingLadderFailure(callbackExe))
        .Send([callback](const Ref<LadderPvpView>& view) {
            const Lord rival{view->roleId, view->roleName, view->icon, view->vipLevel, view->sex, view->level};
            if (callback) callback(rival.Leading(view->formationView));
        });
}

void MonthBattleSession::beginFightFromServer(const std::string& /*formationID*/, bool isCompress,
                                              ReplayCallback callback, TextCallback callbackExe) {
    ServiceCall(&GameSession::ladder, "autoFight")
        .OnFailure(TellingLadderFailure(callbackExe))
        .Send([=](const Ref<MonthBattleMovieView>& movie) {
            // The answer names the winner instead of giving a flag. With the player's id "17", a
            // `winRoleId` of "17" is a win, and any other id a defeat.
            const bool isWin = movie->winRoleId == Lord::Player().id;
            // The answer is itself the recording, so there is no list to take the first from, as
            // the arena must. `isCompress` comes from the caller and is not sent.
            ReplayServerReport(*movie, isWin, callback, {ToValue(movie)}, isCompress);
        });
}

void MonthBattleSession::Describe() {
    using T = MonthBattleSession;
    // Only the two fights are offered by name; `InitSession` is left to callers in C++.
    Class<T>("MonthBattleSession")
        .Abstract()
        .StaticMethod("beginFight", &T::beginFight)
        .StaticMethod("beginFightFromServer", &T::beginFightFromServer);
}

}  // namespace tarvex::rpc
