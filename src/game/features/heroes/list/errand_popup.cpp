/*
 * Rebuilds the popup from which a player left a hero's page, going by the flags and objects that
 * the errand context kept. ReopenPopup guards the whole attempt, OpenPopupOf turns the flags into
 * one popup at most, and the helpers work out what a popup has to count. Some popups are forms
 * built here, and others are made by the scripts.
 */
#include "game/features/heroes/list/errand_popup.h"

#include "core/log/engine_log.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/level_up_tables.h"
#include "game/data/tables/props_tables.h"
#include "game/features/heroes/list/hero_soul_acquire.h"
#include "game/features/heroes/return_context.h"

namespace tarvex::game {
namespace {

using data::GameConfigManager;

/// 0 for a hero that has all stars.
int SoulsForNextStar(const data::HeroData& hero) {
    // The star count is the index of the step that leads to the next star: with five steps, star 2
    // reads steps[2], while star 5 is past the end and gives 0.
    const auto steps = GameConfigManager::Instance().heroConfig->QueryStarUpsByQColor(hero.heroConfig->QColor);
    return hero.heroView->star < steps.size() ? steps[hero.heroView->star]->StarUp : 0;
}

void ShowWaysToEquipment(const Ref<data::EquipsItemData>& equip) {
    constexpr int kLeastComposedQuality = 2;
    if (!equip || !equip->equipsConfig) return;
    const data::EquipConfig& row = *equip->equipsConfig;
    const auto stacks = data::CurrentItems().GetItemByPropValue(row.ID);
    const auto fragment = GameConfigManager::Instance().propsConfig->GetPropsTemplateByPropValue(row.ID);
    // The stages are searched by the piece itself, but from quality 2 up a piece that has a
    // fragment is shown as that fragment, whose ID also serves the popup for a second search.
    const std::string shown = fragment && row.qColorId >= kLeastComposedQuality ? fragment->ItemID : row.ID;
    MakeRef<HeroSoulAcquire>(nullptr, row.ID, shown, stacks.empty() ? 0 : stacks[0]->itemView->num, row.pieceCount)
        ->Show();
}

void OpenPopupOf(const HeroSoulAcquireContext& errand, const Ref<data::HeroData>& hero,
                 const Ref<ui::VxUIFormBase>& parent) {
    const bool forSouls = errand.uiFromHeroSoulAcquire;
    const bool forPiece = errand.uiFromRelationEquip, forBetterPiece = errand.uiFromGenghuanRelationEquip;
    const bool compounding = errand.uiFromOrangeCompound, compoundingBetter = errand.uiFromGenghuanOrangeCompound;

    // Flags can be set together, so the order of the tests counts. With forPiece and compounding
    // alone set, for example, none of the first three tests holds, and the relation flags decide.
    if (forSouls && !forPiece && !forBetterPiece) {
        HeroSoulAcquire::ForSoulsOf(hero, SoulsForNextStar(*hero), parent)->Show();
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

}  // namespace

void ReopenPopup(const HeroSoulAcquireContext& errand, const Ref<data::HeroData>& hero,
                 const Ref<ui::VxUIFormBase>& parent) {
    CatchAndLog("Reopening a hero's popup", [&] { OpenPopupOf(errand, hero, parent); });
}

}  // namespace tarvex::game
