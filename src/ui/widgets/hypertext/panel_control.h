#pragma once

#include "platform/widgets/slider.h"
#include "ui/widgets/component.h"

namespace tarvex::ui {

class HyperTextLabel;

/// Gives the entity a box collider over `area`, one unit deep.
engine::BoxCollider& AddBoxCollider(Entity& entity, const engine::Rect& area);

/// Turns the panel beside it into the viewport of the hyper-text label below it, which adds it. While the text is
/// larger than the label's box, there are sliders beside the panel's entity that move it.
class HyperTextViewport : public engine::Component {
public:
    float scrollWheelFactor = 0.5f;

    /// Null until the text needs them.
    widgets::Slider* sliderH() const { return horizontal_.slider.Get(); }
    widgets::Slider* sliderV() const { return vertical_.slider.Get(); }

    /// Follows the nearest anchor above, and builds the sliders that are missing or were built for another side.
    void AlignmentTable();
    widgets::Slider& CreateHorizontalSlider(Vec3 position);
    widgets::Slider& CreateVerticalSlider(Vec3 position);

    void OnScroll(float delta);

protected:
    const HyperTextLabel& Text() const;
    void MoveText();

private:
    struct Bar {
        Handle<widgets::Slider> slider;
        widgets::Align builtFor = widgets::Align::TopLeft;
    };

    virtual void PlaceAt(widgets::Align /*side*/) {}
    virtual float FirstVerticalValue() const { return 0; }
    virtual void OnScrolled() {}

    void OnStart() override;
    void Rebuild(Bar& bar, widgets::Align side, widgets::Slider& (HyperTextViewport::*create)(Vec3));
    widgets::Slider& CreateSlider(const char* name, Vec3 position, const engine::Rect& track);
    /// With the room for the sliders.
    Vec2 ContentSize() const;

    Handle<HyperTextLabel> text_;
    Vec2 size_{0};
    Bar horizontal_, vertical_;
};

/// For `WgtExtraHyperText`. It keeps the panel on the inner side of its anchor, and the text follows the sliders.
class WgtExtraPanelControl final : public HyperTextViewport {
    void OnFixedUpdate() override;
    void PlaceAt(widgets::Align side) override;
};

/// For `WgtExtraHyperText2`. Its slider starts at the bottom, and the text moves only after a scroll.
class WgtExtraPanelControl2 final : public HyperTextViewport {
public:
    void addScrollValue(float deltaValue) { OnScroll(deltaValue); }

private:
    void OnFixedUpdate() override;
    float FirstVerticalValue() const override { return 1; }
    void OnScrolled() override { scrollUpdated_ = true; }

    bool scrollUpdated_ = false;
};

}  // namespace tarvex::ui
