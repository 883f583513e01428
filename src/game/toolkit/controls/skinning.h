#pragma once

#include <functional>

#include "ui/core/editor/elements.h"

// The small steps by which controls fill their layouts. A part that is empty is passed over.
namespace tarvex::ui {

/// The clip size of icons and their trimmings.
inline constexpr int kIconClip = 8;

/// A new tree, placed as the file says. Throws unless the file has a `UERoot`.
Ref<UERoot> LoadRoot(const std::string& path);

/// (0, 0) without an image.
Size2D SizeOf(const Ref<Image>& image);
/// An empty image leaves the skin as it is.
void PutImage(const Ref<UICompment>& part, const Ref<Image>& image, SkinStyle style = SkinStyle::IMAGE_STYLE_BACK_4,
              int clipSize = kIconClip);
/// The same, and shows the part if it got the image.
void ShowImage(const Ref<UICompment>& part, const Ref<Image>& image, SkinStyle style = SkinStyle::IMAGE_STYLE_BACK_4);
void ShowPart(const Ref<DisplayNode>& part, bool show);
void PutText(const Ref<UILabel>& label, const std::string& text);

void ScaleEvenly(DisplayNode& node, float scale);
/// Lets a highlight swell to `scale` about its centre and back, until the action is removed.
Ref<ActionBase> StartPulse(UICompment& highlight, const Point2D& scale);
/// Multiplies the size, not the scale.
void Stretch(const Ref<UICompment>& part, float wRatio, float hRatio);
void MoveBy(const Ref<DisplayNode>& part, float dx, float dy);
/// Where `part` stands in `whole`, whatever canvases lie between them.
Point2D PlaceIn(const DisplayNode& whole, const DisplayNode& part);
/// Calls `show` with true as a finger comes down on the node, and with false as it lifts or leaves.
void WatchPress(DisplayNode& node, const std::function<void(bool pressed)>& show);

}  // namespace tarvex::ui
