// Loads a layout file, which may embed itself as "self", then updates, draws and clones the tree.
#include "core/io/file.h"
#include "support/ui/memory_files.h"
#include "support/ui/recording_driver.h"
#include "ui/core/components/ui_compment.h"
#include "ui/core/editor/ui_editor.h"
#include "ui/core/register.h"

using namespace tarvex;
using namespace tarvex::ui;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // Registers the types once, before the first layout is created.
    [[maybe_unused]] static const bool registered = (RegisterUICoreTypes(), true);
    static const std::string project = File::ReadAllText(CAMP_PROJECT);
    MemoryFiles files;
    files["ui/camp.xml"] = project;
    // The input is found by its name like any other file, so a layout that refers to "self" gets
    // the same text again.
    files["/ui_edit/self"] = AsText(ByteView(data, size));
    RecordingDriver driver;
    // These two are the picture files the driver is told of, each with its size.
    driver.imageFiles = {{"ui/sheet.png", {32, 32}}, {"ui/up.png", {8, 8}}};
    RecordingGraphics graphics;
    graphics.recording = false;
    UIEditor editor("ui");
    try {
        const Ref<UICompment> root = editor.CreateFromFile("/ui_edit/self");
        root->OnUpdate(1);
        root->Visit(graphics);
        // The copy goes first, while the original still exists. If the two shared something that
        // Dispose releases, disposing of the root afterwards would touch it a second time.
        root->Clone()->Dispose();
        root->Dispose();
    } catch (const Exception&) {
    }
    return 0;
}
