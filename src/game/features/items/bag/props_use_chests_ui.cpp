/*
 * Lists what a chest gave in a scrolling grid and describes the prize that is tapped. OnInit tells
 * the grid how many rows there are; the grid then asks for cells as they come into view, MakeCell
 * builds them from items_, and those that leave are disposed of. ShowPrize picks the description
 * by the prize's type.
 */
#include "game/features/items/bag/props_use_chests_ui.h"

#include "core/text/number_text.h"
#include "game/data/tables/formation_tables.h"
#include "game/features/items/common.h"
#include "game/toolkit/forms/common_formation_buff_ui.h"
#include "game/toolkit/forms/common_item_info_ui.h"
#include "game/toolkit/icons/item_icons.h"
#include "game/toolkit/icons/tip_cards.h"

namespace tarvex::game {
namespace {

constexpr int kColumns = 2;
constexpr float kCellHeight = 55;

/// The tables must have the prize's row.
void ShowPrize(const protocol::ItemView& prize) {
    using enum protocol::ItemType;
    const std::string& id = prize.templateId;
    if (prize.iType == DefaultItemType) {
        MakeRef<ui::CommonItemInfoUI>(PropsTables().QueryPropsById(id), prize.num, true)->Show();
    } else if (prize.iType == EquipItemType) {
        ui::Script::Module("script.common.CommonEquipInfoView")
            .CallOnNew("ShowEquipConfig", EquipTables().GetEquipById(id));
    } else {
        // Every type but the two above is looked up as a formation buff.
        const auto row = data::GameConfigManager::Instance().formationConfig->GetFormationBuffByID(id);
        MakeRef<ui::CommonFormationBuffUI>(row)->Show();
    }
}

}  // namespace

PropsUseChestsUI::PropsUseChestsUI(Items items)
    : Form("common/ui_common_baoxiang", kPopup | kDimmed | kClosesOnOutsideTap), items_(std::move(items)) {}

void PropsUseChestsUI::OnInit() {
    SetShown("cav_huode", true);
    Get("cav_huode")->SetEnable(false);
    SetText("lbl_libaoyulan", Msg(EQUIP, "item_use_return_title"));
    OnTap({"btn_guanbi", "btn_queding"}, [this] { Close(); });
    Focus().Row({"btn_queding"}).MoveTo("btn_queding");

    const auto grid = Get<ui::UEScrollPan>("scl_huadongdi");
    grid->OnChildEnterBounds.Add([this](int column, int row, Ref<DisplayNode>& cell) {
        // Items run row by row: column 1 of row 2 is item 5.
        cell = MakeCell(static_cast<size_t>(column + row * kColumns));
    });
    grid->OnChildExitBounds.Add([](int, int, const Ref<DisplayNode>& cell) { cell->Dispose(); });
    // Rows are rounded up: 5 prizes take 3, and 4 take 2. Adding 1 does this only for two columns.
    grid->Initialize(grid->Width() / kColumns, kCellHeight, (Count(items_) + 1) / kColumns, kColumns);
}

Ref<ui::DisplayNode> PropsUseChestsUI::MakeCell(size_t index) const {
    // With an odd number of prizes the last row has one place too many, which gets an empty node.
    if (index >= items_.size()) return MakeRef<DisplayNode>();
    const Ref<protocol::ItemView> prize = items_[index];
    const Controls cell = Load("beibao/ui_beibao_shoujin002");
    const auto shown = data::DropItemInfo::Find(prize->templateId);
    // A prize that the lookup does not know, or knows as another type, keeps the bare layout and
    // takes no tap, so ShowPrize is not asked for it.
    if (!shown || shown->ItemType != prize->iType) return cell.Root();

    const auto icon = cell.Put("img_kuang", MakeRef<ui::VxUIShadowIcon44>());
    icon->SetItem(shown);
    cell.SetText("lbl_jiangli", shown->name + " X " + NumberText(prize->num), ui::QualityTextColor(shown->quality));
    cell.OnTap("cav_jiangli", [prize] { ShowPrize(*prize); });
    return cell.Root();
}

}  // namespace tarvex::game
