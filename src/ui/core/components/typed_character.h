#pragma once

#include "core/reflection/value.h"

namespace tarvex::ui {

/// What a script's validator lets into a text input: the code of a character or a text of one; 0 or nil refuses it.
char16_t CharacterOf(const Value& answer);

}  // namespace tarvex::ui
