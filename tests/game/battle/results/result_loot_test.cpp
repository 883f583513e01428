/*
 * Checks how ResultLoot turns item records into icons and into sums of experience and gold. Icons
 * writes the list as one string of templateId*num entries, so a single comparison covers order,
 * amounts and merging. The sorting methods reorder that same list in place, so their effects build
 * on each other.
 */
#include "game/battle/results/result_loot.h"

#include <fmt/format.h>

#include "loot.h"
#include "support/data/tables_test.h"

namespace tarvex::test {
namespace {

using battle::ResultLoot;
using enum ResultLoot::Repeats;

std::string Icons(const ResultLoot& loot) {
    std::string text;
    for (const auto& item : loot.list_items) text += fmt::format("{}*{} ", item->templateId, item->num);
    return text;
}

using ResultLoots = TablesTest;

TEST_F(ResultLoots, EachEntryGetsItsIcons) {
    const struct {
        ResultLoot::Items items;
        ResultLoot::Repeats repeats;
        const char* icons;
    } cases[] = {
        {{Drop("iron", 3), Piece("iron_sword", 2)}, Apart, "iron*3 iron_sword*1 iron_sword*1 "},
        {{Drop("iron", 3), Drop("unheard_of", 1), Drop("iron", 2)}, Apart, "iron*3 iron*2 "},
        {{Drop("iron", 3), Drop("med2", 1), Drop("iron", 2)}, Merged, "iron*5 med2*1 "},
        {{Piece("iron_sword", 2), Piece("iron_sword", 1)}, Merged, "iron_sword*2 iron_sword*1 "},
        {{Drop("iron", 1), nullptr, Drop("med2", 1)}, Apart, "iron*1 "},
        {{Drop("", 1), Drop("med2", 1)}, Apart, ""},
    };
    // An unknown templateId is skipped and the list goes on, whereas a null record ends it. Two
    // swords give two icons of 1 even when Merged; a further record of 1 then joins the first
    // icon, hence 2 and 1.
    for (const auto& [items, repeats, icons] : cases) EXPECT_EQ(Icons({items, repeats}), icons);
}

TEST_F(ResultLoots, GainsAreNoIconsAndTheServersRecordsStayAsTheyAre) {
    const ResultLoot::Items items = {Drop("exp", 12), Piece("iron_sword", 2), Drop("gold", 800), Drop("gold", 50)};
    const ResultLoot loot(items, Merged);
    EXPECT_EQ(loot.exp, 12);
    EXPECT_EQ(loot.gold, 850) << "the stage's own, and what an enemy dropped";
    EXPECT_EQ(loot.list_items.size(), 2u);
    // Splitting the swords into icons of 1 must happen on copies, or the record passed in would
    // lose its 2.
    EXPECT_EQ(items[1]->num, 2);
}

TEST_F(ResultLoots, TheTutorialsDropsComeFirst) {
    constexpr auto kBuff = protocol::ItemType::FormationBuffItemType;
    ResultLoot loot(
        {Piece("iron_sword", 1), Drop("wedge", 1, kBuff), Piece("tiger_helm", 1), Drop("crane_wing", 1, kBuff)}, Apart);
    loot.sortFormationBuffItems();
    EXPECT_EQ(Icons(loot), "crane_wing*1 wedge*1 iron_sword*1 tiger_helm*1 ");
    // The second sort puts tiger_helm before what the first brought forward, so the order of the
    // two calls decides which drop leads; iron_sword stays behind.
    loot.sortEquipItems();
    EXPECT_EQ(Icons(loot), "tiger_helm*1 crane_wing*1 wedge*1 iron_sword*1 ");
}

}  // namespace
}  // namespace tarvex::test
