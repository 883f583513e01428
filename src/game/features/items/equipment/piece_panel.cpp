/*
 * Builds what the panels about a piece have in common, such as stars, button focus and captions,
 * and makes or checks the pieces that they show.
 */
#include "game/features/items/equipment/piece_panel.h"

#include "app/assets/loader_utils.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"
#include "game/toolkit/controls/counters.h"

namespace tarvex::game {

PiecePanel::PiecePanel(std::string_view layout, std::optional<float> restX) : SlidingPanel(layout, restX) {
    SetTouchPassHere(true);
}

void PiecePanel::ShowStars(int lit, float scale, int spacing) const {
    constexpr int kStars = 5;
    const auto row = Get("cav_xing");
    // Clears the stars of an earlier call, so drawing again does not pile up rows.
    row->RemoveAllChildren(true);
    const auto stars = MakeRef<ui::VxUIStars>(lit, kStars, scale, spacing, ui::VxUIStars::DIRECTION_HORIZONTAL);
    stars->SetStarImages(app::LoaderUtils::LoadImage("/commontv/", "ui_common_xingxing"),
                         app::LoaderUtils::LoadImage("/commontv/", "ui_common_xingxing01"));
    stars->ShowAll(row);
}

void PiecePanel::FlipFocusBetween(const std::string& first, const std::string& second) {
    Focus()
        .Add({{.name = first, .left = second, .right = second}, {.name = second, .left = first, .right = first}})
        .MoveTo(first);
}

void PiecePanel::Tell(ClickHandler handler, const Ref<DisplayNode>& sender) const {
    if (handler) handler(sender);
}

std::string PropertyCaption(const std::string& name, std::string_view filler) {
    // Counts UTF-16 units, as a Chinese character takes several bytes in UTF-8. "武力" has two and
    // becomes "武", the filler and "力"; other lengths stay whole.
    if (Utf16Length(name) != 2) return "  " + name + "：";
    return "  " + Utf16Substring(name, 0, 1) + std::string(filler) + Utf16Substring(name, 1) + "：";
}

std::string SlotName(int equipId) {
    // The text is a list parted by commas and the ids start at 1, so id 1 takes entry 0. An id
    // past the end gives an empty name.
    return data::ElementOr(Split(Msg(EQUIP, "equip_type"), ','), equipId - 1, {});
}

Piece PreviewOf(const Ref<data::EquipConfig>& row) {
    const auto preview = MakeRef<data::EquipsItemData>(row, nullptr);
    // Each of these gives the piece a new view, so the view is filled only after both.
    const data::EquipData store;
    const auto main = store.GetMainProperties(preview);
    const auto second = store.GetSecondProperties(preview);
    preview->equipView->growableProperties.assign(main.begin(), main.end());
    preview->equipView->properties.assign(second.begin(), second.end());
    return preview;
}

const Piece& RequireWhole(const Piece& piece) {
    // Tested from left to right, so an empty piece throws before its members are read.
    if (!piece || !piece->equipsConfig || !piece->equipView) throw ArgumentException("The piece lacks its row or view");
    return piece;
}

}  // namespace tarvex::game
