#pragma once

#include "app/app_host.h"

namespace tarvex::engine {
class Entity;
}

namespace tarvex::ui {

class DisplayNode;
struct Point2D;

/// Starts the UI and runs it in the engine's frames: the pointer is polled in the update, and the stage is updated and
/// painted after a camera has drawn. Before `Start` nothing can be added. The stage is disposed when the application
/// quits. Frame thread only.
class VxUISystem {
public:
    /// Makes the driver, the layout manager and the stage, once, and has the UI painted after the camera on `camera`,
    /// which should be kept across scenes and draw last. While that one lives, another call does nothing.
    static void Start(engine::Entity& camera);
    /// Stops and resumes polling and painting. The tree keeps its state.
    static void SetEnable(bool enable);
    static void Update();
    static void OnPostRender();

    static void AddComponent(const Ref<DisplayNode>& node) { AddToUILayer(node); }
    static void AddToUILayer(const Ref<DisplayNode>& node);
    static void AddToHUDLayer(const Ref<DisplayNode>& node);
    static void AddToAlertLayer(const Ref<DisplayNode>& node);
    /// These two concern the stage's own children, not those of its layers.
    static void RemoveComponent(const Ref<DisplayNode>& node, bool dispose);
    static void RemoveAllComopnent(bool dispose);

    /// What takes a touch that begins at this pixel, counted from the top left corner, from the scene: a node that
    /// stops all touches or hears those on it. Unlike `PushEvent`, which closes hints and moves panes, it only reads.
    static Ref<DisplayNode> NodeAt(const Point2D& pixel);
    /// Whether touches may reach the scene: one that is down began there, and neither a step of the tutorial nor a node
    /// that lies directly on a layer stops them.
    static bool CanTouchPass();
    /// False when the node, or one at most `depth` levels below it, stops touches. What is hidden stops none.
    static bool TestTouchPass(const DisplayNode& node, int depth);
};

/// What the application services get from the UI. The game's host derives from it.
class UIAppHost : public app::AppHost {
public:
    void SetTestDataPath(const std::string& folder) override;
    Ref<Image> DecodeImage(ByteView file, const std::string& path) override;
    Ref<Image> CachedImage(const std::string& relativePath) override;
};

}  // namespace tarvex::ui
