#pragma once

namespace tarvex::game {

/// Describes the hero detail form, its attributes page and their popups for the scripts.
void RegisterHeroDetail();

}  // namespace tarvex::game
