/*
 * Implements the base widget: a skin drawn at the size of the node's bounds, and a search for
 * components by layout name. The skin may be missing after SetLayout or Dispose, so its uses here
 * check for it.
 */
#include "ui/core/components/ui_compment.h"

#include <utility>

namespace tarvex::ui {

UICompment::UICompment(Ref<UILayout> layout) : layout_(layout ? std::move(layout) : MakeRef<UILayout>()) {}

void UICompment::SetImage(const Ref<Image>& image, const std::optional<Rectangle2D>& bounds) {
    if (layout_) layout_->SetImage(image, layout_->Style(), 0);
    // Only the size is taken; the position in bounds is ignored.
    if (bounds) setSize(bounds->width, bounds->height);
}

float UICompment::Width() const {
    const Ref<Rectangle2D> bounds = Bounds();
    return bounds ? bounds->width : 0;
}

float UICompment::Height() const {
    const Ref<Rectangle2D> bounds = Bounds();
    return bounds ? bounds->height : 0;
}

void UICompment::resize(float w, float h, bool /*flush*/) {
    // An existing rectangle is changed in place, so whoever shares it sees the new size.
    if (const Ref<Rectangle2D> bounds = Bounds()) {
        bounds->width = w;
        bounds->height = h;
    } else {
        SetBounds(MakeRef<Rectangle2D>(w, h));
    }
}

void UICompment::SetLocation(float x, float y) {
    SetX(x);
    SetY(y);
}

Ref<UICompment> UICompment::GetUI(std::string_view editName) const {
    for (int i = NumChildren() - 1; i >= 0; --i) {
        if (auto child = As<UICompment>(GetChildAt(i)); child && child->editName_ == editName) return child;
    }
    for (int i = NumChildren() - 1; i >= 0; --i) {
        const auto child = As<UICompment>(GetChildAt(i));
        // Each child searches its whole subtree before the next is tried, so a deep match under a
        // later child beats a shallower one under an earlier child.
        if (auto found = child ? child->GetUI(editName) : child) return found;
    }
    return {};
}

void UICompment::Update(float deltaTime) {
    if (layout_) layout_->Update(deltaTime);
    ActionNode::Update(deltaTime);
}

void UICompment::Draw(Graphics& g) {
    if (layout_) layout_->Render(g, Width(), Height());
}

void UICompment::Dispose() {
    // Holds the node until the end, in case disposal drops the last other reference.
    const Ref<DisplayNode> keepAlive = Self();
    editName_.clear();
    userData_ = {};
    if (layout_) std::exchange(layout_, {})->Dispose();
    ActionNode::Dispose();
}

}  // namespace tarvex::ui
