/*
 * Sends the role's requests, each a ServiceCall on the proxy GameSession::role that is queued and
 * answered later through a handler. Calls marked Repeatable are sent again when their answer is
 * lost; for the others that counts as a failure. SetName sorts out its failures itself, by the
 * name in the role's record. InitSession has to run before Load, which sends the server the handle
 * stored here.
 */
#include "game/session/services/role_session.h"

#include "app/lua/lua_support.h"
#include "core/log/debuger.h"
#include "core/reflection/describe.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/session/services/service_call.h"

namespace tarvex::rpc {

using namespace protocol;

bool RoleSession::InitSession(GameSession& gameSession) {
    gameSession.roleCallback = gameSession.AddServant(MakeRef<RoleSessionCallBackI>(), "role");
    return true;
}

// Needs a loaded record, as the present name is read at once. The lambdas copy what they capture,
// because the answer comes after this has returned.
void RoleSession::SetName(const std::string& newName, int sex, const std::string& inviteCode,
                          Callback_Role_setSexAndName onSuc, std::function<void()> onRefused) {
    // The server names a lord once. It also refuses this call when it took an earlier one, whose answer was lost.
    const auto onFailure = [=, formerName = data::CurrentRole().roleView->name](const Ref<Ice::Exception>& failure) {
        const RoleView& role = *data::CurrentRole().roleView;
        const bool isRefused = failure->Is<Ice::UserException>();
        // Then a new connection may have brought the news already.
        if (isRefused && role.name != formerName) return;
        // Reached on a refusal only if the name is still the one held when the call was made. Say
        // "Rook" was accepted, its answer was lost and a reload brought the name: asking for
        // "Rook" again is refused, yet the role has it, so that is a success.
        if (isRefused && role.name == newName) return onSuc(role.headImg);
        // OnFailure keeps the failure from the session, so it is passed on by hand.
        GameSession::Instance().onSessionException(failure);
        if (isRefused && onRefused) onRefused();
    };
    const auto onNamed = [=](const std::string& head) {
        // The reply has only the head image, so the sex is taken from the request. The record is
        // looked up anew, since TakeRole may have replaced it meanwhile.
        data::CurrentRole().roleView->sex = sex;
        onSuc(head);
    };
    ServiceCall(&GameSession::role, "setSexAndName", sex, newName, inviteCode).OnFailure(onFailure).Send(onNamed);
}

// Not Repeatable: renaming has a cost, and a request whose answer was lost may have gone through.
void RoleSession::Rename(const std::string& newName, Callback_Role_rename onSuc) {
    ServiceCall(&GameSession::role, "rename", newName).Send(onSuc);
}

void RoleSession::RandomName(int sex, Callback_Role_randomName onSuc) {
    ServiceCall(&GameSession::role, "randomName", sex).Repeatable().Send(onSuc);
}

// A resend could raise the level twice. If the answer is lost, the reload after a reconnection
// still brings the new level, through TakeLevelSince.
void RoleSession::LevelUp(Callback_Role_levelUp onSuc) {
    ServiceCall(&GameSession::role, "levelUp").Send(onSuc);
}

void RoleSession::GetSalary(Callback_Role_salary onSuc) {
    ServiceCall(&GameSession::role, "salary").Send(onSuc);
}

void RoleSession::setHeadImage(const std::string& img, Callback_Role_setHeadImage onSuc) {
    ServiceCall(&GameSession::role, "setHeadImage", img).Send(onSuc);
}

void RoleSession::setHeadBorder(const std::string& img, Callback_Role_setHeadImage onSuc) {
    ServiceCall(&GameSession::role, "setHeadBorder", img).Send(onSuc);
}

void RoleSession::readActivityAnnounce(int id, Callback_Role_readActivityAnnounce onSuc) {
    ServiceCall(&GameSession::role, "readActivityAnnounce", id).Repeatable().Send(onSuc);
}

void RoleSession::completeGuide(int guideIndex, Callback_Role_completeGuide onSuc) {
    ServiceCall(&GameSession::role, "completeGuide", guideIndex).Repeatable().Send(onSuc);
}

void RoleSession::getDuelStrategyConfig(Callback_Role_getDuelStrategyConfig onSuc) {
    ServiceCall(&GameSession::role, "getDuelStrategyConfig").Repeatable().Send(onSuc);
}

void RoleSession::getActivityAnnounce(Callback_Role_getActivityAnnounce onSuc) {
    ServiceCall(&GameSession::role, "getActivityAnnounce").Repeatable().Send(onSuc);
}

void RoleSession::getRoleHeros(Callback_Role_getRoleHeros func, const std::string& roleId) {
    Debuger::Log("getRoleHeros");
    ServiceCall(&GameSession::role, "getRoleHeros", roleId).Repeatable().Send(func);
}

void RoleSession::getRoleHerosForScan(const std::string& roleId, int heroId) {
    const auto show = [heroId](const Ref<OtherRoleView>& heroes) {
        // With heroId 0 the script gets the heroes and two empty values; with 7 it gets the
        // heroes, 7 and one empty value.
        app::LuaSupport::CallLuaClassMethod("script.State.StateHeroScan.EventsHeroScanUI", "Show",
                                            {ToValue(heroes), heroId == 0 ? Value() : ToValue(heroId), Value()});
    };
    getRoleHeros(show, roleId);
}

void RoleSession::Describe() {
    using T = RoleSession;
    Class<T>("RoleSession")
        .Abstract()
        .StaticMethod("OnRoleInited", &T::OnRoleInited)
        .StaticMethod("SetName", &T::SetName)
        .Defaults(nullptr)
        .StaticMethod("Rename", &T::Rename)
        .StaticMethod("RandomName", &T::RandomName)
        .StaticMethod("LevelUp", &T::LevelUp)
        .StaticMethod("GetSalary", &T::GetSalary)
        .StaticMethod("setHeadImage", &T::setHeadImage)
        .StaticMethod("setHeadBorder", &T::setHeadBorder)
        .StaticMethod("readActivityAnnounce", &T::readActivityAnnounce)
        .StaticMethod("completeGuide", &T::completeGuide)
        .StaticMethod("getDuelStrategyConfig", &T::getDuelStrategyConfig)
        .StaticMethod("getActivityAnnounce", &T::getActivityAnnounce)
        .StaticMethod("getRoleHeros", &T::getRoleHeros)
        .StaticMethod("getRoleHerosForScan", &T::getRoleHerosForScan);
}

}  // namespace tarvex::rpc
