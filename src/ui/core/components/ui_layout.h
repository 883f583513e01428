#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "core/reflection/object.h"
#include "ui/core/cell/sprite_cursor.h"
#include "ui/core/graphics/vertex_buffer.h"

namespace tarvex::ui {

class CPJAtlas;

struct UILayoutStyle {
    enum class Style {
        NULL_STYLE,                 ///< Nothing; "NULL" to files and scripts.
        COLOR,                      ///< The fill colour.
        IMAGE_STYLE_ALL_8,          ///< The same as the next.
        IMAGE_STYLE_ALL_9,          ///< Nine slices: the corners keep their size.
        IMAGE_STYLE_H_012,          ///< Three slices: the left and right caps keep their width.
        IMAGE_STYLE_V_036,          ///< Three slices: the top and bottom caps keep their height.
        HLM,                        ///< Nothing.
        VTM,                        ///< Nothing.
        IMAGE_STYLE_BACK_4,         ///< Stretched over the area.
        IMAGE_STYLE_BACK_4_CENTER,  ///< At its own size, centred.
        SPRITE,
    };

    /// By the name that layout files use; an unknown name draws nothing.
    static Style FromString(std::string_view name);
};

using SkinStyle = UILayoutStyle::Style;

/// The skin of a component: a colour, an image or atlas tile cut to a style, or an animated sprite. A sprite wins over
/// an image in every style that draws either. The skin never disposes what it draws from.
class UILayout : public Object {
public:
    /// Draw images from a vertex buffer that is kept until the size or the image changes, not slice by slice.
    static inline bool IsVertexBuffer = true;

    /// Seconds that a sprite's frame stays; 0 or less gives a new frame in every update.
    float animDelay = 0;
    bool IsAutoPlay = true;

    explicit UILayout(SkinStyle style = SkinStyle::IMAGE_STYLE_BACK_4_CENTER) : style_(style) {}

    // A new style or clip size shows in a kept vertex buffer only once that is rebuilt.
    SkinStyle Style() const { return style_; }
    void SetStyle(SkinStyle style) { style_ = style; }
    /// The size of the corners and caps in pixels, the same in the image and on the screen.
    int ClipSize() const { return clipSize_; }
    void SetClipSize(int size) { clipSize_ = size; }
    uint32_t Color() const { return color_; }
    void SetColor(uint32_t rgba) { color_ = rgba; }

    const Ref<Image>& SourceImage() const { return image_; }
    const std::optional<Rectangle2D>& ImageRegion() const { return region_; }

    /// Without a region, the whole image. `image` may be empty.
    void SetImage(const Ref<Image>& image, SkinStyle style, int clipSize,
                  const std::optional<Rectangle2D>& region = {});
    /// Does nothing unless the skin was made from an atlas.
    void SetAtlasTile(int index);
    /// These two throw when the image or atlas is missing.
    void InitFromImage(SkinStyle style, const Ref<Image>& image, int clipSize);
    void InitFromAtlas(SkinStyle style, const Ref<CPJAtlas>& atlas, int tile, int clipSize);
    void InitFromSprite(SkinStyle style, const Ref<CSpriteMeta>& meta, int anim);

    /// These two copy the style, clip size, image and region, and neither colour, atlas nor sprite.
    void SetInfo(const UILayout& other);
    Ref<UILayout> Clone() const;

    /// Draws into (0, 0, w, h). A sprite's origin goes to the centre.
    void Render(Graphics& g, float w, float h);
    /// Draws the filled part of a bar: the image's pixels `source` into `target`. A colour fills `target`, and three
    /// horizontal slices are fitted into it whole.
    void RenderRegion(Graphics& g, const Rectangle2D& source, const Rectangle2D& target) const;
    /// Draws a sector of the whole image at its own size; angles are degrees.
    void RenderCircle(Graphics& g, float startAngle, float endAngle) const;

    // The sprite. Choosing an animation or frame throws without one; indexes wrap, and an unknown name does nothing.

    /// Restarts from frame 0.
    void PlayAnimate(int anim);
    void PlayAnimate(std::string_view animName);
    void StopAnimate() { IsAutoPlay = false; }
    void SetCurrentAnimate(int anim) { Sprite().SetCurrentAnimate(anim); }
    void SetCurrentAnimate(std::string_view animName) { Sprite().SetCurrentAnimate(animName); }
    void SetCurrentFrame(int frame) { Sprite().SetCurrentFrame(sprite_.CurrentAnimate(), frame); }
    int GetCurrentFrame() const { return sprite_.CurrentFrame(); }
    bool IsEndFrame() const { return sprite_.Meta() && sprite_.IsEndFrame(); }

    virtual void Update(float deltaTime);
    virtual void Dispose();

private:
    SpriteCursor& Sprite();
    void Fill(Graphics& g, const Rectangle2D& area) const;
    void DrawSlices(Graphics& g, const Rectangle2D& area) const;
    void DrawFromBuffer(Graphics& g, const Size2D& size);

    SkinStyle style_;
    uint32_t color_ = 0;
    int clipSize_ = 0;
    Ref<Image> image_;
    std::optional<Rectangle2D> region_;  ///< Present whenever the image is.
    Ref<CPJAtlas> atlas_;
    SpriteCursor sprite_;
    float frameTime_ = 0;
    std::unique_ptr<VertexBuffer> buffer_;
    std::optional<Size2D> bufferSize_;  ///< None when the buffer must be rebuilt.
};

}  // namespace tarvex::ui
