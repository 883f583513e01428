#pragma once

#include <string>

#include "ui/core/display/display_node.h"

namespace tarvex::game {

/// A dark bubble that explains the lord's rank. It is as large as its text.
class RankTip final : public ui::DisplayNode {
public:
    explicit RankTip(const std::string& description);
};

}  // namespace tarvex::game
