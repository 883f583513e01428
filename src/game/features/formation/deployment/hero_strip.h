#pragma once

#include "game/toolkit/forms/controls.h"
#include "game/toolkit/lists/hero_page_list.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::ui {
class HeroDragItemUI;
}

namespace tarvex::game {

/// The deployment tab's pages of heroes who wait for a place, and the keys' selection among them. The strongest comes
/// first, at the right; attendants come last.
class HeroStrip {
public:
    using Heroes = std::vector<Ref<data::HeroData>>;
    using PageList = ui::HeroPageList<Ref<data::HeroData>>;

    static constexpr int HERO_PAGE_SIZE = 9;

    /// In the layout of the deployment tab, whose page buttons it binds.
    HeroStrip(ui::Controls tab, Heroes heroes);
    HeroStrip(const HeroStrip&) = delete;
    HeroStrip& operator=(const HeroStrip&) = delete;

    /// For its touch events.
    PageList& Pages() { return *pages_; }
    bool IsEmpty() const { return heroes_.empty(); }

    /// From the first page.
    void Show();
    /// Other heroes, on the same page if that is left.
    void Refresh(Heroes heroes);
    /// To the following page, which lies to the left, and back.
    void navLeft();
    void navRight();

    /// Empty when the list has shrunk past the selection.
    Ref<data::HeroData> Selected() const;
    /// To the next hero, or with -1 the one before, turning the page if need be. It stops at the ends.
    void MoveSelection(int by);
    void RaiseSelected(bool raised);

private:
    void updateNavButtons();

    ui::Controls tab_;
    Heroes heroes_;
    Ref<PageList> pages_;
    int selected_ = 0;
    Weak<ui::HeroDragItemUI> raised_;
};

}  // namespace tarvex::game
