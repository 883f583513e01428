#pragma once

#include "core/util/hash_map.h"
#include "ui/render/tutorial/tutorial_data.h"
#include "ui/render/tutorial/tutorial_target.h"

namespace tarvex::ui {

/// What a tutorial step draws: a mask over the whole screen, the target once more above that, and on top the pointers
/// and the bubble, which it takes out of the overlay's layout file as they are asked for. It takes no touches, and
/// shows nothing while the step's target is out of sight.
class UETutoialRenderLayer final : public DisplayNode {
public:
    /// Without `masker` it has no mask. Throws when the layout cannot be loaded.
    explicit UETutoialRenderLayer(bool masker);

    /// One of the overlay's elements, or nothing.
    Ref<UICompment> GetCompment(const std::string& key) const { return elements_.Get(key); }
    /// Shows the look's element at a point of the screen, and its bubble and extra image. Throws for an unknown one.
    void RenderTutoialAnimate(const Point2D& globalPoint, const TutoialLook& look);
    /// The element stays beside the target.
    void RenderTutoialAnimate(const TutoialTarget& target, const Point2D& offset, const TutoialLook& look);
    void SetDirection(CompmentDirection direction);
    void RenderMask(bool flag) { renderMask_ = flag; }
    void RenderHightLightObject(const TutoialTarget& target) { highlight_ = target; }

    void Update(float deltaTime) override;
    void Draw(Graphics& g) override;
    /// Also leaves its parent.
    void Dispose() override;

private:
    struct Anchor {
        TutoialTarget target;
        Point2D offset;
    };

    void Show(const Ref<UICompment>& element, const Point2D& at);
    std::optional<Point2D> Beside(const TutoialTarget& target, const Point2D& offset) const;
    void DrawMask(Graphics& g);
    void DrawHighlight(Graphics& g);

    const bool dims_;
    Ref<UICompment> layout_;
    HashMap<std::string, Ref<UICompment>> elements_;
    Ref<UICompment> mask_ = MakeRef<UICanvas>();
    bool renderMask_ = false;
    std::optional<TutoialTarget> highlight_;
    /// By the names of the elements that stay beside a target.
    HashMap<std::string, Anchor> anchors_;
};

}  // namespace tarvex::ui
