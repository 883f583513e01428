/*
 * Fills the labels of the battle's top strip and runs its speech bubbles. `OnInit` moves the
 * groups to fit the screen and hides the bubbles, which then share one path: `showOvOTalk` puts a
 * line up at full strength, and `showTalk` adds a wait that leads to `FadeAway`. Both find the
 * widgets through the `kBubbles` table, whose order must match `POS_TYPE`. The calls that change a
 * widget test `IsDispose` first, because the form can be gone before its owner.
 */
#include "game/battle/hud/base_battle_ui.h"

#include <fmt/format.h>

#include "core/util/numbers.h"
#include "game/toolkit/controls/skinning.h"
#include "ui/core/actions/timed_actions.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::battle {
namespace {

using ui::RichTextAnchor;

constexpr int kSecondsPerMinute = 60;
constexpr float kTalkSeconds = 2, kTalkFadeSeconds = 0.2f;

struct Bubble {
    const char* canvas;
    const char* text;
    RichTextAnchor anchor;
};

/// By `POS_TYPE`.
constexpr Bubble kBubbles[] = {{"cav_left_talk", "lbl_left_talk", RichTextAnchor::taLEFT},
                               {"cav_right_talk", "lbl_right_talk", RichTextAnchor::taRIGHT},
                               {"cav_center_talk", "lbl_center_talk", RichTextAnchor::taCENTER}};

// `POS_NONE` is 3 and the table has three entries, so it gives null. A negative value turns into a
// huge index and gives null as well.
const Bubble* BubbleAt(POS_TYPE pos) {
    const auto index = static_cast<size_t>(pos);
    return index < std::size(kBubbles) ? &kBubbles[index] : nullptr;
}

void FadeAway(const Ref<ui::ActionNode>& bubble) {
    const auto fade = MakeRef<ui::FadeAction>();
    fade->SetTargetAlpha(0);
    fade->SetDuration(kTalkFadeSeconds);
    // A faded bubble is also hidden, so `showOvOTalk` has to restore both its alpha and its
    // visibility.
    fade->ActionFinishCallBack.Add([](const Ref<ui::ActionNode>& faded) { faded->SetVisible(false); });
    bubble->AddAction(fade);
}

}  // namespace

BaseBattleUI::BaseBattleUI() : Form("zhandou/ui_zhandou_labelshow", kPage | kNotModal) {}

void BaseBattleUI::OnInit() {
    SetEnable(false);
    KeepToTheEdges();
    for (const Bubble& bubble : kBubbles) {
        Get<ui::UITextBoxBase>(bubble.text)->RichTextLayer()->SetAnchor(bubble.anchor);
        SetShown(bubble.canvas, false);
    }
}

void BaseBattleUI::KeepToTheEdges() {
    const auto& stage = ui::UIStage::Instance();
    for (const char* name :
         {"cav_stage", "cav_time", "cav_box", "cav_left_talk", "cav_right_talk", "cav_center_talk"}) {
        const auto group = Get(name);
        const float left = ui::PlaceIn(*root, *group).x;
        const float right = static_cast<float>(ui::UIStage::SCREEN_WIDTH) - left - group->Width();
        // Half the difference of the two gaps is the group's distance from the middle. On a stage
        // 1280 wide, a group 200 wide at x 20 has gaps of 20 and 1060: 520 exceeds 20, so it moves
        // left. At x 500 the gaps are 500 and 580: 40 is less than 500, so it stays central.
        const bool isCentral = std::abs(left - right) / 2 <= std::min(left, right);
        const float side = isCentral ? 0 : left < right ? -1.0f : 1.0f;
        ui::MoveBy(group, side * stage.StageOffsetX(), -stage.StageOffsetY());
    }
}

void BaseBattleUI::ShowStageName(const std::string& name) {
    if (!IsDispose()) SetText("lbl_stage", name);
}

void BaseBattleUI::ShowTime(float secondsLeft) {
    // Clamping at 0 keeps the value apart from the initial -1 of `shownSeconds_`, so the first
    // call always writes the text.
    const int seconds = std::max(0, ToInt(secondsLeft));
    if (IsDispose() || std::exchange(shownSeconds_, seconds) == seconds) return;
    // 65 seconds read 1:05, as the seconds are padded to two digits and the minutes are not.
    SetText("lbl_time", fmt::format("{}:{:02}", seconds / kSecondsPerMinute, seconds % kSecondsPerMinute));
}

void BaseBattleUI::ShowChests(int count) {
    if (!IsDispose()) SetText("lbl_box", fmt::format("X{}", count));
}

void BaseBattleUI::ShowGroups(bool stage, bool time, bool chests) {
    if (IsDispose()) return;
    SetShown("cav_stage", stage);
    SetShown("cav_time", time);
    SetShown("cav_box", chests);
}

void BaseBattleUI::showTalk(const std::string& text, POS_TYPE pos) {
    if (IsDispose()) return;
    // Must come before the wait is added, since it removes all actions from the canvas, a wait
    // included.
    showOvOTalk(text, pos);
    const auto wait = MakeRef<ui::DelayAction>();
    wait->SetDuration(kTalkSeconds);
    wait->ActionFinishCallBack.Add(&FadeAway);
    // Needs no null check: the callers in the header pass just left and right.
    Get(BubbleAt(pos)->canvas)->AddAction(wait);
}

void BaseBattleUI::showOvOTalk(const std::string& text, POS_TYPE Pos) {
    const Bubble* bubble = BubbleAt(Pos);
    if (!bubble || IsDispose()) return;
    SetText(bubble->text, text);
    const auto canvas = Get(bubble->canvas);
    // An earlier line may be on its way out.
    canvas->RemoveAllAction(false);
    // A fade that was cut short leaves the alpha somewhere between 0 and 1, and a finished one
    // leaves it at 0.
    canvas->SetAlpha(1);
    canvas->SetVisible(true);
}

void BaseBattleUI::CloseOvOTalk(POS_TYPE Pos) {
    const Bubble* bubble = BubbleAt(Pos);
    // Hides the canvas but leaves its actions alone; the next line shown there removes them.
    if (bubble && !IsDispose()) SetShown(bubble->canvas, false);
}

}  // namespace tarvex::battle
