/*
 * Checks the two stages that turn marked-up text into lines: analyzeText cuts it into parts, and
 * partitionTextParts places those parts on lines of a given width. No widgets are needed, since
 * sizes come from functions passed in. Parts and lines are spelled as short strings, so a case is
 * one row to compare.
 */
#include "ui/widgets/hypertext/markup.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "core/text/unicode.h"
#include "core/util/error.h"
#include "support/log_capture.h"

namespace tarvex::ui {
namespace {

/// As "text#colour@link", or "<sprite,hovered,pressed>@link", with "/" for a line break.
std::string Spelled(const HyperText& part) {
    std::string text = part.displayText;
    if (part.normalImage) text = fmt::format("<{},{},{}>", *part.normalImage, part.hoverImage, part.activeImage);
    // A full channel prints as "1", so red reads "#100".
    if (part.HasColor()) text += fmt::format("#{}{}{}", part.fontColor.r, part.fontColor.g, part.fontColor.b);
    return text + (part.link ? "@" + *part.link : "") + (part.newlineFlag ? "/" : "");
}

TEST(HyperTextMarkup, CutsATextIntoPartsInOrder) {
    const test::LogCapture log;
    // The black tag yields an empty last part because black counts as having no colour. A second
    // break right after a text is dropped, whereas leading breaks make a part each, and a lone
    // "\n" is ordinary text. Of two links in one tag the last wins, and an unclosed tag stays as
    // text.
    const std::pair<const char*, const char*> cases[] = {
        {"ab\r\n\r\ncd", "ab/|cd"},
        {"\r\n\r\nab\ncd", "/|/|ab\ncd"},
        {"a[[c#FF0000]]b[[c#000000]]", "a|#100|b|"},
        {"[[n#one\r\ntwo f#00ff00l#go:1]]", "one#010@go:1/|two #010@go:1"},
        {"[[n#al#xl#y]]", "a@y"},
        {"[[n#排名#1]] [[n#第，#1]]", "排| |第，#1"},
        {"[[n#af#12]]", "a#111"},
        {"[[i#a#ih#b#ia#c#l#go]][[i#bare]]", "<a,b,c>@go|"},
        {"[[i#cai#l#go]][[i#ball#ih#b#]]", "<cai,,>@go|<ball,b,>"},
        {"a::H::b[[N#c]]d[[n#e]]f[[n#open", "a::H::b[[N#c]]d|e|f[[n#open"},
    };
    for (const auto& [text, expected] : cases) {
        std::vector<std::string> parts;
        for (const HyperText& part : analyzeText(text)) parts.push_back(Spelled(part));
        EXPECT_EQ(Join(parts, "|"), expected);
    }
    // A bad colour inside a text tag is logged and replaced by white, whereas a bad colour tag, as
    // below, throws.
    EXPECT_EQ(log.Count("Bulid hyper text color from \"12\" failed."), 1);

    for (const char* broken : {"[[n#]]", "a[[c#GGGGGG]]", "[[c]]", "[[c#FFF]]"}) {
        EXPECT_THROW(analyzeText(broken), FormatException) << broken;
    }
}

TEST(HyperTextMarkup, BreaksPartsIntoLines) {
    // Each part starts 2 after the end of the one before: "ab" ends at 20, the empty colour part
    // is at 22 and "cd" at 24. At width 45, the text after "a" starts at 12 and has 33 left,
    // enough for three characters, and the next line takes four. A "W" wider than the whole line
    // still gets a line of its own, so the cutting always moves on.
    const struct {
        float lineWidth;
        const char* text;
        const char* expected;
    } cases[] = {
        {100, "ab[[c#FF0000]]cd", "0:ab 22:#100 24:cd"},
        {100, "\r\nab", "0:/ | 0:ab"},
        {100, "abcdefghi[[n#.]]", "0:abcdefghi | 0:."},
        {100, "abcdefghij[[n#k]]", "0:abcdefghij | 0:k"},
        {45, "a[[n#一二三四五六七八九l#go]]b", "0:a 12:一二三@go | 0:四五六七@go | 0:八九@go 22:b"},
        {100, "ab[[i#x#]]c[[i#y#]]", "0:ab 18:<x,,> 66:c | 0:<y,,>"},
        {50, "abc[[n#Wa]]", "0:abc | 0:Wa"},
        {20, "WWa", "0:W | 0:W | 0:a"},
    };
    // A "W" is 30 wide, any other character 10, and an image 40.
    const auto textSize = [](std::string_view text) {
        // Lengths are counted in UTF-16 units, so a Chinese character here is as wide as a Latin
        // letter.
        return engine::Vec2(10 * Utf16Length(text) + 20 * std::ranges::count(text, 'W'), 12);
    };
    const auto imageSize = [](std::string_view) { return engine::Vec2(40); };
    for (const auto& c : cases) {
        std::vector<std::string> lines;
        for (const HyperTextLine& line :
             partitionTextParts(analyzeText(c.text), {c.lineWidth, 2, textSize, imageSize})) {
            std::vector<std::string> parts;
            for (const HyperText& part : line.textParts) parts.push_back(fmt::format("{}:{}", part.x, Spelled(part)));
            lines.push_back(Join(parts, " "));
        }
        EXPECT_EQ(Join(lines, " | "), c.expected);
    }
}

}  // namespace
}  // namespace tarvex::ui
