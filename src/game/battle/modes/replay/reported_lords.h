#pragma once

// The two sides of a recorded fight, rebuilt for its report. They have the heroes that began on the field, less any
// that the tables lack, and no formation.

#include "game/battle/modes/battle_side.h"

namespace tarvex::data {
class FormationDetail;
class HeroData;
}  // namespace tarvex::data

namespace tarvex::battle {

class TVXReportFormationEvent;

/// The heroes as they were when they fought, less any that the tables lack.
std::vector<Ref<data::HeroData>> HeroesOf(const UnitDimics& units);
Ref<data::FormationDetail> CreateMyFormationDetail(const TVXReportFormationEvent& record, const BattleSide& side);
Ref<data::FormationDetail> CreateEnemyFormationDetail(const TVXReportFormationEvent& record, const BattleSide& side);

}  // namespace tarvex::battle
