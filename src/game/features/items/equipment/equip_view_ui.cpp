/*
 * Lists the equipment that no hero wears, by tab, and opens a card for the piece tapped. ShelfForm
 * supplies the shelf, and the overrides give it the entries, the cells and what a tap does.
 * ListEntries rebuilds equipsListDisplay_, and CellFor and OpenEntry use indexes into that latest
 * list. Closing a card leads to AfterCard, whether the script reports it or the card's own
 * callback runs.
 */
#include <algorithm>
#include <tuple>

#include "core/reflection/describe.h"
#include "game/data/lists.h"
#include "game/features/items/common.h"
#include "game/features/items/equipment/equipment.h"
#include "game/features/items/equipment/name_order.h"
#include "game/features/items/items.h"
#include "game/features/items/shelf_form.h"
#include "game/toolkit/forms/equipment_card.h"

namespace tarvex::game {
namespace {

constexpr int kNoSlot = -1;

class EquipViewCell final : public ShelfCell {
public:
    EquipViewCell() : ShelfCell("beibao/ui_beibao_zhuangbei") { SetShown("cav_tbxing", true); }

    // Needs a piece with a row and a view, as both are read without a test.
    void UpdateData(const Piece& piece) {
        ShowItem(piece, piece->equipsConfig->Name, piece->equipsConfig->qColorId);
        SetText("lbl_lv", piece->equipView->level);
        SetText("lbl_score", piece->equipView->battlePower);
    }
};

/// The best quality first, then by slot and by name.
bool ComesBefore(const Piece& first, const Piece& second) {
    // Both pieces must have rows; ListEntries has dropped those without before it sorts.
    const data::EquipConfig &a = *first->equipsConfig, &b = *second->equipsConfig;
    if (a.qColorId != b.qColorId) return a.qColorId > b.qColorId;
    return a.EquipID != b.EquipID ? a.EquipID < b.EquipID : IsNameBefore(a.Name, b.Name);
}

/// The smithy: the pieces that no hero wears. A tap on one opens its card, which is a script's.
class EquipViewUI final : public ShelfForm {
public:
    EquipViewUI() : ShelfForm("zhuangbei/ui_zhuangbei_zhuangbei") {}

    /// For use outside its own screen: leaving calls `callback` and closes the form.
    void ShowWithCallback(Action callback) {
        eventHeroCallback_ = std::move(callback);
        // The callback is stored before the form shows, so it is in place for any way of leaving.
        Show();
    }

    /// The card calls this as it closes.
    void equip_closeHandler(int /*pos*/) {
        // The card hears of its closing first, because AfterCard sets the mask by whether the card
        // is still open.
        card_.OnReport();
        AfterCard();
    }

    void Dispose() override {
        // Keeps the form alive until the card's references and the callback have been dropped.
        const auto keepAlive = Self();
        ShelfForm::Dispose();
        card_.module = card_.card = {};
        eventHeroCallback_ = {};
    }

private:
    void OnInit() override {
        BindShelf("scl_zhuangbei", {"tbn_quanbu", "tbn_fangju", "tbn_wuqi", "tbn_qiwu"});
        Follow(&data::EquipData::refreshEquipView, [this] { RefreshScrolPan(); });
        Follow(&data::EquipData::OnEquipChange, [this](const Piece& piece, const std::string&, int count) {
            // A count of zero or less for the piece last opened closes its card before the list is
            // refreshed.
            if (count <= 0 && piece == opened_) CloseEntry();
            RefreshScrolPan();
        });
    }

    int ListEntries(int tab) override {
        const auto& store = data::GameDataManager::Instance().equipData;
        // Without a store the list is simply empty. The row is tested first, since the tab's test
        // reads it.
        equipsListDisplay_ = data::AllThat(store ? store->items : std::vector<Piece>(), [tab](const Piece& piece) {
            const auto& row = piece->equipsConfig;
            return row && piece->heroID == 0 && EquipTables().isSameType(tab, row->EquipID);
        });
        // A stable sort leaves pieces that compare equal in the order of the store, so they do not
        // change places when the list is refreshed.
        std::ranges::stable_sort(equipsListDisplay_, ComesBefore);
        return Count(equipsListDisplay_);
    }

    Ref<ShelfCell> CellFor(ui::CellPool& pool, int index) override {
        const auto cell = pool.Get<EquipViewCell>(index);
        cell->UpdateData(equipsListDisplay_[static_cast<size_t>(index)]);
        return cell;
    }

    void OpenEntry(int index) override {
        const bool replaces = CloseEntry();
        // A copy of the reference, so the piece stays valid while the card is up even if the list
        // is rebuilt.
        opened_ = equipsListDisplay_[static_cast<size_t>(index)];
        card_.Open(*this, root, nullptr, opened_, kNoSlot, !replaces, WhileOpen([this] { AfterCard(); }));
        SetShown("img_mask", true);
    }

    bool CloseEntry() override { return card_.Close(); }

    void AfterCard() {
        // The form may already have closed when the card reports, and then there is nothing to
        // update.
        if (!IsOpen()) return;
        SetShown("img_mask", card_.IsOpen());
        RefreshScrolPan();
    }

    void Leave() override {
        // Copied because closing can lead to Dispose, which empties the member.
        const Action callback = eventHeroCallback_;
        if (!callback) return ShelfForm::Leave();
        callback();
        Close();
    }

    // The card gets each key first, and the form sees only those that the card does not take.
    bool OnKey(Key key) override { return card_.OnKeyUp(key) || ShelfForm::OnKey(key); }

    std::vector<Piece> equipsListDisplay_;
    ui::EquipmentCard card_;
    // Set with each card and not reset when it closes, so card_ has to be asked whether one is
    // open.
    Piece opened_;
    Action eventHeroCallback_;
};

}  // namespace

Ref<ui::VxUIFormBase> MakeEquipmentBag() {
    return MakeRef<EquipViewUI>();
}

void DescribeEquipViewUI() {
    using T = EquipViewUI;
    Class<T, ui::VxUIFormBase>("EquipViewUI")
        .Method("ShowWithCallback", &T::ShowWithCallback)
        .Method("equip_closeHandler", &T::equip_closeHandler);
}

}  // namespace tarvex::game
