// tarvex-layout draws layouts straight from their sources, with the game's own UI and no content build.
#include <cstdlib>
#include <filesystem>

#include "command_line.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "platform/engine/engine.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/window/window.h"
#include "source_loader.h"
#include "ui/core/editor/elements.h"
#include "ui/core/text/word_wrap.h"
#include "ui/render/stage/tarvex_ui_editor.h"
#include "ui/render/stage/vx_ui_system.h"

namespace tarvex::layout {
namespace {

using Path = std::filesystem::path;

constexpr int kWidth = 1280;
constexpr int kHeight = 720;
constexpr engine::Color kBackground{0.27f, 0.31f, 0.29f, 1};
// Draw steps the engine this often between adding a layout and taking its picture.
constexpr int kFramesToSettle = 2;

/// None once the program has been installed.
Path DefaultCache() {
    const Path inBuildFolder = LAYOUT_CACHE;
    // The cache folder itself may not exist before the first run, so its parent is what tells.
    return exists(inBuildFolder.parent_path()) ? inBuildFolder : "";
}

struct Options {
    std::vector<std::string> sources;
    std::string folder = ".";
    std::string cache = DefaultCache();
    std::vector<std::string> show;
    std::vector<std::string> hide;
};

// Climbs from the source to the nearest folder that ends in .mpq, and gives up at the root. For
// /art/ui.mpq/hud/top.gui.lua the result is /art/ui.mpq.
Path PackageOf(const Path& source) {
    for (Path folder = source; folder.has_relative_path(); folder = folder.parent_path()) {
        if (folder.extension() == ".mpq") return folder;
    }
    throw ArgumentException("It lies in no package");
}

/// Does to a tree what a form's code would: fills its rich texts, and shows and hides elements.
void Dress(const Ref<ui::DisplayNode>& node, const Options& options) {
    if (const auto element = As<ui::UICompment>(node)) {
        if (std::ranges::count(options.show, element->EditName())) element->SetVisible(true);
        // Comes after showing, so an element named in both lists ends up hidden.
        if (std::ranges::count(options.hide, element->EditName())) element->SetVisible(false);
    }
    if (const auto box = As<ui::UETextBoxHtml>(node); box && box->Xml().IsFilled("HtmlText")) {
        box->SetHtmlText(box->Xml().RequiredText("HtmlText"));
    }
    for (int i = 0; i < node->NumChildren(); ++i) Dress(node->GetChildAt(i), options);
}

void Draw(engine::Engine& loop, const Path& source, const Options& options) {
    const Path package = PackageOf(source);
    // Set anew for each source, because the next one may lie in another package and keys are
    // relative to the package.
    Resource::SetLoader(MakeRef<SourceLoader>(package, options.cache));
    // A layout is asked for as XML even when its source is Lua: hud/top.gui.lua in the package
    // becomes /hud/top.gui.xml.
    const Path key = "/" / source.lexically_relative(package).replace_extension(".xml");
    const std::optional<Bytes> xml = Resource::LoadData(key);
    if (!xml) throw ArgumentException("It is no layout");
    const auto tree = ui::TarvexUIEditor::Instance().CreateFromXml(ui::LayoutElement(ui::XMLTool::GetXml(*xml)));

    // A layout at the origin is centred, while others keep their place. One of 400 by 300 moves to
    // 440, 210; rounding down keeps odd sizes on whole pixels.
    if (tree->X() == 0 && tree->Y() == 0) {
        tree->SetLocation(std::floor((kWidth - tree->Width()) / 2), std::floor((kHeight - tree->Height()) / 2));
    }
    Dress(tree, options);
    ui::VxUISystem::AddToUILayer(tree);
    for (int frame = 0; frame < kFramesToSettle; ++frame) loop.Step();
    // Two extensions go in two steps: the stem of top.gui.lua is top.gui, and replacing .gui then
    // gives top.png.
    const Path picture = options.folder / source.stem().replace_extension(".png");
    engine::Screen::SavePng(picture);
    fmt::print("{}\n", picture.string());
    // Takes the layout off again, or it would show in the next picture.
    tree->RemoveFromParent(true);
}

/// Gives the number of errors, each of which has been printed.
int DrawAll(const Options& options) {
    int errors = 0;
    EngineLog::SetEcho(false);
    Debuger::EnableLog = true;
    const auto handler = EngineLog::AddHandler([&errors](LogSeverity severity, std::string_view text) {
        if (severity != LogSeverity::Error) return;
        ++errors;
        fmt::print(stderr, "{}\n", text);
    });
    CatchAndLog("tarvex-layout", [&] {
        // Has to be set before the engine starts SDL; the dummy driver needs no sound device.
        setenv("SDL_AUDIODRIVER", "dummy", true);
        engine::Engine loop;
        const engine::Window window(loop, {.width = kWidth, .height = kHeight, .offscreen = true});
        app::AppHost::Install(MakeRef<ui::UIAppHost>());
        engine::Entity& camera = engine::Entity::Create("UI camera");
        camera.Add<engine::Camera>().Background = kBackground;
        ui::VxUISystem::Start(camera);
        ui::WordWrap::Instance().atSpaces = true;
        for (const std::string& source : options.sources) {
            // Each source has its own catch, so that one that fails does not stop the rest.
            // Finding the canonical path belongs inside, as it throws for a missing file.
            CatchAndLog(source, [&] { Draw(loop, std::filesystem::canonical(source), options); });
        }
    });
    EngineLog::RemoveHandler(handler);
    return errors;
}

}  // namespace
}  // namespace tarvex::layout

int main(int argc, char** argv) {
    tarvex::layout::Options options;
    CLI::App app("Draws layouts into PNG files, with their samples.", "tarvex-layout");
    app.add_option("SOURCE", options.sources, "A .gui.lua or .gui.xml file among a package's sources")->required();
    app.add_option("-o,--out", options.folder, "The folder for the pictures, which are named like their layouts");
    // Without extra arguments, --show a,b top.gui.lua leaves the file to SOURCE instead of taking
    // it for a third name.
    app.add_option("--show", options.show, "Hidden elements to show: a,b")->delimiter(',')->allow_extra_args(false);
    app.add_option("--hide", options.hide, "Elements to hide: a,b")->delimiter(',')->allow_extra_args(false);
    app.add_option("--cache", options.cache,
                   "Keeps pictures between runs; by default in the build folder, if there is one");
    // Drawing errors are caught and logged, so their count has to reach the exit code separately
    // from the result of RunCommandLine.
    int errors = 0;
    app.callback([&] { errors = tarvex::layout::DrawAll(options); });
    return tarvex::RunCommandLine(app, argc, argv) == 0 && errors == 0 ? 0 : 1;
}
