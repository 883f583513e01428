#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/engine/math.h"

// The markup of hyper-text labels, and its layout. Plain computation, without the engine's scene.
//
//     [[c#RRGGBB]]                                    the colour of the text from here on
//     [[n#text f#RRGGBB l#command]]                   a run, with a colour and a link that may each be left out
//     [[i#sprite# ih#hovered# ia#pressed# l#command]] an image, of which only the first sprite is needed
//
// The blanks above are only for reading: in a text they belong to the value before them. Lines end at CR LF.
namespace tarvex::ui {

enum class HyperTextType { NORMAL_TXT, CHANGE_COLOR, HYPERTXT_WITH_LINK, HYPERTXT_WITHOUT_LINK, HYPERTXT_IMAGE };

/// One run of text, colour switch, line break or image.
struct HyperText {
    /// Black cannot be asked for.
    static constexpr engine::Color kNoColor{0, 0, 0, 1};

    /// The parts of a text without tokens. Throws for a malformed colour switch.
    static std::vector<HyperText> bulidNormalText(std::string_view originText);
    /// The parts of one whole token. Throws for an empty run; a bad colour is logged and becomes white.
    static std::vector<HyperText> bulidHyperText(std::string_view originText);

    bool HasColor() const { return fontColor != kNoColor; }

    std::string originText;
    HyperTextType type = HyperTextType::NORMAL_TXT;
    std::string displayText;
    engine::Color fontColor = kNoColor;
    std::optional<std::string> link;
    /// A part that has one is an image.
    std::optional<std::string> normalImage;
    std::string hoverImage;
    std::string activeImage;
    /// Whether a line break follows.
    bool newlineFlag = false;
    /// Cleared for the later lines of a token.
    bool firstPartFlag = true;

    // Set by the layout.
    float x = 0;
    float width = 0;
    float height = 0;
    int lineIndex = 0;
};

struct HyperTextLine {
    void addHyperText(HyperText hyperText);

    std::vector<HyperText> textParts;
    float minHeight = 9999;
    float maxHeight = 0;
};

/// What the layout has to know of a label, in the label's units.
struct HyperTextMetrics {
    float lineWidth = 0;
    float wordSpacing = 0;
    std::function<engine::Vec2(std::string_view text)> textSize;
    /// May throw for an unknown sprite.
    std::function<engine::Vec2(std::string_view spriteName)> imageSize;
};

/// Cuts a text into its parts, in order.
std::vector<HyperText> analyzeText(std::string_view text);

/// Places parts into lines, cutting runs that are too wide. A line holds at least one character, however narrow it is.
std::vector<HyperTextLine> partitionTextParts(std::vector<HyperText> textList, const HyperTextMetrics& metrics);

}  // namespace tarvex::ui
