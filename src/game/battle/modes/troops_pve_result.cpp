// The end of a campaign battle: the stars, the end of the challenge, the upload and the result form, in that order.

#include "app/lua/lua_support.h"
#include "core/reflection/convert.h"
#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/modes/battle_tutorial.h"
#include "game/battle/modes/story_manager.h"
#include "game/battle/modes/troops_pve_battle.h"
#include "game/battle/results/battle_result_ui.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/formation/formation.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/session/services/pve_session.h"
#include "game/session/services/pvp_session.h"
#include "zone/client/hosts/battle_local.h"

namespace tarvex::battle {
namespace {

using rpc::PvESession;

constexpr int kFullStars = 5;

/// A hero as it would be on the day that it is recruited.
Ref<data::HeroData> Recruit(int heroID) {
    // Only the ID of the hero is known here, so the view is filled from the hero's table entry.
    // Quality level and colour both start from the configured colour.
    const auto hero = MakeRef<data::HeroData>();
    hero->heroConfig = data::GameConfigManager::Instance().heroConfig->QueryHeroById(heroID);
    hero->heroView = MakeRef<protocol::HeroView>();
    hero->heroView->qualityLevel = hero->heroView->qColor = hero->heroConfig->QColor;
    hero->heroView->star = hero->heroConfig->Star;
    return hero;
}

}  // namespace

// Starts the chain that ends in the result form; each request is sent from the reply to the one
// before. The last scene does not pass through `OnIntoNext`, so its kills and time are taken here.
// A victory waits for `kCheerSeconds`, while a defeat keeps the delay already set.
void TroopsPVEBattle::OnBattleGameOverEvent(bool won) {
    FreshMaxKillNum();
    FreshTime();
    KilnBaseBattle::OnBattleGameOverEvent(won);
    if (won) delayShowResult = kCheerSeconds;
    RunLater(delayShowResult, [this, won] { showResultUI(won); });
}

void TroopsPVEBattle::showResultUI(bool won) {
    PanelBaseBattle::Hide();
    // A defeat reports 0 survivors, whatever is still on the field.
    const auto survivors = static_cast<uint8_t>(won ? getRemainUnitCount() : 0);
    // Caught here so that trouble in the tutorial does not stop the request for the stars below.
    if (won) CatchAndLog("Completing the tutorial's step", [&] { complteGuide(); });
    formation->RecordHeroInfo();
    PvESession::calculateStar(survivors, maxKillNum, minTime, maxTime,
                              WhileRunning([this, won](int stars) { EndChallenge(won, stars); }),
                              WhileRunning([this] { Abandon(); }));
}

void TroopsPVEBattle::complteGuide() const {
    const int stageID = stage->stageConfig->ID;
    if (const char* step = IsResultGuided(stageID) ? GuideStepOf(stageID) : nullptr) CompleteGuideStep(step);
}

// Both values must be read before `StopChallenge` is sent, as `OnChallengeEnded` compares with
// them and puts them back.
void TroopsPVEBattle::EndChallenge(bool won, int stars) {
    const data::PvEData& campaign = data::CurrentCampaign();
    lastStars_ = campaign.GetStar(campaign.LastDiffType, campaign.LastStageID);
    currStageBefore_ = campaign.GetCurrStage(stage->stageConfig->DiffType);
    PvESession::StopChallenge(WhileRunning([=, this](const Ref<protocol::EndChallengeResultView>& view) {
                                  // A won battle that earns 0 stars is treated as lost from here
                                  // on.
                                  OnChallengeEnded(*view, won && stars != 0, stars);
                              }),
                              WhileRunning([this] { Abandon(); }));
}

void TroopsPVEBattle::OnChallengeEnded(const protocol::EndChallengeResultView& view, bool won, int stars) {
    data::PvEData& campaign = data::CurrentCampaign();
    campaign.chapterInfo->buff = view.buff;
    levelWeal = view.levelWeal;
    const Ref<data::PvEStageData> lastStage = campaign.LastStage();
    // Needs full stars for the first time: 5 after an earlier 3 shows the tip, 5 after 5 does not.
    isShowFirstTip = stars == kFullStars && stars > lastStars_ && lastStage && lastStage->stageConfig->IsBigStage();
    // `stars_` and `isFirstOccupy_` are set only below, so the form for a defeat gets 0 stars and
    // no first occupation.
    if (!won) return showBattleResultUI(false);

    stars_ = stars;
    isFirstOccupy_ = view.isFirstOccupy;
    // After a reconnection the progress may have this win already, and would not take it for the first.
    if (currStageBefore_) campaign.currStages.Put(currStageBefore_->DiffType, currStageBefore_);
    campaign.UpdateStar(view.detail, stage->stageConfig, stars);
    if (stage->stageConfig->IsBigStage()) UploadRecording();
    // If a captured hero is offered, the result form waits until the script calls
    // `OnHeroCaptureClose`.
    if (!showHeroCaptureUI()) showBattleResultUI(true);
}

// Runs only after a win, hence the fixed `isWin`, and needs `stars_` to be set. The recording has
// to be read into `movie` before the recorder's stream is cleared.
void TroopsPVEBattle::UploadRecording() {
    const auto movie = MakeRef<protocol::FightMovieView>();
    movie->isWin = 1;
    movie->starCount = stars_;
    movie->soloMovie = lootItems_->reports;
    movie->validateMovie = recordings.ValidateMovie();
    rpc::PvPSession::uploadBattleRecord(lootItems_->movieId, movie);
    battleLocalPlay->StopRecorder();
    recordings.ClearRecorderStream(false);
}

// Looks at the first capture only; an ID of 0 or less means that no hero was caught. What
// `CatchAndLog` returns decides who goes on: true leaves the result form to the script, false
// makes `OnChallengeEnded` show it at once.
bool TroopsPVEBattle::showHeroCaptureUI() {
    const Ref<protocol::CaptureView> capture = lootItems_->capture.empty() ? nullptr : lootItems_->capture[0];
    if (!capture || capture->catchHeroId <= 0) return false;
    return CatchAndLog("Offering a captured hero", [&] {
        app::LuaSupport::CallLuaModuleMethod("HeroCardDetailModule", "ShowHeroCaptureUI",
                                             {Recruit(capture->catchHeroId), ToValue(capture), RefTo(this)});
    });
}

void TroopsPVEBattle::showBattleResultUI(bool won) {
    // A script may get here through `OnHeroCaptureClose` long after the offer, when the battle may
    // already be disposed of.
    if (IsDisposed()) return;
    MakeRef<BattleResultUI>(won ? BattleResultUI::kVictory : BattleResultUI::kDefeat, lootItems_, stars_, formation,
                            stage, ourSide.unitDimicList, enemySide.unitDimicList, isShowFirstTip, levelWeal,
                            isFirstOccupy_)
        ->Show();
    if (const Ref<StoryScript> story = Story()) story->OnBattleEnd(won);
    // The map tells what follows a victory.
    if (won) data::CurrentCampaign().IsStageOver = true;
}

}  // namespace tarvex::battle
