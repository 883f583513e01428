#pragma once

#include <functional>
#include <optional>

#include "core/text/format.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "ui/core/editor/elements.h"

namespace tarvex::ui {

/// "main/ui_main_qimingzi" stands for "/ui_edit/xml/tarvex/main/ui_main_qimingzi.gui.xml". A path that begins with a
/// slash stays as it is.
std::string LayoutPath(std::string_view layout);

/// The controls of a layout, by name. Forms and panels are one; for a row of a list, make one. A control that is
/// missing, or of the wrong kind, throws an error that names it.
class Controls {
public:
    using Name = std::string_view;
    using Action = std::function<void()>;

    /// Of a cost that the player cannot pay.
    static constexpr uint32_t kLackingColor = 0xD34141FF;

    /// Over a tree, or a part of one.
    explicit Controls(Ref<UICompment> tree = {}) : tree_(std::move(tree)) {}
    Controls(const Controls&) = default;
    Controls& operator=(const Controls&) = default;
    virtual ~Controls() = default;

    /// Over a new tree of that layout.
    static Controls Load(std::string_view layout);

    virtual const Ref<UICompment>& Root() const { return tree_; }

    template <class T = UICompment>
    Ref<T> Get(Name name) const {
        return RequireUI<T>(*Root(), name);
    }
    /// For a control that the layout may lack.
    template <class T = UICompment>
    Ref<T> Find(Name name) const {
        return FindUI<T>(*Root(), name);
    }
    /// Those below one control, where several parts of a layout use the same names.
    Controls Within(Name name) const { return Controls(Get(name)); }

    /// A text or a number, on a label, button, input, gauge or text box.
    void SetText(Name name, const FormatArg& text) const;
    void SetText(Name name, const FormatArg& text, uint32_t rgba) const;
    /// On either kind of text box.
    void SetMarkup(Name name, const std::string& markup, std::optional<RichTextAnchor> anchor = {}) const;
    /// Of the text of a label, button or plain text box.
    void SetColor(Name name, uint32_t rgba) const;
    /// Turns a label red, or else gives it `plain`, or without that the colour that its layout has.
    void MarkLacking(Name label, bool lacking, std::optional<uint32_t> plain = {}) const;
    /// Shows a cost, in red when less than that is held.
    void SetCost(Name label, int64_t cost, int64_t held, std::optional<uint32_t> plain = {}) const;
    /// Fills a gauge to that share, and writes "value/most" if it has a text.
    void SetGauge(Name name, int64_t value, int64_t most) const;
    /// An image that does not load leaves the control as it is, and gives false.
    bool SetPicture(Name name, const std::string& folder, const std::string& image,
                    SkinStyle style = SkinStyle::IMAGE_STYLE_BACK_4, int clipSize = 8) const;

    void SetShown(Name name, bool shown) const { Get(name)->SetVisible(shown); }
    void SetShown(std::initializer_list<Name> names, bool shown) const;
    bool IsShown(Name name) const { return Get(name)->Visible(); }
    /// A control that is not usable is grey and takes no touches.
    void SetUsable(Name name, bool usable) const;

    /// Adds `node`, which it returns, to a canvas, in place of what it last put there. No node only takes that away.
    template <class T>
    Ref<T> Put(Name canvas, Ref<T> node) const {
        Fill(canvas, node);
        return node;
    }

    /// Makes `action` all that a tap does. Images, labels and toggles can be tapped too.
    void OnTap(Name name, const Action& action) const { OnTap(Get(name), action); }
    void OnTap(std::initializer_list<Name> names, const Action& action) const;
    void OnTap(const Ref<DisplayNode>& node, Action action) const;
    /// Calls `show` with true as a finger comes down on the control, and with false as it lifts or leaves.
    void OnPress(Name name, const std::function<void(bool pressed)>& show) const;
    /// Does what a tap on the control does.
    void Press(Name name) const;

protected:
    /// Lets an owner protect itself while a touch handler runs.
    virtual Action Protected(Action action) const { return action; }

private:
    void Fill(Name canvas, const Ref<DisplayNode>& node) const;

    Ref<UICompment> tree_;
};

/// Toggle buttons of which exactly one is selected.
class TabBar {
public:
    /// `onSelect` hears of every change, by touch or by `Select`. None is selected at first.
    void Bind(const Controls& controls, std::initializer_list<Controls::Name> toggles,
              std::function<void(int index)> onSelect);
    /// Does nothing for the tab that is selected.
    void Select(int index);
    /// To the next tab, or with -1 the one before, and round at the ends.
    void Step(int by);
    /// -1 for none.
    int Current() const { return current_; }

private:
    std::vector<Ref<UIToggleButton>> toggles_;
    std::function<void(int)> onSelect_;
    int current_ = -1;
};

}  // namespace tarvex::ui
