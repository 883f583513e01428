#pragma once

#include "game/data/tables/fate_tables.h"
#include "game/toolkit/forms/controls.h"
#include "game/toolkit/lists/grids.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::game {

/// The first level of each of the hero's relations, in display order.
data::Rows<data::YuanfenBuffConfig> RelationsOf(const data::HeroData& hero);

/// The small grid of a hero's relations on the attributes page, with the count of the active ones. Its rule is laxer
/// than the relations page's: it does not ask through which partner a relation is active.
class RelationSummary {
public:
    struct Entry {
        Ref<data::YuanfenBuffConfig> relation;
        bool active = false;
        /// Of its name; 0 keeps the colour of the layout.
        int quality = 0;
    };

    static std::vector<Entry> EntriesOf(const data::HeroData& hero);

    /// `onTap` hears of a tap that was no scrolling.
    RelationSummary(const ui::Controls& page, std::function<void()> onTap);

    void Show(const data::HeroData& hero);
    /// For the tutorial, which wants the player elsewhere.
    void Freeze() const;
    void Dispose() { grid_->Dispose(true); }

private:
    ui::Controls page_;
    Ref<ui::VxUIVScrollGrid<Entry>> grid_ = MakeRef<ui::VxUIVScrollGrid<Entry>>();
};

}  // namespace tarvex::game
