/*
 * Types a story over a dark canvas while a voice speaks it, and reports the end at most once
 * through OnStop. Show puts the dialogue on the stage before it asks for the voice; typing begins
 * when the voice starts, or at once when none will play. The end of the voice, or of the typing
 * without one, leads through HideSmooth to Stop, while a tap goes there directly. isOver_ marks
 * that the end has begun, so a voice that starts late is paused and a second fade is refused.
 */
#include "game/battle/hud/story_tip_ui.h"

#include "app/assets/loader_utils.h"
#include "app/scheduler.h"
#include "app/sound/music_mgr.h"
#include "core/log/debuger.h"
#include "core/text/unicode.h"
#include "game/data/constants.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/form_base.h"
#include "game/toolkit/helpers/extra_actions.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::battle {
namespace {

using data::Constants;

constexpr int kFontSize = 26;
constexpr float kTextWidth = 720, kTextHeight = 200;
constexpr uint32_t kOutlineColor = 0x5F3A31FF;

constexpr float kTypingSeconds = 10;
constexpr float kLingerSeconds = 1, kFadeSeconds = 3;

/// From the end of the text to the arrow, and from that to the text's right edge.
constexpr float kArrowGap = 20, kArrowMargin = 10;
constexpr float kBobDistance = 20, kBobSeconds = 0.5f;

}  // namespace

// The story is held as UTF-32 so that typing advances by code points and never cuts a UTF-8
// sequence. The log reads voice_, since the parameter has been moved from.
StoryTipUI::StoryTipUI(std::string story, std::string voice, DelegateStop stopHandler)
    : story_(ToUtf32(story)), voice_(std::move(voice)), OnStop(std::move(stopHandler)) {
    Debuger::Log("StoryTipUI:" + story + ";voice:" + voice_);
}

void StoryTipUI::Show() {
    // Whatever is touched, the dialogue itself is hit.
    SetEnableChildren(false);
    SetTouchStopHere(true);
    OnTouchClick.Add([this](const Ref<DisplayNode>&) { EndByTap(); });
    AddChild(ui::VxUIFormBase::AddOpacityCanvas());
    InitTextContainer();
    ui::UIStage::Instance().UILayerAddChild(Self());
    ShowText();
    ShowBtnNext();
}

void StoryTipUI::Dispose() {
    // A voice that starts after this finds isOver_ set and is paused. Clearing OnStop means that
    // disposal from outside doesn't call the handler.
    isOver_ = true;
    OnStop = nullptr;
    if (engine::SoundSource* voice = voiceObj_.Get()) app::MusicMgr::Instance().PauseMusic(voice);
    UICompment::Dispose();
}

void StoryTipUI::InitTextContainer() {
    txtArea_ = MakeRef<ui::UETextBox>();
    txtArea_->SetEditName("tbx_story");
    txtArea_->SetExceptSize({kTextWidth, kTextHeight});
    txtArea_->SetFontSize(kFontSize);
    txtArea_->SetTextColor(Constants::COLOR_GOLD_YELLOW);
    txtArea_->SetBorderColor(kOutlineColor);
    txtArea_->SetBorderTimes(0);

    txtContainer_ = MakeRef<ui::UECanvas>();
    txtContainer_->setSize(kTextWidth, kTextHeight);
    txtContainer_->SetLocation((static_cast<float>(ui::UIStage::SCREEN_WIDTH) - kTextWidth) / 2,
                               (static_cast<float>(ui::UIStage::SCREEN_HEIGHT) - kTextHeight) / 2);
    txtContainer_->AddChild(txtArea_);
    AddChild(txtContainer_);
}

// Measures by putting the whole story into the box for a moment, then restores what was typed, so
// the arrow's place doesn't depend on how far the typing has come.
float StoryTipUI::HeightOfWholeStory() const {
    const std::string typed = txtArea_->Text();
    txtArea_->SetText(ToUtf8(story_));
    txtArea_->Refresh();
    const float height = txtArea_->RichTextLayer()->ContentHeight();
    txtArea_->SetText(typed);
    return height;
}

void StoryTipUI::ShowBtnNext() {
    const auto image = app::LoaderUtils::LoadImage(Constants::PATH_COMMON, "ui_common_xiajiantou");
    const ui::Size2D size = ui::SizeOf(image);
    const auto arrow = MakeRef<ui::UEImageBox>();
    ui::PutImage(arrow, image);
    arrow->setSize(size.width, size.height);
    // An arrow 40 wide under a story 100 high lands at x = 720 - 40 - 10 = 670 and y = 100 + 20 =
    // 120.
    arrow->SetLocation(kTextWidth - size.width - kArrowMargin, HeightOfWholeStory() + kArrowGap);
    txtContainer_->AddChild(arrow);

    const auto bob = MakeRef<ui::MoveRoundAction>();
    bob->TargetX = arrow->X();
    bob->TargetY = arrow->Y() + kBobDistance;
    bob->SetDuration(kBobSeconds);
    arrow->AddAction(bob);
}

// ---- Typing

void StoryTipUI::ShowText() {
    const auto onVoiceStart = [weak = WeakTo(this)](float, engine::SoundSource* source) {
        const auto self = weak.Lock();
        if (!self || self->isOver_) return app::MusicMgr::Instance().PauseMusic(source);
        self->voiceObj_ = source;
        self->BeginTyping();
    };
    const auto onVoiceEnd = [weak = WeakTo(this)] {
        if (const auto self = weak.Lock()) self->HideSmooth();
    };
    clickableAfterText_ = !app::MusicMgr::Instance().PlayMusic("mv", voice_, onVoiceStart, onVoiceEnd);
    if (clickableAfterText_) BeginTyping();
}

void StoryTipUI::BeginTyping() {
    // There is nothing to type, and the interval below would divide by zero.
    if (story_.empty()) return;
    const auto step = [weak = WeakTo(this)] {
        const auto self = weak.Lock();
        return !self || self->IsDispose() || self->UpdateText();
    };
    // The typing takes about ten seconds whatever the length: 50 characters give a step of 0.2 s.
    app::Scheduler::Instance().schedule(step, kTypingSeconds / static_cast<float>(story_.size()), 0);
}

bool StoryTipUI::UpdateText() {
    txtArea_->SetText(ToUtf8(std::u32string_view(story_).substr(0, ++typed_)));
    if (typed_ < story_.size()) return false;
    if (clickableAfterText_) HideSmooth();
    return true;
}

// ---- Ending

void StoryTipUI::HideSmooth() {
    if (std::exchange(isOver_, true)) return;
    // The text box is its own, and drops its actions when it is disposed.
    const auto fade = MakeRef<ui::FadeAction>();
    fade->SetTargetAlpha(0);
    fade->SetDuration(kFadeSeconds);
    fade->ActionFinishCallBack.Add([this](const Ref<ActionNode>&) { Stop(); });
    const auto linger = MakeRef<ui::DelayAction>();
    linger->SetDuration(kLingerSeconds);
    // The fade joins the text after the linger, so Stop comes about 1 + 3 = 4 seconds after
    // HideSmooth.
    linger->ActionFinishCallBack.Add([fade](const Ref<ActionNode>& text) { text->AddAction(fade); });
    txtArea_->AddAction(linger);
}

void StoryTipUI::EndByTap() {
    isOver_ = true;
    app::MusicMgr::Instance().PauseMusic(voiceObj_.Get());
    Stop();
}

void StoryTipUI::Stop() {
    // The handler moves to a local first: a second Stop finds none, and a handler that disposes
    // the dialogue, which clears OnStop, doesn't destroy itself while it runs.
    if (const DelegateStop onStop = std::exchange(OnStop, nullptr)) onStop(RefTo(this));
}

}  // namespace tarvex::battle
