/*
 * Checks that the hero pages cope with layouts holding more elements than the sample's. A test
 * rewrites layouts first, packs each into a new package and mounts it over the existing files, and
 * then opens the page, which reads the altered version. The added elements are visible and cover
 * the page, so one that is not hidden or made passable shows up as a wrong label or a blocked tap.
 */
#include "core/io/package/mpq_file_system.h"
#include "core/io/package/package_writer.h"
#include "game/features/heroes/detail/tab_ui_hero_value.h"
#include "game/shell/boot/state_loading.h"
#include "hero_pages_fixture.h"

namespace tarvex::game {
namespace {

/// The sample's layouts, with elements that only a studio's have.
class StudioLayouts : public test::HeroPages {
protected:
    /// Each is a kind and a name. They are visible and as large as the page, and lie over everything else.
    void Add(const std::string& layout, std::initializer_list<std::pair<std::string, std::string>> elements) {
        constexpr std::string_view kEnd = "</childs>";
        const std::string path = ui::LayoutPath(layout);
        std::string text(AsText(StateLoading::filesystem()->getData(path).value()));
        std::string added;
        for (const auto& [kind, name] : elements) {
            added += "<com.quorvel.studio.ui.edit.gui." + kind + " name='" + name +
                     "' x='0' y='0' width='1280' height='720' visible='true' userData='' userTag='0' enable='true' "
                     "enable_childs='true' text='Studio' textFont='Song,22,0' text_anchor='C_C'/>";
        }
        // The last closing tag belongs to the outermost list of children. Elements inserted there
        // come after their siblings and so lie on top of them.
        text.insert(text.rfind(kEnd), added);

        // The time stamp lets this copy win over the one already mounted. It is 2 to the power of
        // 40, far above present-day times in seconds.
        constexpr int64_t kNewest = int64_t{1} << 40;
        PackageWriter package;
        package.Add(path, ToBytes(text), kNewest);
        // A fresh number gives every call its own file, so a package that is already mounted is
        // not overwritten.
        const std::string file = folder.Path(std::to_string(++packages_) + ".mpq");
        package.Save(file);
        StateLoading::filesystem()->load(file);
    }

private:
    int packages_ = 0;
};

TEST_F(StudioLayouts, AHerosPagesHideWhatIsNotInUseAndLetTouchesThrough) {
    Add("wujiang/ui_wujiang_xinxi_neirong003",
        {{"UEImageBox", "img_jinjietx"}, {"UEImageBox", "img_juexingtx"}, {"UECanvas", "cav_yfnrdi"}});
    Add("wujiang/ui_wujiang_yuanfen_wujiang", {{"UELabel", "lbl_ts"}, {"UEImageBox", "img_shengjitx"}});
    Add("wujiang/ui_wujiang_yuanfen_suicong", {{"UELabel", "lbl_kaiqishuoming1"}, {"UELabel", "lbl_kaiqishuoming2"}});

    Open(kGuanYu, HeroInfoUI::TAB_HEROVALUE);
    EXPECT_FALSE(Find("img_jinjietx") || Find("img_juexingtx"));
    EXPECT_EQ(form.Lock()->AttributesPage()->Get("img_juexingtx")->ScaleX(), 2);
    EXPECT_TRUE(Find("cav_wujiangming")->TouchPassHere());
    Use("btn_jinjiezi");
    EXPECT_TRUE(Find("lbl_shensimayi"));
    GiveKeys({engine::Key::Escape});

    Use("tbn_yuanfen");
    const ui::Controls blade = Cell("scl_yuanfen", 0, 1);
    EXPECT_FALSE(blade.IsShown("lbl_ts") || blade.IsShown("img_shengjitx"));
    Use("tbn_suicong");
    EXPECT_EQ(TextOf("lbl_kaiqishuoming1") + TextOf("lbl_kaiqishuoming2"), "");
}

TEST_F(StudioLayouts, AnEquipmentPanelLeavesTheSlotsInPlaceWhereverTheirLayoutHasThem) {
    Open(kGuanYu, HeroInfoUI::TAB_HEROVALUE);
    const Ref<ui::UICompment> slots = Find("cav_zhuangbeidi");
    const auto holder = MakeRef<ui::UECanvas>();
    holder->SetLocation(40, -30);
    // The slots move into a holder that is shifted by 40 and -30. Their place is measured after
    // that, so a panel that assumes the usual parent would make them jump.
    slots->Parent()->AddChild(holder);
    holder->AddChild(slots);
    const engine::Vec2 place = PixelOf(*slots);
    form.Lock()->AttributesPage()->ShowEquipInfo(0);
    EXPECT_EQ(PixelOf(*slots), place);
}

}  // namespace
}  // namespace tarvex::game
