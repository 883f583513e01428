#pragma once

#include "game/navigation/screen_view.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::game {

/// Makes the screens of one state name.
class IScreenViewProxy : public Object {
public:
    explicit IScreenViewProxy(std::string name) : name_(std::move(name)) {}

    const std::string& name() const { return name_; }
    /// A new screen, on an entity of its own below the parent's.
    virtual ScreenView* CreateView(ScreenView& parent) = 0;

private:
    std::string name_;
};

template <class T>
class ScreenViewProxy : public IScreenViewProxy {
public:
    using IScreenViewProxy::IScreenViewProxy;

    ScreenView* CreateView(ScreenView& parent) override {
        return &engine::Entity::Create(name(), &parent.GetEntity()).template Add<T>();
    }
};

}  // namespace tarvex::game
