#pragma once

#include "game/features/heroes/detail/equip_slots.h"

namespace tarvex::data {
class RoleData;
}

// The tutorial's pointers on the hero detail form. Each shows only while its step is due.
namespace tarvex::game {

class HeroInfoUI;

/// The first that applies of those for a form that has just opened.
void ShowOpeningGuide(HeroInfoUI& form);
/// A battle's result says why it opens the form, which keeps some pointers away until the form closes.
void ForgetBattleResultHints(data::RoleData& role);

/// Points at the first slot that the hero could be given something for.
void GuideHeroEquip(const HeroInfoUI& form);
/// The equipment list of a slot has opened.
void GuideInEquipList(const HeroInfoUI& form, protocol::EquipType type);
/// A piece has been put on.
void GuideAfterWearing(const HeroInfoUI& form, protocol::EquipType type);
/// Points at the next slot after that one that can be filled, or else ends the step of filling them all.
void showNextEquipMore(const HeroInfoUI& form, protocol::EquipType type);

}  // namespace tarvex::game
