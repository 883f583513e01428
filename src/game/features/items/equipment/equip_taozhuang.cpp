/*
 * Shows the suit that a piece belongs to, as a scrolling row of its pieces and a column of the
 * bonuses for holding two or more of them. All the work happens once, in the constructor: it finds
 * the suit by the piece's row, makes an entry for each piece that the suit names, and marks those
 * that are held. The number held then decides which bonus rows are lit, and the entries go to a
 * list that draws them through an adapter. Tables of member pointers let loops walk the suit's
 * numbered columns.
 */
#include <algorithm>

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/data/lists.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/quality_map.h"
#include "game/features/items/equipment/equipment.h"
#include "game/features/items/equipment/piece_panel.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/icons/tip_cards.h"
#include "game/toolkit/lists/grids.h"

namespace tarvex::game {
namespace {

using Suit = data::EquipsSuiteConfig;
using ui::Controls;

// The first is the number of piece columns in a suit and also the widest row of bonuses; the
// second is the offset between a number of pieces and its index in kBonuses.
constexpr int kMostPieces = 6, kFewestForBonus = 2;

struct EquipSuiteItem {
    Ref<data::EquipConfig> equipConfig;  ///< Never empty: a piece that the tables lack has a blank row.
    bool equiped = false;
};

// Pointers to the six columns, in order. The constructor compares with the first of them to find
// the piece whose quality colours the suit's name.
constexpr std::string Suit::* kPieces[kMostPieces] = {&Suit::EquipId_p1, &Suit::EquipId_p2, &Suit::EquipId_p3,
                                                      &Suit::EquipId_p4, &Suit::EquipId_p5, &Suit::EquipId_p6};

// The columns of one bonus. The null defaults fill the unused end of the shorter rows in kBonuses,
// and BonusesFor skips them.
struct BonusColumns {
    std::string Suit::* property = nullptr;
    float Suit::* value = nullptr;
};

/// Those for two pieces, for three and so on.
constexpr BonusColumns kBonuses[][kMostPieces] = {
    {{&Suit::Two_part_code1, &Suit::Two_part_value1}, {&Suit::Two_part_code2, &Suit::Two_part_value2}},
    {{&Suit::Three_part_code1, &Suit::Three_part_value1},
     {&Suit::Three_part_code2, &Suit::Three_part_value2},
     {&Suit::Three_part_code3, &Suit::Three_part_value3}},
    {{&Suit::Four_part_code1, &Suit::Four_part_value1},
     {&Suit::Four_part_code2, &Suit::Four_part_value2},
     {&Suit::Four_part_code3, &Suit::Four_part_value3},
     {&Suit::Four_part_code4, &Suit::Four_part_value4}},
    {{&Suit::Five_part_code1, &Suit::Five_part_value1},
     {&Suit::Five_part_code2, &Suit::Five_part_value2},
     {&Suit::Five_part_code3, &Suit::Five_part_value3},
     {&Suit::Five_part_code4, &Suit::Five_part_value4},
     {&Suit::Five_part_code5, &Suit::Five_part_value5}},
    {{&Suit::Six_part_code1, &Suit::Six_part_value1},
     {&Suit::Six_part_code2, &Suit::Six_part_value2},
     {&Suit::Six_part_code3, &Suit::Six_part_value3},
     {&Suit::Six_part_code4, &Suit::Six_part_value4},
     {&Suit::Six_part_code5, &Suit::Six_part_value5},
     {&Suit::Six_part_code6, &Suit::Six_part_value6}},
};

struct Bonus {
    std::string property;  ///< By its name in the tables.
    float value;
};

// Collects the bonuses that a suit grants for exactly this many pieces. The number must be from 2
// to 6, as it becomes an index without a check: 4 pieces read row 2.
std::vector<Bonus> BonusesFor(const Suit& suit, int pieces) {
    std::vector<Bonus> bonuses;
    for (const auto& [property, value] : kBonuses[pieces - kFewestForBonus]) {
        // The pointer is tested before it is followed, because the padding has none. A column
        // without a name means that the suit leaves that bonus out, whatever its value.
        if (property && !(suit.*property).empty()) bonuses.push_back({suit.*property, suit.*value});
    }
    return bonuses;
}

// Builds one row for a number of pieces, with its condition and its bonuses, and returns the root
// for the caller to place and add.
Ref<ui::UICompment> LoadTaozhuangItem(int pieces, const std::vector<Bonus>& bonuses, bool lit) {
    // The layouts 2, 3 and 4 have one, two and three lines of two bonuses.
    const int lines = std::max(1, (Count(bonuses) + 1) / 2);
    // Rounding up gives an odd bonus a line of its own: 3 bonuses need 2 lines and layout 3, and 5
    // need 3 lines and layout 4. With none, the minimum of one line still picks layout 2.
    const Controls row = Controls::Load("zhuangbei/ui_zhuangbei_taozhuang_zhuangbei00" + NumberText(lines + 1));
    row.SetText("lbl_tiaojian05", NumberText(pieces) + Msg(STATE, "state_463"));
    for (char letter = 'a'; const Bonus& bonus : bonuses) {
        // The letter moves on with each bonus, so the first fills "lbl_shuxinga0501" and
        // "lbl_shuxinga0502" and the second those with b. The layout must have labels for every
        // letter reached.
        const std::string stem = std::string("lbl_shuxing") + letter++, name = stem + "0501", value = stem + "0502";
        row.SetText(name, PropertyTexts().GetShowTextWithName(bonus.property));
        row.SetText(value, "+" + PropertyTexts().GetNumIsPerByName(bonus.value, bonus.property));
        ui::VxUIExt::AjustLabelPos(*row.Get<ui::UELabel>(name), *row.Get(value));
        // An unlit row keeps the colours of its layout.
        if (!lit) continue;
        for (const std::string& label : {name, value, std::string("lbl_tiaojian05")}) row.SetColor(label, kGainColor);
    }
    return row.Root();
}

class EquipTaozhuangItemListAdapter final : public ui::VxUICollectionAdapter<EquipSuiteItem> {
public:
    Ref<ui::DisplayNode> CreateItem() override {
        return Controls::Load("zhuangbei/ui_zhuangbei_taozhuang_zhuangbei001").Root();
    }

    // Draws an entry into a cell made by CreateItem. The row can be read without a test because
    // the constructor puts a blank one where the tables have none.
    void ParseData(const Ref<ui::DisplayNode>& item, const EquipSuiteItem& piece, int /*dataIndex*/) override {
        const Controls cell(Cast<ui::UICompment>(item));
        const data::EquipConfig& row = *piece.equipConfig;
        const auto& qualities = data::QualityMapConfigManager::Instance();
        cell.SetText("lbl_zhuangbeiming01", row.Name, ui::QualityTextColor(row.qColorId));
        // With no icon name the picture is left alone, so no image is asked for by an empty name.
        if (!row.Icon.empty()) cell.SetPicture("img_zhuangbei01", "/icons/spicon/", row.Icon);
        ui::PutImage(cell.Get("img_kuang"), qualities.GetImageByQuality(row.qualityColor()));
        ui::PutImage(cell.Get("img_kuang_top"), qualities.GetPlusImage(row.qColorId, 0, 0));
        cell.SetShown("img_kuangtexiao", piece.equiped);
    }
};

/// The suit that a piece belongs to: its pieces and its bonuses, lit as far as the pieces are held. With a hero that
/// means worn by that hero, and otherwise owned. It stays empty for a piece of no suit.
class EquipTaozhuang final : public PiecePanel {
public:
    EquipTaozhuang(const Piece& equipData, Ref<data::HeroData> hero)
        : PiecePanel("zhuangbei/ui_zhuangbei_taozhuang"), heroData_(std::move(hero)) {
        const Ref<Suit> suit = Suit::QueryByTempleteId(RequireWhole(equipData)->equipsConfig->ID);
        SetText("lbl_taozhuangming", suit ? suit->Name : "");
        // A piece of no suit ends here with an empty title, and neither pane is filled.
        if (!suit) return;
        std::vector<EquipSuiteItem> pieces;
        // The quality stays 0 if the suit has no first piece or the tables lack its row.
        int suiteCount = 0, firstQuality = 0;
        for (const auto piece : kPieces) {
            const std::string& id = (*suit).*piece;
            if (id.empty()) continue;
            const auto row = EquipTables().GetEquipById(id);
            // Held is decided for each piece of the suit, so owning the same piece twice still
            // counts once.
            pieces.push_back({row ? row : MakeRef<data::EquipConfig>(), GetEquipedItemByTemplateId(id) != nullptr});
            // An id of blanks gets an entry in the list but does not raise the number of bonus
            // rows.
            if (!Trim(id).empty()) ++suiteCount;
            if (piece == kPieces[0] && row) firstQuality = row->qColorId;
        }
        SetColor("lbl_taozhuangming", ui::QualityTextColor(firstQuality));
        // The held pieces are counted before the next call moves the vector away, so these two
        // calls cannot change places. With six pieces of which four are held, there are rows for 2
        // to 6, and those for 2, 3 and 4 are lit.
        ShowBonuses(*suit, suiteCount, static_cast<int>(std::ranges::count(pieces, true, &EquipSuiteItem::equiped)));
        ShowPieces(std::move(pieces));
    }

private:
    // Searches what the hero wears, or everything the player owns if there is no hero. Empty
    // entries and pieces without a row are passed over.
    Piece GetEquipedItemByTemplateId(const std::string& templateID) const {
        return data::FirstThat(
            heroData_ ? heroData_->GetHeroEquips() : data::CurrentEquips().items,
            [&](const Piece& piece) { return piece && piece->equipsConfig && piece->equipsConfig->ID == templateID; });
    }

    void ShowPieces(std::vector<EquipSuiteItem> pieces) {
        const auto pane = Get<ui::UEScrollPan>("scl_taozhuang");
        pane->SetEnableElasticity(true);
        const auto list = MakeRef<ui::VxUIHScrollList<EquipSuiteItem>>();
        list->IsMultiSelect = list->IsToggleable = true;
        list->Init(std::move(pieces), MakeRef<EquipTaozhuangItemListAdapter>(), pane);
    }

    // Stacks the rows from top to bottom, using the height so far as the next row's position. Rows
    // 40 and 60 high put the second at 40 and make the content 100 high.
    void ShowBonuses(const Suit& suit, int suiteCount, int held) {
        const auto pane = Get<ui::UEScrollPan>("scl_xiaoguo");
        pane->SetEnableElasticity(true);
        float height = 0;
        for (int pieces = kFewestForBonus; pieces <= suiteCount; ++pieces) {
            const auto row = LoadTaozhuangItem(pieces, BonusesFor(suit, pieces), held >= pieces);
            if (height > 0) row->SetY(height);
            height += row->Height();
            pane->AddChild(row);
        }
        // A suit of fewer than two pieces has no rows, and its pane is not initialized.
        if (height > 0) pane->Initialize(pane->Width(), height, 1, 1);
    }

    Ref<data::HeroData> heroData_;
};

}  // namespace

void DescribeSuitPanel() {
    DescribePanel(Class<EquipTaozhuang, ui::DisplayNode>("EquipTaozhuang"))
        .Constructor<const Piece&, Ref<data::HeroData>>();
}

}  // namespace tarvex::game
