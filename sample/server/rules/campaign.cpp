/*
 * Decides which stages the player may fight, what a try costs and what a win yields. The static
 * side comes from StageRow, the player's side from the stars won and from today's counters.
 * PayChallenges runs the checks of CheckChallenges before it spends anything, and DetailOf gathers
 * the same figures for the client.
 */
#include "server/rules/campaign.h"

#include "core/text/strings.h"
#include "server/rules/bag.h"
#include "server/rules/growth.h"

namespace tarvex::server {

namespace {

constexpr int kBigStage = 2;

// An empty list counts as won, so a stage that no other stage leads to is not held back by this.
bool AreAllWon(const Game& game, const std::vector<Row>& stages) {
    return std::ranges::all_of(stages, [&](const Row& stage) { return StarsOf(game, stage.Int("ID")) > 0; });
}

void CheckOpen(const Game& game, const Row& stage) {
    if (game.player.level < stage.Int("KingLV"))
        Refuse(fmt::format("That chapter opens at level {}.", stage.Int("KingLV")));
    // Two conditions must hold: the stages whose NextID points here are won, and so is each stage
    // of the chapters listed in Through. With "1,2" there, both chapters must be finished.
    bool isOpen = AreAllWon(game, game.tables->All("select ID from Stage where NextID = ?", stage.Int("ID")));
    for (const std::string& chapter : Split(stage.Text("Through"), ',', EmptyPieces::Drop)) {
        isOpen = isOpen && AreAllWon(game, game.tables->All("select ID from Stage where ChapterID = ?", chapter));
    }
    if (!isOpen) Refuse("Win the stages before this one first.");
}

StageDay TodayAt(const Game& game, int stageId) {
    const auto& stages = game.player.today.stages;
    // A stage not yet touched today has no entry, and a default StageDay stands in for it without
    // adding one to the player.
    return stages.contains(stageId) ? stages.at(stageId) : StageDay();
}

int ChallengesLeft(const Game& game, int stageId) {
    return StageRow(game, stageId).Int("Challenges") - TodayAt(game, stageId).challengesUsed;
}

}  // namespace

const Row& StageRow(const Game& game, int stageId) {
    // These are inner joins, so a stage without a matching chapter or cost row is refused just
    // like an unknown id.
    return OrRefuse(game.tables->Find("select Stage.*, Diff, KingLV, Through, Challenges, Orders, HeroExp from Stage "
                                      "join Chapter on SceneID = ChapterID join StageCost using (Type) where ID = ?",
                                      stageId),
                    "There is no such stage.");
}

void CheckChallenges(const Game& game, int stageId, int count) {
    const Row& stage = StageRow(game, stageId);
    CheckOpen(game, stage);
    if (count < 1) Refuse("Choose at least one.");
    if (count > ChallengesLeft(game, stageId)) Refuse("You have too few tries left for this stage today.");
    // The price is for the whole batch: 3 tries at 6 orders each need 18.
    if (CountOf(game, kMilitaryOrder) < count * stage.Int("Orders")) Refuse("You have too few military orders.");
}

void PayChallenges(Game& game, int stageId, int count) {
    CheckChallenges(game, stageId, count);
    Pay(game, kMilitaryOrder, count * StageRow(game, stageId).Int("Orders"));
    // The index operator creates the day's entry at the first try. The checks have to come before
    // this, since they compare the count with the tries still left.
    game.player.today.stages[stageId].challengesUsed += count;
}

Loot StageLoot(const Game& game, int stageId, int wins) {
    const Row& stage = StageRow(game, stageId);
    Loot loot;
    // Amounts are multiplied by the wins, so 3 wins at 40 gold give one entry of 120. Experience
    // is left out once LordExpNeeded reports 0.
    if (LordExpNeeded(game) > 0) loot.push_back({kLordExp, wins * stage.Int("EXP")});
    loot.push_back({kGold, wins * stage.Int("Gold")});
    for (const Row& drop : game.tables->All("select * from StageLoot where StageID = ?", stageId)) {
        loot.push_back({drop.Text("ItemID"), wins * drop.Int("Num")});
    }
    return Existing(game, std::move(loot), fmt::format("The loot of stage {}", stageId));
}

int StarsOf(const Game& game, int stageId) {
    return game.player.stars.contains(stageId) ? game.player.stars.at(stageId) : 0;
}

bool IsOccupied(const Game& game, int stageId) {
    return StageRow(game, stageId).Int("Type") == kBigStage && StarsOf(game, stageId) == kMostStars;
}

// Stars of stages that are not big are skipped, even when their chapter matches.
int TotalStars(const Game& game, int chapterId) {
    int total = 0;
    for (const auto& [stageId, stars] : game.player.stars) {
        const Row& stage = StageRow(game, stageId);
        if (stage.Int("Type") == kBigStage && (chapterId == 0 || stage.Int("ChapterID") == chapterId)) total += stars;
    }
    return total;
}

wire::CopyDetail DetailOf(const Game& game, int stageId) {
    const Row& stage = StageRow(game, stageId);
    wire::SmallCopyView view{};
    // The client gets the tries that remain, not those used: 10 a day with 4 used shows 6.
    view.challengeTime = static_cast<short>(ChallengesLeft(game, stageId));
    view.maxTime = static_cast<short>(stage.Int("Challenges"));
    view.clearTokenCount = static_cast<int>(CountOf(game, kSweepOrder));
    view.hasAllStar = IsOccupied(game, stageId);
    if (view.hasAllStar) {
        // Only this player's stars are consulted, so the occupier shown is the player, at the
        // present level.
        view.firstAllStar = game.player.name;
        view.firstAllStarLvl = game.player.level;
    }
    view.resetCount = TodayAt(game, stageId).purchases;
    view.refreshTime = "00:00:00";
    view.needMilitaryOrder = stage.Int("Orders");
    return {stageId, StarsOf(game, stageId), view};
}

}  // namespace tarvex::server
