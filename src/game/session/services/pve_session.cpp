/*
 * Carries the player's campaign actions to the server over two facets, `copy` for the ordinary
 * campaign and `timePvE` for the timed one, and passes the replies to the screens. InitSession
 * sets both facets, then Load fetches the progress around which the campaign store is built. A
 * fight is opened by StartChallenge and closed by StopChallenge or FailPvEChallenge. Buying
 * vitality chains a query, a dialog and a purchase, and sweeps are handed to a Lua table instead
 * of being sent from here.
 */
#include "game/session/services/pve_session.h"

#include "app/lua/lua_support.h"
#include "app/lua/tarvex_lua_engine.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/campaign/time_pve_stage_data.h"
#include "game/data/formation/formation_detail.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/texts.h"
#include "game/session/services/line_ups.h"
#include "game/session/services/pvp_session.h"

namespace tarvex::rpc {

using namespace protocol;

namespace {

/// The timed campaign is not rated.
constexpr int kTimedBattleStars = 5;
// The Lua table that holds the sweep functions. A renamed table or function shows up only when it
// is called.
constexpr const char* kScriptTable = "PvESession";

// Starts a call on the `copy` facet that reports all its failures. Calls that should not do so,
// such as FailPvEChallenge, build their ServiceCall directly.
template <class... Values>
ServiceCall CampaignCall(const char* operation, const Values&... arguments) {
    return ServiceCall(&GameSession::copy, operation, arguments...).ReportingAllFailures();
}

/// Or failed for good in another way. Calls are cancelled by a logout, which ends all battles.
Ice::ExceptionCallback IfRefused(std::function<void()> onRefused) {
    // An empty function gives an empty handler, so a caller without `onRefused` does not end up
    // with one that would throw when called.
    if (!onRefused) return {};
    return [onRefused = std::move(onRefused)](const Ref<Ice::Exception>& failure) {
        if (!failure->Is<TaskCanceledException>()) onRefused();
    };
}

/// After a reconnection the screens still hold the store.
void TakeProgress(const Ref<BigCopyView>& progress) {
    // A store that exists is refilled in place, so pointers to it stay valid. Only the first load
    // makes a new one, and then the last line publishes it after it is filled; otherwise that line
    // writes back the same pointer.
    const Ref<data::PvEData> present = data::GameDataManager::Instance().pveData;
    const auto store = present ? present : MakeRef<data::PvEData>();
    store->chapterInfo = progress;
    store->LoadConfig();
    data::GameDataManager::Instance().pveData = store;
}

/// What the server would have said of the last stage, as far as its progress tells.
Ref<EndChallengeResultView> KnownResult() {
    // Needs the store and its `chapterInfo`, hence a finished Load. Only `detail` and `buff` are
    // filled in; the other fields keep their defaults, so a caller cannot tell from them what the
    // server decided.
    const data::PvEData& campaign = data::CurrentCampaign();
    const auto result = MakeRef<EndChallengeResultView>();
    result->detail = campaign.GetStageView(campaign.LastDiffType, campaign.LastStageID);
    result->buff = campaign.chapterInfo->buff;
    return result;
}

// The purchase is sent only when the host calls the function given to it. The toast and `onBought`
// wait for the reply to that purchase, so neither appears for one that failed.
void OfferVitality(const BuyMilitaryOrderView& offer, std::function<void()> onBought) {
    SessionHost::Instance().OfferVitality(offer, [onBought] {
        PvESession::BuyMilitaryOrder([onBought] {
            SessionHost::Instance().Toast(Msg(PVE, "pve_txt_49"));
            if (onBought) onBought();
        });
    });
}

void SuggestVip() {
    const auto onAnswer = [](bool confirmed) {
        if (!confirmed) return;
        // The flag is set before the navigation, so that it is already there when StateVIP opens.
        app::TarvexLuaEngine::Lua()->DoString("DataManager.vip.changeToVip = true");
        SessionHost::Instance().NavigateTo("StateVIP");
    };
    SessionHost::Instance().Popup({.title = Msg(PVE, "pve_tip_51"),
                                   .text = Msg(PVE, "pve_tip_52"),
                                   .confirmLabel = Msg(PVE, "pve_tip_44"),
                                   .cancelLabel = Msg(PVE, "pve_tip_43"),
                                   .hasCloseCross = false,
                                   .onAnswer = onAnswer});
}

// Any Exception from the first attempt is logged and the same function is called again with the
// same arguments. If that works, the caller notices nothing; if it throws too, the exception goes
// on to the caller. The script function may thus have run partly before it runs in full, and has
// to bear that.
void CallScriptTwiceIfNeeded(const char* function, const std::vector<Value>& arguments) {
    try {
        app::LuaSupport::CallLuaModuleMethod(kScriptTable, function, arguments);
    } catch (const Exception& error) {
        EngineLog::Error(error.what());
        app::LuaSupport::CallLuaModuleMethod(kScriptTable, function, arguments);
    }
}

}  // namespace

bool PvESession::InitSession(GameSession& gameSession) {
    // Both facets come from the role's proxy, which must be set already. The timed campaign is
    // "timeBattle" to the server and `timePvE` in the session.
    gameSession.copy = gameSession.role->ice_facet("copy");
    gameSession.timePvE = gameSession.role->ice_facet("timeBattle");
    return true;
}

Routine PvESession::Load(GameSession&, InitExceptionCallback) {
    // Returns the routine of the call itself, so there is no coroutine body here. The reply goes
    // to TakeProgress.
    return ServiceCall(&GameSession::copy, "getBigCopyView").Await(&TakeProgress);
}

void PvESession::GetChaptersById(int chapterID, Callback_Copy_getChapterDetail callback, int loadingFlag) {
    // `loadingFlag` is passed on unchanged. The callback is not wrapped in Optional, as it is in
    // GetCompleteAwardInfo, so callers should supply one.
    CampaignCall("getChapterDetail", chapterID).Repeatable().WithFlags(loadingFlag).Send(callback);
}

void PvESession::GetStage(int stageID, Callback_Copy_getSmallCopyView callback, int loadingFlag) {
    // The callback type is named after getSmallCopyView, but another operation is called, so its
    // result must be of the same type.
    CampaignCall("getSmallCopyViewWithWarmup", stageID).Repeatable().WithFlags(loadingFlag).Send(callback);
}

void PvESession::levyCopy(int stageID, std::function<void(int32_t)> callback) {
    CampaignCall("levyCopy", stageID).Send(callback);
}

void PvESession::GetOccupyInfo(std::function<void(int32_t first, int32_t second)> callback) {
    // Unpacks the pair, so that callers deal with two plain numbers and not with the protocol's
    // type.
    CampaignCall("getMyOccupy").Repeatable().Send([callback](const Ref<IntIntPair>& pair) {
        if (callback) callback(pair->first, pair->second);
    });
}

void PvESession::GetCompleteAwardInfo(int chapterID, Callback_Copy_getChapterRewardView callback) {
    CampaignCall("getChapterRewardView", chapterID).Repeatable().Send(Optional(callback));
}

void PvESession::GetCopyChallengeInfo(const std::string& stageIDs, Callback_Copy_getCopyChallengeInfo callback) {
    // `stageIDs` is a single text and goes out as the caller wrote it; it is neither split nor
    // checked.
    CampaignCall("getCopyChallengeInfo", stageIDs).Repeatable().Send(Optional(callback));
}

void PvESession::StartChallenge(data::Constants::PvEDifficultyType /*diffType*/, const std::string& formationID,
                                int stageID, Callback_Copy_beginChallenge callback,
                                Ice::ExceptionCallback expCallback) {
    // The difficulty is not sent: the server is given only the formation and the stage.
    CampaignCall("beginChallenge", formationID, stageID).ReportingAllFailures(expCallback).Send(Optional(callback));
}

void PvESession::calculateStar(uint8_t remainHeroNum, uint8_t maxKillNum, float minTime, float maxTime,
                               Callback_Copy_calculateStar callback, std::function<void()> onRefused) {
    // `onRefused` passes through IfRefused, so a cancelled call does not trigger it and any other
    // reported failure does.
    CampaignCall("calculateStar", remainHeroNum, maxKillNum, minTime, maxTime)
        .Repeatable()
        .ReportingAllFailures(IfRefused(std::move(onRefused)))
        .Send(Optional(callback));
}

void PvESession::StopChallenge(Callback_Copy_endChallenge callback, std::function<void()> onRefused) {
    // Wrapped once and used in two places, for the server's reply and for the result made up
    // locally. An empty callback is therefore harmless in both.
    const auto answer = Optional(callback);
    // KnownResult is called inside the function given to Once, not beforehand, so it reads the
    // campaign store as it stands when the answer is needed.
    CampaignCall("endChallenge")
        .ReportingAllFailures(IfRefused(std::move(onRefused)))
        .Once([answer] { answer(KnownResult()); })
        .Send(answer);
}

void PvESession::FailPvEChallenge() {
    // Sent without a callback and outside CampaignCall, so the caller learns neither of success
    // nor of failure from here.
    ServiceCall(&GameSession::copy, "failChallenge").Repeatable().Send();
}

void PvESession::AutoChallengeTa(int stageID, ReplayCallback callback) {
    CampaignCall("autoChallengeTa", stageID).Send([callback](const Ref<ChallengeTaAutoResult>& fight) {
        // The server's flag is 0 for a victory: 0 gives true, and 1 or any other value gives
        // false.
        const bool isWin = fight->flag == 0;
        // The whole result goes along as the callback's argument, so the screen can show more than
        // the outcome. The recordings count as compressed, which is the default of
        // ReplayServerReport.
        ReplayServerReport(*fight, isWin, callback, {ToValue(fight)});
    });
}

void PvESession::BeginChallengeTa(int stageID, LineUpCallback callback) {
    CampaignCall("beginChallengeTa", stageID).Send([callback](const Ref<ChallengeTaView>& view) {
        // The order must be that of the fields in Lord. `vip`, `sex` and `level` are all int
        // there, so swapping two of them would still compile.
        const Lord rival{view->roleId, view->roleName, view->headImg, view->vip, view->sex, view->level};
        if (callback) callback(rival.Leading(view->formationView));
    });
}

void PvESession::EndChallengeTa(int resFlag, std::function<void(int32_t flag, const std::string& movieId)> callback) {
    // As in StopChallenge, one wrapped callback serves two ways to an answer. Through Once the
    // caller gets back its own flag and an empty `movieId`, so a `resFlag` of 0 becomes (0, "").
    // Through Send the flag is the server's and need not equal the one sent.
    const auto answer = Optional(callback);
    CampaignCall("endChallengeTa", resFlag)
        .Once([answer, resFlag] { answer(resFlag, ""); })
        .Send([answer](const Ref<ChallengeTaResult>& result) { answer(result->flag, result->movieId); });
}

void PvESession::GetRmbyPrice(const Items& items, Callback_Copy_getYuanbaoPrice callback) {
    CampaignCall("getYuanbaoPrice", items).Repeatable().Send(Optional(callback));
}

void PvESession::BuySuccessItems(const Items& items, Callback_Copy_buySuccess callback) {
    CampaignCall("buySuccess", items).Send(Optional(callback));
}

void PvESession::BuyChallengeTimes(int stageID, int /*type*/, Callback_Copy_buyChallengeChance callback) {
    // Only the stage is sent. The second parameter has no effect, and the same goes for the
    // purchase by chapter below.
    CampaignCall("buyChallengeChance", stageID).Send(Optional(callback));
}

void PvESession::BuyChapterChallengeTimes(int chapterID, int /*type*/,
                                          Callback_Copy_buyChapterChallengeChance callback) {
    CampaignCall("buyChapterChallengeChance", chapterID).Send(Optional(callback));
}

void PvESession::GetBuyMilitaryOrderView(Callback_Copy_getBuyMilitaryOrderView callback) {
    CampaignCall("getBuyMilitaryOrderView").Repeatable().Send(Optional(callback));
}

void PvESession::BuyMilitaryOrder(Callback_Copy_buyMilitaryOrder callback) {
    CampaignCall("buyMilitaryOrder").Send(Optional(callback));
}

void PvESession::ReqBuyVit(std::function<void()> sucCallback, std::function<void()> getOrderCallback) {
    GetBuyMilitaryOrderView([=](const Ref<BuyMilitaryOrderView>& offer) {
        // The comparison is strict. With a maximum of 3, a player who has bought 2 gets the offer,
        // and one who has bought 3 gets the VIP suggestion instead.
        if (offer->alreadyCount < offer->maxCount)
            OfferVitality(*offer, sucCallback);
        else
            SuggestVip();
        // Called in both cases, after the offer or the suggestion has been passed to the host. It
        // says that the query was answered, while `sucCallback` is what tells of a purchase.
        if (getOrderCallback) getOrderCallback();
    });
}

// Only the ID of the stage reaches the script, and `stage` must not be null.
void PvESession::Sweep(const Value& sender, const Ref<data::PvEStageConfig>& stage, int count) {
    CallScriptTwiceIfNeeded("Sweep", {sender, stage->ID, count});
}

void PvESession::SweepWithLeftTime(const Value& sender, const Ref<data::PvEStageConfig>& stage, int count,
                                   const std::string& leftTimeTxt) {
    CallScriptTwiceIfNeeded("SweepWithTxt", {sender, stage->ID, count, leftTimeTxt});
}

void PvESession::SweepChapter(int chapterID, const Value& ui) {
    // Called once, without the second attempt that the other sweeps get, so an exception reaches
    // the caller straight away.
    app::LuaSupport::CallLuaModuleMethod(kScriptTable, "SweepChapter", {chapterID, ui});
}

void PvESession::TimePvEChallenge(const std::string& formationId, int stageId,
                                  std::function<void(const Ref<BattleChallengeResultView>&)> callback) {
    // The operation has the same name as in the ordinary campaign, and the facet alone tells them
    // apart. CampaignCall is bound to `copy`, so failure reporting is asked for here.
    ServiceCall(&GameSession::timePvE, "beginChallenge", formationId, stageId)
        .ReportingAllFailures()
        .Send(Optional(callback));
}

void PvESession::FailTimePvEChallenge() {
    ServiceCall(&GameSession::timePvE, "failChallenge").Repeatable().Send();
}

// `isWin` is fixed at 1, so this is for battles that were won. The recordings and the `movieId`
// must be in the stage before the call, as they are read at once.
void PvESession::UploadTimePvEBattle(const Ref<data::TimePvEStageData>& stage) {
    const auto report = MakeRef<FightMovieView>();
    report->isWin = 1;
    report->starCount = kTimedBattleStars;
    report->soloMovie = stage->Reports;
    report->validateMovie = stage->validateMovie;
    PvPSession::uploadBattleRecord(stage->movieId, report);
}

void PvESession::Describe() {
    using T = PvESession;
    // Defaults(nullptr) follows calculateStar and StopChallenge, and belongs to the method just
    // before it: scripts may leave out the last argument, `onRefused`. Moving a line in between
    // would give the default to another method. InitSession and Load are not described, so scripts
    // cannot start them through this class.
    Class<T>("PvESession")
        .Abstract()
        .StaticMethod("GetChaptersById", &T::GetChaptersById)
        .StaticMethod("GetStage", &T::GetStage)
        .StaticMethod("levyCopy", &T::levyCopy)
        .StaticMethod("GetOccupyInfo", &T::GetOccupyInfo)
        .StaticMethod("GetCompleteAwardInfo", &T::GetCompleteAwardInfo)
        .StaticMethod("GetCopyChallengeInfo", &T::GetCopyChallengeInfo)
        .StaticMethod("GetChapters", &T::GetChapters)
        .StaticMethod("StartChallenge", &T::StartChallenge)
        .StaticMethod("calculateStar", &T::calculateStar)
        .Defaults(nullptr)
        .StaticMethod("StopChallenge", &T::StopChallenge)
        .Defaults(nullptr)
        .StaticMethod("FailPvEChallenge", &T::FailPvEChallenge)
        .StaticMethod("AutoChallengeTa", &T::AutoChallengeTa)
        .StaticMethod("BeginChallengeTa", &T::BeginChallengeTa)
        .StaticMethod("EndChallengeTa", &T::EndChallengeTa)
        .StaticMethod("GetRmbyPrice", &T::GetRmbyPrice)
        .StaticMethod("BuySuccessItems", &T::BuySuccessItems)
        .StaticMethod("BuyChallengeTimes", &T::BuyChallengeTimes)
        .StaticMethod("BuyChapterChallengeTimes", &T::BuyChapterChallengeTimes)
        .StaticMethod("GetBuyMilitaryOrderView", &T::GetBuyMilitaryOrderView)
        .StaticMethod("BuyMilitaryOrder", &T::BuyMilitaryOrder)
        .StaticMethod("ReqBuyVit", &T::ReqBuyVit)
        .StaticMethod("Sweep", &T::Sweep)
        .StaticMethod("SweepWithLeftTime", &T::SweepWithLeftTime)
        .StaticMethod("SweepChapter", &T::SweepChapter)
        .StaticMethod("TimePvEChallenge", &T::TimePvEChallenge)
        .StaticMethod("FailTimePvEChallenge", &T::FailTimePvEChallenge)
        .StaticMethod("UploadTimePvEBattle", &T::UploadTimePvEBattle);
}

}  // namespace tarvex::rpc
