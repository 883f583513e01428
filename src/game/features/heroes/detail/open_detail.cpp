// The ways in which the neighbours and the shell open the hero detail form.

#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/heroes.h"
#include "game/features/heroes/list/errand_popup.h"

namespace tarvex::game {
namespace {

void ShowAgain(const Ref<HeroInfoUI>& form, int tab) {
    // A copy, since the form clears what it has taken up.
    const HeroSoulAcquireContext errand = HeroSoulAcquireContext::Instance();
    HeroInfoContext::Instance().mCurrTab = tab;
    form->ShowWithEvent({});
    ReopenPopup(errand, form->hero, form);
}

}  // namespace

Ref<ui::VxUIFormBase> OpenHeroDetailOverResult(const Ref<data::HeroData>& hero, HeroPage page,
                                               const Ref<ui::VxUIFormBase>& result) {
    const auto form = MakeRef<HeroInfoUI>(result, hero, static_cast<int>(page), true);
    form->PageThroughOwnHeroes();
    form->Show();
    return form;
}

Ref<ui::VxUIFormBase> OpenHeroDetail(const Ref<data::HeroData>& hero) {
    HeroInfoContext::Instance().mCurrTab = HeroInfoUI::TAB_HEROVALUE;
    const auto form = MakeRef<HeroInfoUI>(hero, HeroInfoUI::BaseClose(), /*atlas=*/false);
    form->PageThroughOwnHeroes();
    // Not `ShowWithEvent`: a popup that waits for the player's return may be another hero's.
    form->Show();
    return form;
}

Ref<ui::VxUIFormBase> OpenSingleHeroDetail(const Ref<data::HeroData>& hero, bool isAtlas) {
    const auto form = MakeRef<HeroInfoUI>(hero, HeroInfoUI::BaseClose(), isAtlas);
    if (const auto left = TakeLeftPage()) {
        ShowAgain(form, left->tab);
    } else {
        form->ShowWithEvent({});
    }
    return form;
}

Ref<ui::VxUIFormBase> ReopenHeroDetail() {
    const auto left = TakeLeftPage();
    const auto hero = left ? data::CurrentRole().GetHeroByTemplateId(left->hero->heroConfig->ID) : nullptr;
    if (!hero) return {};
    const auto form = MakeRef<HeroInfoUI>(hero, HeroInfoUI::BaseClose(), /*atlas=*/false);
    form->PageThroughOwnHeroes();
    ShowAgain(form, left->tab);
    return form;
}

}  // namespace tarvex::game
