#pragma once

#include <memory>
#include <string>
#include <vector>

namespace tarvex {
class FileLock;
}

namespace tarvex::engine {
class Engine;
class Window;
}  // namespace tarvex::engine

namespace tarvex::game {

struct ApplicationOptions {
    /// Its built-in resources are in "resources/", with the first scene at "scenes/boot.scene".
    std::string assets = "assets";
    /// Empty for the user's data folder.
    std::string data{};
    /// Empty for "config.json" among the assets.
    std::string config{};
    /// What the program was started with, its own name first, for the developers' tools.
    std::vector<std::string> arguments{};
    /// Draws everything, but needs no display.
    bool offscreen = false;
};

/// The whole client, from its window to its single instances. The first frame loads the boot scene, whose `com_main`
/// does the rest. There is one at a time, and another may follow it in the same process.
class Application {
public:
    /// Throws when there is no content or no window, and when another process uses the data folder.
    explicit Application(const ApplicationOptions& options);
    ~Application();

    engine::Engine& Loop() { return *engine_; }
    engine::Window& GetWindow() { return *window_; }

private:
    std::unique_ptr<FileLock> dataLock_;
    std::unique_ptr<engine::Engine> engine_;
    std::unique_ptr<engine::Window> window_;
};

}  // namespace tarvex::game
