#pragma once

#include <cstdint>

// The arithmetic of raising a formation buff by feeding it others. `steps` is the row of its quality.
namespace tarvex::data {
class FormationBuffLevelUpConfig;
}

namespace tarvex::game {

using BuffSteps = data::FormationBuffLevelUpConfig;

struct BuffProgress {
    int level = 1;
    int exp = 0;  ///< Within the level. At the highest, all that is left over.

    bool operator==(const BuffProgress&) const = default;
};

BuffProgress AfterFeeding(const BuffSteps& steps, BuffProgress from, int food);
/// In gold: each point at the rate of the step that it lands in. Beyond the highest level it is free.
int64_t FeedingCost(const BuffSteps& steps, BuffProgress from, int food);

/// An experience bar that counts to a new value, and rolls over from level to level on the way.
class GaugeCount {
public:
    enum class Kind { Up, QuicklyUp, Down };

    /// From the bar of `from`, by `amount` points. `steps` must outlive it.
    GaugeCount(const BuffSteps& steps, Kind kind, BuffProgress from, int amount);

    bool IsOver() const { return left_ <= 0; }
    /// One step in the first frame, and more in each later one.
    void CountFrame();

    /// False while it counts down what lay beyond the highest level.
    bool FitsTheBar() const { return size_ > 0 && shown_ <= size_; }
    int Shown() const { return shown_; }
    int Size() const { return size_; }

private:
    void StepUp();
    void StepDown();

    const BuffSteps& steps_;
    Kind kind_;
    /// The level that the bar fills towards.
    int nextLevel_;
    int shown_, size_, left_;
    int stepsPerFrame_;
    bool begun_ = false;
};

}  // namespace tarvex::game
