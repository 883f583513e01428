/*
 * Chooses the tutorial hint that suits the screen before a battle, and completes the skill steps
 * as the player fills slots. The constructor reads the last stage and the number of open skills
 * once, so the screen builds a new guide for each event and does not keep one. The slot and swap
 * conditions are shared by the opening, the picker and the choice, which lets a lesson run on from
 * one to the next. Hints are script functions, called by name with the root component.
 */
#include "game/features/formation/prepare/prepare_guide.h"

#include "core/util/numbers.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/formation_tables.h"
#include "game/features/formation/army.h"
#include "game/navigation/tutorial_steps.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::game {
namespace {

using data::Formation;

constexpr const char* kChooseSkill = "GUIDE_INDEX_CHOOSE_SKILL";
constexpr const char* kThirdSlot = "GUIDE_INDEX_CHOOSE_SKILL_1";
constexpr const char* kFourthSlot = "GUIDE_INDEX_CHOOSE_SKILL_2";
constexpr const char* kSwap = "GUIDE_INDEX_OPEN_MORE_SKILL";
constexpr const char* kChooseTeam = "GUIDE_INDEX_CHOOSE_TEAM";
constexpr const char* kStrengthen = "GUIDE_INDEX_EQUIP_STRENGTH";
constexpr const char* kTeamHint = "pve_guide_choose_team";
constexpr const char* kTeamTip = "pve_guide_choose_team_tip";

constexpr int kSlots = 4;
/// The last stage of a player who comes from a raid.
constexpr int kRaid = -1;
/// Where the hints point at the picker's entries.
constexpr int kFirstEntryX = 219, kEntryPitch = 135, kEntryY = 160;

/// If a lesson in deploying is due and there is a hero for it, tells the overlay which.
bool BeginDeployingLesson() {
    // The lesson for the field goes before the one for the support when both are due.
    const bool onField = IsStepDue("GUIDE_INDEX_HERO_UP");
    if (!onField && !IsStepDue("GUIDE_INDEX_HERO_UP_SUPPORT")) return false;
    if (data::CurrentRole().getFreeHeroList().empty()) return false;
    // This changes the overlay's state, so the function is more than a question; call it only when
    // its hint is going to be shown.
    ui::UETutoialSystem::GetInstance().GuidingIndex =
        onField ? ui::GuidingIndexType::GUIDING_HERO_UP_TEAM : ui::GuidingIndexType::GUIDING_HERO_UP_SUPPORT;
    return true;
}

}  // namespace

PrepareGuide::PrepareGuide(Ref<ui::UICompment> root, Ref<Formation> army)
    : root_(std::move(root)), army_(std::move(army)) {
    // Without campaign data the stage stays 0, which turns off the lessons on the third and fourth
    // slot and on swapping when the screen or the picker opens.
    if (const auto& campaign = data::GameDataManager::Instance().pveData) lastStage_ = campaign->LastStageID;
    if (const auto skills = data::FormationConfigManager::Instance().GetOpenMasterSkills())
        openSkills_ = Count(*skills);
}

void PrepareGuide::Show(const char* function) const {
    if (function) ShowHint(function, root_, root_);
}

bool PrepareGuide::IsThirdSlotDue() const {
    // Positions count from 0, so the third slot, at position 2, needs at least 3 open skills.
    return IsStepDue(kThirdSlot) && openSkills_ > Formation::MASTER_SKILL_POS_3;
}

bool PrepareGuide::IsFourthSlotDue() const {
    return IsStepDue(kFourthSlot) && openSkills_ > Formation::MASTER_SKILL_POS_4;
}

bool PrepareGuide::IsSwapDue() const {
    return IsStepDue(kSwap) && openSkills_ > kSlots && army_ && army_->MasterSkillConfigs.Count() == kSlots;
}

bool PrepareGuide::IsFightDue() const {
    // The first fight step stands alone; the third and fourth wait until their side steps are no
    // longer due. The fifth counts only at "stage_10", and the last one only for a player who
    // comes from a raid.
    return IsStepDue("GUIDE_INDEX_PVE_1") || (IsStepDue("GUIDE_INDEX_PVE_4") && !IsStepDue(kChooseTeam)) ||
           (IsStepDue("GUIDE_INDEX_PVE_3") && !IsStepDue("GUIDE_INDEX_SEE_HERO") && !IsStepDue(kStrengthen)) ||
           (IsTutorialStage(lastStage_, "stage_10") && IsStepDue("GUIDE_INDEX_PVE_5") &&
            !IsStepDue("GUIDE_INDEX_FORMATION")) ||
           (lastStage_ == kRaid && IsStepDue("GUIDE_INDEX_PILLAGE"));
}

const char* PrepareGuide::OpeningHint() const {
    // The first match wins, so the order of these lines is the order of priority. A due fight
    // hides every other hint.
    if (IsFightDue()) return "pve_guide_choose_fight";
    if (IsStepDue("GUIDE_INDEX_PVE_2")) return kTeamTip;
    if (IsStepDue(kChooseSkill)) return "pve_guide_choose_skill";
    if (IsStepDue(kChooseTeam) && IsTutorialStage(lastStage_, "stage_4")) return kTeamTip;
    // `BeginDeployingLesson` writes to the overlay, so it stands last: it is not reached while
    // strengthening or one of the hints above is due.
    if (IsStepDue(kStrengthen) || BeginDeployingLesson()) return kTeamHint;
    // The first team comes before all that follows.
    if (IsStepDue(kChooseTeam)) return nullptr;
    if (IsTutorialStage(lastStage_, "stage_10") && IsStepDue("GUIDE_INDEX_PVE_5")) return kTeamHint;
    // Stops players without a stage (0) and those from a raid (-1) before the slot lessons.
    if (lastStage_ <= 0) return nullptr;
    if (IsThirdSlotDue()) return "open_new_skill_1";
    if (IsFourthSlotDue()) return "open_new_skill_2";
    return IsSwapDue() ? "open_new_skill_update" : nullptr;
}

void PrepareGuide::OnOpened() const {
    Show(OpeningHint());
}

void PrepareGuide::OnSkillsShown() const {
    // The screen calls this after each refresh of the slots, so the lesson on swapping can begin
    // as soon as the fourth slot is filled, and not just on opening.
    if (IsSwapDue()) Show("open_new_skill_update");
}

void PrepareGuide::OnPickerOpened(int blankPos) const {
    // The first skill lesson is tried before the stage is looked at, so it can also appear at
    // stage 0.
    if (ShowStepIfDue(kChooseSkill, "pve_guide_choose_skill_skill", root_) || lastStage_ <= 0) return;
    const auto pointAtEntry = [&](const auto&... more) {
        // Entry 0 is pointed at with x = 219, and entry 2 with 219 + 2 * 135 = 489.
        const int x = kFirstEntryX + blankPos * kEntryPitch;
        ShowHint("open_new_skill_choseone", x, kEntryY, root_, root_, more...);
    };
    if (IsThirdSlotDue() || IsFourthSlotDue()) return pointAtEntry();
    // The swap hint hands its step to the script as a further argument, which the slot hints do
    // not.
    if (IsSwapDue()) pointAtEntry(kSwap);
}

void PrepareGuide::OnSkillChosen(int slot) const {
    // The swap step is completed by a choice for the first slot, not for whichever slot the player
    // swaps.
    if (slot == Formation::MASTER_SKILL_POS_1 && openSkills_ > kSlots) CompleteStepIfDue(kSwap);
    // The hint to close the picker follows only if this choice completed the step, so later
    // choices for the slot do not repeat it.
    if (slot == Formation::MASTER_SKILL_POS_2 && CompleteStepIfDue(kChooseSkill)) Show("pve_guide_choose_skill_close");
    if (slot == Formation::MASTER_SKILL_POS_3 && IsThirdSlotDue()) {
        CompleteStepIfDue(kThirdSlot);
        // With four open skills and both steps due, filling the third slot leads straight on to
        // the fourth.
        if (IsFourthSlotDue()) Show("open_new_skill_2");
    }
    if (slot == Formation::MASTER_SKILL_POS_4 && IsFourthSlotDue()) CompleteStepIfDue(kFourthSlot);
}

}  // namespace tarvex::game
