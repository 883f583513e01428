#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/reflection/object.h"
#include "core/util/ref.h"

namespace tarvex::game {

/// An entry of the developers' menu tree.
class MenuSet final : public Object {
public:
    using MenuDelegate = std::function<bool()>;

    /// Without an action it only holds other entries.
    explicit MenuSet(std::string text, MenuDelegate action = {}, MenuDelegate toggle = {})
        : text(std::move(text)), action(std::move(action)), toggle(std::move(toggle)) {}

    static void Describe();

    void AddChild(const Ref<MenuSet>& child) {
        child->parent = RefTo(this);
        subMenus.push_back(child);
    }

    std::string text;
    /// Says whether the menu closes.
    MenuDelegate action;
    /// Whether the entry shows as switched on.
    MenuDelegate toggle;
    Weak<MenuSet> parent;
    std::vector<Ref<MenuSet>> subMenus;
};

}  // namespace tarvex::game
