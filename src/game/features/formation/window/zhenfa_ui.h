#pragma once

#include <functional>
#include <vector>

#include "core/util/hash_map.h"
#include "game/features/formation/formation_control.h"
#include "game/toolkit/forms/form.h"
#include "game/toolkit/forms/nav_operation.h"

namespace tarvex::data {
class Formation;
class FormationBuffItem;
}  // namespace tarvex::data

namespace tarvex::game {

class TabUIBuzhen4;
class TabUIFormationBuff;

/// The formation window: a column of tabs, and the content of one. Behind the deployment tab lies the 3D formation; the
/// partners and the linked formations are the scripts'. Its two native tabs live until it is disposed.
class ZhenfaUI final : public ui::Form {
public:
    static constexpr int TAB_BUZHEN = 1;     ///< Deployment.
    static constexpr int TAB_ZHENFA = 2;     ///< Formation buffs.
    static constexpr int TAB_ZHUGONGJI = 3;  ///< Lord skills, which has no content.
    static constexpr int TAB_HUOBAN = 4;     ///< Partners.
    static constexpr int TAB_LIANZHEN = 5;   ///< Linked formations.

    using DelegateHeroCallback = std::function<void()>;
    /// Hears true from the save button, and false from the way back.
    using SaveCallback = std::function<void(bool save)>;

    static void Describe();

    ZhenfaUI();

    // The tab of a window that is still open wins over the one asked for.
    using Form::Show;
    void Show() override;
    void ShowUI(int tabType);
    /// The way back calls `callback` and closes the window, and does not leave the screen.
    void ShowWithCallback(DelegateHeroCallback callback, int tabType);
    /// For a caller that edits the formation as a step of its own, and closes the window itself.
    void ShowWithSaveable(SaveCallback saveFormationCallback);

    /// Shows a tab, and makes it the start of the trail that the back button retraces.
    void ClickTab(int tabType);
    void ShowTab(int tabType);
    /// One step back on the trail. From its start, out of the window.
    void goBackScene();
    /// Lets the 3D formation show, and take touches.
    void HideBackground();
    void ShowBackground();

    /// Hands the keys to a tab's content.
    void selectTab(int tabType);
    /// Shows or clears the look of the keys' focus. An `index` into the tab column moves it; -1 does not.
    void setBtnSelect(int index, bool flag);

    ui::NavOperationManager& Trail() { return trail_; }
    /// Whether a window that the deployment tab has opened wants the keys.
    bool HasPopup() const;

    /// Always the first army, whatever has been set.
    Ref<data::Formation> CurrSelectedFormation() const;
    void SetCurrSelectedFormation(const Ref<data::Formation>& formation) { selectedFormation_ = formation; }

    /// The army that was current when a tab was last clicked.
    int CurrFormationTabIndex = 0;
    /// The buff that the buff tab works on.
    Ref<data::FormationBuffItem> CurrSelectedFormationBuff;
    FormationControl currentState = FormationControl::BuffButton;
    Ref<ui::UECanvas> mTabContainer;
    Ref<ui::UEImageBox> img_mask;
    Ref<TabUIBuzhen4> mUIFormation;

private:
    void OnInit() override;
    void OnShow() override;
    void OnClose() override;
    void OnClosed() override;
    void OnDispose() override;
    bool OnKey(Key key) override;

    void BindTabs();
    int OpeningTab() const;
    void ShowOpeningStep();
    void LeaveTab();
    void EnterTab();
    void EnterBuffTab();
    void LeaveWindow();
    void TellSaver(bool save);
    void SteerPartners(Key key);
    void SteerTabColumn(Key key);

    HashMap<int, Ref<ui::UEToggleButton>> tabs_;
    /// The tabs that the keys can reach, and the one of them that has the focus.
    std::vector<int> tabList_;
    int focusedTab_ = 0;
    int openingTab_ = TAB_BUZHEN;
    /// 0 before the first.
    int shownTab_ = 0;
    ui::NavOperationManager trail_;
    Ref<TabUIFormationBuff> buffTab_;
    ui::Script partnerTab_, linkedTab_;
    DelegateHeroCallback onBack_;
    SaveCallback onSave_;
    Ref<data::Formation> selectedFormation_;
};

}  // namespace tarvex::game
