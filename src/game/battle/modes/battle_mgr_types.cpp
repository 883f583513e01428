// What scripts see of the battle manager.

#include "core/io/message_factory.h"
#include "core/reflection/describe_members.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/entry_types.h"
#include "game/battle/modes/pvp/guild_copy_battle.h"
#include "game/battle/modes/pvp/pvp_kinds.h"
#include "game/battle/modes/replay/battle_report_replay.h"
#include "game/battle/modes/replay/battle_runtime_replay.h"
#include "game/battle/modes/run_time_battle.h"
#include "game/battle/modes/story_pve_battle.h"
#include "game/battle/modes/time_pve_battle.h"
#include "game/battle/modes/troops_pve_battle.h"
#include "game/data/battle/battle_setup.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/formation/formation.h"
#include "game/data/formation/master_skill_config.h"
#include "game/protocol/campaign_records.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/rules/properties/unit_properties.h"
#include "zone/rules/scene/tarvex_scene.h"

namespace tarvex::battle {
namespace {

using data::BattleSetup;
using T = BattleMgr;
using ManagerClass = Class<T, engine::Component>;
using Text = const std::string&;

// Gives scripts the loader enumerations by name and the switches as fields. The enumerators carry
// their C++ names, so a script can compare `loaderMode` with `LoaderMode.STAGE_ALL`. The lists are
// written by hand: a new switch or enumerator has to be added here as well before scripts can use
// it. Fields that belong to a battle in progress, such as `isEnter`, are listed in
// `DescribeBattles` instead.
void DescribeSwitches(ManagerClass& manager) {
    using app::LoaderAsyncType, app::LoaderSourceType;
    Enum<LoaderSourceType>("LoaderSourceType", {{"AB_WWW", LoaderSourceType::AB_WWW}, {"MPQ", LoaderSourceType::MPQ}});
    Enum<LoaderAsyncType>("LoaderAsyncType", {{"ASYNC_ASYNC", LoaderAsyncType::ASYNC_ASYNC},
                                              {"ASYNC_SYNC", LoaderAsyncType::ASYNC_SYNC},
                                              {"SYNC_ASYNC", LoaderAsyncType::SYNC_ASYNC},
                                              {"SYNC_SYNC", LoaderAsyncType::SYNC_SYNC}});
    Enum<LoaderType>("LoaderType", {{"VX_KILN_LOAD", LoaderType::VX_KILN_LOAD},
                                    {"AB_LOADER", LoaderType::AB_LOADER},
                                    {"RESOURCE_MAN", LoaderType::RESOURCE_MAN}});
    Enum<LoaderMode>("LoaderMode", {{"STAGE_CURRENT_QUEUE", LoaderMode::STAGE_CURRENT_QUEUE},
                                    {"STAGE_CURRENT_ALL", LoaderMode::STAGE_CURRENT_ALL},
                                    {"STAGE_ALL", LoaderMode::STAGE_ALL}});
    TARVEX_WITH_FIELDS(manager, T, isAuto, isEnableLog, isShowLog, isUseLuaFunction, isIncludeSkill, isSaveReport,
                       isShowUI, isShowSkip, isShowFPS, isShowEffect, isShowHeadTips, isShowTalk, isShowKill,
                       isDrawBody, isDrawAttack, loaderAsyncType, LOADER_SOURCE_TYPE, loaderMode, loaderType, sceneID,
                       Path, PlatformConnect, loadSyncCount, networkReconnectDelay);
}

// Scripts find each kind by the text given here, so the spelling is part of their interface:
// `Defalut` must stay as it is unless the scripts change with it. A new kind needs its own pair.
void DescribeConfigTypes() {
    using enum data::BattleConfigType;
    Enum<data::BattleConfigType>("BattleConfigType", {{"Defalut", Defalut},
                                                      {"PVPArena", PVPArena},
                                                      {"PVPHegemony", PVPHegemony},
                                                      {"PVEDuplicate", PVEDuplicate},
                                                      {"PVPOther", PVPOther},
                                                      {"PVPNorth", PVPNorth},
                                                      {"PVETime", PVETime},
                                                      {"PVPRandom", PVPRandom},
                                                      {"PVPExchange", PVPExchange},
                                                      {"WordBoss", WordBoss},
                                                      {"MulServer", MulServer}});
}

// Offers the templates, the settings of the current kind and a few figures from `BattleSetup`.
// `Templates` and `TemplatesMgr` look like plain properties, but the first read of either loads
// all templates through `LoadTemplates` and may therefore take long.
void DescribeTemplates(ManagerClass& manager) {
    // `GetIsServerReport` is bound through two lambdas, because the address of an overloaded
    // method is ambiguous; a call without an argument asks about the current `battleConfig`.
    // `MessageFactory` hands out a pointer to the shared codec, not a copy.
    manager TARVEX_METHODS(T, InitPath, LoadTemplates, InitTVXBattleLua, GetIsCanAddSpeed, GetIsNewSoloResultDeal)
        .Field("isInitPath", &T::isInitPath)
        .Property("Templates", &T::Templates)
        .Property("TemplatesMgr", &T::TemplatesMgr)
        .Property("MessageFactory", [](T&) { return &zone::TemplateManager::MessageCodec(); })
        .StaticMethod("LoadBaseLua", &T::LoadBaseLua)
        .Method("GetIsServerReport", [](T& self) { return self.GetIsServerReport(); })
        .Method("GetIsServerReport", [](T& self, int battleID) { return self.GetIsServerReport(battleID); })
        .Method("GetBattleHPRate", [](T&) { return BattleSetup::Instance().GetBattleHPRate(); })
        .Method("GetBattleMaxMP", [](T&) { return BattleSetup::Instance().GetBattleMaxMP(); })
        .Method("GetUnitProp", [](T&, int temID) { return BattleSetup::Instance().GetUnitProp(temID); });
}

// These are free functions that scripts reach through the manager; the manager argument is
// ignored, so they answer alike whether or not a battle is held.
void DescribeResources(ManagerClass& manager) {
    using MasterSkills = std::vector<Ref<data::MasterSkillConfig>>;
    // In `GetUnitTemResList`, `isIncludeSkill` is the script's own argument and not the manager's
    // switch of the same name. Passing false therefore affects that one call and leaves the switch
    // untouched.
    manager.Method("GetUnitModelRes", [](T&, int id) { return GetUnitModelRes(id); })
        .Method("GetUnitRes", [](T&, int id) { return GetUnitRes(id); })
        .Method("GetSkillRes", [](T&, int id) { return GetSkillRes(id); })
        .Method("GetUnitTemResList", [](T&, int id, const std::vector<int>& skills,
                                        bool isIncludeSkill) { return GetUnitTemResList(id, skills, isIncludeSkill); })
        .Method("GetMasterSkillcRes", [](T&, const MasterSkills& skills) { return GetMasterSkillcRes(skills); })
        .Method("GetFormationResList", [](T&, const data::Formation& formation,
                                          bool isOnlyModel) { return GetFormationResList(formation, isOnlyModel); })
        .Method("PreloadPoolFormation", [](T&) { PreloadPoolFormation(); })
        .Method("PreloadPoolFormationModel",
                [](T&, std::function<void()> callback) { PreloadPoolFormationModel(std::move(callback)); });
}

// False both when no battle is held and when the held one is of another kind, since `BattleAs` is
// empty in either case. It is a free function template so that one definition serves all the kind
// tests below.
template <class Kind>
bool Holds(T& self) {
    return self.BattleAs<Kind>() != nullptr;
}

// Every accessor made here is a typed view of the same `clientBattle`. Reading gives the battle if
// it is a `Kind` and an empty reference otherwise: during a timed stage `clientTimePvE` gives the
// battle, and `clientRunTime` is empty. Writing replaces the held battle whatever its kind, and is
// a bare assignment: `isEnter` and `battleConfig` keep their values, and the steps of `Enter` and
// `DropBattle` do not run.
template <class Kind>
void DescribeAccessor(ManagerClass& manager, const char* name) {
    manager.Property(
        name, [](T& self) { return self.BattleAs<Kind>(); },
        [](T& self, const Ref<Kind>& battle) { self.clientBattle = battle; });
}

void DescribeKinds(ManagerClass& manager) {
    // The base comes before the kinds, which build on it, and all of them before the accessors
    // that hand them to scripts.
    KilnBaseBattle::Describe();
    TroopsPVEBattle::Describe();
    StoryPvEBattle::Describe();
    TimePvEBattle::Describe();
    RunTimeBattle::Describe();
    BattleReportReplay::Describe();
    // Described by its base alone, so scripts use it through what `KilnBaseBattle` offers.
    Class<BattleRuntimeReplay, KilnBaseBattle>("BattleRuntimeReplay").Abstract();
    DescribePvPKinds();

    DescribeAccessor<TroopsPVEBattle>(manager, "clientTroopsPVE");
    DescribeAccessor<StoryPvEBattle>(manager, "clientStoryPvE");
    DescribeAccessor<TimePvEBattle>(manager, "clientTimePvE");
    DescribeAccessor<RunTimeBattle>(manager, "clientRunTime");
    DescribeAccessor<KilnPVPBattle>(manager, "clientPVP");
    DescribeAccessor<GuildCopyBattle>(manager, "guildCopyBattle");
    DescribeAccessor<BattleReportReplay>(manager, "clientBattleReportReplay");
    DescribeAccessor<BattleRuntimeReplay>(manager, "battleRuntimeReplay");
    // These go by the type of the held battle, while `isPVP`, `isRunTimeBattle` and
    // `isBattleReportReplay` in `DescribeBattles` ask the battle itself. They are properties, so
    // scripts read them without a call.
    manager.Property("isTroopsPVEBattle", &Holds<TroopsPVEBattle>)
        .Property("isStoryPvEBattle", &Holds<StoryPvEBattle>)
        .Property("isTimePvEBattle", &Holds<TimePvEBattle>)
        .Property("isPillagePvPBattle", &Holds<PillagePvPBattle>)
        .Property("isMonthPVP", &Holds<MonthPvPBattle>)
        .Property("isGuildCopyBattle", &Holds<GuildCopyBattle>);
}

// Offers the state and the controls of the running battle. `clientBattle` has a getter only; the
// writable views of it are the typed accessors from `DescribeKinds`. `aspectRatioFit` is kept in
// `BattleSetup`, and `BattleExit` puts it back to 1, so a script's value lasts no longer than the
// battle.
void DescribeBattles(ManagerClass& manager) {
    TARVEX_WITH_FIELDS(manager, T, isEnter, battleConfig, isEnermyFirstDead);
    manager TARVEX_METHODS(T, ClientUpdate, LoadBattleSingle, BattleExit, isTroopsPVEBattleStorySingle)
        .Method("OnKeyUp", [](T& self, int keyNum) { self.OnKeyUp(static_cast<engine::Key>(keyNum)); })
        .Property("clientBattle", [](T& self) { return self.clientBattle; })
        .Property("IsInBattle", &T::IsInBattle)
        .Property("isRunTimeBattle", &T::isRunTimeBattle)
        .Property("isPVP", &T::isPVP)
        .Property("isBattleReportReplay", &T::isBattleReportReplay)
        .Property(
            "aspectRatioFit", [](T&) { return BattleSetup::Instance().aspectRatioFit; },
            [](T&, float fit) { BattleSetup::Instance().aspectRatioFit = fit; });
}

// Does nothing without a battle, so a script may call it late. The local reference keeps the
// battle alive if continuing leads to its end.
void ContinueBattle(T& self) {
    if (const auto battle = self.clientBattle) battle->BattleContinue();
}

void HoldUnits(T& self) {
    // The scene is tested separately, because a battle can be held before it has one, for instance
    // while it still waits for its story.
    if (self.clientBattle && self.clientBattle->Scene()) self.clientBattle->Scene()->ChangeToWaitState();
}

/// Held for the call, which may end it. Throws when there is none.
Ref<KilnBaseBattle> Battle(const T& self) {
    // Returned by value, so the caller's temporary lasts until its whole expression has been
    // evaluated, even if `DropBattle` empties `clientBattle` meanwhile.
    return self.clientBattle;
}

/// What story scripts ask of the running battle.
void DescribeStoryOrders(ManagerClass& manager) {
    // The first two orders are ignored when there is no battle. The others go through `Battle` and
    // throw in that case, so a script has to check `IsInBattle` first if the battle may have
    // ended. `BattleResume` goes by another name in C++: it calls `TryLoadOneVsOne`.
    manager.Method("BattleContinue", &ContinueBattle)
        .Method("ChangeToWaitState", &HoldUnits)
        .Method("BattleResume", [](T& self) { Battle(self)->TryLoadOneVsOne(); })
        .Method("GetPvESingleReports", [](T& self) { return Battle(self)->GetPvESingleReports(); })
        .Method("GetOneHero", [](T& self) { return Battle(self)->GetOneHero(); })
        .Method("GetOneEnemy", [](T& self) { return Battle(self)->GetOneEnemy(); })
        .Method("GetHeroById", [](T& self, int id) { return Battle(self)->GetHeroById(id); })
        .Method("GetEnemyById", [](T& self, int id) { return Battle(self)->GetEnemyById(id); })
        .Method("GetRemainUnitCount", [](T& self, int force) { return Battle(self)->GetRemainUnitCount(force); })
        .Method("AddStoryRescueUnit", [](T& self, Text ids) { Battle(self)->AddStoryRescueUnit(ids); })
        .Method("EnermyBackEscape", [](T& self, Text ids) { Battle(self)->EnermyBackEscape(ids); })
        .Method("SecKillUnit",
                [](T& self, Text attacker, Text target) { Battle(self)->SecKillUnit(attacker, target); });
}

}  // namespace

void BattleMgr::Describe() {
    // One description object is passed to every helper below, and each adds its own part to the
    // same script class. A member must therefore be added in just one of them, unless it is meant
    // as an overload like `GetIsServerReport`.
    ManagerClass manager("BattleMgr");
    // Reading this property creates the manager if the scene has none, so even a mere query from a
    // script can bring it into being.
    manager.StaticProperty("Instance", &T::Instance);
    DescribeConfigTypes();
    DescribeSwitches(manager);
    DescribeTemplates(manager);
    DescribeResources(manager);
    DescribeKinds(manager);
    DescribeBattles(manager);
    DescribeEntries(manager);
    DescribeStoryOrders(manager);
}

}  // namespace tarvex::battle
