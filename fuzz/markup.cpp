// Decodes rich-text markup, lays it out at several widths and draws it. No layout may lose or repeat a character.
// What it names is loaded as in the game, from a package.
#include <cstdlib>

#include "core/io/file.h"
#include "core/io/package/mpq_file_system.h"
#include "core/io/package/package_writer.h"
#include "platform/engine/render/picture.h"
#include "support/temp_folder.h"
#include "support/ui/recording_driver.h"
#include "ui/core/text/attributed_string_decoder.h"
#include "ui/core/text/rich_text_layer.h"
#include "ui/core/text/text_drawable.h"
#include "ui/render/driver/kiln_driver.h"

using namespace tarvex;
using namespace tarvex::ui;

namespace {

/// Only draws and measures text by itself, which takes no font.
struct LoadingDriver : RecordingDriver {
    // Sends images named in the markup to the real driver, which can find them in the mounted
    // package. The rest stays with the recording driver.
    Ref<Image> createImage(const std::string& resource) override {
        return KilnDriver::KilnInstance().createImage(resource);
    }
};

void MountPackage() {
    // Static, so that the folder outlives this function: the package in it stays mounted for the
    // whole run.
    static const test::TempFolder folder;
    PackageWriter writer;
    writer.Add("camp.xml", File::ReadAllBytes(CAMP_PROJECT));
    for (const char* picture : {"fan.png", "sheet.png"}) writer.Add(picture, engine::Picture(32, 32).EncodePng());
    writer.Save(folder.Path("markup.mpq"));
    const auto packages = MakeRef<MPQFileSystem>();
    packages->load(folder.Path("markup.mpq"));
    KilnDriver::AddFileSystem(packages);
    // The result is dropped. The call is there so that the instance exists before the first input.
    KilnDriver::KilnInstance();
}

// Each region must begin where the one before it ended, across lines too, from 0 to the length of
// the text. With 10 characters, 0 to 4 and 4 to 10 pass. A second region from 5 would have lost a
// character, and one from 3 would have repeated one.
void CheckCoverage(const RichTextLayer& layer) {
    int next = 0;
    for (int i = 0; i < layer.LineCount(); ++i) {
        for (const auto& region : layer.GetLine(i)->Regions()) {
            if (region->CharStartIndex() != next) std::abort();
            next = region->CharEndIndex();
        }
    }
    if (next != layer.TextLength()) std::abort();
}

}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    MountPackage();
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    LoadingDriver driver;
    RecordingGraphics graphics;
    graphics.recording = false;
    try {
        RichTextLayer layer(300, RichTextAnchor::taCENTER);
        layer.SetString(AttributedStringDecoder().CreateFromXML(XmlDocument::Parse(AsText(ByteView(data, size)))));
        // One layer is laid out again and again, so remains of an earlier width would be noticed.
        // At 0 no character fits, and still none may be lost.
        for (const float width : {300.0f, 25.0f, 0.0f}) {
            CheckCoverage(layer.SetWidth(width));
            layer.Render(graphics, 0, 0);
        }
        // The width is still 0 from the last round.
        CheckCoverage(layer.SetEnableMultiline(false));
    } catch (const Exception&) {
    }
    // Outside the try block, so it also runs after an Exception. The factory is shared, and what
    // one input left in it would otherwise reach the next.
    TextDrawableFactory::Instance().Dispose();
    return 0;
}
