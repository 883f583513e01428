/*
 * Plays the skin's sprite and ends it after a wanted number of updates on the last frame.
 * `PlayAnimate` starts the skin and resets the count, `Update` checks the frame before the base
 * class updates, and `StopAnimate` does the ending, whether for the count, a caller or `Dispose`.
 * Without a skin, `PlayAnimate` returns at once and its callback is never called.
 */
#include "ui/core/components/ui_image_box.h"

#include <utility>

namespace tarvex::ui {

UIImageBox::UIImageBox() {
    IgnoreTouches();
    Layout()->StopAnimate();
}

void UIImageBox::SetImg(int index) {
    Layout()->SetAtlasTile(index);
}

void UIImageBox::SetAnimDelay(float seconds) {
    Layout()->animDelay = seconds;
}

void UIImageBox::PlayAnimate(int anim, int times, PlayAnimationCallBack callBack) {
    if (!Layout()) return;
    Layout()->PlayAnimate(anim);
    StartCounting(times, std::move(callBack));
}

void UIImageBox::PlayAnimate(std::string_view animName, int times, PlayAnimationCallBack callBack) {
    if (!Layout()) return;
    Layout()->PlayAnimate(animName);
    StartCounting(times, std::move(callBack));
}

void UIImageBox::PlayAnimate(int anim, int times, PlayAnimationCallBack callBack, int appointFrame,
                             PlayAnimationCallBack appointFrameCallBack) {
    // Checked here too, because the inner call would return without starting and the appointed
    // frame would still be stored.
    if (!Layout()) return;
    PlayAnimate(anim, times, std::move(callBack));
    appointFrame_ = appointFrame;
    OnAppointFrameCallBack = std::move(appointFrameCallBack);
}

void UIImageBox::StartCounting(int times, PlayAnimationCallBack callBack) {
    playing_ = true;
    passesToPlay_ = times;
    passesPlayed_ = 0;
    OnAnimationCallBack = std::move(callBack);
}

void UIImageBox::StopAnimate(bool needCallBack) {
    if (const Ref<UILayout> skin = Layout()) skin->StopAnimate();
    playing_ = false;
    appointFrame_ = kNoFrame;
    OnAppointFrameCallBack = {};
    // Last, and taken out first: the callback may start the next animation.
    const PlayAnimationCallBack callBack = std::exchange(OnAnimationCallBack, {});
    if (needCallBack && callBack) callBack(RefTo(this));
}

void UIImageBox::PlayTimesTick(const UILayout& skin) {
    if (skin.GetCurrentFrame() == appointFrame_ && OnAppointFrameCallBack) {
        // A copy, because the callback may replace itself.
        const PlayAnimationCallBack callBack = OnAppointFrameCallBack;
        callBack(RefTo(this));
    }
    // With 2 passes, the second update on the last frame ends the animation; 0 ends at the first
    // one, just as 1 does. A negative number skips the counting altogether.
    if (passesToPlay_ >= 0 && skin.IsEndFrame() && ++passesPlayed_ >= passesToPlay_) StopAnimate(true);
}

void UIImageBox::Update(float deltaTime) {
    // The local reference keeps the skin alive if a callback replaces it during the tick.
    if (const Ref<UILayout> skin = Layout(); skin && playing_) PlayTimesTick(*skin);
    UICompment::Update(deltaTime);
}

void UIImageBox::Dispose() {
    // Clearing the callbacks can release the last reference to this box, since they may have
    // captured it, and the base class still has to run.
    const Ref<DisplayNode> keepAlive = Self();
    StopAnimate(false);
    UICompment::Dispose();
}

}  // namespace tarvex::ui
