/*
 * Fills the corner of the deployment tab that describes one formation buff, and decides whether
 * its two marks show. ShowBuffSummary blanks the corner before it fills in the effects, name,
 * level and icon, so an empty buff, or one without effects in the tables, leaves nothing stale
 * from the buff before. Both marks are then worked out from one list of unused buffs. No state is
 * kept here: the tables, the formations and the role are read anew on every call.
 */
#include "game/features/formation/deployment/buff_summary.h"

#include <algorithm>

#include "core/log/engine_log.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/data/texts.h"
#include "game/features/formation/army.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/icons/item_icons.h"

namespace tarvex::game {
namespace {

using data::FormationBuffItem;
using data::FormationData;

/// For the front, centre and rear ranks, and the reinforcements.
constexpr std::array kEffectLines = {"tbh_qianjun", "tbh_zhongjun", "tbh_houjun", "tbh_yuanjun"};
/// Buffs of this colour and better are too good to be counted as food.
constexpr int kKeptColor = 3;
/// The icon is at full size where its placeholder is this wide.
constexpr float kFullPlaceholderWidth = 116;

// Missing values throw before the first text is set. The lines are still hidden at this point, and
// the caller shows them once all the texts are in.
void ShowEffects(const ui::Controls& tab, const FormationBuffItem& buff) {
    const data::FormationConfigManager& tables = data::FormationConfigManager::Instance();
    const auto values = tables.GetFormationBuffEffect(buff.config, buff.info->level);
    if (!values) throw ArgumentException("The tables have no effects for the formation buff " + buff.info->templateId);
    const auto ranks = tables.GetFormationBuffPos();
    const auto attributes = tables.GetFormationBuffType(buff.config);
    // The ranks, attributes and values are read by the same index, so each needs an entry for
    // every name in kEffectLines.
    for (size_t i = 0; i < kEffectLines.size(); ++i) {
        tab.SetMarkup(kEffectLines[i], Msg(FORMATION, "f_effect_format_2", ranks[i], attributes[i], (*values)[i]),
                      ui::RichTextAnchor::taCENTER);
    }
}

void ShowIcon(const ui::Controls& tab, const data::FormationBuffConfig& design) {
    const auto icon = tab.Put("cav_genhuan", MakeRef<ui::VxUIIcon88>());
    icon->SetQuality(design.QualityTypeInt());
    icon->SetImage("/icons/spicon/", design.icon);
    // A placeholder 58 wide gives a scale of 58 / 116 = 0.5.
    ui::ScaleEvenly(*icon, tab.Get("img_tianjia")->Width() / kFullPlaceholderWidth);
    icon->SetLocation(-1, 0);
    tab.SetShown("img_tianjia", false);
}

// An empty node put in the icon's place takes the former icon away.
void Blank(const ui::Controls& tab) {
    tab.Put("cav_genhuan", Ref<ui::DisplayNode>());
    tab.SetShown("img_tianjia", true);
    tab.SetShown({"lbl_title", "lbl_dengji", "img_sjtx", "img_genghuantx"}, false);
    for (const char* line : kEffectLines) tab.SetShown(line, false);
}

}  // namespace

void ShowBuffSummary(const ui::Controls& tab, const Ref<FormationBuffItem>& buff) {
    Blank(tab);
    if (!buff) return;
    ShowEffects(tab, *buff);
    for (const char* line : kEffectLines) tab.SetShown(line, true);
    const data::FormationBuffConfig& design = *buff->config;
    tab.SetText("lbl_dengji", Msg(FORMATION, "f_level_0", int{buff->info->level}));
    tab.SetText("lbl_title", design.Name,
                data::QualityMapConfigManager::Instance().GetQualityColorRGBA(design.QualityType));
    tab.SetShown({"lbl_title", "lbl_dengji"}, true);
    ShowIcon(tab, design);

    const FormationData::Buffs spare = data::CurrentFormations().GetFormationBuffNotUsed({});
    tab.SetShown("img_sjtx", currFormationBuffNeedUpgrade(*buff, spare));
    tab.SetShown("img_genghuantx", currFormationBuffNeedChange(*buff, spare));
}

bool currFormationBuffNeedUpgrade(const FormationBuffItem& buff, const FormationData::Buffs& spare) {
    if (!buff.info) {
        EngineLog::Error(Msg(STATE, "state_548"));
        return false;
    }
    // The highest level has no next one, so its needs are not asked for.
    if (buff.info->IsMaxLv()) return false;
    int64_t food = 0;
    for (const Ref<FormationBuffItem>& other : spare) {
        // A spare buff without a config has no known colour and is passed over.
        if (other->config && other->config->qColorId < kKeptColor) food += other->GetProvideExp();
    }
    // Experience already gained counts: with 100 needed and 30 gained, food worth 70 is enough.
    // The gold has to suffice as well.
    return food >= buff.GetNextLvNeedExp() - buff.info->exp &&
           data::CurrentRole().roleView->jinbi >= buff.GetNextLvNeedMoney();
}

bool currFormationBuffNeedChange(const FormationBuffItem& buff, const FormationData::Buffs& spare) {
    return data::GameDataManager::Instance().needShowformationBuffChange &&
           std::ranges::any_of(spare, [&](const Ref<FormationBuffItem>& other) {
               // Strictly better: a spare buff of the same colour does not count, whatever its
               // level.
               return other->config && other->config->qColorId > buff.config->qColorId;
           });
}

}  // namespace tarvex::game
