/*
 * Fits the tutorial and the stories together on the map, so that a pointer does not cover a story
 * being told. initGuide chooses what the tutorial shows and, if a story is pending, leaves it with
 * AfterStory in the story manager's single slot. PlayStory tells the untold wins first through
 * GoOnTelling, which goes from win to win, and ends in NextStageStory with the current stage's
 * beginning. If that tells nothing, it runs the waiting action itself. Some steps lead out of the
 * map by GoBack.
 */
#include <algorithm>
#include <array>

#include "core/log/engine_log.h"
#include "core/util/numbers.h"
#include "game/battle/battle.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/login_scope.h"
#include "game/features/campaign/map/chapter_awards.h"
#include "game/features/campaign/map/chapter_panel.h"
#include "game/features/campaign/map/pve_ui.h"
#include "game/navigation/tutorial_steps.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::game {
namespace {

using battle::StoryManager;
using namespace campaign;

constexpr const char* kNormalStep = "GUIDE_INDEX_PVE_SIMPLE";
constexpr const char* kDifficultStep = "GUIDE_INDEX_PVE_DIFFICULT";
/// At these the player need not follow the pointer.
constexpr std::array kFreeStages = {"stage_12", "stage_5", "stage_6", "stage_7", "stage_8", "stage_9"};
/// Taken off a stage's size before the pointer is centred on it.
constexpr ui::Size2D kPointerInset{40, 70};
constexpr float kRingShift = -10;

const char* StepOf(Difficulty difficulty) {
    // Every value but NORMAL gives the difficult step, so callers must keep SIMPLE out, as
    // CompleteDifficultyStep does.
    return difficulty == Difficulty::NORMAL ? kNormalStep : kDifficultStep;
}

bool IsPointerDue(const Stage& stage) {
    return IsFightStepDue(stage) || (IsStepDue("GUIDE_INDEX_PVE_7") && IsTutorialStage(stage, "stage_12"));
}

// The tutorial goes on in the city with these two.
bool IsSkillLessonNext() {
    return IsStepDue("GUIDE_INDEX_HERO_SKILL") && !IsStepDue("GUIDE_INDEX_PVE_4");
}

bool IsStrengtheningLessonNext(const Stage& stage) {
    return !IsStepDue("GUIDE_INDEX_PVE_2") && IsStepDue("GUIDE_INDEX_EQUIP_STRENGTH") &&
           IsTutorialStage(stage, "stage_3");
}

/// Of a stage, by the player.
struct Occupation {
    bool isNew = false;
};

}  // namespace

// ---- The tutorial ----

void PvEUI::CompleteOpeningStep() const {
    if (!IsStepDue("GUIDE_INDEX_ACTIVE") && IsTutorialStage(CurrentStage(), "stage_5")) {
        CompleteStepIfDue("GUIDE_INDEX_PVE_13");
    }
}

void PvEUI::CompleteDifficultyStep(Difficulty difficulty) {
    // No tip is passed, so a closed difficulty is skipped without a toast.
    if (difficulty != Difficulty::SIMPLE && IsDifficultyOpen(difficulty)) CompleteStepIfDue(StepOf(difficulty));
}

bool PvEUI::CheckShowGuild() {
    // The old ring goes in any case, so two rings cannot stand on the map at once.
    markers_->RemoveChild("ring", true);
    data::PvEData& progress = data::CurrentCampaign();
    // While the tutorial is on screen the request is kept, and a later call can still show the
    // ring.
    if (!progress.IsShowGuild || ui::UETutoialSystem::GetInstance().IsOnScreen()) return false;
    // The request is used up before the stage is looked up, so a missing stage or a failed load is
    // not tried again.
    progress.IsShowGuild = false;
    const Stage stage = Tables().GetStage(progress.LastStageID);
    if (!stage) return false;

    Ref<ui::UICompment> ring;
    CatchAndLog("The chapter map", [&] { ring = Load("yindao/ui_yindao_texiao").Root(); });
    if (!ring) return false;
    const ui::Point2D place = stage->LocationParsed.value_or(ui::Point2D());
    ring->SetName("ring");
    // The ring becomes a child of markers_, so the stage's place is used without adding the
    // position of markers_, unlike in drawPveGuide.
    ring->SetLocation(place.x + kRingShift, place.y);
    markers_->AddChild(ring);
    return true;
}

void PvEUI::initGuide() {
    // A player who was sent to a stage sees its ring and no tutorial beside it.
    if (isNowGuild_) return;
    guideFlag_ = false;
    if (const Stage stage = CurrentStage(); IsPointerDue(stage)) {
        PointAtStage(stage);
    } else if (IsSkillLessonNext()) {
        return GoBack();
    } else if (!awardsForm_ && (IsStepDue(kNormalStep) || IsStepDue(kDifficultStep))) {
        const Difficulty next = IsStepDue(kNormalStep) ? Difficulty::NORMAL : Difficulty::DIFFICULT;
        if (IsStoryPending()) {
            // guideFlag_ stays false here, so Show opens the chapters, where the story is told,
            // and the choice appears afterwards.
            AfterStory([this, next] { drawDifficultyOpen(next); });
        } else {
            // A true result tells Show to leave the choice of difficulty open.
            guideFlag_ = drawDifficultyOpen(next);
        }
    }
    // If the normal step is due but could not be shown, the choice that drawDifficultyOpen may
    // have opened is closed again.
    if (IsStepDue(kNormalStep) && !guideFlag_ && IsChoosingDifficulty()) ShowSelectionLayer(false);
}

void PvEUI::PointAtStage(const Stage& stage) {
    const bool isFree =
        std::ranges::any_of(kFreeStages, [&](const char* name) { return IsTutorialStage(stage, name); });
    // At stage_3, once the step for equipping is no longer due, the pointer is drawn at once even
    // if a story is pending.
    const bool cannotWait = !isFree && IsTutorialStage(stage, "stage_3") && !IsStepDue("GUIDE_INDEX_EQUIP_FULL");
    if (cannotWait || !IsStoryPending()) return drawPveGuide(stage, isFree);
    // The stage is captured by value, since the caller's own variable is gone by the time the
    // story ends.
    AfterStory([this, stage, isFree] { drawPveGuide(stage, isFree); });
}

void PvEUI::drawPveGuide(const Stage& stage, bool isFree) {
    // The pointer aims at a stage on the chapter layer, so that layer has to be the one showing.
    if (IsChoosingDifficulty()) ShowSelectionLayer(false);
    const ui::Point2D place = stage->LocationParsed.value_or(ui::Point2D());
    const ui::Size2D size = stage->SizeParsed.value_or(ui::Size2D());
    const ui::Size2D target = stage->IsBigStage() ? VxUIPvEStageNode::kBigTapSize : size;
    // With markers_ at 50, the stage at 300 and a width of 120, x is 50 + 300 + (120 - 40) / 2 =
    // 390. The stage's own size is used here even for a big stage, whose tap size only sets the
    // pointer's extent.
    const float x = markers_->X() + place.x + (size.width - kPointerInset.width) / 2;
    const float y = markers_->Y() + place.y + (size.height - kPointerInset.height) / 2;
    const char* function = isFree ? "pve_guide_guanka_pos_free" : "pve_guide_guanka_pos";
    ShowHint(function, x, y, target.width, target.height, root, root);
}

bool PvEUI::drawDifficultyOpen(Difficulty difficulty) {
    if (!IsDifficultyOpen(difficulty) || !IsStepDue(StepOf(difficulty))) return false;
    const bool isNormal = difficulty == Difficulty::NORMAL;
    // For the difficult step, a choice that is already open keeps the card it shows. The normal
    // step always turns to its own card.
    if (isNormal || !IsChoosingDifficulty()) {
        ShowSelectionLayer(true);
        ShowCardOf(static_cast<int>(difficulty));
    }
    return ShowStepIfDue(StepOf(difficulty), isNormal ? "pve_simple_open" : "pve_difficult_open", root);
}

// ---- The stories ----

bool PvEUI::IsStoryPending() const {
    data::PvEData& progress = data::CurrentCampaign();
    if (const auto* win = progress.UntoldWin()) {
        // A win without closing words does not settle the question, and the current stage's
        // opening words are looked at next.
        if (!Tables().GetStage(win->stageID)->Words2.empty()) return true;
    } else if (StoryManager::Instance().currentStory && !progress.IsChapterFirstOpen(ShownChapter())) {
        // In this case PlayStory disposes of the story at hand instead of telling one, so nothing
        // should wait for it. The two methods must keep agreeing on this.
        return false;
    }
    const Stage current = CurrentStage();
    return current && !current->Words.empty() && progress.IsShowStageBeginStory(current->ID);
}

void PvEUI::AfterStory(Action action) {
    // There is one slot, so a later call replaces an action that is still waiting. The slot is
    // emptied before the action runs, which keeps it from running twice.
    StoryManager::Instance().OnStoryStop = WhileOpen([action = std::move(action)] {
        if (std::exchange(StoryManager::Instance().OnStoryStop, nullptr)) action();
    });
}

void PvEUI::PlayStory() {
    data::PvEData& progress = data::CurrentCampaign();
    if (progress.UntoldWin()) return GoOnTelling();

    progress.IsStageOver = false;
    const Chapter chapter = ShownChapter();
    if (progress.IsChapterFirstOpen(chapter)) {
        // Noting the chapter as opened lets its first visit go on to a story, while a later visit
        // with a story at hand ends in the branch below.
        progress.SetChapterFirstOpenFlag(chapter->SceneID);
    } else if (StoryManager::Instance().currentStory) {
        return StoryManager::Instance().Dispose();
    }
    NextStageStory();
}

void PvEUI::GoOnTelling() {
    StoryManager& stories = StoryManager::Instance();
    data::PvEData::Win* untold = data::CurrentCampaign().UntoldWin();
    // This is where the chain of wins ends, once the last one has been marked as told.
    if (!untold) return NextStageStory();
    // The player has turned a page while a story is being told.
    if (stories.IsTalking()) return;

    // The win is copied because the pointer into the player's data need not hold until the story
    // has finished. A win that finished a chapter is marked as told in ShowChapterOver, the others
    // right here.
    const auto goOn = [this, win = *untold] {
        if (win.finishedChapter != 0) return ShowChapterOver(win);
        if (data::CurrentCampaign().SetWinTold(win)) GoOnTelling();
    };
    // Told again, a story that leads to another screen would do so at each visit.
    const auto story = std::exchange(untold->hasBegun, true) ? nullptr : stories.LoadStory(untold->stageID);
    if (!story) return goOn();
    story->finishCallback = WhileOpen(goOn);
    // A story without an ending would never say that it has finished.
    if (!story->OnStageEnd()) story->OnStoryFinish();
}

bool& PvEUI::IsOccupationNew() {
    return data::PerLogin<Occupation>().isNew;
}

Routine PvEUI::AnnounceOccupationAfterStory() {
    while (StoryManager::Instance().IsTalking()) co_await NextStep();
    // The flag is read after the wait, so news that was announced in the meantime is seen as such.
    AnnounceOccupation(IsOccupationNew());
}

void PvEUI::ShowChapterOver(const data::PvEData::Win& win) {
    // First what has been won, which would lie over the closing words.
    if (AnnounceOccupation(IsOccupationNew(), WhileOpen([this, win] { ShowChapterOver(win); }))) return;
    // A win that cannot be marked stops here, without opening the awards.
    if (!data::CurrentCampaign().SetWinTold(win)) return;
    OpenAwards(Tables().GetPvEChapter(win.finishedChapter))->ShowWhenChapterOver(WhileOpen([this, win] {
        // A player who was sent to a place stays there.
        if (isNowGuild_ || ShownChapter()->SceneID != win.finishedChapter) return GoOnTelling();
        // The remembered place is switched off first, or ShowTab could turn back to the chapter
        // just finished.
        data::CurrentCampaign().IsShowLast = false;
        ShowTab();
    }));
}

void PvEUI::NextStageStory() {
    const Stage stage = CurrentStage();
    // These lessons go on outside the map, so it is left before the next story begins.
    if (IsStrengtheningLessonNext(stage) || IsSkillLessonNext()) return GoBack();
    const auto story = stage ? StoryManager::Instance().LoadStory(stage->ID) : nullptr;
    if (story && story->OnStageStart()) return;
    // Nothing is told, so what waits for it goes on.
    if (const Action waiting = StoryManager::Instance().OnStoryStop) waiting();
}

}  // namespace tarvex::game
