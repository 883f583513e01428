#pragma once

#include "core/util/numbers.h"
#include "game/toolkit/forms/controls.h"

namespace tarvex::data {
class HeroData;
}
namespace tarvex::ui {
class HeroDragItemUI;
}

namespace tarvex::game {

/// A scrolling row of the heroes who wait for a place, with a button at each end. Attendants count as the weakest.
class HeroGrid {
public:
    using Heroes = std::vector<Ref<data::HeroData>>;

    enum class Order {
        StrongestFirst,
        /// It opens at its end, and a short row keeps to the right.
        StrongestLast,
    };

    static constexpr int PAGE_STEP = 1;
    static constexpr int PAGE_SIZE = 7;

    /// In the deployment's layout, whose pane and page buttons it binds.
    HeroGrid(ui::Controls tab, Order order);
    HeroGrid(const HeroGrid&) = delete;
    HeroGrid& operator=(const HeroGrid&) = delete;

    void ParseData(Heroes heroes);
    bool IsEmpty() const { return heroes_.empty(); }
    void DisposeCells();

    Multicast<Ref<data::HeroData>> OnTapped;
    /// With the hero's cell.
    Multicast<Ref<ui::DisplayNode>, Ref<data::HeroData>> OnHeld;

private:
    Ref<ui::HeroDragItemUI> MakeCell(const Ref<data::HeroData>& hero);
    void RefreshScrollPan();
    Ref<ui::DisplayNode> showHeroItem(int column);
    /// The first column in view, and the last that can be.
    int CurrIndex() const;
    int LastIndex() const { return std::max(Count(heroes_) - PAGE_SIZE, 0); }
    void Turn(int by);
    void updateNavButtons();

    ui::Controls tab_;
    Order order_;
    Ref<ui::UEScrollPan> pane_;
    Heroes heroes_;
    std::vector<Ref<ui::HeroDragItemUI>> cells_;
};

}  // namespace tarvex::game
