#pragma once

#include <array>
#include <optional>
#include <string>

#include "game/data/tables/level_up_tables.h"

namespace tarvex::data {
class HeroData;
}

// What a hero's next advance, star and break take, and whether the player has it. These only choose marks and texts:
// the server decides.
namespace tarvex::game {

inline constexpr const char* kAdvanceItem = "med3";
inline constexpr int kMostStars = 5;

/// The numbers are those that scripts see.
enum class BreakStage : uint8_t { AdvancesLeft, BreakNext, Finished };

/// Of the first stack.
int HeldCount(const std::string& templateId);
int64_t HeldGold();

bool HasAdvancesLeft(const data::HeroData& hero);
// Each is empty where the tables have no such row.
Ref<data::LevelUpConfig> AdvanceGains(const data::HeroData& hero, int qualityLevel);
Ref<data::LevelUpConsumeConfig> NextAdvanceCost(const data::HeroData& hero);
Ref<data::StarUpConfig> NextStarCost(const data::HeroData& hero);
/// With its costs and the relation that it opens filled in.
Ref<data::BreakLevelUpConfig> NextBreak(const data::HeroData& hero);

/// The quality colour that the next advance leaves the hero with.
int ColourAfterAdvance(const data::HeroData& hero);
bool CanAdvance(const data::HeroData& hero);
bool CanStarUp(const data::HeroData& hero);
BreakStage BreakStageOf(const data::HeroData& hero);
/// What the player lacks for the next break, as a display text.
std::optional<std::string> BreakObstacle(const data::HeroData& hero);

/// Health, power and magic.
std::array<int, 3> MainProperties(const data::HeroData& hero);

}  // namespace tarvex::game
