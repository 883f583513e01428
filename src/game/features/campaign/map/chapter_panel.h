#pragma once

#include "game/features/campaign/common.h"

namespace tarvex::game {

/// A stage on the map. Whether it can be entered, and its stars, are fixed when it is made.
class VxUIPvEStageNode final : public ui::DisplayNode {
public:
    /// The tap area of a big stage, whatever its picture.
    static constexpr ui::Size2D kBigTapSize{160, 100};

    VxUIPvEStageNode(campaign::Stage level, campaign::Difficulty diffType);

    const campaign::Stage& Stage() const { return stage_; }
    /// The current stage can be entered, and so can the big stages before it.
    bool IsOpen() const { return Enable(); }
    void Open() { SetOpen(true); }
    void Close() { SetOpen(false); }

    /// The look under a finger, which also shows the keys' choice.
    void SetPressed(bool pressed);
    /// Goes on to the stage's own screen.
    void Enter() const;

private:
    void AddTapArea();
    /// Returns the height at which the stars go.
    float AddTitle();
    void AddStars(float y);
    void SetOpen(bool open);

    campaign::Stage stage_;
    campaign::Difficulty difficulty_;
    Ref<ui::Image> restingImage_;
    Ref<ui::UEImageBox> picture_;
};

/// One page of the map: a chapter's picture with its stages.
class VxUIPvEChapterPanel final : public ui::DisplayNode {
public:
    VxUIPvEChapterPanel(const campaign::Chapter& chapter, campaign::Difficulty diffType, const ui::Size2D& size);

    // The stages that can be entered, from the latest to the earliest.
    int getStageLength() const { return static_cast<int>(openNodes_.size()); }
    /// Empty outside the list.
    Ref<VxUIPvEStageNode> NodeAt(int position) const;

private:
    std::vector<Ref<VxUIPvEStageNode>> openNodes_;
};

}  // namespace tarvex::game
