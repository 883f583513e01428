#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace tarvex::net {

enum class UpdateErrorCode : std::int32_t {
    ErrorUnreachable,
    ErrorNotEnoughStorage,
    ErrorConnectFail,
    ErrorServer,
    ErrorTooOld,
    ErrorTimeout,
    ErrorDecompress,
    ErrorVerify,
    ErrorUnknown,
};

/// Why an update failed. Only the frame thread may look texts up, so workers describe the message instead.
struct UpdateFailure {
    UpdateErrorCode code;
    /// Of a built-in text.
    std::string key;
    /// Follows the text.
    std::string detail{};
    /// Fill the text's placeholders.
    std::vector<std::string> arguments{};
};

}  // namespace tarvex::net
