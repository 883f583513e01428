#pragma once

#include <string>
#include <string_view>

#include "core/reflection/value.h"

namespace tarvex::zone {

/// How the scene editor and the view it drives exchange messages: the XML form of the message, in Base64.
class EditorMessageDecoder {
public:
    static std::string EncodeMessage(const Value& message);
    /// Null for a class that is not known. Throws `FormatException` for malformed text.
    static Value DecodeMessage(std::string_view text);
};

}  // namespace tarvex::zone
