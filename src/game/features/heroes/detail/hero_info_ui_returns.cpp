// How the hero detail form waits for a player who goes to another screen to fetch something.

#include "core/log/engine_log.h"
#include "game/data/items/equip_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/props_tables.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/detail/tab_ui_hero_value.h"
#include "game/features/heroes/heroes.h"
#include "game/navigation/navigation_events.h"

namespace tarvex::game {
namespace {

Ref<ui::VxUIFormBase> OpenWaysToEquipment(const Ref<data::EquipsItemData>& equip) {
    constexpr int kLeastComposedQuality = 2;
    if (!equip || !equip->equipsConfig) return {};
    const data::EquipConfig& row = *equip->equipsConfig;
    const auto stacks = data::CurrentItems().GetItemByPropValue(row.ID);
    const auto fragment = data::GameConfigManager::Instance().propsConfig->GetPropsTemplateByPropValue(row.ID);
    // From quality 2 on, the popup shows the fragment if the props table has one for this piece.
    // At quality 1, or without a fragment, it shows the piece itself.
    const std::string shown = fragment && row.qColorId >= kLeastComposedQuality ? fragment->ItemID : row.ID;
    // Only the first stack is counted, and no stack at all counts as 0 of the `pieceCount` needed.
    return OpenWaysToGet(row.ID, shown, stacks.empty() ? 0 : stacks[0]->itemView->num, row.pieceCount);
}

}  // namespace

void HeroInfoUI::ShowAgain(int tab) {
    // A copy, since what opens notes down and clears things of its own.
    const HeroSoulAcquireContext errand = HeroSoulAcquireContext::Instance();
    HeroInfoContext::Instance().mCurrTab = tab;
    Show();
    // The form is already open here, so a popup that fails to reopen costs the player that popup
    // and not the form.
    CatchAndLog("Reopening a hero's popup", [&] {
        ReopenOnPage();
        ReopenWayOn(errand);
    });
}

void HeroInfoUI::ReopenOnPage() {
    const Ref<TabUIHeroValue> page = AttributesPage();
    // Every popup below belongs to the attributes page, so on another tab there is nothing to
    // reopen.
    if (!page) return;
    const auto& errand = HeroSoulAcquireContext::Instance();
    const int slot = data::CurrentEquips().equipClickIndex;
    // The branches are tried in order and one at most runs. `uiFromTupoDanAcquire` is read and
    // cleared in the last test, so it stays set whenever an equipment flag is found first.
    if (errand.uiFromRelationEquip || errand.uiFromOrangeCompound) {
        page->showEquipList(slot);
    } else if (errand.uiFromGenghuanRelationEquip || errand.uiFromGenghuanOrangeCompound) {
        PlayTapSound();
        page->ShowEquipInfo(slot);
    } else if (std::exchange(HeroInfoContext::Instance().uiFromTupoDanAcquire, false)) {
        page->Press(TabUIHeroValue::kAdvanceButton);
    }
}

// Works on the errand that `ShowAgain` copied, because `ReopenOnPage` has run by now and may have
// changed the shared one.
void HeroInfoUI::ReopenWayOn(const HeroSoulAcquireContext& errand) {
    const bool forSouls = errand.uiFromHeroSoulAcquire;
    const bool forPiece = errand.uiFromRelationEquip, forBetterPiece = errand.uiFromGenghuanRelationEquip;
    const bool compounding = errand.uiFromOrangeCompound, compoundingBetter = errand.uiFromGenghuanOrangeCompound;

    // The flags are weighed against each other, so that at most one popup opens on top. If
    // `uiFromRelationEquip` and `uiFromOrangeCompound` are both set, for instance, the second and
    // the third branch both decline, and what `ReopenOnPage` opened is left alone unless one of
    // the later flags is set.
    if (forSouls && !forPiece && !forBetterPiece) {
        if (const auto page = AttributesPage()) page->Press(TabUIHeroValue::kSoulsButton);
    } else if (!forSouls && ((forPiece && !compounding) || (forBetterPiece && !compoundingBetter))) {
        Adopt(OpenWaysToEquipment(errand.equip));
    } else if ((compounding && !forPiece) || (compoundingBetter && !forBetterPiece)) {
        Adopt(ui::Script::Module("script.State.StatePillage.CompoundYellowEquip")
                  .CallOnNewWithList("ShowMulty", errand.equipOrange, false));
        if (IsLeftToReturn()) HeroSoulAcquireContext::Instance().ForgetEquipment();
    } else if (!forSouls && errand.uiFromRelationActive) {
        Adopt(OpenWaysToEquipment(errand.equip));
    } else if (!forSouls && errand.uiFromRelationListActive) {
        Adopt(ui::Script::Module("script.common.YuanfenUpgrade")
                  .Call("Show", hero->heroView->id, errand.originBuffConfig, errand.activeLevel));
    }
}

void HeroInfoUI::ShowInPassing() {
    // Takes the present errand, slot and advance flag by value, before `Show` can touch them. As
    // `Close` calls `baseClose_` after `Form::Close`, it can put back what `NoteWayBack` clears.
    // It replaces an `onClose` given to the constructor.
    baseClose_ = [errand = HeroSoulAcquireContext::Instance(), slot = data::CurrentEquips().equipClickIndex,
                  toAdvance = HeroInfoContext::Instance().uiFromTupoDanAcquire](const Ref<DisplayNode>&) {
        // The player has left from this form to fetch something, so its own notes must stay and
        // the older ones are dropped.
        if (IsLeftToReturn()) return;
        HeroSoulAcquireContext::Instance() = errand;
        HeroInfoContext::Instance().uiFromTupoDanAcquire = toAdvance;
        // There is none after a logout.
        if (const auto& equips = data::GameDataManager::Instance().equipData) equips->equipClickIndex = slot;
    };
    Show();
    // There nothing waits any more.
    Follow(NavigationEvents::Instance().ReturningToCity, [this] { baseClose_ = {}; });
}

/// Over a battle's result there is nothing to come back to.
void HeroInfoUI::NoteWayBack() const {
    // Closed for good, so the relation and equipment notes are cleared; otherwise the next
    // `ShowAgain` could reopen popups for them.
    if (!IsLeftToReturn()) {
        auto& errand = HeroSoulAcquireContext::Instance();
        errand.uiFromRelationActive = errand.uiFromRelationListActive = false;
        errand.ForgetEquipment();
    } else if (!opacity && !tabs_.empty()) {
        // The key comes from `tabs_`, not from `mCurrTab`. A detour to `TAB_DESTINY` has no entry
        // there, so a player who went from the attributes page is noted as coming from
        // `TAB_HEROVALUE`.
        NoteLeftPage({.hero = hero, .isAtlas = isAtlas_, .tab = tabs_[currentTab_].key});
    }
}

}  // namespace tarvex::game
