#pragma once

#include <functional>

#include "ui/core/actions/action_node.h"
#include "ui/core/cell/sprite_cursor.h"

namespace tarvex::ui {

/// A node that plays a sprite, one frame each time it is drawn. A finished animation stays on its last frame.
class CellSpriteNode : public ActionNode, public SpriteCursor {
public:
    using CellSpriteNodeEventHandler = std::function<void(const Ref<CellSpriteNode>&)>;

    bool IsAutoPlay = false;

    explicit CellSpriteNode(Ref<CSpriteMeta> meta) : SpriteCursor(std::move(meta)) {}

    /// Plays `times` passes, or without end when negative, then calls back once. An unknown name does nothing.
    void PlayAnimate(int anim, int times, CellSpriteNodeEventHandler callBack = {});
    void PlayAnimate(std::string_view animName, int times, CellSpriteNodeEventHandler callBack = {});
    void StopAnimate(bool needCallBack);

    void Draw(Graphics& g) override;
    void Dispose() override;

private:
    int passesToPlay_ = 0;
    int passesPlayed_ = 0;
    CellSpriteNodeEventHandler onFinish_;
};

}  // namespace tarvex::ui
