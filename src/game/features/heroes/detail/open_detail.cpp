// The ways in which the neighbours and the shell open the hero detail form.

#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/heroes.h"

namespace tarvex::game {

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
    form->ShowWithEvent({});
    return form;
}

Ref<ui::VxUIFormBase> OpenSingleHeroDetail(const Ref<data::HeroData>& hero, bool isAtlas) {
    const auto form = MakeRef<HeroInfoUI>(hero, HeroInfoUI::BaseClose(), isAtlas);
    form->ShowWithEvent({});
    return form;
}

}  // namespace tarvex::game
