/*
 * Wraps ImGui in panels whose controls check that they stand inside one. Panel and Window open the
 * library's frame through PanelCanvas, and DescribeContents makes `openPanel` point to the current
 * panel while the contents run. Controls take their wrapping, shading and numbering from it.
 * Windows, scroll views and the interactive controls also report their rectangles to PanelCanvas,
 * which can then tell whether a point is on them.
 */
#include "platform/engine/panels/panels.h"

#include <imgui.h>
#include <imgui_stdlib.h>

#include "core/util/error.h"
#include "core/util/scope_exit.h"
#include "platform/engine/input/input.h"
#include "platform/engine/panels/panel_canvas.h"

namespace tarvex::engine {
namespace {

/// The library aborts on a single text with more corners than its 16-bit indexes reach, at four to a character.
constexpr size_t kLongestText = 16000;
constexpr ImU32 kLabelGround = IM_COL32(0, 0, 0, 150);

/// As much of the text's start as the library can draw at once, in whole characters.
std::string_view DrawableStart(std::string_view text) {
    std::string_view start = text.substr(0, kLongestText);
    const auto splitsCharacter = [&] { return start.size() < text.size() && (text[start.size()] & 0xC0) == 0x80; };
    // Steps back while the cut falls before a UTF-8 continuation byte. If the byte at 16000 is the
    // third of its character, 15998 bytes remain. A character has at most three such bytes, so
    // malformed text loses no more than that, and Label always advances.
    for (int i = 0; i < 3 && splitsCharacter(); ++i) start.remove_suffix(1);
    return start;
}

/// The panel whose contents are being described.
struct OpenPanel {
    bool wraps;
    /// Its labels bring a dark ground, so that they can be read over any scene.
    bool isBare = false;
    /// Controls are told apart by their order, so that several may have the same text.
    int controls = 0;
};
// Points to the parameter of the innermost running DescribeContents, and is null outside of
// panels.
OpenPanel* openPanel = nullptr;

OpenPanel& RequirePanel() {
    if (!openPanel) throw InvalidOperationException("A control must be inside a panel");
    return *openPanel;
}

void DescribeContents(OpenPanel panel, const Panels::Contents& contents) {
    // Puts the outer panel back even if the contents throw. After a nested scroll view, the outer
    // panel goes on with its own numbering.
    const ScopeExit close([outer = std::exchange(openPanel, &panel)] { openPanel = outer; });
    contents();
}

/// Marks the part of the last control that shows as taken by the panels.
void CoverLastControl() {
    const ImDrawList& list = *ImGui::GetWindowDrawList();
    const auto point = [](ImVec2 corner) { return Vec2(corner.x, corner.y); };
    // Cuts the control to the visible part. One scrolled wholly out of view gets a top left corner
    // at or past its bottom right one, and such a box matches no point.
    PanelCanvas::Instance().Cover(glm::max(point(ImGui::GetItemRectMin()), point(list.GetClipRectMin())),
                                  glm::min(point(ImGui::GetItemRectMax()), point(list.GetClipRectMax())));
}

/// Darkens where the next label will be.
void ShadeBehind(std::string_view text) {
    const float wrapWidth = openPanel->wraps ? ImGui::GetContentRegionAvail().x : -1;
    const ImVec2 corner = ImGui::GetCursorScreenPos();
    const ImVec2 size = ImGui::CalcTextSize(text.data(), text.data() + text.size(), false, wrapWidth);
    ImGui::GetWindowDrawList()->AddRectFilled(corner, {corner.x + size.x, corner.y + size.y}, kLabelGround);
}

std::string ControlName(const std::string& text) {
    // The library takes the identity from what follows "###" alone: the third control, "Save",
    // becomes "Save###2" and stays the same control if its text changes. A control added before it
    // shifts the number.
    return std::string(DrawableStart(text)) + "###" + std::to_string(RequirePanel().controls++);
}

}  // namespace

// The area itself is not reported as covered, only its controls are, so the gaps between them
// still belong to the scene.
void Panels::Panel(const std::string& id, const PanelArea& area, const Contents& contents) {
    PanelCanvas::Instance().BeginFrame();
    ImGui::SetNextWindowPos({area.x, area.y});
    ImGui::SetNextWindowSize({area.width, area.height});
    ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {0, 0});
    ImGui::PushStyleVar(ImGuiStyleVar_WindowMinSize, {1, 1});
    ImGui::Begin(("###" + id).c_str(), nullptr,
                 ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoBackground | ImGuiWindowFlags_NoMove |
                     ImGuiWindowFlags_NoFocusOnAppearing);
    // The two styles let Begin take the area exactly as given; popped here, they do not reach the
    // contents.
    ImGui::PopStyleVar(2);
    // Begin needs its End even when the contents throw.
    const ScopeExit end(ImGui::End);
    DescribeContents({.wraps = area.width > 0, .isBare = true}, contents);
}

PanelArea Panels::Window(const std::string& title, const PanelArea& area, const Contents& contents) {
    PanelCanvas::Instance().BeginFrame();
    // While the pointer is down the window may be on its way somewhere else.
    ImGui::SetNextWindowPos({area.x, area.y}, ImGui::IsMouseDown(0) ? ImGuiCond_Appearing : ImGuiCond_Always);
    ImGui::SetNextWindowSize({area.width, area.height});
    ImGui::Begin((title + "##window").c_str(), nullptr, ImGuiWindowFlags_NoCollapse | ImGuiWindowFlags_NoResize);
    const ScopeExit end(ImGui::End);
    const ImVec2 corner = ImGui::GetWindowPos(), size = ImGui::GetWindowSize();
    PanelCanvas::Instance().Cover({corner.x, corner.y}, {corner.x + size.x, corner.y + size.y});
    DescribeContents({.wraps = area.width > 0}, contents);
    // The position is the current one, but the size is handed back as it came, so a 0 goes on
    // meaning "fit the content".
    return {corner.x, corner.y, area.width, area.height};
}

void Panels::ScrollView(const std::string& id, float roomBelow, const Contents& contents) {
    RequirePanel();
    // A negative height leaves that much room below; 0 takes all that is left.
    ImGui::BeginChild(id.c_str(), {0, -roomBelow});
    const ScopeExit end([] {
        ImGui::EndChild();
        // Once the child has ended it counts as the last item, so this covers the whole view.
        CoverLastControl();
    });
    DescribeContents({.wraps = true}, contents);
}

void Panels::ScrollToEnd() {
    RequirePanel();
    ImGui::SetScrollHereY(1);
}

void Panels::FollowEnd() {
    RequirePanel();
    // The maximum still stems from the previous frame's contents, so lines added in this frame do
    // not count as the player having scrolled away.
    if (ImGui::GetScrollY() >= ImGui::GetScrollMaxY()) ImGui::SetScrollHereY(1);
}

void Panels::Label(const std::string& text, Color color) {
    // 0 wraps at the window's edge, and a negative value turns wrapping off.
    ImGui::PushTextWrapPos(RequirePanel().wraps ? 0 : -1);
    ImGui::PushStyleColor(ImGuiCol_Text, ImVec4(color.r, color.g, color.b, color.a));
    std::string_view rest = text;
    // Runs once even for an empty text, which still takes up a line.
    do {
        const std::string_view piece = DrawableStart(rest);
        if (openPanel->isBare) ShadeBehind(piece);
        ImGui::TextUnformatted(piece.data(), piece.data() + piece.size());
        rest.remove_prefix(piece.size());
    } while (!rest.empty());
    ImGui::PopStyleColor();
    ImGui::PopTextWrapPos();
}

bool Panels::Button(const std::string& text, Vec2 size) {
    const bool clicked = ImGui::Button(ControlName(text).c_str(), {size.x, size.y});
    CoverLastControl();
    return clicked;
}

bool Panels::Toggle(const std::string& text, bool on) {
    ImGui::Checkbox(ControlName(text).c_str(), &on);
    CoverLastControl();
    return on;
}

bool Panels::TextField(const std::string& id, std::string& text, float width) {
    RequirePanel();
    ImGui::SetNextItemWidth(width > 0 ? width : -1);
    ImGui::InputText(("##" + id).c_str(), &text);
    CoverLastControl();
    // The field is also deactivated by a click elsewhere, for instance, so the key must have gone
    // down in this frame too.
    return ImGui::IsItemDeactivated() && (Input::KeyWentDown(Key::Return) || Input::KeyWentDown(Key::KeypadEnter));
}

void Panels::Tooltip(const std::string& text) {
    RequirePanel();
    // The format keeps percent signs in the text literal.
    if (ImGui::IsItemHovered()) ImGui::SetTooltip("%s", text.c_str());
}

void Panels::SameRow() {
    RequirePanel();
    ImGui::SameLine();
}

void Panels::PlaceAt(Vec2 point) {
    RequirePanel();
    ImGui::SetCursorPos({point.x, point.y});
}

void Panels::SetTextSize(float size) {
    RequirePanel();
    // A size of 24 gives a scale of 1.5. Sizes below 1 count as 1, since the scale must stay above
    // zero.
    ImGui::SetWindowFontScale((size >= 1 ? size : 1) / PanelCanvas::kTextSize);
}

}  // namespace tarvex::engine
