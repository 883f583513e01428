#pragma once

#include <array>

#include "core/util/routine.h"
#include "game/toolkit/forms/child_window.h"
#include "game/toolkit/forms/form_base.h"
#include "game/toolkit/helpers/lifetime.h"

namespace tarvex::protocol {
struct BuyMilitaryOrderView;
}

namespace tarvex::ui {
class UEImageBoxEx;
class UETextButton;
class UILabel;
class VitConfirmUI;
}  // namespace tarvex::ui

namespace tarvex::game {

/// The HUD of the main city: the lord, the purse and two menus. While it shows it follows the player's data; touches
/// that miss its controls go on to the city. Scripts build the menus: "script.State.StateMain.MainMenuUI" the one at
/// the bottom, and the form's listener, "script.State.StateMain.MainUI", the list of activities. Frame thread only.
class MainUI final : public ui::VxUIFormBase {
public:
    using Key = engine::Key;
    enum class Money { Coins, Gold };

    /// Of the city's rows of buildings, from which the keys come.
    static constexpr int kColumns = 7;
    /// Of one entry in the list of activities.
    static constexpr int kActivityWidth = 65;

    Ref<lua::LuaTable> listener;
    /// For the scripts' own use.
    Ref<ui::UICompment> statusbar;
    Multicast<const Ref<ui::VxUIFormBase>&> eventDispose;

    static void Describe();
    /// The one that was built last, until it is disposed.
    static Ref<MainUI> selfVxUI();
    static void SetSelfVxUI(const Ref<MainUI>& hud);
    /// Lets the listener of that one redraw the charge button.
    static void updateChargeBtn();
    /// Shrinks `target`, or else `btn` itself, while `btn` is pressed.
    static void TouchScale(const Ref<ui::UICompment>& btn, float scale, const Ref<ui::UEImageBoxEx>& target);

    MainUI();

    void Init() override;
    using VxUIFormBase::Show;
    void Show() override;
    void Dispose() override;

    /// Redraws the badges of the VIP level and the first charge.
    void initVip();
    void UpdateSalaryState();
    void OpenPlayerUI();
    void show_FirstChargeUI() { CallListener("showFirstChargeUI"); }
    void dealWithUIEffect(bool flag) { CallMenu("dealWithUIEffect", {currentDownSelect_, flag}); }

    // Keys. The upper area is a row of buttons with the activities below it.

    /// Whether the scripts take the key, for the tutorial or for their VIP popups.
    bool OnKeyUp_Guide(Key keyNum);
    bool OnKeyUp_MainVip(Key keyNum);
    /// Whether the key belongs to the upper area, wherever the selection is.
    bool useUpUIKey(Key keyNum) const;
    void up_OnKeyUp(Key keyNum);
    /// A press matters only to the profile, whose pill panel repeats while Space is held.
    bool useUpUIKeyDown(Key keyNum) const { return keyNum == Key::Space && playerUI_; }
    void up_OnKeyDown(Key keyNum) { playerUI_.OnKeyDown(keyNum); }
    void stopLongTouch();
    void down_OnKeyUp(Key keyNum);

    /// With `flag` the upper area or the lower menu gets the keys, near that column; without, it gives them up.
    void initMenuSelect(int lastSelect, bool isUp, bool flag);
    void initSelect(int targetSelect, bool flag);
    void initUpSelect(bool flag);
    /// By how many columns the selection shifts as it leaves the upper area, or the lower menu.
    int getSelectArea() const;
    int getDownSelectArea() const { return (lastDownSelect_ - 1) / 2 - 2; }

private:
    using Arguments = std::vector<Value>;
    enum UpButton { kNone = -1, kHead, kVitalityPlus, kCoinPlus, kGoldPlus };

    void OnInit() override;
    void OnShow() override;
    void OnClose() override;
    void OnDispose() override;

    // Building
    void InitHead();
    void InitMenus();
    void InitButtons();
    void AskForNameIfDue();
    void SlideActivitiesIn();
    void CollapseActivities();
    Ref<ui::UILabel> Label(std::string_view name) const;

    // A function that the scripts lack is skipped, and an error is logged; both give null.
    Value CallListener(const std::string& name, Arguments arguments = {}) const;
    Value CallMenu(const std::string& name, Arguments arguments = {}) const;
    /// Passes the menu's instance, rather than the table that holds the function.
    void CallMenuHook(const std::string& name, Arguments arguments = {}) const;

    // Values
    void Subscribe();
    void ShowValues();
    void UpdateRoleNameHead();
    void UpdateRmby() { StartCounting(Money::Gold); }
    void UpdateGold() { StartCounting(Money::Coins); }
    void UpdateExp();
    void UpdateRoleLevel();
    void UpdateVip();
    void UpdateRank();
    void UpdateMedNum();
    void UpdateCombatPower();
    void setHeadImg();
    void ShowExp(int needed);
    void ColorRank();
    void setMoneyText(Money type, int64_t value);
    int64_t getMoneyText(Money type) const;
    void StartCounting(Money type);
    static Routine MoneyChange(Ref<MainUI> hud, Money type);

    void ReqBuyVit();
    void OfferVitality(const protocol::BuyMilitaryOrderView& offer);

    // Keys
    bool IsOfferingVitality() const;
    void OpenPills();
    ui::ChildWindow TopPillWindow() const;
    void KeyOnButtons(Key keyNum);
    void KeyOnActivities(Key keyNum);
    void FocusButton(int index, bool focus);
    void SelectActivity(int index);

    // The tutorial's hints
    void initGuide();
    void HintAtMenu(int entry, float x, float y, bool forced = false);
    /// False, with nothing shown, unless the lower menu is folded.
    bool HintAtFoldedMenu(int entry, bool forced = false);

    Ref<lua::LuaTable> mainMenuUI_;
    Value menu_new_;
    Ref<ui::VitConfirmUI> vitConfirmUI_;
    ui::ChildWindow playerUI_;
    /// What the scripts have opened, newest last. Some come up only with the server's answer.
    std::vector<ui::ChildWindow> pillWindows_;
    /// From each showing to the next hiding.
    ui::Lifetime shown_{this};

    /// By `Money`.
    std::array<int, 2> runningCounts_{};

    std::array<Ref<ui::UETextButton>, kGoldPlus + 1> buttonListUp_;
    int actListCount_ = 0;
    /// Where the list of activities starts out.
    float foldedActivitiesX_ = 0;
    int currentUpSelect_ = kNone, lastUpSelect_ = kNone;
    /// Activities and the entries of the lower menu count from 1.
    int currentActSelect_ = kNone, lastActSelect_ = kNone;
    int currentDownSelect_ = 0, lastDownSelect_ = 0;
};

}  // namespace tarvex::game
