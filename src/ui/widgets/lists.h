#pragma once

#include <string>
#include <vector>

#include "ui/widgets/control.h"

namespace tarvex::widgets {
class ScrollBar;
}

namespace tarvex::ui {

class WgtExtraButton;

/// Moves the scroll bar beside it while its child "btn_up" or "btn_down" is held. They are hidden while the bar is.
class WgtExtraScrollBarControl final : public WgtExtraControl {
public:
    void initialize() override;
    void starting() override;

    void onBtnUpPressed(WgtExtraControl* /*sender*/, bool isPressed) { isUp_ = isPressed; }
    void onBtnDownPressed(WgtExtraControl* /*sender*/, bool isPressed) { isDown_ = isPressed; }

private:
    using PressHandler = void (WgtExtraScrollBarControl::*)(WgtExtraControl*, bool);

    void OnFixedUpdate() override;
    WgtExtraButton* Connect(const char* name, PressHandler handler);
    void ShowButtons(bool show);

    Handle<WgtExtraButton> btnUp_, btnDown_;
    Handle<widgets::ScrollBar> scrollBar_;
    bool isUp_ = false;
    bool isDown_ = false;
};

/// Lets the wheel move the slider beside it.
class WgtExtraSliderScrollControl final : public engine::Component {
public:
    float scrollWheelFactor = 1;

    void OnScroll(float delta);
};

/// Goes after a popup list on its entity: strips the language markers from the list as it opens, and reports choices.
class WgtExtraPopupList final : public WgtExtraControl {
public:
    /// These are not reported to the manager.
    Callbacks<const std::string&> selectionChangeCallbacks;

    void terminate() override;
    void OnClick() override;
    void OnSelectionChange(const std::string& selectedItem = {});
};

/// A grid of copies of one cell, to the right of and below its entity, named after the cell and their index.
class WgtExtraHyperList final : public WgtExtraComponent {
public:
    enum class FILL_DIRECTION { HORIZONTAL, VERTICAL };

    FILL_DIRECTION fillDirection = FILL_DIRECTION::HORIZONTAL;
    int rowCount = 0;
    int columnCount = 0;
    float cellWidth = 0;
    float cellHeight = 0;
    Handle<Entity> cell;
    std::vector<Handle<Entity>> cells;

    void initialize() override;
    void createCells();
    void clearCells();

private:
    void AddCell(int row, int column);
};

}  // namespace tarvex::ui
