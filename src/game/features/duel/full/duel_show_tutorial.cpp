// The tutorial teaches the duel's buttons twice, in four steps each: in the opening story, and in one campaign stage.

#include "game/battle/battle.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/features/duel/full/duel_show.h"
#include "game/features/duel/full/one_vs_one_ui.h"
#include "game/navigation/tutorial_steps.h"

namespace tarvex::game {
namespace {

// The lesson picks both the stage on which a step can be due and the prefix of its key, so equal
// step numbers of the two lessons are tracked apart.
enum class Lesson { Story, Campaign };

constexpr int kStoryStage = -6;
constexpr int kAttackStep = 1, kTrickStep = 3, kBigSkillStep = 4, kLastStep = 4;
// The ids of the tips.
constexpr int kAttackWord = 4, kTrickWord = 5, kBigSkillWord = 7;

// One key serves as the name of the step's progress and of its guide index in the constants, so
// the spelling has to match the data, "STROY_" included: Story step 1 gives
// GUIDE_INDEX_STROY_ONEVSONE_1, Campaign step 3 gives GUIDE_INDEX_ONEVSONE_3.
std::string KeyOf(Lesson lesson, int step) {
    return fmt::format("GUIDE_INDEX_{}ONEVSONE_{}", lesson == Lesson::Story ? "STROY_" : "", step);
}

bool IsDue(Lesson lesson, int step) {
    const auto& campaign = data::GameDataManager::Instance().pveData;
    // Without campaign data no step counts as due, so ShowGuild returns false and CompleteTutorial
    // has nothing to complete.
    if (!campaign) return false;
    const int stage = lesson == Lesson::Story ? kStoryStage : GuideUtil::GetGuideConstantsInt("stage_3");
    return campaign->LastStageID == stage && IsStepDue(KeyOf(lesson, step));
}

std::vector<std::string> DueSteps() {
    std::vector<std::string> keys;
    for (const Lesson lesson : {Lesson::Story, Lesson::Campaign}) {
        for (int step = 1; step <= kLastStep; ++step) {
            if (IsDue(lesson, step)) keys.push_back(KeyOf(lesson, step));
        }
    }
    return keys;
}

}  // namespace

bool DuelShow::ShowGuild(GUIDE_BTN_TYPE button) {
    using enum Lesson;
    if (DueSteps().empty()) return false;
    // The button is remembered even when no hint follows below. GUIDE_BTN_DEF, for one, has no
    // branch here, yet PressGuidedButton presses it when the pause ends.
    guide_Btn = button;
    if (button == GUIDE_BTN_ATT && IsDue(Story, kAttackStep)) {
        EnterTrack();
        // The slide is ended first, so that the hint is attached to a button already at rest.
        cast_.ui->DoPosTweenOver();
        cast_.cameras->ShowRunCamera();
        return ShowHint(KeyOf(Story, kAttackStep), kAttackWord, SoloUtil::attID);
    }
    if (button == GUIDE_BTN_TRICK && IsDue(Campaign, kTrickStep))
        return ShowHint(KeyOf(Campaign, kTrickStep), kTrickWord, SoloUtil::trickID);
    for (const Lesson lesson : {Story, Campaign}) {
        if (button != GUIDE_BTN_BIGSKILL || !IsDue(lesson, kBigSkillStep)) continue;
        duel_->Left().hasGuildBigskill = true;
        return ShowHint(KeyOf(lesson, kBigSkillStep), kBigSkillWord, OneVsOneUI::kBigSkillCode);
    }
    return false;
}

void DuelShow::ShowBigSkillGuide() {
    if (battle::BattleMgr::Instance().isStoryPvEBattle() && IsStepDue(KeyOf(Lesson::Story, kBigSkillStep))) {
        ShowGuild(GUIDE_BTN_BIGSKILL);
    } else if (IsDue(Lesson::Campaign, kTrickStep)) {
        // The campaign's big skill is not started from here: PressGuidedButton asks for it once
        // the trick has been pressed.
        ShowGuild(GUIDE_BTN_TRICK);
    }
}

bool DuelShow::ShowHint(const std::string& guideKey, int word, int buttonCode) {
    const int guideIndex = GuideUtil::GetGuideConstantsInt(guideKey);
    // A guide index of 0 means that there is no hint for the step, which the caller learns from
    // the false result.
    if (guideIndex != 0) battle::ShowDuelHint(cast_.ui->ButtonOf(buttonCode).GetEntity(), guideIndex, word);
    return guideIndex != 0;
}

void DuelShow::OnBattlePauseEvent(bool isPause) {
    if (!duel_->isInSolo() || !HasCast()) return;
    isHinting_ = isPause;
    FollowPause();
    if (!isPause) PressGuidedButton();
}

void DuelShow::PressGuidedButton() {
    OneVsOneUI& hud = *cast_.ui;
    // The field is cleared before the button is handled, because the trick's case calls ShowGuild,
    // which may store the big skill there for the next end of a pause. Clearing it afterwards
    // would lose that.
    switch (std::exchange(guide_Btn, GUIDE_BTN_NONE)) {
        case GUIDE_BTN_ATT:
            hud.PlayBtn(SoloUtil::attID);
            duel_->Left().HeroUnit().ChangeState(COMBAT_STATE::STATE_ATT);
            return cast_.cameras->ShowZoomOut();
        case GUIDE_BTN_DEF: return hud.PlayBtn(SoloUtil::defID);
        case GUIDE_BTN_TRICK:
            hud.PlayBtn(SoloUtil::trickID);
            // PlayBtn only shows a trick, so this flag keeps its effect pending until the big
            // skill's turn, where DoSoloSkill carries it out just before the big skill is pressed.
            playGuideTrick = true;
            ShowGuild(GUIDE_BTN_BIGSKILL);
            return;
        case GUIDE_BTN_BIGSKILL:
            if (std::exchange(playGuideTrick, false)) duel_->DoSoloSkill(SoloUtil::trickID);
            return hud.PlayBtn(OneVsOneUI::kBigSkillCode);
        default: return;
    }
}

void DuelShow::CompleteTutorial() {
    // DueSteps returns a finished list, so completing a step cannot disturb the loop. Steps whose
    // hints never appeared are completed too, if they are due on the last stage.
    for (const std::string& key : DueSteps()) CompleteStep(key);
}

}  // namespace tarvex::game
