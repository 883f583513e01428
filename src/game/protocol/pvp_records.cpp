/*
 * Gives the fight, ranking and auction records their stream readers and their descriptions for
 * scripts. A one-line record gets both from a single list of members: `__read` hands them to the
 * stream in that order and `Describe` registers them. Where the two need different treatment, they
 * are written apart. `DescribePvpRecords` then runs the `Describe` functions together.
 */
#include "game/protocol/pvp_records.h"

#include "game/protocol/record_macros.h"

namespace tarvex::protocol {

TARVEX_READABLE_RECORD(PvpOpponentFormationView, view, heros)

TARVEX_READ_WRITE(FightMovieView, isWin, starCount, soloMovie, fightMovie, validateMovie)
void FightMovieView::Describe() {
    // `winType` stands in this list and not in the one above, so scripts can reach it while the
    // stream skips it. `TARVEX_WRITEABLE_RECORD` uses one list for both and would send it too.
    TARVEX_RECORD_CLASS(FightMovieView, isWin, starCount, soloMovie, fightMovie, validateMovie, winType);
}

TARVEX_READABLE_RECORD(FightMovieByteView, soloMovie, fightMovie)
TARVEX_READABLE_RECORD(FightResult, maxNum, historyRank, maxRank, firstWinNum, firsChangeRank, sneerNum, sneerhangeRank,
                       fightStar, reportMovieId)
TARVEX_READABLE_RECORD(FightResultView, result, movie, winType)

TARVEX_REFILL(FightFormations, myFormation, opponentFormation, movie, isWin, remainHero, winType)
void FightFormations::Describe() {
    // The one-line macro would read with `Get`; `Refill` fills the two formations that the header
    // creates up front. The two lists have to be kept equal by hand.
    TARVEX_RECORD_CLASS(FightFormations, myFormation, opponentFormation, movie, isWin, remainHero, winType);
}

// The stream is given nothing but the members, so their declared types settle how each is read:
// `level` is `int32_t` in `RivalRank` but `int16_t` in `ArenaReportView`. Order matters as much:
// `LadderPvpView` takes `vipLevel` before `sex` and `GvgChallengeView` after it. Both are
// `int32_t`, so a swap would compile and mix up the values.
TARVEX_READABLE_RECORD(RivalRank, id, name, icon, level, vip, sex, rank, compositeCombat, groupName, attack, guard,
                       sneerId, sneerStr, guardId, guardHeroArr)
TARVEX_READABLE_RECORD(OwnRank, rank, sneerId, SneerStr, guardId, attack, guard, challenge, challengeBuy, fightCdTime,
                       challengeMoney, clearCdNum, rivalRankList)
TARVEX_READABLE_RECORD(ArenaReportView, id, name, level, icon, vip, sex, rank, flag, compositeCombat, rankChange,
                       sneerId, reward, reportTime, reportId, fightId, fightMovieId, type)
TARVEX_READABLE_RECORD(ArenaMall, id, itemId, num, price, coinType, flag)
TARVEX_READABLE_RECORD(ArenaMallSel, exchangeRefreshNum, ArenaMallList)
TARVEX_READABLE_RECORD(LadderPvpView, roleId, roleName, icon, vipLevel, sex, level, formationView)
TARVEX_READABLE_RECORD(MonthBattleMovieView, winRoleId, soloMovie, fightMovie, winType, fightStar, ladderChangerLevel,
                       ladderChangerStar, ladderScore, movieId, enemyroleName, enemyroleVip)
TARVEX_READABLE_RECORD(CastleNodeView, id, properties, growableProperties, opponent, movieId)
TARVEX_READABLE_RECORD(GvgChallengeView, roleId, roleName, headImg, sex, vipLevel, level, formationView)
TARVEX_READABLE_RECORD(CrossMovieView, winRoleId, selfHeroNum, soloMovie, fightMovie, winType)

TARVEX_REFILL(ChallengeTaView, roleId, roleName, headImg, sex, vip, level, formationView)
void ChallengeTaView::Describe() {
    TARVEX_RECORD_CLASS(ChallengeTaView, roleId, roleName, headImg, sex, vip, level, formationView);
}

TARVEX_READABLE_RECORD(ChallengeTaResult, flag, movieId)
TARVEX_READABLE_RECORD(ChallengeTaAutoResult, soloMovie, fightMovie, fightStar, flag, movieId, rivalName, rivalVip,
                       winType)
TARVEX_READABLE_RECORD(LoadingRankSub, roleId, roleName, icon, vipLevel, showThing)
TARVEX_READABLE_RECORD(LoadingRankList, type, LoadingRank)
TARVEX_READABLE_RECORD(AuctionRoleView, id, name, vipLv)

TARVEX_REFILL(AuctionHouseItemView, id, name, basePrice, nextPrice, fixedPrice, seller, bidder, lastTime)
void AuctionHouseItemView::Describe() {
    TARVEX_RECORD_CLASS(AuctionHouseItemView, id, name, basePrice, nextPrice, fixedPrice, seller, bidder, lastTime);
}

TARVEX_READABLE_RECORD(AuctionHouseView, coin, items, totalItemCount)
TARVEX_READABLE_RECORD(AuctionBuyResView, coin, flag)

void DescribePvpRecords() {
    // A record missing from this list could still be read from the stream, but this call would not
    // describe it.
    DescribeAll<PvpOpponentFormationView, FightMovieView, FightMovieByteView, FightResult, FightResultView,
                FightFormations, RivalRank, OwnRank, ArenaReportView, ArenaMall, ArenaMallSel, LadderPvpView,
                MonthBattleMovieView, CastleNodeView, GvgChallengeView, CrossMovieView, ChallengeTaView,
                ChallengeTaResult, ChallengeTaAutoResult, LoadingRankSub, LoadingRankList, AuctionRoleView,
                AuctionHouseItemView, AuctionHouseView, AuctionBuyResView>();
}

}  // namespace tarvex::protocol
