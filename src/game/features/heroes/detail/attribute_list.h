#pragma once

#include "game/toolkit/forms/controls.h"
#include "game/toolkit/lists/grids.h"

namespace tarvex::protocol {
struct HeroView;
}

namespace tarvex::game {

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

    explicit AttributeList(const ui::Controls& page);

    void Show(const protocol::HeroView& view) { grid_->ResetData(RowsOf(view)); }
    void Dispose() { grid_->Dispose(true); }

private:
    class ValueListAdapter;

    /// Lists all that is over its limit.
    void ShowLimitTip(bool show) const;

    ui::Controls page_;
    Ref<ui::VxUIVScrollGrid<RowData>> grid_ = MakeRef<ui::VxUIVScrollGrid<RowData>>();
};

}  // namespace tarvex::game
