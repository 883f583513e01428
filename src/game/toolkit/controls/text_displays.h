#pragma once

#include <deque>

#include "game/toolkit/controls/fading_canvas.h"

namespace tarvex::ui {

/// The bar near the top of the screen along which announcements slide, one after another. It lies on the alert layer,
/// and lets touches through. Frame thread only.
class VxUISclAnnounce final : public FadingCanvas {
public:
    /// Built on first use, and again if the stage has disposed it.
    static Ref<VxUISclAnnounce> getInstance();
    /// Takes it off the stage, if there is one.
    static void DisposeInstance();

    VxUISclAnnounce();

    /// Queues a message, unless it is empty.
    void Show(const Ref<AttributedString>& msg);

private:
    void OnVanished() override { ShowNext(); }
    void ShowNext();

    Ref<UERoot> root_;
    Ref<UETextBoxHtml> text_;
    std::deque<Ref<AttributedString>> waiting_;
    bool showing_ = false;
};

/// Draws one rich text, and takes no touches. Unlike `UIRichTextField` it leaves its bounds to its owner.
class ChatRichTextField : public DisplayNode {
public:
    ChatRichTextField();

    /// Empty once disposed.
    const Ref<ui::RichTextLayer>& RichTextLayer() const { return layer_; }
    void Draw(Graphics& g) override;
    void Dispose() override;

private:
    Ref<ui::RichTextLayer> layer_;
};

/// An entry of a numbered or dotted list, cut into lines of a fixed number of characters.
class VxUIDotTextLine : public DisplayNode {
public:
    // For the next build
    bool UseDot = false;
    int Index = 0;

    VxUIDotTextLine(int width, int charNumPerLine, std::string str);

    /// Builds the marker and the lines, in place of any earlier ones.
    void Init();
    void SetText(std::string text);

private:
    float width_;
    int charsPerLine_;
    std::string text_;
};

/// A hero's tooltip, which lasts until the finger leaves its target.
class VxUIHeroTip : public DisplayNode {
public:
    explicit VxUIHeroTip(const std::string& tip);

    float Height() const { return Bounds()->height; }
    /// Above the target, in its parent.
    void Show(const Ref<UICompment>& target);
};

void DescribeTextDisplays();

}  // namespace tarvex::ui
