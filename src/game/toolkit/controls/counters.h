#pragma once

#include <string>

#include "core/reflection/array.h"
#include "ui/core/display/display_node.h"

// Counts that are drawn as pictures.
namespace tarvex::ui {

class Image;
class UECanvas;
class UEImageBox;

/// A row or column of stars, lit up to a count. Show it once; for another count make another. A star whose image is
/// missing has no size.
class VxUIStars : public DisplayNode {
public:
    static constexpr int DIRECTION_HORIZONTAL = 1;
    static constexpr int DIRECTION_VERTICAL = 2;

    /// The stars that were made last.
    Array<Ref<UEImageBox>> imgStars;

    /// `scale` applies to a star's size and again to its node. `padding` follows each star, and may be negative.
    VxUIStars(int currStarCount, int maxStarCount, float scale, int padding, int dir);

    /// An empty image means the usual one.
    void SetStarImages(const Ref<Image>& imgLight, const Ref<Image>& imgGray);
    /// Makes every star and joins `parent`, if there is one. Returns the extent along the direction.
    float ShowAll(const Ref<DisplayNode>& parent) { return ShowStars(slots_, parent); }
    void ShowLight(const Ref<DisplayNode>& parent) { ShowStars(lit_, parent); }

    /// Of all the stars; across the direction, that of an unscaled one.
    float Width() const { return size_.width; }
    float Height() const { return size_.height; }

private:
    Size2D CalTotalSize() const;
    float ShowStars(int count, const Ref<DisplayNode>& parent);

    int slots_;
    int lit_;
    float scale_;
    float padding_;
    bool horizontal_;
    Size2D size_;
    Ref<Image> litImage_, greyImage_;
    Ref<UECanvas> container_;
};

/// Draws numbers with one image for each digit.
class VxUIImageNum : public Object {
public:
    /// Shifts every digit but the first.
    float PaddingX = 0;
    float PaddingY = 0;
    /// Added to each digit's width, and to the height that is returned.
    float CuttingX = 0;
    float CuttingY = 0;

    /// Adds the digits to `parent`; digit 7 is the image `imgPrefix` + "7". The width returned is the X of the last
    /// digit. A sign, and a digit without an image, are left out.
    Rectangle2D Show(const Ref<DisplayNode>& parent, int num, const std::string& imgPath,
                     const std::string& imgPrefix) const;
};

/// Draws a hero's or an army's power in the large digits, in place of what the canvas holds.
void DrawPower(const Ref<DisplayNode>& canvas, int power, float digitScale);

void DescribeCounters();

}  // namespace tarvex::ui
