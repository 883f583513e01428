#pragma once

#include <string>
#include <vector>

#include "platform/widgets/label.h"

// These need a collider beside them. Their `On…` methods receive the widget camera's messages.
namespace tarvex::widgets {

/// Reports clicks, and shades an element while it is hovered, pressed or switched off.
class Button final : public engine::Component {
public:
    /// Unless set, the element beside it.
    Handle<Element> Target;
    /// These multiply the colour that the target has at rest.
    Color HoverShade{0.92f, 0.92f, 0.92f};
    Color PressedShade{0.72f, 0.72f, 0.72f};
    Color DisabledShade{0.5f, 0.5f, 0.5f};
    /// How a prefab binds a click: the message goes to the receiver, with the button's entity.
    Handle<Entity> Receiver;
    std::string Message;
    Multicast<> Clicked;

    bool Interactive() const { return interactive_; }
    void SetInteractive(bool interactive);

    void OnHover(bool isOver);
    void OnPress(bool isDown);
    void OnClick();

private:
    void OnEnable() override { Shade(); }
    void OnDisable() override;
    void OnDestroy() override { Clicked.Clear(); }
    void Shade();

    bool interactive_ = true;
    bool hovered_ = false;
    bool pressed_ = false;
};

/// A switch that a click turns on and off.
class Toggle final : public engine::Component {
public:
    /// Active while it is on.
    Handle<Entity> Mark;
    Multicast<bool> Changed;

    bool IsOn() const { return on_; }
    void SetOn(bool on);

    void OnClick();

private:
    void OnCreate() override { ShowMark(); }
    void OnDestroy() override { Changed.Clear(); }
    void ShowMark();

    bool on_ = false;
};

/// A choice among texts. A click opens them in a list below it, an entity beside its own; a click on one of them, or
/// anywhere else, closes that. A new choice sends "OnSelectionChange" with the text to its own entity.
class PopupList final : public engine::Component {
public:
    static constexpr const char* kListName = "Drop-down List";

    std::vector<std::string> Items;
    /// Shows the choice, and lends the list its font.
    Handle<Label> Caption;
    Color ListColor{0.1f, 0.1f, 0.1f, 1};
    Multicast<const std::string&> Changed;

    const std::string& Selection() const { return selection_; }
    void SetSelection(std::string item);
    bool IsOpen() const { return static_cast<bool>(list_); }

    void OnClick();

private:
    void OnCreate() override { ShowSelection(); }
    void OnLateUpdate() override;
    void OnDisable() override { Close(); }
    void OnDestroy() override { Changed.Clear(); }

    void ShowSelection();
    void Open();
    /// Returns its height.
    float AddRow(const std::string& item, float top, float width);
    void Close();

    std::string selection_;
    Handle<Entity> list_;
};

}  // namespace tarvex::widgets
