#pragma once

#include <array>

#include "game/features/items/equipment/piece_panel.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::game {

/// From this quality on, a piece is composed on a screen of the scripts, and takes other pieces as well as fragments.
inline constexpr int kCompoundQuality = 4;

/// The list from which the player picks a piece for one slot of a hero, under three tabs: the pieces of the hero's
/// fates, the free ones, and those that other heroes wear. A fate piece that the player lacks is listed as a preview,
/// whose row leads to getting it.
class EquipGengHuanList final : public PiecePanel {
public:
    static void Describe();

    /// `putOn` picks the layout with a title and tabs down its side; the other has them along its top.
    EquipGengHuanList(bool putOn, ClickHandler coloseHandler, ClickHandler successHandler,
                      protocol::EquipType equipType, Ref<data::HeroData> heroData, bool isBlankClick);

    void UpdateYuanfenEquip();
    /// A free piece of that template, or else a preview. Empty when the tables lack it.
    static Piece GetDefaultEquipByTemplateID(const std::string& templateId);
    /// A row of the present tab; empty past its end.
    Ref<ui::UICompment> OnChildEnterBounds(int gx, int gy);
    void UpdateUEItem(const Ref<ui::UICompment>& mRoot, const Piece& equip);

    void Dispose() override;

private:
    enum Tab { kFate, kFree, kWorn, kTabCount };
    static constexpr int kNoRow = -1;

    struct Row {
        Piece piece;
        Ref<ui::UICompment> node{};  ///< Made on first need, and kept while other tabs show.
    };
    using Rows = std::vector<Row>;

    void ListOwnedPieces();
    Rows& CurrentRows() { return rows_[static_cast<size_t>(tabs_.Current())]; }
    void filterEquips();
    void OnEquipChange();
    bool IsRelationEquip(const std::string& templateId) const;
    void OnClosed(bool slid) override;

    bool OnKey(Key key) override;
    void OnRowKey(Key key);
    void selectItem(int row);

    // equip_genghuan_rows.cpp
    /// Of the first stack.
    static int FragmentsHeld(const data::EquipConfig& row);
    static bool HasFragments(const data::EquipConfig& row);
    static void ShowState(const Controls& row, const Piece& equip);

    // equip_genghuan_actions.cpp
    void OnRowClick(const Piece& piece, const Ref<DisplayNode>& button);
    void heroEquip(const Piece& piece, const Ref<DisplayNode>& button);
    void CompleteFateStep(const data::EquipConfig& row) const;
    void ShowWaysToGet(const Piece& preview);
    void ShowCompound(const Piece& preview);
    void Compose(const Ref<data::EquipConfig>& row);

    bool putOn_;
    ClickHandler coloseHandler_, successHandler_;
    protocol::EquipType equipType_;
    Ref<data::HeroData> heroData_;
    Ref<ui::UEScrollPan> pane_;
    ui::TabBar tabs_;
    std::array<Rows, kTabCount> rows_;
    int currentItem_ = kNoRow;  ///< The row that the keys are on.
};

}  // namespace tarvex::game
