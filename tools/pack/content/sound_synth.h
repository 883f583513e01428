#pragma once

#include <string_view>

#include "core/util/bytes.h"

namespace tarvex::pack {

/// Makes a mono WAV file from a score:
///
///     tempo 90              # beats a minute, for the notes below; 60 at first
///     voice pluck 0.5       # a new voice from time 0: sine, flute, pluck, horn or noise, and its volume
///     A3:1 C#4:0.5 -:1      # pitch:beats, where "-" is a rest and the beats are 1 if left out
///     880>110:0.25          # a pitch may be given in hertz, and may glide to another
///
/// Throws `FormatException` for anything else.
Bytes SynthesizeWav(std::string_view score);

}  // namespace tarvex::pack
