// What the hero list does of its own accord: it reopens what the player left on an errand, and serves the tutorial.

#include "game/data/campaign/pve_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/heroes/list/hero_rules.h"
#include "game/features/heroes/list/hero_view_ui.h"
#include "game/features/heroes/return_context.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/navigation/tutorial_steps.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::game {
namespace {

using data::CurrentRole;

constexpr const char* kAttendantStep = "GUIDE_INDEX_ATTENDANT";
constexpr const char* kPoint = "hero_prepare_recruit";
constexpr const char* kPointAndInsist = "hero_prepare_recruit_force";
/// The size that the tutorial's scripts take a cell to have.
constexpr int kGuideCellWidth = 460, kGuideCellHeight = 260;

// Both have to agree: the tutorial system is on this lesson, and its step is still due.
bool IsTeachingAttendants() {
    return ui::UETutoialSystem::GetInstance().GuidingIndex == ui::GuidingIndexType::GUIDING_ATTENDANT &&
           IsStepDue(kAttendantStep);
}

/// The hero on whom the tutorial shows equipment and skills.
int TutorialHero() {
    // Without a row the result is 0, and a hero that PointAtHero does not find makes it point at
    // the first cell.
    const auto row = data::GuideHeroPosConfig::QueryConfigs();
    return row ? row->HeroID2 : 0;
}

}  // namespace

// A page left on this screen comes before the errand for soul stones. Without a hero from either,
// the list simply stays as it is.
void HeroViewUI::ResumeErrand() {
    const auto left = ScreenViewMgr::Instance().currentState() == kScreen ? TakeLeftPage() : std::nullopt;
    const Hero noted = left ? left->hero : TabOfErrand() ? HeroSoulAcquireContext::Instance().herodata : nullptr;
    if (!noted) return;
    // The server knows no hero of the atlas, so those have no id.
    const bool isAtlas =
        left ? left->isAtlas : CurrentRole().isAtlas || (noted->heroView && noted->heroView->id.empty());
    // An owned hero is fetched again from the role, since the noted object may be out of date. If
    // the role has no such hero, no form is opened.
    const Hero hero = isAtlas ? noted : CurrentRole().GetHeroByTemplateId(noted->heroConfig->ID);
    if (!hero || !hero->heroView) return;

    // The section is switched first, so that the list beneath matches the form that opens over it.
    if (isAtlas) sections_.Select(kAtlas);
    // Without a left page no tab is passed, and GoToHeroInfo then takes the one of the errand.
    GoToHeroInfo(hero, isAtlas, left ? std::optional(left->tab) : std::nullopt);
}

// ---- The tutorial ----

void HeroViewUI::GuideAtCell(const data::HeroData& hero, int column, int row) {
    // The comparison is strict, so the hint about attendants needs at least nine heroes.
    constexpr size_t kMostHeroesWithoutAttendants = 8;
    // Free means owned, not on the field and not serving as an attendant.
    const bool isFree =
        hero.heroView && !IsOfKind(hero, HeroListKind::OnField) && !IsOfKind(hero, HeroListKind::Attendants);

    if (IsRecruitable(hero) && IsStepDue("GUIDE_INDEX_HERO_RECRUIT") &&
        hero.heroConfig->ID == GuideUtil::GetGuideConstantsInt("recruit_heroId")) {
        // The hint's place is in the scripts' units and not the grid's: column 1 of row 2 gives
        // 460 and 520.
        ShowHint(kPoint, column * kGuideCellWidth, row * kGuideCellHeight, root, root);
    } else if (isFree && !hero_equip_more_guided && CurrentRole().heroList.size() > kMostHeroesWithoutAttendants &&
               IsTeachingAttendants()) {
        // Set before the hint, because this runs for each cell that comes into view, and the hint
        // is meant for the first free hero alone.
        hero_equip_more_guided = true;
        ShowHint(kPoint, 0, 0, root, root, std::string(kAttendantStep));
    }
}

// The order of the checks is the order of precedence, and at most one hint is given. A step that
// is due can also end the search without a hint, as GUIDE_INDEX_PVE_3 does in any chapter but its
// own.
void HeroViewUI::GuideOnShow() {
    if (IsStepDue("GUIDE_INDEX_EQUIP_FULL") || IsStepDue("GUIDE_INDEX_EQUIP_STRENGTH"))
        return PointAtHero(kPointAndInsist, TutorialHero());
    if (IsStepDue("GUIDE_INDEX_PVE_3")) {
        if (data::CurrentCampaign().LastChapterID == GuideUtil::GetGuideConstantsInt("stage_3"))
            GuideUtil::drawBtnBackGuide(root);
        return;
    }
    // Skills have to wait until GUIDE_INDEX_PVE_4 is no longer due.
    if (IsStepDue("GUIDE_INDEX_HERO_SKILL") && !IsStepDue("GUIDE_INDEX_PVE_4"))
        return PointAtHero(kPointAndInsist, TutorialHero());
    // This stops only if the hero already has the equipment. Otherwise the check for practice
    // below still gets its turn.
    if (IsStepDue("GUIDE_INDEX_HERO_EQUIP_MORE") &&
        GuideUtil::HasEquip(CurrentRole().GetHeroByTemplateId(TutorialHero())))
        return;
    if (!IsStepDue("GUIDE_INDEX_PRICTICE_OPEN")) return;

    const int leastLevel = GuideUtil::GetGuideConstantsInt("practice_open_level");
    // Takes the first hero in list order who is in the formation and has reached the level. If
    // there is none, no hint appears.
    for (const HeroDataNode& entry : heroList_) {
        const auto& view = entry.data->heroView;
        if (view && view->state == protocol::HeroState::InTheFormation && view->level >= leastLevel)
            return PointAtHero(kPoint, entry.data->heroConfig->ID);
    }
}

void HeroViewUI::PointAtHero(const std::string& function, int templateID) const {
    // Stays 0, which is the first cell, if the list is not shown or the tab does not hold the
    // hero.
    int position = 0;
    for (const size_t place : heroIndexDisplay_) {
        if (IsListShown() && heroList_[place].data->heroConfig->ID == templateID) position = static_cast<int>(place);
    }
    ShowHint(function, position % kHeroColumns * kGuideCellWidth, position / kHeroColumns * kGuideCellHeight, root,
             root);
}

// The index is reset only during the attendants' lesson, so that closing the list does not cut off
// another one.
void HeroViewUI::EndAttendantGuide() {
    if (IsTeachingAttendants()) ui::UETutoialSystem::GetInstance().GuidingIndex = ui::GuidingIndexType::DEFAULT;
}

}  // namespace tarvex::game
