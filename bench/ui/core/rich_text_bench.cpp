#include "support/bench.h"
#include "support/ui/recording_driver.h"
#include "ui/core/text/rich_text_layer.h"

namespace tarvex::ui {
namespace {

/// One style and no line feeds: the worst case, since nothing but the width cuts the text.
bench::Work LayingOut(int characters) {
    std::string text;
    for (int i = 0; i < characters / 10; ++i) text += "桃园结义 oath ";
    const auto string = MakeRef<AttributedString>(text, MakeRef<TextAttribute>(Color::COLOR_WHITE, 20));
    return [string] { bench::DoNotOptimize(RichTextLayer(400, RichTextAnchor::taLEFT).SetString(string).LineCount()); };
}

}  // namespace

TARVEX_BENCH(RichText) {
    RecordingDriver driver;
    bench::Report("ui: laying out 4,000 characters / 1,000", bench::Ratio(LayingOut(4000), LayingOut(1000)), 5);
}

}  // namespace tarvex::ui
