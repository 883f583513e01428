#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/toolkit/controls/fading_canvas.h"

namespace tarvex::ui {

/// A framed line of text that lets touches through, and removes itself after its last message. Use it through `Tip`.
class VxUICacheToast final : public FadingCanvas {
public:
    /// Throws when its layout is missing or incomplete.
    VxUICacheToast();

    /// Shows the message after the one that is showing. Only the newest message waits.
    void Show(const std::string& msg, float delay, float x, float y);

    void UpdateAction(float deltaTime) override;

private:
    void OnVanished() override { ShowNext(); }
    void ShowNext();
    void Resize(const std::string& msg);
    void Place();

    Ref<UICompment> root_;
    Ref<UELabel> label_;
    Ref<UECanvas> frame_;
    std::optional<std::string> pending_;
    bool showing_ = false;
    float delay_ = 0;
    Point2D expected_;
};

/// A text that its owner places, and which then rises, fades and disposes itself.
class VxUIFlyText final : public FadingCanvas {
public:
    static constexpr int kFontSize = 22;

    static void Describe();

    /// It rises by `moveDis` in `delay` seconds.
    VxUIFlyText(std::string msg, float moveDis, float delay);

    /// 0 keeps the label's own.
    void SetTextColor(uint32_t rgba);
    /// `stopCallback` runs at the top of the rise. An empty text shows nothing.
    void Show(const Ref<DisplayNode>& parent, std::function<void()> stopCallback = {}, int fontSize = kFontSize);

private:
    void OnVanished() override { End(); }

    std::string message_;
    float rise_;
    float seconds_;
    uint32_t color_ = 0;
    Ref<UELabel> label_;
};

/// Has the scripts let each text rise, from `point` or from where they choose. They call `owner:FinishTipShow()` as
/// each ends.
void ShowFlyTxt(const std::vector<std::string>& texts, std::optional<Point2D> point, const Ref<DisplayNode>& owner);

}  // namespace tarvex::ui
