#include <cstdio>

#include "app/lua/tarvex_lua_engine.h"
#include "app/sdk/notice_manager.h"
#include "core/log/engine_log.h"
#include "game/data/constants.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/table_literal.h"
#include "game/data/tables/role_tables.h"
#include "game/session/services/role_session.h"
#include "game/session/services/service_call.h"
#include "platform/engine/services/preferences.h"
#include "platform/engine/time.h"

namespace tarvex::rpc {

using namespace protocol;
using data::GameDataManager;

namespace {

constexpr const char* kLastRoleKey = "LastRole";

/// "2020-01-31 23:59:59", also with slashes, with a "T" or without the time; or "01/31/2020 11:59:59 PM".
DateTime ParseServerTime(const std::string& text) {
    int first = 0, middle = 0, last = 0, hour = 0, minute = 0, second = 0;
    char half = 0;
    const int fields = std::sscanf(text.c_str(), "%4d%*1[-/]%2d%*1[-/]%4d%*[ T]%2d:%2d:%2d %c", &first, &middle, &last,
                                   &hour, &minute, &second, &half);
    if (fields < 3) throw FormatException("The server's time is no date: " + text);
    if (half == 'A' || half == 'P') hour = hour % 12 + (half == 'P' ? 12 : 0);
    const bool isMonthFirst = last > 31;
    return isMonthFirst ? DateTime{last, first, middle, hour, minute, second}
                        : DateTime{first, middle, last, hour, minute, second};
}

void TakeServerTimes(const Array<std::string>& times) {
    if (times.size() < 2) throw FormatException("The server did not tell its time");
    GameDataManager::Instance().serverOpenTime = ParseServerTime(times[0]);
    GameDataManager::Instance().SetServerTime(ParseServerTime(times[1]));
    // After a reconnection, a day that has begun meanwhile is still to be announced.
    const bool isLogin = !data::CurrentRole().roleView;
    if (isLogin) GameSession::Instance().loadedDate = GameDataManager::Instance().serverTime().Date();
}

Routine RegisterForPushes(IceHandle servant) {
    return ServiceCall(&GameSession::role, "setRoleCallback", ServantProxy{servant})
        .Await([](const std::string& token) { GameSession::Instance().token = token; });
}

Routine FetchServerTimes() {
    return ServiceCall(&GameSession::role, "getServerOpenTime").Await(&TakeServerTimes);
}

/// What the server's record tells the scripts. A text that is no literal is logged, and counts as none.
Value ReadExtension(const Ref<RoleView>& view, lua::LuaState& lua) {
    Value extension;
    if (view && !view->extend.empty()) {
        CatchAndLog("Reading the role's script data",
                    [&] { extension = data::TableLiteral::ToLua(data::TableLiteral::ParseValue(view->extend), lua); });
    }
    return extension;
}

void HandExtensionToScripts(data::RoleData& role, const Ref<RoleView>& formerView) {
    const Ref<lua::LuaTable> former = std::exchange(role.extendData, nullptr);
    const Ref<lua::LuaState> lua = app::TarvexLuaEngine::Lua();
    if (!lua) return;
    const Value extension = ReadExtension(role.roleView, *lua);
    role.extendData = lua::AsTable(extension);
    if (const auto dataManager = lua->GetTable("DataManager")) dataManager->Set("extendData", extension);
    if (!former) return;
    // Screens and scripts keep notes of their own there, which outlast a reconnection.
    const Ref<lua::LuaTable> fromServer = lua::AsTable(ReadExtension(formerView, *lua));
    for (const auto& [key, value] : former->Entries()) {
        const bool isNote = !fromServer || fromServer->Get(key).IsNull();
        if (isNote && role.ExtendData()->Get(key).IsNull()) role.ExtendData()->Set(key, value);
    }
}

void ForgetAnotherRolesNotices(const std::string& roleId) {
    if (engine::Preferences::GetString(kLastRoleKey, roleId) != roleId) {
        app::NoticeManager& notices = app::NoticeManager::Instance();
        notices.clearLocalNotification(notices.notifications.Keys());
    }
    engine::Preferences::SetString(kLastRoleKey, roleId);
}

/// As the server would have pushed it, but for the lost connection: the player has yet to be told.
void TakeLevelSince(const RoleView& former, data::RoleData& role) {
    const int level = std::exchange(role.roleView->level, former.level);
    if (level != former.level) role.rolePropertyChange(MakeRef<Property>(data::Constants::V_LEVEL, level));
}

/// As the reply comes, so that the pushes after it change the new record and not the one before it.
void TakeRole(data::RoleData& role, const Array<Ref<RoleView>>& views) {
    if (views.empty()) throw InvalidOperationException("The server sent no role");
    const Ref<RoleView> former = std::exchange(role.roleView, views.front());
    // Whoever shows the skill points asks for them anew: some may have been bought without an answer.
    role.skillData = nullptr;
    HandExtensionToScripts(role, former);
    role.LoadAllConfig();
    ForgetAnotherRolesNotices(role.roleView->id);
    if (former) TakeLevelSince(*former, role);
}

Routine FetchRole() {
    return ServiceCall(&GameSession::role, "getRoleViewList")
        .Await([role = RefTo(&data::CurrentRole())](const Array<Ref<RoleView>>& views) { TakeRole(*role, views); });
}

Routine FetchOpeningStory() {
    const auto keep = [](const Array<Ref<SceneDuelView>>& reports) {
        GameDataManager::Instance().storyReports = GameDataManager::Instance().storyReportsForReplay = reports;
    };
    keep({});
    const Ref<data::StartSceneConfig> scene = data::StartSceneConfig::GetStartSceneConfig();
    if (!scene) return {};
    GameDataManager::Instance().storySceneConfig = scene;
    return ServiceCall(&GameSession::role, "openCeremony", scene->BattleID).Await(keep);
}

}  // namespace

Routine RoleSession::Load(GameSession& gameSession, InitExceptionCallback) {
    co_await RegisterForPushes(gameSession.roleCallback);
    co_await FetchServerTimes();
    co_await FetchRole();
    co_await FetchOpeningStory();
    GameDataManager::Instance().roleLoginedTime = static_cast<float>(engine::Time::RealNow());
}

}  // namespace tarvex::rpc
