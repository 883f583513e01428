/*
 * Exercises equipment in the smithy, on the hero page and in the popups that describe a piece.
 * Taps and keys go through the real screens, and results are read from labels, pixels and the
 * client's role and equipment data. The same piece is reachable from several places, so the tests
 * check that wearing, composing or reforging it keeps them in agreement. A long case replaces the
 * Lua card to see whether the screens still know which card is open. Edited table rows or levels
 * are put back where later steps depend on them.
 */
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/role_tables.h"
#include "game/features/items/common.h"
#include "game/features/items/equipment/name_order.h"
#include "game/features/items/items.h"
#include "game/session/game_session.h"
#include "game/toolkit/forms/form_manager.h"
#include "platform/engine/render/picture.h"
#include "platform/engine/render/screen.h"
#include "support/client/items_test.h"

namespace tarvex::game {
namespace {

using data::CurrentRole;
using namespace std::string_literals;

constexpr int kGuanYu = 1001, kZhangFei = 1002;

class Equipment : public test::ItemsTest {
protected:
    static Piece Owned(const std::string& templateId) {
        return data::CurrentEquips().GetItemByTemplateId(templateId).at(0);
    }
    static int64_t Gold() { return CurrentRole().roleView->jinbi; }
    static int PowerOf(int hero) { return CurrentRole().GetHeroByTemplateId(hero)->heroView->compositeCombat; }
    /// Whether the label shows that colour.
    bool IsColored(const Ref<ui::UICompment>& label, uint32_t rgba) {
        // Draws one frame and looks at the label's width and 20 rows around its centre. The match
        // is exact, so blended edges of letters do not count, but a single solid pixel is enough.
        // Drawing is switched on just for the capture.
        constexpr int kHalfLine = 10;
        SetDrawing(true);
        RunFrames();
        const engine::Picture screen = engine::Screen::Capture();
        SetDrawing(false);
        const engine::Vec2 centre = PixelOf(*label);
        const int reach = ToInt(label->Width() / 2);
        for (int dx = -reach; dx < reach; ++dx) {
            for (int dy = -kHalfLine; dy < kHalfLine; ++dy) {
                if (screen.At(ToInt(centre.x) + dx, ToInt(centre.y) + dy) == rgba) return true;
            }
        }
        return false;
    }
    static constexpr uint32_t kRed = 0xD34141FF, kGreen = 0x24921AFF;
};

TEST(NameOrder, IgnoresCaseAndOrdersChineseByItsSound) {
    // A plain comparison of bytes would put the capital B before the small a, and 丈 before 青,
    // whose sounds are zhang and qing. Equal names must give false, as sorting requires.
    EXPECT_TRUE(IsNameBefore("axe", "Blade"));
    EXPECT_TRUE(IsNameBefore("青龙", "丈八"));
    EXPECT_FALSE(IsNameBefore("axe", "axe"));
}

TEST_F(Equipment, IsStrengthenedAndReforgedInTheSmithy) {
    EnterGame();
    // A piece without a table row and with an empty view joins the list. The smithy has to open
    // and sort the others all the same.
    data::CurrentEquips().items.push_back(MakeRef<data::EquipsItemData>(nullptr, MakeRef<data::EquipView>()));
    OpenSmithy();
    EXPECT_FALSE(Label("Iron Sword")) << "It is worn";
    EXPECT_LT(PixelOf(*Label("Feather Fan")).x, PixelOf(*Label("Steel Sabre")).x);
    TapText("Steel Sabre");
    const Piece sabre = Owned("steel_sabre");

    Do("btn_strengthen");
    const int64_t gold = Gold();
    EXPECT_EQ(TextOf("lbl_xuyao02"), "60");
    // Counts how often Lua listeners hear of a change. One strengthening must notify them once.
    Lua("Changes = 0; Player.equipData.LuaOnEquipChange:Add(function() Changes = Changes + 1 end)");
    Do("btn_qianghua");
    EXPECT_EQ(Lua("return Changes").ToString(), "1");
    EXPECT_EQ(Gold(), gold - 60);
    EXPECT_EQ(TextOf("lbl_level") + " " + TextOf("lbl_xuyao02"), "2 90");
    const int cap = CurrentRole().GetRoleLevelUpConfig(CurrentRole().roleView->level)->StrengMax;
    // The price beyond the cap is removed, so at the cap there is no next cost to show and the
    // label must be empty. The further tap is answered by the client's own message instead of the
    // server's.
    EquipTables().strengthenMoneyMap.Remove(cap + 1);
    Do("btn_zidongqianghua");
    EXPECT_EQ(sabre->equipView->level, cap);
    EXPECT_EQ(TextOf("lbl_xuyao02"), "");
    Tap("btn_zidongqianghua");
    EXPECT_TRUE(Label("It can go no higher at your own level.")) << "The server has other words";

    // Raises the level in the client's data alone. Going to the other tab and back redraws the
    // page at 120, where there is no next value or cost. The real level is restored before the
    // reforging.
    const auto level = std::exchange(sabre->equipView->level, 120);
    Do("btn_reforge");
    Do("btn_strengthen");
    EXPECT_FALSE(Find("img_jiantou_wuli")) << "Nothing lies above the highest level";
    EXPECT_EQ(TextOf("lbl_xuyao02"), "");
    sabre->equipView->level = level;

    Grant("ref", -8);
    Do("btn_reforge");
    EXPECT_TRUE(IsColored(Find("lbl_xuyao02"), kRed));
    Grant("ref", 3);
    EXPECT_FALSE(IsColored(Find("lbl_xuyao02"), kRed));
    EXPECT_FALSE(Find("img_jiantou01"));
    // The new value is random, so it may rise, fall or stay the same. The label beside it holds
    // the size of the change and is absent when that is 0.
    const int before = sabre->MainProperty()[0]->value;
    Do("btn_chongzhu");
    const int after = sabre->MainProperty()[0]->value;
    EXPECT_EQ(TextOf("lbl_yongyou02") + " " + TextOf("lbl_zhi0101"), "0 " + std::to_string(after));
    EXPECT_TRUE(Find("img_jiantou01"));
    EXPECT_EQ(Find("lbl_zhi0102") ? std::stoi(TextOf("lbl_zhi0102")) : 0, std::abs(after - before));

    for (const char* left : {"btn_reforge", "scl_zhuangbei", "menu_bag"}) {
        PressKey(engine::Key::Escape);
        Rest();
        EXPECT_TRUE(Find(left)) << left;
    }
}

TEST_F(Equipment, KnowsWhichCardIsOpenHoweverItsScriptIsWritten) {
    EnterGame();
    // This card counts itself in Cards and obeys three globals: Flag decides when uiOpen changes,
    // End how the card disappears, and Report when it tells its host. So uiOpen alone proves
    // nothing, and the report may come early, late, twice or not at all. The module must be
    // replaced before the smithy opens its first card.
    Lua(R"(Cards = 0
        local Card = {}
        Card.__index = Card
        function Card.new(_, _, _, slot, host)
            Last = setmetatable({host = host, slot = slot}, Card)
            return Last
        end
        function Card:Show()
            Cards = Cards + 1
            if Flag == 'early' then self.uiOpen = true end
            if Flag == 'late' then self.uiOpen = false end
            self.root = TarvexUIEditor.Instance:CreateFromFile('/ui_edit/xml/tarvex/common/ui_common_tubiao5858.gui.xml')
            return self.root
        end
        function Card:smooth()
            if Flag == 'late' then Timers.After(0.1, function() self.uiOpen = not self.isClosing end) end
        end
        function Card:tell(when)
            if Report == when or Report == 'twice' then self.host:equip_closeHandler(self.slot) end
        end
        function Card:leave()
            Cards = Cards - 1
            if End == 'hides' then self.root.Visible = false else self.root:RemoveFromParent(true) end
            self:tell('late')
        end
        function Card:close()
            if self.isClosing then return end
            self.isClosing = true
            if Flag ~= 'never' then self.uiOpen = false end
            self:tell('early')
            if End == 'slides' then Timers.After(Seconds or 0.3, function() self:leave() end) else self:leave() end
        end
        function Card:OnKeyUp(key)
            if Flag == 'after a key' then self.uiOpen = true end
            if key == 27 then self:close() end
        end
        package.loaded['script.State.StateEquip.EquipInfoUI'] = Card)");
    const auto tap = [this](const Ref<ui::UICompment>& node) {
        TapAt(PixelOf(*node));
        Settle();
    };
    const auto tryCards = [&](const std::function<void()>& openOne, const std::function<void()>& openOther,
                              const std::function<void()>& expectLight) {
        // Exactly one card may be left, and it must receive the keys. Space comes first because
        // one variant sets uiOpen only when a key arrives; Escape then closes the card.
        const auto expectOneThatTakesTheKeys = [&] {
            EXPECT_EQ(Lua("return Cards").Integer(), 1);
            PressKey(engine::Key::Space);
            PressKey(engine::Key::Escape);
            Settle();
            EXPECT_EQ(Lua("return Cards").Integer(), 0);
            expectLight();
        };
        for (const char* flag : {"early", "late", "after a key", "never"}) {
            for (const char* end : {"hides", "removes", "slides"}) {
                for (const char* report : {"early", "late", "twice", "never"}) {
                    // Nothing would tell that it has closed.
                    if (flag == "never"s && end == "hides"s && report == "never"s) continue;
                    SCOPED_TRACE(fmt::format("uiOpen: {}, ends: {}, reports: {}", flag, end, report));
                    Lua(fmt::format("Flag, End, Report = '{}', '{}', '{}'", flag, end, report));
                    openOne();
                    openOther();
                    expectOneThatTakesTheKeys();
                    // In the first round the second card is opened over the first. Here the first
                    // closes itself, and with a slide it is still on screen when the other is
                    // asked for.
                    openOne();
                    Lua("Last:close()");
                    openOther();
                    expectOneThatTakesTheKeys();
                }
            }
        }
    };

    OpenSmithy();
    tryCards([&] { tap(Label("Steel Sabre")); }, [&] { tap(Label("Feather Fan")); },
             [] { EXPECT_TRUE(Find("scl_zhuangbei") && !Find("img_mask")); });

    // The first card takes the default 0.3 seconds to slide out and the second only 0.01. The
    // first therefore reports its end last, when a third card is already open, and that late
    // report must not remove the mask.
    Lua("Flag, End, Report = 'early', 'slides', 'late'");
    tap(Label("Steel Sabre"));
    TapAt(PixelOf(*Label("Feather Fan")));
    Lua("Seconds = 0.01");
    tap(Label("Steel Sabre"));
    EXPECT_TRUE(Find("img_mask")) << "The first card has slid out after the second";
    PressKey(engine::Key::Escape);
    Settle();
    Lua("Seconds = nil");

    PressKey(engine::Key::Escape);
    WaitForScreen("StateMainMenu");

    OpenHero(kGuanYu);
    tryCards([&] { tap(Find(kWeaponSlot)); }, [&] { tap(Find(kHeadSlot)); },
             [&] {
                 tap(Find("btn_jinjiezi"));
                 EXPECT_TRUE(Find("lbl_shensimayi"));
                 PressKey(engine::Key::Escape);
                 Settle();
             });
}

TEST_F(Equipment, MovesFromHeroToHeroAndLightsTheSuit) {
    EnterGame();
    Grant("tiger_boots");
    const int guanYu = PowerOf(kGuanYu), zhangFei = PowerOf(kZhangFei);
    const Piece mail = Owned("tiger_mail"), boots = Owned("tiger_boots");
    OpenHero(kGuanYu);
    Do(kClothesSlot);
    Do("tbn_zhuang");
    EXPECT_EQ(TextOf("lbl_zhuangbeiyu02"), "Zhang Fei");
    // The call then waits for a new connection, and its answer for the pieces that come with that.
    rpc::GameSession& session = rpc::GameSession::Instance();
    session.HangUp();
    TapAt(PixelOf(*Label("Tiger Mail")));
    WaitFor("the new connection", [&] { return session.state() == rpc::GameSession::State::Loaded; });
    Rest();
    // The mail was looked up before the connection broke. The hero must wear that same object
    // afterwards, although the answer came together with reloaded pieces.
    EXPECT_EQ(CurrentRole().GetHeroByTemplateId(kGuanYu)->equips[2], mail);
    EXPECT_EQ(Owned("tiger_mail")->heroID, kGuanYu);
    EXPECT_FALSE(CurrentRole().GetHeroByTemplateId(kZhangFei)->equips[2]);
    EXPECT_GT(PowerOf(kGuanYu), guanYu);
    EXPECT_LT(PowerOf(kZhangFei), zhangFei);

    Do(kClothesSlot);
    Do("btn_suit");
    EXPECT_TRUE(IsColored(Label("2-piece bonus"), kGreen));
    EXPECT_FALSE(IsColored(Label("3-piece bonus"), kGreen));
    EXPECT_FALSE(Label("4-piece bonus"));
    const engine::Vec2 cross = PixelOf(*Find("btn_close"));
    // The position was stored beforehand because the button is gone after the first tap. The
    // second tap must not fall through to the page.
    for (int tap = 0; tap < 2; ++tap) TapAt(cross);
    Rest();
    EXPECT_FALSE(ui::VxUIFormManager::Instance().HasUIOpened()) << "A double tap has reached the page below";
    Do(kShoeSlot);
    Do("tbn_weizhuang");
    TapText("Tiger Boots");
    EXPECT_EQ(boots->heroID, kGuanYu);
    Do(kShoeSlot);
    Do("btn_suit");
    EXPECT_TRUE(IsColored(Label("3-piece bonus"), kGreen));
    Do("btn_remove");
    EXPECT_EQ(boots->heroID, 0);
    EXPECT_NO_THROW(Lua("EquipTaozhuang(Player.equipData:GetItemById('e1'), nil):Close(false)")) << "It has no suit";
}

TEST_F(Equipment, AFatePieceIsComposedInItsRowWithoutTouchingOwnedOnes) {
    EnterGame();
    OpenHero(kGuanYu);
    Do(kWeaponSlot);
    // The row of three pieces includes an ID that no table knows. The page must cope with it.
    CurrentRole().GetHeroByTemplateId(kGuanYu)->list_relation_equips = {{"steel_sabre"s, "dragon_blade"s, "unknown"s}};
    const auto blade = EquipTables().GetEquipById("dragon_blade");
    const data::EquipConfig design = *blade;
    blade->qColorId = 4;
    blade->ReqExdItem = 1;
    // One fan is owned. A recipe for one can be composed, while a recipe for two finds none spare.
    // The row is shared by everything that reads the table, so it is restored afterwards.
    for (const auto& [needed, state] : {std::pair{"feather_fan*1", "Compose"}, {"feather_fan*2", "None spare"}}) {
        blade->Item1 = needed;
        Do("btn_change");
        EXPECT_TRUE(Label(state)) << needed;
        PressKey(engine::Key::Escape);
        Rest();
    }
    *blade = design;
    Do("btn_change");
    const Piece sabre = Owned("steel_sabre");
    // A second sabre arrives while the panel is open. The reference taken earlier must still mean
    // e5, and the panel must not be added twice.
    Grant("steel_sabre");
    EXPECT_EQ(sabre->equipView->id, "e5");
    EXPECT_EQ(Find("cav_zhuangbei")->NumChildren(), 1);

    TapText("Green Dragon Blade(2/2)");
    Do("btn_queding");
    TapText("Green Dragon Blade");
    EXPECT_EQ(Owned("dragon_blade")->heroID, kGuanYu);
    EXPECT_EQ(Owned("iron_sword")->heroID, 0);
}

TEST_F(Equipment, TheNamesOfThoseWhoShareAPieceLieBesideEachOther) {
    EnterGame();
    // Every hero now shares the piece, and one name is made very long, so the names have to wrap
    // onto several lines.
    for (const auto& hero : data::GameConfigManager::Instance().heroConfig->QueryHeros()) hero->Relationship = "201";
    data::CurrentRole().GetHeroByTemplateId(1004)->heroView->name = "Hua Tuo of the Green Bag";
    Lua("EquipRelationDetail(GameConfigManager.Instance.equipConfig:GetEquipById('dragon_blade'), nil):Show()");
    Settle();
    Shot("names");
    const auto block = Find("cav_wujiang");
    std::vector<ui::Rectangle2D> taken;
    for (const auto& child : block->GetChildren()) {
        const auto name = Cast<ui::UILabel>(child);
        constexpr float kGap = 8;
        const ui::Rectangle2D area{name->X(), name->Y(), name->GetContentWidth() + kGap, 1};
        // Names on different lines cannot clash. On the same line an earlier name, with a gap of 8
        // added to its text width, must end before the next one starts.
        for (const ui::Rectangle2D& other : taken)
            EXPECT_TRUE(other.y != area.y || other.x + other.width <= area.x) << name->Text();
        taken.push_back(area);
    }
    EXPECT_GT(taken.size(), 1u);
}

TEST_F(Equipment, PopupsDescribeAPieceOrItsRow) {
    EnterGame();
    const auto blade = EquipTables().GetEquipById("dragon_blade");
    // A copy of the row with an ID that is merely part of dragon_blade. Heroes must be matched by
    // the whole ID, so Guan Yu may appear for the real row alone.
    const auto lookalike = MakeRef<data::EquipConfig>(*blade);
    lookalike->ID = "blade";
    for (const auto& row : {lookalike, blade}) {
        Lua("return function(row) EquipRelationDetail(row, nil):Show() end")
            .As<std::function<void(Ref<data::EquipConfig>)>>()(row);
        Settle();
        EXPECT_EQ(Label("Guan Yu") != nullptr, row == blade);
        Shot("equipment-relation");
        PressKey(engine::Key::Escape);
        EXPECT_TRUE(Lua("return EquipRelationDetail.selfVxUI == nil").Boolean());
        Settle();
    }

    Lua(R"(View = require('script.common.CommonEquipInfoView')
        View.new():ShowEquipConfig(GameConfigManager.Instance.equipConfig:GetEquipById('dragon_blade')))");
    Settle();
    EXPECT_EQ(TextOf("lbl_dengji02") + " " + TextOf("lbl_zhandouli02") + " " + TextOf("lbl_fushuxing03"),
              "1 ??? + 2.5%");
    EXPECT_EQ(Find("tbh_zhushuxingchengzhang")->Y(), 218);
    Shot("equipment-preview");
    Do("btn_queding");

    Owned("iron_sword")->equipView->level = 5;
    Lua("View.new():ShowEquipData(Player.equipData:GetItemById('e1'))");
    Settle();
    EXPECT_EQ(TextOf("lbl_zhuangbeiming") + " " + TextOf("lbl_fushuxing02"), "Iron Sword(+5) None");
    // Without an additional property the block moves up by 32, from 218 in the preview to 186.
    EXPECT_EQ(Find("tbh_zhushuxingchengzhang")->Y(), 186);
    Do("btn_queding");

    Lua("ScreenViewMgr.Instance:NavTo('StateShopView')");
    WaitForElement("cav_neirong");
    Shot("merchant");
    Tap("btn_fanhui");
    WaitForScreen("StateMainMenu");
}

}  // namespace
}  // namespace tarvex::game
