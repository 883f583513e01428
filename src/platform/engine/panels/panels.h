#pragma once

#include <functional>
#include <string>

#include "platform/engine/math.h"

namespace tarvex::engine {

/// A place on the screen in pixels, from the top left corner.
struct PanelArea {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;
};

/// Immediate-mode panels for developer tools, drawn over everything else.
///
/// A component describes its panels anew in every GUI step. Controls go inside the contents of a Panel or Window, one
/// below the other, and answer at once what the player did to them. Texts may be Chinese. A size of 0 fits the content.
/// Calls outside the GUI step, and controls outside a panel, throw. `InputFocus` keeps the game from taking what is
/// done to them. Frame thread only.
class Panels {
public:
    using Contents = std::function<void()>;

    /// A fixed area without frame or background. `id` tells it from the others.
    static void Panel(const std::string& id, const PanelArea& area, const Contents& contents);
    /// A framed window that can be dragged by its title. Returns where it is now; pass that in the next frame.
    static PanelArea Window(const std::string& title, const PanelArea& area, const Contents& contents);
    /// Contents that scroll. It takes the panel's width, and its height less `roomBelow`.
    static void ScrollView(const std::string& id, float roomBelow, const Contents& contents);
    /// Inside a scroll view: shows its last line.
    static void ScrollToEnd();
    /// Inside a scroll view, after its contents: keeps showing the end unless the player has scrolled away from it.
    static void FollowEnd();

    /// Wraps at the edge of a panel that has a width.
    static void Label(const std::string& text, Color color = {});
    /// True in the frame in which it is clicked.
    static bool Button(const std::string& text, Vec2 size = Vec2(0));
    /// Returns the new state.
    static bool Toggle(const std::string& text, bool on);
    /// Edits `text`. True in the frame in which Return is pressed in it.
    static bool TextField(const std::string& id, std::string& text, float width = 0);

    /// Shows the text while the pointer rests on the last control.
    static void Tooltip(const std::string& text);
    /// Puts the next control beside the last one.
    static void SameRow();
    /// Puts the next control at this point of the panel.
    static void PlaceAt(Vec2 point);
    /// The height in pixels of the current panel's texts.
    static void SetTextSize(float size);
};

}  // namespace tarvex::engine
