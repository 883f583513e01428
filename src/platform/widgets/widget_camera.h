#pragma once

#include "platform/widgets/layout.h"

namespace tarvex::engine {
class Camera;
}  // namespace tarvex::engine

namespace tarvex::widgets {

/// Sits beside the camera that draws widgets, and turns the player's input into messages (`Entity::Send`) to the
/// entities whose colliders that camera sees:
///
///     OnHover(bool)  OnTooltip(bool)      the pointer comes or goes; it has rested there for a while
///     OnPress(bool)  OnDrag(Vec2)         to the entity first pressed, wherever the finger is by then
///     OnClick()  OnDoubleClick()          a release on the entity that was pressed
///     OnDrop(Entity)                      to the entity on which a drag from another one ends
///     OnScroll(float)                     to the entity under the pointer
///     OnSelect(bool)                      a press selects, and a press elsewhere deselects
///     OnInput(text)  OnKey(Key)           to the selected entity
///
/// A press, drag or scroll for which an entity has no receiver goes on to its parents. Where several widget cameras
/// run, they share one pointer and one selection, and the one that draws last is asked first.
class WidgetCamera final : public engine::Component {
public:
    /// Whether it shows tools in front of the game, which then does not get the presses on them. Set it in the
    /// template.
    bool ForTools = false;

    /// The first running one that sees the entity's layer; null if there is none.
    static WidgetCamera* Seeing(const Entity& entity);

    /// The topmost widget at a screen point that is neither faded out nor cut off by a panel.
    static Entity* EntityAt(Vec2 screenPoint);
    static Entity* Hovered();
    static Entity* Selected();
    /// Null selects nothing.
    static void Select(Entity* entity);
    /// The press that the current message is about, such as a drag, does not end in a click.
    static void CancelClick();
    /// Whether it is hovered or selected.
    static bool IsHighlighted(const Entity& entity) { return Hovered() == &entity || Selected() == &entity; }
    /// On the screen, the finger or pointer that the current message is about.
    static Vec2 EventPosition();

    /// Throws if the entity has no camera.
    engine::Camera& View() const;
    /// Where a screen point meets the x-y plane of `entity`, in the entity's own space.
    Vec2 ScreenToLocal(Vec2 screenPoint, const Entity& entity) const;

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

    Entity* TopmostAt(Vec2 screenPoint) const;
};

}  // namespace tarvex::widgets
