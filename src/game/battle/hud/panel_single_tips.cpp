/*
 * Stands in for a duel inside a running battle: `setup` locks the controls, both duellists show
 * for a second, and `oncomplete` hides the panel and tells the battle that the duel is over. With
 * `showChoiceH` set, the show is left out and the battle gets its answer at once. `showChoiceUi`
 * is a separate way in, where a tap on one of our heads replaces the first duellist and then joins
 * the same path. It relies on the report and the candidates that `setup` has stored.
 */
#include "game/battle/hud/panel_single_tips.h"

#include "app/assets/loader_utils.h"
#include "app/sound/music_mgr.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_fields.h"
#include "core/util/numbers.h"
#include "game/battle/hud/heads.h"
#include "game/battle/hud/panel_unit_control.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/constants.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/monster_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/protocol/campaign_records.h"
#include "game/protocol/duel_records.h"
#include "game/toolkit/scene/widget_pictures.h"
#include "platform/tween/tween.h"

namespace tarvex::battle {
namespace {

constexpr float kEffectSeconds = 1;
constexpr float kSelectDelay = 0.5f;

/// Throws when the tables lack the duellist.
std::string IconOf(const protocol::DuelUnitView& duellist) {
    const int id = duellist.templateId;
    if (duellist.type == protocol::DuelTemplateType::DuelTemplateTypeMonster) {
        return data::HeroMonsterConfig::QueryHeroMonsterByID(id)->icon();
    }
    data::HeroConfigManager& heroes = *data::GameConfigManager::Instance().heroConfig;
    const int heroId = data::BaseHeroOf(id);
    // The row is the base hero's, and the flag says whether the template is another form of that
    // hero, which is so when the two ids differ.
    return heroes.QueryHeroById(heroId)->HeadIcon(id != heroId);
}

/// The unit at that head of the bottom strip, if any.
Ref<data::TarvexUnitDimic> UnitAtHead(int index) {
    const PanelUnitControl* strip = PanelUnitControl::Get();
    // Null also when no strip is showing or it has fewer heads than the index asks for.
    return strip && index < Count(strip->formateUnits) ? strip->formateUnits[index]->unitDimic() : nullptr;
}

}  // namespace

void PanelSingleTips::Describe() {
    using T = PanelSingleTips;
    TARVEX_WITH_FIELDS((Class<T, WgtExtraWidget>("PanelSingleTips")), T, btnOurHead, btnEnemyHead, ourStar, enemyStar,
                       vsEffect, choiceUi, selectObj, selectRect, enemyHead, formateUnits);
}

void PanelSingleTips::setup(Ref<protocol::SceneDuelView> singleReportV, bool showChoiceH,
                            Ref<protocol::CopyChallengeResultView> itemsV, bool inPlayRec, bool inRecordRec) {
    // Needs a running battle. Nothing in this panel sets the flag back; that is left to
    // `OnOneVsOneOver`, so both branches below lead to `oncomplete`.
    BattleMgr::Instance().clientBattle->isCanControlUI = false;
    singleReport_ = std::move(singleReportV);
    items_ = std::move(itemsV);
    PlayRec = inPlayRec;
    RecordRec = inRecordRec;
    if (!showChoiceH) return showVsEffect();
    LogMissingCandidates();
    Debuger::Log("solo count 0 end solo battle");
    oncomplete();
}

void PanelSingleTips::LogMissingCandidates() const {
    // Missing data is just logged, and the caller goes on to hand the battle back regardless.
    if (!items_ || !singleReport_) EngineLog::Error("this.items==null||this.singleReport == null");
    if (items_ && items_->duelCandidate.empty()) {
        EngineLog::Error("items.duelCandidate!=null && items.duelCandidate.Length == 0");
    }
}

void PanelSingleTips::showVsEffect() {
    const auto showDuellists = [this] {
        initHeadIcon(btnOurHead, *singleReport_->report->first);
        initHeadIcon(btnEnemyHead, *singleReport_->report->second);
    };
    // `IconOf` throws for a duellist that the tables lack. The show is then skipped, but the
    // battle still gets its answer.
    if (!CatchAndLog("The duellists cannot be shown", showDuellists)) return oncomplete();
    app::MusicMgr::Instance().PlayFightEffectMusic("pvp_start");
    tween::Options wait;
    wait.time = kEffectSeconds;
    // The callback is static and so carries no pointer to this panel; it finds the battle again by
    // itself.
    wait.onComplete = &PanelSingleTips::oncomplete;
    tween::Timer(GetEntity(), std::move(wait));
    vsEffect->SetActive(true);
    // The choice view also leads here, so its parts have to be put away.
    choiceUi->SetActive(false);
    selectObj->SetActive(false);
}

void PanelSingleTips::oncomplete() {
    Hide();
    const auto battle = BattleMgr::Instance().clientBattle;
    if (!battle) return;
    // Kept as a callable because it may run twice: a throw is logged and the call made once more,
    // and a second throw goes on to the caller.
    const auto handBack = [&] { battle->OnOneVsOneOver(nullptr, KilnBaseBattle::kFoughtOut, true); };
    // The battle stays locked unless this gets through.
    if (!CatchAndLog("OnOneVsOneOver", handBack)) handBack();
}

void PanelSingleTips::initHeadIcon(const Head& btn, const protocol::DuelUnitView& unitView) {
    const auto& qualities = data::QualityMapConfigManager::Instance();
    const int color = unitView.colorLevel;
    btn->setText(unitView.name);
    btn->labText->Tint = NameColor(color);
    ShowHead(*btn, {app::LoaderUtils::LoadImage(data::Constants::PATH_ICON_ITEM, IconOf(unitView)),
                    qualities.GetQualityPlusName(color, unitView.quality, unitView.breakLevel),
                    {}});
    ui::WidgetPictures::SetWgtTexture(btn->headFrame.Get(),
                                      qualities.GetImageByQuality(static_cast<protocol::QualityColor>(color)));
    // The challenger's head in the choice view has no row of star marks, so it is left out.
    if (btn != enemyHead) initStar(btn == btnOurHead, unitView.star);
}

void PanelSingleTips::initStar(bool isOur, int starCount) {
    int stars = 0;
    // At most one mark in the row is lit: for 3 stars the third goes on and the others off. A
    // count of 0, or one beyond the row, leaves them all dark.
    for (const auto& mark : isOur ? ourStar : enemyStar) mark->SetActive(++stars == starCount);
}

// ---- The choice

void PanelSingleTips::showChoiceUi() {
    initHeadIcon(enemyHead, *singleReport_->report->second);
    vsEffect->SetActive(false);
    selectObj->SetActive(false);
    choiceUi->SetActive(true);
    // The challenger is seen alone for half a second before our heads can be tapped.
    CallLater(kSelectDelay, [this] { showSelect(); });
}

void PanelSingleTips::showSelect() {
    selectObj->SetActive(true);
    int lastCandidate = 0;
    for (int i = 0; i < Count(formateUnits); ++i) {
        const auto unit = UnitAtHead(i);
        const bool canDuel = unit && !unit->isRealDead && unit->isShowSoloIcon();
        ui::ShowPart(formateUnits[i]->sprEffect, canDuel);
        if (!canDuel) continue;
        formateUnits[i]->btnHead->clickCallbacks.Add([this, i](ui::WgtExtraControl*) { onBtnHeadClicked(i); });
        lastCandidate = i;
    }
    const auto xOf = [this](int index) { return At(formateUnits, index)->GetEntity().LocalPosition().x; };
    // The frame grows by the distance from the first head to the last that can duel: with these at
    // x = 300 and x = 100, by 200. If just the first can, or none, the width stays.
    Require(selectRect->GetInTree<widgets::Sprite>()).Width += xOf(0) - xOf(lastCandidate);
}

void PanelSingleTips::onBtnHeadClicked(int index) {
    const auto unit = UnitAtHead(index);
    // The kind of battle decides which of the unit's two ids the candidates are matched by.
    const int templateId = BattleMgr::Instance().isTroopsPVEBattle() ? unit->templateID : unit->TemplateID();
    for (const auto& candidate : items_->duelCandidate) {
        if (candidate->templateId != templateId) continue;
        // The choice is written into the report, where `showVsEffect` reads it. A unit that
        // matches no candidate leaves the choice open.
        singleReport_->report->first = candidate;
        return showVsEffect();
    }
}

}  // namespace tarvex::battle
