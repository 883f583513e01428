/*
 * Converts between channel values and packed colour words. The ARGB readers first rotate the word
 * into RGBA, so the channel order is decided in one place.
 */
#include "ui/core/graphics/color.h"

#include "core/util/numbers.h"

namespace tarvex::ui::Color {

uint32_t toRGBA(float r, float g, float b, float a) {
    return toRGBA(ToInt(r * 255), ToInt(g * 255), ToInt(b * 255), ToInt(a * 255));
}

uint32_t toARGB(float r, float g, float b, float a) {
    return toRGBA(a, r, g, b);
}

std::array<uint8_t, 4> fromRGBA(uint32_t rgba) {
    const auto byte = [rgba](int shift) { return static_cast<uint8_t>(rgba >> shift); };
    return {byte(24), byte(16), byte(8), byte(0)};
}

std::array<uint8_t, 4> fromARGB(uint32_t argb) {
    // Rotating 0xFF112233 left by 8 bits gives 0x112233FF, which moves alpha behind blue.
    return fromRGBA(toRGBA(argb));
}

std::array<float, 4> toRGBAF(uint32_t rgba) {
    const auto [r, g, b, a] = fromRGBA(rgba);
    return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f};
}

std::array<float, 4> toARGBF(uint32_t argb) {
    return toRGBAF(toRGBA(argb));
}

}  // namespace tarvex::ui::Color
