#pragma once

#include <string>
#include <vector>

#include "ui/widgets/buttons.h"
#include "ui/widgets/cursor.h"
#include "ui/widgets/manager.h"

namespace tarvex::ui {

/// Boards of text that keep themselves on the screen. They all close on the first release that comes half a second or
/// more after the last `show`. Positions count from the screen's bottom left corner, where the template is anchored.
/// An index without a board throws.
class WgtExtraTooltip final : public WgtExtraPanel<WgtExtraTooltip> {
public:
    static constexpr const char* kTemplateName = "panel_tooltip";

    struct TooltipBoard {
        /// Stands at the board's top left corner, and shows and hides it.
        Handle<WgtExtraComponent> cmp;
        Handle<widgets::Label> labText;
        Handle<widgets::Sprite> sprBG;
        Handle<WgtExtraButton> btnClose;
    };

    Handle<WgtExtraCursor> cursor;
    std::vector<TooltipBoard> tooltipBoards;

    void initialize() override;
    void starting() override;

    const TooltipBoard& getTooltipBoard(int index) const { return At(tooltipBoards, index); }
    int GetBGWidth(int idx) const;
    int GetBGHeight(int idx) const;
    int GetTextWidth(int idx) const;
    int GetTextHeight(int idx) const;
    void SetBGWidth(int idx, int size) { getTooltipBoard(idx).sprBG->Width = static_cast<float>(size); }
    void SetBGHeight(int idx, int size) { getTooltipBoard(idx).sprBG->Height = static_cast<float>(size); }
    void SetTextWidth(int idx, int size) { getTooltipBoard(idx).labText->Width = static_cast<float>(size); }
    void SetTextHeight(int idx, int size) { getTooltipBoard(idx).labText->Height = static_cast<float>(size); }

    /// Also sizes the board. A backslash followed by "n" starts a line.
    void setText(const std::string& text, widgets::TextEffect effect, int index);
    void setColor(engine::Color color, int index) { getTooltipBoard(index).sprBG->Tint = color; }

    /// Beside the pointer. With `isAbs` the offset shifts the pointer, and otherwise it is a distance from it.
    /// `requireWidth`, unless 0, is the width to keep on the screen in place of the board's own.
    void show(bool show, bool isAbs, float posX, float posY, int index, float requireWidth);
    void showAt(bool show, float posX, float posY, int index);
    void clear();

    /// Frames the sender, if that is a `WgtExtraIconButton2`. Hiding needs no sender.
    void showFrameOfSender(bool show, WgtExtraControl* sender, float xOffset = 0, float yOffset = 0, float xScale = 1,
                           float yScale = 1, float zOffset = 0);

private:
    void OnUpdate() override;
    void SetBoardVisible(int index, bool show);

    double closableFrom_ = 0;
    Handle<widgets::Sprite> senderFrameTemplate_;
    Handle<widgets::Sprite> senderFrame_;
};

}  // namespace tarvex::ui
