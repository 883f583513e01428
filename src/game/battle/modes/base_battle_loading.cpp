// From a battle's entry to the moment at which a stage shows.

#include "app/assets/object_pool_mgr.h"
#include "app/util/scene_roots.h"
#include "core/reflection/convert.h"
#include "core/text/number_text.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/battle_scripts.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/view/front_camera.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/tables/formation_break_config.h"
#include "game/toolkit/player/player_utils.h"
#include "platform/engine/waits.h"
#include "ui/render/stage/loading.h"
#include "zone/client/mirror/zone_layer.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/rules/scripts/tvx_lua_manager.h"

namespace tarvex::battle {
namespace {

using app::SceneRoots;
using engine::NextFrame;

/// Lets the progress screen show its full bar.
constexpr float kPoolFinishDelay = 0.1f;

void ApplyFormationBreak(const BattleSide& side) {
    if (!side.formationBreak) return;
    // Copies the waiting units by position into the kind of map that Parse() takes. The side's own
    // table is left unchanged.
    HashMap<int, UnitDimic> reinforcements;
    for (const auto& [position, unit] : side.rescueUnitDic) reinforcements.Put(position, unit);
    side.formationBreak->Parse(reinforcements);
}

int CountDuellists(const UnitDimics& units) {
    return static_cast<int>(std::ranges::count_if(units, [](const UnitDimic& unit) { return unit->isShowSoloIcon(); }));
}

}  // namespace

void KilnBaseBattle::OnEnter() {
    // An exception in any of these steps ends the battle and returns the player to the screen he
    // came from.
    RunOrAbandon([&] {
        BattleMgr& manager = BattleMgr::Instance();
        PreloadIconImage();
        if (FrontCamera* camera = FrontCamera::Show()) camera->Reset();
        SetManualContol();
        isCanManualControlAddSpeed = manager.GetIsCanAddSpeed();
        // Our strength is counted at entry, before the fight can reduce it.
        ourFormateCount_ = GetRemainUnitCount(0);

        // Two ways to load: a queue for the current stage's models, or a list of resource names
        // for the current stage or for all of them. The list calls DelayPoolFinish() when it is
        // done.
        if (manager.loaderMode == LoaderMode::STAGE_CURRENT_QUEUE) {
            PreLoadStageModelRes();
        } else {
            const bool isAll = manager.loaderMode == LoaderMode::STAGE_ALL;
            PreloadResName(isAll ? GetAllStageResName() : GetCurrentStageResName(), [this] { DelayPoolFinish(); });
        }
        TVXLuaManager::GetInstance().StopLuaGC();
    });
}

// ---- Heads and icons

void KilnBaseBattle::PreloadIconImage() {
    // A run-time battle loads no pictures.
    if (IsRunTime()) return;
    // The names must be set before the routine starts, because it asks for the images by them.
    InitHeadFrame();
    StartRoutine(AsyncPreloadIconImage());
}

void KilnBaseBattle::InitHeadFrame() {
    const auto [head, frame] = ui::PlayerUtils::GetMineHeadImgBorder();
    // A player without a picture or frame gets an empty name, which the loop below reads as "no
    // frame".
    ourSide.head.name = head.value_or("");
    ourSide.headFrame.name = frame.value_or("");
    // A side is privileged exactly when it has a head frame.
    for (BattleSide* side : {&ourSide, &enemySide}) side->isPrivilege = !side->headFrame.name.empty();
}

Routine KilnBaseBattle::AsyncPreloadIconImage() {
    for (HeadPicture* picture : {&ourSide.head, &ourSide.headFrame, &enemySide.head, &enemySide.headFrame}) {
        // The returned image is not used: asking for it early is the preloading.
        picture->Image();
    }
    // The routine walks its own copy of the list, because units may come and go between its
    // frames.
    const UnitDimics units = GetUnitDimicList(true);
    for (const UnitDimic& unit : units) {
        // One unit per frame spreads the work, so that a large formation does not stop the
        // picture.
        co_await NextFrame();
        unit->PreLoadHeadIcon();
    }
}

// ---- A stage

void KilnBaseBattle::DelayPoolFinish() {
    RunLater(kPoolFinishDelay, [this] { OnInitPoolFinish(); });
}

void KilnBaseBattle::OnInitPoolFinish() {
    for (BattleSide* side : {&ourSide, &enemySide}) {
        // The formation break is applied before the side's units are listed and its duellists are
        // counted.
        ApplyFormationBreak(*side);
        side->formationList = side->Units();
        // Counted at the first stage only. Later stages pass the same number to the script, even
        // if duellists have fallen since.
        if (stageIndex == 0) side->soloCount = CountDuellists(side->formationList);
    }
    // Later stages keep the state that the fight has reached. Applying the settings again could
    // undo a skip, which makes the side automatic without saving it.
    if (stageIndex == 0) SetPrefs();
    PrepareStageRoot(stageIndex);
    StartRoutine(AsyncLoadSceneUnit());
}

void KilnBaseBattle::PrepareStageRoot(int number) const {
    engine::Entity& root = SceneRoots::GetRoot(preStageName + NumberText(number));
    // The new root stays hidden while it fills. OnLoadAllUnitEvent() shows it once everything is
    // there.
    root.SetActive(false);
    BattleStage::Instance().NextRoot = root;
}

// Builds a stage over several frames: the script's preparation, the scene data, the host, our
// units, the enemy's and a last tick. LoadingCount is set before anything that could count it
// down. With five units a side it starts at 5 + 5 + 1 = 11.
Routine KilnBaseBattle::AsyncLoadSceneUnit() {
    CallClientBattle("OnBeforeBattle", {ToValue(ourSide.formationList), ourSide.soloCount,
                                        ToValue(enemySide.formationList), enemySide.soloCount});
    co_await NextFrame();

    // Each unit's view counts itself down, and so does the scenery.
    BattleStage::Instance().LoadingCount = GetRemainUnitCount(0) + GetRemainUnitCount(1) + 1;
    const Ref<zone::EditorTemplates> data = BattleMgr::Instance().Templates();
    const Ref<zone::SceneData> scene = data->LoadScene(sceneID, /*cache=*/true, /*clientData=*/false);
    // Without its scene the stage cannot be built, so the routine stops here instead of creating a
    // host with no data.
    if (!scene) throw IOException("There is no battle scene " + NumberText(sceneID));
    // The templates are selected for this scene before InitEditorInit() builds the host from the
    // same set.
    data->SelectTemplates(scene);
    co_await NextFrame();

    InitEditorInit(scene);
    co_await NextFrame();
    AddFieldUnits(ourSide);
    co_await NextFrame();
    AddFieldUnits(enemySide);
    co_await NextFrame();
    OnUpdate();
}

void KilnBaseBattle::AddFieldUnits(BattleSide& side) {
    side.unitDimicList.clear();
    for (const UnitDimic& unit : UnitsOf(side.formteUnitDic)) {
        // LoadingCount already includes this unit. If it were passed over, the count would not
        // reach zero and the stage would not show.
        if (!AddXUnit(unit, false)) throw IOException("A unit of the stage cannot be made");
    }
}

void KilnBaseBattle::OnLayerInit(zone::ZoneLayer& layer) {
    const std::string name = layer.Data()->FileName;
    // The root is taken now and captured as a handle. When the model arrives, NextRoot may already
    // belong to another stage, or the entity may be gone.
    const engine::Handle<engine::Entity> root = BattleStage::Instance().NextRoot;
    app::ObjectPoolMgr::Instance().LoadObjecPoolData(name, [name, root](const auto& error, const auto& model) {
        // The root goes with its battle.
        if (!root) return;
        // If the model fails to load, the stage goes on without scenery.
        if (!error && model->IsCanClone()) {
            engine::Entity& scenery = engine::Entity::Create(name);
            scenery.SetParent(root.Get());
            model->ApplyGameObject(&scenery);
        }
        // Reported after a failure as well, because the scenery has its own place in LoadingCount
        // and the stage would otherwise wait for it forever.
        BattleStage::isLoadedAll();
    });
}

void KilnBaseBattle::OnLoadAllUnitEvent() {
    isPause = false;
    // The new views have missed it if the player has paused meanwhile.
    const bool isHeld = IsPause();
    SignalSlot::ExcBattlePauseEvent(isHeld, isHeld);
    BattleStage& stage = BattleStage::Instance();
    // After the first call both roots are the same. The comparison keeps a repeated event from
    // destroying the stage on show.
    if (stage.CurrentRoot != stage.NextRoot) SceneRoots::ReleaseDestroy(stage.CurrentRoot.Get());
    stage.CurrentRoot = stage.NextRoot;
    stage.CurrentRoot->SetActive(true);
    // Closed last, when the new root is already active, so that the player does not see an empty
    // field.
    ui::Loading::StopLoading(nullptr);
}

}  // namespace tarvex::battle
