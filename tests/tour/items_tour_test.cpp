// A visit to the bag and the smithy.

#include "support/client/items_test.h"

namespace tarvex::test {
namespace {

constexpr int kGuanYu = 1001;

using ItemsTour = ItemsTest;

TEST_F(ItemsTour, LooksThroughTheBagAndImprovesAPiece) {
    EnterGame();
    // Both pieces must be owned before the smithy is visited: the blade is improved there, and the
    // boots are sold.
    Grant("dragon_blade");
    Grant("tiger_boots");
    OpenBag();
    Shot("bag");
    TapText("Art of War");
    Shot("bag-item");
    Do("btn_chushou");
    Shot("bag-sell");
    // Two closes in a row: first the sale, which is not carried out, then the item beneath it.
    Do("btn_guanbi");
    Do("btn_guanbi");
    TapText("Supply Chest");
    Do("btn_shiyong");
    Shot("bag-chest");
    Do("btn_queding");
    Do("btn_fanhui");

    OpenSmithy();
    Shot("equipment");
    TapText("Green Dragon Blade");
    Do("btn_strengthen");
    Do("btn_zidongqianghua");
    Shot("equipment-strengthen");
    Do("btn_reforge");
    Do("btn_chongzhu");
    Shot("equipment-reforge");
    Do("btn_details");
    Shot("equipment-details");
    Do("btn_close");
    TapText("Tiger Boots");
    Do("btn_suit");
    Shot("equipment-suit");
    Do("btn_remove");
    Shot("equipment-sell");
    // This confirms the sale, unlike the one in the bag, so the boots must have left the list.
    Do("btn_queding");
    EXPECT_FALSE(Label("Tiger Boots"));
    Do("btn_fanhui");

    OpenHero(kGuanYu);
    Do(kWeaponSlot);
    Do("btn_change");
    Do("tbn_weizhuang");
    Shot("equipment-change");
    Do("btn_close");
    // The weapon slot is filled and leads through a change; this one goes straight to choosing a
    // piece.
    Do(kClothesSlot);
    Do("tbn_zhuang");
    Shot("equipment-choose");
}

}  // namespace
}  // namespace tarvex::test
