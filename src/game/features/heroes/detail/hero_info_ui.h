#pragma once

#include "game/toolkit/forms/form.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::ui {
class VxUIHeroCard;
}

namespace tarvex::game {

class HeroInfoPage;
struct HeroSoulAcquireContext;
class TabUIHeroValue;

/// One hero in detail: a column of tabs beside one page at a time. The attributes, skills, relations and attendants
/// pages are `HeroInfoPage`s; practice and awakening belong to the scripts. It opens on the tab that
/// `HeroInfoContext::mCurrTab` names. Fill `heroList` and `heroIndex` before showing it.
class HeroInfoUI final : public ui::Form {
public:
    using DelegateClose = std::function<void()>;
    using DelegateHeroCallback = std::function<void(const Ref<data::HeroData>&)>;
    using BaseClose = std::function<void(const Ref<DisplayNode>& form)>;

    static constexpr int TAB_BIG_HERO = 1, TAB_BIG_PRACTICE = 2, TAB_BIG_PRACTICE_DETAIL = 3, TAB_WAKE_UP = 4;

    static constexpr int TAB_HEROVALUE = 1, TAB_SKILL = 2, TAB_DESTINY_MAIN = 3;
    /// The relations page as a detour from the attributes page, to which Back returns.
    static constexpr int TAB_DESTINY = 4;
    /// Only a caption.
    static constexpr int TAB_ACCOMPANY = 5;
    static constexpr int TAB_ACCOMPANY_MAIN = 8, TAB_PRACTICE = 9, TAB_WAKEUP = 10;

    static void Describe();

    // Without `atlas`, which says that the hero is only looked at, the mode is that of the form below.

    HeroInfoUI();
    /// `onClose` is called however the form closes.
    HeroInfoUI(Ref<data::HeroData> shown, BaseClose onClose, bool atlas);
    HeroInfoUI(Ref<data::HeroData> shown, int tab);
    /// The close button closes `parent` too.
    HeroInfoUI(const Ref<VxUIFormBase>& parent, Ref<data::HeroData> shown, int tab, bool dimmed);

    using Form::Show;
    void Show() override;
    void Show(Ref<data::HeroData> shown, int tab);
    /// For a player who comes back to that tab: also reopens the popups from which he had left to fetch something.
    void ShowAgain(int tab);
    /// `onBack` is called when Back closes the form. Opens on the tab that is set, and reopens the page's own popups,
    /// but not the ways to get something.
    void ShowWithEvent(DelegateClose onBack);
    /// For a look at a hero while the popups of another may wait for the player: they still do when this has closed.
    void ShowInPassing();
    /// `onBack` gets the hero that is shown by then.
    void ShowWithHeroCallBack(DelegateHeroCallback onBack);
    using Form::Close;
    void Close() override;
    /// Closes `parentUI` too.
    void CloseWithHeroViewUI();

    /// Pages through all the player's heroes, from the one that is shown.
    void PageThroughOwnHeroes();
    /// Whether `heroList` has a hero before (-1) or after (1) the one that is shown.
    bool HasNeighbour(int by) const;
    /// Makes that one `hero`. False when there is none.
    bool StepHero(int by);

    void ShowTab(int tab);
    void ShowBigTab(int bigTab);
    void ShowHelpTab() const;
    /// `topic` is empty for the form as a whole, or else begins with a comma.
    static void ShowHelp(const std::string& topic);

    // ---- For the pages ----

    /// Brings the hero's card there from the page before, since a new one is empty until its model has loaded.
    const Ref<ui::VxUIHeroCard>& ShowCardIn(const Ref<ui::UICompment>& place, const Ref<data::HeroData>& shown);
    void CheckAttendantRedDot(const Ref<data::HeroData>& currentHero) const;
    void updateYuanfenRedDot() const;
    /// Whether a free hero of the list is the special attendant for a free slot of the hero.
    bool isAvailableAttendant() const;
    /// Hands the keys to the page, or takes them back for the tabs.
    void subViewBtnSelect(bool flag);
    /// Has another form closed along with this one.
    void logUI(const Ref<VxUIFormBase>& form) { logged_.push_back(form); }
    /// The cover that keeps touches off while gains fly.
    void ShowCover(bool show) const;
    /// Empty on any other tab.
    Ref<TabUIHeroValue> AttributesPage() const;

    void OnKeyDown(Key key) override;

    Ref<data::HeroData> hero;
    /// When empty there is no paging.
    std::vector<Ref<data::HeroData>> heroList;
    /// -1 if the list lacks the hero. There is no paging then, either.
    int heroIndex = 0;
    /// The hero list that opened it, and the form that it was opened over.
    Weak<VxUIFormBase> parentUI, parentForm;
    /// Whether the keys go to the page rather than to the tabs.
    bool tabSelect = false;
    bool opacity = false;
    /// For scripts.
    bool isNeedRefreash = false;
    /// Where the pages lie, the area around them, where the awakening page lies, and the mark on its button.
    Ref<ui::UICompment> mTabContainer, cav_nr, cav_WakeUp, btn_WakeUp_Warn;
    /// Where the layout has the star-up's sparkle, and its column of stars.
    float startX = 0, startY = 0, startXCanvas = 0, startYCanvas = 0;

private:
    struct Tab {
        int key;
        const char* button;
    };

    void OnInit() override;
    void OnShow() override;
    void OnClosed() override;
    void OnDispose() override;
    bool OnKey(Key key) override;

    static void ShareMode();
    void InitBigTab();
    void ChangeBigTab(int bigTab);
    void RefreshBtnWakeUp() const;
    void InitUI();
    void RegisterTabs();
    void SelectTabButton(int tab);
    void OpenPage(int tab);
    /// The card stays, for the next page.
    void ClosePage();
    void DropCard();
    void ReopenOnPage();
    void ReopenWayOn(const HeroSoulAcquireContext& errand);
    void NoteWayBack() const;
    void GoBack();
    void LeaveForCity();

    void MoveAmongTabs(int by);
    void subViewKeyUp(Key key);

    // The scripts' pages
    void ShowPracticeUI();
    void ShowPracticeDetailUI();
    void ShowWakeUpUI();
    void BindPracticeArrows();
    void NavShow() const;
    /// That of the current tab, if it is one of theirs.
    ui::Script CurrentScriptPage() const;
    void ReleaseScriptPages();

    bool isAtlas_;
    BaseClose baseClose_;
    DelegateClose eventCloseCurrent_;
    DelegateHeroCallback heroCallback_;

    std::vector<Tab> tabs_;
    /// A place in `tabs_`.
    int currentTab_ = 0;
    int currBigTab_ = 0;
    Ref<HeroInfoPage> page_;
    Ref<ui::VxUIHeroCard> card_;
    Weak<data::HeroData> heroOnCard_;
    ui::Script luaPractice_, luaPracticeDetail_, wakeupUI_;
    std::vector<Weak<VxUIFormBase>> logged_;
};

}  // namespace tarvex::game
