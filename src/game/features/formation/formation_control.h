#pragma once

namespace tarvex::game {

/// Which control of the formation screen has the keys. Scripts see the numbers.
enum class FormationControl { Grid, BuffButton, HeroChoice, Tabs, BuffTab, Partners };

}  // namespace tarvex::game
