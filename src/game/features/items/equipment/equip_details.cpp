// Where a piece can be had, and the heroes whose fates name it: as a side panel and as a popup.

#include <algorithm>
#include <cmath>

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/numbers.h"
#include "game/data/lists.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/features/items/equipment/equipment.h"
#include "game/features/items/equipment/piece_panel.h"
#include "game/features/items/items.h"
#include "game/toolkit/forms/form.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/icons/tip_cards.h"

namespace tarvex::game {
namespace {

using data::EquipConfig;
using ui::Controls;

// The side panel and the popup both load this layout, so ShowDetails can address the same control
// names in either.
constexpr const char* kLayout = "zhuangbei/ui_zhuangbei_zhuangbeixiangqing";
constexpr size_t kCountries = 4;
// Bounds the walk along a fate's Next links, so even a chain that loops back on itself comes to an
// end.
constexpr int kFateLevels = 4;
constexpr int kNamesInRow = 4, kNameFontSize = 24;
// A row holds four places of 97, and the gap is added to a name's width before its places are
// counted.
constexpr float kNameWidth = 97, kNameGap = 8, kRowHeight = 48, kIndent = 10;
constexpr uint32_t kUnownedColor = 0x606060FF, kPopupNobodyColor = 0x5F3A31FF;

struct HeroName {
    std::string text;
    uint32_t color;
};

/// Whether some level of one of the hero's fates asks for this piece, at its quality.
bool IsFatedFor(const EquipConfig& piece, const data::HeroConfig& hero) {
    // Relationship is a comma-separated list of fate ids, and each id starts a chain of levels
    // linked by Next. The walk along a chain stops at a missing row, at a row whose Class() is
    // empty, or after kFateLevels rows.
    const auto& fates = data::GameConfigManager::Instance().yuanfenConfig->map_yuanfen;
    for (const std::string& id : Split(hero.Relationship, ',', EmptyPieces::Drop)) {
        auto fate = fates.Get(Parse<int>(id));
        for (int level = 0; level < kFateLevels && fate && !fate->Class().empty(); ++level) {
            // Both tests must pass on the same level: a level that lists the piece under another
            // colour does not count, and the walk goes on to the next.
            if (fate->Color == piece.qColorId && data::Holds(Split(fate->Class(), ','), piece.ID)) return true;
            fate = fates.Get(fate->Next);
        }
    }
    return false;
}

std::vector<HeroName> FateHeroes(const EquipConfig& piece, const std::string& country) {
    std::vector<HeroName> names;
    for (const auto& row : data::GameConfigManager::Instance().heroConfig->QueryHeros()) {
        // The country is compared first, so that fates are split and looked up only for heroes who
        // could be listed.
        if (row->Country != country || !IsFatedFor(piece, *row)) continue;
        const auto owned = data::CurrentRole().GetHeroByTemplateId(row->ID);
        // An owned hero is shown by the name and quality of the player's own copy, any other by
        // the table's name in grey.
        names.push_back(owned ? HeroName{owned->heroView->name, ui::QualityTextColor(owned->Color())}
                              : HeroName{row->Name, kUnownedColor});
    }
    return names;
}

/// One country's heroes, in rows. Its bounds are as high as these.
class EquipXiangqingZhuanshuWujiang final : public ui::FormPanel {
public:
    EquipXiangqingZhuanshuWujiang(const std::string& country, const std::vector<HeroName>& names)
        : FormPanelOn("zhuangbei/ui_zhuangbei_zhuangbeixiangqing_zhuanshu") {
        SetText("lbl_guojia", country + ":");
        // `place` counts cells through all the rows, four to a row, so the column is its remainder
        // by four and the row its quotient.
        for (int place = 0; const HeroName& name : names) {
            const auto label = MakeRef<ui::UELabel>();
            label->SetFontSize(kNameFontSize);
            label->SetBorderTimes(0);
            label->SetText(name.text);
            label->SetTextColor(name.color);
            // A text 89 wide needs (89 + 8) / 97 = 1 place, while one 100 wide needs 108 / 97,
            // rounded up to 2.
            const int needed = ToInt(std::ceil((label->GetContentWidth() + kNameGap) / kNameWidth));
            // A name is not split over two rows. With place 3 one cell is left, so a name of two
            // places moves on to place 4, the start of the next row. The cap of four lets an
            // overlong name still fit a row that is empty.
            const int places = std::min(needed, kNamesInRow), rest = kNamesInRow - place % kNamesInRow;
            if (places > rest) place += rest;
            label->SetLocation(static_cast<float>(place % kNamesInRow) * kNameWidth,
                               static_cast<float>(place / kNamesInRow) * kRowHeight);
            Get("cav_wujiang")->AddChild(label);
            // The last label decides the height: one in the second row has Y 48, which gives 96.
            // ShowFateHeroes stacks the blocks by this value.
            Bounds()->height = label->Y() + kRowHeight;
            place += places;
        }
    }
};

/// `nobodyColor` is that of the line which stands in for a country's heroes when it has none.
void ShowFateHeroes(const Controls& controls, const EquipConfig& piece, uint32_t nobodyColor) {
    auto countries = Split(Msg(EQUIP, "equip_country"), ',');
    // The size is only ever cut down, since growing it would add countries with empty names.
    countries.resize(std::min(countries.size(), kCountries));
    const auto pane = controls.Get<ui::UEScrollPan>("scl_zhuanshu");
    float height = 0;
    for (const std::string& country : countries) {
        auto names = FateHeroes(piece, country);
        if (names.empty()) names.push_back({Msg(EQUIP, "equip_belong"), nobodyColor});
        const auto block = MakeRef<EquipXiangqingZhuanshuWujiang>(country, names);
        block->SetX(kIndent);
        block->SetY(height);
        height += block->Bounds()->height;
        pane->AddChild(block);
    }
    // The pane gets a single cell as large as the whole column of blocks. This comes last because
    // the height is known only once each block has been laid out.
    pane->Initialize(pane->Width(), height, 1, 1);
}

// Meant to run once per layout: a second call would shift the sources again and add the country
// blocks a second time. The name is escaped because it is set inside markup, whereas Produce is
// passed as markup itself.
void ShowDetails(const Controls& controls, const EquipConfig& piece, uint32_t nobodyColor) {
    // The two texts close the attribute and the tags that are opened here.
    const std::string title = "<font color='ff855434' size='24'><font color='" +
                              data::QualityMapConfigManager::Instance().GetQualityColorARGBHex(piece.qualityColor()) +
                              Msg(STATE, "state_464") + EscapeMarkup(piece.Name) + Msg(STATE, "state_465");
    controls.SetMarkup("tbh_yuanfenwujiang", title, ui::RichTextAnchor::taCENTER);
    controls.SetMarkup("tbh_laiyuan", piece.Produce);
    const auto sources = controls.Get("tbh_laiyuan");
    sources->SetX(sources->X() + kIndent);
    ShowFateHeroes(controls, piece, nobodyColor);
}

class EquipXiangqing final : public PiecePanel {
public:
    // The hero is not used, but it is part of the constructor's signature as registered in
    // DescribeEquipDetails.
    EquipXiangqing(const Piece& equipData, const Ref<data::HeroData>& /*hero*/) : PiecePanel(kLayout) {
        ShowDetails(*this, *RequireWhole(equipData)->equipsConfig, kUnownedColor);
    }
};

class EquipRelationDetail final : public ui::Form {
public:
    EquipRelationDetail(Ref<EquipConfig> row, const Ref<data::HeroData>& /*hero*/)
        : Form(kLayout, kPopup | kDimmed | kClosesOnOutsideTap), equipsConfig_(std::move(row)) {
        // Checked here so that OnInit can dereference the row without a test of its own.
        if (!equipsConfig_) throw ArgumentException("The details need a piece's row");
    }

    void OnKeyUpLua(Key keyNum) override { OnKeyUp(keyNum); }

private:
    void OnInit() override {
        // The layout is shared with the side panel, which leaves this button as it finds it, so
        // the popup turns it on for itself.
        SetShown("btn_guanbi", true);
        OnTap("btn_guanbi", [this] { Close(); });
        SetText("lbl_name", "【" + equipsConfig_->Name + "】", ui::QualityTextColor(equipsConfig_->qColorId));
        ShowDetails(*this, *equipsConfig_, kPopupNobodyColor);
    }

    Ref<EquipConfig> equipsConfig_;
};

}  // namespace

// Makes both classes known under their names, with the constructor arguments in this order. The
// popup's selfVxUI reads and sets the newest open instance through KeyWindows.
void DescribeEquipDetails() {
    using Hero = const Ref<data::HeroData>&;
    DescribePanel(Class<EquipXiangqing, ui::DisplayNode>("EquipXiangqing")).Constructor<const Piece&, Hero>();
    Class<EquipRelationDetail, ui::VxUIFormBase>("EquipRelationDetail")
        .Constructor<Ref<EquipConfig>, Hero>()
        .StaticProperty("selfVxUI", &ui::KeyWindows::Newest<EquipRelationDetail>,
                        &ui::KeyWindows::SetNewest<EquipRelationDetail>);
}

}  // namespace tarvex::game
