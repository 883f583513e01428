/*
 * Builds icons, cards, badges and equipment lists from a sample database and checks them by image,
 * by position, by pixel colour and by what scripts are told. Hero and Piece join a table row to a
 * view filled by hand, Put places a control on the UI layer, and Shows compares the picture it
 * carries. Much of the state lies in singletons such as GameDataManager and RedDotManager, so a
 * test fills in the parts it needs before it asks for a result.
 */
#include <gmock/gmock.h>

#include "app/assets/loader_utils.h"
#include "forms_fixture.h"
#include "game/data/formation/formation_buff_item.h"
#include "game/data/items/equip_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/props_tables.h"
#include "game/session/session_host.h"
#include "game/toolkit/controls/counters.h"
#include "game/toolkit/controls/text_displays.h"
#include "game/toolkit/icons/hero_card.h"
#include "game/toolkit/icons/hero_icons.h"
#include "game/toolkit/icons/item_icons.h"
#include "game/toolkit/icons/list_entries.h"
#include "game/toolkit/lists/collection_test_form.h"
#include "game/toolkit/lists/recycling_grids.h"
#include "game/toolkit/player/player_utils.h"
#include "game/toolkit/player/red_dot_manager.h"
#include "platform/lua/lua_values.h"
#include "support/sample/sample_file.h"
#include "ui/render/stage/vx_ui_system.h"

namespace tarvex::ui {
namespace {

using app::LoaderUtils;
using data::GameConfigManager;
using data::GameDataManager;
using testing::ElementsAre;
using Node = Ref<DisplayNode>;

class PlayerDisplays : public test::FormsTest {
protected:
    // The constructor runs before the test body, so the database is in its folder by the time a
    // test asks GameConfigManager for a row.
    PlayerDisplays() { folder.Write("config.db", File::ReadAllBytes(test::SampleFile("download/config.db"))); }

    // The id must exist in the sample table, since the name is read from its row. Level, quality
    // and combat are fixed, so tests differ only in id, colour and stars.
    static Ref<data::HeroData> Hero(int id, int color = 3, uint8_t stars = 3) {
        const auto view = MakeRef<protocol::HeroView>();
        const auto row = GameConfigManager::Instance().heroConfig->QueryHeroById(id);
        view->name = row->Name;
        view->qColor = color;
        view->qualityLevel = 8;
        view->star = stars;
        view->level = 27;
        view->compositeCombat = 48305;
        return MakeRef<data::HeroData>(row, view);
    }

    // The row comes from the table by id while stars and wearer are set by hand. The wearer is a
    // hero's id, and the default 0 leaves the piece with nobody.
    static Ref<data::EquipsItemData> Piece(const std::string& id, uint8_t stars, int wearer = 0) {
        const auto piece = MakeRef<data::EquipsItemData>(GameConfigManager::Instance().equipConfig->GetEquipById(id),
                                                         MakeRef<data::EquipView>());
        piece->equipView->star = stars;
        piece->heroID = wearer;
        return piece;
    }

    // The node is placed before it joins the layer. Callers may drop the result, as the layer
    // keeps what was added to it.
    template <class T, class... Args>
    Ref<T> Put(float x, float y, Args... args) {
        const auto node = MakeRef<T>(args...);
        node->SetX(x);
        node->SetY(y);
        VxUISystem::AddToUILayer(node);
        return node;
    }

    // The fold runs from left to right and show moves x on after each icon, so every Put reads the
    // place behind the one before. An icon 88 wide at 20 puts the next at 112.
    template <class... Kinds>
    void PutIconsOf(const Ref<data::Item>& item, float x, float y) {
        const auto show = [&](const auto& icon) {
            icon->SetItem(item);
            icon->SetNum(12);
            x += icon->Width() + 4;
            EXPECT_TRUE(Shows(icon->mImgQuality, "/common/", "ui_guanka_zisekuang")) << icon->ToString();
            EXPECT_TRUE(Shows(icon->mImgDisplay, "/icons/spicon/", "dragon_blade")) << icon->ToString();
        };
        (show(Put<Kinds>(x, y)), ...);
    }

    // Compares the image object and not its pixels, so it relies on LoadImage giving the same
    // object for the same name. A missing image counts as a failure, or it would match a part that
    // shows none.
    static bool Shows(const Ref<UICompment>& part, const std::string& folder, const std::string& name) {
        const Ref<Image> image = LoaderUtils::LoadImage(folder, name);
        return image && part->Visible() && part->Layout()->SourceImage() == image;
    }
};

TEST_F(PlayerDisplays, EveryKindOfIconShowsItsQuality) {
    constexpr uint32_t kFrames[] = {0xA3A3A3FF, 0x4FAE45FF, 0x3C8FDCFF, 0xA852D0FF, 0xF09A22FF, 0xA3A3A3FF};
    constexpr const char* kItems[] = {"med1", "exp1", "dragon_blade-1", "s1003", "chest1", "tdan"};
    // The index serves as quality, as item and as number at once. The number's backing is
    // therefore expected from 2 upwards, and quality 5 is expected to have the same frame colour
    // as 0.
    for (int quality = 0; quality < 6; ++quality) {
        const float x = 20 + 100 * static_cast<float>(quality);
        const auto icon = Put<VxUIIcon88>(x, 20);
        icon->SetItem(data::DropItemInfo::Find(kItems[quality]));
        icon->SetQuality(quality);
        icon->SetNum(quality);
        EXPECT_EQ(icon->mImgFlag->Visible(), quality == 2 || quality == 3);
        EXPECT_EQ(icon->img_numback->Visible(), quality > 1);
        // The point lies in the middle of an icon 88 wide and 3 below its top edge, so it meets
        // the frame and not the picture inside.
        EXPECT_THAT(ColorAt(Frame(), {x + 44, 23}), test::IsColor(kFrames[quality])) << quality;

        const auto hero = Hero(1001 + quality, quality % 2 + 3, static_cast<uint8_t>(quality));
        const auto head = Put<VxUIHeroIcon>(x, 130);
        head->SetHero(hero);
        head->SetNumText("Lv.27");
        Put<VxUIMyHeroIcon>(x, 210)->SetHero(hero);
        Put<VxUIFormationPosHeroIcon>(x, 320, hero);
    }
    Put<VxUIMyHeroIcon108>(620, 210)->SetHero(Hero(1005));
    Put<VxUIHeroIcon108>(620, 330)->SetStarNum(4);
    PutIconsOf<VxUIIcon108, VxUIIcon88, VxUIIcon72, VxUIIcon58, VxUIItemNumIcon, VxUIScaleIcon88, VxUIShadowIcon108,
               VxUIShadowIcon88, VxUIShadowIcon64, VxUIShadowIcon44, VxUITextIcon80>(Piece("dragon_blade", 3), 20, 460);

    struct Bag : VxUICollectionAdapter<Ref<data::EquipConfig>> {
        Node CreateItem() override { return MakeRef<VxUIIcon88>(); }
        Node GetClickableNode(const Node& item) override { return Cast<VxUIIcon88>(item)->ClickableNode(); }
        void OnSelect(const Node& item, int) override { Cast<VxUIIcon88>(item)->setFocus(true); }
        // The stars follow the index, so the entry at index 3 has three and the one at index 6
        // starts again with none.
        void ParseData(const Node& item, const Ref<data::EquipConfig>& row, int index) override {
            Cast<VxUIIcon88>(item)->SetItem(Piece(row->ID, static_cast<uint8_t>(index % 6)));
        }
    };
    const auto pane = Put<UEScrollPan>(800, 20);
    pane->setSize(352, 200);
    pane->SetBorderSize(0);
    const auto grid = MakeRef<VxUIVCoolScrollGrid<Ref<data::EquipConfig>>>();
    grid->SetColumnNum(4);
    grid->Init(GameConfigManager::Instance().equipConfig->equipConfigMap.Values(), MakeRef<Bag>(), pane);
    // The point is 130 to the right of the pane's corner and 130 below it. With four columns of 88
    // that is the second column of the second row, which is index 1 * 4 + 1 = 5.
    Tap(Point2D(930, 150));
    EXPECT_TRUE(grid->isSelect(5));
    // The entry at index 3 has three stars, so the third place shows the full image and the fourth
    // the other one.
    const auto& stars = Cast<VxUIIcon88>(grid->GetNodeAt(3))->GetStars();
    EXPECT_TRUE(Shows(stars[2], "/commontv/", "ui_common_xingxing") &&
                Shows(stars[3], "/commontv/", "ui_common_xingxing01"));
    RunFrames();
}

TEST_F(PlayerDisplays, AHeroIconShrinksUnderItsStarsAndNamesAMissingPart) {
    const auto icon = Put<VxUIHeroIcon>(0, 0);
    icon->SetHero(Hero(1001));
    icon->SetIsClickScale(true);
    Press({30, 10});
    // The scale belongs to an inner part of the icon and holds only while the finger is down;
    // lifting it must bring back exactly 1.
    EXPECT_EQ(icon->GetUI("cav_suofang")->ScaleX(), 0.9f);
    Release();
    EXPECT_EQ(icon->GetUI("cav_suofang")->ScaleX(), 1);
    EXPECT_TRUE(Shows(Cast<VxUIHeroIcon>(icon->Clone())->mImgDisplay, "/icons/spicon/", "guanyu"));

    // Replaces the small icon's layout with an empty one. Its constructor must then fail with the
    // name of the control it misses, so that a broken layout can be traced.
    PutLayout({}, "/ui_edit/xml/tarvex/common/ui_common_tubiao5858.gui.xml");
    EXPECT_THAT([] { MakeRef<VxUIIcon58>(); }, testing::ThrowsMessage<Exception>(testing::HasSubstr("lbl_tbshu")));
}

TEST_F(PlayerDisplays, StarsAndDigitsAreSpacedByTheirImages) {
    const auto stars = MakeRef<VxUIStars>(7, 5, 0.5f, -5, VxUIStars::DIRECTION_HORIZONTAL);
    // With the stars 11 apart the fifth begins at 4 * 11 = 44, and the width returned is five
    // whole steps, 55.
    EXPECT_EQ(stars->ShowAll({}), 55);
    EXPECT_EQ(stars->imgStars[4]->X(), 44);

    VxUIImageNum digits;
    digits.CuttingX = -4;
    digits.PaddingX = 2;
    const Node row = MakeRef<DisplayNode>();
    EXPECT_EQ(digits.Show(row, 305, "/numtv/", "ui_common_big_").width, 54);
    EXPECT_EQ(row->GetChildAt(1)->X(), 28);
}

TEST_F(PlayerDisplays, ACardShowsItsHeroAndTheGainsOfAStar) {
    StartLua();
    const Value make = Lua(R"(
        HeroCardDetailModule = {ShowHeroCard = function(hero) told = hero.heroConfig.Name end}
        BubbleTips = {SpecialShowText = function(text) told = told .. ';' .. text end}
        return function(hero) return VxUIHeroCard(hero, 0.8) end)");
    const auto busy = Hero(1005, 4, 5);
    // Repeats the first skill until there are eight, which makes the card shrink its skill area to
    // half. The update to another hero then has to undo that, as a card is used again for other
    // heroes.
    busy->heroConfig->SkillParsed.resize(8, busy->heroConfig->SkillParsed.front());
    const auto card = lua::AsFunction(make)->Call({busy}).As<Ref<VxUIHeroCard>>();
    EXPECT_FLOAT_EQ(card->scaleSize, 2);
    EXPECT_EQ(card->Root()->GetUI("cav_jineng")->ScaleX(), 0.5f);
    card->Update(Hero(1002));
    EXPECT_EQ(card->Root()->GetUI("cav_jineng")->ScaleX(), 1);
    card->Dispose();

    struct Page : StarUpPage {
        // Health, attack and strategy in this order. The gain of 0 is there to show that it still
        // gets its tip, "Strategy +0".
        std::array<int, 3> TakeGains() override { return {30, 2, 0}; }
        void ShowCover(bool show) override { covered = show; }
        void update() override {}
        bool covered = false;
    };
    const auto page = MakeRef<Page>();
    const auto shown = Put<VxUIHeroCard>(40, 80, Hero(1001));
    Put<VxUIHeroCard>(460, 80, Hero(1006, 4, 5));
    Put<VxUIHeroCard>(880, 80, Hero(1004, 1, 1));
    Tap(Point2D(200, 300));
    shown->showStatUpEffect(page);
    RunFrames(14);
    EXPECT_EQ(Lua("return told").Text(), "Guan Yu;Health +30;Attack +2;Strategy +0");
    EXPECT_TRUE(page->covered);
    // The cover stays up after the tips have been given out and is lifted only by this call.
    shown->FinishTipShow();
    EXPECT_FALSE(page->covered);
    // The folder hero becomes card, _cardshow goes in before the extension, and the extension
    // comes out in lower case.
    EXPECT_EQ(VxUIHeroCard::getCardName("/unit/hero/a.assetBundles"), "/unit/card/a_cardshow.assetbundles");
}

TEST_F(PlayerDisplays, FormationEntriesCanBeFilledAgain) {
    const auto view = MakeRef<data::FormationBuffView>();
    view->templateId = "wedge";
    const auto entry = Put<VxUIFormationBuffItem>(20, 20);
    // Filling the entry a second time must replace what the first time added; otherwise the part
    // would hold two children.
    for (int i = 0; i < 2; ++i) entry->SetFormationBuff(MakeRef<data::FormationBuffItem>(view));
    EXPECT_EQ(entry->GetUI("cav_zhenfayong1")->NumChildren(), 1);
    Put<VxUIBuddyInfoItem>(20, 220);

    const auto skill = data::FormationConfigManager::Instance().GetMasterSkill(2);
    const auto item = Put<VxUIMainHeroSkillItem>(20, 120);
    item->SetSkill(skill);
    EXPECT_TRUE(item->GetUI("cav_jineng")->Disable());
    // Changes the skill object itself, after the item has been checked in its locked state, so the
    // detail below is made for an open skill.
    skill->Open = true;
    const auto detail = MakeRef<VxUIMainHeroSkillDetail>(skill);
    detail->Show();
    // The form scales in as it opens, so this waits until it has its full size before the control
    // is tapped.
    RunSeconds(kScaleSeconds);
    EXPECT_EQ(detail->GetUI<UETextBoxHtml>("tbh_shuoming")->RichTextLayer()->GetText()->ToString(),
              "Sets the enemy alight.\nBurns the weakest enemy and those nearby.");
    Tap(detail->GetUI("cav_jineng"));
    EXPECT_FALSE(detail->IsOpen());
}

TEST_F(PlayerDisplays, ATipOverAListItemLastsUntilTheFingerLifts) {
    const auto form = MakeRef<VxUICollectionTest>();
    form->Show();
    const Node column = form->GetUI("cav_buzhen");
    ASSERT_EQ(column->NumChildren(), 99);
    const auto target = Cast<VxUIIcon58>(column->GetChildAt(5))->ClickableNode();
    const auto tip = MakeRef<VxUIHeroTip>("Loyal beyond doubt.");
    // The finger has to be down before the tip is shown, because it is the lifting of that touch
    // which disposes the tip.
    Press(CentreOf(target));
    tip->Show(target);
    EXPECT_EQ(tip->Y(), -128);
    Release();
    EXPECT_TRUE(tip->IsDispose());
}

TEST_F(PlayerDisplays, BadgesWaitForTheCityAndClearOnce) {
    // Lets the test choose the screen that the game believes it is on; changing current later is
    // enough, as the installed host is this very object.
    struct Screens : rpc::SessionHost {
        std::string CurrentScreen() const override { return current; }
        std::string current = "StateBattle";
    };
    const auto screens = MakeRef<Screens>();
    rpc::SessionHost::Install(screens);
    RedDotManager& badges = RedDotManager::Instance();
    const Node dot = MakeRef<DisplayNode>();
    dot->SetVisible(false);
    badges.RegisteRedDot(RedDotManager::TYPE_MAIL, dot);
    for (const int menu : {3, 7, 18, 46}) {
        const auto note = MakeRef<protocol::MajorUIRedPointNote>();
        note->menu = static_cast<protocol::MajorMenu>(menu);
        note->clearWhenOpen = true;
        badges.UpdateStates({note});
    }
    // During the battle the news is already stored, as IsOpen tells, but isMenuOpen and the dot
    // hold it back until the main screen asks for it.
    EXPECT_TRUE(badges.IsOpen(9) && !badges.isMenuOpen(9) && !dot->Visible());
    EXPECT_TRUE(badges.IsOpen(23) && GameDataManager::Instance().canDoActivityOpen);

    screens->current = "StateMainMenu";
    badges.UpdateStateInMainState();
    // Opening the form clears the badge the first time, since the note asked for that. The badge
    // is then lit again by hand, and the second form must leave it on, because the request to
    // clear was used up.
    for (const bool staysOn : {false, true}) {
        EXPECT_TRUE(dot->Visible());
        const auto form = MakeRef<VxUIFormBase>();
        form->LoadFromFile(kNoteLayout, true);
        form->SetRedDotMenu(RedDotManager::TYPE_MAIL);
        form->Show();
        EXPECT_EQ(dot->Visible(), staysOn);
        badges.UpdateState(RedDotManager::TYPE_MAIL, true);
    }
}

TEST_F(PlayerDisplays, FatesMatchWholeNumbersAndHigherLevels) {
    GameConfigManager::Instance().yuanfenConfig->LoadAllYuanfen();
    const auto oath = GameConfigManager::Instance().yuanfenConfig->map_yuanfen.Get(201);
    const auto hero = Hero(1001);
    hero->heroView->activeRelations = {MakeRef<protocol::IntIntPair>(201, 12), MakeRef<protocol::IntIntPair>(202, 5)};
    EXPECT_TRUE(PlayerUtils::isActiveRelations(hero, oath, 12));
    // The active pair is 201 with 12. Level 1 must not match merely because "12" begins with "1",
    // so both numbers have to be compared whole.
    EXPECT_FALSE(PlayerUtils::isActiveRelations(hero, oath, 1));
    // A pair listed here counts as active too, which makes level 1 true although activeRelations
    // still has only 12 for this fate.
    hero->heroView->levelupRelations = {MakeRef<protocol::IntIntPair>(201, 1)};
    EXPECT_TRUE(PlayerUtils::isActiveRelations(hero, oath, 1));
}

TEST_F(PlayerDisplays, ScriptsListEquipmentAndEditTheHeadSetting) {
    GameDataManager& player = GameDataManager::Instance();
    player.equipData = MakeRef<data::EquipData>();
    const auto& bag =
        player.equipData->items = {Piece("red_hare", 1), Piece("iron_sword", 0), Piece("jade_ring", 2, 1001),
                                   Piece("dragon_blade", 5), Piece("tiger_helm", 1)};
    // The ring that a hero wears leads this list although others have more or fewer stars. In the
    // list of pieces to use up it comes last, behind those with 0 and 1 stars.
    EXPECT_THAT(PlayerUtils::SortShengxingList(), ElementsAre(bag[2], bag[0], bag[4]));
    EXPECT_THAT(PlayerUtils::SortShengxingConsumeList(3), ElementsAre(bag[1], bag[4], bag[2]));
    EXPECT_THAT(PlayerUtils::SortTaozhuanghuaList(), ElementsAre(bag[2], bag[0], bag[3]));

    player.roleData = MakeRef<data::RoleData>();
    player.roleData->roleView = MakeRef<protocol::RoleView>();
    player.roleData->roleView->headImg = "a~b";
    StartLua();
    // The setting holds two parts joined by ~. A blank first argument and a nil second one both
    // leave their part as it was, and index 1 gives the second part, as the array counts from 0
    // even in the script.
    EXPECT_EQ(Lua("UIUtils.SetMineHeadImgBorder(' ', nil) return UIUtils.GetMineHeadImgBorder()[1]").Text(), "b");
    Lua("UIUtils.SetMineHeadImgBorder(nil, '')");
    EXPECT_EQ(player.roleData->roleView->headImg, "a~");
}

}  // namespace
}  // namespace tarvex::ui
