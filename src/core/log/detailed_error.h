#pragma once

#include <string>

namespace tarvex {

/// A further base for exceptions that have more for the log than their message, such as a script's calls.
class DetailedError {
public:
    virtual ~DetailedError() = default;
    virtual std::string Details() const = 0;
};

}  // namespace tarvex
