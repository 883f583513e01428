/*
 * Lets a window be asked, sent keys and closed in one way, whether it is a native node or a
 * script's table. Each call works out the kind again from `node_` and `script_`. The node is held
 * weakly, so one that has been freed counts as closed. `OnKeyUp`, `OnKeyDown` and `Close` first
 * ask `IsOpen`, while the calls ending in "Anyway" skip that question.
 */
#include "game/toolkit/forms/child_window.h"

#include "core/log/engine_log.h"
#include "game/toolkit/forms/form.h"

namespace tarvex::ui {
namespace {

Ref<DisplayNode> NodeOf(const Value& value) {
    return RefTo(value.To<DisplayNode>());
}

/// A script's class may keep something else there, such as the class above it.
Ref<VxUIFormBase> FormOf(const Script& window) {
    return As<VxUIFormBase>(NodeOf(window.Get("base")));
}

}  // namespace

std::optional<bool> SaysItIsOpen(const Script& window) {
    const Ref<VxUIFormBase> form = FormOf(window);
    // A change of screens closes the form, but leaves the flag set.
    if (form && form->IsClosed()) return false;
    // While the form hasn't closed, the flag outranks it. With neither flag nor form the answer
    // stays empty, which `IsOpen` takes as closed and `MayBeOpen` as open.
    const Value flag = window.Get("uiOpen");
    if (!flag.IsNull()) return flag.Boolean();
    return form ? std::optional(form->IsOpen()) : std::nullopt;
}

ChildWindow::ChildWindow(const Value& window) : node_(NodeOf(window)), script_(window) {}

bool ChildWindow::IsOpen() const {
    if (script_) return SaysItIsOpen(script_).value_or(false);
    const Ref<DisplayNode> node = node_.Lock();
    if (const auto form = tarvex::As<VxUIFormBase>(node)) return form->IsOpen();
    // A plain node keeps its flag when it is disposed of, so the flag alone doesn't prove that it
    // is open.
    return node && node->uiOpen && !node->IsDispose();
}

bool ChildWindow::HasClosed() const {
    const auto form = script_ ? FormOf(script_) : tarvex::As<VxUIFormBase>(node_.Lock());
    // A native window that isn't a form counts as closed whenever it isn't open. A table without a
    // form never does.
    return form ? form->IsClosed() : !script_ && !IsOpen();
}

bool ChildWindow::HearsKeys() const {
    return !script_ || script_.Table()->GetFunction("OnKeyUp");
}

bool ChildWindow::OnKeyUp(engine::Key key) const {
    if (!IsOpen()) return false;
    OnKeyUpAnyway(key);
    return true;
}

void ChildWindow::OnKeyUpAnyway(engine::Key key) const {
    // This strong reference keeps the window alive through both handlers, even if the first one
    // closes it.
    const Ref<DisplayNode> node = node_.Lock();
    if (const auto form = tarvex::As<VxUIFormBase>(node)) {
        form->OnKeyUpLua(key);
        form->OnKeyUp(key);
    } else if (node) {
        node->OnKeyUp(static_cast<int>(key));
    } else if (const Script script = script_) {
        // A window that has the keys and no function for them is a mistake.
        CatchAndLog("A script's window", [&] { script.CallMethod("OnKeyUp", static_cast<int>(key)); });
    }
}

bool ChildWindow::OnKeyDown(engine::Key key) const {
    if (!IsOpen()) return false;
    const Ref<DisplayNode> node = node_.Lock();
    if (const auto form = tarvex::As<VxUIFormBase>(node)) {
        form->OnKeyDownLua(key);
        form->OnKeyDown(key);
    } else if (const auto panel = tarvex::As<FormLogic>(node)) {
        panel->RouteKeyDown(key);
    } else {
        script_.Notify("OnKeyDown", static_cast<int>(key));
    }
    return true;
}

void ChildWindow::Close() const {
    if (IsOpen()) CloseAnyway();
}

void ChildWindow::CloseAnyway() const {
    const Ref<DisplayNode> node = node_.Lock();
    if (const auto native = tarvex::As<FormLogic>(node)) return native->Close();
    if (const auto form = tarvex::As<VxUIFormBase>(node)) return form->Close();
    // A node that is neither a panel nor a form has no closing of its own here and is taken out of
    // its parent.
    if (node) return node->RemoveFromParent(true);
    script_.Notify("Close");
}

}  // namespace tarvex::ui
