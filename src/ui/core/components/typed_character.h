#pragma once

#include "core/reflection/value.h"

namespace tarvex::ui {

/// A typed character as scripts give it: its code or a text of it, and 0 or nil for none.
char16_t CharacterOf(const Value& character);

}  // namespace tarvex::ui
