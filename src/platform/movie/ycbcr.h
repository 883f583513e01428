#pragma once

// Between red, green and blue and a movie's brightness and two colour differences: ITU-R BT.601, in 256ths.

#include <cstdint>

namespace tarvex::movie {

inline void WriteRgba(int luma, int blue, int red, uint8_t* rgba) {
    const int y = 298 * (luma - 16) + 128, cb = blue - 128, cr = red - 128;
    const int channels[] = {(y + 409 * cr) >> 8, (y - 100 * cb - 208 * cr) >> 8, (y + 516 * cb) >> 8, 255};
    for (const int channel : channels) *rgba++ = static_cast<uint8_t>(channel < 0 ? 0 : channel > 255 ? 255 : channel);
}

inline uint8_t LumaOf(const uint8_t* rgb) {
    return static_cast<uint8_t>(16 + ((66 * rgb[0] + 129 * rgb[1] + 25 * rgb[2] + 128) >> 8));
}

inline uint8_t BlueDifferenceOf(const uint8_t* rgb) {
    return static_cast<uint8_t>(128 + ((-38 * rgb[0] - 74 * rgb[1] + 112 * rgb[2] + 128) >> 8));
}

inline uint8_t RedDifferenceOf(const uint8_t* rgb) {
    return static_cast<uint8_t>(128 + ((112 * rgb[0] - 94 * rgb[1] - 18 * rgb[2] + 128) >> 8));
}

}  // namespace tarvex::movie
