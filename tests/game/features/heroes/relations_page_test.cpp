/*
 * Checks the relation rules on hand-built views first, then the relations page of the running
 * client. The page tests open a hero's form, act by taps, keys or a direct session call, and
 * compare the cards with the role data. Use and GiveKeys rest before returning, so the checks
 * after them see the settled page.
 */
#include "game/data/items/equip_data.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/heroes/relations/relation_rules.h"
#include "game/session/services/hero_session.h"
#include "hero_pages_fixture.h"

namespace tarvex::game {
namespace {

using engine::Key;
using test::Texts;
using testing::HasSubstr;
using testing::Not;

class RelationsPage : public test::HeroPages {
protected:
    static constexpr int kGreenDragon = 201;

    // Guan Yu's cards, in the list's order.
    static ui::Controls Oath() { return Cell("scl_yuanfen", 0, 0); }
    // The card is looked up anew on each call, so a check after an upgrade or a reconnection reads
    // the controls present at that moment.
    static ui::Controls Blade() { return Cell("scl_yuanfen", 0, 1); }
    static ui::Controls Tigers() { return Cell("scl_yuanfen", 1, 0); }

    static Ref<data::YuanfenBuffConfig> Row(int id) {
        return data::GameConfigManager::Instance().yuanfenConfig->map_yuanfen.At(id);
    }
};

// At level 1 the active entry must carry the relation's own id and a number matching the partners:
// {201, 3} serves three partners, not one. Above that the active id follows the level: level 3
// needs 203, so 202 is not enough, and level 4 needs 204. The number is then ignored, as {203, 9}
// shows.
TEST_F(RelationsPage, ARelationIsActiveByItsTierOrByTheLevelReached) {
    using Pairs = std::vector<std::pair<int, int>>;
    const struct {
        Pairs bought, active;
        int partners, level;
        bool isActive;
    } kCases[] = {
        {{}, {}, 1, 1, false},
        {{}, {{201, 2}, {201, 3}}, 3, 1, true},
        {{}, {{201, 2}, {201, 3}}, 1, 1, false},
        {{{201, 2}}, {{203, 9}}, 1, 3, true},
        {{{201, 2}}, {{202, 1}}, 1, 3, false},
        {{{201, 1}, {201, 7}}, {{204, 1}}, 1, 4, true},
    };
    // Taken by reference, because the failure message gets the case's index by subtracting the
    // array's start from its address.
    for (const auto& each : kCases) {
        protocol::HeroView view;
        for (const auto& [id, n] : each.bought) view.levelupRelations.push_back(MakeRef<protocol::IntIntPair>(id, n));
        for (const auto& [id, n] : each.active) view.activeRelations.push_back(MakeRef<protocol::IntIntPair>(id, n));
        const RelationRules rules(view);
        EXPECT_EQ(rules.GetRelationLevel(201), each.level) << &each - kCases;
        EXPECT_EQ(rules.isActiveRelations(Row(201), each.partners), each.isActive) << &each - kCases;
    }

    data::HeroConfig hero;
    // The result is the id's position counted from 1, and the space after the comma does no harm.
    // 30 gives 0 although it is the beginning of 301, so whole ids are compared.
    hero.ExdRelation = "301, 302";
    EXPECT_EQ(needCLevel(302, hero), 2);
    EXPECT_EQ(needCLevel(30, hero), 0);
}

TEST_F(RelationsPage, AnEquipmentRelationIsActivatedAtTheLevelOfThePieceWorn) {
    const auto sabre = data::CurrentEquips().GetItemByTemplateId("steel_sabre").at(0);
    rpc::HeroSession::SetHeroEquip(Hero(kGuanYu)->heroView->id, sabre->equipView->id, [] {});
    Open(kGuanYu, HeroInfoUI::TAB_DESTINY_MAIN);
    EXPECT_TRUE(Oath().IsShown("img_jihuo"));
    EXPECT_THAT(Texts(Oath().Root()), HasSubstr("With Zhang Fei in the army"));
    EXPECT_THAT(Texts(Tigers().Root()), HasSubstr("Opens for True Guan Yu"));
    // Wearing the sabre does not activate the relation by itself; a level still has to be chosen.
    EXPECT_FALSE(Blade().IsShown("img_jihuo"));
    EXPECT_TRUE(Blade().IsShown("img_ts"));

    // Read after the sabre is on, so the later gain comes from the relation and not from the
    // piece.
    const int power = Power(kGuanYu);
    const int64_t gold = Gold();
    Use(Blade().Get("btn_shengji"));
    Shot("relation-levels");
    Use("btn_level2");
    EXPECT_FALSE(Find("btn_level1"));
    EXPECT_TRUE(Blade().IsShown("img_jihuo"));
    EXPECT_FALSE(Blade().IsShown("img_ts"));
    EXPECT_THAT(Texts(Blade().Root()), AllOf(HasSubstr("+20"), HasSubstr("Steel Sabre")));
    EXPECT_EQ(Gold(), gold - 1000);
    EXPECT_GT(Power(kGuanYu), power);
    EXPECT_EQ(ShownPower(), Power(kGuanYu));

    // Back down by keys, which the popup takes while it is open.
    GiveKeys({Key::Right, Key::Right, Key::Space, Key::Down, Key::Space});
    EXPECT_EQ(Power(kGuanYu), power);

    // A level that was reached without an answer shows after the reconnection, and the old choice is gone.
    Use(Blade().Get("btn_shengji"));
    // With the listeners gone, the page is not told of the change requested next. The check before
    // Reconnect proves that the card is still stale, so the one after it cannot pass by an
    // ordinary refresh.
    data::CurrentRole().OnCurrentHeroChange.Clear();
    rpc::HeroSession::activeHeroRelation(Hero(kGuanYu)->heroView->id, kGreenDragon, 2, [] {});
    Rest();
    EXPECT_FALSE(Blade().IsShown("img_jihuo"));
    Reconnect();
    EXPECT_FALSE(Find("btn_level2"));
    EXPECT_TRUE(Blade().IsShown("img_jihuo"));
}

TEST_F(RelationsPage, PagingShowsNothingOfTheHeroBeforeAndACardLeadsToTheFormation) {
    // Leaves Zhang Fei without relations, so any card found on his page must be left over from
    // Guan Yu.
    Hero(kZhangFei)->heroConfig->Relationship = Hero(kZhangFei)->heroConfig->ExdRelation = "";
    Open(kGuanYu, HeroInfoUI::TAB_DESTINY_MAIN);
    // Moves the focus onto Guan Yu's cards before paging, so the Space and Down sent later to the
    // empty page would expose a focus that was kept.
    GiveKeys({Key::Right, Key::Down});
    Use("btn_xiayige");
    SetHero(kGuanYu, 11);
    EXPECT_FALSE(Find("cav_jieyi1"));
    EXPECT_EQ(ShownPower(), Power(kZhangFei));
    GiveKeys({Key::Space, Key::Down});

    Use("btn_xiayige");
    // The first text proves that this hero's cards are drawn; the absence of the oath alone would
    // also hold on an empty page.
    EXPECT_THAT(Texts(), AllOf(HasSubstr("Duel at Changsha"), Not(HasSubstr("Peach Garden Oath"))));
    Use(Cell("scl_yuanfen", 0).Get("cav_jieyi1"));
    WaitForElement("lbl_zhujunts");
    // The key goes to the hero form through a weak reference, so that form must still be alive
    // while the formation is open.
    GiveKeys({Key::Escape});
    EXPECT_FALSE(Find("lbl_zhujunts"));
    EXPECT_THAT(Texts(), HasSubstr("Duel at Changsha"));
}

}  // namespace
}  // namespace tarvex::game
