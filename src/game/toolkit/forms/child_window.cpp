#include "game/toolkit/forms/child_window.h"

#include "game/toolkit/forms/form.h"

namespace tarvex::ui {
namespace {

Ref<DisplayNode> NodeOf(const Value& value) {
    return RefTo(value.To<DisplayNode>());
}

/// A script's window keeps its form under "base". Not every one has the flag, and a change of screens leaves it set.
bool IsTableOpen(const Script& window) {
    const auto form = As<VxUIFormBase>(NodeOf(window.Get("base")));
    const Value flag = window.Get("uiOpen");
    if (flag.IsNull()) return form && form->IsOpen();
    return flag.Boolean() && !(form && form->IsClosed());
}

}  // namespace

ChildWindow::ChildWindow(const Value& window) : node_(NodeOf(window)), script_(window) {}

bool ChildWindow::IsOpen() const {
    if (script_) return IsTableOpen(script_);
    const Ref<DisplayNode> node = node_.Lock();
    if (const auto form = tarvex::As<VxUIFormBase>(node)) return form->IsOpen();
    return node && node->uiOpen && !node->IsDispose();
}

bool ChildWindow::HearsKeys() const {
    return !script_ || script_.Table()->GetFunction("OnKeyUp");
}

bool ChildWindow::OnKeyUp(engine::Key key) const {
    if (!IsOpen()) return false;
    const Ref<DisplayNode> node = node_.Lock();
    if (const auto form = tarvex::As<VxUIFormBase>(node)) {
        form->OnKeyUpLua(key);
        form->OnKeyUp(key);
    } else if (node) {
        node->OnKeyUp(static_cast<int>(key));
    } else {
        script_.Notify("OnKeyUp", static_cast<int>(key));
    }
    return true;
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
    if (node) return node->RemoveFromParent(true);
    script_.Notify("Close");
}

}  // namespace tarvex::ui
