#pragma once

#include <string>

#include "platform/widgets/atlas.h"
#include "platform/widgets/element.h"

namespace tarvex::widgets {

/// Stretches one picture of an atlas over its box, but for the border. An unknown name shows nothing.
class Sprite final : public Element {
public:
    Ref<Atlas> Sheet;
    std::string SpriteName;

private:
    const Atlas::Entry* Shown() const { return Sheet ? Sheet->Find(SpriteName) : nullptr; }
    Vec2 ContentSize() const override;
    void AddShapes(Shapes& shapes, const PixelGrid& grid) const override;
};

/// Has the sprite beside it show, in alphabetical order and by scaled time, the pictures whose names have one prefix.
class Flipbook final : public engine::Component {
public:
    float FramesPerSecond = 30;
    bool Loops = true;

    const std::string& Prefix() const { return prefix_; }
    /// Another prefix starts from its first picture.
    void SetPrefix(std::string prefix);

private:
    void OnUpdate() override;

    std::string prefix_;
    double framesPlayed_ = 0;
};

/// Stretches a texture over its box. Without one it shows that of its material, if there is any.
class ImageBox final : public Element {
public:
    Ref<engine::Texture> Image;
    /// A grey or alpha-only picture that stands in for the image's alpha.
    Ref<engine::Texture> Mask;
    /// The part of both that is shown, as shares.
    Rect Region;

private:
    Ref<engine::Texture> Shown() const;
    Vec2 ContentSize() const override;
    void AddShapes(Shapes& shapes, const PixelGrid& grid) const override;
    void AdjustShading(engine::Shading& shading) const override;
};

}  // namespace tarvex::widgets
