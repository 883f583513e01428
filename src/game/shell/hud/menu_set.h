#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace tarvex::game {

/// An entry of the developers' menu tree. It owns the entries below it.
class MenuSet {
public:
    using Test = std::function<bool()>;

    /// Without an action it only holds other entries.
    explicit MenuSet(std::string text, Test action = {}, Test toggle = {})
        : text(std::move(text)), action(std::move(action)), toggle(std::move(toggle)) {}
    MenuSet(const MenuSet&) = delete;
    MenuSet& operator=(const MenuSet&) = delete;

    void AddChild(std::unique_ptr<MenuSet> child) {
        child->parent = this;
        subMenus.push_back(std::move(child));
    }

    std::string text;
    Test action;
    /// Whether the entry shows as switched on.
    Test toggle;
    MenuSet* parent = nullptr;
    std::vector<std::unique_ptr<MenuSet>> subMenus;
};

}  // namespace tarvex::game
