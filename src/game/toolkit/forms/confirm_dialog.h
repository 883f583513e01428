#pragma once

#include <functional>
#include <string>

#include "game/toolkit/forms/form.h"

namespace tarvex::ui {

/// What the confirm dialogs share: a message, an OK and a cancel button between which the arrow keys move, and one
/// answer. Messages are markup. A layout that lacks a needed element makes `Show` throw, and nothing is shown.
class ConfirmDialog : public Form {
public:
    using ComfirmAction = std::function<void(bool ok)>;

    /// Values of the selection.
    static constexpr int kCancel = 0, kOk = 1;

    /// May be empty.
    ComfirmAction comfirmHandler;

    void ChangeSelect(int target);
    void refeshSelect();
    void setButtonTextSize(int size);

    void Dispose() override;

protected:
    /// Empty texts keep those of the layout.
    struct Wording {
        std::string title{};
        std::string okCaption{};
        std::string cancelCaption{};
        bool showsCross = false;
        bool hasCancel = true;
    };

    /// It always dims the screen.
    ConfirmDialog(Wording wording, unsigned style);

    /// Wires the buttons.
    void OnInit() override;
    /// Space answers with the selection, and Escape with no.
    bool OnKey(Key key) override;
    void OnEscape() override { Answer(false); }

    void SetTitle(const std::string& title);
    /// Shows the markup, moved down the further the fewer lines it has, as long as they are at most `mostLinesMoved`.
    void ShowMessage(const std::string& markup, int mostLinesMoved);
    void CenterMessage();
    /// Shows the extra lines below the message, and says whether the layout has any.
    bool ShowTipCanvas();
    /// One extra line only: a caption and a count.
    void ShowCountLine(const std::string& caption, const std::string& countMarkup);

    /// Calls the handler, then closes.
    virtual void Deliver(bool ok);

private:
    void Answer(bool ok);

    Wording wording_;
    Ref<UETextBoxHtml> message_;
    Ref<UETextButton> okButton_;
    Ref<UETextButton> cancelButton_;
    float messageTop_ = 0;
    int currentSelect_ = kOk;
};

}  // namespace tarvex::ui
