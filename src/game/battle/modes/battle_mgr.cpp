#include "game/battle/modes/battle_mgr.h"

#include "app/app_config.h"
#include "app/async_dispatcher.h"
#include "app/kiln_singleton.h"
#include "app/project_system.h"
#include "app/safe_logger.h"
#include "app/scripts/quill_statics.h"
#include "core/io/message_factory.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/util/scope_exit.h"
#include "game/battle/view/panel_head_tips.h"
#include "game/data/battle/battle_setup.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/template_manager.h"
#include "zone/rules/combat/tvx_formula_helper.h"
#include "zone/rules/scripts/tvx_lua_manager.h"
#include "zone/rules/tarvex_zone_factory.h"
#include "zone/rules/tvx_logger.h"

namespace tarvex::battle {
namespace {

using app::ProjectSystem;
using KilnLogger = app::KilnLogFactory::KilnLogger;

/// Sends the battle's log to the diagnostic log.
class TVXBattleLogger final : public Logger {
public:
    static void OnLogWarning(const std::string& content) { ProjectSystem::ShowLog(content); }
    static void OnLogError(const std::string& content) { ProjectSystem::ShowLogError(content); }
    void Print(std::string_view text) override { ProjectSystem::ShowLog(text); }
};

}  // namespace

void BattleMgr::Describe() {
    using T = BattleMgr;
    using app::LoaderAsyncType, app::LoaderSourceType;
    Enum<LoaderSourceType>("LoaderSourceType", {{"AB_WWW", LoaderSourceType::AB_WWW}, {"MPQ", LoaderSourceType::MPQ}});
    Enum<LoaderAsyncType>("LoaderAsyncType", {{"ASYNC_ASYNC", LoaderAsyncType::ASYNC_ASYNC},
                                              {"ASYNC_SYNC", LoaderAsyncType::ASYNC_SYNC},
                                              {"SYNC_ASYNC", LoaderAsyncType::SYNC_ASYNC},
                                              {"SYNC_SYNC", LoaderAsyncType::SYNC_SYNC}});
    Class<T, Component>("BattleMgr")
        .StaticProperty("Instance", &T::Instance)
        .Field("isAuto", &T::isAuto)
        .Field("isEnableLog", &T::isEnableLog)
        .Field("isShowLog", &T::isShowLog)
        .Field("isUseLuaFunction", &T::isUseLuaFunction)
        .Field("isShowUI", &T::isShowUI)
        .Field("loaderAsyncType", &T::loaderAsyncType)
        .Field("LOADER_SOURCE_TYPE", &T::LOADER_SOURCE_TYPE)
        .Field("battleConfig", &T::battleConfig)
        .Field("aspectRatioFit", &T::aspectRatioFit)
        .Field("isEnermyFirstDead", &T::isEnermyFirstDead)
        .Method("InitPath", &T::InitPath)
        .Method("LoadTemplates", &T::LoadTemplates)
        .Method("InitTVXBattleLua", &T::InitTVXBattleLua)
        .StaticMethod("LoadBaseLua", &T::LoadBaseLua)
        .Method("BattleExit", &T::BattleExit);
}

BattleMgr& BattleMgr::Instance() {
    return app::PersistentComponent<BattleMgr>("Systems");
}

void BattleMgr::OnStart() {
    GetEntity().KeepAcrossScenes();
    app::AsyncDispatcher::CreateInstance();
    KilnLogger::Enable = true;
    LoggerFactory::SetFactory(std::make_shared<app::KilnLogFactory>());

    TVXLogger::SetLogEnable(isEnableLog);
    TVXLogger& log = TVXLogger::GetInstance();
    log.BindLog(std::make_shared<TVXBattleLogger>());
    log.BindWaringError(&TVXBattleLogger::OnLogWarning, &TVXBattleLogger::OnLogError);

    zone::TemplateManager::setFactory(MakeRef<TarvexZoneFactory>());
    TVXTestHelper::GetInstance().SetUseLuaFunction(isUseLuaFunction);
    if (isAuto) {
        InitPath();
        InitTVXBattleLua();
    }
}

void BattleMgr::OnLateUpdate() {
    if (Debuger::EnableLog.exchange(isEnableLog) != isEnableLog) TVXLogger::SetLogEnable(isEnableLog);
    data::BattleSetup::Instance().isShowLog = isShowLog;
}

void BattleMgr::OnDestroy() {
    if (templates_) TVXFormulaHelper::Init(nullptr);
}

void BattleMgr::InitPath() {
    ProjectSystem::Settings& paths = ProjectSystem::Current();
    paths.PathGamEdiRoot = "/GameEditor";
    paths.PathGamEdiXML = paths.PathGamEdiRoot + "/data";
}

void BattleMgr::LoadTemplates() {
    if (templates_) return;
    InitPath();
    templates_ =
        MakeRef<zone::EditorTemplates>(ProjectSystem::Current().PathGamEdiXML, zone::TemplateManager::MessageCodec());
    CatchAndLog("Loading the battle templates", [&] {
        // The loader names every file that it reads.
        KilnLogger::Enable = false;
        const ScopeExit logAgain([] { KilnLogger::Enable = true; });
        templates_->LoadAllTemplates();
        TVXFormulaHelper::Init(templates_.get());
    });
}

const Ref<zone::EditorTemplates>& BattleMgr::Templates() {
    LoadTemplates();
    return templates_;
}

void BattleMgr::InitTVXBattleLua() {
    // These scripts are read before the game's own Lua state exists.
    app::QuillStatics::SetKey(app::AppConfig::Instance().GetString(app::AppConfig::kScriptKey));
    TVXLuaManager::GetInstance().SetTestPath(ProjectSystem::GetBattleLuaPath());
    LoadBaseLua();
}

void BattleMgr::LoadBaseLua() {
    TVXLuaManager& scripts = TVXLuaManager::GetInstance();
    scripts.InitLua();
    for (const char* name : {"TVXLuaMain", "func", "battleFormula"}) scripts.Load(name);
}

void BattleMgr::BattleExit() {
    if (PanelHeadTips* numbers = PanelHeadTips::Get()) numbers->Clear();
    battleConfig = data::BattleConfigType::Defalut;
    aspectRatioFit = 1;
    isEnermyFirstDead = false;
}

}  // namespace tarvex::battle
