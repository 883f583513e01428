#include "game/battle/hud/base_battle_ui.h"

#include <fmt/format.h>

#include "core/util/numbers.h"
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

const Bubble* BubbleAt(POS_TYPE pos) {
    const auto index = static_cast<size_t>(pos);
    return index < std::size(kBubbles) ? &kBubbles[index] : nullptr;
}

void FadeAway(const Ref<ui::ActionNode>& bubble) {
    const auto fade = MakeRef<ui::FadeAction>();
    fade->SetTargetAlpha(0);
    fade->SetDuration(kTalkFadeSeconds);
    fade->ActionFinishCallBack.Add([](const Ref<ui::ActionNode>& faded) { faded->SetVisible(false); });
    bubble->AddAction(fade);
}

}  // namespace

BaseBattleUI::BaseBattleUI() : Form("zhandou/ui_zhandou_labelshow", kPage | kNotModal) {}

void BaseBattleUI::OnInit() {
    SetEnable(false);
    KeepToTheEdges();
    for (const Bubble& bubble : kBubbles) {
        Get<ui::UITextBox>(bubble.text)->RichTextLayer()->SetAnchor(bubble.anchor);
        SetShown(bubble.canvas, false);
    }
}

void BaseBattleUI::KeepToTheEdges() {
    const auto& stage = ui::UIStage::Instance();
    const struct {
        const char* name;
        float side;
    } groups[] = {{"cav_stage", 0}, {"cav_time", 0},       {"cav_center_talk", 0},
                  {"cav_box", -1},  {"cav_left_talk", -1}, {"cav_right_talk", 1}};
    for (const auto& [name, side] : groups) {
        const auto group = Get(name);
        group->SetLocation(group->X() + side * stage.StageOffsetX(), group->Y() - stage.StageOffsetY());
    }
}

void BaseBattleUI::ShowStageName(const std::string& name) {
    if (!IsDispose()) SetText("lbl_stage", name);
}

void BaseBattleUI::ShowTime(float secondsLeft) {
    const int seconds = std::max(0, ToInt(secondsLeft));
    if (IsDispose() || std::exchange(shownSeconds_, seconds) == seconds) return;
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
    showOvOTalk(text, pos);
    const auto wait = MakeRef<ui::DelayAction>();
    wait->SetDuration(kTalkSeconds);
    wait->ActionFinishCallBack.Add(&FadeAway);
    Get(BubbleAt(pos)->canvas)->AddAction(wait);
}

void BaseBattleUI::showOvOTalk(const std::string& text, POS_TYPE Pos) {
    const Bubble* bubble = BubbleAt(Pos);
    if (!bubble || IsDispose()) return;
    SetText(bubble->text, text);
    const auto canvas = Get(bubble->canvas);
    // An earlier line may be on its way out.
    canvas->RemoveAllAction(false);
    canvas->SetAlpha(1);
    canvas->SetVisible(true);
}

void BaseBattleUI::CloseOvOTalk(POS_TYPE Pos) {
    const Bubble* bubble = BubbleAt(Pos);
    if (bubble && !IsDispose()) SetShown(bubble->canvas, false);
}

}  // namespace tarvex::battle
