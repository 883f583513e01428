/*
 * Keeps the notes that bring a player back to the hero page he was led away from, and turns them
 * into a tab to open. Two shared contexts describe the errand, while the page that was left is
 * stored on the current screen view. Taking that page removes it, whereas TabOfErrand leaves the
 * contexts as they are, and ClearReturnContext resets them but for a few fields.
 */
#include "game/features/heroes/return_context.h"

#include "core/text/number_text.h"
#include "core/util/singleton.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/navigation/screen_view_mgr.h"
#include "platform/lua/lua_values.h"

namespace tarvex::game {

HeroSoulAcquireContext& HeroSoulAcquireContext::Instance() {
    return Singleton<HeroSoulAcquireContext>::Get();
}

void HeroSoulAcquireContext::ForgetEquipment() {
    // The piece itself stays noted; without these flags it no longer leads TabOfErrand to the
    // hero's values.
    uiFromRelationEquip = uiFromOrangeCompound = false;
    uiFromGenghuanRelationEquip = uiFromGenghuanOrangeCompound = false;
}

HeroInfoContext& HeroInfoContext::Instance() {
    return Singleton<HeroInfoContext>::Get();
}

bool IsLeftToReturn() {
    return ScreenViewMgr::Instance().IsLeadingOn();
}

void NoteLeftPage(LeftHeroPage page) {
    // A later page replaces the one noted before.
    ScreenViewMgr::Instance().currentView()->wayBack = std::move(page);
}

std::optional<LeftHeroPage> TakeLeftPage() {
    ScreenView* screen = ScreenViewMgr::Instance().currentView();
    // The note is removed whatever it holds. The pointer form of any_cast gives null for another
    // type or an empty note instead of throwing.
    const std::any note = screen ? std::exchange(screen->wayBack, {}) : std::any();
    const auto* page = std::any_cast<LeftHeroPage>(&note);
    return page ? std::optional(*page) : std::nullopt;
}

std::optional<int> TabOfErrand() {
    const auto& errand = HeroSoulAcquireContext::Instance();
    // The first match wins: an errand for a relation goes before the attendants, and those before
    // the hero's values.
    if (errand.equip && (errand.uiFromRelationActive || errand.uiFromRelationListActive)) {
        return HeroInfoUI::TAB_DESTINY_MAIN;
    }
    // Scripts may store it as a text.
    const Value forAttendants = data::CurrentRole().ExtendData()->Get("intoAttendant");
    // A text that cannot be read as a bool counts as false.
    if (!forAttendants.IsNull() && TryParse<bool>(forAttendants.ToString()).value_or(false)) {
        return HeroInfoUI::TAB_ACCOMPANY_MAIN;
    }
    const bool forEquipment = errand.uiFromRelationEquip || errand.uiFromOrangeCompound ||
                              errand.uiFromGenghuanRelationEquip || errand.uiFromGenghuanOrangeCompound;
    const bool hasOne = errand.uiFromHeroSoulAcquire || (errand.equip && forEquipment) ||
                        HeroInfoContext::Instance().uiFromTupoDanAcquire;
    return hasOne ? std::optional(HeroInfoUI::TAB_HEROVALUE) : std::nullopt;
}

void ClearReturnContext() {
    const HeroSoulAcquireContext errand = std::exchange(HeroSoulAcquireContext::Instance(), {});
    // The reference sees the fresh context, into which these four fields are carried over.
    HeroSoulAcquireContext& kept = HeroSoulAcquireContext::Instance();
    kept.originBuffConfig = errand.originBuffConfig;
    kept.activeLevel = errand.activeLevel;
    kept.needClose = errand.needClose;
    kept.junlinItemName = errand.junlinItemName;
    const HeroInfoContext detail = std::exchange(HeroInfoContext::Instance(), {});
    // The tab goes back to its default of 1, but the hero is kept.
    HeroInfoContext::Instance().herodataRecord = detail.herodataRecord;
}

}  // namespace tarvex::game
