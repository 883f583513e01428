#pragma once

#include <filesystem>
#include <string>

#include "core/util/bytes.h"

namespace tarvex {
class Stream;
}

/// MD5 digests as 32 lower-case hexadecimal digits. Hash a text as `CalculateMD5(AsBytes(text))`.
namespace tarvex::CMD5 {

std::string CalculateMD5(ByteView data);
/// From the stream's position to its end.
std::string CalculateMD5(Stream& stream);
std::string CalculateFileMD5(const std::filesystem::path& file);

}  // namespace tarvex::CMD5
