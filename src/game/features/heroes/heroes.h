#pragma once

// The heroes: their list, their detail pages and every way to grow.
// The shell and the neighbours include only this header.

#include <functional>
#include <string>

#include "core/util/ref.h"
#include "game/features/heroes/return_context.h"

namespace tarvex::data {
class HeroData;
class PropsItemData;
}  // namespace tarvex::data

namespace tarvex::ui {
class VxUIFormBase;
}

namespace tarvex::game {

enum class HeroPage { Attributes = 1, Skills = 2 };

void RegisterHeroes();
/// Subscribes to the lower floors, at each start of the client.
void ConnectHeroes();

/// The hero list, not yet shown.
Ref<ui::VxUIFormBase> MakeHeroList();
/// Shows it for the player to pick one of the owned heroes that `isLeftOut` does not exclude.
void OpenHeroPicker(std::function<void(const Ref<data::HeroData>&)> onPicked,
                    std::function<bool(const Ref<data::HeroData>&)> isLeftOut);
/// Shows the form in which the player feeds that pill to heroes.
Ref<ui::VxUIFormBase> OpenPillPicker(const Ref<data::PropsItemData>& pill);
/// Shows the popup that leads to the stages that drop `item`, under the picture and name of `shownItem`.
Ref<ui::VxUIFormBase> OpenWaysToGet(const std::string& item, const std::string& shownItem, int have, int need);

/// Shows a hero's detail form over a battle's result: dimmed, paging through all the player's
/// heroes, and closed by a tap outside. Its close button, which leads to the city, closes `result` too.
Ref<ui::VxUIFormBase> OpenHeroDetailOverResult(const Ref<data::HeroData>& hero, HeroPage page,
                                               const Ref<ui::VxUIFormBase>& result);
/// Shows it as a page of its own, on the attributes, paging through all the player's heroes.
Ref<ui::VxUIFormBase> OpenHeroDetail(const Ref<data::HeroData>& hero);
/// Opens it again for a player who has come back from another screen, as it was left on this one. Else gives nothing.
Ref<ui::VxUIFormBase> ReopenHeroDetail();
/// Shows it for that hero alone, on the tab that was open last.
Ref<ui::VxUIFormBase> OpenSingleHeroDetail(const Ref<data::HeroData>& hero, bool isAtlas);

}  // namespace tarvex::game
