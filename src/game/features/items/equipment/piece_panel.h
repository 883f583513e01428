#pragma once

#include "core/reflection/describe.h"
#include "game/data/tables/property_compare.h"
#include "game/features/items/common.h"
#include "game/toolkit/forms/form_panel.h"

// What the screens about one piece of equipment share.
namespace tarvex::game {

/// Gets the button that was tapped.
using ClickHandler = std::function<void(const Ref<ui::DisplayNode>& sender)>;

/// Of a bonus, and of what the player has achieved.
inline constexpr uint32_t kGainColor = 0x24921AFF;

/// A panel that a script slides out beside a piece's card. Touches that miss its layout go on to what lies behind.
class PiecePanel : public ui::SlidingPanel {
protected:
    static constexpr float kRestX = -190;

    explicit PiecePanel(std::string_view layout, std::optional<float> restX = kRestX);

    /// Fills "cav_xing".
    void ShowStars(int lit, float scale, int spacing) const;
    /// Lets the left and right arrows flip the focus between two buttons, and gives it to the first.
    void FlipFocusBetween(const std::string& first, const std::string& second);
    /// Calls a handler, if there is one, which may close the panel.
    void Tell(ClickHandler handler, const Ref<DisplayNode>& sender) const;
};

/// Adds what scripts can do with every `PiecePanel` to the description of one.
template <class T>
Class<T, ui::DisplayNode>& DescribePanel(Class<T, ui::DisplayNode>&& panel) {
    return panel.Method("Show", [](T& self, bool smooth) { self.Show(smooth); })
        .Method("Close", [](T& self, bool smooth) { self.Close(smooth); });
}

inline const data::PropertyCompareUtil& PropertyTexts() {
    return data::PropertyCompareUtil::Instance();
}

// These take a main or a secondary property.
std::string NameOfProperty(const auto& property) {
    return PropertyTexts().GetShowText(property.code);
}
std::string ValueOfProperty(const auto& property) {
    return PropertyTexts().GetNumIsPer(static_cast<float>(property.value), property.code);
}

/// A property's name as a caption. One of two characters is spread by `filler` to the width of longer ones.
std::string PropertyCaption(const std::string& name, std::string_view filler);

/// What a slot's kind is called, by the table's `EquipID`.
std::string SlotName(int equipId);

/// Stands for a piece that the player does not own: it has the row's properties, and level 0.
Piece PreviewOf(const Ref<data::EquipConfig>& row);
inline bool IsPreview(const Piece& piece) {
    return piece->equipView->level == 0;
}

/// Throws unless the piece has a row and a view. Scripts may hand over anything.
const Piece& RequireWhole(const Piece& piece);

}  // namespace tarvex::game
