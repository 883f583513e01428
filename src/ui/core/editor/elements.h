#pragma once

#include <string>

#include "ui/core/components/ui_gauge.h"
#include "ui/core/components/ui_label.h"
#include "ui/core/components/ui_text_box.h"
#include "ui/core/components/ui_text_input.h"
#include "ui/core/components/ui_toggle_button.h"
#include "ui/core/editor/layout_element.h"
#include "ui/core/scroll/ui_scroll_pan.h"

// The components that layout files are made of: each is a widget that reads its own attributes. An error in those of
// an image box, a label or a button is reported to the driver and leaves the rest of them unread; any other ends the
// load.
namespace tarvex::ui {

class UIEditor;

/// The side of a component that the layout loader talks to.
class ISavedComponent {
public:
    virtual ~ISavedComponent() = default;

    /// Reads the element's own attributes, after the editor has applied the common ones.
    void onRead(UIEditor& editor, const LayoutElement& e) { Read(editor, xml_ = e); }
    /// What the component was read from; empty when it was made by hand or is disposed.
    const LayoutElement& Xml() const { return xml_; }

protected:
    virtual void Read(UIEditor& editor, const LayoutElement& e) = 0;
    Ref<DisplayNode> ReadAgain() const;
    void ForgetXml() { xml_ = {}; }

private:
    LayoutElement xml_;
};

template <class Widget>
class SavedWidget : public Widget, public ISavedComponent {
public:
    /// Reads the element again, children and embedded files too: no state is copied.
    Ref<DisplayNode> Clone() override { return ReadAgain(); }
    void Dispose() override {
        ForgetXml();
        Widget::Dispose();
    }
};

class UERoot : public SavedWidget<UIRoot> {
protected:
    void Read(UIEditor& editor, const LayoutElement& e) override;
};

class UECanvas : public SavedWidget<UICanvas> {
protected:
    void Read(UIEditor& editor, const LayoutElement& e) override;
};

/// Holds another layout file.
class UEFileNode : public SavedWidget<UIFileNode> {
public:
    /// Below "/ui_edit/".
    const std::string& GetFileName() const { return fileName_; }
    const Ref<UERoot>& GetUERoot() const { return root_; }

    /// Throws for anything but a `UERoot` or nothing.
    void AddChild(const Ref<DisplayNode>& child) override;
    void Dispose() override;

protected:
    void Read(UIEditor& editor, const LayoutElement& e) override;

private:
    std::string fileName_;
    Ref<UERoot> root_;
};

class UEScrollPan : public SavedWidget<UIScrollPan> {
protected:
    void Read(UIEditor& editor, const LayoutElement& e) override;
};

class UEImageBox : public SavedWidget<UIImageBox> {
protected:
    void Read(UIEditor& editor, const LayoutElement& e) override;
};

class UEGauge : public SavedWidget<UIGauge> {
protected:
    void Read(UIEditor& editor, const LayoutElement& e) override;
};

class UELabel : public SavedWidget<UILabel> {
protected:
    void Read(UIEditor& editor, const LayoutElement& e) override;
};

class UETextBox : public SavedWidget<UITextBox> {
protected:
    void Read(UIEditor& editor, const LayoutElement& e) override;
};

/// Starts empty, whatever the file's "HtmlText" says: screens fill it.
class UETextBoxHtml : public SavedWidget<UITextBoxHtml> {
protected:
    void Read(UIEditor& editor, const LayoutElement& e) override;
};

class UETextInput : public SavedWidget<UITextInput> {
protected:
    void Read(UIEditor& editor, const LayoutElement& e) override;
};

/// Moves the caption of either kind of button, if the element says so.
void ParseTextOffset(UITextButton& button, const LayoutElement& e);

class UETextButton : public SavedWidget<UITextButton> {
public:
    /// Shows or hides the highlight.
    void setFocus(bool focus);
    bool isFocus() const { return focus_; }

protected:
    void Read(UIEditor& editor, const LayoutElement& e) override;

private:
    bool focus_ = false;
};

class UEToggleButton : public SavedWidget<UIToggleButton> {
protected:
    void Read(UIEditor& editor, const LayoutElement& e) override;
};

}  // namespace tarvex::ui
