#pragma once

#include <optional>
#include <string>
#include <utility>

namespace tarvex::zone {

/// The setter that scripts see of an `Alias`: null leaves the old one.
template <class T>
void ReplaceAlias(T& self, std::optional<std::string> alias) {
    if (alias) self.SetAlias(std::move(*alias));
}

}  // namespace tarvex::zone
