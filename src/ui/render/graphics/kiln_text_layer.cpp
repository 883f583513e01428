/*
 * Draws a text when it is asked for: GetBuffer refreshes first, and Refresh works only while
 * isDirty is set, clearing the flag as it starts.
 */
#include "ui/render/graphics/kiln_text_layer.h"

#include "core/util/numbers.h"
#include "ui/render/driver/kiln_driver.h"
#include "ui/render/driver/kiln_platform.h"

namespace tarvex::ui {

KilnTextLayer::KilnTextLayer(std::string text, FontStyle style, float size)
    : TextLayer(std::move(text), ToInt(size), style) {}

void KilnTextLayer::Refresh() {
    if (!std::exchange(isDirty, false)) return;
    Dispose();
    if (Text().empty()) return;

    const SysFontStyle style{.style = TextFontStyle(),
                             .fontSize = std::max(FontSize(), 1),
                             .fontColor = ShownColor(),
                             .borderTime = BorderTime(),
                             .borderColor = BorderColor()};
    const auto [texture, width, height] = KilnDriver::Platform().SysFontTexture(Text(), style, ExpectSize());
    // The flag is already cleared, so after a failed rendering the layer stays without a buffer
    // until it is marked dirty again.
    if (!texture) return;
    mBounds = {static_cast<float>(width), static_cast<float>(height)};
    buffer_ = MakeRef<KilnImage>(texture, width, height, Text());
}

Ref<Image> KilnTextLayer::GetBuffer() {
    Refresh();
    return buffer_;
}

void KilnTextLayer::Dispose() {
    // The member is emptied before the old image is disposed.
    if (buffer_) std::exchange(buffer_, nullptr)->Dispose();
}

}  // namespace tarvex::ui
