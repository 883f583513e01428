#pragma once

#include "game/features/campaign/common.h"

// The rules of a chapter: when it opens, and what its three chests hold.
namespace tarvex::game::campaign {

/// What the player is told about a chapter that is closed.
enum class ClosedTip { None, Chapter, Difficulty };

bool CheckChapterOpenState(const Chapter& chapter, ClosedTip tip = ClosedTip::None);
/// Whether the difficulty has a first chapter, and that is open.
bool IsDifficultyOpen(Difficulty difficulty, ClosedTip tip = ClosedTip::None);
/// Whether the chapters that it requires are cleared. If not, a toast names the difficulty before its own.
bool CheckFirstChapter(const Chapter& chapter);

inline constexpr int kChests = 3;

/// One of a chapter's chests, as a view from the server has it. One that the view lacks is neither claimable nor
/// claimed.
class Chest {
public:
    /// `level` counts from 1, and `view` may be empty.
    Chest(Chapter chapter, const Ref<protocol::ChapterRewardView>& view, int level);

    int StarsNeeded() const;
    data::Rows<data::DropItemInfo> Contents() const;

    bool IsClaimed() const { return state_ && state_->hasReceived; }
    bool IsClaimable() const { return state_ && state_->canReceive && !state_->hasReceived; }
    /// Claimable, and the player's own count of stars agrees.
    bool IsReady() const;

    /// Has the scripts ask the server for it. They call `OnAwardSuc` of the form when it is granted.
    void Claim(ui::Form& form) const;
    /// Notes that in the view.
    void MarkClaimed() const;
    /// Shows a bubble for each thing in it.
    void Announce() const;

private:
    Chapter chapter_;
    int level_;
    Ref<protocol::ChapterReward> state_;
};

/// Those that the player has earned in the chapter.
int StarsIn(const Chapter& chapter);

}  // namespace tarvex::game::campaign
