/*
 * Registers the hero screens' types and hands out their forms as base references, so that callers
 * need none of the concrete classes. RegisterHeroes also arranges the reset of the two shared
 * contexts, while ConnectHeroes ties the return context to navigation.
 */
#include "game/features/heroes/heroes.h"

#include "game/data/login_scope.h"
#include "game/features/heroes/detail/register.h"
#include "game/features/heroes/list/hero_cells.h"
#include "game/features/heroes/list/hero_soul_acquire.h"
#include "game/features/heroes/list/hero_view_ui.h"
#include "game/features/heroes/list/props_use_danyao_ui.h"
#include "game/navigation/navigation_events.h"

namespace tarvex::game {

void RegisterHeroes() {
    HeroViewUI::Describe();
    HeroViewCell::Describe();
    HeroSoulAcquire::Describe();
    RegisterHeroDetail();
    // At login both contexts go back to their defaults, so that no hero or pending errand of the
    // former player reaches the next one.
    data::ResetAtLogin([] {
        HeroSoulAcquireContext::Instance() = {};
        HeroInfoContext::Instance() = {};
    });
}

void ConnectHeroes() {
    NavigationEvents::Instance().ReturningToCity.Add(&ClearReturnContext);
}

Ref<ui::VxUIFormBase> MakeHeroList() {
    return MakeRef<HeroViewUI>();
}

Ref<ui::VxUIFormBase> OpenPillPicker(const Ref<data::PropsItemData>& pill) {
    const auto picker = MakeRef<PropsUseDanyaoUI>(pill);
    picker->Show();
    return picker;
}

void OpenHeroPicker(HeroViewUI::DelegateHeroSelect onPicked, HeroViewUI::DelegateHeroFilter isLeftOut) {
    MakeRef<HeroViewUI>()->ShowSelect(0, std::move(onPicked), std::move(isLeftOut));
}

Ref<ui::VxUIFormBase> OpenWaysToGet(const std::string& item, const std::string& shownItem, int have, int need) {
    const auto popup = MakeRef<HeroSoulAcquire>(nullptr, item, shownItem, have, need);
    popup->Show();
    return popup;
}

}  // namespace tarvex::game
