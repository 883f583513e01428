#pragma once

#include "game/toolkit/forms/form_base.h"
#include "game/toolkit/forms/form_logic.h"

namespace tarvex::ui {

/// The base of native forms; CONTRIBUTING.md shows one. Name the layout and the style in the constructor, and bind the
/// controls in `OnInit`. `uiOpen` follows `IsOpen` by itself.
///
/// What is begun with `WhileOpen`, `Follow`, `Every` and the like ends when the form closes. What `OnShow` begins ends
/// also when the form is covered, since that hook runs again when it comes back. `OnClose` runs in both cases, and
/// `OnCovered` or `OnClosed` in one. Overrides of `OnShow` and `OnClose` call the base's. Scripts see a subclass as
/// `Class<T, VxUIFormBase>`.
class Form : public VxUIFormBase, public FormLogic {
public:
    enum Style : unsigned {
        /// Fills the screen and hides the page below it, to which Escape leads back. As a screen's own page it leaves
        /// Escape to the screen, unless `OnEscape` is overridden.
        kPage = 0,
        /// Centred over the pages, and scaled in and out. Escape closes it.
        kPopup = 1 << 0,
        /// The same, over the popups.
        kAlert = 1 << 1,
        kDimmed = 1 << 2,
        kClosesOnOutsideTap = 1 << 3,
        /// It does not scale in.
        kAtOnce = 1 << 4,
        /// For a page.
        kCentred = 1 << 5,
        /// For a popup, which then lies where its layout puts it and is never scaled.
        kUncentred = 1 << 6,
        /// Touches that miss its controls go on to what lies behind.
        kNotModal = 1 << 7,
        /// It hears the back key before everything else.
        kGlobal = 1 << 8,
    };

    /// Loads the layout, once, which runs `OnInit`.
    void Init() final;
    using VxUIFormBase::Show;
    void Show() override { Show(!IsFullScreen() && !(style_ & kAtOnce)); }
    using VxUIFormBase::Close;
    void Close() override { VxUIFormBase::Close(); }
    void Dispose() override;

    /// Puts it on top of the windows that hear the back key, as showing it does.
    void TakeKeys();
    void OnKeyUp(Key keyNum) override;
    void OnKeyDown(Key keyNum) override { RouteKeyDown(keyNum); }

    /// Whether it is a page with no other below it.
    bool IsOwnPageOfScreen() const;

    using Controls::Find;
    const Ref<UICompment>& Root() const final { return root; }

protected:
    /// `layout` is what `LayoutPath` takes, and `style` any of `Style`, joined with `|`.
    explicit Form(std::string_view layout, unsigned style = kPage);

    void OnEscape() override;
    /// Another page has covered it, or it has been hidden. It stays open.
    virtual void OnCovered() {}
    /// It is open no more. Its controls may have gone already.
    virtual void OnClosed() {}

private:
    void OnPhase(Phase phase) final;
    Lifetime& Life() final { return inOnShow_ ? shown_ : FormLogic::Life(); }

    std::string layoutPath_;
    unsigned style_;
    Lifetime shown_{this};
    bool inOnShow_ = false;
    bool awaitsClosing_ = false;
};

}  // namespace tarvex::ui
