/*
 * Turns frame time into one-second steps of the countdown, regains a point when it runs out, and
 * formats the time that is left.
 */
#include "game/features/heroes/skills/skill_point_pool.h"

#include <fmt/format.h>

namespace tarvex::game {

bool SkillPointPool::Advance(float seconds) {
    if (!IsCounting()) return false;
    sinceStep_ += seconds;
    if (sinceStep_ < 1) return false;
    sinceStep_ = 0;
    UpdateCDTime();
    return true;
}

void SkillPointPool::UpdateCDTime() {
    // The decrement comes first: from 2 it only reaches 1, from 1 it reaches 0 and a point is
    // regained.
    if (!IsCounting() || --mCDTimeSecs > 0) return;
    ++mSkillPoint;
    mCDTimeSecs = mCDMaxTimeSecs;
    if (IsFull()) sinceStep_ = 0;
}

std::string SkillPointPool::FormatCDTime() const {
    constexpr int kMinute = 60;
    return mCDTimeSecs < 1 ? "" : fmt::format("{:02}:{:02}", mCDTimeSecs / kMinute, mCDTimeSecs % kMinute);
}

}  // namespace tarvex::game
