#pragma once

#include "game/navigation/screen_view.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::game {

/// Makes the screens of one state name.
class IScreenViewProxy : public Object {
public:
    explicit IScreenViewProxy(std::string name) : name_(std::move(name)) {}

    const std::string& name() const { return name_; }
    /// A new screen, on an entity of its own below the parent's. Null calls the navigation off.
    virtual ScreenView* CreateView(ScreenView& parent) = 0;
    /// Such a proxy only holds the name until another is registered under it.
    virtual bool IsStandIn() const { return false; }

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
