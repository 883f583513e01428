#pragma once

#include "game/features/items/common.h"
#include "game/toolkit/forms/form_panel.h"

namespace tarvex::game {

inline constexpr const char* kItemUseStep = "GUIDE_INDEX_ITEM_USE";

/// The bag's popup about one stack, from which it is sold, used, opened or composed. It follows the stack's count and
/// closes once that has run out, though not while a window that it has opened is still there.
class PropsInfoUI final : public ui::FormPanel {
public:
    /// `handler` is called once, as it closes.
    explicit PropsInfoUI(Action handler);

    /// It must have its parent by now.
    void Show(const Stack& entry, bool smooth);
    void Close() override;

    static bool isCanLongTouch(const Stack& entry) { return entry->itemView->templateId == "exp2"; }
    /// Uses one after another, until none is left or the popup closes.
    void UseItemAutoStart();

private:
    void initData();
    void ShowValidity();
    void ShowButtons();
    void OnItemSaled(const Stack& entry);
    void OnExpChange();

    void OnSellClick();
    void showPropsDetailUI();
    void useItem();
    void SendUse();
    void OpenChest();
    void Compose();
    void OpenSubWindow(const ui::ChildWindow& window);
    void CloseIfUsedUp();

    void OnEscape() override;

    Action handler_;
    Stack propsData_;
    ui::ChildWindow propsDetailUI_, propsSellUI_;
    float baseX_;  ///< Where the layout's root rests.
    int64_t lastExp_;
    /// A request is on its way. Its pushes come first, and must not close the popup before the reply has been shown.
    bool usingItem_ = false;
};

}  // namespace tarvex::game
