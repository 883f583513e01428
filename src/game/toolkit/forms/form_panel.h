#pragma once

#include "game/toolkit/forms/form_logic.h"
#include "ui/core/actions/transitions.h"

namespace tarvex::ui {

/// A part of a window with a layout of its own and all that a form can do: the page of a tab, a side panel, or, on
/// `CellNode`, a cell. The layout is loaded first, so a constructor binds its controls. It is open from then until it
/// is closed or disposed. Its owner adds it as a child; scripts see a subclass as `Class<T, Node>`.
template <class Node>
class FormPanelOn : public Node, public FormLogic {
public:
    bool IsOpen() const { return this->uiOpen; }

    /// Takes it from its parent and disposes it.
    void Close() override {
        const auto keepAlive = this->Self();
        StopListening();
        this->Parent() ? this->RemoveFromParent(true) : this->Dispose();
    }
    void Dispose() override {
        const auto keepAlive = this->Self();
        StopListening();
        Focus().Clear();
        Node::Dispose();
    }

    void OnKeyUp(int keyNum) override { RouteKeyUp(Key(keyNum)); }
    void OnKeyUpLua(int keyNum) override { OnKeyUp(keyNum); }

    using Controls::Find;
    const Ref<UICompment>& Root() const final { return root; }

    Ref<UICompment> root;

protected:
    /// `layout` is what `LayoutPath` takes. The panel gets its size.
    explicit FormPanelOn(std::string_view layout) : FormLogic(this), root(Load(layout).Root()) {
        this->AddChild(root);
        this->SetBounds(MakeRef<Rectangle2D>(root->Width(), root->Height()));
        this->uiOpen = true;
    }

    /// Counts as closed from now on, though it may still be seen.
    void StopListening() {
        this->uiOpen = false;
        EndLife();
    }
};

using FormPanel = FormPanelOn<DisplayNode>;

inline constexpr float kPanelSlideSeconds = 0.5f;

/// Moves a node from where it is. A later move replaces this one, whose `onEnd` is then dropped.
void SlideTo(ActionNode& node, const Point2D& target, int curve = Transitions::EASE_OUT,
             std::function<void()> onEnd = {}, float seconds = kPanelSlideSeconds);

/// A panel that slides out from behind its neighbour, and back as it closes.
class SlidingPanel : public FormPanel {
public:
    virtual void Show(bool smooth);
    virtual void Close(bool smooth);
    void Close() override { Close(true); }

protected:
    /// The layout's root rests at `restX`, by default where the layout has it. It comes from, and goes to, where its
    /// right edge lies at `edgeX`.
    explicit SlidingPanel(std::string_view layout, std::optional<float> restX = {}, float edgeX = 0);

    /// The last thing before it is disposed by `Close`.
    virtual void OnClosed(bool /*slid*/) {}

private:
    void Finish(bool slid);

    float restX_, hiddenX_;
};

}  // namespace tarvex::ui
