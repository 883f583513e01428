#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/text/number_text.h"
#include "core/util/numbers.h"
#include "core/util/routine.h"
#include "platform/engine/services/chance.h"
#include "platform/engine/waits.h"

namespace tarvex::game {

/// Shuffles the tips so that each one moves, and shows them in turn, round and round, until `show` says false.
inline Routine RotateTips(std::vector<std::string> tips, float secondsEach,
                          std::function<bool(const std::string&)> show) {
    const int count = static_cast<int>(tips.size());
    for (int i = 0; i + 1 < count; ++i) std::swap(tips[i], tips[engine::Chance::Range(i + 1, count)]);
    for (int i = 0; count > 0 && show(tips[i]); i = (i + 1) % count) co_await engine::WaitSeconds(secondsEach);
}

/// A share from 0 to 1, as a loading screen writes it.
inline std::string PercentText(float share) {
    return NumberText(ToInt(share * 100 + 0.5f)) + "%";
}

}  // namespace tarvex::game
