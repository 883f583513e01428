/*
 * Keeps the player's stores in one singleton, through which the `Current…` functions reach them by
 * dereferencing whichever store is in the field at that moment. Beside them it holds a tree of
 * script values addressed by dotted keys, and a server clock kept only as an offset from the
 * device's. The SDK records are put together on demand from the role and the chosen server, both
 * checked in one helper first. At the end all this is described to reflection, under the names
 * that scripts use.
 */
#include "game/data/player/game_data_manager.h"

#include "app/lang_manager.h"
#include "app/sdk/sdk_records.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_fields.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/clock.h"
#include "core/util/numbers.h"
#include "core/util/singleton.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/data_host.h"
#include "game/data/formation/formation_data.h"
#include "game/data/items/equip_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/role_tables.h"
#include "platform/device/device.h"

namespace tarvex::data {
namespace {

using Seconds = std::chrono::duration<double>;
using UserDataNode = HashMap<std::string, Value>;

/// The chosen server, if there is one and a role on it. Otherwise it logs that `job` has failed.
std::optional<DataHost::Server> ServerOf(const Ref<RoleData>& role, const std::string& job) {
    // Checks the role's view as well, so that callers may dereference `roleData->roleView` once
    // they have a server. One message covers all the causes: no role, no view or no server.
    auto server = DataHost::Instance().ChosenServer();
    if (role && role->roleView && server) return server;
    EngineLog::Error("The roleData is null or The GameSession server is null. " + job + " failed.");
    return {};
}

void DescribeDateTime() {
    using T = DateTime;
    // `ToString` is described twice because a pointer to a member function carries no default
    // arguments: the lambda serves the call without any.
    Class<T>("DateTime")
        .Property("Year", &T::Year)
        .Property("Month", &T::Month)
        .Property("Day", &T::Day)
        .Property("Hour", &T::Hour)
        .Property("Minute", &T::Minute)
        .Property("Second", &T::Second)
        .Property("DayOfWeek", &T::DayOfWeek)
        .Property("UnixSeconds", &T::UnixSeconds)
        .Method("ToString", [](const T& time) { return time.ToString(); })
        .Method("ToString", &T::ToString);
}

}  // namespace

GameDataManager& GameDataManager::Instance() {
    return Singleton<GameDataManager>::Get();
}

RoleData& CurrentRole() {
    return *GameDataManager::Instance().roleData;
}

// Ask anew at each use instead of keeping the reference: a reconnection puts another object into
// the field, and a kept reference would not follow it.
ItemData& CurrentItems() {
    return *GameDataManager::Instance().itemData;
}

EquipData& CurrentEquips() {
    return *GameDataManager::Instance().equipData;
}

PvEData& CurrentCampaign() {
    return *GameDataManager::Instance().pveData;
}

FormationData& CurrentFormations() {
    return *GameDataManager::Instance().formationData;
}

// Of the flags, only `showRename` is lowered. Clearing the tree does not raise
// `OnUserDataChanged`, so handlers hear nothing of the values that go.
void GameDataManager::Dispose() {
    showRename = false;
    userData.Clear();
    itemData = {};
    equipData = {};
    roleData = {};
    // The field is emptied before the store is disposed of, so code that runs during `Dispose`
    // finds no campaign here instead of one half taken down. The local reference holds the store
    // until the call returns. The formations go the same way.
    if (const auto campaign = std::exchange(pveData, {})) campaign->Dispose();
    if (const auto formations = std::exchange(formationData, {})) formations->Dispose();
}

// Walks down one map per name. For "Marks.Announce" the first round finds `Marks` in the root and
// takes its map as the node, and the second finds `Announce` in that map. The result points into
// the tree, so use it before the tree changes.
const Value* GameDataManager::FindUserData(const std::string& key) const {
    const UserDataNode* node = &userData;
    const Value* entry = nullptr;
    for (const std::string& name : Split(key, '.')) {
        entry = node ? node->Find(name) : nullptr;
        if (!entry) return nullptr;
        // Null when the entry is a plain value. That is fine for the last name, but any further
        // name then finds nothing and the whole key counts as missing.
        node = entry->To<UserDataNode>();
    }
    return entry;
}

// A missing key gives a null value and logs nothing.
Value GameDataManager::GetUserData(const std::string& key) const {
    const Value* entry = FindUserData(key);
    return entry ? *entry : Value();
}

void GameDataManager::SetUserData(const std::string& key, const Value& value) {
    const std::vector<std::string> path = Split(key, '.');
    UserDataNode* node = &userData;
    // Covers all names but the last: one round for "Marks.Announce", none for a key without dots.
    // Adding to `depth`, not subtracting from the unsigned size, keeps the comparison from
    // wrapping around.
    for (size_t depth = 0; depth + 1 < path.size(); ++depth) {
        if (!node->ContainsKey(path[depth])) node->Put(path[depth], ToValue(UserDataNode()));
        node = node->At(path[depth]).To<UserDataNode>();
        // If "A.B" holds a number, setting "A.B.C" ends here and the message names "A.B". A
        // blocking value was there before, and so were the nodes above it, so no new node is left
        // behind.
        if (!node) return EngineLog::Error('"' + Join(std::span(path).first(depth + 1), ".") + "\" is not a node!");
    }
    node->Put(path.back(), value);
    // Raised after storing, so a handler that reads the tree already sees the new value. It is
    // raised even when the value equals the old one.
    OnUserDataChanged(key, value);
}

DateTime GameDataManager::serverTime() const {
    // `timeDiff` is in seconds, fractions included, and `den` is the number of ticks in a second,
    // so the product is rounded to whole ticks before it is added.
    const double ticks = timeDiff * Ticks::period::den;
    return Clock::Now() + Ticks(RoundToInt<int64_t>(ticks));
}

void GameDataManager::SetServerTime(DateTime now) {
    // With the server at 12:00:05 and the device at 12:00:00 this stores 5. It is negative when
    // the device is ahead.
    timeDiff = Seconds(now - Clock::Now()).count();
}

Ref<app::PayParams> GameDataManager::GeneratePayParams(const std::string& productId, const std::string& productName,
                                                       int price, int buyNum, const std::string& ext,
                                                       const std::string& productFullName) const {
    // Must come before `roleView` is dereferenced, as it is the only check for a missing role.
    const auto server = ServerOf(roleData, "pay");
    if (!server) return {};
    const protocol::RoleView& role = *roleData->roleView;
    auto params = MakeRef<app::PayParams>();
    params->roleId = role.id;
    params->roleName = role.name;
    params->roleLevel = role.level;
    params->vip = NumberText(role.vip);
    params->coinNum = role.yuanbao;
    params->serverId = NumberText(server->ID);
    params->serverName = server->Name;
    params->productId = productId;
    params->productName = productName;
    params->productFullName = productFullName;
    params->price = price;
    params->buyNum = buyNum;
    params->extension = ext;
    return params;
}

Ref<app::UserExtraData> GameDataManager::GenerateUserExtraData() const {
    return GenerateUserExtraData(app::UserExtraData::TYPE_ENTER_GAME);
}

Ref<app::UserExtraData> GameDataManager::GenerateUserExtraData(int dataType) const {
    const auto server = ServerOf(roleData, "generate extra");
    if (!server) return {};
    const protocol::RoleView& role = *roleData->roleView;
    auto report = MakeRef<app::UserExtraData>();
    report->dataType = dataType;
    report->roleID = role.id;
    report->roleName = role.name;
    report->roleLevel = role.level;
    report->serverID = server->ID;
    // "D2" pads the number to two digits: a `showId` of 7 begins the name with "07", followed by
    // the language's text and the server's own name. `serverID` above takes `ID` instead, so the
    // two numbers may differ.
    report->serverName =
        NumberText(server->showId, "D2") + app::LangManager::GetMsg(app::LangMsgType::DATA, "data_13") + server->Name;
    report->roleCreateTime = NumberText(role.createDate);
    report->roleLevelUpTime = NumberText(role.levelUpDate);
    return report;
}

Ref<HeroVoiceLinesConfig> GameDataManager::getHeroVoiceLinesConfig(int heroId) const {
    return GameConfigManager::Instance().roleConfig->heroVoiceLinesDicConfig.Get(heroId);
}

bool GameDataManager::isIphoneX() const {
    const std::string model = device::Device::Model();
    // The whole model string has to match one of these two; any other gives false.
    return model == "iPhone10,3" || model == "iPhone10,6";
}

void GameDataManager::Describe() {
    using T = GameDataManager;
    DescribeDateTime();
    // The plus sign in the second name is how .NET writes a nested type.
    TARVEX_WITH_FIELDS(Class<FriendData>("FriendData"), FriendData, Name, VipLevel, Level);
    TARVEX_WITH_FIELDS(Class<GuildCopyInfos>("GameDataManager+GuildCopyInfos"), GuildCopyInfos, roleName, icon,
                       vipLevel)
        .Constructor<std::string, std::string, int>();
    // Both forms of `GenerateUserExtraData` share one name, and `Overload` picks which is meant,
    // since the bare address of an overloaded method is ambiguous.
    TARVEX_WITH_FIELDS(
        Class<T>("GameDataManager"), T, roleData, itemData, equipData, pveData, formationData, userData,
        OnUserDataChanged, timeDiff, serverOpenTime, roleLoginedTime, storyReports, storyReportsForReplay,
        storySceneConfig, needShowformationBuffChange, showRename, hasFactionApply, factionTip, isFactionBattle,
        isFactionCopyBack, yuanfenScrollY, canDoUpgradeAward, canDoActivityVIP, canDoActivityRecall,
        canDoActivityAdmire, canDoActivityCharge, canDoActivityConsume, canDoActivityInvite, canDoActivityBigCharge,
        canDoActivityBigConsume, canDoActivityBigDayCharge, canDoActivityBigDayConsume, canDoActivityOpen)
        .Constant("xgap", xgap)
        .Constant("ygap", ygap)
        .StaticProperty("Instance", &T::Instance)
        .Property("serverTime", &T::serverTime, &T::SetServerTime)
        .Property("isIphoneX", &T::isIphoneX)
        .Method("HasUserData", &T::HasUserData)
        .Method("GetUserData", &T::GetUserData)
        .Method("SetUserData", &T::SetUserData)
        .Method("RefreshGuildCopyInfo", &T::RefreshGuildCopyInfo)
        .Method("GeneratePayParams", &T::GeneratePayParams)
        .Method("GenerateUserExtraData", Overload<>(&T::GenerateUserExtraData))
        .Method("GenerateUserExtraData", Overload<int>(&T::GenerateUserExtraData))
        .Method("getHeroVoiceLinesConfig", &T::getHeroVoiceLinesConfig)
        .Method("Dispose", &T::Dispose);
}

}  // namespace tarvex::data
