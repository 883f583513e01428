/*
 * Reduces the convenience drawing calls to two operations that a driver supplies: the rectangle
 * form of drawRegion and drawTextQuad. Overloads that take an image make it current and then call
 * their counterpart without one, so that image stays current after the draw. Anchors are resolved
 * into top-left positions here, before the driver is called.
 */
#include "ui/core/graphics/graphics.h"

#include "core/util/error.h"
#include "ui/core/graphics/image.h"
#include "ui/core/graphics/text_layer.h"

namespace tarvex::ui {

void Graphics::beginImage(const Ref<Image>& image) {
    // An empty reference is accepted here; the exception comes when CurrentImage is next called.
    image_ = image;
}

const Ref<Image>& Graphics::CurrentImage() const {
    if (!image_) throw InvalidOperationException("There is no current image to draw");
    return image_;
}

Rectangle2D Graphics::WholeImage() const {
    const Image& image = *CurrentImage();
    return {static_cast<float>(image.Width()), static_cast<float>(image.Height())};
}

void Graphics::drawRegion(float sx, float sy, float sw, float sh, float dx, float dy, float dw, float dh) {
    drawRegion({sx, sy, sw, sh}, {dx, dy, dw, dh}, Trans::TRANS_NONE);
}

void Graphics::drawRegion(float sx, float sy, float w, float h, Trans trans, float dx, float dy) {
    // Source and target share w and h, so this form never resizes the region.
    drawRegion({sx, sy, w, h}, {dx, dy, w, h}, trans);
}

void Graphics::drawImage(float x, float y, Anchor anchor) {
    const Rectangle2D whole = WholeImage();
    const Point2D origin = AnchorPoint(anchor, whole.width, whole.height);
    // Subtracting moves the named point onto (x, y): a 20 by 10 image anchored right and bottom at
    // (100, 50) starts at (80, 40).
    drawImageTrans(x - origin.x, y - origin.y, Trans::TRANS_NONE);
}

void Graphics::drawImageZoom(float x, float y, float w, float h) {
    drawRegion(WholeImage(), {x, y, w, h}, Trans::TRANS_NONE);
}

void Graphics::drawImageTrans(float x, float y, Trans trans) {
    const Rectangle2D whole = WholeImage();
    drawRegion(whole, {x, y, whole.width, whole.height}, trans);
}

void Graphics::drawRegion(const Ref<Image>& image, float sx, float sy, float sw, float sh, float dx, float dy, float dw,
                          float dh) {
    beginImage(image);
    drawRegion(sx, sy, sw, sh, dx, dy, dw, dh);
}

void Graphics::drawRegion(const Ref<Image>& image, float sx, float sy, float w, float h, Trans trans, float dx,
                          float dy) {
    beginImage(image);
    drawRegion(sx, sy, w, h, trans, dx, dy);
}

void Graphics::drawImage(const Ref<Image>& image, float x, float y, Anchor anchor) {
    beginImage(image);
    drawImage(x, y, anchor);
}

void Graphics::drawImageZoom(const Ref<Image>& image, float x, float y, float w, float h) {
    beginImage(image);
    drawImageZoom(x, y, w, h);
}

void Graphics::drawImageTrans(const Ref<Image>& image, float x, float y, Trans trans) {
    beginImage(image);
    drawImageTrans(x, y, trans);
}

void Graphics::drawTextLayer(TextLayer& text, float x, float y, Anchor anchor) {
    // GetBuffer has to run before the size is read, because it renders a dirty layer and that
    // updates Width and Height.
    if (!text.GetBuffer()) return;
    const Point2D origin = AnchorPoint(anchor, text.Width(), text.Height());
    drawTextQuad(x - origin.x, y - origin.y, text);
}

void Graphics::drawTextLayer(TextLayer& text, float x, float y, float w, float h, ImageAnchor anchor) {
    if (!text.GetBuffer()) return;
    // The anchor is applied to the space left over, not to the box: text 40 wide, centred in a box
    // of 100, starts 30 in. Text wider than the box gives a negative offset and sticks out on both
    // sides.
    const Point2D offset = AnchorPoint(anchor, w - text.Width(), h - text.Height());
    drawTextQuad(x + offset.x, y + offset.y, text);
}

}  // namespace tarvex::ui
