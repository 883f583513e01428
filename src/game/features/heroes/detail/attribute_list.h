#pragma once

#include "game/toolkit/lists/grids.h"

namespace tarvex::protocol {
struct HeroView;
}

namespace tarvex::game {

class HeroInfoPage;

/// The grid of a hero's attributes and growth rates on the attributes page.
class AttributeList {
public:
    struct RowData {
        std::string label;
        std::string value;
        /// Part of the value comes from growth.
        bool boosted = false;
        /// A percentage that is higher than battles count it.
        bool overLimit = false;
    };

    /// The attributes by their rank in the table, then the growth rates.
    static std::vector<RowData> RowsOf(const protocol::HeroView& view);

    explicit AttributeList(const HeroInfoPage& page);

    void Show(const protocol::HeroView& view) { grid_->ResetData(RowsOf(view)); }
    void Dispose();

private:
    class ValueListAdapter;

    /// Lists all that is over its limit, beside one such row.
    void ShowLimitTip(const ui::DisplayNode& row);
    void HideLimitTip();

    const HeroInfoPage& page_;
    /// Lies on the form, while its row's button is pressed.
    Ref<ui::UICompment> tip_;
    Ref<ui::VxUIVScrollGrid<RowData>> grid_ = MakeRef<ui::VxUIVScrollGrid<RowData>>();
};

}  // namespace tarvex::game
