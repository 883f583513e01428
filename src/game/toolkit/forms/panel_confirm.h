#pragma once

#include "platform/widgets/label.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/manager.h"

namespace tarvex::ui {

/// A question made of widgets, for the time before the layouts have been downloaded. Its template is the built-in
/// prefab "Wgt/PanelConfirm". An answer destroys it.
class PanelConfirm final : public WgtExtraPanel<PanelConfirm> {
public:
    using DelegateConfirm = std::function<void(bool ok)>;

    Handle<widgets::Label> labTitle, labContent;
    Handle<WgtExtraButton> btnCancel, btnOk;
    /// May be empty.
    DelegateConfirm ConfirmAction;

    static void Describe();
    /// The panel that is showing, or else a new one. Null when the template is missing.
    static PanelConfirm* Show() { return CreateShow(true, "PanelConfirm"); }

    void setup(const std::string& title, const std::string& content);
    /// For the screen that shows it to call. Left selects OK, Right cancel, and Space clicks the selection.
    void OnKeyUp(engine::Key keyNum);

    void starting() override;

private:
    void Select(const Handle<WgtExtraButton>& button);
    void Answer(bool ok);

    Handle<WgtExtraButton> currentBtn_;
};

}  // namespace tarvex::ui
