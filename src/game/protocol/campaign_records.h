#pragma once

#include "game/protocol/pvp_records.h"

// The campaign and the guild dungeon.

namespace tarvex::protocol {

/// How often, and at what price, a stage can still be played.
struct SmallCopyView final : Ice::IReadable {
    TARVEX_READABLE;

    int16_t challengeTime = 0;
    int16_t maxTime = 0;
    int32_t clearTokenCount = 0;
    bool hasAllStar = false;
    std::string firstAllStar;
    int32_t firstAllStarLvl = 0;
    int32_t resetCount = 0;
    std::string refreshTime;
    int32_t needMilitaryOrder = 0;
};

/// A stage that is open to the player.
struct CopyDetail final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t copyId = 0;
    int32_t star = 0;
    Ref<SmallCopyView> smallView;
};

/// How far the player is in the campaign, from the easiest difficulty to the hardest.
struct BigCopyView final : Ice::IReadable {
    TARVEX_READABLE;

    Array<Ref<CopyDetail>> copyJunior;
    Array<Ref<CopyDetail>> copySenior;
    Array<Ref<CopyDetail>> copyTop;
    int32_t buff = 0;
};

/// Whom the player meets in a warm-up.
struct WarmupOpponentView final : Ice::IReadable {
    TARVEX_READABLE;

    std::string opponentName;
    int32_t opponentLevel = 0;
    int32_t opponentVip = 0;
    std::string opponentIcon;
    int32_t sex = 0;
    Ref<PvpOpponentFormationView> opponent;
};

/// A duel that leads up to a stage.
struct WarmupView final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t winCount = 0;
    int32_t loseCount = 0;
    std::string openDialog;
    Array<Ref<ItemView>> items;
    Ref<WarmupOpponentView> opponent;
    int32_t currStageID = 0;  ///< Set by the stage screen; never travels.
};

/// A stage and the duels that lead up to it.
struct SmallCopyViewWithWarmup final : Ice::IReadable {
    TARVEX_READABLE;

    Ref<SmallCopyView> copyView;
    Array<Ref<WarmupView>> warmupViews;
};

/// The stages of a chapter.
struct ChapterDetail final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t chapterId = 0;
    Array<Ref<SmallCopyViewWithWarmup>> stageViews;
};

/// One tier of those rewards.
struct ChapterReward final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t level = 0;
    bool canReceive = false;
    bool hasReceived = false;
};

/// What a chapter's stars have earned.
struct ChapterRewardView final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t totalStar = 0;
    Array<Ref<ChapterReward>> rewardList;
};

/// A prisoner, and what each way of dealing with them brings.
struct CaptureView final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t catchHeroId = 0;  ///< 0 when nobody was caught.
    int32_t releaseExp = 0;
    Array<Ref<ItemView>> killItems;
    std::string releaseMsg;
    std::string killMsg;
    bool handle = false;
    int32_t employTime = 0;
};

/// What a stage holds, known as soon as it begins.
struct CopyChallengeResultView final : Ice::IReadable {
    TARVEX_READABLE;

    Array<Ref<Property>> heroExps;  ///< By hero id.
    Array<Ref<ItemView>> items;
    Array<Ref<DuelUnitView>> duelCandidate;
    Array<Ref<SceneDuelView>> reports;
    Array<Ref<CaptureView>> capture;
    std::string movieId;
    int32_t buff = 0;
};

/// What a finished stage has changed.
struct EndChallengeResultView final : Ice::IReadable {
    TARVEX_READABLE;

    Ref<CopyDetail> detail;
    int32_t levelWeal = 0;
    int32_t buff = 0;
    bool isFirstOccupy = false;
};

/// The help given to a player who lags behind in level.
struct LevelWealView final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t levelDiffer = 0;
    int32_t wealNum = 0;
};

/// The offer of more military orders.
struct BuyMilitaryOrderView final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t alreadyCount = 0;
    int32_t maxCount = 0;
    int32_t yuanbao = 0;
    int32_t militaryOrder = 0;
};

/// What a stage of the timed campaign holds.
struct BattleChallengeResultView final : Ice::IReadable {
    TARVEX_READABLE;

    Array<Ref<Property>> heroExps;
    Array<Ref<ItemView>> items;
    Array<Ref<SceneDuelView>> reports;
    std::string movieId;
};

/// A monster of the guild dungeon, which keeps its wounds from one battle to the next.
struct MonsterView final : Ice::IWriteable {
    TARVEX_WRITEABLE;

    std::string id;
    int32_t blood = 0;
    int32_t anger = 0;
};

/// What a stage of the guild dungeon holds.
struct FactionCopyResultView final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t copyId = 0;
    int32_t stageNum = 0;
    Array<Ref<MonsterView>> monsters;
    Array<Ref<ItemView>> items;
    Array<Ref<ItemView>> killItems;
    Array<Ref<ItemView>> bloodItems;
    AdditionType addType{};
    int32_t addValue = 0;  ///< In percent, for heroes of that kingdom.
};

void DescribeCampaignRecords();

}  // namespace tarvex::protocol
