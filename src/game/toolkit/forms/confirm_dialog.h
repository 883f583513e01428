#pragma once

#include <functional>
#include <string>

#include "core/util/singleton.h"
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

/// A dialog of class `T`, of which the one opened last can be reached, for keys, until it is closed or disposed.
template <class T>
class TrackedConfirmDialog : public ConfirmDialog {
public:
    static Ref<T> selfVxUI() {
        const Ref<T> dialog = Current().Lock();
        return dialog && !dialog->IsClosed() ? dialog : nullptr;
    }
    static void SetSelfVxUI(const Ref<T>& dialog) { Current() = dialog; }
    static bool isSelfOpening() { return selfVxUI() && selfVxUI()->IsOpen(); }
    static void OnSelfKeyUp(engine::Key keyNum) {
        if (const Ref<T> dialog = selfVxUI()) dialog->OnKeyUp(keyNum);
    }

protected:
    using ConfirmDialog::ConfirmDialog;

    void OnInit() override {
        ConfirmDialog::OnInit();
        refeshSelect();
        Current() = WeakTo(static_cast<T*>(this));
    }

private:
    static Weak<T>& Current() { return Singleton<Weak<T>>::Get(); }
};

}  // namespace tarvex::ui
