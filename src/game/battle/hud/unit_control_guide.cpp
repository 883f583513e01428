// The tutorial's hints at a head. All heads share one.

#include "game/battle/hud/guide_release_skill.h"
#include "game/battle/hud/panel_unit_control.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/navigation/tutorial_steps.h"

namespace tarvex::battle {
namespace {

using game::IsStepDue;

// Among the role's guide words.
constexpr int kSkillWord = 8, kRescueWord = 9;

// The last hint shown and its step's key, shared so that a head can tell whether another head's
// hint is still open.
struct SkillHint {
    static SkillHint& Instance() { return Singleton<SkillHint>::Get(); }

    // The form is held weakly, so it may be gone, or still in memory but disposed. Both count as
    // closed.
    bool IsOpen() const {
        const auto form = masterSkillGuid.Lock();
        return form && !form->IsDispose();
    }

    Weak<GuideReleaseSkill> masterSkillGuid;
    /// The name of its step.
    std::string guildKey;
};

// With no campaign data loaded no stage matches, so the teaching hints stay off.
bool IsLastStage(const char* stageKey) {
    const auto campaign = data::GameDataManager::Instance().pveData;
    return campaign && game::IsTutorialStage(campaign->LastStageID, stageKey);
}

/// Only the first two stages teach the big skills.
bool IsTeachingStage() {
    return IsLastStage("stage_1") || IsLastStage("stage_2");
}

/// Null when neither is due.
const char* FirstDue(const char* first, const char* second) {
    // The first step wins when both are due: the second gets its turn once the first is no longer
    // due.
    return IsStepDue(first) ? first : IsStepDue(second) ? second : nullptr;
}

}  // namespace

engine::Vec2 UnitControl::hasSkillGuid() {
    const SkillHint& hint = SkillHint::Instance();
    // A zero vector stands for "nothing to point at". IsOpen() has to be asked first, because
    // Target() below is called on the locked form without another check.
    if (!hint.IsOpen() || !IsStepDue(hint.guildKey)) return engine::Vec2(0);
    const ui::Point2D target = hint.masterSkillGuid.Lock()->Target();
    return {target.x, target.y};
}

// A word of 0 gives an empty tip. Any other word is looked up among the role's guide words.
void UnitControl::showGuid(const char* guidType, bool force, int word) {
    if (BattleMgr::Instance().isRunTimeBattle()) return;
    const std::string tip = word == 0 ? "" : GuideReleaseSkill::TipOf(word);
    // Form and key are replaced together, since hasSkillGuid() judges the open form by the key
    // stored beside it.
    SkillHint::Instance() = {GuideReleaseSkill::ShowAt(sprEffect->GetEntity(), guidType, force, tip), guidType};
    if (parentUI_) parentUI_->changeSelectBtn(btnIndex_);
}

void UnitControl::CloseGuide() {
    // Outside the two teaching stages this leaves an open hint alone, including one that a story
    // step has opened.
    if (BattleMgr::Instance().isRunTimeBattle() || !IsTeachingStage()) return;
    GuideReleaseSkill::CloseAndForget(SkillHint::Instance().masterSkillGuid);
}

void UnitControl::triggerFormate() {
    constexpr const char* kStep = "GUIDE_INDEX_SOTRY_FROMATE";
    // Only the head whose entity name ends in "_1" reacts, so that one call per head does not open
    // one hint per head.
    if (!BattleMgr::Instance().isStoryPvEBattle() || !GetEntity().Name().ends_with("_1")) return;
    if (unitDimic_->IsCanFormate() && !SkillHint::Instance().IsOpen() && IsStepDue(kStep)) {
        showGuid(kStep, true, kRescueWord);
    }
}

void UnitControl::triggerMasterSkill(bool canLanuchBigSkill) {
    constexpr const char* kStoryStep = "GUIDE_INDEX_SOTRY_SKILL";
    const BattleMgr& manager = BattleMgr::Instance();
    if (!manager.isTroopsPVEBattle() && !manager.isStoryPvEBattle()) return;
    const auto battle = manager.clientBattle;
    SkillHint& hint = SkillHint::Instance();
    // A lambda rather than a stored bool, because showGuid() changes the shared hint in
    // mid-method. If the story hint opens below, the later mayPoint() sees it and no second hint
    // replaces it.
    const auto mayPoint = [&] { return canLanuchBigSkill && !hint.IsOpen(); };

    if (manager.isStoryPvEBattle() && mayPoint() && !battle->IsAuto() && IsStepDue(kStoryStep)) {
        showGuid(kStoryStep, true, kSkillWord);
    }
    if (!IsTeachingStage()) return;
    // This stands before the mayPoint() check on purpose: an open hint makes mayPoint() false, so
    // after that check it could not be closed here.
    if (!battle->IsCanTriggerGuide()) return GuideReleaseSkill::CloseAndForget(hint.masterSkillGuid);
    if (!mayPoint()) return;
    // The first stage points even while the fight is automatic and forces its hint. The second
    // points only in a manual fight and does not force it.
    if (IsLastStage("stage_1")) {
        if (const char* step = FirstDue("GUIDE_INDEX_SKILL_1", "GUIDE_INDEX_SKILL_2")) showGuid(step, true);
    } else if (!battle->IsAuto()) {
        if (const char* step = FirstDue("GUIDE_INDEX_SKILL_3", "GUIDE_INDEX_SKILL_4")) showGuid(step, false);
    }
}

}  // namespace tarvex::battle
