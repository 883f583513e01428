// What a battle needs in the object pool, and how it gets there.

#include <array>

#include "app/assets/object_pool_mgr.h"
#include "app/lua/lua_event.h"
#include "app/sound/music_mgr.h"
#include "app/util/string_utils.h"
#include "core/log/engine_log.h"
#include "core/log/mistake.h"
#include "core/reflection/convert.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/battle_screens.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/campaign/scene_monsters.h"
#include "game/data/tables/monster_tables.h"
#include "game/navigation/screen_view_mgr.h"
#include "platform/engine/services/chance.h"
#include "ui/render/stage/loading.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/rules/properties/unit_properties.h"

namespace tarvex::battle {
namespace {

using app::ObjectPoolMgr;
using app::StringUtils;

/// The second is drawn twice as often.
constexpr std::array kMusic = {"/res/tarvex/sound/bg/music_duizhan001.assetBundles",
                               "/res/tarvex/sound/bg/music_duizhan002.assetBundles",
                               "/res/tarvex/sound/bg/music_duizhan002.assetBundles"};
// GetSceneRes adds these while the battle has no music chosen yet.
constexpr std::array kCommonRes = {
    "/res/tarvex/sound/common/ui_shengli001.assetBundles", "/res/tarvex/sound/common/ui_shengli002.assetBundles",
    "/res/tarvex/sound/common/ui_shibai.assetBundles",     "/res/tarvex/sound/fight/pvp_start.assetBundles",
    "/res/tarvex/newEff/tongyong/s_baoxiang.assetbundles", "/res/tarvex/effect/ui_yuanjunchuxian.assetBundles"};

/// Both sides' names, each once. The pool drops what earlier battles have left beyond them.
ResNames TrimPoolTo(const ResNames& ours, const ResNames& enemy) {
    // The two checks get different lists: OUR is given our names alone, ENEMY the joined list with
    // its repeats still in. With ours {a, b} and the enemy's {b, c}, the joined list is {a, b, b,
    // c}, and the caller gets a, b and c once each.
    ResNames all = ours;
    Append(all, enemy);
    ObjectPoolMgr::Instance().CheckVerify(ours, app::ObjectPoolType::OUR);
    ObjectPoolMgr::Instance().CheckVerify(all, app::ObjectPoolType::ENEMY);
    return StringUtils::UnitqueList(all);
}

bool IsEffectSound(const std::string& name) {
    return name.find("sound") != std::string::npos && name.find("\\bg") == std::string::npos;
}

/// Shows the scripts' progress screen meanwhile. Without it, or once it has failed, the player just waits where they
/// are.
Routine LoadBehindPreloader(ResNames names, std::function<void()> onLoaded) {
    // The parameters are taken by value because the routine's frame must own them across the wait,
    // long after the caller's own copies may be gone.
    game::ScreenViewMgr& screens = game::ScreenViewMgr::Instance();
    // Shared with the callback, which the script may hold longer than this routine lives.
    const auto isLoaded = std::make_shared<bool>(false);
    if (!names.empty() && game::ScreenViewMgr::GetView(kPreloader)) {
        // The flag latches: a report of 0.4 leaves it false, 1 sets it, and a later 0.5 can't
        // clear it again. A report without arguments counts as finished.
        const auto report = app::MakeCallback([isLoaded](Arguments progress) {
            *isLoaded |= progress.empty() || progress.front().As<float>() >= 1;
            return Value();
        });
        const game::ScreenArgs args = {"loadBattle", report, ToValue(names)};
        // An error left by an earlier script would otherwise end the wait below at once.
        LastScriptError().clear();
        CatchAndLog(kPreloader, [&] {
            // The battle's story may just have loaded behind it.
            if (!screens.Renew(kPreloader, args)) screens.NavToWithArgs(kPreloader, args);
        });
        // After a script's mistake it may never report. Loading what it does load once more does no harm.
        co_await WaitUntil([&] {
            // Three things end the wait: a finished load, a script error, or the progress screen
            // no longer being the current one. The last is tested only while no navigation is
            // under way, since the screen isn't current yet while it is still being opened. If the
            // flag is still false afterwards, the names go straight to the pool.
            return *isLoaded || !LastScriptError().empty() ||
                   (!screens.IsNavigating() && screens.currentState() != kPreloader);
        });
    }
    *isLoaded ? onLoaded() : PreloadIntoPool(names, onLoaded);
}

}  // namespace

// ---- Lists

ResNames KilnBaseBattle::GetUnitTemResList(int templateID, const std::vector<int>& activeSkillList,
                                           bool isOnlyModel) const {
    // A model alone gives a list of one name. The call below is qualified with the namespace
    // because the plain name would find this method again.
    if (isOnlyModel) return {GetUnitModelRes(templateID)};
    return battle::GetUnitTemResList(templateID, activeSkillList, BattleMgr::Instance().isIncludeSkill);
}

ResNames KilnBaseBattle::GetUnitDimicRes(const UnitDimics& units, bool isOnlyModel) {
    ResNames names;
    for (const UnitDimic& unit : units) {
        // Skill scripts are preloaded here even when only models are asked for. A unit without
        // properties skips this step but still contributes its names.
        if (unit->prop) PreloadSkillsLua(unit->prop->LaunchSkillActive);
        Append(names, GetUnitTemResList(unit->TemplateID(), unit->ActiveSkillList(), isOnlyModel));
    }
    return names;
}

void KilnBaseBattle::PreloadSkillsLua(const std::string& activeSkills) {
    // The IDs come separated by commas, so "11,12" preloads two scripts.
    for (const std::string& skillID : Split(activeSkills, ',')) PreloadSkillLua(skillID);
}

ResNames KilnBaseBattle::GetSceneRes(int id) {
    ResNames names;
    zone::EditorTemplates& data = *BattleMgr::Instance().Templates();
    // A scene that can't be loaded is logged and adds no templates, but the caller still gets the
    // music, and the common resources if they are due.
    if (const auto scene = data.LoadScene(id, /*cache=*/true, /*clientData=*/false)) {
        names = data.SelectTemplates(scene);
    } else {
        EngineLog::Error("There is no battle scene " + NumberText(id));
    }
    // This test must come before GetRandomMusic, which fills CurBattleMusic; the other way round
    // the common resources would never be added. Later calls leave them out as long as the music
    // stays set.
    if (CurBattleMusic.empty()) names.insert(names.end(), kCommonRes.begin(), kCommonRes.end());
    names.push_back(GetRandomMusic());
    return names;
}

UnitDimics KilnBaseBattle::GetUnitDimicList(bool isIncludeOur) const {
    UnitDimics units = isIncludeOur ? ourSide.Units() : UnitDimics();
    Append(units, enemySide.Units());
    return units;
}

void KilnBaseBattle::InitOurResList() {
    ourSide.formationResList = GetUnitDimicRes(ourSide.Units(), false);
}

void KilnBaseBattle::ListStageEnemyRes(bool isAll) {
    enemySide.formationResList.clear();
    // With three stages and stageIndex 1, isAll lists stages 0, 1 and 2, otherwise stage 1 alone.
    // A stageIndex outside the range leaves the list empty.
    for (int index = 0; index < stageCount; ++index) {
        if (isAll || index == stageIndex) Append(enemySide.formationResList, GetStageEnemyResName(index, false));
    }
}

ResNames KilnBaseBattle::GetAllStageResName() {
    InitOurResList();
    InitEnemyResList(true);
    return TrimPoolTo(ourSide.formationResList, enemySide.formationResList);
}

// Unlike its two neighbours this one doesn't trim the pool. It adds the next stage's names in
// full, and on the last stage it asks GetStageEnemyResName for index stageCount.
ResNames KilnBaseBattle::GetCurrentStageResName() {
    InitOurResList();
    InitEnemyResList(false);
    ResNames names = ourSide.formationResList;
    Append(names, enemySide.formationResList);
    Append(names, GetStageEnemyResName(stageIndex + 1, false));
    return StringUtils::UnitqueList(names);
}

// From stage 0 this takes stage 1 in full and stage 2 as models only. The enemy names stay in a
// local list, so enemySide.formationResList keeps what it had.
ResNames KilnBaseBattle::GetNextStageResName() {
    InitOurResList();
    ResNames enemy = GetStageEnemyResName(stageIndex + 1, false);
    Append(enemy, GetStageEnemyResName(stageIndex + 2, true));
    return TrimPoolTo(ourSide.formationResList, enemy);
}

// ---- Loading

void KilnBaseBattle::PreloadResName(ResNames names, std::function<void()> onLoaded) {
    // In run time the names pass through whole, whatever the sound setting.
    if (!IsRunTime() && !app::MusicMgr::Instance().IsPlayEffect()) std::erase_if(names, IsEffectSound);
    InitObjPoolRes(names, std::move(onLoaded));
}

void KilnBaseBattle::InitObjPoolRes(const ResNames& names, std::function<void()> onLoaded) {
    // It opens no screen, which could take the place of the progress screen.
    if (IsRunTime()) return PreloadIntoPool(names, WhileRunning(std::move(onLoaded)));
    ui::Loading::StopLoading(nullptr);
    StartRoutine(LoadBehindPreloader(StringUtils::UnitqueList(names), WhileRunning(std::move(onLoaded))));
}

void KilnBaseBattle::PreLoadStageModelRes() {
    ResNames models;
    for (const UnitDimic& unit : GetUnitDimicList(true)) models.push_back(GetUnitModelRes(unit->TemplateID()));
    // The callback holds a bare this; InitObjPoolRes wraps it in WhileRunning before handing it
    // on.
    InitObjPoolRes(models, [this] { DelayPoolFinish(); });
}

void KilnBaseBattle::PreLoadStroyMonsterRes(int monsterID) {
    const Ref<data::HeroMonsterConfig> monster = data::FindSceneMonster(monsterID);
    // Loads in the background, with no progress screen and no callback. An unknown monster ID is
    // passed over silently.
    if (monster) PreloadIntoPool(GetUnitDimicRes({monster->GetUnitDimic()}, false), {});
}

// ---- Music

const std::string& KilnBaseBattle::GetRandomMusic() {
    // Drawn once and then kept, so the track that GetSceneRes listed for loading is the one
    // SetBgMusic plays. The index relies on Range leaving out its upper bound: three entries must
    // give 0 to 2.
    if (CurBattleMusic.empty()) CurBattleMusic = kMusic[engine::Chance::Range(0, static_cast<int>(kMusic.size()))];
    return CurBattleMusic;
}

void KilnBaseBattle::SetBgMusic() {
    app::MusicMgr::Instance().PlayBackgroundMusic(GetRandomMusic());
}

}  // namespace tarvex::battle
