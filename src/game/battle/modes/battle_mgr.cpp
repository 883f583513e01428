/*
 * Steps, serves and tears down the one battle held in `clientBattle`, and prepares the logs,
 * templates and scripts that battles use. `OnStart` installs the loggers and the template factory;
 * the templates themselves are loaded on the first request through `Templates`. Each late update
 * steps the battle and then looks for a tap on a chest. `BattleExit` resets the shared state and
 * hands a held battle to `DropBattle`, which `Enter` also uses alone to replace a battle that
 * still waits for its story.
 */
#include "game/battle/modes/battle_mgr.h"

#include "app/app_config.h"
#include "app/async_dispatcher.h"
#include "app/kiln_singleton.h"
#include "app/project_system.h"
#include "app/safe_logger.h"
#include "app/scripts/quill_statics.h"
#include "app/util/scene_roots.h"
#include "core/io/message_factory.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/util/scope_exit.h"
#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/hud/panel_single_tips.h"
#include "game/battle/hud/panel_unit_control.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/modes/story_pve_battle.h"
#include "game/battle/modes/troops_pve_battle.h"
#include "game/battle/view/front_camera.h"
#include "game/battle/view/loot_item_mono.h"
#include "game/battle/view/panel_head_tips.h"
#include "game/data/battle/battle_setup.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/scene/backgrounds.h"
#include "platform/engine/input/collider.h"
#include "platform/engine/input/input.h"
#include "platform/engine/input/input_focus.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/time.h"
#include "ui/render/stage/vx_ui_system.h"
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

/// How far from the camera a chest can be tapped.
constexpr float kPickDistance = 100;

/// Sends the battle's log to the diagnostic log.
class TVXBattleLogger final : public Logger {
public:
    // Warnings are logged at the information level, like ordinary lines; only errors keep their
    // own level.
    static void OnLogWarning(const std::string& content) { EngineLog::Info(content); }
    static void OnLogError(const std::string& content) { EngineLog::Error(content); }
    void Print(std::string_view text) override { EngineLog::Info(text); }
};

}  // namespace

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

    // Set before the automatic start below, where `ShowRunTimeUI(true)` loads the templates
    // through `Templates`.
    zone::TemplateManager::setFactory(MakeRef<TarvexZoneFactory>());
    TVXTestHelper::GetInstance().SetUseLuaFunction(isUseLuaFunction);
    if (isAuto) {
        InitPath();
        InitTVXBattleLua();
        // An exception from the panel or from the scene's preload is logged here and does not
        // escape `OnStart`.
        CatchAndLog("Showing the test panel", [this] { ShowRunTimeUI(true); });
    }
}

void BattleMgr::OnLateUpdate() {
    // The exchange stores the switch every frame and returns the previous value, so the battle's
    // logger is told only of a change. When `isEnableLog` goes from true to false, the exchange
    // returns true, which differs, and `SetLogEnable(false)` runs; in the next frame it returns
    // false and nothing happens.
    if (Debuger::EnableLog.exchange(isEnableLog) != isEnableLog) TVXLogger::SetLogEnable(isEnableLog);
    ClientUpdate();
    // Comes after the step, which may have ended the battle; `freshPressUp` therefore tests
    // `clientBattle` again.
    freshPressUp();
}

void BattleMgr::OnDestroy() {
    clientBattle = nullptr;
    // `LoadTemplates` gave the formula helper these templates, so they are taken back only if that
    // load was ever begun.
    if (templates_) TVXFormulaHelper::Init(nullptr);
}

// ---- Templates and scripts

void BattleMgr::InitPath() {
    isInitPath = true;
    ProjectSystem::Settings& paths = ProjectSystem::Current();
    paths.PathGamEdiRoot = "/GameEditor";
    paths.PathGamEdiXML = paths.PathGamEdiRoot + "/data";
}

void BattleMgr::LoadTemplates() {
    if (templates_) return;
    InitPath();
    // Assigned before the loading starts, so the guard above also stops a second attempt after a
    // failed one.
    templates_ =
        MakeRef<zone::EditorTemplates>(ProjectSystem::Current().PathGamEdiXML, zone::TemplateManager::MessageCodec());
    CatchAndLog("Loading the battle templates", [&] {
        // The loader names every file that it reads.
        KilnLogger::Enable = false;
        // Runs as the lambda is left, by an exception too, so a failed load does not leave the log
        // switched off.
        const ScopeExit logAgain([] { KilnLogger::Enable = true; });
        templates_->LoadAllTemplates();
    });
    // After a failure, the rules still use what has been loaded.
    TVXFormulaHelper::Init(templates_);
}

const Ref<zone::EditorTemplates>& BattleMgr::Templates() {
    LoadTemplates();
    return templates_;
}

const Ref<zone::TemplateManager>& BattleMgr::TemplatesMgr() {
    return Templates()->Templates();
}

void BattleMgr::InitTVXBattleLua() {
    // These scripts are read before the game's own Lua state exists.
    app::QuillStatics::SetKey(app::AppConfig::Instance().GetString(app::AppConfig::kScriptKey));
    TVXLuaManager::GetInstance().SetTestPath(ProjectSystem::GetBattleLuaPath());
    LoadBaseLua();
}

void BattleMgr::LoadBaseLua() {
    StartBattleScripts();
}

// ---- The settings of the current kind

Ref<data::BattleHpConfig> BattleMgr::ConfigRow() const {
    return data::BattleHpConfig::Instance().GetData(battleConfig);
}

// A test battle can be sped up whatever its row says. For other battles a kind without a row gives
// false.
bool BattleMgr::GetIsCanAddSpeed() const {
    return isRunTimeBattle() || (ConfigRow() && ConfigRow()->isSpeedUp);
}

bool BattleMgr::GetIsNewSoloResultDeal() const {
    return isRunTimeBattle() || (ConfigRow() && ConfigRow()->OneOnOne);
}

// Takes the kind as a number, so a script can ask about one other than the current. While a test
// battle is held the answer is true for every ID, even one without a row.
bool BattleMgr::GetIsServerReport(int battleID) const {
    if (isRunTimeBattle()) return true;
    const Ref<data::BattleHpConfig> row = data::BattleHpConfig::Instance().GetData(battleID);
    return row && row->NewBattle;
}

// ---- The running battle

bool BattleMgr::isRunTimeBattle() const {
    return clientBattle && clientBattle->IsRunTime();
}

bool BattleMgr::isBattleReportReplay() const {
    return clientBattle && clientBattle->IsBattleReplay();
}

bool BattleMgr::isPVP() const {
    return clientBattle && clientBattle->IsPVP();
}

bool BattleMgr::isTroopsPVEBattle() const {
    return BattleAs<TroopsPVEBattle>() != nullptr;
}

bool BattleMgr::isStoryPvEBattle() const {
    return BattleAs<StoryPvEBattle>() != nullptr;
}

bool BattleMgr::isTroopsPVEBattleStorySingle() const {
    // The first test must stay in front: `BattleAs` is empty for other kinds, and would then be
    // dereferenced.
    return isTroopsPVEBattle() && BattleAs<TroopsPVEBattle>()->isStorySingle;
}

void BattleMgr::ClientUpdate() {
    if (clientBattle) clientBattle->Update();
}

// The cheap tests come first, so the ray is cast only in the frame in which the pointer is
// released over the bare scene. Without a camera ray there is no hit, and the tap is ignored.
void BattleMgr::freshPressUp() const {
    if (!clientBattle || !engine::Input::PointerWentUp() || !engine::InputFocus::IsOnBareScene()) return;
    const auto ray = engine::Camera::MainRayThrough(engine::Input::PointerPosition());
    const auto hit = ray ? engine::Raycast(*ray, kPickDistance) : std::nullopt;
    if (!hit || hit->entity->Name() != LootItemMono::kChestName) return;
    // The entity that was hit carries the chest's name, but its `LootItemMono` may sit higher up,
    // so the parents are searched.
    if (auto* chest = hit->entity->GetInParents<LootItemMono>()) chest->OnClick();
}

// A key is offered to the forms, then to the HUD, then to the unit control panel, and stops at the
// first that takes it. Without a HUD the unit control panel is not asked.
void BattleMgr::OnKeyUp(engine::Key key) {
    if (ui::KeyWindows::SendToForms(key, ui::KeyWindows::Rank::Screen)) return;
    PanelBaseBattle* hud = PanelBaseBattle::Get();
    // Scripts may never show a result, as after a refused call. A result that is shown stops touches, but may not hear
    // keys.
    const bool isOverUnseen = !hud && clientBattle && clientBattle->IsOver() && ui::VxUISystem::CanTouchPass();
    // Other keys go on to the next line, which ends there because the HUD is missing.
    if (isOverUnseen && key == engine::Key::Escape) return game::ScreenViewMgr::Instance().NavBack();
    if (!hud || hud->OnKeyUp(key)) return;
    if (PanelUnitControl* heads = PanelUnitControl::Get()) heads->OnKeyUp(key);
}

void BattleMgr::LoadBattleSingle(const Ref<protocol::SceneDuelView>& singleReport, bool isStory) {
    // Marked before the duel is loaded, so that `isTroopsPVEBattleStorySingle` is already true
    // during the load. The flag is not cleared here when `isStory` is false.
    if (const auto troops = BattleAs<TroopsPVEBattle>(); troops && isStory) troops->isStorySingle = true;
    // The temporary copy keeps the battle alive until the call returns, even if the call leads to
    // `BattleExit`.
    Ref(clientBattle)->LoadBattleSingle(singleReport, isStory);
}

void BattleMgr::BattleExit() {
    if (PanelHeadTips* numbers = PanelHeadTips::Get()) numbers->Clear();
    battleConfig = data::BattleConfigType::Defalut;
    data::BattleSetup::Instance().aspectRatioFit = 1;
    isEnermyFirstDead = false;
    // Cleared before the battle is dropped, so code that runs during the teardown already finds
    // the manager free of an entered battle.
    isEnter = false;
    if (clientBattle) DropBattle();
}

// Empties `clientBattle` first, so a `BattleExit` called from the teardown finds nothing to drop
// and cannot start it twice. `battleConfig` and `isEnter` are left alone, because `Enter` sets
// both right after replacing a waiting battle.
void BattleMgr::DropBattle() {
    // Its zone must outlive the views that are destroyed below.
    const Ref<KilnBaseBattle> battle = std::exchange(clientBattle, nullptr);
    engine::Time::SetScale(1);
    // These would otherwise call the battle until its screen is left.
    PanelBaseBattle::Hide();
    PanelSingleTips::Hide();
    FrontCamera::Hide();
    // A failing `Dispose` is only logged, so the scripts, the scene roots and the overlay below
    // are still reset.
    CatchAndLog("Ending a battle", [&] { battle->Dispose(); });
    data::BattleSetup::Instance().isRunTimeBattle = false;

    TVXLuaManager& scripts = TVXLuaManager::GetInstance();
    scripts.StartLuaGC();
    scripts.Dispose();
    BattleStage::Instance().LoadingCount = 0;
    app::SceneRoots::clearBattle();
    ui::TransparentBlack::Instance().SetVisible(false);
    ui::WgtExtraMan::Instance().isEnable = true;
}

}  // namespace tarvex::battle
