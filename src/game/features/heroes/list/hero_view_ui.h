#pragma once

#include <array>

#include "game/toolkit/forms/form.h"

namespace tarvex::data {
class HeroData;
class HeroGroupConfig;
class PropsItemData;
}  // namespace tarvex::data
namespace tarvex::protocol {
struct HeroView;
}
namespace tarvex::ui {
class UEScrollPanEx;
}

namespace tarvex::game {

class HeroBaseCell;
class HeroInfoUI;
class HeroViewCell;
class HeroViewCellInactive;

/// The hero list. Its four sections are the heroes by duty, the atlas of all heroes, the awakening list and the
/// recommended line-ups; a column of tabs narrows the first three. Other screens open it to let the player pick a hero.
/// A hero's cell is made when it first comes into view, and kept until the form closes.
class HeroViewUI final : public ui::Form {
public:
    using Hero = Ref<data::HeroData>;
    using DelegateHeroSelect = std::function<void(const Hero&)>;
    using DelegateHeroSelectWithJudge = DelegateHeroSelect;
    /// True hides the hero.
    using DelegateHeroFilter = std::function<bool(const Hero&)>;

    /// Values of `state`: the list is in front, or the detail form that it has opened.
    static constexpr uint8_t STATE_HEROVIEW = 0, STATE_HEROINFO = 1;

    static void Describe();
    static bool isHasAttendant(const Hero& hero);
    /// The gold that recruiting costs.
    static int getRecallMoney(const Hero& hero);

    HeroViewUI();

    /// Shows it to pick an owned hero other than the one of template `heroID`. The player may recruit meanwhile.
    void ShowSelect(int heroID, DelegateHeroSelect callback, DelegateHeroFilter filter);
    /// The same for an attendant: only owned heroes are listed, and one that has attendants is refused.
    void ShowSelectWithJudge(int heroID, DelegateHeroSelectWithJudge callback, DelegateHeroFilter filter);
    /// Puts the keys' focus on the first hero and keeps it among the heroes. Escape then closes the list.
    void initForYuanfenUI();
    /// Shows it at that tab of the column, unless it has been shown before.
    void ShowTab(uint8_t typeHero);
    /// `onBack` runs after the back button.
    void ShowTabInLua(uint8_t typeHero, Action onBack);

    // A position counts the heroes that the grid lists; one outside them is ignored.
    void showHeroSelect(int position);
    void touchClickHero(int position);
    /// Has another form closed along with this one.
    void logUI(const Ref<VxUIFormBase>& form);

    /// Shows the selected line-up, and asks the server about its chest.
    void InitTuijian();
    void tuijianBaoxiangClick();

    /// For scripts.
    Ref<VxUIFormBase> heroGroup;
    uint8_t state = STATE_HEROVIEW;
    /// The tutorial has pointed at an attendant.
    bool hero_equip_more_guided = false;

private:
    enum Section { kAllHeroes, kAtlas, kAwakening, kLineUps };

    struct HeroDataNode {
        Hero data;
        /// Empty until the hero first comes into view.
        Ref<HeroBaseCell> node;
    };

    /// The screen whose form it is, unless it picks a hero or a script has opened it.
    static constexpr const char* kScreen = "StateHeroView";
    static constexpr int kAtlasColumns = 6;
    static constexpr std::array kTabs = {"tbn_shangzhen", "tbn_suicong", "tbn_huoban", "tbn_weiyong", "tbn_weide"};
    /// The red dot that says that a hero can be recruited.
    static constexpr const char* kRecruitMark = "img_wytixing";
    /// What a layout may say of a tab without heroes.
    static constexpr const char* kNobody = "lbl_noitem";

    // The frame: hero_view_ui.cpp
    void OnInit() override;
    void OnShow() override;
    void OnDispose() override;
    bool OnKey(Key key) override;
    void GoBack();
    void CloseForCity();
    void ShowSection();
    void ShowCurrentTab();
    void OnKeyAtTabs(Key key);
    void MoveFocus(int position);
    /// Whether the grid shows `heroList_`.
    bool IsListShown() const { return sections_.Current() == kAllHeroes || sections_.Current() == kAwakening; }
    bool IsPicking() const { return eventHeroSelect_ || eventHeroSelectWithJudge_; }

    // The list and its grid: hero_view_ui_grid.cpp
    void BindGrid();
    void LoadHeros();
    void SortHeros();
    void FilterHeros();
    /// After a visit to a form that may have changed the heroes. It stays where it was scrolled to.
    void FilterAgain();
    /// Fills a hero's cell again.
    void ShowChange(int templateID);
    /// Fills the cell of the hero to whom these soul stones belong, if the player has yet to recruit him.
    void ShowSouls(const Ref<data::PropsItemData>& stack);
    bool IsOffered(const Hero& hero) const;
    void RefreshScrolPan();
    Ref<DisplayNode> OnChildEnterBounds(int column, int row);
    /// Empty outside the listed heroes.
    Ref<HeroBaseCell> CellAt(int position);
    Ref<HeroBaseCell> CreateHeroCell(const Hero& hero);
    void OnCellTap(const Ref<HeroBaseCell>& cell);
    HeroDataNode* NodeOf(int templateID);

    // Taps on heroes: hero_view_ui_clicks.cpp
    void OnHeroClick(int templateID);
    void OnOwnedHeroClick(const Hero& hero);
    void Recruit(const Hero& hero);
    void UpadateRecallHero(const Hero& hero, const Ref<protocol::HeroView>& view);
    void TakeInRecruits();
    void ReloadHeros();
    void GoToHeroInfo(Hero hero, bool isAtlas, std::optional<int> tab = {});
    void initInfoHeroList(HeroInfoUI& detail, bool isAtlas) const;
    void CloseView();

    // The atlas and the line-ups: hero_view_ui_atlas.cpp
    void RefreshAtalasScrolPan();
    Ref<DisplayNode> AtlasCellAt(int position);
    Ref<DisplayNode> createAtalasHeroNode(const Hero& preview);
    Ref<data::HeroGroupConfig> CurrentLineUp() const;
    /// Says whether the player owns the hero.
    bool ShowLineUpSlot(int slot, const std::string& templateID);
    void ShowChest(std::optional<int> chestState) const;

    // The way back from other screens, and the tutorial: hero_view_ui_returns.cpp
    void ResumeErrand();
    void GuideAtCell(const data::HeroData& hero, int column, int row);
    void GuideOnShow();
    void PointAtHero(const std::string& function, int templateID) const;
    static void EndAttendantGuide();

    ui::TabBar sections_, tabs_, lineUps_;
    Ref<ui::UEScrollPanEx> grid_;
    Ref<ui::UICompment> focusFrame_;
    /// The cells of all heroes are clones of these.
    Ref<HeroViewCell> ownedCell_;
    Ref<HeroViewCellInactive> missingCell_;
    /// The tab of the column that the form opens on.
    int tabIndex_ = 0;
    /// The position that has the keys' focus; -1 while the tabs have it.
    int currentSelect_ = -1;
    bool isSubView_ = false;
    bool loaded_ = false;

    int selectedHeroID_ = 0;
    DelegateHeroSelect eventHeroSelect_, eventHeroSelectWithJudge_;
    DelegateHeroFilter filterDelegate_;
    Action onBackCallback_;

    std::vector<HeroDataNode> heroList_;
    std::vector<Hero> atalasHeroList_;
    std::vector<Ref<DisplayNode>> atalasHeroNode_;
    /// What the grid lists, as places in `heroList_` or in `atalasHeroList_`.
    std::vector<size_t> heroIndexDisplay_;
    /// The cell that was tapped last, whose highlight stays on.
    Weak<HeroBaseCell> previousSelectedNode_;
    std::vector<Weak<VxUIFormBase>> logged_;
};

}  // namespace tarvex::game
