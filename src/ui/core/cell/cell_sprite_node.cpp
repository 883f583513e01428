/*
 * Advances a sprite's animation from within Draw, counts its passes and reports the end through a
 * callback.
 */
#include "ui/core/cell/cell_sprite_node.h"

#include <utility>

namespace tarvex::ui {

// Replaces a callback still waiting from an earlier animation without calling it.
void CellSpriteNode::PlayAnimate(int anim, int times, CellSpriteNodeEventHandler callBack) {
    SetCurrentFrame(anim, 0);
    passesToPlay_ = times;
    passesPlayed_ = 0;
    onFinish_ = std::move(callBack);
    IsAutoPlay = true;
}

void CellSpriteNode::PlayAnimate(std::string_view animName, int times, CellSpriteNodeEventHandler callBack) {
    if (SetCurrentAnimate(animName)) PlayAnimate(CurrentAnimate(), times, std::move(callBack));
}

void CellSpriteNode::StopAnimate(bool needCallBack) {
    IsAutoPlay = false;
    // Taken out first: the callback may start the next animation.
    const CellSpriteNodeEventHandler callBack = std::exchange(onFinish_, {});
    if (needCallBack && callBack) callBack(RefTo(this));
}

void CellSpriteNode::Draw(Graphics& g) {
    Render(g, 0, 0);
    if (!IsAutoPlay) return;
    NextCycFrame();
    // A pass counts once the cursor reaches the end frame, before that frame is drawn. 0 passes
    // therefore play like 1.
    if (passesToPlay_ >= 0 && IsEndFrame() && ++passesPlayed_ >= passesToPlay_) StopAnimate(true);
}

void CellSpriteNode::Dispose() {
    // Dropping the callback may release the last other reference to this node.
    const Ref<DisplayNode> keepAlive = Self();
    StopAnimate(false);
    ActionNode::Dispose();
}

}  // namespace tarvex::ui
