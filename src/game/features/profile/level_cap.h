#pragma once

#include <string>

#include "core/util/date_time.h"

namespace tarvex::data {
class LevelOpenConfig;
}

namespace tarvex::game {

struct LevelCapNotice {
    /// Markup.
    std::string text;
    /// The last cap has been lifted, so the text will not change again.
    bool isOver = false;
};

/// When the level cap rises next, on a server that has been open for that long.
LevelCapNotice NoticeOfLevelCap(const data::LevelOpenConfig& caps, Ticks serverAge);

}  // namespace tarvex::game
