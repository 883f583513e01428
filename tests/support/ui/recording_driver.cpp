/*
 * Stands in for the screen, so that tests can compare drawing as text. The driver hands out
 * images, text layers and vertex buffers without pixels and counts or lists what was asked of it.
 * The graphics object keeps stacks of transforms and clips; shapes, image regions, quads and texts
 * all end in Record, which adds the current state and appends one line. Vertex buffers are first
 * split into quads and go through drawRegion.
 */
#include "support/ui/recording_driver.h"

#include <numeric>

#include <fmt/format.h>

#include "core/text/unicode.h"
#include "core/util/numbers.h"
#include "ui/core/graphics/text_layer.h"
#include "ui/core/graphics/vertex_buffer.h"

namespace tarvex::ui {
namespace {

// Counts UTF-16 units, so "abc" at size 20 measures 30x20, and a character outside the basic plane
// counts twice.
Size2D Measure(const std::string& text, float size) {
    return {static_cast<float>(Utf16Length(text)) * size / 2, size};
}

/// To two decimals, which hides the noise of float arithmetic.
std::string Number(float value) {
    // Adding 0.0 turns a negative zero into a plain one: -0.001 gives "0", not "-0".
    return fmt::format("{:g}", std::round(value * 100.0) / 100 + 0.0);
}

std::string Text(const Rectangle2D& r) {
    return fmt::format("{},{} {}x{}", Number(r.x), Number(r.y), Number(r.width), Number(r.height));
}

// Holds a reference to the driver's counter, so it must not render once the driver is gone.
class FakeTextLayer : public TextLayer {
public:
    FakeTextLayer(const std::string& text, int size, FontStyle style, int& renderings)
        : TextLayer(text, size, style), renderings_(renderings) {}

    Ref<Image> GetBuffer() override {
        // Renders only after a change; otherwise the last buffer is returned, which is null for an
        // empty text.
        if (!std::exchange(isDirty, false)) return buffer_;
        Dispose();
        if (Text().empty()) return {};
        ++renderings_;
        // The bounds are set here and not in the constructor, so they follow the text as last
        // rendered.
        mBounds = Measure(Text(), static_cast<float>(FontSize()));
        return buffer_ = MakeRef<FakeImage>(Text(), ToInt(mBounds.width), ToInt(mBounds.height));
    }

    void Dispose() override { buffer_ = {}; }

private:
    int& renderings_;
    Ref<Image> buffer_;
};

// Indices and topology are public because drawVertex reads them back when it is given the buffer
// alone.
class FakeVertexBuffer : public VertexBuffer {
public:
    std::vector<int> indices;
    VertexTopology topology = VertexTopology::QUADS;

    int Count() const override { return tarvex::Count(vertices_); }
    void SetCount(int count) override { vertices_.resize(count); }
    bool Tinted() const override { return tinted_; }
    void SetTinted(bool tinted) override { tinted_ = tinted; }
    VertexPoint GetVertex(int index) const override { return At(vertices_, index); }
    void SetVertex(int index, const VertexPoint& vertex) override { At(vertices_, index) = vertex; }
    void SetIndices(std::span<const int> list, VertexTopology mode) override {
        indices.assign(list.begin(), list.end());
        topology = mode;
    }
    std::unique_ptr<VertexBuffer> Clone() const override { return std::make_unique<FakeVertexBuffer>(*this); }

private:
    std::vector<VertexPoint> vertices_;
    bool tinted_ = false;
};

}  // namespace

Ref<Image> RecordingDriver::createImage(const std::string& resource) {
    // Noted before the lookup, so that paths which load nothing are listed too.
    loadedImages.push_back(resource);
    const auto file = imageFiles.find(resource);
    if (file == imageFiles.end()) return {};
    // The name is what follows the last slash: "ui/hero.png" becomes "hero.png". Without a slash,
    // rfind gives npos, and adding 1 wraps to 0, which keeps the whole path.
    return MakeRef<FakeImage>(resource.substr(resource.rfind('/') + 1), ToInt(file->second.width),
                              ToInt(file->second.height));
}

Ref<Image> RecordingDriver::createRGBImage(std::span<const uint32_t>, int width, int height) {
    return MakeRef<FakeImage>("pixels", width, height);
}

Ref<TextLayer> RecordingDriver::createTextLayer(const std::string& text, float size, FontStyle style) {
    return MakeRef<FakeTextLayer>(text, ToInt(size), style, textRenderings);
}

bool RecordingDriver::testTextLineBreak(const std::string& text, float size, FontStyle, int, float testWidth,
                                        float& realWidth, float& realHeight) {
    ++textMeasurements;
    const Size2D measured = Measure(text, size);
    realWidth = measured.width;
    realHeight = measured.height;
    // A text that fits exactly does not break: "abcd" at size 20 is 40 wide, which fits into 40
    // but not into 39. The measured size is handed back either way.
    return realWidth > testWidth;
}

std::unique_ptr<VertexBuffer> RecordingDriver::createVertexBuffer(int capacity) {
    ++vertexBuffersMade;
    auto buffer = std::make_unique<FakeVertexBuffer>();
    // The buffer starts with that many vertices, so SetVertex can fill them by index at once.
    buffer->SetCount(capacity);
    return buffer;
}

void RecordingDriver::Assert(bool condition, const std::string& message) {
    // Collected instead of thrown, so the code under test runs on and the test can look at the
    // messages afterwards.
    if (!condition) failedAsserts.push_back(message);
}

void RecordingGraphics::PopClip() {
    // The lowest clip stays, because SetClip, GetClip and Record all use the last entry. A surplus
    // pop is ignored, unlike in popTransform.
    if (clips_.size() > 1) clips_.pop_back();
}

void RecordingGraphics::scale(float sx, float sy) {
    // Multiplies with what is already there, and later translations are scaled too: after scale(2,
    // 2), translate(10, 0) moves the origin by 20.
    Point2D& factors = transforms_.back().scale;
    factors = {factors.x * sx, factors.y * sy};
}

void RecordingGraphics::popTransform() {
    if (transforms_.size() == 1) throw InvalidOperationException("No transform is saved");
    transforms_.pop_back();
}

void RecordingGraphics::drawVertex(const VertexBuffer& vertices) {
    // Holds for the buffers that RecordingDriver makes; a VertexBuffer of another class must not
    // be passed here.
    const auto& fake = static_cast<const FakeVertexBuffer&>(vertices);
    drawVertex(fake, fake.indices, fake.topology);
}

void RecordingGraphics::drawVertex(const VertexBuffer& vertices, std::span<const int> indices, VertexTopology mode) {
    if (mode != VertexTopology::QUADS) throw NotSupportedException("Only quads are recorded");
    const auto w = static_cast<float>(CurrentImage()->Width());
    const auto h = static_cast<float>(CurrentImage()->Height());
    for (size_t i = 0; recording && i < indices.size(); i += 4) {
        // Each edge is read from another corner, so that a quad wound wrongly shows.
        const auto corner = [&](int n) { return vertices.GetVertex(At(indices, i + n)); };
        const VertexPoint a = corner(0), b = corner(1), c = corner(2), d = corner(3);
        // Corners are expected as top left, top right, bottom right, bottom left. A quad at 0,0 of
        // 100x50 that runs the other way round, from top left to bottom left, comes out as 0,50
        // 100x-50. U and V are fractions of the image, so they are multiplied by its size to give
        // pixels.
        drawRegion({a.U * w, b.V * h, (c.U - a.U) * w, (d.V - b.V) * h}, {a.X, b.Y, c.X - a.X, d.Y - b.Y},
                   Trans::TRANS_NONE);
    }
}

void RecordingGraphics::drawVertexSequence(const VertexBuffer& vertices, VertexTopology mode) {
    std::vector<int> indices(vertices.Count());
    // Takes the vertices in their stored order, so each four in a row form a quad.
    std::iota(indices.begin(), indices.end(), 0);
    drawVertex(vertices, indices, mode);
}

void RecordingGraphics::drawRegion(const Rectangle2D& source, const Rectangle2D& target, Trans) {
    const std::string& name = CurrentImage()->name;
    if (recording) Record(fmt::format("{}[{}]", name, Text(source)), target);
}

void RecordingGraphics::drawImageEllipse(float x, float y, float w, float h, float startAngle, float endAngle) {
    Record(fmt::format("{}({} to {})", CurrentImage()->name, Number(startAngle), Number(endAngle)), {x, y, w, h});
}

void RecordingGraphics::drawTextQuad(float x, float y, TextLayer& text) {
    if (!recording) return;
    // The shift drops the alpha byte, so a black border goes unmentioned whatever its opacity.
    const bool isBlack = text.BorderColor() >> 8 == 0;
    Record(fmt::format("\"{}\" {:08X}{}", text.Text(), text.ShownColor(),
                       isBlack ? "" : fmt::format(" in {:08X}", text.BorderColor())),
           {x, y, text.Width(), text.Height()});
}

Point2D RecordingGraphics::ToStage(float x, float y) const {
    const Transform& t = transforms_.back();
    // With the origin at 10,20 and a scale of 2, the point 5,5 lands on 20,30. The turn has no
    // part in this.
    return {t.origin.x + x * t.scale.x, t.origin.y + y * t.scale.y};
}

void RecordingGraphics::Shape(std::string_view kind, const Rectangle2D& area) {
    if (recording) Record(fmt::format("{} {:08X}", kind, color_), area);
}

void RecordingGraphics::Record(std::string what, const Rectangle2D& area) {
    const Transform& t = transforms_.back();
    const Point2D corner = ToStage(area.x, area.y);
    // The size is scaled like the corner: 30x10 under a scale of 2 is written as 60x20.
    what += " " + Text({corner.x, corner.y, area.width * t.scale.x, area.height * t.scale.y});
    if (alpha_ != 1) what += " alpha=" + Number(alpha_);
    if (blend_ == Blend::BLEND_MODE_GRAY) what += " gray";
    if (t.turn != 0) what += " turn=" + Number(t.turn);
    // The clip is written just as SetClip received it, without the transform. Before any SetClip
    // the entry is empty and nothing is added.
    if (clips_.back()) what += " clip=" + Text(*clips_.back());
    lines_.push_back(std::move(what));
}

}  // namespace tarvex::ui
