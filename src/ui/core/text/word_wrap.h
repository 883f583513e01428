#pragma once

#include "core/util/singleton.h"

namespace tarvex::ui {

/// Rich text breaks after the last character that fits, as Chinese wants. Content in a language with spaces asks, with
/// "WrapAtSpaces" in the app configuration, that its words be kept whole. Frame thread only.
struct WordWrap {
    static WordWrap& Instance() { return Singleton<WordWrap>::Get(); }

    bool atSpaces = false;
};

}  // namespace tarvex::ui
