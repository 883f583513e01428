#pragma once

#include <optional>

#include "game/toolkit/helpers/scripts.h"
#include "platform/engine/input/key.h"
#include "ui/core/display/display_node.h"

namespace tarvex::ui {

/// Whether a script's window is open, by its "uiOpen" and by the form that it keeps under "base". Nothing if it has
/// neither, and so cannot tell.
std::optional<bool> SaysItIsOpen(const Script& window);

/// A window that another has opened: a form, a panel, or a script's table with "uiOpen" and "OnKeyUp". Once that has
/// closed, by key or by touch, this is as good as empty. Frame thread only.
class ChildWindow {
public:
    ChildWindow() = default;
    template <std::derived_from<DisplayNode> Node>
    ChildWindow(const Ref<Node>& node) : node_(node) {}
    /// What a script has returned: a table, a form, or nothing.
    ChildWindow(const Value& window);

    bool IsOpen() const;
    /// Also true of a script's window that cannot tell.
    bool MayBeOpen() const { return script_ ? SaysItIsOpen(script_).value_or(true) : IsOpen(); }
    /// Whether its form has closed. A script's window without one may come up at any time.
    bool HasClosed() const;
    explicit operator bool() const { return IsOpen(); }
    /// Empty unless it is open and a `T`.
    template <class T>
    Ref<T> As() const {
        return IsOpen() ? tarvex::As<T>(node_.Lock()) : nullptr;
    }
    /// Empty unless it is open and a table.
    Script Table() const { return IsOpen() ? script_ : Script(); }

    /// A script's window need not have "OnKeyUp".
    bool HearsKeys() const;
    // These do nothing unless it is open, and the first two say whether it was.
    bool OnKeyUp(engine::Key key) const;
    bool OnKeyDown(engine::Key key) const;
    void Close() const;
    /// Also if its script cannot tell that it is open.
    void OnKeyUpAnyway(engine::Key key) const;
    /// Also if its script has already marked it as closed.
    void CloseAnyway() const;

    /// Whether both are the same window.
    friend bool operator==(const ChildWindow& a, const ChildWindow& b) {
        return a.node_.Lock() == b.node_.Lock() && a.script_.Table() == b.script_.Table();
    }

private:
    Weak<DisplayNode> node_;
    Script script_;
};

}  // namespace tarvex::ui
