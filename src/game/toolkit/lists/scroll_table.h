#pragma once

#include "core/util/hash_map.h"
#include "core/util/multicast.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::ui {

/// Gives an entity a size. Its local position is the top-left corner.
struct RectArea final : engine::Component {
    engine::Vec2 size{0};
};

/// Moves an entity with a `RectArea` behind a window of its own `RectArea`'s size.
class ScrollArea final : public engine::Component {
public:
    engine::Handle<engine::Entity> content;
    Multicast<engine::Vec2> onValueChanged;

    /// From 0 to 1 along each axis.
    void ScrollTo(engine::Vec2 position);
};

/// Fills the `ScrollArea` of its entity with a grid of copies of a template, for scenes rather than forms.
class ScrollTable final : public engine::Component {
public:
    /// Values of either side of `templateSize`.
    static constexpr float kSizeOfTemplate = 0, kShareOfContent = -1;

    engine::Handle<engine::Entity> cellTemplate;
    int Row = 0;
    int Column = 0;
    /// Has the next frame build the grid.
    bool dirty = true;
    /// Of a cell. Building replaces the two special values.
    engine::Vec2 templateSize{kSizeOfTemplate};
    /// By column + row * `Column`.
    HashMap<int, engine::Handle<engine::Entity>> cells;

    static void Describe();

    void UpdateContent();
    void Clear();

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    engine::Entity& Content();
    float CellSide(int axis, int count);
    void onScroll(engine::Vec2 position);
};

}  // namespace tarvex::ui
