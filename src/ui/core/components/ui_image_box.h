#pragma once

#include <functional>

#include "ui/core/components/ui_compment.h"

namespace tarvex::ui {

/// Shows its skin's image or atlas tile, or plays its skin's sprite a number of times. It takes no touches.
class UIImageBox : public UICompment {
public:
    using PlayAnimationCallBack = std::function<void(const Ref<UIImageBox>&)>;

    /// Called once when the animation ends. It may start the next one.
    PlayAnimationCallBack OnAnimationCallBack;
    /// Called in every update that shows the appointed frame.
    PlayAnimationCallBack OnAppointFrameCallBack;

    UIImageBox();

    /// Shows another tile of the skin's atlas.
    void SetImg(int index);
    /// Seconds per frame.
    void SetAnimDelay(float seconds);
    bool IsPlayAnimation() const { return playing_; }

    /// Ends after `times` updates that show the last frame; never when `times` is negative.
    void PlayAnimate(int anim, int times, PlayAnimationCallBack callBack = {});
    void PlayAnimate(std::string_view animName, int times, PlayAnimationCallBack callBack = {});
    void PlayAnimate(int anim, int times, PlayAnimationCallBack callBack, int appointFrame,
                     PlayAnimationCallBack appointFrameCallBack);
    void StopAnimate(bool needCallBack);

    void Update(float deltaTime) override;
    void Dispose() override;

private:
    static constexpr int kNoFrame = -1;

    void StartCounting(int times, PlayAnimationCallBack callBack);
    void PlayTimesTick(const UILayout& skin);

    bool playing_ = true;
    int appointFrame_ = kNoFrame;
    int passesToPlay_ = -1;
    int passesPlayed_ = 0;
};

}  // namespace tarvex::ui
