#pragma once

#include "game/features/heroes/list/hero_cells.h"
#include "support/client/client_campaign_test.h"

namespace tarvex::test {

/// The whole client, with the ways through the hero list. The sample player has the heroes 1001 to 1004 on the field,
/// 1005 idle, and the soul stones for 1006.
class ClientHeroListTest : public ClientCampaignTest {
protected:
    /// From the city, by its button.
    void OpenHeroList();
    /// Taps, and waits for all that follows.
    void TapAndRest(const std::string& name);
    void TapHero(int templateId);
    /// The template ids of the cells in view, in the grid's order.
    static std::vector<int> ListedHeroes();
    /// Throws unless it is in view.
    static Ref<game::HeroBaseCell> CellOf(int templateId);
    /// The nodes that a pane holds now, row by row.
    static std::vector<Ref<ui::DisplayNode>> NodesIn(const std::string& pane);
    /// Runs a chunk in the game's Lua state, and gives its result as a text.
    static std::string Lua(const std::string& chunk);
};

}  // namespace tarvex::test
