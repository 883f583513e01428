/*
 * Registers the panel calls and their types with reflection, under the names by which scripts find
 * them. Most entries bind straight to Panels. PanelHost passes the GUI step on through a
 * multicast, and EditText reshapes the text field for callers that cannot have their own string
 * edited in place.
 */
#include "core/reflection/describe.h"

#include "core/util/multicast.h"
#include "platform/engine/panels/panels.h"
#include "platform/engine/register.h"
#include "platform/engine/scene/component.h"

namespace tarvex::engine {
namespace {

/// Hands the GUI step to scripts, which cannot have components of their own.
class PanelHost final : public Component {
public:
    Multicast<> Gui;

private:
    void OnGui() override { Gui(); }
    // Lets go of the subscribed callbacks once the component is destroyed.
    void OnDestroy() override { Gui.Clear(); }
};

/// For scripts the field gives its new text, and calls back when Return is pressed.
std::string EditText(const std::string& id, std::string text, float width,
                     const std::function<void(const std::string&)>& onReturn) {
    // `text` is this function's own copy. The callback gets the edited copy before the caller
    // receives it as the result, so a script must not count on its own variable being up to date
    // inside the callback.
    if (Panels::TextField(id, text, width) && onReturn) onReturn(text);
    return text;
}

}  // namespace

void DescribePanels() {
    using T = Panels;
    Class<PanelHost, Component>("Engine.PanelHost").Field("Gui", &PanelHost::Gui);
    Class<PanelArea>("Engine.PanelArea")
        .Factory([](float x, float y, float width, float height) { return PanelArea{x, y, width, height}; })
        .Defaults(0.0f, 0.0f, 0.0f, 0.0f)
        .Field("x", &PanelArea::x)
        .Field("y", &PanelArea::y)
        .Field("width", &PanelArea::width)
        .Field("height", &PanelArea::height);
    // Defaults belongs to the entry just above it and fills its last parameters: TextField may
    // leave out the width and the callback, but not the id or the text.
    Class<T>("Engine.Panels")
        .Abstract()
        .StaticMethod("Panel", &T::Panel)
        .StaticMethod("Window", &T::Window)
        .StaticMethod("ScrollView", &T::ScrollView)
        .StaticMethod("ScrollToEnd", &T::ScrollToEnd)
        .StaticMethod("FollowEnd", &T::FollowEnd)
        .StaticMethod("Label", &T::Label)
        .Defaults(Color())
        .StaticMethod("Button", &T::Button)
        .Defaults(Vec2(0))
        .StaticMethod("Toggle", &T::Toggle)
        .StaticMethod("TextField", &EditText)
        .Defaults(0.0f, nullptr)
        .StaticMethod("SameRow", &T::SameRow)
        .StaticMethod("PlaceAt", &T::PlaceAt)
        .StaticMethod("SetTextSize", &T::SetTextSize);
}

}  // namespace tarvex::engine
