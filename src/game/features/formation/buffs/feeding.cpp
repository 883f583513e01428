/*
 * Works out what feeding does to a buff's level and experience, what it costs, and how a bar
 * counts there point by point. AfterFeeding and FeedingCost are plain functions of the table row
 * and the starting progress. GaugeCount keeps its own state, which its owner advances once a frame
 * until it is over.
 */
#include "game/features/formation/buffs/feeding.h"

#include <algorithm>
#include <utility>

#include "game/data/formation/formation_buff_item.h"
#include "game/data/tables/formation_tables.h"

namespace tarvex::game {
namespace {

constexpr int kTopLevel = data::FormationBuffView::kMaxLevel;
constexpr int kQuickStep = 3;
/// A frame takes the amount divided by these in steps, but never fewer than the last.
constexpr int kPace = 60, kQuickPace = 20, kFewestStepsPerFrame = 3;

}  // namespace

BuffProgress AfterFeeding(const BuffSteps& steps, BuffProgress from, int food) {
    BuffProgress now{from.level, from.exp + food};
    // If level 2 takes 100 points and level 3 takes 200, then 350 points fed to an empty level 1
    // give level 3 with 50 over. The level is tested first, so no step above the highest is looked
    // up.
    while (now.level < kTopLevel && now.exp >= steps.LvExpParsed.At(now.level + 1))
        now.exp -= steps.LvExpParsed.At(++now.level);
    return now;
}

int64_t FeedingCost(const BuffSteps& steps, BuffProgress from, int food) {
    int64_t cost = 0;
    for (int next = from.level + 1; next <= kTopLevel; ++next) {
        // What the buff already has counts against the first step only, as the exchange leaves 0
        // for the later ones. With 40 of 100 points owned and 150 fed, 60 are paid at the first
        // rate and 90 at the next.
        const int missing = std::max(steps.LvExpParsed.At(next) - std::exchange(from.exp, 0), 0);
        const int part = std::min(missing, food);
        cost += int64_t{steps.LvMoneyParsed.At(next)} * part;
        food -= part;
    }
    return cost;
}

// 600 points take 10 steps a frame, or 30 when quick; 120 points would take 2, and are raised to
// 3. nextLevel_ is declared before size_, so it is set by the time size_ is looked up with it.
GaugeCount::GaugeCount(const BuffSteps& steps, Kind kind, BuffProgress from, int amount)
    : steps_(steps),
      kind_(kind),
      nextLevel_(from.level + 1),
      shown_(from.exp),
      size_(steps.LvExpParsed.Get(nextLevel_)),
      left_(amount),
      stepsPerFrame_(std::max(amount / (kind == Kind::QuicklyUp ? kQuickPace : kPace), kFewestStepsPerFrame)) {}

void GaugeCount::CountFrame() {
    for (int steps = std::exchange(begun_, true) ? stepsPerFrame_ : 1; steps > 0 && !IsOver(); --steps)
        kind_ == Kind::Down ? StepDown() : StepUp();
}

void GaugeCount::StepUp() {
    const int step = kind_ == Kind::QuicklyUp ? kQuickStep : 1;
    shown_ += std::min(step, left_);
    left_ -= step;
    // A bar that is exactly full stays so; the next point rolls it over.
    if (shown_ <= size_) return;
    if (++nextLevel_ > kTopLevel) {
        left_ = 0;
        // Past the highest level the remaining points are dropped, and the bar stands full.
        shown_ = size_ = steps_.LvExpParsed.At(kTopLevel);
    } else if (kind_ == Kind::QuicklyUp && left_ == 0) {
        shown_ = size_;
    } else {
        // Takes off the old size while putting the new one in its place: 101 in a bar of 100
        // becomes 1 in the next.
        shown_ -= std::exchange(size_, steps_.LvExpParsed.At(nextLevel_));
    }
}

void GaugeCount::StepDown() {
    constexpr int kLowestBar = 2;
    --left_;
    if (--shown_ >= 0) return;
    // Below zero the bar falls back a level: one point less than 0 becomes 99 if the lower bar
    // holds 100. The bar towards level 2 is the lowest, and stops at 0.
    if (nextLevel_ > kLowestBar) {
        size_ = steps_.LvExpParsed.At(--nextLevel_);
        shown_ += size_;
    } else {
        shown_ = 0;
    }
}

}  // namespace tarvex::game
