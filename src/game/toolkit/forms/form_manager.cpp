#include "game/toolkit/forms/form_manager.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/util/singleton.h"
#include "game/toolkit/forms/form_base.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::ui {
namespace {

/// A form that is disposed without being closed does not tell the manager.
void DropDisposed(FormList& forms) {
    std::erase_if(forms, [](const Ref<VxUIFormBase>& form) { return !form || form->IsDispose(); });
}

bool Holds(const FormList& forms, const Ref<VxUIFormBase>& form) {
    return std::ranges::find(forms, form) != forms.end();
}

/// From 0, with nothing to see, to 255.
int Darkness(const VxUIFormBase& form) {
    const Ref<UECanvas>& shade = form.maskLayer;
    // A script may have taken the shade or the form off the stage.
    const bool dims = shade && shade->Parent() && shade->Visible() && form.Parent() && form.Visible();
    return dims ? static_cast<int>(shade->Layout()->Color() & 0xFF) : 0;
}

}  // namespace

void VxUIFormManager::Describe() {
    using T = VxUIFormManager;
    Class<T>("VxUIFormManager")
        .Abstract()
        .StaticProperty("Instance", &T::Instance)
        .Property(
            "mHUDStack", [](T& self) { return self.mHUDStack; },
            [](T& self, const Ref<FormList>& pages) { self.mHUDStack = pages ? pages : MakeRef<FormList>(); })
        .Method("AddUIToStage", &T::AddUIToStage)
        .Method("AddToHUDStack", &T::AddToHUDStack)
        .Method("AddToUIList", &T::AddToUIList)
        .Method("RemoveUIFromStage", &T::RemoveUIFromStage)
        .Method("HasUIOpened", &T::HasUIOpened)
        .Method("Dispose", &T::Dispose);
}

VxUIFormManager& VxUIFormManager::Instance() {
    return Singleton<VxUIFormManager>::Get();
}

void VxUIFormManager::AddUIToStage(const Ref<VxUIFormBase>& ui) {
    ui->IsFullScreen() ? AddToHUDStack(ui) : AddToUIList(ui);
}

void VxUIFormManager::AddToHUDStack(const Ref<VxUIFormBase>& ui) {
    DropDisposed(*mHUDStack);
    if (!Holds(*mHUDStack, ui)) {
        // A page that closes when it is covered brings back the one below it. It may also close the new one.
        while (!ui->IsDispose() && !mHUDStack->empty()) {
            const Ref<VxUIFormBase> covered = mHUDStack->back();
            covered->Hide();
            if (Holds(*mHUDStack, covered)) break;
        }
        if (ui->IsDispose()) return ShowTopPage();
        mHUDStack->push_back(ui);
    }
    UIStage::Instance().HUDLayerAddChild(ui);
    UpdateBackdrop();
}

void VxUIFormManager::AddToUIList(const Ref<VxUIFormBase>& ui) {
    DropDisposed(mUIList);
    if (!Holds(mUIList, ui)) mUIList.push_back(ui);
    if (ui->layer == VxUIFormBase::kPopupLayer) {
        UIStage::Instance().UILayerAddChild(ui);
    } else {
        UIStage::Instance().UIAlertLayerAddChild(ui);
    }
    UpdateBackdrop();
}

Backdrop& VxUIFormManager::TopBackdrop() {
    for (const Ref<VxUIFormBase>& form : Forms() | std::views::reverse) {
        if (form->backdrop) return *form->backdrop;
    }
    return screenBackdrop;
}

void VxUIFormManager::RemoveUIFromStage(const Ref<VxUIFormBase>& ui) {
    // `ui` may be an entry of either list.
    const Ref<VxUIFormBase> form = ui;
    std::erase(mUIList, form);

    DropDisposed(*mHUDStack);
    const bool wasTop = !mHUDStack->empty() && mHUDStack->back() == form;
    std::erase(*mHUDStack, form);
    UpdateBackdrop();
    if (wasTop) ShowTopPage();
}

void VxUIFormManager::ShowTopPage() {
    DropDisposed(*mHUDStack);
    if (mHUDStack->empty()) return;
    // Its error must not keep the page above from closing.
    const Ref<VxUIFormBase> page = mHUDStack->back();
    CatchAndLog("Showing a page again", [&] { page->ShowInternal(false); });
}

FormList VxUIFormManager::Forms() const {
    FormList forms = *mHUDStack;
    forms.insert(forms.end(), mUIList.begin(), mUIList.end());
    DropDisposed(forms);
    return forms;
}

bool VxUIFormManager::HasUIOpened() const {
    return std::ranges::any_of(mUIList, [](const Ref<VxUIFormBase>& form) { return !form->IsDispose(); });
}

bool VxUIFormManager::IsDimmedFromAbove(const VxUIFormBase& ui) const {
    // Dialogs lie above popups, whichever opened first.
    FormList forms = Forms();
    std::ranges::stable_sort(forms, {}, [](const Ref<VxUIFormBase>& form) { return form->layer; });
    const auto own = std::ranges::find(forms, &ui, &Ref<VxUIFormBase>::get);
    const auto above = own == forms.end() ? forms.begin() : own + 1;
    return std::any_of(above, forms.end(), [&](const auto& form) { return Darkness(*form) >= Darkness(ui); });
}

void VxUIFormManager::Dispose(bool dispose) {
    // Emptied first, so that a hook which closes a page does not show the one below it again.
    FormList forms = std::exchange(mUIList, {});
    std::ranges::copy(std::exchange(*mHUDStack, {}), std::back_inserter(forms));
    for (const Ref<VxUIFormBase>& form : forms) {
        if (dispose || form->Parent()) form->Dispose();
    }
    UpdateBackdrop();
}

}  // namespace tarvex::ui
