/*
 * Checks the bag and the equipment store: how a login sorts items into them, how pushes and drops
 * change them, and how the text of a piece is read. A push carries the new total of an entry and
 * raises events, while a drop adds to what is held and stays silent. Both stores are tied to the
 * heroes, who hold references to their soul stones and worn pieces, so several cases change one
 * side and look at the other. Cases that need other table rows write them by SQL before the login.
 */
#include "core/text/format.h"
#include "game/data/formation/formation_data.h"
#include "game/data/player/preview_hero.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/props_tables.h"
#include "player_fixture.h"
#include "support/throws.h"

namespace tarvex::data {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using enum protocol::EquipType;

class InventoryTest : public test::PlayerDataTest {
protected:
    static ItemData& Bag() { return *Player().itemData; }
    static EquipData& Armoury() { return *Player().equipData; }

    // Reads a text without any store, so that a fault in it reaches the caller as an exception and
    // not as a line in the log.
    static Ref<EquipView> ViewOf(const std::string& text) {
        const auto item = Stack("e", "iron_sword", 1);
        item->extendsProperty = text;
        return MakeRef<EquipView>(item);
    }
};

TEST_F(InventoryTest, LoadsEachKindIntoItsStore) {
    role->heroList = {HeroView(1001)};
    role->items = {Stack("a", "exp1", 2),
                   Stack("b", "exp1", 3),
                   Stack("c", "nothing", 1),
                   Stack("d", "s1001", 4),
                   Buff("f", "wedge", 1),
                   Piece("e", "iron_sword", EquipTypeWeapon, 3),
                   Piece("g", "nothing", EquipTypeHead)};
    LogIn();
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("Can't load props: nothing")));
    log.Clear();
    EXPECT_EQ(std::tuple(Bag().items.size(), Armoury().items.size()), std::tuple(3u, 1u));
    // By template both stacks count, 2 + 3 = 5, but by property value the answer is that of the
    // first stack alone.
    EXPECT_EQ(std::tuple(Bag().GetItemNum("exp1"), Bag().GetItemNumByPropValue("300")), std::tuple(5, 2));
    // Pieces are counted by entry: the one sword was sent with a number of 3 and still counts as
    // 1.
    EXPECT_EQ(Armoury().GetItemNum("iron_sword"), 1);
}

TEST_F(InventoryTest, APieceWhoseTextCannotBeReadIsLeftOut) {
    role->heroList = {HeroView(1001, {"broken", "sword"})};
    role->items = {Piece("broken", "tiger_helm", EquipTypeHead), Piece("sword", "iron_sword", EquipTypeWeapon)};
    // The power is not a whole number, and both property lists are missing.
    role->items[0]->extendsProperty = "{type=0,level=1,star=1,starExp=0,battlePower=1.5}";
    LogIn();
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("Equipment broken")));
    log.Clear();
    // The hero names both pieces, but slot 4 must hold the very object in the store, and the piece
    // that failed must not be there.
    EXPECT_THAT(Armoury().items, ElementsAre(Hero(1001).equips[4]));
}

TEST_F(InventoryTest, AHeroHasTheSoulStonesThatTheBagHoldsNow) {
    role->heroList = {HeroView(1001), HeroView(1002)};
    role->items = {Stack("a", "s1001", 4)};
    LogIn();
    // The last two columns are what heroes 1001 and 1002 hold after the push. While "a" exists,
    // the second stack "c" does not replace it, so the hero stays at 9. Once "a" is used up the
    // hero gets the 60 of "c", then nothing, then the 70 of "d".
    const struct {
        const char *id, *templateId;
        int num, held, heldByOther;
    } pushes[] = {
        {"a", "s1001", 9, 9, 0},  {"b", "s1002", 3, 9, 3}, {"c", "s1001", 60, 9, 3},
        {"a", "s1001", 0, 60, 3}, {"c", "s1001", 0, 0, 3}, {"d", "s1001", 70, 70, 3},
    };
    const auto held = [](int hero) { return Hero(hero).soul ? Hero(hero).soul->itemView->num : 0; };
    // Runs inside ItemChange, so the map of soul stones must be up to date before the gain is
    // announced, not just when the call returns.
    Bag().eventGotItem.Add([&](const auto& item, int) {
        const auto soul = Bag().souls.Get(item->templateId == "s1001" ? 1001 : 1002);
        EXPECT_EQ(soul ? soul->itemView->num : 0, item->num) << "Whoever hears of a gain finds it";
    });
    for (const auto& push : pushes) {
        Bag().ItemChange(Stack(push.id, push.templateId, push.num));
        EXPECT_EQ(std::tuple(held(1001), held(1002)), std::tuple(push.held, push.heldByOther)) << push.id << push.num;
        EXPECT_EQ(Bag().souls.Get(1001), Hero(1001).soul);
    }
    EXPECT_TRUE(Hero(1001).isEnoughSoul());
    EXPECT_EQ(MakePreviewHero(Hero(1001).heroConfig, 1)->soul, Hero(1001).soul);

    // As after a reconnection.
    role->items = {};
    // Loads into the bag that is already in use, not into a new one. Heroes must let go of the
    // soul stones from before, or the 70 would still count as enough.
    Bag().LoadConfig();
    EXPECT_FALSE(Hero(1001).isEnoughSoul());
}

TEST_F(InventoryTest, ItemPushesAnnounceGainsBeforeTheyCount) {
    LogIn();
    // Notes the gain together with the count at that moment. For a known entry the count is still
    // the old one: going from 3 to 5 gives "2 at 3". A new entry is already in the bag, hence "3
    // at 3".
    Bag().eventGotItem.Add(
        [&](auto, int gain) { heard.push_back(FormatText("{0} at {1}", gain, Bag().GetItemNum("med1"))); });
    Listen(Bag().LuaOnItemChangeChange, "changed");
    const std::pair<int, const char*> pushes[] = {{3, "3 at 3|changed PropsItemData"},
                                                  {5, "2 at 3|changed PropsItemData"},
                                                  {4, "changed PropsItemData"},
                                                  {0, "changed PropsItemData"},
                                                  {0, "changed nil"}};
    // A fall in number announces no gain. The push to 0 still hands over the entry it removes, and
    // the next one finds none and hands over nil.
    for (const auto& [num, expected] : pushes) {
        Bag().ItemChange(Stack("a", "med1", num));
        EXPECT_EQ(Heard(), expected);
        EXPECT_EQ(Bag().GetItemNum("med1"), num);
    }
    EXPECT_TRUE(Bag().items.empty());
}

TEST_F(InventoryTest, DropsJoinTheStoreOfTheirKindUnannounced) {
    role->items = {Stack("a", "med1", 1)};
    LogIn();
    Listen(Bag().LuaOnItemChangeChange, "item");
    Listen(Armoury().LuaOnEquipChange, "piece");
    DropUtils::ParseDropItems({Stack("x", "nothing", 1), Piece("e", "iron_sword", EquipTypeWeapon),
                               Buff("b", "wedge", 2), Stack("a", "med1", 4)});
    EXPECT_EQ(Armoury().GetItemNum("iron_sword"), 1);
    EXPECT_EQ(Player().formationData->GetFormationBuffsByTemplateID("wedge").size(), 1u);
    // The drop of 4 is added to the 1 in the bag, where a push of 4 would have set the number to
    // 4.
    EXPECT_EQ(std::tuple(Bag().items.size(), Bag().GetItemNum("med1")), std::tuple(2u, 5));
    EXPECT_EQ(Heard(), "");
}

TEST_F(InventoryTest, LockedChestsNeedTheirKeyAndOthersALevel) {
    // The copper chest has a use level of 99, far above the role's 10, to show that the key alone
    // decides for it. "big" has no key and needs level 11.
    Sql("INSERT INTO item (ItemID, ItemTypeID, UseLevel) VALUES ('ch_copper', 5, 99), ('key_copper', 5, 0), ('big', 6, "
        "11)");
    role->items = {Stack("a", "ch_copper", 1), Stack("b", "big", 1), Stack("c", "med1", 1)};
    LogIn();
    EXPECT_FALSE(Bag().HasCanOpenChest());
    Bag().ItemChange(Stack("k", "key_copper", 1));
    EXPECT_TRUE(Bag().HasCanOpenChest());
    // The key shares the chest's ItemTypeID but cannot be opened itself.
    for (const char* id : {"b", "c", "k"}) EXPECT_FALSE(Bag().HasCanOpenChest(Bag().GetItemById(id))) << id;
    // The level is read at each question, so no new login is needed.
    role->level = 11;
    EXPECT_TRUE(Bag().HasCanOpenChest(Bag().GetItemById("b")));
}

TEST_F(InventoryTest, WhatCanBeComposedComesFirst) {
    Sql("INSERT INTO item (ItemID, ItemTypeID, PropValue) VALUES ('hilt', 1, 'iron_sword'), "
        "('dragon_blade-2', 1, 'dragon_blade')");
    role->items = {Stack("a", "hilt", 2), Stack("b", "dragon_blade-1", 5), Stack("c", "dragon_blade-2", 3)};
    LogIn();
    // Asks for 3 of each of 2 fragments, and the bag has 5 and 3. Asking for 5 fails on the second
    // fragment, and a third fragment is not in the bag at all.
    EXPECT_TRUE(Bag().IsComposable("dragon_blade", 3, 2));
    EXPECT_FALSE(Bag().IsComposable("dragon_blade", 5, 2));
    EXPECT_FALSE(Bag().IsComposable("dragon_blade", 1, 3));

    const auto rows = Armoury().GetEquipsInFragment();
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0]->ID, "dragon_blade");
    // The rows are the table's own records, so this change reaches the next call. Two hilts are
    // held, so with a need of 2 the sword can be composed and moves to the front.
    rows[1]->pieceCtNo = "2";
    EXPECT_THAT(Armoury().GetEquipsInFragment(), ElementsAre(rows[1], rows[0]));
}

TEST_F(InventoryTest, ReadsAPiecesText) {
    // Quoted numbers are accepted, and a property may lack its value, which then counts as 0.
    // Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4, while grow keeps its
    // fraction.
    const EquipsItemData piece(nullptr, ViewOf(R"({type=1, level=12, star='2', starExp=30, battlePower=512,
        growableProperties={{code='power', value=2.5, grow=2.5}, {grow='1'}}, properties={{code='hp', value=3.5}},
        gems={{intValue=2, strValue='ruby1'}}})"));
    const EquipView& view = *piece.equipView;
    EXPECT_EQ(std::tuple(view.level, view.star, view.battlePower, piece.positionInt()), std::tuple(12, 2, 512, 4));
    const auto main = piece.MainProperty();
    EXPECT_EQ(std::tuple(main.at(0)->value, main.at(0)->grow, main.at(1)->value), std::tuple(2, 2.5f, 0));
    EXPECT_EQ(piece.SecondProperty().at(0)->value, 4);
    EXPECT_EQ(view.gems->at(0)->strValue, "ruby1");

    const auto copy = piece.equipViewCopy();
    // The property records must be copied too, not just the list, or this would change the
    // original. Gems are not carried over.
    copy->growableProperties[0]->value = 99;
    EXPECT_EQ(main[0]->value, 2);
    EXPECT_FALSE(copy->gems);
}

TEST_F(InventoryTest, AMalformedPieceNamesItsFault) {
    const std::string numbers = "type=1, level=1, starExp=0, battlePower=0, ";
    // The first text has neither list and yet must name star, so the numbers are read before the
    // lists. The value 256 is one more than a byte can hold.
    const std::pair<std::string, const char*> cases[] = {
        {"{" + numbers + "star=256}", "star"},
        {"{" + numbers + "star=1, properties={}}", "growableProperties"},
        {"{" + numbers + "star=1, growableProperties={{value=1}}}", "grow"},
        {"{" + numbers + "star=1, growableProperties={}, properties={7}}", "properties"},
        {"{" + numbers + "star=1, growableProperties={}, properties={}, gems={{}}}", "intValue"},
        {"os.exit()", "os.exit()"}};
    for (const auto& c : cases) EXPECT_THAT(test::ErrorOf([&] { ViewOf(c.first); }), HasSubstr(c.second));
}

TEST_F(InventoryTest, EquipmentPushesKeepTheEntry) {
    LogIn();
    Listen(Armoury().LuaOnEquipGot, "got");
    Listen(Armoury().LuaOnEquipChange, "changed");
    // The first gain hands over the view and the later one the stored entry, with a gain of 5 - 2
    // = 3.
    const std::pair<int, const char*> pushes[] = {{2, "got EquipView 2|changed EquipsItemData"},
                                                  {5, "got EquipsItemData 3|changed EquipsItemData"},
                                                  {1, "changed EquipsItemData"},
                                                  {0, "changed EquipsItemData"},
                                                  {0, "changed nil"}};
    for (const auto& [num, expected] : pushes) {
        Armoury().EquipChange(MakeRef<EquipView>(Piece("e", "unknown", EquipTypeShoe, num)));
        EXPECT_EQ(Heard(), expected);
        EXPECT_EQ(Armoury().items.size(), num > 0 ? 1u : 0u);
        // No table has this template, so the count by template stays 0 although the entry is kept
        // in the store.
        EXPECT_EQ(Armoury().GetItemNum("unknown"), 0);
    }
}

TEST_F(InventoryTest, PointsOutABetterFatePieceOnlyWhileItIsFree) {
    // The row names itself as the next one, so following the links needs a limit. The list below
    // ends after the name has come up three times.
    Sql("UPDATE yuanfen SET Class1 = 'dragon_blade', Next = 202 WHERE ID = 202");
    role->heroList = {HeroView(1001, {"worn"}), HeroView(1002, {"better"})};
    role->items = {Piece("worn", "iron_sword", EquipTypeWeapon), Piece("equal", "iron_sword", EquipTypeWeapon),
                   Piece("foreign", "feather_fan", EquipTypeWeapon), Piece("better", "dragon_blade", EquipTypeWeapon)};
    LogIn();
    const auto guanYu = Role().GetHeroByTemplateId(1001);
    EXPECT_THAT(guanYu->GetRelationEquip(), ElementsAre("iron_sword", "dragon_blade", "dragon_blade", "dragon_blade"));
    EXPECT_EQ(guanYu->GetRelationHeros().size(), 2u);
    // "equal" is free but no better than the sword worn, "foreign" is not among the hero's fate
    // pieces, and "better" is on hero 1002.
    EXPECT_THAT(Armoury().HasHighRelationEquip(guanYu), testing::Each(false));
    // Pushing the hero without equipment frees "better", and the weapon slot, index 4, is then
    // marked.
    Role().heroChange(HeroView(1002));
    EXPECT_THAT(Armoury().HasHighRelationEquip(guanYu), ElementsAre(false, false, false, false, true, false));
}

TEST_F(InventoryTest, ScriptsPreviewAPieceAndHearOfChanges) {
    StartLua();
    LogIn();
    // Lists from the stores count from 0 in scripts, but GetMainProperties returns a script table
    // that counts from 1. The preview has just a table record and no view, and its slot and main
    // properties must still be found.
    EXPECT_EQ(Lua(R"(
        local player, seen = GameDataManager.Instance, nil
        player.itemData.itemChanged = function(entry) seen = entry.propsConfig.ItemID end
        local item = com.Tarvex.Protocol.ItemView()
        item.id, item.templateId, item.num = 'a', 'dragon_blade-1', 1
        player.itemData:ItemChange(item)
        local preview = EquipsItemData()
        preview.equipsConfig = player.equipData:GetEquipsInFragment()[0]
        local slot, main = preview.positionInt, player.equipData:GetMainProperties(preview)
        return table.concat({seen, slot, #main, main[1].code, main[1].value, tostring(player.itemData:HasCanOpenChest())}, ' '))")
                  .Text(),
              "dragon_blade-1 4 2 crit 100 false");
}

}  // namespace
}  // namespace tarvex::data
