#pragma once

#include <string>

namespace tarvex::game {

/// The skills page's own count of the points that pay for skill levels. It lets them grow back second by second,
/// until the server's count replaces it.
class SkillPointPool {
public:
    int mMaxSkillPoint = 0;
    int mSkillPoint = 0;
    /// In which one point grows back.
    int mCDMaxTimeSecs = 60;
    /// Until the next point; below 0 there is no countdown.
    int mCDTimeSecs = 0;

    bool IsFull() const { return mSkillPoint >= mMaxSkillPoint; }
    bool IsCounting() const { return !IsFull() && mCDTimeSecs >= 0; }

    /// Lets a frame pass, which takes at most one second off the countdown. Says whether it did.
    bool Advance(float seconds);
    /// Takes one second off the countdown, and at its end regains a point.
    void UpdateCDTime();
    /// "04:59"
    std::string FormatCDTime() const;

private:
    float sinceStep_ = 0;
};

}  // namespace tarvex::game
