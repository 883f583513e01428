// The hero list and what opens from it. scripts/tour runs this and keeps the pictures.

#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/features/heroes/heroes.h"
#include "support/client/client_hero_list_test.h"

namespace tarvex::test {
namespace {

using HeroListTour = ClientHeroListTest;

TEST_F(HeroListTour, ShowsTheSectionsARecruitAndThePills) {
    EnterGame();
    OpenHeroList();
    Photograph("heroes");
    TapAndRest("tbn_weiyong");
    Photograph("heroes-idle");
    TapHero(1006);
    TapAndRest("btn_queding");
    Photograph("heroes-recruit");
    // The same button name serves twice: the first tap leads to the recruit's picture, this one
    // closes it.
    TapAndRest("btn_queding");

    TapAndRest("tbn_weide");
    // Takes whichever hero the section lists first, so the test doesn't depend on its order; the
    // section must not be empty.
    TapHero(ListedHeroes().front());
    Photograph("heroes-ways");
    TapAndRest("btn_fanhui");
    TapAndRest("tbn_wjtj");
    Photograph("heroes-atlas");
    TapAndRest("tbn_tjwj");
    Photograph("heroes-line-ups");

    game::OpenPillPicker(data::CurrentItems().GetItemByTemplateId("exp1"));
    Photograph("heroes-pills");
    // Checks the picker's rows by number, since a picture alone fails no test.
    EXPECT_EQ(NodesIn("scl_wujiang").size(), 6u);
}

}  // namespace
}  // namespace tarvex::test
