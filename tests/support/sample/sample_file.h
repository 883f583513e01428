#pragma once

#include <string>
#include <string_view>

namespace tarvex::test {

/// The full path of something in the sample game's built content: "download/config.db".
std::string SampleFile(std::string_view path);

}  // namespace tarvex::test
