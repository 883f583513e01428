/*
 * Parses marked-up text into a flat list of parts in text order. analyzeText looks for runs and
 * images, hands the text between them to bulidNormalText, which splits off colour switches and
 * line breaks, and hands each whole token to bulidHyperText, which reads its attributes. Nothing
 * is kept between calls. A format error leaves by exception and so gives up the whole text,
 * whereas a run or image that is not closed is treated as ordinary text.
 */
#include "ui/widgets/hypertext/markup.h"

#include <algorithm>

#include "core/log/engine_log.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"
#include "core/util/error.h"
#include "platform/widgets/color_text.h"

namespace tarvex::ui {
namespace {

using Parts = std::vector<HyperText>;
using widgets::kRgbLength;
using widgets::ParseRgb;

// The three openings must keep one length, as kOpeningLength is used to slice all of them.
constexpr std::string_view kRunOpening = "[[n#", kImageOpening = "[[i#", kSwitchOpening = "[[c#", kClosing = "]]";
constexpr size_t kOpeningLength = kRunOpening.size();
constexpr std::string_view kLineBreak = "\r\n";
constexpr size_t kNowhere = std::string_view::npos;

/// A letter, digit or underscore of any script. Beyond ASCII, whatever is not in a block of signs counts.
bool IsWordCharacter(char32_t c) {
    // Both ends of a block belong to it. The underscore lies in the gap between the third and the
    // fourth block, and so counts as a word character.
    constexpr std::pair<char32_t, char32_t> kOthers[] = {
        {0, '/'},         {':', '@'},       {'[', '^'},       {'`', '`'},       {'{', 0xBF},      {0xD7, 0xD7},
        {0xF7, 0xF7},     {0x2000, 0x2BFF}, {0x3000, 0x3004}, {0x3008, 0x3020}, {0xFE30, 0xFE6F}, {0xFF00, 0xFF0F},
        {0xFF1A, 0xFF20}, {0xFF3B, 0xFF3E}, {0xFF40, 0xFF40}, {0xFF5B, 0xFF65}, {0xFFE0, 0xFFFF}, {0x1F000, 0x1FFFF}};
    return std::ranges::none_of(kOthers, [c](const auto& block) { return c >= block.first && c <= block.second; });
}

void Append(Parts& parts, Parts more) {
    parts.insert(parts.end(), std::move_iterator(more.begin()), std::move_iterator(more.end()));
}

/// One part like `model` for each line of the text that is not empty.
Parts LinesOf(std::string_view text, const HyperText& model) {
    Parts parts;
    const std::vector<std::string> lines = Split(text, kLineBreak);
    for (size_t i = 0; i < lines.size(); ++i) {
        if (lines[i].empty()) continue;
        HyperText& part = parts.emplace_back(model);
        part.displayText = lines[i];
        // The text "a", two line breaks and "b" splits into "a", an empty line and "b": the empty
        // line is skipped, "a" has a break after it and "b" has none.
        part.newlineFlag = i + 1 < lines.size();
        if (model.type == HyperTextType::NORMAL_TXT) part.originText = lines[i];
        part.firstPartFlag = i == 0 || model.type == HyperTextType::NORMAL_TXT;
    }
    return parts;
}

/// The length of the colour switch that the text starts with; 0 if it starts with none.
size_t SwitchLength(std::string_view text) {
    if (!text.starts_with(kSwitchOpening)) return 0;
    std::string_view rest = text.substr(kOpeningLength);
    for (size_t i = 0; i < kRgbLength; ++i) {
        // Word characters are enough here, so that a switch with wrong digits reaches ColorSwitch
        // and throws instead of passing as text. For [[c#FF0000]] the result is 4 + 6 + 2 = 12
        // bytes.
        if (rest.empty() || !IsWordCharacter(TakeCodePoint(rest))) return 0;
    }
    return rest.starts_with(kClosing) ? text.size() - rest.size() + kClosing.size() : 0;
}

HyperText ColorSwitch(std::string_view piece) {
    const std::optional<engine::Color> color = ParseRgb(piece.substr(kOpeningLength, kRgbLength));
    if (!color) throw FormatException("\"" + std::string(piece) + "\" is no colour switch");
    HyperText part;
    part.originText = piece;
    part.type = HyperTextType::CHANGE_COLOR;
    part.fontColor = *color;
    return part;
}

/// A switch, or the text between two. Only the line breaks at its start can make empty lines.
Parts PartsOfPiece(std::string_view piece) {
    // Well-formed switches were cut out before, so this catches bracketed ones that SwitchLength
    // turned down: [[c#12]] fails in ColorSwitch.
    if (piece.starts_with("[[c") && piece.ends_with(kClosing)) return {ColorSwitch(piece)};
    Parts parts;
    // Each leading break becomes an empty part that ends a line, and so also ends the line of a
    // token standing before it.
    for (; piece.starts_with(kLineBreak); piece.remove_prefix(kLineBreak.size())) {
        HyperText& lineBreak = parts.emplace_back();
        lineBreak.originText = kLineBreak;
        lineBreak.newlineFlag = true;
    }
    Append(parts, LinesOf(piece, {}));
    return parts;
}

/// The value at the start of the rest of a token: at least one character, and up to the next attribute, which is a
/// word character before a "#" on the token's last line.
std::string_view LeadingValue(std::string_view text) {
    const size_t lastFeed = text.rfind('\n');
    for (std::string_view rest = text; !rest.empty();) {
        const size_t at = text.size() - rest.size();
        const bool isAttribute = IsWordCharacter(TakeCodePoint(rest)) && rest.starts_with('#');
        // From "Docs f#FF0000" this returns "Docs " with its blank. A "#" behind a letter of the
        // text itself ends the value as well: "in C# now" gives "in ".
        if (isAttribute && at > 0 && (lastFeed == kNowhere || at > lastFeed)) return text.substr(0, at);
    }
    return text;
}

/// The value of the last attribute of that key that has one.
std::optional<std::string> Attribute(std::string_view body, std::string_view key) {
    // Without its last character, the body cannot match a key that has nothing behind it. For an
    // empty body the length wraps round to npos, and substr then returns the empty whole.
    const size_t at = body.substr(0, body.size() - 1).rfind(key);
    // A key counts only on the token's last line, as in LeadingValue.
    if (at == kNowhere || body.find('\n', at) != kNowhere) return std::nullopt;
    return std::string(LeadingValue(body.substr(at + key.size())));
}

/// The name after the last key that is followed by a closing "#".
std::string SpriteAttribute(std::string_view body, std::string_view key) {
    const size_t lastMark = body.rfind('#');
    // In "ih#over#ia#down" the last "#" belongs to "ia#", so "ih#" gives "over", while "ia#" gives
    // nothing for lack of a closing mark.
    const size_t at = lastMark == kNowhere ? kNowhere : body.substr(0, lastMark).rfind(key);
    if (at == kNowhere) return {};
    const std::string_view rest = body.substr(at + key.size());
    return std::string(rest.substr(0, rest.find('#')));
}

engine::Color ColorOfRun(const std::string& text) {
    // Only the start of the value is read, so a blank before the next attribute does not spoil the
    // colour.
    if (const auto color = ParseRgb(std::string_view(text).substr(0, kRgbLength))) return *color;
    EngineLog::Error("Bulid hyper text color from \"" + text +
                     "\" failed. Exception: It is not six hexadecimal digits");
    return {1, 1, 1, 1};
}

Parts PartsOfRun(HyperText model, std::string_view body) {
    if (body.empty()) throw FormatException("\"" + model.originText + "\" has no text");
    model.link = Attribute(body, "l#");
    // Set before LinesOf, which copies the model into each line and looks at its type.
    model.type = model.link ? HyperTextType::HYPERTXT_WITH_LINK : HyperTextType::HYPERTXT_WITHOUT_LINK;
    Parts parts = LinesOf(LeadingValue(body), model);
    if (const std::optional<std::string> color = Attribute(body, "f#")) {
        for (HyperText& part : parts) part.fontColor = ColorOfRun(*color);
    }
    return parts;
}

HyperText Image(HyperText part, std::string_view body) {
    part.type = HyperTextType::HYPERTXT_IMAGE;
    const size_t nameEnd = body.find('#');
    // Without a normalImage the part is later laid out as a text with no characters.
    if (nameEnd == kNowhere || Contains(body, "\n")) return part;
    part.normalImage = body.substr(0, nameEnd);
    // Only behind the name, whose own last letters could pass for a key.
    const std::string_view attributes = body.substr(nameEnd + 1);
    part.hoverImage = SpriteAttribute(attributes, "ih#");
    part.activeImage = SpriteAttribute(attributes, "ia#");
    part.link = Attribute(attributes, "l#");
    return part;
}

bool StartsToken(std::string_view text) {
    return text.starts_with(kRunOpening) || text.starts_with(kImageOpening);
}

}  // namespace

Parts HyperText::bulidNormalText(std::string_view originText) {
    Parts parts;
    size_t start = 0;
    for (size_t at = 0; at < originText.size(); ++at) {
        const size_t length = SwitchLength(originText.substr(at));
        if (length == 0) continue;
        Append(parts, PartsOfPiece(originText.substr(start, at - start)));
        parts.push_back(ColorSwitch(originText.substr(at, length)));
        start = at + length;
    }
    Append(parts, PartsOfPiece(originText.substr(start)));
    return parts;
}

Parts HyperText::bulidHyperText(std::string_view originText) {
    if (!StartsToken(originText) || !originText.ends_with(kClosing)) return {};
    const std::string_view body =
        originText.substr(kOpeningLength, originText.size() - kOpeningLength - kClosing.size());
    HyperText model;
    model.originText = originText;
    return originText.starts_with(kRunOpening) ? PartsOfRun(std::move(model), body)
                                               : Parts{Image(std::move(model), body)};
}

Parts analyzeText(std::string_view text) {
    Parts parts;
    size_t start = 0;
    for (size_t at = 0; at < text.size(); ++at) {
        // Passes over the inside of a token that has been taken already.
        if (at < start || !StartsToken(text.substr(at))) continue;
        const size_t closing = text.find(kClosing, at + kOpeningLength);
        // The unclosed opening and what follows it go to bulidNormalText below.
        if (closing == kNowhere) break;
        Append(parts, HyperText::bulidNormalText(text.substr(start, at - start)));
        start = closing + kClosing.size();
        Append(parts, HyperText::bulidHyperText(text.substr(at, start - at)));
    }
    Append(parts, HyperText::bulidNormalText(text.substr(start)));
    return parts;
}

}  // namespace tarvex::ui
