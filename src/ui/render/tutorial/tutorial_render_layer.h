#pragma once

#include "core/util/hash_map.h"
#include "ui/core/components/ui_compment.h"
#include "ui/render/tutorial/tutorial_data.h"

namespace tarvex::ui {

/// What a tutorial step draws: a mask over the whole screen, the target once more above that, and on top the pointers
/// and the bubble, which it takes out of the overlay's layout file as they are asked for. It takes no touches.
class UETutoialRenderLayer final : public DisplayNode {
public:
    /// Without `masker` the mask is transparent. Throws when the layout cannot be loaded.
    explicit UETutoialRenderLayer(bool masker);

    /// One of the overlay's elements, or nothing.
    Ref<UICompment> GetCompment(const std::string& key) const { return elements_.Get(key); }
    /// Shows the look's element at a point of the screen, and its bubble and extra image. Throws for an unknown one.
    void RenderTutoialAnimate(const Point2D& globalPoint, const TutoialLook& look);
    void SetDirection(CompmentDirection direction);
    void RenderMask(bool flag) { renderMask_ = flag; }
    /// The bright copy stays where the node is now.
    void RenderHightLightObject(const Ref<DisplayNode>& highLightObject);

    void Draw(Graphics& g) override;
    /// Also leaves its parent.
    void Dispose() override;

private:
    void Show(const Ref<UICompment>& element, const Point2D& at);
    void DrawMask(Graphics& g);

    Ref<UICompment> layout_;
    HashMap<std::string, Ref<UICompment>> elements_;
    Ref<UICompment> mask_ = MakeRef<UICanvas>();
    bool renderMask_ = false;
    Weak<DisplayNode> highlight_;
    std::optional<Point2D> highlightPosition_;
};

}  // namespace tarvex::ui
