#pragma once

#include <array>

#include "game/toolkit/controls/layout_extensions.h"

namespace tarvex::ui {

/// A bar beside a pane that shows which part of the content is in view, for as long as the pane moves.
class ScrollBar : public UECanvasClip {
public:
    /// Seconds.
    float FADE_DURATION = 0.5f;
    /// The pane has been dragged since it was last touched, or glides.
    bool hasScroll = false;
    bool enableFade = true;

    /// A bar in the common look, right of the pane or below it.
    static Ref<ScrollBar> Create(const Ref<UEScrollPanEx>& scrollpan);
    /// Without `imgBar` the moving part is the child "img_bar", or else the first. Throws when that is no image box.
    void Initialize(const Ref<UEScrollPanEx>& scrollpan, Ref<UEImageBox> imgBar);
    void Show();
    void Hide();

private:
    void OnScrollTouchBegin(const UEScrollPanEx& pane);
    void OnScroll(const UEScrollPanEx& pane);
    void OnScrollStop(const UEScrollPanEx& pane);
    void OnScrollTouchEnd(const UEScrollPanEx& pane);

    Ref<UEImageBox> thumb_;
};

/// Two marks at a pane's ends, each shown while more content lies that way. The pane keeps it alive.
class ScrollEdgeBar : public Object {
public:
    /// Hide the marks whenever the pane is at rest.
    bool autoHide = false;
    bool enableFade = true;
    /// Seconds.
    float FADE_DURATION = 0.5f;

    /// The first mark is at the top or left. Throws when the pane or a mark is missing.
    void Initialize(const Ref<UEScrollPanEx>& scrollpan, const Ref<UICompment>& imgBar1,
                    const Ref<UICompment>& imgBar2);
    /// With the marks' names in the pane's parent.
    void Initialize(const Ref<UEScrollPanEx>& scrollpan, const std::string& imgBar1, const std::string& imgBar2);
    void Hide();

private:
    void UpdateVisible(const UEScrollPanEx& pane);
    void OnScroll(const UEScrollPanEx& pane);
    void OnScrollStop(const UEScrollPanEx& pane);
    void OnScrollTouchEnd(const UEScrollPanEx& pane);

    std::array<Ref<UICompment>, 2> marks_;
};

void DescribeScrollBars();

}  // namespace tarvex::ui
