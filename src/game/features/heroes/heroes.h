#pragma once

// The heroes: their list, their detail pages and every way to grow.
// The shell and the neighbours include only this header.

#include "core/util/ref.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::ui {
class VxUIFormBase;
}

namespace tarvex::game {

enum class HeroPage { Attributes = 1, Skills = 2 };

void RegisterHeroes();
/// Subscribes to the lower floors, at each start of the client.
void ConnectHeroes();

/// Shows a hero's detail form over a battle's result: dimmed, without its VIP button, paging through all the player's
/// heroes, and closed by a tap outside. Empty when it cannot be shown.
Ref<ui::VxUIFormBase> OpenHeroDetailOverResult(const Ref<data::HeroData>& hero, HeroPage page);

}  // namespace tarvex::game
