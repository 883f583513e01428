// Decodes rich-text markup, lays it out at several widths and draws it. No layout may lose or repeat a character.
#include <cstdlib>

#include "core/io/file.h"
#include "support/ui/memory_files.h"
#include "support/ui/recording_driver.h"
#include "ui/core/text/attributed_string_decoder.h"
#include "ui/core/text/rich_text_layer.h"
#include "ui/core/text/text_drawable.h"

using namespace tarvex;
using namespace tarvex::ui;

namespace {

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

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static const std::string project = File::ReadAllText(CAMP_PROJECT);
    MemoryFiles files;
    files["camp.xml"] = project;
    RecordingDriver driver;
    driver.imageFiles = {{"fan.png", {16, 16}}};
    RecordingGraphics graphics;
    graphics.recording = false;
    try {
        RichTextLayer layer(300, RichTextAnchor::taCENTER);
        layer.SetString(AttributedStringDecoder().CreateFromXML(XmlDocument::Parse(AsText(ByteView(data, size)))));
        for (const float width : {300.0f, 25.0f, 0.0f}) {
            CheckCoverage(layer.SetWidth(width));
            layer.Render(graphics, 0, 0);
        }
        CheckCoverage(layer.SetEnableMultiline(false));
    } catch (const Exception&) {
    }
    TextDrawableFactory::Instance().Dispose();
    return 0;
}
