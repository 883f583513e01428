/*
 * Keeps three lists of pieces for one slot of a hero and shows one at a time in a scrolling pane.
 * The constructor fills the lists from the player's store before it binds the tabs, because
 * choosing a tab runs filterEquips, which sizes the pane to the current list. The pane then asks
 * OnChildEnterBounds for rows, whose nodes are built on demand and kept beside their pieces in
 * rows_. Changes in the store arrive through OnEquipChange, which updates the fate rows. Keys move
 * between the tabs and currentItem_, and selectItem keeps the highlight in step.
 */
#include "game/features/items/equipment/equip_genghuan_list.h"

#include <algorithm>
#include <ranges>

#include "game/data/lists.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/navigation/tutorial_steps.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/lists/row_highlight.h"

namespace tarvex::game {
namespace {

// Indexed by Tab, so the order must stay that of kFate, kFree and kWorn.
constexpr const char* kTabs[] = {"tbn_yuanfen", "tbn_weizhuang", "tbn_zhuang"};
constexpr float kRowWidth = 416, kRowHeight = 160;
constexpr int kRowsMadeAhead = 8;
/// Where each layout has its first row.
constexpr ui::Point2D kPutOnRows{168, 53}, kPlainRows{35, 115};

}  // namespace

EquipGengHuanList::EquipGengHuanList(bool putOn, ClickHandler coloseHandler, ClickHandler successHandler,
                                     protocol::EquipType equipType, Ref<data::HeroData> heroData, bool isBlankClick)
    : PiecePanel(putOn ? "zhuangbei/ui_zhuangbei_zhuangbeiliebiaofenlei" : "zhuangbei/ui_zhuangbei_zhuangbeiliebiao",
                 putOn ? std::nullopt : std::optional(kRestX)),
      putOn_(putOn),
      coloseHandler_(std::move(coloseHandler)),
      successHandler_(std::move(successHandler)),
      equipType_(equipType),
      heroData_(std::move(heroData)),
      pane_(Get<ui::UEScrollPan>("scl_zhuangbeiliebiao")) {
    // Must precede ListOwnedPieces and UpdateYuanfenEquip, which both dereference the hero.
    if (!heroData_) throw ArgumentException("The list of equipment needs a hero");
    if (putOn) SetText("lbl_zhuangbeiliebiao", Msg(EQUIP, "equip_choose") + SlotName(static_cast<int>(equipType) + 1));
    OnTap("btn_guanbi", [this] { Close(); });
    SetTouchPassHere(!isBlankClick);
    SetTouchStopHere(isBlankClick);
    OnTouchClick.Add(WhileOpen([this] { Close(); }));
    pane_->SetEnableElasticity(true);
    // The pane takes the row through the reference parameter, so the result is assigned to it and
    // not returned.
    pane_->OnChildEnterBounds.Add([this](int gx, int gy, Ref<DisplayNode>& row) { row = OnChildEnterBounds(gx, gy); });

    ListOwnedPieces();
    UpdateYuanfenEquip();
    Follow(&data::EquipData::OnEquipChange, [this] { OnEquipChange(); });
    // The pieces listed belong to the store that a reconnection replaces.
    OnReload([this] { Close(); });

    // While either tutorial step is due, the list opens on the free pieces instead of the fate
    // pieces.
    const bool guided = IsStepDue("GUIDE_INDEX_SEE_HERO") || IsStepDue("GUIDE_INDEX_EQUIP_FULL");
    tabs_.Bind(*this, {kTabs[kFate], kTabs[kFree], kTabs[kWorn]}, [this](int) { filterEquips(); });
    tabs_.Select(guided ? kFree : kFate);
    // Has to follow Select: that leads through filterEquips to selectItem(kNoRow), which enables
    // each tab again and would undo this.
    Get(kTabs[kFree])->SetDisable(guided);
}

void EquipGengHuanList::OnClosed(bool /*slid*/) {
    // The close button is passed as the sender even when a tap outside or a reload closed the
    // list.
    Tell(coloseHandler_, Get("btn_guanbi"));
}

void EquipGengHuanList::Dispose() {
    // Holds a reference to the panel until the end, so that letting go of rows and handlers cannot
    // destroy it halfway.
    const auto keepAlive = Self();
    PiecePanel::Dispose();
    // Rows of the tabs that are not showing are outside the pane, so they are disposed of from
    // here. The lists are emptied first, and nothing can reach a disposed node through rows_.
    for (const Rows& rows : std::exchange(rows_, {})) {
        for (const Row& row : rows) {
            if (row.node) row.node->Dispose();
        }
    }
    coloseHandler_ = successHandler_ = {};
}

// ---- The three lists ----

void EquipGengHuanList::ListOwnedPieces() {
    // The piece that this hero already wears in the slot is left out; those of other heroes stay
    // in.
    auto pieces = data::AllThat(data::CurrentEquips().items, [this](const Piece& piece) {
        return piece->equipsConfig && piece->equipView->iType == protocol::ItemType::EquipItemType &&
               piece->equipView->type == equipType_ && piece->heroID != heroData_->heroConfig->ID;
    });
    // Strongest first; pieces of equal power keep the order of the store. Sorting before the split
    // below leaves both lists in order.
    std::ranges::stable_sort(pieces, std::greater(), [](const Piece& piece) { return piece->equipView->battlePower; });
    for (const Piece& piece : pieces) rows_[piece->heroID > 0 ? kWorn : kFree].push_back({piece});
}

void EquipGengHuanList::UpdateYuanfenEquip() {
    const bool showing = tabs_.Current() == kFate;
    // The pane lets go of the old nodes before they are disposed of; filterEquips fills it again
    // at the end.
    if (showing) pane_->ClearGrid(false);
    for (const Row& row : std::exchange(rows_[kFate], {})) {
        if (row.node) row.node->Dispose();
    }
    // The tables number slots by EquipID and not by EquipType, so the type is converted before the
    // comparison.
    const int slot = data::EquipData::EquipType2EquipID(static_cast<int>(equipType_));
    for (const std::string& id : heroData_->GetRelationEquip()) {
        const Piece piece = GetDefaultEquipByTemplateID(id);
        // A hero's fates name pieces for other slots too, and an id missing from the tables gives
        // an empty piece; both are skipped.
        if (piece && piece->equipsConfig->EquipID == slot) rows_[kFate].push_back({piece});
    }
    if (showing) filterEquips();
}

Piece EquipGengHuanList::GetDefaultEquipByTemplateID(const std::string& templateId) {
    const auto isFree = [](const Piece& piece) { return piece->heroID == 0; };
    // A worn piece does not count as owned here, so a fate piece whose only copy is on some hero
    // is listed as a preview.
    if (Piece owned = data::FirstThat(data::CurrentEquips().GetItemByTemplateId(templateId), isFree)) return owned;
    const auto row = EquipTables().GetEquipById(templateId);
    return row ? PreviewOf(row) : nullptr;
}

bool EquipGengHuanList::IsRelationEquip(const std::string& templateId) const {
    return std::ranges::any_of(rows_[kFate], [&](const Row& row) { return row.piece->equipsConfig->ID == templateId; });
}

/// A preview gives way to a piece that has been gained, and a piece that is gone to a preview. The store's own
/// entries are never changed.
void EquipGengHuanList::OnEquipChange() {
    for (Row& row : rows_[kFate]) {
        // A preview is not in the store, so it is looked up again on each change and turns into
        // the real piece once there is a free one. If the lookup finds nothing, the row keeps what
        // it had.
        if (!data::Holds(data::CurrentEquips().items, row.piece)) {
            if (Piece piece = GetDefaultEquipByTemplateID(row.piece->equipsConfig->ID)) row.piece = std::move(piece);
        }
        // A row without a node needs no redraw, as OnChildEnterBounds fills it from the piece when
        // it is made.
        if (row.node) UpdateUEItem(row.node, row.piece);
    }
}

void EquipGengHuanList::filterEquips() {
    // The nodes stay in rows_, so returning to a tab shows them again without loading.
    pane_->ClearGrid(false);
    pane_->Initialize(kRowWidth, kRowHeight, Count(CurrentRows()), 1);
    ui::ShowPart(Find("lbl_noitem"), CurrentRows().empty());
    // The old index belonged to the previous list, so the keys go back to the tabs.
    selectItem(kNoRow);
}

Ref<ui::UICompment> EquipGengHuanList::OnChildEnterBounds(int /*gx*/, int gy) {
    Rows& rows = CurrentRows();
    if (gy < 0 || gy >= Count(rows)) return {};
    // Asking for row 0 makes rows 0 to 8; asking for row 1 then adds only row 9. Near the end the
    // range simply stops at the last row.
    for (Row& row : rows | std::views::drop(gy) | std::views::take(1 + kRowsMadeAhead)) {
        if (row.node) continue;
        row.node = Load("zhuangbei/ui_zhuangbei_genghuan_zhuangbei001").Root();
        UpdateUEItem(row.node, row.piece);
    }
    return rows[static_cast<size_t>(gy)].node;
}

// ---- Keys ----

bool EquipGengHuanList::OnKey(Key key) {
    // With a row selected each key counts as handled, Escape included: the first Escape returns to
    // the tabs, and only the next one is reported as unhandled.
    if (currentItem_ != kNoRow) {
        OnRowKey(key);
        return true;
    }
    const Key previousTab = putOn_ ? Key::Up : Key::Left;
    const Key nextTab = putOn_ ? Key::Down : Key::Right;
    const Key intoRows = putOn_ ? Key::Right : Key::Down;
    // The tabs are clamped at both ends and do not wrap round. Up goes back a tab in either
    // layout.
    if (key == previousTab || key == Key::Up) tabs_.Select(std::max<int>(tabs_.Current() - 1, kFate));
    if (key == nextTab) tabs_.Select(std::min<int>(tabs_.Current() + 1, kWorn));
    if (key == intoRows || key == Key::Space) selectItem(0);
    return key != Key::Escape;
}

void EquipGengHuanList::OnRowKey(Key key) {
    // For an empty tab this is 0 and not -1, which would equal kNoRow.
    const int last = std::max(Count(CurrentRows()) - 1, 0);
    // With tabs down the side, Left leaves the rows from anywhere; with tabs along the top, Up
    // does so only from the first row.
    const bool backToTabs = putOn_ ? key == Key::Left : key == Key::Up && currentItem_ == 0;
    if (key == Key::Escape || backToTabs) return selectItem(kNoRow);
    if (key == Key::Up) selectItem(std::max(currentItem_ - 1, 0));
    if (key == Key::Down) selectItem(std::min(currentItem_ + 1, last));
    if (key != Key::Space) return;
    // Pressing the row's own button sends Space down the same path as a tap. The call makes the
    // node if need be, and an empty tab gives none to press.
    if (const auto row = OnChildEnterBounds(0, currentItem_)) Controls(row).Press("btn_dianji");
}

void EquipGengHuanList::selectItem(int row) {
    currentItem_ = row;
    // The current tab is disabled while a row is selected, and enabled again when the selection is
    // cleared.
    for (int tab = 0; tab < kTabCount; ++tab) Get(kTabs[tab])->SetDisable(row != kNoRow && tab == tabs_.Current());
    ui::UEImageBox& highlight = *Get<ui::UEImageBox>("img_select");
    if (row == kNoRow || CurrentRows().empty()) return HideHighlight(highlight);
    HighlightRow(highlight, pane_, putOn_ ? kPutOnRows : kPlainRows, kRowHeight, row);
}

void EquipGengHuanList::Describe() {
    using T = EquipGengHuanList;
    // GetDefaultEquipByTemplateID is static, so a lambda that ignores the instance lets it be
    // registered as a method like the rest.
    DescribePanel(Class<T, ui::DisplayNode>("EquipGengHuanList"))
        .Constructor<bool, ClickHandler, ClickHandler, protocol::EquipType, Ref<data::HeroData>, bool>()
        .Method("UpdateYuanfenEquip", &T::UpdateYuanfenEquip)
        .Method("GetDefaultEquipByTemplateID",
                [](T&, const std::string& id) { return GetDefaultEquipByTemplateID(id); })
        .Method("OnChildEnterBounds", &T::OnChildEnterBounds)
        .Method("UpdateUEItem", &T::UpdateUEItem);
}

}  // namespace tarvex::game
