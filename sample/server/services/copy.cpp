/*
 * Runs the campaign: battles, sweeps, extra tries, military orders and the chests of chapters. A
 * battle lives in game.fight across several calls: beginChallenge creates it with its army and
 * loot, calculateStar writes the stars into it, and endChallenge pays out by those stars, while
 * failChallenge abandons it. Stars recorded by a win then decide what may be swept and which
 * chests open. The methods of CopyI only hand requests to the free functions, through
 * world_.Change or world_.Current.
 */
#include <services.h>

#include "server/game/service.h"
#include "server/rules/bag.h"
#include "server/rules/campaign.h"
#include "server/rules/duels.h"
#include "server/rules/fights.h"
#include "server/rules/growth.h"
#include "server/rules/views.h"

namespace tarvex::server {
namespace {

constexpr int kLeviedChallenges = 2;
constexpr int kOrderPurchasesADay = 3;
/// The columns of a chapter that give the stars for each of its chests.
constexpr std::array kChestStars = {"AwardStarLV1", "AwardStarLV2", "AwardStar1"};

wire::BigCopyView Progress(const Game& game) {
    wire::BigCopyView progress{};
    // The order must match the Diff column: 0 is junior, 1 senior, 2 top. Any other value makes
    // at() throw. Only stages with an entry in the player's stars are listed.
    const std::array byDifficulty = {&progress.copyJunior, &progress.copySenior, &progress.copyTop};
    for (const auto& [stage, stars] : game.player.stars) {
        byDifficulty.at(static_cast<size_t>(StageRow(game, stage).Int("Diff")))->push_back(DetailOf(game, stage));
    }
    return progress;
}

/// What a lord who is behind the realm gains on top of so much experience.
int ExtraExp(const Game& game, int exp) {
    // Multiplying first keeps the percentage exact until the one rounding down: 150 experience at
    // 25 percent gives 3750 / 100 = 37. Dividing first would lose everything below a full hundred.
    return exp * CatchUpBonus(game).wealNum / 100;
}

// ---- A battle

/// A table says before which scene a champion calls for a duel. There is one for each hero of the army who can meet
/// him, and the scripts choose.
void ScheduleDuels(const Game& game, wire::CopyChallengeResultView& battle) {
    // Most callers need no special case for a stage without a duel: with no row, the battle's
    // lists are simply left as they are.
    const Row* call = game.tables->Find("select * from StageDuel where StageID = ?", game.fight->id);
    if (!call) return;
    for (const int hero : game.fight->heroes) {
        if (!game.HeroRow(hero).Int("IsSolo")) continue;
        const wire::DuelUnitView first = Challenger(game, game.player.heroes.at(hero));
        // The duel has not been fought yet, so its result is neither win nor loss. Only the two
        // opponents are filled in.
        const wire::DuelReportView duel{
            wire::DuelResult::DuelResultNoWinNoFail, {first}, {Champion(game, call->Int("ChampionID"))}, {}, {}};
        battle.duelCandidate.push_back(first);
        // Each hero who can duel gets a report of his own, all for the same scene. The candidates
        // are added in the same order as the reports.
        battle.reports.push_back({call->Int("StageNum"), 0, {duel}});
    }
}

wire::CopyChallengeResultView BeginStage(Game& game, const std::string& formationId, int stageId,
                                         const std::string& movieId) {
    // The tries are only checked here. EndStage takes them, and only after a win.
    CheckChallenges(game, stageId, 1);
    // The loot is settled now and kept in the fight, so what the client is shown comes from the
    // same fight that EndStage later hands to GrantPrizes. A fight that was still open is
    // replaced.
    const Fight& fight = game.fight.emplace(Fight{Fight::Kind::Campaign, stageId, StageLoot(game, stageId, 1),
                                                  game.Army(formationId), StageRow(game, stageId).Int("HeroExp")});
    wire::CopyChallengeResultView battle{HeroExpsOf(fight), ViewOf(game, fight.loot), {}, {}, {}, movieId, 0};
    ScheduleDuels(game, battle);
    return battle;
}

/// Each fallen hero costs a star. The client reports a loss as no hero left, which earns none.
int Rate(Game& game, int survivors) {
    // The fight is taken out as a campaign fight and put back at once, so that EndStage can still
    // end it and find the stars in it.
    Fight& fight = game.fight.emplace(game.EndFight(Fight::Kind::Campaign));
    const int fallen = static_cast<int>(fight.heroes.size()) - survivors;
    // With 5 heroes and 4 survivors one has fallen, which gives kMostStars - 1. The clamp leaves
    // at least one star while anyone stands, and no more than kMostStars if the client reports
    // more survivors than there were heroes.
    return fight.stars = survivors == 0 ? 0 : std::clamp(kMostStars - fallen, 1, kMostStars);
}

/// Only a win costs a challenge and military orders.
wire::EndChallengeResultView EndStage(Game& game) {
    const Fight fight = game.EndFight(Fight::Kind::Campaign);
    // Without stars the function ends before anything is paid, recorded or granted.
    if (fight.stars == 0) return {DetailOf(game, fight.id), 0, 0, false};

    // Read before the stars are written, because the last field of the result is true only if this
    // very win occupied the stage.
    const bool wasOccupied = IsOccupied(game, fight.id);
    const int extraExp = ExtraExp(game, StageRow(game, fight.id).Int("EXP"));
    PayChallenges(game, fight.id, 1);
    // The best result stays: a later win with fewer stars does not lower the record.
    game.player.stars[fight.id] = std::max(StarsOf(game, fight.id), fight.stars);
    AddLordExp(game, extraExp);
    GrantPrizes(game, fight);
    return {DetailOf(game, fight.id), extraExp, 0, !wasOccupied && IsOccupied(game, fight.id)};
}

/// Wins a stage again without a battle, from which the heroes learn nothing.
wire::ItemViewSeq Sweep(Game& game, int stageId, int count) {
    PayChallenges(game, stageId, count);
    // A sweep is open only to a stage that has been won with the full number of stars.
    if (StarsOf(game, stageId) < kMostStars) Refuse("Win all the stars of this stage first.");
    Pay(game, kSweepOrder, count);
    Loot loot = StageLoot(game, stageId, count);
    // The lord's experience lies in the loot as goods. The catch-up bonus is added to it before
    // the grant, so the view shows the same amount that is granted.
    for (Goods& goods : loot) {
        if (goods.templateId == kLordExp) goods.count += ExtraExp(game, goods.count);
    }
    Grant(game, loot);
    return ViewOf(game, loot);
}

// ---- More challenges and orders

int Levy(Game& game, int stageId) {
    if (!IsOccupied(game, stageId)) Refuse("You do not occupy this stage.");
    StageDay& today = game.player.today.stages[stageId];
    // The exchange tests and sets the mark in one step, which limits a stage to one levy a day.
    if (std::exchange(today.isLevied, true)) Refuse("You have levied here today.");
    // The count may fall below zero, which stands for tries beyond the usual number: after 1 used
    // try a levy leaves -1.
    today.challengesUsed -= kLeviedChallenges;
    return kLeviedChallenges;
}

void BuyChallenges(Game& game, int stageId) {
    // The row itself is not used. The lookup comes first because the next line would create an
    // entry for whatever number it is given.
    StageRow(game, stageId);
    StageDay& today = game.player.today.stages[stageId];
    // Zero means that no try is used, and less than zero that a levy has left some extra. In both
    // cases there is nothing to renew.
    if (today.challengesUsed <= 0) Refuse("You have all your tries still.");
    // The raised count is the number of this purchase, so the day's first one reads the row with
    // time 1. Both the table and the VIP level can end the series.
    const Row* offer = game.tables->Find("select * from PvEChallengeConfig where time = ?", ++today.purchases);
    if (!offer || today.purchases > game.VipRow().Int("StageNum")) Refuse("You cannot buy more today.");
    Pay(game, kIngots, offer->Int("Spendingot"));
    // One purchase gives back all the used tries, however many they were.
    today.challengesUsed = 0;
}

wire::BuyMilitaryOrderView OrdersOnOffer(const Game& game) {
    const int bought = game.player.today.orderPurchases;
    // The row is that of the next purchase: with 2 bought, it is the one where Times is 3.
    const Row& offer = game.tables->One("select * from VitBuyConfig where Times = ?", bought + 1);
    return {bought, kOrderPurchasesADay, offer.Int("Cost"), offer.Int("GetMednum")};
}

void BuyOrders(Game& game) {
    // The offer must be read before the count goes up, or the price would be that of the purchase
    // after this one. With 3 already bought the count becomes 4 and the purchase is refused.
    const wire::BuyMilitaryOrderView offer = OrdersOnOffer(game);
    if (++game.player.today.orderPurchases > offer.maxCount) Refuse("You cannot buy more today.");
    Pay(game, kIngots, offer.yuanbao);
    Grant(game, {{kMilitaryOrder, offer.militaryOrder}});
}

// ---- The chests of a chapter

const Row& ChapterRow(const Game& game, int chapterId) {
    return OrRefuse(game.tables->Find("select * from Chapter where SceneID = ?", chapterId),
                    "There is no such chapter.");
}

wire::ChapterRewardView Chests(const Game& game, int chapterId) {
    const Row& chapter = ChapterRow(game, chapterId);
    wire::ChapterRewardView view{TotalStars(game, chapterId), {}};
    int chest = 0;
    for (const char* column : kChestStars) {
        // Chests count from 1. The number is raised inside this lookup, so the line below already
        // uses it for the same chest.
        const bool isOpened = game.player.chapterChests.contains({chapterId, ++chest});
        view.rewardList.push_back({chest, !isOpened && view.totalStar >= chapter.Int(column), isOpened});
    }
    return view;
}

wire::ItemViewSeq OpenChest(Game& game, int chapterId, int chest) {
    // The rule for opening is taken from the view, so a chest opens exactly when the client is
    // shown that it can be received.
    const wire::ChapterRewardSeq chests = Chests(game, chapterId).rewardList;
    const auto state = std::ranges::find(chests, chest, &wire::ChapterReward::level);
    if (state == chests.end()) Refuse("There is no such chest.");
    if (!state->canReceive) Refuse(state->hasReceived ? "You have opened that chest." : "That chest takes more stars.");
    game.player.chapterChests.insert({chapterId, chest});
    // The chest's number also selects which ItemShow entry of the chapter holds its loot.
    const Loot loot = ParseLoot(game, ChapterRow(game, chapterId).Text("ItemShow", chest));
    Grant(game, loot);
    return ViewOf(game, loot);
}

class CopyI final : public Servant<wire::CopyBasics> {
public:
    using Servant::Servant;

    wire::BigCopyView getBigCopyView(Call) override { return Progress(world_.Current()); }

    wire::SmallCopyViewWithWarmup getSmallCopyViewWithWarmup(int stageId, Call) override {
        // A change, because the tries may just have been renewed.
        return {world_.Change(DetailOf, stageId).smallView, {}};
    }

    wire::CopyChallengeResultView beginChallenge(std::string formationId, int stageId, Call) override {
        return world_.Change(BeginStage, formationId, stageId, world_.NextMovieId());
    }

    // Only the number of survivors counts. The other values that the client sends are left unnamed
    // and ignored.
    int calculateStar(Ice::Byte survivors, Ice::Byte, float, float, Call) override {
        return world_.Change(Rate, survivors);
    }
    wire::EndChallengeResultView endChallenge(Call) override { return world_.Change(EndStage); }
    // Abandoning is a member of Game, so mem_fn wraps it into a function that takes the game
    // first, like the others given to Change.
    void failChallenge(Call) override { world_.Change(std::mem_fn(&Game::AbandonFight), Fight::Kind::Campaign); }
    wire::ItemViewSeq sweep(int stageId, int count, Call) override { return world_.Change(Sweep, stageId, count); }

    int levyCopy(int stageId, Call) override { return world_.Change(Levy, stageId); }
    void buyChallengeChance(int stageId, Call) override { world_.Change(BuyChallenges, stageId); }
    wire::BuyMilitaryOrderView getBuyMilitaryOrderView(Call) override { return world_.Change(OrdersOnOffer); }
    void buyMilitaryOrder(Call) override { world_.Change(BuyOrders); }

    wire::ChapterRewardView getChapterRewardView(int chapterId, Call) override {
        return Chests(world_.Current(), chapterId);
    }

    wire::ItemViewSeq receiveChapterReward(int chapterId, int chest, Call) override {
        return world_.Change(OpenChest, chapterId, chest);
    }
};

const Service<CopyI> kCopy("copy");

}  // namespace
}  // namespace tarvex::server
