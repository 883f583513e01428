#pragma once

#include <functional>
#include <vector>

#include "core/util/ref.h"
#include "platform/engine/render/vertex.h"

struct ImGuiContext;
struct ImDrawList;

namespace tarvex::engine {

class Texture;

/// Connects the library behind Panels to Input and the Gpu. It costs nothing until the first panel is described.
class PanelCanvas {
public:
    static constexpr float kTextSize = 16;

    static PanelCanvas& Instance();

    PanelCanvas() = default;
    PanelCanvas(const PanelCanvas&) = delete;
    ~PanelCanvas();

    /// Runs `describe`, in which Panels may be used, and draws the panels on the screen.
    void Draw(const std::function<void()>& describe);
    /// Called before each panel; throws outside Draw.
    void BeginFrame();

    bool HoldsPointer() const { return holdsPointer_; }
    /// Holds it until the next Draw, although it is on no control.
    void HoldPointer() { holdsPointer_ = true; }

private:
    void CreateContext();
    void LoadFont();
    void FeedInput();
    void Render(const ImDrawList& list);

    ImGuiContext* context_ = nullptr;
    Ref<Texture> font_;
    bool describing_ = false;
    bool frameBegun_ = false;
    bool holdsPointer_ = false;
    std::vector<Vertex> vertices_;
};

}  // namespace tarvex::engine
