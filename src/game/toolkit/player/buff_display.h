#pragma once

#include <array>

#include "game/toolkit/forms/controls.h"

namespace tarvex::data {
class FormationBuffConfig;
}

// What every screen shows of a formation buff.
namespace tarvex::ui {

/// Markup for the front, centre and rear ranks, and the reinforcements.
using BuffEffectLines = std::array<std::string, 4>;

enum class RankNames { Long, Short };

/// Fills the formations' text `format` with each rank, its attribute and its gain. The lines are empty when the tables
/// cannot give the gains.
BuffEffectLines DescribeBuffEffects(const Ref<data::FormationBuffConfig>& design, int level, const std::string& format,
                                    RankNames ranks = RankNames::Long);
/// Into the boxes whose names are `stem` and 1 to 4, aligned left.
void ShowBuffEffects(const Controls& controls, const std::string& stem, const BuffEffectLines& lines);

/// That of its quality.
uint32_t BuffColor(const data::FormationBuffConfig& design);
std::string BuffQualityName(const data::FormationBuffConfig& design);

}  // namespace tarvex::ui
