#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "ui/core/text/attributed_string.h"
#include "ui/core/text/inline_resources.h"

namespace tarvex::ui {

class CSpriteMeta;
class Graphics;
struct RichTextClickInfo;

/// Lays an attributed string out in lines of a given width and draws them. Lines break between any two characters.
/// Every setter that changes something lays out at once; what is needed for drawing is made at the next `Render`.
/// A sprite whose project cannot be read makes the setter throw, and the layer then stays as it was.
class RichTextLayer : public Object {
public:
    /// What draws one region.
    class Drawable {
    public:
        virtual ~Drawable() = default;
        virtual void Render(Graphics& g, float x, float y) = 0;
        virtual void Dispose() {}
    };

    /// Characters of one style on one line.
    class Region : public Object {
    public:
        Region(Ref<TextAttribute> attribute, int startIndex, std::u16string_view chars, const Size2D& size);

        const Ref<TextAttribute>& Attribute() const { return attribute_; }
        const std::string& Text() const { return text_; }
        bool IsBreak() const { return text_.ends_with('\n'); }
        int CharStartIndex() const { return start_; }
        /// One past the last character.
        int CharEndIndex() const { return start_ + count_; }
        int CharCount() const { return count_; }
        /// In the layer's coordinates.
        const Rectangle2D& Bounds() const { return bounds_; }
        std::string ToString() const override { return "Region(" + text_ + ")"; }

    private:
        friend class RichTextLayer;
        void SetBuffer(std::unique_ptr<Drawable> buffer);

        Ref<TextAttribute> attribute_;
        int start_;
        int count_;
        std::string text_;
        Rectangle2D bounds_;
        std::unique_ptr<Drawable> buffer_;
    };

    /// Regions from left to right, standing on the line's bottom edge.
    class Line : public Object {
    public:
        int Index() const { return index_; }
        const Rectangle2D& Bounds() const { return bounds_; }
        /// That of the last region that has one, or else the layer's.
        RichTextAnchor Anchor() const { return anchor_; }
        const std::vector<Ref<Region>>& Regions() const { return regions_; }
        int RegionCount() const { return static_cast<int>(regions_.size()); }
        /// Both are -1 for a line without regions.
        int CharStartIndex() const { return regions_.empty() ? -1 : regions_.front()->CharStartIndex(); }
        int CharEndIndex() const { return regions_.empty() ? -1 : regions_.back()->CharEndIndex(); }

    private:
        friend class RichTextLayer;
        void Place(float top, float layerWidth, RichTextAnchor layerAnchor);

        int index_ = 0;
        Rectangle2D bounds_;
        RichTextAnchor anchor_ = RichTextAnchor::taNA;
        std::vector<Ref<Region>> regions_;
    };

    /// A debugging aid: every layer also fills its content box and outlines its regions, in these colours.
    static inline bool TestDraw = false;
    static inline uint32_t TestFillContentSize = 0x80808080;
    static inline uint32_t TestDrawRegionSize = 0x000000FF;

    /// The `ImageRoot` of new layers.
    static const std::string& DefaultImageRoot();
    static void SetDefaultImageRoot(std::string root);
    /// Put before the names of inline images and sprite projects.
    std::string ImageRoot = DefaultImageRoot();

    RichTextLayer(float width, RichTextAnchor anchor) : anchor_(anchor) { format_.width = width; }
    /// Releases the layout and whatever the layer loaded itself.
    virtual void Dispose();

    // Content and format

    const Ref<AttributedString>& GetText() const { return format_.text; }
    int TextLength() const { return format_.text->Length(); }
    /// Keeps `text` itself, unless it equals the present string. So changing that string in place and setting it again
    /// does nothing: set a copy.
    RichTextLayer& SetString(const Ref<AttributedString>& text);
    float Width() const { return format_.width; }
    RichTextLayer& SetWidth(float width);
    bool IsMultiline() const { return format_.multiline; }
    RichTextLayer& SetEnableMultiline(bool multiline);
    /// The outline of text whose attribute sets none.
    RichTextLayer& SetBorder(int count, uint32_t color);
    RichTextAnchor Anchor() const { return anchor_; }
    RichTextLayer& SetAnchor(RichTextAnchor anchor);
    /// The gap below each line.
    float LineSpace() const { return lineSpace_; }
    RichTextLayer& SetLineSpace(float space);
    /// When above 0, the distance from one line's top to the next one's.
    float FixedLineSpace() const { return fixedLineSpace_; }
    RichTextLayer& SetFixedLineSpace(float space);
    /// A disabled layer is drawn grey.
    bool IsEnable() const { return enabled_; }
    void SetIsEnable(bool enabled);

    // The layout

    float ContentWidth() const { return content_.width; }
    float ContentHeight() const { return content_.height; }
    int LineCount() const { return static_cast<int>(lines_.size()); }
    /// Empty past the last line.
    Ref<Line> GetLine(int index) const { return index < LineCount() ? At(lines_, index) : Ref<Line>(); }
    /// The region that holds the character, if any.
    Ref<Region> GetRegion(int charIndex) const;
    /// Finds the region at a point of the layer; its attribute has the link.
    virtual bool Click(float cx, float cy, RichTextClickInfo& info) const;
    /// Whether the units at `i` and after it may not be parted; if so, steps `i` on to the second.
    static bool IsEmoji(std::u16string_view text, int& i);

    // Drawing

    /// Draws, moved by (px, py), the lines that meet the layer's rectangle (cx, cy, pw, ph). It does not clip.
    virtual void Render(Graphics& g, float px, float py, float pw, float ph, float cx, float cy);
    virtual void Render(Graphics& g, float px, float py) { Render(g, px, py, Width(), ContentHeight(), 0, 0); }

    // Inline pictures

    /// These load what an attribute names, and may give nothing.
    virtual Ref<Image> AddImage(const TextAttribute& ta) { return resources_.LoadImage(ImageRoot, ta.resImage); }
    virtual Ref<CSpriteMeta> AddSprite(const TextAttribute& ta, int& anim);
    /// These make a resource known that stays the caller's.
    virtual void AddImage(const std::string& file, const Ref<Image>& img) { resources_.Lend(file, img); }
    virtual void AddResource(const std::string& file, const Ref<CPJResource>& res) { resources_.Lend(file, res); }

private:
    class LineBreaker;

    /// All that decides where lines break.
    struct Format {
        Ref<AttributedString> text = MakeRef<AttributedString>();
        float width = 0;
        bool multiline = true;
        int borderCount = 0;
        uint32_t borderColor = 0;

        bool operator==(const Format&) const = default;
    };

    /// Breaks the text anew when `format` differs from the present one.
    RichTextLayer& ResetChars(const Format& format);
    /// Places the lines as they are broken.
    void ResetLines();
    template <class T>
    RichTextLayer& ChangePlacement(T& field, T value);
    /// What is measured and drawn. Only a layer that keeps to one line has breaks within its regions.
    static std::string BreaksAsSpaces(std::string text);
    static float AlignedLeft(RichTextAnchor anchor, float spareWidth);
    /// The size of the picture that stands for each character; none for plain text.
    std::optional<Size2D> PictureSize(const TextAttribute& ta);

    void CreateRegionBuffs();
    std::unique_ptr<Drawable> CreateRegionBuffer(const Region& region);
    std::unique_ptr<Drawable> CreateTextBuffer(const Region& region) const;
    void DisposeRegionBuffs();

    Format format_;
    RichTextAnchor anchor_;
    float lineSpace_ = 0;
    float fixedLineSpace_ = 0;
    bool enabled_ = true;
    bool buffersDirty_ = true;
    std::vector<Ref<Line>> lines_;
    Size2D content_;
    InlineResources resources_;
};

struct RichTextClickInfo {
    Ref<RichTextLayer::Region> mRegion;
    Ref<RichTextLayer::Line> mLine;  ///< `Click` leaves it empty.
};

}  // namespace tarvex::ui
