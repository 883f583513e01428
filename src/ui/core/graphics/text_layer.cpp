/*
 * Packs a separate colour and opacity into one RGBA word for the setters.
 */
#include "ui/core/graphics/text_layer.h"

#include <algorithm>

#include "core/util/numbers.h"

namespace tarvex::ui {
namespace {

uint32_t WithAlpha(uint32_t rgb, float alpha) {
    // Without the clamp, alpha 1.5 would give 382, which the packing masks to 126.
    return Color::toRGBA(rgb, std::clamp(ToInt(alpha * 255), 0, 255));
}

}  // namespace

void TextLayer::SetFontColor(uint32_t rgb, float alpha) {
    SetFontColor(WithAlpha(rgb, alpha));
}

void TextLayer::SetBorderColor(uint32_t rgb, float alpha) {
    SetBorderColor(WithAlpha(rgb, alpha));
}

}  // namespace tarvex::ui
