/*
 * Runs the result screen of a campaign battle from its construction to the moment the player
 * leaves it or fights again. The state given to the constructor fixes whether it is a victory, and
 * that choice selects the layout, the half that OnInit fills and the dialogue lines. OnInit lets
 * ResultForm show the drops and bind the common buttons first, then draws the two speakers,
 * because the defeat's advice and the dialogue both read them. Leaving means navigating first and
 * closing the form afterwards.
 */
#include "game/battle/results/battle_result_ui.h"

#include "core/text/strings.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/formation/formation.h"
#include "game/data/lists.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/data/texts.h"
#include "game/features/campaign/campaign.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/services/pve_session.h"

namespace tarvex::battle {
namespace {

using data::HeroData;

/// `listenerMark` stands for the other hero's name.
std::string SpeechMarkup(const HeroData& speaker, const std::string& line, const char* listenerMark,
                         const HeroData& listener) {
    // The padding goes first, so that a line made only of padding counts as empty below.
    const std::string words =
        ReplaceAll(data::PvEDialogueManager::WithoutPadding(line), listenerMark, listener.heroConfig->Name);
    // A line with no words gives an empty tag instead of a speaker's name with nothing after it.
    if (words.empty()) return "<f/>";
    const auto quality = static_cast<protocol::QualityColor>(speaker.Color());
    return Msg(PVE, "pve_guanka_dialog_1", data::QualityMapConfigManager::Instance().GetQualityColorARGBHex(quality),
               EscapeMarkup(speaker.heroView->name), words);
}

}  // namespace

// Every state other than kVictory counts as a defeat. The base class is initialised before the
// members, so it reads lootItems->items before lootItems_ takes the reference over; lootItems must
// not be null. Stars are capped at the five slots of the layout, so 7 becomes 5, while a value
// below 1 is kept and means that no star is shown.
BattleResultUI::BattleResultUI(uint8_t state, Ref<protocol::CopyChallengeResultView> lootItems, int stars,
                               Ref<data::Formation> formation, Ref<data::PvEStageData> stage, Units ourStatisticDic,
                               Units enemyStatisticDic, bool isShowFirstTip, int levelWeal, bool isFirstOccupy)
    : ResultForm(state == kVictory, {lootItems->items, ResultLoot::Repeats::Apart}, std::move(formation),
                 std::move(ourStatisticDic), std::move(enemyStatisticDic)),
      isVictory_(state == kVictory),
      lootItems_(std::move(lootItems)),
      stars_(std::min(stars, kStarSlots)),
      stage_(std::move(stage)),
      isShowFirstTip_(isShowFirstTip),
      levelWeal_(levelWeal),
      isFirstOccupy_(isFirstOccupy) {}

void BattleResultUI::OnInit() {
    ResultForm::OnInit();
    OnTap(kBackButton, [this] { doBackFunc(); });
    DrawSpeakers();
    isVictory_ ? InitVictory() : InitDefeat();
    ShowDialogue();
    ShowChapterBuff();
}

// Only a defeat is guided from here; the guidance of a victory waits for the stars and starts in
// OnStarsShown.
void BattleResultUI::Show() {
    Form::Show();
    if (!isVictory_) ShowDefeatGuide();
}

// Draws from the heroes on the field, without reinforcements. The list is a local copy, so drawing
// from it leaves the army as it is.
void BattleResultUI::DrawSpeakers() {
    Heroes heroes = HeroesOfArmy(false);
    firstHero_ = data::TakeAnyOf(heroes);
    secondHero_ = data::TakeAnyOf(heroes);
}

void BattleResultUI::ShowDialogue() const {
    const auto& row = stage_->dialogConfig;
    // Testing the second hero is enough: both are drawn from one list, the first before the
    // second, so a second implies a first.
    if (!secondHero_ || !row) return;
    const auto& lines = isVictory_ ? row->WinDialogueParsed : row->LoseDialogueParsed1;
    if (!lines || lines->size() < 2) return;
    // A speaker's own mark is dropped from the line, while the mark of the listener becomes a name
    // in SpeechMarkup. A first line "$N1Well fought, $P2" is thus shown as "Well fought, " and the
    // second hero's name.
    std::string reply = ReplaceAll((*lines)[1], "$N2", "");
    // In the lines of a defeat the second speaker's mark can also be written with a hash.
    if (!isVictory_) reply = ReplaceAll(reply, "#N2", "");
    SetMarkup("tbh_duibai1", SpeechMarkup(*firstHero_, ReplaceAll((*lines)[0], "$N1", ""), "$P2", *secondHero_));
    SetMarkup("tbh_duibai2", SpeechMarkup(*secondHero_, reply, "$P1", *firstHero_));
}

void BattleResultUI::ShowChapterBuff() const {
    const int id = data::CurrentCampaign().chapterInfo->buff;
    // Ids start at 1, so anything lower means a chapter without a buff. An id that has no row in
    // the table leaves the box as the layout has it.
    if (id < 1) return SetShown("cav_xiaoguo", false);
    if (const auto buff = data::PveConfigManager::Instance().GetPvEBuffConfig(id)) {
        SetShown("cav_xiaoguo", true);
        SetText("lbl_xiaoguo", buff->Name + ":" + buff->note);
    }
}

// ---- Leaving

void BattleResultUI::jiesuan() {
    game::ScreenViewMgr::Instance().NavToWithArgs(
        "StatePvE", game::ChapterMapArgs(isFirstOccupy_, data::CurrentCampaign().LastDiffTypeInt()));
    Close();
}

void BattleResultUI::doBackFunc() {
    // A new record is built from the same configuration and loaded, and it becomes the last stage
    // before either screen opens. The form's own stage_ stays untouched.
    const auto stage = MakeRef<data::PvEStageData>(stage_->stageConfig);
    stage->Load();
    data::CurrentCampaign().SetLastStage(stage);
    game::ScreenViewMgr& screens = game::ScreenViewMgr::Instance();
    // The way back from a stage is the map, which need not be where the battle began.
    screens.NavToWithArgs("StatePvE", {});
    screens.NavToWithArgs("StatePvEDetail", {isFirstOccupy_});
    Close();
}

void BattleResultUI::ReqStartChallenge(const Ref<data::Formation>& f) const {
    // Holds the army and the stage by value and not the form, so the reply can still start the
    // battle after this form is gone.
    const auto start = [f, stage = stage_](const Ref<protocol::CopyChallengeResultView>& reply) {
        BattleMgr::Instance().TroopsPVEInit(reply, f, stage, reply->buff);
    };
    rpc::PvESession::StartChallenge(data::CurrentCampaign().LastDiffType, Army()->id, stage_->stageConfig->ID, start,
                                    {});
}

}  // namespace tarvex::battle
