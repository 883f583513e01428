/*
 * Follows pixels from the bytes of a file into a Picture, from there into a Texture, and back
 * through Read. In a Picture y counts from the bottom and a colour is written as 0xRRGGBBAA, so
 * the top row of a file must end up at the highest y. The Textures tests use the drawing fixture,
 * while the Pictures tests run without it.
 */
#include <SDL_image.h>

#include "core/io/file.h"
#include "platform/engine/render/gpu.h"
#include "platform/engine/render/render_texture.h"
#include "scene_parts.h"
#include "support/hex.h"
#include "support/temp_folder.h"

namespace tarvex::engine {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

class Textures : public DrawingTest {};

TEST_F(Textures, DecodeEachTexelFormatOnTheGpu) {
    const struct {
        TextureFormat format;
        int side;
        Bytes texels;
        uint32_t expected;
    } cases[] = {
        {TextureFormat::Alpha8, 3, Bytes(9, 0x40), 0xFFFFFF40},
        {TextureFormat::Rgba8, 1, {1, 2, 3, 4}, 0x01020304},
        {TextureFormat::Etc1, 4, {0x88, 0x44, 0x22, 0, 0, 0, 0, 0}, 0x8A4624FF},  // Base colour plus 2.
        {TextureFormat::Dxt1, 4, {0x00, 0xF8, 0, 0, 0, 0, 0, 0}, kRed},
        {TextureFormat::Dxt5, 4, {0x80, 0, 0, 0, 0, 0, 0, 0, 0xE0, 0x07, 0, 0, 0, 0, 0, 0}, 0x00FF0080},
    };
    // The last texel lies farthest from the start of the data. In the 3 x 3 case a row takes 3
    // bytes, so reading rows as if padded to 4 would go wrong there.
    for (const auto& c : cases)
        EXPECT_EQ(MakeRef<Texture>(c.side, c.side, c.format, c.texels)->Read().At(c.side - 1, c.side - 1), c.expected);
}

// An 8 x 8 picture at 4 bits a pixel does take 32 bytes, so only its format is refused. For ETC1 a
// width of 5 needs two blocks of 4 x 4, at 8 bytes each, hence 16.
TEST_F(Textures, RefuseWhatTheGpuCannotDraw) {
    EXPECT_THAT([] { Texture(8, 8, TextureFormat::Pvrtc4, Bytes(32)); },
                ThrowsMessage<NotSupportedException>("This GPU cannot draw PVRTC4 textures"));
    EXPECT_THAT([] { Texture(5, 4, TextureFormat::Etc1, Bytes(8)); },
                ThrowsMessage<ArgumentException>(HasSubstr("takes 16 bytes, not 8")));
    EXPECT_THROW(Texture(-1, 4, TextureFormat::Rgba8, {}), ArgumentException);
}

TEST_F(Textures, TakePastedPixelsBeforeAndAfterTheyAreDrawn) {
    AddPixelCamera();
    const Picture source = FourColors()->Read();
    const auto texture = MakeRef<Texture>(Picture(3, 2, kBlack));
    AddQuad({50, 50, 0}, 100, {}).SharedMaterial()->SetMainTexture(texture);

    // Red and green, the top row of the source, go to the bottom right before the first frame. The
    // second paste must change a texture that has already been drawn.
    texture->Paste(source, {0, 1, 2, 1}, 1, 0);
    Frame();
    texture->Paste(source, {0, 0, 1, 1}, 0, 1);
    const Picture result = texture->Read();
    EXPECT_THAT((std::array{result.At(0, 0), result.At(1, 0), result.At(2, 0), result.At(0, 1)}),
                testing::ElementsAre(kBlack, kRed, kGreen, kBlue));
    // Two pixels from x = 2 would end at 4, past the width of 3.
    EXPECT_THROW(texture->Paste(source, {0, 0, 2, 2}, 2, 0), OutOfRangeException);

    texture->Dispose();
    EXPECT_EQ(Frame().At(50, 50), kWhite);
}

TEST_F(Textures, ThatAreDrawnIntoKeepEarlierPixelsAndRenewTheirSmallerCopies) {
    const auto canvas = MakeRef<RenderTexture>(64, 64);
    canvas->Paste(Picture(1, 1, kGreen), {0, 0, 1, 1}, 3, 4);
    EXPECT_EQ(BoundsOf(canvas->Read(), testing::Ne(0u)), (PixelRect{3, 4, 1, 1}));

    AddPixelCamera();
    canvas->SetFilter(TextureFilter::Trilinear);
    // 64 pixels shown on 4 shrink 16 times, so the colour comes from a smaller copy. Two colours
    // are needed: a copy that was not renewed would still show red in the blue round.
    AddQuad({50, 50, 0}, 4, {}).SharedMaterial()->SetMainTexture(canvas);
    for (const uint32_t color : {kRed, kBlue}) {
        Gpu::Current().Blit(MakeRef<Texture>(Picture(1, 1, color)), canvas);
        EXPECT_EQ(Frame().At(50, 50), color);
    }
}

TEST(Pictures, KeepTheTopRowOfAFileOnTopThroughPng) {
    const Picture drawn = Picture::Decode(
        AsBytes(R"(<svg width="4" height="2"><rect width="1" height="1" fill="#ff0000"/></svg>)"), "flag.svg");
    // The square at the top left of the SVG is at y = 1 here, and the unpainted rest has alpha 0.
    EXPECT_EQ(drawn.At(0, 1), kRed);
    EXPECT_EQ(drawn.At(3, 0) & 0xFF, 0u);
    EXPECT_EQ(Picture::Decode(drawn.EncodePng(), "flag.png").Pixels(), drawn.Pixels());
}

TEST(Pictures, ComeUprightAndOpaqueFromFilesWithoutAlpha) {
    const TempFolder disk;
    SDL_Surface* flag = SDL_CreateRGBSurfaceWithFormat(0, 16, 32, 24, SDL_PIXELFORMAT_RGB24);
    const SDL_Rect upperHalf{0, 0, 16, 16};
    SDL_FillRect(flag, &upperHalf, SDL_MapRGB(flag->format, 255, 0, 0));
    IMG_SaveJPG(flag, disk.Path("flag.jpg").c_str(), 95);
    IMG_SavePNG(flag, disk.Path("flag.png").c_str());
    SDL_FreeSurface(flag);

    for (const char* name : {"flag.jpg", "flag.png"}) {
        const Picture read = Picture::Decode(File::ReadAllBytes(disk.Path(name)), name);
        // Of 32 rows the upper 16 are red, so y = 28 is red and y = 4 black. The tolerance of 8
        // allows for the losses of JPEG.
        EXPECT_THAT(read.At(8, 28), IsColor(kRed, 8)) << name;
        EXPECT_THAT(read.At(8, 4), IsColor(kBlack, 8)) << name;
    }
}

TEST(Pictures, ComeFromPngFilesOfEveryKind) {
    // Two pixels above the same two in turn.
    const struct {
        const char* kind;
        const char* file;
        uint32_t left, right;
    } cases[] = {
        {"interlaced, with a palette that is partly transparent",
         "89504E470D0A1A0A 0000000D4948445200000002000000020103000001 3F7FAFF1 00000006504C5445FF00000000FF 6CA1FD8E"
         "0000000274524E53FF80 080FB36A 0000000E4944415418D36360606860680000020601015F8747E8",
         kRed, 0x0000FF80},
        {"grey, with 16 bits a pixel",
         "89504E470D0A1A0A 0000000D4948445200000002000000021000000000 074D8EBB"
         "000000104944415418D3636860706000A2060600084A0181 8B41F8D1",
         0x808080FF, 0x404040FF},
    };
    for (const auto& c : cases) {
        const Picture read = Picture::Decode(test::FromHex(c.file), c.kind);
        // The lower row has the pair swapped, so turning either the rows or the columns round
        // would show.
        EXPECT_THAT((std::array{read.At(0, 1), read.At(1, 1), read.At(0, 0), read.At(1, 0)}),
                    testing::ElementsAre(c.left, c.right, c.right, c.left))
            << c.kind;
    }
}

TEST(Pictures, NameTheFileThatIsBroken) {
    Bytes cutShort = Picture(16, 16, kRed).EncodePng();
    // Another chunk stands where the head should be, and claims a smaller picture.
    Bytes disguised = cutShort;
    const Bytes small = {0, 0, 0, 13, 'i', 'H', 'D', 'r', 0, 0, 0, 1, 0, 0, 0, 1, 8, 6, 0, 0, 0, 0, 0, 0, 0};
    // The chunk goes in right after the 8 bytes of the PNG signature. This copy was taken before
    // cutShort is halved, so the rest of it is whole.
    disguised.insert(disguised.begin() + 8, small.begin(), small.end());
    cutShort.resize(cutShort.size() / 2);
    for (const Bytes& file : {Bytes(), ToBytes("plain text"), cutShort, disguised, ToBytes("<svg></svg>")})
        EXPECT_THAT([&] { Picture::Decode(file, "hero.png"); }, ThrowsMessage<FormatException>(HasSubstr("hero.png")));
}

TEST(Pictures, RefuseTheColoursOfPrint) {
    // The bytes end with the frame's channel count, 4, so the refusal must come from the head
    // alone, with no pixels to decode.
    const Bytes head = {0xFF, 0xD8, 0xFF, 0xC0, 0, 20, 8, 0, 16, 0, 16, 4};
    EXPECT_THAT([&] { Picture::Decode(head, "hero.jpg"); },
                ThrowsMessage<FormatException>(testing::AllOf(HasSubstr("hero.jpg"), HasSubstr("CMYK"))));
}

TEST(Pictures, RefuseAHugeSizeBeforeMakingRoomForIt) {
    // Only the heads, each of 60000 x 50000 pixels. The JPEG has a comment, and a fill byte, before its frame.
    const Bytes png = {0x89, 'P', 'N', 'G', 13, 10, 26,   10,   0, 0, 0,    13,
                       'I',  'H', 'D', 'R', 0,  0,  0xEA, 0x60, 0, 0, 0xC3, 0x50};
    const Bytes jpeg = {0xFF, 0xD8, 0xFF, 0xFE, 0,    4,    0xFF, 0xC0, 0xFF, 0xFF,
                        0xC2, 0,    17,   8,    0xC3, 0x50, 0xEA, 0x60, 3};
    const Bytes svg = ToBytes(R"(<svg viewBox="0 0 60000 50000"><rect width="1" height="1"/></svg>)");
    // This one would take 16000 * 16000 * 4 = 1,024,000,000 bytes, which still fits 32 bits, and
    // is refused all the same.
    EXPECT_THROW(Picture::Decode(ToBytes(R"(<svg width="16000" height="16000"/>)"), "sky"), FormatException);
    // 3,000,000,000 pixels are more than a signed 32-bit number holds, and would take 12 GB at 4
    // bytes each. JPEG gives the height first, PNG the width.
    for (const Bytes& file : {png, jpeg, svg})
        EXPECT_THAT([&] { Picture::Decode(file, "sky"); },
                    ThrowsMessage<FormatException>(HasSubstr("sky has an unusable size, 60000 x 50000")));
}

}  // namespace
}  // namespace tarvex::engine
