#pragma once

#include <array>
#include <bit>
#include <cstdint>

/// UI colours are RGBA words with red in the top byte. Layout files and markup write ARGB.
/// Channels outside their range are not masked and spill into their neighbour.
namespace tarvex::ui::Color {

inline constexpr uint32_t COLOR_NULL = 0x00000000;
inline constexpr uint32_t COLOR_WHITE = 0xFFFFFFFF;
inline constexpr uint32_t COLOR_LIGHT_GRAY = 0xA0A0A0FF;
inline constexpr uint32_t COLOR_GRAY = 0x808080FF;
inline constexpr uint32_t COLOR_DARK_GRAY = 0x404040FF;
inline constexpr uint32_t COLOR_BLACK = 0x5F3A31FF;  ///< The game's ink: a dark brown.
inline constexpr uint32_t COLOR_RED = 0xD34141FF;
inline constexpr uint32_t COLOR_PINK = 0xB14DC2FF;
inline constexpr uint32_t COLOR_YELLOW = 0xFFFF00FF;
inline constexpr uint32_t COLOR_GREEN = 0x24921AFF;
inline constexpr uint32_t COLOR_MAGENTA = 0xFF00FFFF;
inline constexpr uint32_t COLOR_CYAN = 0x00FFFFFF;
inline constexpr uint32_t COLOR_BLUE = 0x3276DCFF;
inline constexpr uint32_t COLOR_BROWN = 0xB36834FF;
inline constexpr uint32_t COLOR_ORANGE = 0xD3690AFF;

constexpr uint32_t toARGB(uint32_t rgba) {
    return std::rotr(rgba, 8);
}
constexpr uint32_t toRGBA(uint32_t argb) {
    return std::rotl(argb, 8);
}
constexpr uint32_t toRGBA(uint32_t rgb, int a) {
    return rgb << 8 | (a & 0xFF);
}

/// Channels 0..255.
constexpr uint32_t toRGBA(int r, int g, int b, int a) {
    return static_cast<uint32_t>(r << 24 | g << 16 | b << 8 | a);
}
constexpr uint32_t toARGB(int r, int g, int b, int a) {
    return toRGBA(a, r, g, b);
}

/// Channels 0..1, truncated.
uint32_t toRGBA(float r, float g, float b, float a);
uint32_t toARGB(float r, float g, float b, float a);

/// The channels in the order red, green, blue, alpha.
std::array<uint8_t, 4> fromRGBA(uint32_t rgba);
std::array<uint8_t, 4> fromARGB(uint32_t argb);
std::array<float, 4> toRGBAF(uint32_t rgba);
std::array<float, 4> toARGBF(uint32_t argb);

}  // namespace tarvex::ui::Color
