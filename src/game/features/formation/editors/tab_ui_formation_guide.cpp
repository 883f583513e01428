// The tutorial's part in the flat board.

#include <span>

#include "game/data/player/role_data.h"
#include "game/data/tables/formation_tables.h"
#include "game/features/formation/army.h"
#include "game/features/formation/editors/tab_ui_formation.h"
#include "game/features/formation/window/zhenfa_ui.h"
#include "game/navigation/tutorial_steps.h"
#include "game/toolkit/icons/list_entries.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::game {
namespace {

using data::Formation;
using Guiding = ui::GuidingIndexType;
using enum data::Constants::HeroPositionType;

/// A position, and where the hint points for it.
struct Spot {
    data::Constants::HeroPositionType pos;
    int x, y;
};

// The order is the order of teaching: with B_UP taken, the hint moves on to B_CENTER at 466, 308.
constexpr Spot kFieldSpots[] = {{B_UP, 466, 180}, {B_CENTER, 466, 308}, {B_DOWN, 466, 437},
                                {C_UP, 614, 180}, {C_CENTER, 614, 308}, {C_DOWN, 614, 437}};
constexpr Spot kReserveSpots[] = {{H_UP, 55, 444}, {H_CENTER, 175, 444}, {H_DOWN, 294, 444}};

/// The player is led to the first of its spots that is empty.
struct Lesson {
    const char *step, *hint;
    Guiding guiding;
    std::span<const Spot> spots;
};

constexpr Lesson kFillField{"GUIDE_INDEX_HERO_UP", "buzhen_hero_up", Guiding::GUIDING_HERO_UP_TEAM, kFieldSpots};
constexpr Lesson kFillReserve{"GUIDE_INDEX_HERO_UP_SUPPORT", "buzhen_support_up", Guiding::GUIDING_HERO_UP_SUPPORT,
                              kReserveSpots};

/// Null while none is being taught.
const Lesson* RunningLesson() {
    // Both must agree: the guiding index names this lesson, and its step is still due. An index
    // left from a finished step therefore starts nothing.
    for (const Lesson* lesson : {&kFillField, &kFillReserve}) {
        if (ui::UETutoialSystem::GetInstance().GuidingIndex == lesson->guiding && IsStepDue(lesson->step))
            return lesson;
    }
    return nullptr;
}

// Does nothing unless the step is due, so the redraws of a full army can call it again and again.
void Finish(const Lesson& lesson) {
    if (!IsStepDue(lesson.step)) return;
    // Before the scripts hear of it, and note their next step there.
    ui::UETutoialSystem::GetInstance().GuidingIndex = Guiding::DEFAULT;
    CompleteStep(lesson.step);
}

}  // namespace

void TabUIFormation::ShowDueHint() {
    if (IsStepDue("GUIDE_INDEX_EQUIP_STRENGTH")) {
        const int pos = data::GuideHeroPosConfig::QueryConfigs()->Pos2;
        // The head inside would take the tap itself. With the children off and the container on,
        // the container receives it and can serve as the hint's target.
        ContainerOf(pos)->SetEnableChildren(false);
        ContainerOf(pos)->SetEnable(true);
        OnTap(ContainerOf(pos), [this, pos] {
            // Looked up at the tap, as the head may have been replaced or removed since the hint
            // appeared.
            if (heads_.contains(pos)) ShowHeroBriefUI(pos, heads_.at(pos)->Hero());
        });
        ShowHint("pve_guide_see_hero", ContainerOf(pos)->EditName(), window_.root, root);
        return;
    }
    const Lesson* lesson = RunningLesson();
    // Without a free hero there is nobody to place, so no position is pointed out.
    if (!lesson || data::CurrentRole().getFreeHeroList().empty()) return;
    const auto isEmpty = [this](const Spot& spot) { return !heads_.contains(static_cast<int>(spot.pos)); };
    const auto spot = std::ranges::find_if(lesson->spots, isEmpty);
    // If all the lesson's spots are taken, no hint appears.
    if (spot != lesson->spots.end()) ShowHint(lesson->hint, spot->x, spot->y, window_.root, root, lesson->step);
}

// Takes the counts that UpdateHeroHeads has just shown. The two lessons are judged apart, so full
// reserves can end theirs while the field still has room.
void TabUIFormation::FinishFullSteps(int field, int reserves) const {
    if (field >= Formation::kFieldHeroes) Finish(kFillField);
    if (reserves >= kReserves) Finish(kFillReserve);
}

// Runs after each pick from the hero list. The step of choosing a team goes first and leads on to
// the back button; otherwise a single pick ends the running lesson, even if positions are still
// empty.
void TabUIFormation::FinishPickingStep() const {
    if (CompleteStepIfDue("GUIDE_INDEX_CHOOSE_TEAM")) return GuideUtil::drawBtnBackGuide(window_.root);
    if (const Lesson* lesson = RunningLesson()) Finish(*lesson);
}

}  // namespace tarvex::game
