#include "game/features/heroes/heroes.h"

#include "game/features/heroes/return_context.h"
#include "game/navigation/navigation_events.h"
#include "game/toolkit/forms/tip.h"

namespace tarvex::game {

void RegisterHeroes() {
    DescribeReturnContext();
}

void ConnectHeroes() {
    NavigationEvents::Instance().ReturningToCity.Add(&ClearReturnContext);
}

Ref<ui::VxUIFormBase> OpenHeroDetailOverResult(const Ref<data::HeroData>&, HeroPage) {
    ui::Tip::NotAvailable("Heroes");
    return {};
}

}  // namespace tarvex::game
