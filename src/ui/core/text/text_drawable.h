#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/reflection/object.h"
#include "ui/core/cell/sprite_cursor.h"
#include "ui/core/geometry/geometry.h"
#include "ui/core/text/inline_resources.h"

namespace tarvex::ui {

class CPJAtlas;

/// A picture inside a rich text. It does not own the image or project that it draws from.
class TextDrawable : public Object {
public:
    virtual float Width() const = 0;
    virtual float Height() const = 0;
    virtual bool Equals(const TextDrawable& other) const = 0;
    virtual Ref<TextDrawable> Clone() const = 0;
    /// (x, y) is the top-left corner.
    virtual void Render(Graphics& g, float x, float y) = 0;
};

/// An image, stretched to a size.
class ImageDraw final : public TextDrawable {
public:
    ImageDraw(Ref<Image> image, const Size2D& size) : image_(std::move(image)), size_(size) {}

    float Width() const override { return size_.width; }
    float Height() const override { return size_.height; }
    bool Equals(const TextDrawable& other) const override;
    Ref<TextDrawable> Clone() const override { return MakeRef<ImageDraw>(*this); }
    void Render(Graphics& g, float x, float y) override;

private:
    Ref<Image> image_;
    Size2D size_;
};

/// A tile of an atlas. One that does not exist measures 0 and draws nothing.
class AtlasDraw final : public TextDrawable {
public:
    AtlasDraw(Ref<CPJAtlas> atlas, int tile) : atlas_(std::move(atlas)), tile_(tile) {}

    float Width() const override;
    float Height() const override;
    bool Equals(const TextDrawable& other) const override;
    Ref<TextDrawable> Clone() const override { return MakeRef<AtlasDraw>(*this); }
    void Render(Graphics& g, float x, float y) override;

private:
    Ref<CPJAtlas> atlas_;
    int tile_;
};

/// An animation that moves on by one frame each time it is drawn. Without frames it measures 0 and draws nothing.
class SpriteDraw final : public TextDrawable {
public:
    SpriteDraw(const Ref<CSpriteMeta>& sprite, int anim);

    float Width() const override { return bounds_.width; }
    float Height() const override { return bounds_.height; }
    bool Equals(const TextDrawable& other) const override;
    /// The copy starts at the first frame.
    Ref<TextDrawable> Clone() const override { return MakeRef<SpriteDraw>(cursor_.Meta(), cursor_.CurrentAnimate()); }
    void Render(Graphics& g, float x, float y) override { RenderRow(g, x, y, 1); }
    /// Draws the same frame `count` times, side by side.
    void RenderRow(Graphics& g, float x, float y, int count);

private:
    SpriteCursor cursor_;
    Rectangle2D bounds_;  ///< Around all frames, from the sprite's origin.
};

/// Makes the drawables that markup asks for, and keeps their images and projects until it is disposed. Each new
/// `UIFactory` starts a new one.
class TextDrawableFactory : public Object {
public:
    static constexpr std::string_view TYPE_IMAGE = "image";    ///< "file[,width,height]"
    static constexpr std::string_view TYPE_ATLAS = "atlas";    ///< "project file,atlas name,tile"
    static constexpr std::string_view TYPE_SPRITE = "sprite";  ///< "project file,sprite name,animation"

    /// Put before the names of images, but not of projects.
    std::string ResourceRoot;

    static TextDrawableFactory& Instance();

    /// Empty when `name` is no type of drawable or `value` names nothing. An unreadable project throws.
    Ref<TextDrawable> CreateTextDrawable(std::string_view name, std::string_view value);

    virtual Ref<Image> LoadImage(const std::string& file) { return resources_.LoadImage(ResourceRoot, file); }
    virtual Ref<CPJResource> LoadResource(const std::string& file) { return resources_.LoadProject({}, file); }
    /// These make a resource known that stays the caller's.
    virtual void CacheImage(const std::string& file, const Ref<Image>& img) { resources_.Lend(file, img); }
    virtual void CacheResource(const std::string& file, const Ref<CPJResource>& res) { resources_.Lend(file, res); }
    virtual void Dispose();

private:
    using Fields = std::vector<std::string>;

    Ref<TextDrawable> CreateImage(const Fields& fields);
    Ref<TextDrawable> CreateTile(const Fields& fields);
    Ref<TextDrawable> CreateSprite(const Fields& fields);

    InlineResources resources_;
};

}  // namespace tarvex::ui
