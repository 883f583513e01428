#pragma once

#include "ui/core/editor/elements.h"

// Richer forms of the layout elements. The loader makes none of them: a form puts one in a plain element's place.
namespace tarvex::ui {

/// What the rotation, scale and shake actions drive.
class IRotateable {
public:
    virtual ~IRotateable() = default;

    virtual void SetScaleX(float scale) = 0;
    virtual void SetScaleY(float scale) = 0;
    /// In degrees.
    virtual void SetRotate(float degrees) = 0;
    virtual float GetScaleX() const = 0;
    virtual float GetScaleY() const = 0;
    virtual float GetRotate() const = 0;
};

/// An element that is drawn turned and scaled about a point of its own. This scale hides the node's, which applies as
/// well and is the only one that touches see.
template <class Element>
class Anchored : public Element, public IRotateable {
public:
    /// In the element's coordinates. Changing it changes the element.
    const Ref<Point2D>& AnchorPoint() const { return anchor_; }
    void SetAnchorPoint(const Ref<Point2D>& point) { anchor_ = point; }
    void SetAnchorPoint(float x, float y) { *anchor_ = {x, y}; }

    void SetScaleX(float scale) override { scale_.x = scale; }
    void SetScaleY(float scale) override { scale_.y = scale; }
    void SetRotate(float degrees) override { degrees_ = degrees; }
    float GetScaleX() const override { return scale_.x; }
    float GetScaleY() const override { return scale_.y; }
    float GetRotate() const override { return degrees_; }

    float ScaleX() const { return GetScaleX(); }
    float ScaleY() const { return GetScaleY(); }
    float Rotate() const { return GetRotate(); }
    float Scale() const { return GetScaleX(); }
    void SetScale(float scale) { scale_ = {scale, scale}; }

    void Visit(Graphics& g) override;

private:
    Ref<Point2D> anchor_ = MakeRef<Point2D>();
    Point2D scale_{1, 1};
    float degrees_ = 0;
};

extern template class Anchored<UECanvas>;
extern template class Anchored<UEImageBox>;

class UECanvasEx : public Anchored<UECanvas> {};
class UEImageBoxEx : public Anchored<UEImageBox> {};

/// A canvas that cuts itself and its children off at its bounds.
class UECanvasClip : public UECanvas {
public:
    void Visit(Graphics& g) override;
};

/// A scroll pane that tells when it is set up, and raises `OnMove` at every step, as the scroll indicators need.
class UEScrollPanEx : public UEScrollPan {
public:
    UIEventHandler OnInitialize;

    using UEScrollPan::Initialize;
    void Initialize() override;
    void OnScrolling() override;
    void Dispose() override;

    /// That of the grid, which may be less than the pane's.
    Size2D GetContentRealSize() const;
    bool isAutoScroll() const { return IsAutoScrolling(); }
};

void DescribeLayoutExtensions();

}  // namespace tarvex::ui
