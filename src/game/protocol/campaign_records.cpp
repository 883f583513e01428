/*
 * Gives the campaign and guild dungeon records their stream code and their reflection
 * descriptions, both made by macros from lists of fields. Ice sends values without field names, so
 * the order in a list is the order on the wire and has to match the other side. MonsterView is the
 * one record here that is also written.
 */
#include "game/protocol/campaign_records.h"

#include "game/protocol/record_macros.h"

namespace tarvex::protocol {

TARVEX_READABLE_RECORD(SmallCopyView, challengeTime, maxTime, clearTokenCount, hasAllStar, firstAllStar,
                       firstAllStarLvl, resetCount, refreshTime, needMilitaryOrder)

TARVEX_REFILL(CopyDetail, copyId, star, smallView)
void CopyDetail::Describe() {
    // This list is separate from the one that reads the record, so a new field has to be added to
    // both.
    TARVEX_RECORD_CLASS(CopyDetail, copyId, star, smallView);
}

TARVEX_READABLE_RECORD(BigCopyView, copyJunior, copySenior, copyTop, buff)
TARVEX_READABLE_RECORD(WarmupOpponentView, opponentName, opponentLevel, opponentVip, opponentIcon, sex, opponent)

TARVEX_READ(WarmupView, winCount, loseCount, openDialog, items, opponent)
void WarmupView::Describe() {
    // Names one field more than the read list: currStageID is set on the client. If it were read
    // too, it would swallow the next four bytes of the stream and shift all that follows, such as
    // the winCount of the next warm-up.
    TARVEX_RECORD_CLASS(WarmupView, winCount, loseCount, openDialog, items, opponent, currStageID);
}

TARVEX_READABLE_RECORD(SmallCopyViewWithWarmup, copyView, warmupViews)
TARVEX_READABLE_RECORD(ChapterDetail, chapterId, stageViews)
TARVEX_READABLE_RECORD(ChapterReward, level, canReceive, hasReceived)
TARVEX_READABLE_RECORD(ChapterRewardView, totalStar, rewardList)
TARVEX_READABLE_RECORD(CaptureView, catchHeroId, releaseExp, killItems, releaseMsg, killMsg, handle, employTime)
TARVEX_READABLE_RECORD(CopyChallengeResultView, heroExps, items, duelCandidate, reports, capture, movieId, buff)

TARVEX_REFILL(EndChallengeResultView, detail, levelWeal, buff, isFirstOccupy)
void EndChallengeResultView::Describe() {
    // Kept in step by hand with the list above, as for CopyDetail.
    TARVEX_RECORD_CLASS(EndChallengeResultView, detail, levelWeal, buff, isFirstOccupy);
}

TARVEX_READABLE_RECORD(LevelWealView, levelDiffer, wealNum)
TARVEX_READABLE_RECORD(BuyMilitaryOrderView, alreadyCount, maxCount, yuanbao, militaryOrder)
TARVEX_READABLE_RECORD(BattleChallengeResultView, heroExps, items, reports, movieId)
TARVEX_WRITEABLE_RECORD(MonsterView, id, blood, anger)
TARVEX_READABLE_RECORD(FactionCopyResultView, copyId, stageNum, monsters, items, killItems, bloodItems, addType,
                       addValue)

void DescribeCampaignRecords() {
    // A record left out here still compiles, but this call no longer describes it.
    DescribeAll<SmallCopyView, CopyDetail, BigCopyView, WarmupOpponentView, WarmupView, SmallCopyViewWithWarmup,
                ChapterDetail, ChapterReward, ChapterRewardView, CaptureView, CopyChallengeResultView,
                EndChallengeResultView, LevelWealView, BuyMilitaryOrderView, BattleChallengeResultView, MonsterView,
                FactionCopyResultView>();
}

}  // namespace tarvex::protocol
