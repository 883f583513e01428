/*
 * Breaks a flat list of parts into lines, working from left to right with a pen that holds the
 * current line number and the next free x. Each part is measured through the metrics, wrapped or
 * cut where it would pass the line width, and stored with its position. A line break only moves
 * the pen, so breaks at the very end of a text add no lines.
 */
#include <algorithm>

#include "core/text/unicode.h"
#include "core/util/numbers.h"
#include "ui/widgets/hypertext/markup.h"

namespace tarvex::ui {
namespace {

/// With less room than this left, a text starts on the next line.
constexpr float kLeastRoom = 16;
/// An image is pulled back over the text before it by this part of its width.
constexpr float kImageOverlapDivisor = 10;

class LineLayout {
public:
    explicit LineLayout(const HyperTextMetrics& metrics) : metrics_(metrics) {}

    void Add(HyperText part) { part.normalImage ? AddImage(std::move(part)) : AddText(std::move(part)); }
    std::vector<HyperTextLine> TakeLines() { return std::move(lines_); }

private:
    void AddImage(HyperText part) {
        SetSize(part, metrics_.imageSize(*part.normalImage));
        // With the pen at 100, an image 50 wide lies from 95 to 145, yet the pen moves on to 150
        // plus twice the word spacing.
        float x = pen_ - part.width / kImageOverlapDivisor;
        const float end = x + part.width;
        if (end > metrics_.lineWidth) {
            NewLine();
            x = 0;
        }
        Place(part, x);
        if (end == metrics_.lineWidth) NewLine();
        pen_ += part.width + 2 * metrics_.wordSpacing;
    }

    void AddText(HyperText part) {
        SetSize(part, metrics_.textSize(part.displayText));
        if (pen_ + kLeastRoom > metrics_.lineWidth) NewLine();
        // Tested before any cutting, which changes both the pen and the part's width.
        const bool fillsLine = pen_ + part.width == metrics_.lineWidth;
        if (pen_ + part.width > metrics_.lineWidth) PlaceAllButLastLine(part);
        Place(part, pen_);
        pen_ += part.width + metrics_.wordSpacing;
        if (fillsLine || part.newlineFlag) NewLine();
    }

    /// Leaves in `part` what is still to be placed.
    void PlaceAllButLastLine(HyperText& part) {
        const std::u32string characters = ToUtf32(part.displayText);
        std::u32string_view rest = characters;
        // With a line width of 100, the pen at 60 and ten characters of 10 each, four are placed
        // at 60 and six are left in the part. If nothing fits behind other content, the next line
        // is tried; on an empty line at least one character is taken, so the loop comes to an end.
        for (size_t fitting; (fitting = FittingLength(rest)) < rest.size(); NewLine()) {
            if (fitting == 0 && pen_ != 0) continue;
            if (rest.size() == 1) break;
            const std::u32string_view head = rest.substr(0, std::max<size_t>(fitting, 1));
            SetText(part, head);
            Place(part, pen_);
            rest.remove_prefix(head.size());
        }
        SetText(part, rest);
    }

    /// How many of the first characters fit behind the pen. The step doubles and then halves, so that a long text is
    /// not measured whole for each of its lines.
    size_t FittingLength(std::u32string_view text) const {
        const auto fits = [&](size_t length) {
            return length <= text.size() &&
                   pen_ + metrics_.textSize(ToUtf8(text.substr(0, length))).x <= metrics_.lineWidth;
        };
        // If 10 characters fit, length grows to 1, 3 and 7, fails at 15, and the halving steps
        // then reach 9 and 10. This relies on a longer head not being narrower than a shorter one.
        size_t length = 0;
        size_t step = 1;
        for (; fits(length + step); step *= 2) length += step;
        while (step /= 2) length += fits(length + step) ? step : 0;
        return length;
    }

    static void SetSize(HyperText& part, engine::Vec2 size) {
        part.width = size.x;
        part.height = size.y;
    }

    void SetText(HyperText& part, std::u32string_view text) const {
        part.displayText = ToUtf8(text);
        SetSize(part, metrics_.textSize(part.displayText));
    }

    void Place(HyperText part, float x) {
        part.x = x;
        part.lineIndex = line_;
        // Lines that the pen skipped get empty entries with a height of 0.
        if (line_ >= Count(lines_)) lines_.resize(line_ + 1);
        lines_[line_].addHyperText(std::move(part));
    }

    void NewLine() {
        ++line_;
        pen_ = 0;
    }

    // Borrowed: the metrics have to outlive the layout, as they do within partitionTextParts.
    const HyperTextMetrics& metrics_;
    std::vector<HyperTextLine> lines_;
    int line_ = 0;
    float pen_ = 0;
};

}  // namespace

void HyperTextLine::addHyperText(HyperText hyperText) {
    minHeight = std::min(minHeight, hyperText.height);
    maxHeight = std::max(maxHeight, hyperText.height);
    textParts.push_back(std::move(hyperText));
}

std::vector<HyperTextLine> partitionTextParts(std::vector<HyperText> textList, const HyperTextMetrics& metrics) {
    LineLayout layout(metrics);
    for (HyperText& part : textList) layout.Add(std::move(part));
    return layout.TakeLines();
}

}  // namespace tarvex::ui
