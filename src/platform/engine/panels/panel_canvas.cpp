/*
 * Runs ImGui for one GUI step and draws its output through the Gpu. Draw calls the describing
 * function; the first panel in it reaches BeginFrame, which creates the context if need be, feeds
 * the input and opens the library's frame. Draw then closes that frame and renders its lists. The
 * covered boxes and the typing flag stay as they are until the next Draw, for others to ask about.
 */
#include "platform/engine/panels/panel_canvas.h"

#include <glm/ext/matrix_clip_space.hpp>
#include <imgui.h>

#include "core/io/file.h"
#include "core/log/engine_log.h"
#include "core/util/numbers.h"
#include "core/util/singleton.h"
#include "platform/engine/input/input.h"
#include "platform/engine/render/builtin_shaders.h"
#include "platform/engine/render/gpu.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/render_texture.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/render/shader.h"
#include "platform/engine/time.h"
#include "platform/engine/window/system_font.h"
#include "platform/engine/window/window.h"

namespace tarvex::engine {
namespace {

// ImGui requires a time step above zero, so a frame of 0 seconds is passed as 0.0001.
constexpr float kShortestFrame = 1e-4f;

#if IMGUI_VERSION_NUM < 18700
constexpr ImGuiKey ImGuiKey_KeypadEnter = ImGuiKey_KeyPadEnter;  // As it is spelt since then.
#endif

// The key's code doubles as its index in the library's KeysDown: CreateContext maps each role to
// the code, and FeedInput sets the state there. Codes in this table must stay below that array's
// length.
constexpr struct {
    ImGuiKey role;
    Key key;
} kEditingKeys[] = {
    {ImGuiKey_Tab, Key::Tab},
    {ImGuiKey_LeftArrow, Key::Left},
    {ImGuiKey_RightArrow, Key::Right},
    {ImGuiKey_Home, Key::Home},
    {ImGuiKey_End, Key::End},
    {ImGuiKey_Delete, Key::Delete},
    {ImGuiKey_Enter, Key::Return},
    {ImGuiKey_Backspace, Key::Backspace},
    {ImGuiKey_KeypadEnter, Key::KeypadEnter},
    {ImGuiKey_Escape, Key::Escape},
    {ImGuiKey_A, Key{'a'}},
    {ImGuiKey_C, Key{'c'}},
    {ImGuiKey_V, Key{'v'}},
    {ImGuiKey_X, Key{'x'}},
};

Vertex VertexOf(const ImDrawVert& source) {
    const ImVec4 color = ImGui::ColorConvertU32ToFloat4(source.col);
    return {{source.pos.x, source.pos.y, 0}, {source.uv.x, source.uv.y}, {color.x, color.y, color.z, color.w}};
}

const char* ReadClipboard(void*) {
    // Static, because the library reads the characters after this function has returned. They hold
    // until the next call.
    static std::string text;
    text = Window::ClipboardText();
    return text.c_str();
}

void WriteClipboard(void*, const char* text) {
    CatchAndLog("Panels", [&] { Window::SetClipboardText(text); });
}

}  // namespace

PanelCanvas& PanelCanvas::Instance() {
    return Singleton<PanelCanvas>::Get();
}

PanelCanvas::~PanelCanvas() {
    if (context_) ImGui::DestroyContext(context_);
}

void PanelCanvas::Draw(const std::function<void()>& describe) {
    covered_.clear();
    takesKeys_ = false;
    describing_ = true;
    // If describing fails midway, the frame that was begun is still finished below, with the
    // panels described so far.
    CatchAndLog("Panels", describe);
    describing_ = false;
    // Without a panel there is no library frame to render. Resetting the flag lets the next Draw
    // begin a new one.
    if (!std::exchange(frameBegun_, false)) return;

    ImGui::Render();
    takesKeys_ = ImGui::GetIO().WantTextInput;
    const Gpu::TargetScope onScreen(nullptr);
    const ImDrawData& data = *ImGui::GetDrawData();
    for (int i = 0; i < data.CmdListsCount; ++i) Render(*data.CmdLists[i]);
}

bool PanelCanvas::Covers(Vec2 point) const {
    // The point counts from the bottom and the boxes from the top: at a height of 1080, y = 1000
    // becomes 80. A box includes its top and left edges but not its bottom and right ones.
    const Vec2 fromTop(point.x, Screen::Size().y - point.y);
    return std::ranges::any_of(covered_, [&](const Box& box) {
        return glm::all(glm::greaterThanEqual(fromTop, box.topLeft)) &&
               glm::all(glm::lessThan(fromTop, box.bottomRight));
    });
}

void PanelCanvas::BeginFrame() {
    if (!describing_) throw InvalidOperationException("Panels can only be described in the GUI step");
    // Only the first panel of a Draw starts the frame; later ones join it.
    if (frameBegun_) return;
    if (!context_) CreateContext();
    FeedInput();
    ImGui::NewFrame();
    frameBegun_ = true;
}

void PanelCanvas::CreateContext() {
    context_ = ImGui::CreateContext();
    ImGuiIO& io = ImGui::GetIO();
    // Keeps the library from writing a settings file.
    io.IniFilename = nullptr;
    // Promises that Render adds each command's VtxOffset. With it, one list can hold more vertices
    // than 16-bit indexes reach.
    io.BackendFlags |= ImGuiBackendFlags_RendererHasVtxOffset;
    io.ConfigWindowsMoveFromTitleBarOnly = true;
    io.GetClipboardTextFn = ReadClipboard;
    io.SetClipboardTextFn = WriteClipboard;
    for (const auto& [role, key] : kEditingKeys) io.KeyMap[role] = static_cast<int>(key);
    LoadFont();
}

void PanelCanvas::LoadFont() {
    ImFontAtlas& atlas = *ImGui::GetIO().Fonts;
    if (const std::string path = SystemFontPath(); File::Exists(path)) {
        ImFontConfig config;
        // One sample per pixel keeps the atlas small despite thousands of Chinese characters.
        config.OversampleH = 1;
        config.PixelSnapH = true;
        atlas.AddFontFromFileTTF(path.c_str(), kTextSize, &config, atlas.GetGlyphRangesChineseFull());
    }
    unsigned char* coverage = nullptr;
    int width = 0, height = 0;
    // Builds the atlas. If no font was added above, the library uses its built-in one, which has
    // no Chinese characters.
    atlas.GetTexDataAsAlpha8(&coverage, &width, &height);
    // The library counts v from its first row too, so the rows stay in their order.
    font_ = MakeRef<Texture>(width, height, TextureFormat::Alpha8, Bytes(coverage, coverage + width * height));
    atlas.ClearInputData();
    // Frees the memory behind `coverage`, so the texture's copy must be made before this.
    atlas.ClearTexData();
}

void PanelCanvas::FeedInput() {
    ImGuiIO& io = ImGui::GetIO();
    const Texture& screen = *Gpu::Current().ScreenTexture();
    io.DisplaySize = {static_cast<float>(screen.Width()), static_cast<float>(screen.Height())};
    io.DeltaTime = std::max(Time::UnscaledDelta(), kShortestFrame);
    io.MousePos = {Input::PointerPosition().x, io.DisplaySize.y - Input::PointerPosition().y};
    io.MouseDown[0] = Input::IsPointerHeld();
    io.MouseWheel = Input::Scroll();
    io.KeyCtrl = Input::IsKeyHeld(Key::LeftControl) || Input::IsKeyHeld(Key::RightControl);
    io.KeyShift = Input::IsKeyHeld(Key::LeftShift) || Input::IsKeyHeld(Key::RightShift);
    for (const auto& [role, key] : kEditingKeys) io.KeysDown[static_cast<int>(key)] = Input::IsKeyHeld(key);
    io.AddInputCharactersUTF8(Input::TypedText().c_str());
}

void PanelCanvas::Render(const ImDrawList& list) {
    Gpu& gpu = Gpu::Current();
    Shading shading{&Shader::Named(shaders::kOverlay)};
    // One texture serves all commands: the atlas also holds white pixels, from which the library
    // fills plain shapes.
    shading.Set(Material::kMainTexture).texture = font_;

    for (const ImDrawCmd& command : list.CmdBuffer) {
        vertices_.clear();
        // Writes the indexes out as plain vertices, so a rectangle of 4 corners and 6 indexes
        // becomes 6 vertices.
        for (unsigned i = 0; i < command.ElemCount; ++i)
            vertices_.push_back(
                VertexOf(list.VtxBuffer.Data[command.VtxOffset + list.IdxBuffer.Data[command.IdxOffset + i]]));

        const glm::ivec4 clip(ToInt(command.ClipRect.x), ToInt(command.ClipRect.y), ToInt(command.ClipRect.z),
                              ToInt(command.ClipRect.w));
        // The viewport does the clipping and counts from the bottom. With a target 1080 high, the
        // clip rectangle (10, 20) to (110, 70) gives x 10, y 1010, width 100 and height 50.
        gpu.SetViewport({clip.x, gpu.Target()->Height() - clip.w, clip.z - clip.x, clip.w - clip.y});
        const Vec4 edges(clip);
        // Maps the same rounded rectangle onto that viewport, so a pixel stays a pixel and
        // triangles are cut at its edges. Passing the lower edge as bottom makes y run downwards.
        gpu.Draw(shading, {.viewProjection = glm::orthoLH_NO(edges.x, edges.z, edges.w, edges.y, -1.0f, 1.0f)},
                 Topology::Triangles, vertices_);
    }
}

}  // namespace tarvex::engine
