// Breaking a rich text into lines, and placing them.
#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "core/text/characters.h"
#include "core/text/unicode.h"
#include "core/util/numbers.h"
#include "ui/core/graphics/driver.h"
#include "ui/core/text/rich_text_layer.h"
#include "ui/core/text/word_wrap.h"

namespace tarvex::ui {
namespace {

constexpr char16_t kEnclosingKeycap = 0x20E3;
/// From here on come the scripts that may break anywhere.
constexpr char16_t kFirstIdeograph = 0x2E80;
constexpr float kNoLimit = 2147483648.0f;
/// How many characters are tried first on a line.
constexpr int kFirstGuess = 16;

/// Characters of one style, before they are spread over lines.
struct Run {
    Ref<TextAttribute> attribute;
    int start = 0;
    std::u16string_view chars;
    std::optional<Size2D> picture;
};

struct Measurement {
    bool fits = true;
    Size2D size;
};

/// The offsets at which `chars` may be cut, from 0 to its length.
std::vector<int> CutPoints(std::u16string_view chars) {
    std::vector<int> cuts{0};
    for (int i = 0; i < Count(chars); ++i) {
        RichTextLayer::IsEmoji(chars, i);
        cuts.push_back(i + 1);
    }
    return cuts;
}

}  // namespace

/// One pass over a text that yields its lines, with every region measured but not yet placed.
class RichTextLayer::LineBreaker {
public:
    LineBreaker(RichTextLayer& layer, const Format& format) : layer_(layer), format_(format) {}

    std::vector<Ref<Line>> Break() && {
        for (int start = 0; start < format_.text->Length();) {
            const Run run = RunAt(start);
            if (!format_.multiline) {
                AddUnbroken(run);
            } else if (run.chars == u"\n") {
                AddLineEnd(run);
            } else {
                AddWrapped(run);
            }
            start += Count(run.chars);
        }
        if (line_->RegionCount() > 0 || !format_.multiline) CloseLine();
        return std::move(lines_);
    }

private:
    /// The longest start of a run's rest that fits: the cut after it, and its size. Where nothing fits, the cut is the
    /// one it began at, and the size that of the failed measurement.
    struct Fit {
        int cut;
        Size2D size;
    };

    Run RunAt(int start) const {
        const AttributedString& text = *format_.text;
        const Ref<TextAttribute> attribute = text.GetAttribute(start);
        const auto endsLine = [&](int i) { return format_.multiline && text.GetChar(i) == u'\n'; };
        int end = start + 1;
        if (!endsLine(start)) {
            while (end < text.Length() && !endsLine(end) && attribute->Equals(*text.GetAttribute(end))) ++end;
        }
        return {attribute, start, text.Chars().substr(start, end - start), layer_.PictureSize(*attribute)};
    }

    void AddUnbroken(const Run& run) { AddRegion(run, 0, Count(run.chars), Measure(run, run.chars, kNoLimit).size); }

    /// It needs no room, so a line that is full ends with it, too.
    void AddLineEnd(const Run& run) {
        AddRegion(run, 0, 1, Measure(run, {}, kNoLimit).size);
        CloseLine();
    }

    void AddWrapped(const Run& run) {
        const std::vector<int> cuts = CutPoints(run.chars);
        const int last = Count(cuts) - 1;
        for (int from = 0; from < last;) {
            Fit fit = FindFit(run, cuts, from, MakeRoom());
            if (fit.cut < last && WordWrap::Instance().atSpaces) fit = KeepWordWhole(run, cuts, from, fit);
            if (fit.cut > from) {
                AddRegion(run, cuts[from], cuts[fit.cut], fit.size);
                from = fit.cut;
                if (from == last) return;
            } else if (line_->RegionCount() == 0) {
                // No line would do better, so all the rest goes here.
                AddRegion(run, cuts[from], cuts[last], fit.size);
                from = last;
            }
            CloseLine();
        }
    }

    /// Doubles its reach and then bisects, so that a line costs a few measurements however long the run is.
    Fit FindFit(const Run& run, const std::vector<int>& cuts, int from, float room) const {
        Fit best{from, {}};
        int tooFar = Count(cuts);
        while (best.cut + 1 < tooFar) {
            const int reach = std::max(kFirstGuess, best.cut - from);
            const int cut = tooFar == Count(cuts) ? std::min(best.cut + reach, tooFar - 1) : (best.cut + tooFar) / 2;
            const Measurement measured = Measure(run, run.chars.substr(cuts[from], cuts[cut] - cuts[from]), room);
            if (measured.fits) {
                best = {cut, measured.size};
            } else {
                tooFar = cut;
                if (best.cut == from) best.size = measured.size;
            }
        }
        return best;
    }

    /// Moves a cut that lies inside a word back to its start. A word that fills a line is still cut.
    Fit KeepWordWhole(const Run& run, const std::vector<int>& cuts, int from, const Fit& fit) const {
        const auto charAt = [&](int cut) { return run.chars[cuts[cut]]; };
        if (charAt(fit.cut) >= kFirstIdeograph) return fit;
        for (int cut = fit.cut; cut >= from; --cut) {
            const bool isSpace = charAt(cut) == u' ';
            if (!isSpace && charAt(cut) < kFirstIdeograph) continue;
            // A space ends the line, and takes no room there.
            const int end = cuts[isSpace ? cut : cut + 1];
            return {cut + 1, Measure(run, run.chars.substr(cuts[from], end - cuts[from]), kNoLimit).size};
        }
        // The word begins the run, or the line if that is still empty.
        return line_->RegionCount() > 0 ? Fit{from, fit.size} : fit;
    }

    Measurement Measure(const Run& run, std::u16string_view chars, float room) const {
        if (run.picture) {
            const float width = run.picture->width * static_cast<float>(chars.size());
            const bool fits = !(width > room);
            return {fits, {fits ? width : std::ceil(room - run.picture->width), run.picture->height}};
        }
        Size2D size;
        const bool tooWide = Driver::Instance().testTextLineBreak(BreaksAsSpaces(ToUtf8(chars)),
                                                                  run.attribute->fontSize, run.attribute->fontStyle,
                                                                  format_.borderCount, room, size.width, size.height);
        return {!tooWide, size};
    }

    /// The whole pixels left on the line, after closing it if it has none.
    float MakeRoom() {
        if (std::trunc(format_.width - usedWidth_) < 1) CloseLine();
        return std::trunc(format_.width - usedWidth_);
    }

    void AddRegion(const Run& run, int from, int to, const Size2D& size) {
        line_->regions_.push_back(
            MakeRef<Region>(run.attribute, run.start + from, run.chars.substr(from, to - from), size));
        usedWidth_ += size.width;
    }

    void CloseLine() {
        line_->index_ = Count(lines_);
        lines_.push_back(std::exchange(line_, MakeRef<Line>()));
        usedWidth_ = 0;
    }

    RichTextLayer& layer_;
    const Format& format_;
    std::vector<Ref<Line>> lines_;
    Ref<Line> line_ = MakeRef<Line>();
    float usedWidth_ = 0;
};

RichTextLayer::Region::Region(Ref<TextAttribute> attribute, int startIndex, std::u16string_view chars,
                              const Size2D& size)
    : attribute_(std::move(attribute)),
      start_(startIndex),
      count_(Count(chars)),
      text_(ToUtf8(chars)),
      bounds_(size.width, size.height) {}

void RichTextLayer::Line::Place(float top, float layerWidth, RichTextAnchor layerAnchor) {
    anchor_ = layerAnchor;
    bounds_ = {0, top, 0, 0};
    for (const Ref<Region>& region : regions_) {
        if (region->attribute_->anchor != RichTextAnchor::taNA) anchor_ = region->attribute_->anchor;
        bounds_.width += region->bounds_.width;
        bounds_.height = std::max(bounds_.height, region->bounds_.height);
    }
    bounds_.x = AlignedLeft(anchor_, layerWidth - bounds_.width);

    float x = bounds_.x;
    for (const Ref<Region>& region : regions_) {
        region->bounds_.x = x;
        region->bounds_.y = bounds_.Bottom() - region->bounds_.height;
        x += region->bounds_.width;
    }
}

std::string RichTextLayer::BreaksAsSpaces(std::string text) {
    std::ranges::replace(text, '\n', ' ');
    return text;
}

float RichTextLayer::AlignedLeft(RichTextAnchor anchor, float spareWidth) {
    if (anchor == RichTextAnchor::taRIGHT) return spareWidth;
    return anchor == RichTextAnchor::taCENTER ? spareWidth / 2 : 0;
}

bool RichTextLayer::IsEmoji(std::u16string_view text, int& i) {
    if (i < 0 || i >= Count(text) - 1) return false;
    if (!IsHighSurrogate(text[i]) && text[i + 1] != kEnclosingKeycap) return false;
    ++i;
    return true;
}

RichTextLayer& RichTextLayer::ResetChars(const Format& format) {
    if (format == format_) return *this;
    std::vector<Ref<Line>> lines = LineBreaker(*this, format).Break();
    DisposeRegionBuffs();
    format_ = format;
    lines_ = std::move(lines);
    ResetLines();
    return *this;
}

void RichTextLayer::ResetLines() {
    float left = std::numeric_limits<float>::max();
    float right = 0;
    float top = 0;
    for (const Ref<Line>& line : lines_) {
        line->Place(top, format_.width, anchor_);
        left = std::min(left, line->bounds_.x);
        right = std::max(right, line->bounds_.Right());
        top += fixedLineSpace_ > 0 ? fixedLineSpace_ : line->bounds_.height + lineSpace_;
    }
    content_ = {left < right ? right - left : 1, top};
}

}  // namespace tarvex::ui
