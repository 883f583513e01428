#pragma once

#include "game/devtools/consoles/menu_set.h"
#include "platform/widgets/label.h"

namespace tarvex::widgets {
class Button;
class ScrollView;
}  // namespace tarvex::widgets

namespace tarvex::game {

/// A row of the developers' menu.
class DebugMenuItem final : public engine::Component {
public:
    engine::Handle<widgets::Button> button;
    engine::Handle<widgets::Label> text;
    /// The check box, the mark in it, and what tells that there is a menu below.
    engine::Handle<engine::Entity> imageToggle, imageCheck, arrow;

    const Ref<MenuSet>& Data() const { return data_; }
    void SetData(const Ref<MenuSet>& data);
    void ShowCheck();

private:
    Ref<MenuSet> data_;
};

/// The developers' menu: a list in which an entry opens the list below it or does something. As it starts, the
/// components beside it may add entries of their own, in a method `UpdateDebugMenu`.
class DebugMenu final : public engine::Component {
public:
    /// The name of the menu's entity, and of the template that brings it.
    static constexpr const char* kName = "GameDebug";

    engine::Handle<engine::Entity> debugConsole;
    engine::Handle<widgets::ScrollView> scrollRect;
    engine::Handle<DebugMenuItem> menuTemplate;
    engine::Handle<widgets::Button> buttonCaption;
    engine::Handle<widgets::Label> textCaption;
    const Ref<MenuSet> rootMenu = MakeRef<MenuSet>("---主菜单---");

    static void Describe();
    /// Opens the scene's menu, or else one from the template. Without either there is none.
    static void Show();

    /// Leads back to the list above.
    void OnCaptionClick();

private:
    void OnCreate() override;
    /// What the entries switch may have changed while the menu was closed.
    void OnEnable() override { dirty_ = true; }
    void OnStart() override;
    void OnUpdate() override;

    void Enter(const Ref<MenuSet>& menu);
    void UpdateMenu();
    void OnItemClick(DebugMenuItem& item);

    Ref<MenuSet> currentMenu_ = rootMenu;
    bool dirty_ = true;
};

/// Adds the game's own switches to the menu beside it.
class TVXDebugMenu final : public engine::Component {
public:
    static void UpdateDebugMenu(DebugMenu& debugMenu);
};

/// Lets the player drag its parent by it. At the top and right that stays within the element above it; at the bottom
/// and left only as much as the handle's own size has to.
class DragMenu final : public engine::Component {
public:
    // The widget camera's messages.
    void OnPress(bool isDown);
    void OnDrag();

private:
    void OnCreate() override;
    /// In the space of the area.
    std::optional<engine::Vec2> Pointer() const;
    void ClampToArea();

    engine::Vec2 originalLocalPointerPosition_{0};
    engine::Vec3 originalPanelLocalPosition_{0};
    engine::Handle<widgets::Element> panel_, area_;
};

}  // namespace tarvex::game
