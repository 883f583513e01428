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

    /// Whether a window or control lies at a point of the screen.
    bool Covers(Vec2 point) const;
    /// Notes that one does, from its top left to its bottom right corner in pixels from the screen's top.
    void Cover(Vec2 topLeft, Vec2 bottomRight) { covered_.push_back({topLeft, bottomRight}); }
    /// Whether the player is typing into a field.
    bool TakesKeys() const { return takesKeys_; }

private:
    struct Box {
        Vec2 topLeft;
        Vec2 bottomRight;
    };

    void CreateContext();
    void LoadFont();
    void FeedInput();
    void Render(const ImDrawList& list);

    ImGuiContext* context_ = nullptr;
    Ref<Texture> font_;
    bool describing_ = false;
    bool frameBegun_ = false;
    bool takesKeys_ = false;
    std::vector<Box> covered_;
    std::vector<Vertex> vertices_;
};

}  // namespace tarvex::engine
