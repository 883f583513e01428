#pragma once

#include "core/reflection/convert.h"
#include "ui/widgets/child_search.h"

namespace tarvex::ui {

using engine::Vec2;
using engine::Vec3;

/// Base of the game's additions to the widgets: three steps of life, and a visibility whose changes reach the nearest
/// of its kind below it. Overrides run the base step first, except in `terminate`. Frame thread only.
class WgtExtraComponent : public engine::Component {
public:
    /// Its own flag, and whether its entity is active.
    bool IsVisible() const { return isVisible && GetEntity().IsActive(); }
    /// Activates or deactivates the entity. Repeating the last value does nothing.
    void SetVisible(bool visible);

    virtual void initialize() { isInitialized = true; }
    virtual void starting();
    virtual void terminate() { isInitialized = false; }
    virtual void onVisible(bool visible);

protected:
    bool isInitialized = false;
    bool isVisible = true;

private:
    void OnCreate() final;
    void OnStart() final { starting(); }
    void OnDestroy() final;

    bool firstSetVisible_ = true;
};

/// A part of a widget, whose enable flag is pushed down to the controls inside it.
class WgtExtraSubWidget : public WgtExtraComponent {
public:
    bool Enable() const { return enable_; }
    void SetEnable(bool enable);

    /// The `T` of the first entity that matches, from `root` or its own entity down. Logs why there is none.
    template <class T>
    T* getChildControl(std::string_view name, MatchPattern mode, Entity* root = nullptr) const {
        return static_cast<T*>(getChildControl(TypeOf<T>(), name, mode, root));
    }
    engine::Component* getChildControl(const Type& type, std::string_view name, MatchPattern mode, Entity* root) const;
    /// The entity itself, logged in the same way.
    Entity* getChild(std::string_view name, MatchPattern mode, Entity* root = nullptr) const;

    /// For `StartRoutine` of this component.
    Routine delayVisible(bool show, float time);

private:
    bool enable_ = true;
};

/// The component at the top of a widget template.
class WgtExtraWidget : public WgtExtraSubWidget {};

}  // namespace tarvex::ui
