/*
 * Registers the kinds of lord fights for reflection and supplies what sets some of them apart from
 * KilnPVPBattle: a title, a refusal, the recording of both movies. Most keep the inherited course
 * of the fight; NorthBattle alone here has its own set-up and a way to retreat.
 */
#include "game/battle/modes/pvp/pvp_kinds.h"

#include "core/reflection/describe.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/pvp/battle_pvp_common.h"
#include "game/battle/modes/pvp/guild_copy_battle.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/texts.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/services/rival_sessions.h"

namespace tarvex::battle {

void DescribePvPKinds() {
    // The base goes first, as the classes below name it as their parent.
    KilnPVPBattle::Describe();
    Class<BattleArena, KilnPVPBattle>("BattleArena");
    Class<ChatQiecuoBattle, KilnPVPBattle>("ChatQiecuoBattle");
    Class<PvEPKBattle, KilnPVPBattle>("PvEPKBattle");
    Class<MonthPvPBattle, KilnPVPBattle>("MonthPvPBattle");
    Class<FuckOtherPvPBattle, KilnPVPBattle>("FuckOtherPvPBattle");
    Class<PillagePvPBattle, KilnPVPBattle>("PillagePvPBattle");
    // The three marked Abstract are started by set-ups with arguments of their own. The six above
    // take those of KilnPVPBattle::setup.
    Class<NorthBattle, KilnPVPBattle>("NorthBattle").Abstract();
    Class<BattlePVPCommon, KilnPVPBattle>("BattlePVPCommon").Abstract();
    Class<GuildCopyBattle, KilnPVPBattle>("GuildCopyBattle").Abstract();
}

void RecordedPvPBattle::setup(const LineUp& ours, const LineUp& theirs, const LuaCallback& luaCallback, bool inPlayRec,
                              bool inRecordRec) {
    // Has to precede the base's setup, which enters the battle. With the recorders on, BattleStop
    // hands the script a movie as well.
    RecordBoth();
    KilnPVPBattle::setup(ours, theirs, luaCallback, inPlayRec, inRecordRec);
}

std::string ChatQiecuoBattle::GetStageName() const {
    return data::GameDataManager::Instance().isFactionBattle ? Msg(PVP, "pvp_tip_79") : Msg(ROLE, "r_tip_6");
}

std::string PvEPKBattle::AutoRefusal() const {
    return Msg(PVP, "pvp_tip_82");
}

std::string MonthPvPBattle::GetStageName() const {
    return Msg(PVP, "pvp_tip_72");
}

std::string FuckOtherPvPBattle::GetStageName() const {
    return Msg(PVE, "pve_tip_50");
}

std::string PillagePvPBattle::GetStageName() const {
    return Msg(PILLAGE, "p_txt_28");
}

void NorthBattle::setup(const LineUp& ours, const LineUp& defenders, const LuaCallback& luaCallback, int scene,
                        const std::string& sceneName, int stage) {
    sceneID = scene;
    sceneName_ = sceneName;
    stageID_ = stage;
    preStageName = "PVP_";
    // Unlike the base's setup, this takes its scene from the caller and never calls FightPlainly,
    // so the automatic fight, close-ups and chests are left as they are.
    RecordBoth();
    ReportTo(luaCallback);
    TakeOurs(ours);
    TakeEnemy(defenders);
    OnEnter();
}

void NorthBattle::OnBtnRetreatClicked(ui::WgtExtraControl*) {
    if (!isCanControlUI) return;
    AskToRetreat([this] {
        // The defeat is reported first, with the stage it belongs to, and only then is the battle
        // left and the map's screen opened. The script's result callback is not called from here.
        rpc::NorthBattleSession::FailChallenge(stageID_);
        BattleMgr::Instance().BattleExit();
        game::ScreenViewMgr::Instance().NavTo("StateNorthBattle");
    });
}

}  // namespace tarvex::battle
