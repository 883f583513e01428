// The ways in which the neighbours and the shell open the hero detail form.

#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/heroes.h"

namespace tarvex::game {

Ref<ui::VxUIFormBase> OpenHeroDetailOverResult(const Ref<data::HeroData>& hero, HeroPage page,
                                               const Ref<ui::VxUIFormBase>& result) {
    // The result form is passed as the parent, and the final argument asks for dimming, as in the
    // four-argument call behind the scripts' factory.
    const auto form = MakeRef<HeroInfoUI>(result, hero, static_cast<int>(page), true);
    form->PageThroughOwnHeroes();
    form->ShowInPassing();
    return form;
}

Ref<ui::VxUIFormBase> OpenHeroDetail(const Ref<data::HeroData>& hero) {
    // The tab travels through the shared context and not as an argument, so it is set before the
    // form is built.
    HeroInfoContext::Instance().mCurrTab = HeroInfoUI::TAB_HEROVALUE;
    const auto form = MakeRef<HeroInfoUI>(hero, HeroInfoUI::BaseClose(), /*atlas=*/false);
    form->PageThroughOwnHeroes();
    form->ShowInPassing();
    return form;
}

Ref<ui::VxUIFormBase> OpenSingleHeroDetail(const Ref<data::HeroData>& hero, bool isAtlas) {
    const auto form = MakeRef<HeroInfoUI>(hero, HeroInfoUI::BaseClose(), isAtlas);
    // A page left earlier takes precedence, for atlas heroes too, and the form reopens at its tab.
    if (const auto left = TakeLeftPage()) {
        form->ShowAgain(left->tab);
    } else if (isAtlas) {
        form->ShowInPassing();  // A hero of the atlas is only looked at.
    } else {
        form->ShowWithEvent({});
    }
    return form;
}

Ref<ui::VxUIFormBase> ReopenHeroDetail() {
    const auto left = TakeLeftPage();
    // The hero is looked up anew by template id, so the form shows the role's present data. If no
    // page was left, or the role has no such hero, the caller gets an empty reference; past that
    // check, left is known to be set.
    const auto hero = left ? data::CurrentRole().GetHeroByTemplateId(left->hero->heroConfig->ID) : nullptr;
    if (!hero) return {};
    const auto form = MakeRef<HeroInfoUI>(hero, HeroInfoUI::BaseClose(), /*atlas=*/false);
    form->PageThroughOwnHeroes();
    form->ShowAgain(left->tab);
    return form;
}

}  // namespace tarvex::game
