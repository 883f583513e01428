/*
 * Steers a selection by keys through two areas, the buttons and activities above and the menu
 * below, and hands it from one to the other. In the upper area currentActSelect_ decides: from 1
 * on the keys go to the activities, below that to the buttons, and currentUpSelect_ keeps its
 * value while an activity is selected. The player form, a pill window and the vitality offer take
 * the keys before either, in that order. When the upper area gives up its selection, it stores
 * what it had, and getSelectArea answers from that.
 */
#include <algorithm>
#include <ranges>

#include "game/shell/hud/main_ui.h"
#include "game/toolkit/forms/purchase_dialogs.h"
#include "ui/core/editor/elements.h"

namespace tarvex::game {
namespace {

using engine::Key;

// The menu's entries count from 1; a currentDownSelect_ of 0 means that the menu has no selection.
constexpr int kDownEntries = 10;
// What lies above and below each column of buildings. Above the last four are the activities, and no button.
constexpr std::array<int, MainUI::kColumns> kButtonAbove = {0, 0, 1, -1, -1, -1, -1};
constexpr std::array<int, MainUI::kColumns> kEntryBelow = {1, 1, 3, 5, 5, 7, 9};

/// Where Left or Right leads from `index`; any other key stays.
int Moved(int index, Key key, int first, int last) {
    if (key == Key::Right) return std::min(index + 1, last);
    return key == Key::Left ? std::max(first, index - 1) : index;
}

}  // namespace

bool MainUI::OnKeyUp_Guide(Key /*keyNum*/) {
    return CallListener("OnKeyUpForGuide") == Value(true);
}

bool MainUI::OnKeyUp_MainVip(Key keyNum) {
    return CallListener("OnKeyUpForVip", {static_cast<int>(keyNum)}) == Value(true);
}

// Without playerUI_, Left, Right and Space answer false even while the upper area has the
// selection. What can answer true is Escape with something to close, Up from an activity, and Down
// from a button at or after kCoinPlus.
bool MainUI::useUpUIKey(Key keyNum) const {
    if (playerUI_) return true;
    if (keyNum == Key::Escape) return IsOfferingVitality() || TopPillWindow().MayBeOpen();
    if (currentActSelect_ >= 1) return keyNum == Key::Up;
    return keyNum == Key::Down && currentUpSelect_ >= kCoinPlus;
}

void MainUI::up_OnKeyUp(Key keyNum) {
    if (playerUI_.OnKeyUp(keyNum)) return;
    if (const ui::ChildWindow pills = TopPillWindow(); pills.MayBeOpen()) {
        // If that one cannot tell, none is known to be open.
        const auto isDone = [&](const ui::ChildWindow& window) { return !pills || window == pills; };
        // The local copy in pills can still take the key after its entry has left the list.
        if (keyNum == Key::Escape) std::erase_if(pillWindows_, isDone);
        pills.OnKeyUpAnyway(keyNum);
    } else if (IsOfferingVitality()) {
        Ref(vitConfirmUI_)->OnKeyUp(keyNum);
    } else if (currentActSelect_ < 1) {
        KeyOnButtons(keyNum);
    } else {
        KeyOnActivities(keyNum);
    }
}

void MainUI::OpenPills() {
    pillWindows_.emplace_back(CallListener("EatPills"));
    std::erase_if(pillWindows_, [](const ui::ChildWindow& window) { return window.HasClosed(); });
}

/// Without an open one, the newest: it may be unable to tell, and then has the keys until the back key.
ui::ChildWindow MainUI::TopPillWindow() const {
    for (const ui::ChildWindow& window : pillWindows_ | std::views::reverse) {
        if (window) return window;
    }
    return pillWindows_.empty() ? ui::ChildWindow() : pillWindows_.back();
}

void MainUI::FocusButton(int index, bool focus) {
    if (index != kNone) buttonListUp_.at(index)->setFocus(focus);
}

void MainUI::SelectActivity(int index) {
    // The field already holds the new index when the listener hears of it. An old value below 1,
    // such as 0, is reported as kNone.
    const int old = std::exchange(currentActSelect_, index);
    CallListener("changeActSelect", {old < 1 ? int{kNone} : old, index});
}

void MainUI::KeyOnButtons(Key keyNum) {
    const int index = currentUpSelect_;
    if (keyNum == Key::Space && index != kNone) {
        const Ref<ui::UETextButton> button = buttonListUp_.at(index);
        button->OnTouchClick(button);
    } else if (keyNum == Key::Down && index >= kCoinPlus) {
        SelectActivity(1);
        FocusButton(index, false);
    } else if (const int next = Moved(index, keyNum, kHead, kGoldPlus); next != index) {
        currentUpSelect_ = next;
        FocusButton(next, true);
        FocusButton(index, false);
    }
}

void MainUI::KeyOnActivities(Key keyNum) {
    const int index = currentActSelect_;
    if (keyNum == Key::Space) {
        CallListener("selectTarget", {index});
    } else if (keyNum == Key::Up) {
        currentUpSelect_ = index == 1 ? kCoinPlus : kGoldPlus;
        FocusButton(currentUpSelect_, true);
        CallListener("changeActSelect", {int{kNone}, int{kNone}});
        SelectActivity(kNone);
    } else if (const int next = Moved(index, keyNum, 1, actListCount_); next != index) {
        SelectActivity(next);
    }
}

void MainUI::down_OnKeyUp(Key keyNum) {
    const int old = currentDownSelect_;
    if (keyNum == Key::Space) {
        CallMenu("OnItemClick", {old});
        return;
    }
    // At entry 10, Right stays at 10, and the menu is still told of a change from 10 to 10.
    currentDownSelect_ = Moved(old, keyNum, 1, kDownEntries);
    CallMenu("dealWithSelectChange", {old, currentDownSelect_});
}

// ---- Handing the keys over ----

void MainUI::initMenuSelect(int lastSelect, bool isUp, bool flag) {
    // Column 2 leads down to entry 3 and up to button 1. Column 3 leads down to entry 5 and, with
    // no button above it, up to the first activity. Without flag the area gives its selection up,
    // and lastSelect plays no part.
    if (!isUp) return initSelect(flag ? At(kEntryBelow, lastSelect) : 0, flag);
    if (!flag) return initUpSelect(false);

    currentUpSelect_ = At(kButtonAbove, lastSelect);
    if (currentUpSelect_ != kNone) return initUpSelect(true);
    currentUpSelect_ = kCoinPlus;
    SelectActivity(1);
}

void MainUI::initSelect(int targetSelect, bool flag) {
    if (flag) currentDownSelect_ = std::max(1, targetSelect);
    // Has to come before the field is cleared below, because the menu is told which entry had the
    // selection.
    CallMenu("initSelect", {currentDownSelect_, flag});
    if (!flag) lastDownSelect_ = std::exchange(currentDownSelect_, 0);
}

void MainUI::initUpSelect(bool flag) {
    if (flag) return FocusButton(currentUpSelect_, true);
    lastActSelect_ = currentActSelect_;
    lastUpSelect_ = std::exchange(currentUpSelect_, kNone);
    // While an activity is selected no button has the focus, so there is none to take away.
    if (lastActSelect_ >= 1) return SelectActivity(kNone);
    currentActSelect_ = kNone;
    FocusButton(lastUpSelect_, false);
}

int MainUI::getSelectArea() const {
    if (lastActSelect_ > 0) return 2;
    return lastUpSelect_ == kHead ? -2 : lastUpSelect_ - 1;
}

}  // namespace tarvex::game
