/*
 * Picks the tutorial pointer for the hero detail form at three moments: when it opens, when a
 * slot's equipment list opens and when a piece has been put on. The choices are chains in which
 * the first match wins, so the order of the tests is the priority, with equipment ahead of growth.
 * Slot numbers differ from places on the screen, so pointing and searching go through the reading
 * order. Two flags in the role's extended data hold growth pointers back after a battle.
 */
#include "game/features/heroes/detail/hero_guides.h"

#include "core/text/strings.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/items/equip_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/equip_tables.h"
#include "game/features/heroes/detail/growth_gates.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/return_context.h"
#include "game/navigation/tutorial_steps.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::game {

using data::GameDataManager;
using protocol::EquipType;

namespace {

constexpr const char *kSeeHero = "GUIDE_INDEX_SEE_HERO", *kFillSlots = "GUIDE_INDEX_EQUIP_FULL",
                     *kStrengthen = "GUIDE_INDEX_EQUIP_STRENGTH", *kEquipMore = "GUIDE_INDEX_HERO_EQUIP_MORE";
// Keys in the role's extended data. IsSet reads them, and ForgetBattleResultHints turns them off.
constexpr const char *kCameToStrengthen = "battle_result_strength", *kCameToGrow = "battle_result_hero_up";
/// The least quality of a relation's piece that the tutorial points at.
constexpr int kTaughtQuality = 2;

bool IsSet(const char* flag) {
    // The value is compared as text without regard to case, so "True" counts as well as "true".
    return ToLower(data::CurrentRole().ExtendData()->Get(flag).ToString()) == "true";
}

void PointAtSlot(const HeroInfoUI& form, int slot) {
    const int place = static_cast<int>(std::ranges::find(kSlotsInReadingOrder, slot) - kSlotsInReadingOrder.begin());
    // The hint takes a column and a row. If a row held 3 slots, place 4 would be column 1 of row
    // 1, both counted from 0.
    ShowHint("pve_guide_prepare_change_equip_pos", place % kSlotsPerRow, place / kSlotsPerRow, form.root, form.root);
}

void drawPrepareChangeEquipPos(const HeroInfoUI& form) {
    // This goes by slot number, not by reading order, and stops at the first worn piece. A hero
    // who wears nothing gets no pointer.
    for (int slot = 0; slot < kSlotCount; ++slot) {
        if (form.hero->equips[slot]) return PointAtSlot(form, slot);
    }
}

/// Looks from that place of the reading order on. False when there is no such slot.
bool PointAtFillableSlot(const HeroInfoUI& form, int firstPlace) {
    for (int place = firstPlace; place < kSlotCount; ++place) {
        const int slot = kSlotsInReadingOrder[place];
        if (!GuideUtil::HasEquip(form.hero, getETByPos(*form.hero, slot))) continue;
        PointAtSlot(form, slot);
        return true;
    }
    return false;
}

/// A player who is past that stage has missed the step for good.
void CompleteIfPast(const char* stageConstant, const char* step) {
    const auto stage = data::CurrentCampaign().GetCurrStage(data::Constants::PvEDifficultyType::SIMPLE);
    // The stage must lie beyond the constant: with 102, stage 102 leaves the step open and 103
    // ends it. Without a current stage nothing happens.
    if (stage && GuideUtil::GetGuideConstantsInt(stageConstant) < stage->ID) CompleteStepIfDue(step);
}

/// Whether one of these steps has had its turn.
bool ShowEquipmentGuide(HeroInfoUI& form) {
    // A branch that is taken counts as a turn even if it draws nothing, and that alone keeps the
    // growth pointers away.
    if (IsStepDue(kSeeHero)) {
        GuideHeroEquip(form);
    } else if (IsStepDue(kStrengthen)) {
        drawPrepareChangeEquipPos(form);
    } else if (IsStepDue(kFillSlots)) {
        // HasEquip is asked without a hero here, but GuideHeroEquip asks for this one, so it may
        // find no slot and leave the step due.
        GuideUtil::HasEquip(nullptr) ? GuideHeroEquip(form) : CompleteIfPast("stage_2", kFillSlots);
    } else if (IsStepDue("GUIDE_INDEX_PVE_3") && !GuideUtil::HasEquip(form.hero)) {
        GuideUtil::drawBtnCloseGuide(form.root, false);
    } else if (IsStepDue("GUIDE_INDEX_HERO_SKILL") && !IsStepDue("GUIDE_INDEX_PVE_4")) {
        // This opens the skill tab instead of drawing a pointer, and waits until GUIDE_INDEX_PVE_4
        // is no longer due.
        form.ShowTab(HeroInfoUI::TAB_SKILL);
    } else if (IsStepDue(kEquipMore)) {
        if (!GuideUtil::HasEquip(form.hero)) CompleteIfPast("stage_4", kEquipMore);
    } else {
        return false;
    }
    return true;
}

void ShowGrowthGuide(const HeroInfoUI& form) {
    constexpr const char *kLevel = "GUIDE_INDEX_HERO_EXP_UP", *kAdvance = "GUIDE_INDEX_HERO_QUALITY_UP",
                         *kStar = "GUIDE_INDEX_HERO_STAR";
    // This flag stops all growth pointers. The other one, tested further down, still lets the
    // level pointer through.
    if (IsSet(kCameToStrengthen)) return;
    const data::HeroData& hero = *form.hero;
    const bool onAttributes = HeroInfoContext::Instance().mCurrTab == HeroInfoUI::TAB_HEROVALUE;
    const bool hasPills = !data::CurrentItems().GetItemByPropery("exp_general").empty();
    if (onAttributes && hasPills && ShowStepIfDue(kLevel, "heor_exp_up", form.root)) return;

    if (IsSet(kCameToGrow)) return;
    // The step is asked for last, after the tab and the cost, so the pointer never leads to an
    // advance that CanAdvance refuses.
    if (onAttributes && CanAdvance(hero) &&
        ShowStepIfDue(kAdvance, "pve_guide_hero_click_quality_up", form.root, kAdvance))
        return;
    if (onAttributes && CanStarUp(hero) && ShowStepIfDue(kStar, "pve_guide_hero_click_star_up", form.root, kStar))
        return;
    // Unlike those above, this pointer does not depend on the tab: it needs the level and a place
    // in the formation.
    if (hero.heroView->level >= GuideUtil::GetGuideConstantsInt("practice_open_level") &&
        hero.heroView->state == protocol::HeroState::InTheFormation) {
        ShowStepIfDue("GUIDE_INDEX_PRICTICE_OPEN", "hero_practise", form.root);
    }
}

bool HoldsRelationPiece(data::HeroData& hero, EquipType type) {
    return std::ranges::any_of(hero.GetRelationEquip(), [&](const std::string& id) {
        const auto pieces = data::CurrentEquips().GetItemByTemplateId(id);
        if (pieces.empty()) return false;
        // One piece per template is enough, since only its config row is read. The test for an
        // empty list must come before front().
        const data::EquipConfig& row = *pieces.front()->equipsConfig;
        return row.qColorId >= kTaughtQuality &&
               row.EquipID == data::EquipData::EquipType2EquipID(static_cast<int>(type));
    });
}

}  // namespace

void ShowOpeningGuide(HeroInfoUI& form) {
    if (!ShowEquipmentGuide(form)) ShowGrowthGuide(form);
}

void ForgetBattleResultHints(data::RoleData& role) {
    // Without extended data there are no flags to turn off.
    if (!role.extendData) return;
    for (const char* flag : {kCameToStrengthen, kCameToGrow}) role.extendData->Set(flag, false);
}

void GuideHeroEquip(const HeroInfoUI& form) {
    PointAtFillableSlot(form, 0);
}

void GuideInEquipList(const HeroInfoUI& form, EquipType type) {
    const bool teachingRelations =
        ui::UETutoialSystem::GetInstance().GuidingIndex == ui::GuidingIndexType::GUIDING_YUANFEN;
    // If the relation step is not due, ShowStepIfDue is false and the ordinary pointer below gets
    // its chance.
    if (teachingRelations && HoldsRelationPiece(*form.hero, type) &&
        ShowStepIfDue("GUIDE_INDEX_YUANFEN_EQUIP", "equip_heroinfo_choose_equip", form.root)) {
        return;
    }
    ShowStepIfDue(IsStepDue(kSeeHero) ? kSeeHero : kFillSlots, "pve_guide_equip_equip_force", form.root);
}

void GuideAfterWearing(const HeroInfoUI& form, EquipType type) {
    // While the step of seeing the hero is due, the strengthening pointer waits.
    if (!IsStepDue(kSeeHero) && IsStepDue(kStrengthen)) return drawPrepareChangeEquipPos(form);
    showNextEquipMore(form, type);
}

void showNextEquipMore(const HeroInfoUI& form, EquipType type) {
    if (!IsStepDue(kFillSlots)) return;
    const auto filled =
        std::ranges::find(kSlotsInReadingOrder, type, [&](int slot) { return getETByPos(*form.hero, slot); });
    // The search starts one place after the filled one and does not wrap round: after place 2 it
    // begins at 3, and after the last place it finds nothing.
    if (PointAtFillableSlot(form, static_cast<int>(filled - kSlotsInReadingOrder.begin()) + 1)) return;

    // The pointer to the close button has to come before the step is completed, as it shows only
    // while the step is due.
    ShowStepIfDue(kFillSlots, "btn_close", form.root, false);
    CompleteStepIfDue(kFillSlots);
}

}  // namespace tarvex::game
