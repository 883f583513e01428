#pragma once

#include <optional>
#include <string>
#include <utility>

#include "core/reflection/object.h"
#include "core/util/ref.h"
#include "ui/core/graphics/color.h"
#include "ui/core/graphics/draw_types.h"

namespace tarvex::ui {

class Image;

/// One block of text in one style, rendered by the driver. Setters mark it dirty only on a real change, so an
/// unchanged screen renders no text. An implementation renders a dirty layer before drawing it and in `GetBuffer`,
/// stores the rendered size in `mBounds` and clears `isDirty`.
class TextLayer : public Object {
public:
    static constexpr int BORDER_8 = 8;
    static constexpr int BORDER_4 = 4;
    static inline uint32_t DefaultDisableTextColorRGBA = 0x808080FF;

    TextLayer(std::string text, int size, FontStyle style) : text_(std::move(text)), fontSize_(size), style_(style) {}

    const std::string& Text() const { return text_; }
    void SetText(const std::string& text) { Change(text_, text); }
    int FontSize() const { return fontSize_; }
    void SetFontSize(int size) { Change(fontSize_, size); }
    FontStyle TextFontStyle() const { return style_; }
    void SetTextFontStyle(FontStyle style) { Change(style_, style); }
    uint32_t FontColor() const { return fontColor_; }
    void SetFontColor(uint32_t rgba) { Change(fontColor_, rgba); }
    void SetFontColor(uint32_t rgb, float alpha);
    uint32_t BorderColor() const { return borderColor_; }
    void SetBorderColor(uint32_t rgba) { Change(borderColor_, rgba); }
    void SetBorderColor(uint32_t rgb, float alpha);
    /// Outline passes.
    int BorderTime() const { return borderTime_; }
    void SetBorderTime(int passes) { Change(borderTime_, passes); }
    bool IsReadable() const { return readable_; }
    void SetIsReadable(bool readable) { Change(readable_, readable); }
    bool IsEnable() const { return enabled_; }
    void SetIsEnable(bool enabled) { Change(enabled_, enabled); }
    /// The box to wrap the text in.
    const std::optional<Size2D>& ExpectSize() const { return expectSize_; }
    void SetExpectSize(const std::optional<Size2D>& size) { Change(expectSize_, size); }

    /// The colour to render in: the font colour, or grey while disabled.
    uint32_t ShownColor() const { return enabled_ ? fontColor_ : DefaultDisableTextColorRGBA; }

    /// The size at the last rendering.
    float Width() const { return mBounds.width; }
    float Height() const { return mBounds.height; }

    /// Brings the rendering up to date. Empty for an empty text.
    virtual Ref<Image> GetBuffer() = 0;
    virtual void Dispose() = 0;

protected:
    Size2D mBounds;
    bool isDirty = true;

private:
    template <class T>
    void Change(T& field, const T& value) {
        if (field == value) return;
        field = value;
        isDirty = true;
    }

    std::string text_;
    int fontSize_;
    FontStyle style_;
    uint32_t fontColor_ = Color::COLOR_WHITE;
    uint32_t borderColor_ = 0x000000FF;
    int borderTime_ = BORDER_8;
    std::optional<Size2D> expectSize_;
    bool readable_ = false;
    bool enabled_ = true;
};

}  // namespace tarvex::ui
