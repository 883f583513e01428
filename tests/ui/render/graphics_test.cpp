/*
 * Draws on a 100 by 100 screen through the callback of one node, then checks pixels, draw calls
 * and logged errors. Paint stores the callback, runs one frame and leaves the results in screen
 * and drawCalls, which the expectations read through At and AreaOf. The picture counts its rows
 * from the bottom and drawing counts from the top, so both helpers flip y. The later tests build
 * texture containers as hex text and decode them with KilnImage, raw or deflated.
 */
#include "ui/core/graphics/graphics.h"

#include "core/io/memory_stream.h"
#include "core/io/zlib_stream.h"
#include "platform/engine/render/gpu.h"
#include "platform/engine/render/texture.h"
#include "support/hex.h"
#include "support/screen/screen_test.h"
#include "support/throws.h"
#include "ui/render/driver/kiln_driver.h"
#include "ui/render/graphics/kiln_text_layer.h"
#include "ui/render/graphics/kiln_vertex_buffer.h"

namespace tarvex::ui {
namespace {

using namespace test;
using engine::PixelRect;
using testing::HasSubstr;

class Painter final : public DisplayNode {
public:
    // Starts as a function that does nothing, since calling an empty std::function throws.
    std::function<void(Graphics&)> paint = [](Graphics&) {};
    void Draw(Graphics& g) override { paint(g); }
};

class Painting : public ScreenTest {
protected:
    Painting() : ScreenTest(100, 100) { UIStage::Instance().AddChild(painter_); }

    /// In screen pixels.
    void Paint(std::function<void(Graphics&)> paint) {
        painter_->paint = std::move(paint);
        // The counter runs on, so the calls of one frame are a difference. The callback stays in
        // the painter after this, holding references to the test's locals, so each Paint must
        // replace it before the next frame.
        const int64_t before = engine::Gpu::Current().Counters().drawCalls;
        screen = Frame();
        drawCalls = engine::Gpu::Current().Counters().drawCalls - before;
    }
    uint32_t At(int x, int y) const { return screen.At(x, 99 - y); }
    /// From the top left.
    PixelRect AreaOf(uint32_t color) const {
        // A box of height 40 that starts 50 rows above the bottom has its top at 100 - 50 - 40 =
        // 10.
        const PixelRect area = BoundsOf(screen, IsColor(color));
        return {area.x, 100 - area.y - area.height, area.width, area.height};
    }

    KilnDriver& driver = KilnDriver::KilnInstance();
    Ref<Image> red = driver.createRGBImage(std::array{kRed}, 1, 1);
    Ref<Image> quarters = driver.createRGBImage(std::array{kRed, kGreen, kBlue, kWhite}, 2, 2);
    engine::Picture screen{1, 1};
    int64_t drawCalls = 0;

private:
    Ref<Painter> painter_ = MakeRef<Painter>();
};

TEST_F(Painting, TransformsComposeAndDoNotBreakTheBatch) {
    Paint([&](Graphics& g) {
        g.pushTransform();
        g.translate(50, 10);
        g.rotate(90);
        g.scale(2, 1);
        // Scaling makes the image 40 x 40, turning sends (x, y) to (-y, x), and the shift puts it
        // at x 10 to 50, y 10 to 50. The image's corner (0, 0) thus lands at (50, 10).
        g.drawImageZoom(quarters, 0, 0, 20, 40);
        g.popTransform();
        g.drawRegion(quarters, 1, 0, 1, 1, Trans::TRANS_ROT180, 80, 90);
    });
    // Turned clockwise, the top left quarter is at the top right.
    EXPECT_THAT((std::array{At(48, 11), At(48, 48), At(11, 11), At(11, 48), At(80, 90)}),
                testing::ElementsAre(IsColor(kRed), IsColor(kGreen), IsColor(kBlue), IsColor(kWhite), IsColor(kGreen)));
    EXPECT_EQ(drawCalls, 1);
}

TEST_F(Painting, AVertexBufferFollowsItsPlaceItsVerticesAndTheImage) {
    const Ref<Image> green = driver.createRGBImage(std::array{kGreen}, 1, 1);
    KilnVertexBuffer square(0);
    square.AddImageQuard(*red, {1, 1}, 0, 0);
    square.SetIndices(std::array{0, 1, 2, 3}, VertexTopology::QUADS);
    Paint([&](Graphics& g) {
        g.scale(10, 10);
        g.beginImage(red);
        g.drawVertex(square);
        g.translate(2, 0);
        g.drawVertex(square);
        g.beginImage(green);
        // The buffer changes after it was drawn twice in this frame, and the red squares must stay
        // as they were. The new quad lies at y 3, times 10, and still at x 20 from the
        // translation.
        square.SetImageQuard(0, *green, {1, 1}, 0, 3);
        g.drawVertex(square);
        g.drawTextLayer(*driver.createTextLayer("羽", 20, FontStyle::STYLE_PLAIN), 0, 5, Anchor::NONE);
    });
    EXPECT_EQ(AreaOf(kRed), (PixelRect{0, 0, 30, 10}));
    EXPECT_EQ(AreaOf(kGreen), (PixelRect{20, 30, 10, 10}));
    // One call for both red squares, one for the green image, one for the text.
    EXPECT_EQ(drawCalls, 3);
}

TEST_F(Painting, AClipReplacesTheOuterOneAndMayBeEmpty) {
    Paint([](Graphics& g) {
        const auto flood = [&](uint32_t color) {
            g.setColor(color);
            g.fillRect(0, 0, 100, 100);
        };
        g.SetClip(10, 20, 30, 40);
        g.PushClip();
        // Shares nothing with the outer clip, so an intersection would be empty. Cut to the
        // screen, x 70 to 170 becomes 70 to 100 and y -5 to 10 becomes 0 to 10.
        g.SetClip(70, -5, 100, 15);
        EXPECT_EQ(g.GetClip(), Rectangle2D(70, 0, 30, 10));
        flood(kGreen);
        g.SetClip(50, 50, 0, -3);
        flood(kBlue);
        g.PopClip();
        // This pop has no push of its own and must leave the outer clip in force for the red
        // flood.
        g.PopClip();
        flood(kRed);
    });
    EXPECT_EQ(AreaOf(kRed), (PixelRect{10, 20, 30, 40}));
    EXPECT_EQ(AreaOf(kGreen), (PixelRect{70, 0, 30, 10}));
    EXPECT_EQ(AreaOf(kBlue).width, 0);
}

TEST_F(Painting, ColourTintsOnlyShapesAndOnlyOnce) {
    Paint([&](Graphics& g) {
        g.setColor(0x00800080u);
        g.fillRect(0, 0, 10, 10);
        g.drawImageZoom(red, 10, 0, 10, 10);
        g.setAlpha(0.5f);
        g.fillRect(20, 0, 10, 10);
        g.drawImageZoom(red, 30, 0, 10, 10);
        g.setAlpha(1);
        g.fillRect(40, 0, 10, 10);
        g.setBlend(Blend::BLEND_MODE_GRAY);
        g.drawImageZoom(red, 50, 0, 10, 10);
    });
    // Green 0x80 at alpha 0x80 over black gives 0x40, and half of that at alpha 0.5 gives 0x20.
    // The fifth square is 0x40 again, so setAlpha replaces the earlier alpha instead of
    // multiplying it. Gray turns pure red into 0.299 * 255 = 76, or 0x4C.
    const uint32_t expected[] = {0x004000FF, kRed, 0x002000FF, 0x800000FF, 0x004000FF, 0x4C4C4CFF};
    for (int i = 0; i < 6; ++i) EXPECT_THAT(At(i * 10 + 5, 5), IsColor(expected[i])) << i;
}

TEST_F(Painting, ASectorRunsClockwiseFromTwelve) {
    Paint([&](Graphics& g) {
        g.scale(50, 50);
        g.beginImage(quarters);
        g.drawImageEllipse(0, 0, 2, 2, 0, 90);
    });
    // This reads the picture unflipped, so y 50 and up is the upper half. The point (97, 2) lies
    // in the same quadrant but about 67 from the centre, outside the radius of 50.
    EXPECT_EQ(BoundsOf(screen, testing::Not(kBlack)), (PixelRect{50, 50, 50, 50}));
    EXPECT_THAT(At(80, 20), IsColor(kGreen));
    EXPECT_EQ(At(97, 2), kBlack);
}

TEST_F(Painting, AnErrorEndsOnlyThatFrameAndKeepsWhatWasDrawn) {
    KilnVertexBuffer vertices(4);
    EXPECT_EQ(ErrorOf([&] { vertices.SetIndices(std::array{4}, VertexTopology::QUADS); }),
              "Indices Value Must In Vertex Length range !");
    Paint([&](Graphics& g) {
        g.drawImageZoom(red, 0, 0, 10, 10);
        // None of this state may reach the next frame: the shift would push the square at 60 off
        // the screen, and the alpha would darken it.
        g.translate(40, 40);
        g.SetClip(0, 0, 50, 50);
        g.setAlpha(0.5f);
        g.drawVertex(vertices, std::array{0, 1, 9, 3}, VertexTopology::QUADS);
    });
    EXPECT_EQ(AreaOf(kRed), (PixelRect{0, 0, 10, 10}));
    EXPECT_EQ(log.Errors().size(), 1u);
    log.Clear();

    Paint([&](Graphics& g) { g.drawImageZoom(red, 60, 60, 10, 10); });
    EXPECT_EQ(AreaOf(kRed), (PixelRect{60, 60, 10, 10}));
}

TEST_F(Painting, CopiedPixelsReachTheEdgeAndStopThere) {
    const auto target = Cast<KilnImage>(driver.createRGBImage(3, 3));
    // Asks for 5 x 5 pixels of a 2 x 2 source at (1, 1) of a 3 x 3 target, so only 2 x 2 are
    // copied. Rows count from the bottom here: blue, the lower left quarter, lands on (1, 1).
    target->CopyPixels(*quarters, 0, 0, 5, 5, 1, 1);
    const engine::Picture pixels = target->Texture()->Read();
    EXPECT_EQ((std::array{pixels.At(0, 0), pixels.At(1, 1), pixels.At(2, 2)}), (std::array{0u, kBlue, kGreen}));
}

TEST_F(Painting, APictureIsDecodedFromAStream) {
    MemoryStream picture(AsBytes(R"(<svg xmlns="http://www.w3.org/2000/svg" width="7" height="3"></svg>)"));
    EXPECT_EQ(driver.createImage(picture)->Width(), 7);
    EXPECT_FALSE(driver.createImage(picture)) << "nothing is left of it";
    EXPECT_TRUE(log.Contains("Stream Read Error "));
    log.Clear();
}

TEST_F(Painting, TextIsRenderedAgainOnlyAfterAChange) {
    const int images = Image::GetImageReference();
    KilnTextLayer text("Guan Yu rides", FontStyle::STYLE_BOLD, 23.9f);
    const Ref<Image> first = text.GetBuffer();
    text.SetText("Guan Yu rides");
    EXPECT_EQ(text.GetBuffer(), first);

    text.SetIsEnable(false);
    Paint([&](Graphics& g) { g.drawTextLayer(text, 0, 0, Anchor::NONE); });
    EXPECT_GT(AreaOf(0x808080FF).width, 50);
    EXPECT_TRUE(first->IsDisposed());

    float width = 0, height = 0;
    EXPECT_TRUE(driver.testTextLineBreak(text.Text(), 23, FontStyle::STYLE_BOLD, 8, 100, width, height));
    EXPECT_LE(width, 100);
    EXPECT_EQ(height, text.Height()) << "of one line";
    text.Dispose();
    text.Dispose();
    // The count is back although first still holds its image, so it follows disposal and not the
    // last reference. The second Dispose must not lower it again.
    EXPECT_EQ(Image::GetImageReference(), images);
}

// ---- Texture containers, written out by hand ----

/// A picture of 4 x 2, with the text "hi".
std::string Container(std::string_view trunkCount, const std::string& trunks) {
    return "5678335A 00010000 04000000 02000000 01 0200 6869" + std::string(trunkCount) + trunks;
}

/// A texture of 4 x 4.
std::string Trunk(std::string_view type, std::string_view fileSize, const std::string& payload) {
    // The stated size is passed apart from the payload, so that a test can make the two disagree.
    // Numbers are little endian.
    return ToHex(AsBytes(type)) + "01 04000000 04000000 04000000 04000000 0000" + std::string(fileSize) + payload;
}

std::string Zeros(size_t bytes) {
    return std::string(2 * bytes, '0');
}

Bytes Compressed(const std::string& hex) {
    Bytes file = Deflate(FromHex(hex));
    // The deflated form has eight bytes in front of the zlib stream.
    file.insert(file.begin(), 8, 0xFF);
    return file;
}

const std::string kRedBlock = "F8000002 00000000";
/// Its two top rows, which come last, are half opaque.
const std::string kMask = Trunk(std::string_view("A8\0\0", 4), "10000000", Zeros(8) + "80808080 80808080");

TEST_F(Painting, ContainersGiveColourAndMaskFromTheTopOfTheirTextures) {
    // The trunk states a size of 1 for 79 bytes, so the lengths inside must count: 3 bytes of
    // extra data to step over, then 8 of image.
    const std::string ktx = Trunk("ETC1", "01000000", Zeros(60) + "03000000 AABBCC 08000000" + kRedBlock);
    const std::string pkm = Trunk("PKMA", "18000000", Zeros(16) + kRedBlock);
    // The block's own alpha is opaque in a single row, yet two rows must show, half opaque: the
    // mask decides.
    const std::string dxt = Trunk("DXT3", "10000000", "FFFF000000000000 00F800F8 00000000");
    for (const std::string& colour : {ktx, pkm, dxt}) {
        const std::string hex = Container("02000000", colour + kMask);
        for (const auto& image :
             {MakeRef<KilnImage>(FromHex(hex), "a.V3Z"), MakeRef<KilnImage>(Compressed(hex), "a.g3z")}) {
            Paint([&](Graphics& g) { g.drawImage(red, 0, 0), g.drawImage(image, 10, 20); });
            EXPECT_EQ(AreaOf(0x800000FF), (PixelRect{10, 20, 4, 2})) << colour;
            EXPECT_EQ(image->MaxV(), 0.5f);
        }
    }
}

TEST_F(Painting, BrokenContainersFailWithoutLargeAllocations) {
    const std::string pvr = Trunk("PVR4", "00000000", Zeros(20) + "20000000" + Zeros(28 + 32));
    // The counts FFFFFFFF and FFFFFF7F and the size FFFFFF7F promise far more than follows and
    // must be refused before memory is taken for them. Size 0F is one byte short of the 16 byte
    // header, and 4 x 4 RGBA pixels need 64 bytes, not 4.
    const struct {
        std::string hex;
        const char* error;
    } cases[] = {
        {"00000000 00010000", "Invalid V3Z data"},
        {"5678335A 01010000", "holds no texture"},
        {Container("00000000", ""), "holds no texture"},
        {Container("FFFFFFFF", ""), "trunk count"},
        {Container("FFFFFF7F", kMask), "trunk count"},
        {Container("02000000", kMask), "EOF of stream"},
        {Container("01000000", Trunk("RGBA", "FFFFFF7F", "00")), "block size"},
        {Container("01000000", Trunk("PKM1", "0F000000", Zeros(16))), "block size"},
        {Container("01000000", Trunk("RGBA", "04000000", "00000000")), "takes 64 bytes"},
        {Container("02000000", pvr + kMask), "PVRTC4"},
    };
    for (const auto& c : cases) {
        EXPECT_THAT(ErrorOf([&] { KilnImage(FromHex(c.hex), "a.v3z"); }), HasSubstr(c.error));
        EXPECT_THAT(ErrorOf([&] { KilnImage(Compressed(c.hex), "a.g3z"); }), HasSubstr(c.error));
    }
    EXPECT_THAT(ErrorOf([] { KilnImage(AsBytes("12345678 no zlib"), "a.g3z"); }), HasSubstr("zlib"));
}

}  // namespace
}  // namespace tarvex::ui
