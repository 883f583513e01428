// What the hero list does of its own accord: it reopens what the player left on an errand, and serves the tutorial.

#include "core/log/engine_log.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/level_up_tables.h"
#include "game/data/tables/props_tables.h"
#include "game/features/heroes/list/hero_rules.h"
#include "game/features/heroes/list/hero_soul_acquire.h"
#include "game/features/heroes/list/hero_view_ui.h"
#include "game/features/heroes/return_context.h"
#include "game/navigation/tutorial_steps.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::game {
namespace {

using data::CurrentRole;
using data::GameConfigManager;
using data::GameDataManager;
using Errand = HeroSoulAcquireContext;

constexpr const char* kAttendantStep = "GUIDE_INDEX_ATTENDANT";
constexpr const char* kPoint = "hero_prepare_recruit";
constexpr const char* kPointAndInsist = "hero_prepare_recruit_force";
/// The size that the tutorial's scripts take a cell to have.
constexpr int kGuideCellWidth = 460, kGuideCellHeight = 260;

bool IsUnfinished(const Errand& errand) {
    const bool forEquipment = errand.uiFromRelationEquip || errand.uiFromRelationActive ||
                              errand.uiFromRelationListActive || errand.uiFromOrangeCompound ||
                              errand.uiFromGenghuanRelationEquip || errand.uiFromGenghuanOrangeCompound;
    return errand.uiFromHeroSoulAcquire || (forEquipment && errand.equip) ||
           HeroInfoContext::Instance().uiFromTupoDanAcquire || IsBoundForAttendants();
}

/// 0 for a hero that has all stars.
int SoulsForNextStar(const data::HeroData& hero) {
    const auto steps = GameConfigManager::Instance().heroConfig->QueryStarUpsByQColor(hero.heroConfig->QColor);
    return hero.heroView->star < steps.size() ? steps[hero.heroView->star]->StarUp : 0;
}

void ShowWaysToEquipment(const Ref<data::EquipsItemData>& equip) {
    constexpr int kLeastComposedQuality = 2;
    if (!equip || !equip->equipsConfig) return;
    const data::EquipConfig& row = *equip->equipsConfig;
    const auto stacks = data::CurrentItems().GetItemByPropValue(row.ID);
    const auto fragment = GameConfigManager::Instance().propsConfig->GetPropsTemplateByPropValue(row.ID);
    const std::string shown = fragment && row.qColorId >= kLeastComposedQuality ? fragment->ItemID : row.ID;
    MakeRef<HeroSoulAcquire>(nullptr, row.ID, shown, stacks.empty() ? 0 : stacks[0]->itemView->num, row.pieceCount)
        ->Show();
}

void ReopenPopup(const Errand& errand, const Ref<data::HeroData>& hero, const Ref<ui::VxUIFormBase>& list) {
    const bool forSouls = errand.uiFromHeroSoulAcquire;
    const bool forPiece = errand.uiFromRelationEquip, forBetterPiece = errand.uiFromGenghuanRelationEquip;
    const bool compounding = errand.uiFromOrangeCompound, compoundingBetter = errand.uiFromGenghuanOrangeCompound;

    if (forSouls && !forPiece && !forBetterPiece) {
        HeroSoulAcquire::ForSoulsOf(hero, SoulsForNextStar(*hero), list)->Show();
    } else if (!forSouls && ((forPiece && !compounding) || (forBetterPiece && !compoundingBetter))) {
        ShowWaysToEquipment(errand.equip);
    } else if ((compounding && !forPiece) || (compoundingBetter && !forBetterPiece)) {
        ui::Script::Module("script.State.StatePillage.CompoundYellowEquip")
            .CallOnNewWithList("ShowMulty", errand.equipOrange, false);
    } else if (!forSouls && errand.uiFromRelationActive) {
        ShowWaysToEquipment(errand.equip);
    } else if (!forSouls && errand.uiFromRelationListActive) {
        ui::Script::Module("script.common.YuanfenUpgrade")
            .Call("Show", hero->heroView->id, errand.originBuffConfig, errand.activeLevel);
    }
}

bool IsTeachingAttendants() {
    return ui::UETutoialSystem::GetInstance().GuidingIndex == ui::GuidingIndexType::GUIDING_ATTENDANT &&
           IsStepDue(kAttendantStep);
}

/// The hero on whom the tutorial shows equipment and skills.
int TutorialHero() {
    const auto row = data::GuideHeroPosConfig::QueryConfigs();
    return row ? row->HeroID2 : 0;
}

}  // namespace

void HeroViewUI::ResumeErrand() {
    // A copy, since the forms that open note down and clear things of their own.
    const Errand errand = Errand::Instance();
    if (!errand.herodata || !IsUnfinished(errand)) return;
    // The server knows no hero of the atlas, so those have no id.
    const bool isAtlas = CurrentRole().isAtlas || (errand.herodata->heroView && errand.herodata->heroView->id.empty());
    const Hero hero = isAtlas ? errand.herodata : CurrentRole().GetHeroByTemplateId(errand.herodata->heroConfig->ID);
    if (!hero || !hero->heroView) return;

    if (isAtlas) sections_.Select(kAtlas);
    GoToHeroInfo(hero, isAtlas);
    CatchAndLog("Reopening a hero's popup", [&] { ReopenPopup(errand, hero, RefTo(this)); });
}

// ---- The tutorial ----

void HeroViewUI::GuideAtCell(const data::HeroData& hero, int column, int row) {
    constexpr size_t kMostHeroesWithoutAttendants = 8;
    const bool isFree =
        hero.heroView && !IsOfKind(hero, HeroListKind::OnField) && !IsOfKind(hero, HeroListKind::Attendants);

    if (IsRecruitable(hero) && IsStepDue("GUIDE_INDEX_HERO_RECRUIT") &&
        hero.heroConfig->ID == GuideUtil::GetGuideConstantsInt("recruit_heroId")) {
        ui::Script::Global("GuideUtil").Call(kPoint, column * kGuideCellWidth, row * kGuideCellHeight, root, root);
    } else if (isFree && !hero_equip_more_guided && CurrentRole().heroList.size() > kMostHeroesWithoutAttendants &&
               IsTeachingAttendants()) {
        hero_equip_more_guided = true;
        ui::Script::Global("GuideUtil").Call(kPoint, 0, 0, root, root, std::string(kAttendantStep));
    }
}

void HeroViewUI::GuideOnShow() {
    if (IsStepDue("GUIDE_INDEX_EQUIP_FULL") || IsStepDue("GUIDE_INDEX_EQUIP_STRENGTH"))
        return PointAtHero(kPointAndInsist, TutorialHero());
    if (IsStepDue("GUIDE_INDEX_PVE_3")) {
        if (data::CurrentCampaign().LastChapterID == GuideUtil::GetGuideConstantsInt("stage_3"))
            GuideUtil::drawBtnBackGuide(root);
        return;
    }
    if (IsStepDue("GUIDE_INDEX_HERO_SKILL") && !IsStepDue("GUIDE_INDEX_PVE_4"))
        return PointAtHero(kPointAndInsist, TutorialHero());
    if (IsStepDue("GUIDE_INDEX_HERO_EQUIP_MORE") &&
        GuideUtil::HasEquip(CurrentRole().GetHeroByTemplateId(TutorialHero())))
        return;
    if (!IsStepDue("GUIDE_INDEX_PRICTICE_OPEN")) return;

    const int leastLevel = GuideUtil::GetGuideConstantsInt("practice_open_level");
    for (const HeroDataNode& entry : heroList_) {
        const auto& view = entry.data->heroView;
        if (view && view->state == protocol::HeroState::InTheFormation && view->level >= leastLevel)
            return PointAtHero(kPoint, entry.data->heroConfig->ID);
    }
}

void HeroViewUI::PointAtHero(const std::string& function, int templateID) const {
    int position = 0;
    for (const size_t place : heroIndexDisplay_) {
        if (IsListShown() && heroList_[place].data->heroConfig->ID == templateID) position = static_cast<int>(place);
    }
    ui::Script::Global("GuideUtil")
        .Call(function, position % kHeroColumns * kGuideCellWidth, position / kHeroColumns * kGuideCellHeight, root,
              root);
}

void HeroViewUI::EndAttendantGuide() {
    if (IsTeachingAttendants()) ui::UETutoialSystem::GetInstance().GuidingIndex = ui::GuidingIndexType::DEFAULT;
}

}  // namespace tarvex::game
