#pragma once

#include "server/rules/game.h"

// How far the player is in the campaign, and what its stages give.

namespace tarvex::server {

inline constexpr int kMostStars = 5;

/// With its chapter's `Diff`, `KingLV` and `Through`, and its own `Challenges` a day and `Orders` for each.
const Row& StageRow(const Game& game, int stageId);
/// Refuses a stage that is locked, or for which the player has too few challenges or military orders left.
void CheckChallenges(const Game& game, int stageId, int count);
/// Uses up challenges and military orders.
void PayChallenges(Game& game, int stageId, int count);
/// What so many wins of a stage give. A lord of the highest level gains no more experience.
Loot StageLoot(const Game& game, int stageId, int wins);

int StarsOf(const Game& game, int stageId);
/// Whoever has won all the stars of a big stage occupies it.
bool IsOccupied(const Game& game, int stageId);
/// Of the big stages of a chapter, or of all with 0.
int TotalStars(const Game& game, int chapterId = 0);
wire::CopyDetail DetailOf(const Game& game, int stageId);

}  // namespace tarvex::server
