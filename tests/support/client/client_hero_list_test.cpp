/*
 * Opens the hero list, taps its cells and reads back which heroes it shows. Cells are found
 * through the scroll pane's nodes, put in reading order, so that positions and hero ids can be
 * matched.
 */
#include "support/client/client_hero_list_test.h"

#include "app/lua/tarvex_lua_engine.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/hero_tables.h"
#include "platform/lua/lua_state.h"

namespace tarvex::test {

void ClientHeroListTest::OpenHeroList() {
    Tap("menu_heroes");
    WaitForScreen("StateHeroView");
    Rest();
}

void ClientHeroListTest::TapAndRest(const std::string& name) {
    Tap(name);
    Rest();
}

void ClientHeroListTest::TapHero(int templateId) {
    TapAt(PixelOf(*CellOf(templateId)->Parts().Get(game::HeroBaseCell::kBody)));
    Rest();
}

std::vector<Ref<ui::DisplayNode>> ClientHeroListTest::NodesIn(const std::string& pane) {
    auto nodes = Require(As<ui::UIScrollPan>(Find(pane)).get()).GetmContainer()->GetChildren();
    // Sorts by Y first, then X: nodes at (90, 0), (0, 100) and (0, 0) come out as (0, 0), (90, 0),
    // (0, 100).
    std::ranges::sort(nodes, {}, [](const auto& node) { return std::pair(node->Y(), node->X()); });
    return nodes;
}

std::vector<int> ClientHeroListTest::ListedHeroes() {
    std::vector<int> ids;
    for (const auto& node : NodesIn("scl_wujiang"))
        ids.push_back(Cast<game::HeroBaseCell>(node)->Hero()->heroConfig->ID);
    return ids;
}

Ref<game::HeroBaseCell> ClientHeroListTest::CellOf(int templateId) {
    const std::vector<int> ids = ListedHeroes();
    // Both lists come from NodesIn with no frame between them, so an id's index is also its
    // cell's. An id that is not listed gives the list's size, and at() throws.
    return Cast<game::HeroBaseCell>(NodesIn("scl_wujiang").at(std::ranges::find(ids, templateId) - ids.begin()));
}

std::string ClientHeroListTest::Lua(const std::string& chunk) {
    return app::TarvexLuaEngine::Lua()->DoString(chunk).ToString();
}

}  // namespace tarvex::test
