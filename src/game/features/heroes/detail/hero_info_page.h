#pragma once

#include "game/toolkit/forms/form_panel.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::game {

class HeroInfoUI;

/// The base of the hero detail form's pages. It runs the header that they share ("wujiang/hero_page.inc.lua"): the
/// card, name, experience and power of the hero, and the arrows that page through the form's heroes.
///
/// The form owns it and hands it the keys. Escape, and Left where the focus has nowhere to go, hand them back.
class HeroInfoPage : public ui::FormPanel {
public:
    /// The arrows, which are already a row of the focus table.
    static constexpr const char *kPreviousArrow = "btn_shangyige", *kNextArrow = "btn_xiayige";

    static void Describe();

    /// Throws once the form is gone.
    Ref<HeroInfoUI> HostForm() const;

    void OnLeftNav() { TurnPage(-1); }
    void OnRightNav() { TurnPage(1); }
    /// Shows or hides the focus highlight, as the keys come from the form's tabs or go back to them.
    virtual void setCurrentBtn(bool flag);
    /// Whether something opened from the page gets all keys, also while the tabs have the highlight.
    virtual bool HasWindow() const { return HasOpenChild(); }
    /// Draws the hero's power again.
    void updateCombat();

    /// Replaced by paging.
    Ref<data::HeroData> hero;
    /// The hero is only looked at, and may not be the player's.
    const bool isAtlas;

protected:
    /// The header's controls whose names differ from layout to layout.
    struct HeaderNames {
        const char* card = "cav_wujiangkapaidi";
        const char* name = "lbl_wujiangmingzi";
        const char* gauge = "gag_exp2";
        /// Shows the experience tip while it is pressed. Without one, the gauge tells the experience for the level.
        const char* tipArea = "cav_chumoquyu";
    };

    /// A subclass ends its constructor with `StartFocusAt` and its first `ShowHero`.
    HeroInfoPage(std::string_view layout, HeroInfoUI& form, Ref<data::HeroData> shown, bool atlas, HeaderNames names);

    /// Fills the whole page for `hero`, beginning with `ShowHeader`. Called after each paging step.
    virtual void ShowHero() = 0;
    /// Shows what has become of the same hero, after a reconnection. What has been opened from the page stays in force.
    virtual void Refresh() { ShowHero(); }
    /// Whether the figures are to wait for an effect.
    virtual bool KeepsOldFigures() const { return false; }
    /// Before a step is tried; `by` is -1 or 1.
    virtual void OnPaging(int /*by*/) {}

    /// On the form's tabs.
    void ShowRedDots();
    /// Also refreshes the red dots. The header follows the server's changes to the hero by itself.
    void ShowHeader();
    /// Where the highlight appears when the page next gets the keys.
    void StartFocusAt(std::string stop) { restingFocus_ = std::move(stop); }
    bool HasKeys() const { return hasKeys_; }
    bool IsOnArrow() { return Focus().Current() == kPreviousArrow || Focus().Current() == kNextArrow; }
    /// For what may run after the form has gone.
    Ref<HeroInfoUI> HostFormIfAny() const { return form_.Lock(); }

    bool OnKey(Key key) override;
    void OnEscape() override;

private:
    void BindArrows();
    void BindExperienceTip();
    void TurnPage(int by);
    void ShowArrows();
    void ShowFigures();

    Weak<HeroInfoUI> form_;
    HeaderNames names_;
    Ref<DisplayNode> experienceTip_;
    std::string restingFocus_;
    bool hasKeys_ = false;
};

/// The sound of a button, for what is tapped but is none.
void PlayTapSound();
/// For an effect that a layout may have: it rests there, hidden, for scripts to show.
void PlaceHidden(const Ref<ui::UICompment>& effect, ui::Point2D place, float scale);
/// Lets a paging arrow sway without end: the previous one to the right (`by` is -1), the next one to the left.
void SwayArrow(ui::UICompment& arrow, int by);

}  // namespace tarvex::game
