#pragma once

#include "game/toolkit/forms/form.h"

namespace tarvex::game {

/// The friends' window. No server knows of friends, so its lists hold numbered placeholder rows. It is the page of a
/// screen, which its buttons leave.
class BuddyUI final : public ui::Form {
public:
    static constexpr int TAB_BUDDY = 1, TAB_BATTLE = 2, TAB_REPORT = 3;

    static void Describe();

    BuddyUI();

private:
    void OnInit() override;
    void OnEscape() override { Press("btn_fanhui"); }

    /// Each time with a new page.
    void ShowTab(int tabType);

    ui::TabBar tabs_;
};

/// The search for friends, which finds placeholder rows whatever is typed.
class BuddySearchUI final : public ui::Form {
public:
    BuddySearchUI();

private:
    void OnInit() override;
    void OnEscape() override { Close(); }
};

}  // namespace tarvex::game
