#pragma once

#include <vector>

#include "game/toolkit/controls/text_displays.h"
#include "ui/core/text/rich_text_layer.h"

namespace tarvex::ui {

struct RichTextLabelData;

/// Rich text that can say where it was tapped, so that its owner can follow a link. The text is drawn from the origin;
/// the owner sets the bounds, which are what takes the tap.
class ChatRichTextLabel final : public ChatRichTextField {
public:
    // The outline's passes and colour.
    static constexpr int BORDERTIMES = 8;
    static constexpr uint32_t BORDERCORLOR = 255;
    static constexpr int DEFAULTTEXTWIDTH = 584;

    static void Describe();

    ChatRichTextLabel();

    /// Where the lines wrap.
    void SetWidth(int width) { RichTextLayer()->SetWidth(static_cast<float>(width)); }
    /// Replaces the text.
    void InitData(const std::vector<RichTextLabelData>& list);

    void TouchClick(const VxTouch& touch) override;
    /// What lies under the last click.
    RichTextClickInfo GetClickInfo() const;
    /// Its link; empty when it has none.
    std::string ClickedLink() const;
    /// The last click, on the stage.
    Point2D GetTouchPoint() const { return stageClick_; }

private:
    Point2D localClick_, stageClick_;
};

}  // namespace tarvex::ui
