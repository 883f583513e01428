#include "platform/device/text_block.h"

#include "core/util/error.h"
#include "support/drawing/drawing_fixture.h"

namespace tarvex::device {
namespace {

using namespace test;
using engine::Picture;
using engine::PixelRect;

constexpr TextStyle kPlain{.typeface = {.size = 20}};

int Ink(const Picture& picture) {
    int sum = 0;
    for (size_t i = 3; i < picture.Pixels().size(); i += 4) sum += picture.Pixels()[i];
    return sum;
}

TEST(TextBlock, GivesChineseCharactersOneEmEachAndGlyphsOfTheirOwn) {
    EXPECT_EQ(TextBlock("三国演义", kPlain).Width(), 80);
    EXPECT_EQ(TextBlock("三\r\n国演", kPlain).Width(), 40);
    EXPECT_EQ(TextBlock("三\n国", kPlain).Height(), 2 * TextBlock("", kPlain).Height());
    EXPECT_GT(Ink(TextBlock("三", kPlain).Paint(kWhite)), 2 * Ink(TextBlock("一", kPlain).Paint(kWhite)));
}

TEST(TextBlock, WrapsAtWordsAndBetweenChineseCharacters) {
    const struct {
        const char* text;
        int width;
        std::vector<std::u32string> lines;
    } cases[] = {
        {"三国演义", 80, {U"三国演义"}},
        {"三国演义", 79, {U"三国演", U"义"}},
        {"主公好，请", 60, {U"主公", U"好，请"}},
        {"Liu Bei rides", 80, {U"Liu Bei ", U"rides"}},
        {"WWWW", 45, {U"WW", U"WW"}},
        {"三国", 1, {U"三", U"国"}},
        {"a\n\nb\n", 0, {U"a", U"", U"b", U""}},
    };
    for (const auto& c : cases) {
        const TextBlock block(c.text, kPlain, c.width);
        EXPECT_EQ(block.Lines(), c.lines) << c.text << " in " << c.width;
        if (c.width > 0) {
            EXPECT_LE(block.Width(), c.width);
        }
    }
}

TEST(TextBlock, PaintsUprightWithAnOutlineOnePixelWide) {
    const Picture plain = TextBlock("L", {.typeface = {.size = 40}}).Paint(kRed);
    const PixelRect letter = BoundsOf(plain, IsColor(kRed, 254));
    const PixelRect ink = BoundsOf(plain, IsColor(kRed, 100));
    EXPECT_THAT(plain.At(ink.x + ink.width - 2, ink.y + 1), IsColor(kRed)) << "the foot is at the bottom";
    EXPECT_EQ(plain.At(ink.x + ink.width - 2, ink.y + ink.height - 2), 0xFF000000);

    const Picture outlined = TextBlock("L", {.typeface = {.size = 40}, .outlinePasses = 8}).Paint(kRed, kBlue);
    EXPECT_EQ(BoundsOf(outlined, testing::Truly([](uint32_t pixel) { return (pixel & 0xFF) != 0; })),
              (PixelRect{letter.x, letter.y, letter.width + 2, letter.height + 2}));
    EXPECT_THAT(outlined.At(ink.x + ink.width - 2, ink.y), IsColor(kBlue, 60));
}

TEST(TextBlock, ShowsEachStyle) {
    const auto paint = [](const TextStyle& style) { return TextBlock("l", style).Paint(kWhite); };
    const auto inked = IsColor(kWhite, 128);
    const Picture plain = paint({.typeface = {.size = 40}});
    EXPECT_GT(Ink(paint({.typeface = {.size = 40, .bold = true}})), Ink(plain) * 5 / 4);
    EXPECT_GT(BoundsOf(paint({.typeface = {.size = 40, .italic = true}}), inked).width,
              BoundsOf(plain, inked).width + 4);
    EXPECT_LT(BoundsOf(paint({.typeface = {.size = 40}, .underline = true}), inked).y, BoundsOf(plain, inked).y);
}

TEST(TextBlock, RefusesAPictureOfAbsurdSizeAndAFileThatIsNoFont) {
    EXPECT_THROW(TextBlock(std::string(100000, 'W'), kPlain).Paint(kWhite), ArgumentException);
    EXPECT_THROW(Font("/dev/null"), IOException);
}

}  // namespace
}  // namespace tarvex::device
