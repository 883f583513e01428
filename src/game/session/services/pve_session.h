#pragma once

#include "game/data/constants.h"
#include "game/session/services/service_types.h"

namespace tarvex::data {
class PvEData;
class PvEStageConfig;
class TimePvEStageData;
}  // namespace tarvex::data

namespace tarvex::rpc {

/// The campaign and the timed campaign. Handlers are optional, but for those of the first three operations.
class PvESession {
public:
    using OnPvEInfoReturn = std::function<void(const Ref<data::PvEData>&)>;
    using Items = Array<Ref<protocol::ItemView>>;

    static void Describe();
    static bool InitSession(GameSession& gameSession);
    /// Makes `GameDataManager::pveData`, or brings it up to date.
    static Routine Load(GameSession& gameSession, InitExceptionCallback expCallback);

    // `loadingFlag` is the flags of the task.
    static void GetChaptersById(int chapterID, protocol::Callback_Copy_getChapterDetail callback, int loadingFlag);
    static void GetStage(int stageID, protocol::Callback_Copy_getSmallCopyView callback, int loadingFlag);
    static void levyCopy(int stageID, std::function<void(int32_t)> callback);
    static void GetOccupyInfo(std::function<void(int32_t first, int32_t second)> callback);
    static void GetCompleteAwardInfo(int chapterID, protocol::Callback_Copy_getChapterRewardView callback);
    /// Each id is followed by a comma. The result is a table in Lua's syntax.
    static void GetCopyChallengeInfo(const std::string& stageIDs,
                                     protocol::Callback_Copy_getCopyChallengeInfo callback);
    /// Scripts call it; the chapters came at login, and the callback is never called.
    static void GetChapters(OnPvEInfoReturn /*callback*/) {}

    // ---- Fighting a stage. Its id tells the server the difficulty.

    static void StartChallenge(data::Constants::PvEDifficultyType diffType, const std::string& formationID, int stageID,
                               protocol::Callback_Copy_beginChallenge callback, Ice::ExceptionCallback expCallback);
    // `onRefused` hears of the server's refusal, and of any other failure after which the call is not sent again,
    // except at a logout.
    static void calculateStar(uint8_t remainHeroNum, uint8_t maxKillNum, float minTime, float maxTime,
                              protocol::Callback_Copy_calculateStar callback, std::function<void()> onRefused = {});
    static void StopChallenge(protocol::Callback_Copy_endChallenge callback, std::function<void()> onRefused = {});
    static void FailPvEChallenge();

    // ---- Fighting the player who holds a stage

    static void AutoChallengeTa(int stageID, ReplayCallback callback);
    static void BeginChallengeTa(int stageID, LineUpCallback callback);
    static void EndChallengeTa(int resFlag, std::function<void(int32_t flag, const std::string& movieId)> callback);

    // ---- Purchases. `type` is not sent.

    static void GetRmbyPrice(const Items& items, protocol::Callback_Copy_getYuanbaoPrice callback);
    static void BuySuccessItems(const Items& items, protocol::Callback_Copy_buySuccess callback);
    static void BuyChallengeTimes(int stageID, int type, protocol::Callback_Copy_buyChallengeChance callback);
    static void BuyChapterChallengeTimes(int chapterID, int type,
                                         protocol::Callback_Copy_buyChapterChallengeChance callback);
    static void GetBuyMilitaryOrderView(protocol::Callback_Copy_getBuyMilitaryOrderView callback);
    static void BuyMilitaryOrder(protocol::Callback_Copy_buyMilitaryOrder callback);
    /// Offers more vitality or, when today's purchases are used up, a higher VIP level. `getOrderCallback` is called
    /// once either dialog is open, and `sucCallback` after a purchase.
    static void ReqBuyVit(std::function<void()> sucCallback, std::function<void()> getOrderCallback);

    // ---- Sweeps, which the scripts' own table `PvESession` carries out. The display node or form is only handed on.

    static void Sweep(const Value& sender, const Ref<data::PvEStageConfig>& stage, int count);
    static void SweepWithLeftTime(const Value& sender, const Ref<data::PvEStageConfig>& stage, int count,
                                  const std::string& leftTimeTxt);
    static void SweepChapter(int chapterID, const Value& ui);

    // ---- The timed campaign

    static void TimePvEChallenge(const std::string& formationId, int stageId,
                                 std::function<void(const Ref<protocol::BattleChallengeResultView>&)> callback);
    static void FailTimePvEChallenge();
    /// After a win.
    static void UploadTimePvEBattle(const Ref<data::TimePvEStageData>& stage);
};

}  // namespace tarvex::rpc
