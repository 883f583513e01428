#pragma once

#include "game/protocol/duel_records.h"

// Fights between players, their recordings, rankings and the auction house.

namespace tarvex::protocol {

/// A formation together with its heroes.
struct PvpOpponentFormationView final : Ice::IReadable {
    TARVEX_READABLE;

    Ref<FormationView> view;
    Array<Ref<HeroView>> heros;
};

/// A battle that the client played and uploads. Both recordings are gzipped.
struct FightMovieView final : Ice::IWriteable {
    TARVEX_WRITEABLE;

    int32_t isWin = 0;
    int32_t starCount = 0;
    Array<Ref<SceneDuelView>> soloMovie;
    Bytes fightMovie;
    Bytes validateMovie;
    int32_t winType = 0;  ///< For the scripts; never travels.
};

/// A battle to play back.
struct FightMovieByteView final : Ice::IReadable {
    TARVEX_READABLE;

    Array<Ref<SceneDuelView>> soloMovie;
    Bytes fightMovie;
};

/// How an arena fight ended.
struct FightResult final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t maxNum = 0;
    int32_t historyRank = 0;
    int32_t maxRank = 0;
    int32_t firstWinNum = 0;
    int32_t firsChangeRank = 0;
    int32_t sneerNum = 0;
    int32_t sneerhangeRank = 0;
    int32_t fightStar = 0;  ///< 0 for a defeat.
    std::string reportMovieId;
};

/// An arena fight that the server played.
struct FightResultView final : Ice::IReadable {
    TARVEX_READABLE;

    Ref<FightResult> result;
    Array<Ref<FightMovieByteView>> movie;
    int32_t winType = 0;
};

/// Both sides of a tournament fight.
struct FightFormations final : Ice::IReadable {
    TARVEX_READABLE;

    Ref<PvpOpponentFormationView> myFormation = MakeRef<PvpOpponentFormationView>();
    Ref<PvpOpponentFormationView> opponentFormation = MakeRef<PvpOpponentFormationView>();
    Array<Ref<FightMovieByteView>> movie;
    int32_t isWin = 0;
    int32_t remainHero = 0;
    int32_t winType = 0;
};

/// Somebody to fight in the arena.
struct RivalRank final : Ice::IReadable {
    TARVEX_READABLE;

    std::string id;
    std::string name;
    std::string icon;
    int32_t level = 0;
    int32_t vip = 0;
    int32_t sex = 0;
    int32_t rank = 0;
    int32_t compositeCombat = 0;
    std::string groupName;
    float attack = 0;
    float guard = 0;
    int32_t sneerId = 0;
    std::string sneerStr;
    std::string guardId;
    Array<Ref<FormationSummaryView>> guardHeroArr;
};

/// Where the player stands in the arena.
struct OwnRank final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t rank = 0;
    int32_t sneerId = 0;
    std::string SneerStr;
    std::string guardId;
    float attack = 0;
    float guard = 0;
    int32_t challenge = 0;
    int32_t challengeBuy = 0;
    int32_t fightCdTime = 0;
    int32_t challengeMoney = 0;
    int32_t clearCdNum = 0;
    Array<Ref<RivalRank>> rivalRankList;
};

/// A past arena fight.
struct ArenaReportView final : Ice::IReadable {
    TARVEX_READABLE;

    std::string id;
    std::string name;
    int16_t level = 0;
    std::string icon;
    int32_t vip = 0;
    int32_t sex = 0;
    int32_t rank = 0;
    int32_t flag = 0;
    int32_t compositeCombat = 0;
    int32_t rankChange = 0;
    int32_t sneerId = 0;
    Array<Ref<Property>> reward;
    int64_t reportTime = 0;
    std::string reportId;
    std::string fightId;
    std::string fightMovieId;
    int32_t type = 0;
};

/// An offer in that shop.
struct ArenaMall final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t id = 0;
    std::string itemId;
    int32_t num = 0;
    int32_t price = 0;
    int32_t coinType = 0;
    int32_t flag = 0;
};

/// The arena's shop.
struct ArenaMallSel final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t exchangeRefreshNum = 0;
    Array<Ref<ArenaMall>> ArenaMallList;
};

/// The next opponent on the monthly ladder.
struct LadderPvpView final : Ice::IReadable {
    TARVEX_READABLE;

    std::string roleId;
    std::string roleName;
    std::string icon;
    int32_t vipLevel = 0;
    int32_t sex = 0;
    int32_t level = 0;
    Ref<PvpOpponentFormationView> formationView;
};

/// A ladder fight that the server played.
struct MonthBattleMovieView final : Ice::IReadable {
    TARVEX_READABLE;

    std::string winRoleId;
    Array<Ref<SceneDuelView>> soloMovie;
    Bytes fightMovie;
    int32_t winType = 0;
    int32_t fightStar = 0;
    int32_t ladderChangerLevel = 0;
    int32_t ladderChangerStar = 0;
    int32_t ladderScore = 0;
    std::string movieId;
    std::string enemyroleName;
    int32_t enemyroleVip = 0;
};

/// A castle under attack.
struct CastleNodeView final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t id = 0;
    Array<Ref<Property>> properties;
    Array<Ref<GrowableProperty>> growableProperties;
    Ref<PvpOpponentFormationView> opponent;
    std::string movieId;
};

/// The next opponent in a guild battle.
struct GvgChallengeView final : Ice::IReadable {
    TARVEX_READABLE;

    std::string roleId;
    std::string roleName;
    std::string headImg;
    int32_t sex = 0;
    int32_t vipLevel = 0;
    int32_t level = 0;
    Ref<PvpOpponentFormationView> formationView;
};

/// A fight between servers or guilds, to play back.
struct CrossMovieView final : Ice::IReadable {
    TARVEX_READABLE;

    std::string winRoleId;
    int32_t selfHeroNum = 0;
    Array<Ref<SceneDuelView>> soloMovie;
    Bytes fightMovie;
    int32_t winType = 0;
};

/// A player who is challenged from the campaign.
struct ChallengeTaView final : Ice::IReadable {
    TARVEX_READABLE;

    std::string roleId;
    std::string roleName;
    std::string headImg;
    int32_t sex = 0;
    int32_t vip = 0;
    int32_t level = 0;
    Ref<PvpOpponentFormationView> formationView;
};

/// How such a challenge ended.
struct ChallengeTaResult final : Ice::IReadable {
    TARVEX_READABLE;

    int32_t flag = 0;
    std::string movieId;
};

/// Such a challenge, played by the server.
struct ChallengeTaAutoResult final : Ice::IReadable {
    TARVEX_READABLE;

    Array<Ref<SceneDuelView>> soloMovie;
    Bytes fightMovie;
    int32_t fightStar = 0;
    int32_t flag = 0;
    std::string movieId;
    std::string rivalName;
    int32_t rivalVip = 0;
    int32_t winType = 0;
};

/// A place in that ranking.
struct LoadingRankSub final : Ice::IReadable {
    TARVEX_READABLE;

    std::string roleId;
    std::string roleName;
    std::string icon;
    int32_t vipLevel = 0;
    std::string showThing;
};

/// A ranking for the loading screen.
struct LoadingRankList final : Ice::IReadable {
    TARVEX_READABLE;

    LoadingRankType type{};
    Array<Ref<LoadingRankSub>> LoadingRank;
};

/// Who sells a lot or bids for it.
struct AuctionRoleView final : Ice::IReadable {
    TARVEX_READABLE;

    std::string id;
    std::string name;
    int32_t vipLv = 0;
};

/// A lot.
struct AuctionHouseItemView final : Ice::IReadable {
    TARVEX_READABLE;

    std::string id;
    Ref<ItemView> name;  ///< The goods.
    int64_t basePrice = 0;
    int64_t nextPrice = 0;
    int64_t fixedPrice = 0;
    Array<Ref<AuctionRoleView>> seller;
    Array<Ref<AuctionRoleView>> bidder;
    int64_t lastTime = 0;
};

/// A page of the auction house.
struct AuctionHouseView final : Ice::IReadable {
    TARVEX_READABLE;

    int64_t coin = 0;
    Array<Ref<AuctionHouseItemView>> items;
    int32_t totalItemCount = 0;
};

/// How a bid or purchase went.
struct AuctionBuyResView final : Ice::IReadable {
    TARVEX_READABLE;

    int64_t coin = 0;
    int32_t flag = 0;
};

void DescribePvpRecords();

}  // namespace tarvex::protocol
