/*
 * Turns the table entries of a formation buff into four lines of markup and writes them into
 * numbered text boxes. DescribeBuffEffects makes the array that ShowBuffEffects takes, and empty
 * strings in it stand for gains that the tables lack. Colour and quality name are looked up
 * separately, by the buff's quality.
 */
#include "game/toolkit/player/buff_display.h"

#include "game/data/tables/formation_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/data/texts.h"

namespace tarvex::ui {

BuffEffectLines DescribeBuffEffects(const Ref<data::FormationBuffConfig>& design, int level, const std::string& format,
                                    RankNames ranks) {
    const data::FormationConfigManager& tables = data::FormationConfigManager::Instance();
    BuffEffectLines lines;
    const auto gains = tables.GetFormationBuffEffect(design, level);
    if (!gains) return lines;
    const auto names = ranks == RankNames::Long ? tables.GetFormationBuffPos() : tables.GetFormationBuffPos2();
    const auto attributes = tables.GetFormationBuffType(design);
    for (size_t i = 0; i < lines.size(); ++i) lines[i] = Msg(FORMATION, format, names[i], attributes[i], (*gains)[i]);
    return lines;
}

void ShowBuffEffects(const Controls& controls, const std::string& stem, const BuffEffectLines& lines) {
    for (size_t i = 0; i < lines.size(); ++i)
        controls.SetMarkup(stem + std::to_string(i + 1), lines[i].empty() ? "<font/>" : lines[i],
                           RichTextAnchor::taLEFT);
}

uint32_t BuffColor(const data::FormationBuffConfig& design) {
    return data::QualityMapConfigManager::Instance().GetQualityColorRGBA(design.QualityType);
}

std::string BuffQualityName(const data::FormationBuffConfig& design) {
    return data::QualityMapConfigManager::Instance().GetQualityShowText(design.QualityType);
}

}  // namespace tarvex::ui
