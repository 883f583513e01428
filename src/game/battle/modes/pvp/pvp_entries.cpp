// The ways into the fights between lords.

#include "core/log/engine_log.h"
#include "game/battle/modes/battle_entry.h"
#include "game/battle/modes/pvp/battle_pvp_common.h"
#include "game/battle/modes/pvp/pvp_kinds.h"
#include "game/data/formation/formation_detail.h"
#include "game/toolkit/forms/form_logic.h"

namespace tarvex::battle {
namespace {

using enum data::BattleConfigType;

size_t HeroCount(BattleMgr::LineUp side) {
    // A missing line-up counts as an empty one, so the checks below refuse it before anything
    // dereferences it.
    return side ? side->heroList().size() : 0;
}

bool HasTwoSides(size_t ours, size_t theirs) {
    if (ours > 0 && theirs > 0) return true;
    EngineLog::Error(
        FormatText("PVP  ourFormation.heroList.Count={0},enermyFormation.heroList.Count={1}", ours, theirs));
    // No battle will follow to end the loading screen, so it is stopped here.
    ui::Loading::StopLoading(nullptr);
    return false;
}

// For ways in whose caller is told nothing: the player sees a toast, and the script's callback is
// not called.
bool HasTwoSidesOrToast(BattleMgr::LineUp our, size_t enemies) {
    const bool canFight = HasTwoSides(HeroCount(our), enemies);
    if (!canFight) ui::Toast(PVP, "pvp_tip_63");
    return canFight;
}

bool HasTwoSidesOrCall(BattleMgr::LineUp our, BattleMgr::LineUp enemy, BattleMgr::LuaCallback callback) {
    const bool canFight = HasTwoSides(HeroCount(our), HeroCount(enemy));
    // The script gets a lone `true` instead of survivors and a result, so its callback has to cope
    // with both forms. The callback may be missing, and an error thrown in it is logged rather
    // than passed on to the caller.
    if (!canFight && callback) CatchAndLog("Refusing a battle", [&] { callback->Invoke(std::vector<Value>{true}); });
    return canFight;
}

}  // namespace

template <class Kind>
void BattleMgr::EnterPvP(data::BattleConfigType config, LineUp our, LineUp enemy, LuaCallback callback,
                         const std::string& stageName) {
    // The lambda holds the arguments by reference, so Enter has to run it before it returns.
    Enter<Kind>(config, [&](Kind& battle) {
        // Set ahead of setup, which already enters the battle and may need the title.
        battle.stageName = stageName;
        battle.setup(our, enemy, callback, /*inPlayRec=*/false,
                     /*inRecordRec=*/std::is_base_of_v<RecordedPvPBattle, Kind>);
    });
}

void BattleMgr::PVPInit(LineUp our, LineUp enemy, LuaCallback callback, const std::string& stageName) {
    if (HasTwoSidesOrToast(our, HeroCount(enemy))) EnterPvP<BattleArena>(PVPArena, our, enemy, callback, stageName);
}

void BattleMgr::MonthBattlePvPInit(LineUp our, LineUp enemy, LuaCallback callback) {
    if (HasTwoSidesOrToast(our, HeroCount(enemy))) EnterPvP<MonthPvPBattle>(PVPHegemony, our, enemy, callback);
}

void BattleMgr::ChatQiecuoInit(LineUp our, LineUp enemy, LuaCallback callback) {
    if (HasTwoSidesOrCall(our, enemy, callback)) EnterPvP<ChatQiecuoBattle>(PVPExchange, our, enemy, callback);
}

void BattleMgr::PvEPKBattleInit(LineUp our, LineUp enemy, const std::string& stageName, LuaCallback callback) {
    if (HasTwoSidesOrCall(our, enemy, callback)) EnterPvP<PvEPKBattle>(PVPRandom, our, enemy, callback, stageName);
}

void BattleMgr::FuckOtherPvPInit(LineUp our, LineUp enemy, LuaCallback callback) {
    if (HasTwoSidesOrCall(our, enemy, callback)) EnterPvP<FuckOtherPvPBattle>(PVPOther, our, enemy, callback);
}

void BattleMgr::PillagePvPInit(LineUp our, LineUp enemy, LuaCallback callback) {
    // Keeps the manager's current battleConfig, where the ways in above name a fixed one.
    if (HasTwoSidesOrCall(our, enemy, callback)) EnterPvP<PillagePvPBattle>(battleConfig, our, enemy, callback);
}

void BattleMgr::NorthBattleInit(LineUp our, LineUp enemy, LuaCallback callback, int scene, const std::string& sceneName,
                                int stageID) {
    if (!HasTwoSidesOrCall(our, enemy, callback)) return;
    Enter<NorthBattle>(PVPNorth, [&](NorthBattle& battle) {
        // This kind's own setup takes a scene and a stage but no recording flags, so it bypasses
        // EnterPvP and the flag is set by hand. isPlayRec keeps its default, false.
        battle.isRecordRec = true;
        battle.setup(our, enemy, callback, scene, sceneName, stageID);
    });
}

void BattleMgr::BattlePVPCommonInit(LineUp our, LineUp enemy, const CommonBattleSettings& settings) {
    // A refusal shows the toast and leaves settings.luaCallback uncalled.
    if (!HasTwoSidesOrToast(our, HeroCount(enemy))) return;
    Enter<BattlePVPCommon>(battleConfig, [&](BattlePVPCommon& battle) { battle.InitCommon(our, enemy, settings); });
}

void BattleMgr::BattlePVPCommonInit(LineUp our, Units monsters, const CommonBattleSettings& settings) {
    // Monsters come as a plain list, so their number stands in for the hero count.
    if (!HasTwoSidesOrToast(our, monsters.size())) return;
    Enter<BattlePVPCommon>(WordBoss, [&](BattlePVPCommon& battle) { battle.InitCommon(our, monsters, settings); });
}

}  // namespace tarvex::battle
