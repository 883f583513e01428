// The stars, the experience and the tutorial of a campaign victory.

#include "app/lua/tarvex_lua_engine.h"
#include "app/sound/music_mgr.h"
#include "game/battle/modes/battle_tutorial.h"
#include "game/battle/results/battle_result_ui.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/campaign_tables.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/navigation/tutorial_steps.h"
#include "game/protocol/campaign_records.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/player/experience.h"
#include "platform/lua/lua_state.h"
#include "ui/core/actions/timed_actions.h"

namespace tarvex::battle {
namespace {

using game::IsStepDue;

// Both markups are filled with the same two arguments; this one has no place for the bonus and so
// leaves it out.
constexpr const char* kExpMarkup = "<font size='24'>{0}</font>";
constexpr const char* kExpWithBonusMarkup = "<font size='24'>{0}<font color='ff24921a'>+{1}</font></font>";

// Each star appears at three times its size and shrinks to its own within a tenth of a second.
constexpr float kStarStartScale = 3;
constexpr float kStarSeconds = 0.1f;

// The holders of the two ways out. In the tutorial the second is itself the button.
constexpr const char* kBackHolder = "cav_fanhui1";
constexpr const char* kEndHolder = "cav_jieshu1";
constexpr int kGuidedEndClip = 40;

// A hero missing from the reply gains 0, which makes StepExperience pass over that row.
int ExpGainedBy(const data::HeroData& hero, const protocol::CopyChallengeResultView& result) {
    const auto entry = std::ranges::find(result.heroExps, hero.heroView->id, &protocol::Property::code);
    return entry == result.heroExps.end() ? 0 : (*entry)->value;
}

}  // namespace

// Fills the layout and then either stops, when there are no stars, or hides the ways out and
// starts the chain of stars. ResultForm::OnInit must have run, because AddDropsToFocus needs the
// icons it collected.
void BattleResultUI::InitVictory() {
    app::MusicMgr::Instance().PlayUIEffectMusic("ui_shengli001");
    SetShown("lbl_jiesuo", isShowFirstTip_);
    HideStars();
    // With 120 experience and a bonus of 30 this reads 120+30, the second part in its own colour;
    // with a bonus of 0 it reads 120.
    SetMarkup("tbh_shengli_exp", FormatText(levelWeal_ < 1 ? kExpMarkup : kExpWithBonusMarkup, Loot().exp, levelWeal_));
    SetText("lbl_shengli_gold", Loot().gold);
    Get("cav_rewards1")->SetTouchPassHere(true);
    AddDropsToFocus();

    heroInfoContents_ = ShowHeroes([] { return MakeRef<ui::HeroInfoContent>(); });
    // ShowHeroes builds its rows from this same list, so index i means the same hero in
    // heroInfoContents_ and toAddExp_. StepExperience relies on that.
    for (const auto& hero : HeroesOfArmy(true)) toAddExp_.push_back(ExpGainedBy(*hero, *lootItems_));

    if (stars_ < 1) return;
    // Hidden until the last star has landed; OnStarsShown brings them back.
    SetShown({kBackHolder, kEndHolder, kStatisticsButton}, false);
    ShowStars(stars_, 0);
}

// ---- Stars and bars

void BattleResultUI::ShowStars(int starNum, int currStar) {
    const auto star = Star(currStar);
    // Keeps the enlarged star centred on its place. At a scale of 3 the overhang is (3 - 1) / 2 =
    // 1, so a star 50 wide grows to 150 and is moved 50 to the left, leaving 50 too much on either
    // side.
    const float overhang = (kStarStartScale - 1) / 2;
    ui::ScaleEvenly(*star, kStarStartScale);
    ui::MoveBy(star, -overhang * star->Width(), -overhang * star->Height());
    star->SetVisible(true);

    const auto land = MakeRef<ui::ScaleAction>();
    land->SetScaleX(1);
    land->SetScaleY(1);
    land->SetArchorSize(MakeRef<ui::Rectangle2D>(star->Width(), star->Height()));
    land->SetDuration(kStarSeconds);
    land->SetTransitionsType(ui::Transitions::EASE_OUT);
    // Each landing starts the next star, so they never overlap. With three stars the calls run
    // with 0, 1 and 2, and after 2 the test 3 < 3 fails and OnStarsShown ends the chain.
    Follow(land->ActionFinishCallBack, [this, starNum, currStar] {
        ui::PlayEffectOnce(*StarEffect(currStar));
        app::MusicMgr::Instance().PlayUIEffectMusic("ui_shengli002");
        currStar + 1 < starNum ? ShowStars(starNum, currStar + 1) : OnStarsShown();
    });
    // Added last, when its target, duration and handler are all set.
    star->AddAction(land);
}

// Opens the gate for the bars in Update and restores the ways out, the back button only on a big
// stage. The guide comes last, because it shows the label hidden here and reshapes the end holder
// that has just been shown.
void BattleResultUI::OnStarsShown() {
    starEffectFinish_ = true;
    SetShown(kBackHolder, stage_->stageConfig->IsBigStage());
    SetShown({kEndHolder, kStatisticsButton}, true);
    SetShown("lbl_jieshu_yindao", false);
    if (IsEndGuided()) GuideToEnd();
}

void BattleResultUI::Update(float deltaTime) {
    Form::Update(deltaTime);
    if (!starEffectFinish_ || !IsOpen()) return;
    // The flag starts as false, so the first frame after the stars makes a step, the next one
    // rests, and so on.
    isStepFrame_ = !isStepFrame_;
    if (isStepFrame_) StepExperience();
}

// Fills one row at a time and does nothing once every row is done. Moving on to the next row takes
// a step of its own: with sums of 0 and 40, the first step only passes row 0 and the second starts
// on row 1.
void BattleResultUI::StepExperience() {
    if (startIndex_ >= toAddExp_.size()) return;
    if (toAddExp_[startIndex_] > 0) return heroInfoContents_[startIndex_]->update(toAddExp_[startIndex_]);
    ++startIndex_;
}

// ---- The tutorial

bool BattleResultUI::IsStage(const char* guideKey) const {
    return game::IsTutorialStage(stage_->stageConfig->ID, guideKey);
}

bool BattleResultUI::IsEndGuided() const {
    return IsResultGuided(stage_->stageConfig->ID) || (IsStepDue("GUIDE_INDEX_FORMATION") && IsStage("stage_9")) ||
           (IsStepDue("GUIDE_INDEX_HERO_SKILL") && IsStage("stage_4"));
}

// Makes the holder itself the button, with its own two faces, and hides the ordinary end button.
void BattleResultUI::GuideToEnd() {
    const auto showFace = [this](bool pressed) {
        SetPicture(kEndHolder, "/newcommon/", pressed ? "ui_guanka_dingbuanniu002" : "ui_guanka_dingbuanniu001",
                   ui::SkinStyle::IMAGE_STYLE_H_012, kGuidedEndClip);
    };
    showFace(false);
    OnPress(kEndHolder, showFace);
    OnTap(kEndHolder, [this] { EndAsGuided(); });
    Get(kEndHolder)->SetEnable(true);
    // The children no longer take touches, so a press anywhere on the holder belongs to the
    // holder.
    Get(kEndHolder)->SetEnableChildren(false);
    SetShown("lbl_jieshu_yindao", true);
    SetShown(kEndButton, false);
    // The column set in ResultForm::OnInit leads to the ordinary end button, which is now hidden,
    // so the focus is moved to the holder.
    Focus().Column({kStatisticsButton, kEndHolder, kStatisticsButton}).MoveTo(kEndHolder);

    // Only two stages have a hint of their own; every other guided stage, stage_4 among them, uses
    // the general one.
    const char* function = IsStage("stage_2")   ? "pve_guide_battle_result_2"
                           : IsStage("stage_9") ? "pve_guide_battle_result_9"
                                                : "pve_guide_battle_result";
    game::ShowHint(function, root, root);
}

// Leaves as usual first, so that after stage_11, with the recruiting step due, the mission screen
// opens after the map.
void BattleResultUI::EndAsGuided() {
    jiesuan();
    if (!IsStage("stage_11") || !IsStepDue("GUIDE_INDEX_HERO_RECRUIT")) return;
    game::CompleteStep("GUIDE_INDEX_PVE_6");
    // Set before the navigation, so that the tab is already chosen when the mission screen opens.
    app::TarvexLuaEngine::Lua()->DoString("DataManager.mission.showTabIndex=3");
    game::ScreenViewMgr::Instance().NavTo("StateMission");
}

}  // namespace tarvex::battle
