#pragma once

#include "platform/widgets/element.h"

namespace tarvex::widgets {

/// A value from 0 to 1, shown by filling an element and by moving a thumb. With a collider the player can set it;
/// without one it is a progress bar. Its track is the box collider beside it, else the background, else the foreground.
class Slider : public engine::Component {
public:
    Handle<Element> Background;
    Handle<Element> Foreground;
    /// A child, which stays inside the track.
    Handle<Element> Thumb;
    /// The way in which the value grows. `Clockwise` only fills.
    Fill Direction = Fill::Rightward;
    Multicast<float> Changed;

    float Value() const { return value_; }
    /// Limited to 0..1.
    void SetValue(float value);

    // The widget camera's messages.
    void OnPress(bool isDown);
    void OnDrag() { OnPress(true); }

protected:
    /// An interval along the slider's axis, in its own space.
    struct Span {
        float low = 0;
        float length = 0;
    };

    int Axis() const { return Direction == Fill::Upward || Direction == Fill::Downward ? 1 : 0; }
    Span Track() const;
    Span SpanOf(const Element& element) const;
    virtual void Show();

private:
    void OnEnable() override { Show(); }
    void OnStart() override { Show(); }
    void OnDestroy() override { Changed.Clear(); }
    /// Turns a value into a share of the axis, and back.
    float Oriented(float share) const;

    float value_ = 0;
};

/// A slider whose thumb shows how much of something is in view.
class ScrollBar final : public Slider {
public:
    /// The thumb's share of the track.
    float BarSize() const { return barSize_; }
    void SetBarSize(float share);
    /// Of thumb and background.
    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha);

private:
    void Show() override;

    float barSize_ = 0.2f;
    float alpha_ = 1;
};

}  // namespace tarvex::widgets
