#pragma once

#include "server/rules/hero_view.h"

// The player as the client sees them.

namespace tarvex::server {

wire::RoleView RoleViewOf(const Game& game);
wire::ItemView ViewOf(const Game& game, const Item& item);
/// For showing only: these items have no ids.
wire::ItemViewSeq ViewOf(const Game& game, const Loot& loot);

/// Of a row of `SoloSkill`.
wire::DuelSkillTemplateView DuelSkillOf(const Row& row);

/// The heads or the frames that the player has earned.
std::vector<std::string> EarnedHeads(const Game& game);
std::vector<std::string> EarnedFrames(const Game& game);
/// As a list in the scripts' syntax.
std::string ListLiteral(const std::vector<std::string>& names);

}  // namespace tarvex::server
