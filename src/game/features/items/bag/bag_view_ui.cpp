/*
 * Lists the stacks a player holds, by tab, and opens a popup for the chosen one. `ListEntries`
 * filters the inventory into `propsListDisplay_`, and the cells, the guide hint and the popup then
 * use indices into that list, so an index is good only until the next filtering. A change to an
 * item refreshes the list, while gains of gold, ingots, items and equipment are announced as they
 * arrive. On showing, the offer to exchange gold items comes first and the warning of a full bag
 * after it.
 */
#include "game/features/items/bag/bag_view_ui.h"

#include "core/text/number_text.h"
#include "game/data/formation/formation_buff_item.h"
#include "game/data/formation/formation_data.h"
#include "game/data/lists.h"
#include "game/data/player/role_data.h"
#include "game/features/items/bag/props_info_ui.h"
#include "game/navigation/tutorial_steps.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/player/stamina.h"

namespace tarvex::game {
namespace {

using data::CurrentRole;
using data::RoleData;

// The order must match the buttons given to `BindShelf`, since a tab is known by its number there.
enum Tab { kAll, kFragments, kSouls, kConsumables, kMaterials, kChests };

/// Begins the ids of items that are only good for selling.
constexpr std::string_view kGoldItemPrefix = "glv";
// Both ends count: kinds 20 to 29 go under the chests even though no case names them.
constexpr int kFirstLockedChest = 20, kLastLockedChest = 29;
constexpr float kPopupTop = 86;

/// `kAll` for a kind that has no tab of its own.
Tab TabOf(int kind) {
    using enum data::PropsType;
    switch (static_cast<data::PropsType>(kind)) {
        case PROPS_TYPE_FRAGMENT: return kFragments;
        case PROPS_TYPE_SOUL: return kSouls;
        case PROPS_TYPE_COMSUMABLES: return kConsumables;
        case PROPS_TYPE_MATERIAL:
        // Stones have no tab of their own and share that of the materials.
        case PROPS_TYPE_STONE: return kMaterials;
        case PROPS_TYPE_CHESTS:
        case PROPS_TYPE_CHESTS_RANDOM:
        case PROPS_TYPE_SUPERBOX: return kChests;
        default: return kind >= kFirstLockedChest && kind <= kLastLockedChest ? kChests : kAll;
    }
}

/// Empty while nobody is logged in.
const Ref<data::ItemData>& Inventory() {
    return data::GameDataManager::Instance().itemData;
}

/// The held stacks whose rows pass a test.
std::vector<Stack> StacksWhere(auto test) {
    if (!Inventory()) return {};
    // Empty stacks and those without a config row are dropped here, so callers may use
    // `propsConfig` without a test.
    return data::AllThat(Inventory()->items,
                         [&](const Stack& stack) { return stack && stack->propsConfig && test(*stack->propsConfig); });
}

std::string Parameter(const std::string& name) {
    return data::GameConfigManager::Instance().GlobalConfigs.Get(name);
}

bool IsNearlyFull() {
    const auto threshold = TryParse<int>(Parameter("bagItemTipCount"));
    // With a threshold of 90, 90 entries are not yet nearly full and 91 are. If the parameter is
    // not a number, the bag never counts as nearly full.
    return threshold && Count(CurrentRole().items) > *threshold;
}

void AnnounceGain(const std::string& templateId, int64_t count) {
    // An id that has no drop entry is passed over in silence.
    if (const auto item = data::DropItemInfo::Find(templateId)) {
        ui::Script::Global("BubbleItemTips").Call("Show", item->ID, count);
    }
}

class BagViewCell final : public ShelfCell {
public:
    BagViewCell() : ShelfCell("beibao/ui_beibao_item") {}

    // Expects a stack with its config row, as `StacksWhere` delivers them.
    void UpdateData(const Stack& stack) {
        const data::PropsConfig& row = *stack->propsConfig;
        ShowItem(stack, row.Name, row.ColorId);
        icon_->img_tixing->SetVisible(Inventory() && Inventory()->HasCanOpenChest(stack));
        SetText("lbl_yongyou02", stack->itemView->num);
        SetText("lbl_chushoudanjia02", row.Price);
        // A price of 0 marks what cannot be sold: the price is hidden and the label says so
        // instead.
        SetShown("cav_price", row.Price > 0);
        SetText("lbl_price", " " + Msg(EQUIP, row.Price > 0 ? "bag_price" : "equip_unsale"));
    }
};

}  // namespace

void BagViewUI::OnInit() {
    BindShelf("scl_wupin", {"tbn_quanbu", "tbn_suipian", "tbn_wuhun", "tbn_xiaohaopin", "tbn_cailiao", "tbn_baoxiang"});
    updateTitle();
    Follow(&data::ItemData::itemChanged, [this](const Stack& stack) {
        // The cell of a used-up stack vanishes, so the selection is dropped before the list is
        // refreshed. Its index would otherwise come to mean another stack.
        if (stack && stack->itemView->num < 1) SelectCell(-1);
        RefreshScrolPan();
    });
    AnnounceGains();
}

void BagViewUI::OnShow() {
    Form::OnShow();
    OfferGoldExchange();
}

void BagViewUI::AnnounceGains() {
    // The events bring no amount, so a gain is the difference from the last known sum, which has
    // to be stored before the first event.
    lastJinbi_ = CurrentRole().roleView->jinbi;
    lastYuanbao_ = CurrentRole().roleView->yuanbao;
    Follow(&RoleData::OnGoldChange, [this] {
        const int64_t gold = CurrentRole().roleView->jinbi;
        // The stored sum moves on losses too. From 500 to 800 announces 300; falling to 200
        // announces nothing, and a later rise to 250 announces 50.
        const int64_t gain = gold - std::exchange(lastJinbi_, gold);
        if (gain <= 0) return;
        PlayInterfaceSound("ui_huodejinbi");
        AnnounceGain("gold", gain);
    });
    Follow(&RoleData::OnRmbyChange, [this] {
        const int64_t ingots = CurrentRole().roleView->yuanbao;
        const int64_t gain = ingots - std::exchange(lastYuanbao_, ingots);
        if (gain > 0) ShowBubble(Msg(ROLE, "gold_get", gain));
    });
    Follow(&data::ItemData::eventGotItem,
           [](const Ref<protocol::ItemView>& item, int count) { AnnounceGain(item->templateId, count); });
    Follow(&data::EquipData::onEquipGot, [this](const Ref<data::EquipView>& piece, int count) {
        updateTitle();
        AnnounceGain(piece->templateId, count);
    });
    Follow(&data::FormationData::OnFormationBuffAdd, [this](const Ref<data::FormationBuffItem>& buff) {
        updateTitle();
        AnnounceGain(buff->info->templateId, 1);
    });
}

void BagViewUI::OfferGoldExchange() {
    const auto stacks = StacksWhere([](const auto& row) { return row.ItemID.starts_with(kGoldItemPrefix); });
    // With nothing to exchange the full-bag tip comes at once. Otherwise it is handed to `Adopt`
    // along with the dialog, so that the two do not open together.
    if (stacks.empty()) return showFullTip();
    int64_t worth = 0;
    // Widened before the multiplication: 100000 pieces at 30000 make 3000000000, which a 32-bit
    // int cannot hold.
    for (const Stack& stack : stacks) worth += int64_t{stack->propsConfig->Price} * stack->itemView->num;
    Adopt(ui::Script::Module("script.common.ExchangeGoldConfirm").CallOnNewWithList("ShowList", stacks, worth),
          [this] { showFullTip(); });
}

void BagViewUI::updateTitle() {
    std::string title = Msg(EQUIP, "bag_title");
    // The count is added only when space runs short, for example "(95/100)". The limit is shown as
    // the parameter's own text.
    if (IsNearlyFull()) title += "(" + NumberText(Count(CurrentRole().items)) + "/" + Parameter("bagItemLimit") + ")";
    SetText("lbl_beibao", title);
}

void BagViewUI::showFullTip() {
    if (IsNearlyFull()) Adopt(ui::ComfirmPop::Popup(Msg(EQUIP, "bag_full_tip"), [](bool) {}, true));
}

// ---- The list ----

int BagViewUI::ListEntries(int tab) {
    // A kind without a tab yields `kAll` from `TabOf`, which equals no other tab, so such items
    // appear only under the first.
    propsListDisplay_ = StacksWhere([tab](const data::PropsConfig& row) {
        // The city's HUD counts the stamina.
        return row.ItemID != ui::kStaminaItem && (tab == kAll || TabOf(row.ItemTypeID) == tab);
    });
    return Count(propsListDisplay_);
}

Ref<ShelfCell> BagViewUI::CellFor(ui::CellPool& pool, int index) {
    const auto cell = pool.Get<BagViewCell>(index);
    cell->UpdateData(propsListDisplay_[static_cast<size_t>(index)]);
    return cell;
}

void BagViewUI::OnListed() {
    updateTitle();
    // Asks about the whole inventory, so the chest tab's mark shows whichever tab is open.
    SetShown("img_baoxiangtx", Inventory() && Inventory()->HasCanOpenChest());
    initGuide();
}

void BagViewUI::initGuide() {
    if (!IsStepDue(kItemUseStep)) return;
    const std::string pill = GuideUtil::GetGuideConstantsStr("exp_dan");
    // The column width serves for both directions. With 4 columns, entry 6 lies 2 widths across
    // and 1 down.
    const auto offset = [this](int cells) { return ColumnWidth() * static_cast<float>(cells); };
    for (int i = 0; const Stack& stack : propsListDisplay_) {
        if (stack->itemView->templateId == pill)
            ShowHint("pve_guide_bag_item", offset(i % kColumns), offset(i / kColumns), root, root, kItemUseStep);
        ++i;
    }
}

// ---- The popup ----

void BagViewUI::OpenEntry(int index) {
    // The old popup goes before the mask is shown below, since closing a popup hides the mask.
    const bool replaces = CloseEntry();
    const auto popup = MakeRef<PropsInfoUI>(WhileOpen([this] { SetShown("img_mask", false); }));
    propsInfoUI_ = popup;
    popup->SetY(kPopupTop);
    AddChild(popup);
    SetShown("img_mask", true);
    Adopt(popup);
    popup->Show(propsListDisplay_[static_cast<size_t>(index)], !replaces);
}

bool BagViewUI::CloseEntry() {
    // The page holds the popup weakly, so one that is already gone yields nothing here and counts
    // as not open.
    const Ref<PropsInfoUI> popup = propsInfoUI_.Lock();
    if (!popup || !popup->IsOpen()) return false;
    popup->Close();
    return true;
}

}  // namespace tarvex::game
