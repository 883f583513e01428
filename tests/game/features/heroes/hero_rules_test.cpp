/*
 * Checks the rules that order heroes, assign them to tabs and move the focus through their grid.
 * The HeroRules tests fill one shared vector through Missing and Owned, then read ids back through
 * SortedBy or Of. An owned hero differs from a missing one by having a heroView. Of reports in the
 * vector's current order, so it must run before any sorting if ids are expected in creation order.
 */
#include "game/features/heroes/list/hero_rules.h"

#include <gmock/gmock.h>

#include "game/data/items/item_data.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "support/data/tables_test.h"

namespace tarvex::game {
namespace {

using data::HeroData;
using engine::Key;
using protocol::HeroState;
using testing::ElementsAre;

class HeroRules : public test::TablesTest {
protected:
    /// Recruiting it takes 10 soul stones.
    HeroData& Missing(int id, std::optional<int> souls = {}) {
        // The caller gets a reference to the hero object, not to its slot in the vector, so it
        // stays valid when later calls make the vector grow.
        const auto& hero = heroes.emplace_back(MakeRef<HeroData>());
        hero->heroConfig = MakeRef<data::HeroConfig>();
        hero->heroConfig->ID = id;
        hero->heroConfig->QColor = 1;
        if (souls) {
            hero->soul = MakeRef<data::PropsItemData>(nullptr, MakeRef<protocol::ItemView>());
            hero->soul->itemView->num = *souls;
        }
        return *hero;
    }
    HeroData& Owned(int id, HeroState state, uint8_t star = 1, int color = 1, int16_t level = 1) {
        HeroData& hero = Missing(id);
        hero.heroView = MakeRef<protocol::HeroView>();
        hero.heroView->state = state;
        hero.heroView->star = star;
        hero.heroView->qColor = color;
        hero.heroView->level = level;
        return hero;
    }
    // Heroes 4 and 6 sit on either side of the recruiting price, with 9 and 10 stones. Heroes 7
    // and 8 have five stars against one for 9 to 11, so a sort that put star before state would
    // show.
    void MakeOneOfEachKind() {
        data::GameConfigManager::Instance().heroConfig->LoadAllHeroConfig();
        Missing(1);
        Missing(2);
        Missing(3, 5);
        Missing(4, 9);
        Missing(5, 50);
        Missing(6, 10);
        Owned(7, HeroState::PartnerShip, 5);
        Owned(8, HeroState::Default, 5);
        Owned(9, HeroState::Attendant);
        Owned(10, HeroState::InTheSupport);
        Owned(11, HeroState::InTheFormation);
    }

    // Sorts the member itself, so a second call starts from the first one's result and ties keep
    // that order.
    std::vector<int> SortedBy(bool (*precedes)(const HeroData&, const HeroData&)) {
        std::ranges::stable_sort(heroes, [&](const auto& a, const auto& b) { return precedes(*a, *b); });
        std::vector<int> ids;
        for (const auto& hero : heroes) ids.push_back(hero->heroConfig->ID);
        return ids;
    }
    std::vector<int> Of(HeroListKind kind) const {
        std::vector<int> ids;
        for (const auto& hero : heroes) {
            if (IsOfKind(*hero, kind)) ids.push_back(hero->heroConfig->ID);
        }
        return ids;
    }

    std::vector<Ref<HeroData>> heroes;
};

TEST_F(HeroRules, TheListAndThePickerOrderTheGroupsDifferently) {
    MakeOneOfEachKind();
    EXPECT_THAT(SortedBy(&PrecedesInList), ElementsAre(11, 10, 9, 6, 5, 8, 7, 4, 3, 2, 1));
    EXPECT_THAT(SortedBy(&PrecedesInPicker), ElementsAre(5, 6, 11, 10, 8, 9, 7, 4, 3, 2, 1));
}

// Each hero added after the second wins on a weightier key despite a lower id: 3 by level, 2 by
// colour, 1 by star. Heroes 4 and 5 tie on all three, so the higher id goes first.
TEST_F(HeroRules, OwnedHeroesGoByStarColourLevelAndTemplate) {
    Owned(4, HeroState::Default, 1, 1, 1);
    Owned(5, HeroState::Default, 1, 1, 1);
    Owned(3, HeroState::Default, 1, 1, 9);
    Owned(2, HeroState::Default, 1, 2, 1);
    Owned(1, HeroState::Default, 2, 1, 1);
    EXPECT_THAT(SortedBy(&PrecedesInList), ElementsAre(1, 2, 3, 5, 4));
}

TEST_F(HeroRules, EachTabListsItsOwnHeroes) {
    MakeOneOfEachKind();
    EXPECT_THAT(Of(HeroListKind::OnField), ElementsAre(10, 11));
    EXPECT_THAT(Of(HeroListKind::Attendants), ElementsAre(9));
    EXPECT_THAT(Of(HeroListKind::Partners), ElementsAre(7));
    EXPECT_THAT(Of(HeroListKind::IdleOrRecruitable), ElementsAre(5, 6, 8));
    EXPECT_THAT(Of(HeroListKind::NotObtained), ElementsAre(1, 2, 3, 4));

    // The id doubles as the level: 29 falls one short of AwakenLv and 30 just reaches it. These
    // heroes are added after the tab checks because, like 8, they are in the Default state.
    for (const int level : {29, 30}) {
        HeroData& hero = Owned(level, HeroState::Default, 1, 1, static_cast<int16_t>(level));
        hero.heroView->awakenState = 1;
        hero.heroConfig->IsAwaken = 1;
        hero.heroConfig->AwakenLv = 30;
    }
    Owned(31, HeroState::Default).heroView->awakenState = 2;
    EXPECT_THAT(Of(HeroListKind::MayAwaken), ElementsAre(30));
    EXPECT_THAT(Of(HeroListKind::Awakened), ElementsAre(31));
}

// Five heroes in two columns make the rows 0 1, 2 3 and 4. Down from 3 would land on 5, which does
// not exist, so the focus stays; Left from 2 leaves the first column and gives -1, the tabs.
TEST(HeroGrid, TheFocusStaysAmongFiveHeroesOrGoesToTheTabs) {
    const struct {
        int from;
        Key key;
        int to;
    } steps[] = {{0, Key::Right, 1}, {1, Key::Right, 1}, {4, Key::Right, 4},  {2, Key::Down, 4},
                 {3, Key::Down, 3},  {1, Key::Up, 1},    {3, Key::Up, 1},     {3, Key::Left, 2},
                 {2, Key::Left, -1}, {3, Key::Home, 3},  {3, Key::Escape, -1}};
    for (const auto& [from, key, to] : steps) EXPECT_EQ(StepInHeroGrid(from, key, 5), to) << from << " " << int(key);
}

}  // namespace
}  // namespace tarvex::game
