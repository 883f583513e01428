/*
 * Runs the map's two layers, its keys and its way in and out. OnInit wires the buttons, then Show
 * turns to a page and decides which layer the player sees, which the tutorial can override through
 * guideFlag_. From there buttons and keys meet in the same methods: ChooseDifficulty goes down to
 * the chapters, OnEscape climbs back to the choice, and GoBack notes the place before leaving.
 * Describe publishes the methods that scripts may call.
 */
#include "game/features/campaign/map/pve_ui.h"

#include <array>

#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/util/numbers.h"
#include "game/battle/battle.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/features/campaign/map/bobbing.h"
#include "game/features/campaign/map/chapter_awards.h"
#include "game/features/campaign/map/chapter_panel.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/screen_names.h"
#include "game/toolkit/player/stamina.h"

namespace tarvex::game {
namespace {

using namespace campaign;

struct DifficultyControls {
    const char *button, *card;
    /// Where the lord's head hovers on the card.
    float headY;
};
// The order must follow the values of Difficulty, because an index into this array is cast to one
// and back.
constexpr std::array<DifficultyControls, 3> kDifficulties = {{{"btn_easy", "cav_select_easy", -210},
                                                              {"btn_normal", "cav_select_normal", -230},
                                                              {"btn_hard", "cav_select_hard", -270}}};
/// The last two digits of a chapter's id are its number.
constexpr int kChapterNumbers = 100;

}  // namespace

// The difficulty is forced into -1 to 2, so 7 becomes 2 and -5 becomes -1, which stands for none
// chosen yet.
PvEUI::PvEUI(bool isFirstOccupy, int showDifficulty)
    : Form("guanka/ui_guanka_xuanze_tongyong"), currentType_(std::clamp(showDifficulty, -1, Count(kDifficulties) - 1)) {
    // The flag is raised here but not lowered, so news that an earlier map has not announced
    // survives opening another one.
    IsOccupationNew() |= isFirstOccupy;
}

void PvEUI::OnInit() {
    markers_ = Get("cav_flag");
    markers_->SetEnable(false);
    ShowSelectionLayer(true);
    SetText("lbl_zhang", "");
    SetShown({"img_guang", "img_baoxiangtixing"}, false);
    Get<ui::UIGauge>("gag_star")->SetShowText(false);

    OnTap("btn_fanhui", [this] { GoBack(); });
    OnTap("btn_guanbi", [this] {
        GoBack();
        ScreenViewMgr::Instance().NavTo(kCityScreen);
    });
    OnTap("btn_tongguanbaoxiang", [this] {
        // A difficulty without chapters has nothing to open, and the tap is ignored.
        if (const Chapter chapter = ShownChapter()) OpenAwards(chapter);
    });
    for (int i = 0; i < Count(kDifficulties); ++i) {
        OnTap(At(kDifficulties, i).button, [this, i] { ChooseDifficulty(static_cast<Difficulty>(i)); });
    }
    Watch(&data::ItemData::itemChanged, [this] { ui::ShowStamina(*this); });
    // A chest whose answer was lost may have been opened, or never have been asked for.
    OnReload([this] {
        // Forgetting the requests lets ClaimHighestChest ask again. It would otherwise stop at the
        // first claimable chest already in the set.
        askedChests_.clear();
        // ReqRewardInfo reads the chapter's id without a check, so it must not run when there is
        // no chapter.
        if (ShownChapter()) ReqRewardInfo();
    });
    // The story manager outlives the map, so an action left waiting by an earlier map is dropped
    // before this one starts.
    battle::StoryManager::Instance().OnStoryStop = {};
    InitPane();
}

void PvEUI::Show() {
    // Turning to a page can lead the tutorial to leave the map. This reference keeps the form
    // alive, as its fields are read again further down.
    const auto keepAlive = Self();
    Form::Show();
    CatchAndLog("The chapter map", [this] {
        ShowTab();
        CompleteOpeningStep();
    });
    // The choice stays up when no difficulty was given or when the tutorial has just turned to it.
    // A type of -1 then shows the card of difficulty 0.
    if (currentType_ < 0 || guideFlag_) {
        ShowCardOf(std::max(currentType_, 0));
    } else {
        ShowSelectionLayer(false);
    }
}

void PvEUI::OnClose() {
    Form::OnClose();
    awardsForm_.Close();
    // A story that is still being told ends with the map.
    if (battle::StoryManager& stories = battle::StoryManager::Instance(); stories.IsTalking()) stories.Dispose();
}

// ---- The two layers ----

void PvEUI::ShowSelectionLayer(bool shown) {
    // IsChoosingDifficulty reads the visibility of cav_select, so this switch is also the state
    // that the keys go by.
    SetShown("cav_select", shown);
    SetShown("cav_beijing", !shown);
}

void PvEUI::MarkDifficultyButton(int difficulty) {
    // The chosen button wears its disabled skin, and can still be pressed.
    for (int i = 0; i < Count(kDifficulties); ++i) Get(At(kDifficulties, i).button)->SetDisable(i == difficulty);
}

void PvEUI::updateDifficultyUI(int difficulty, bool shown) {
    const DifficultyControls& controls = At(kDifficulties, difficulty);
    // Hiding passes -1, which matches no button and so clears the mark from all three.
    MarkDifficultyButton(shown ? difficulty : -1);
    SetShown(controls.card, shown);
    const Stage stage = data::CurrentCampaign().GetCurrStage(static_cast<Difficulty>(difficulty));
    // Without a current stage the card still shows, but its text and head are left as they were.
    if (!shown || !stage) return;

    const Controls card = Within(controls.card);
    const bool isMale = static_cast<int>(data::CurrentRole().roleView->sex) != 0;
    // A chapter id of 305 is shown as chapter 5.
    card.SetText("lbl_stage", Msg(PVE, "pve_tip_90", stage->ChapterID % kChapterNumbers) + " " + stage->Name);
    card.SetPicture("player_head", data::Constants::PATH_COMMON_TV, isMale ? "ui_gguanqia_txn" : "ui_gguanqia_txv");
    const Ref<ui::UICompment> head = card.Get("cav_head");
    head->SetY(controls.headY);
    StartBobbing(*head);
}

void PvEUI::ShowCardOf(int difficulty) {
    // Hiding comes first because it also clears the button's mark, which showing then sets. For
    // the same difficulty the pair simply redraws the card.
    if (currentType_ >= 0) updateDifficultyUI(currentType_, false);
    currentType_ = difficulty;
    updateDifficultyUI(difficulty, true);
}

void PvEUI::ChooseDifficulty(Difficulty difficulty) {
    if (!IsDifficultyOpen(difficulty, ClosedTip::Difficulty)) return;
    // The difference turns a direct choice into a step: from 0 to 2 it steps by 2. Choosing the
    // difficulty already shown steps by 0 and changes nothing.
    StepDifficulty(static_cast<int>(difficulty) - currentType_);
    ShowSelectionLayer(false);
    ShowTab(difficulty, 0);
}

// ---- Leaving ----

void PvEUI::GoBack() {
    // The place is noted first, while the map is still there to be asked which chapter it shows.
    RememberPlace();
    ScreenViewMgr::Instance().GoBackFrom(*this);
}

void PvEUI::RememberPlace() const {
    const Chapter chapter = ShownChapter();
    data::PvEData& progress = data::CurrentCampaign();
    progress.LastDiffType = difficulty_;
    // An id of 0 stands for no particular chapter, as it does for ShowTab.
    progress.LastChapterID = chapter ? chapter->SceneID : 0;
    progress.IsShowLast = true;
}

// ---- Keys ----

void PvEUI::OnEscape() {
    if (IsChoosingDifficulty()) return GoBack();
    ShowSelectionLayer(true);
    ShowCardOf(currentType_);
}

bool PvEUI::OnKey(Key key) {
    if (key == Key::Up || key == Key::Down) {
        TurnPage(key == Key::Up ? -1 : 1);
        // Position 0 is the latest open stage, so a page turned by key starts from there.
        currentSelect_ = 0;
    } else if (key == Key::Left || key == Key::Right) {
        const int toTheRight = key == Key::Right ? 1 : -1;
        // The stages are listed from the latest, which lies rightmost.
        IsChoosingDifficulty() ? StepDifficulty(toTheRight) : StepStage(-toTheRight);
    } else if (key == Key::Space && IsChoosingDifficulty()) {
        ChooseDifficulty(static_cast<Difficulty>(currentType_));
    } else if (const auto panel = ShownPanel(); key == Key::Space && panel) {
        // NodeAt is empty on a page without open stages, and the key then does nothing.
        if (const auto node = panel->NodeAt(currentSelect_)) node->Enter();
    }
    // Other keys count as handled even when they had no effect.
    return key != Key::Escape;
}

void PvEUI::StepDifficulty(int by) {
    const int next = std::clamp(currentType_ + by, 0, Count(kDifficulties) - 1);
    if (next != currentType_) ShowCardOf(next);
}

void PvEUI::StepStage(int by) {
    const Ref<VxUIPvEChapterPanel> panel = ShownPanel();
    if (!panel) return;
    // With no open stages the upper bound is -1 and the outer maximum brings it back to 0.
    // std::clamp may not be given such crossed bounds.
    const int next = std::max(0, std::min(currentSelect_ + by, panel->getStageLength() - 1));
    if (next == currentSelect_) return;
    // The exchange stores the new position and hands back the old one, which is released before
    // the new one is pressed.
    updatePanelItemUI(std::exchange(currentSelect_, next), false);
    updatePanelItemUI(next, true);
}

void PvEUI::Describe() {
    using T = PvEUI;
    // Scripts find the methods by these strings, so renaming a method in C++ must leave its string
    // alone.
    Class<T, VxUIFormBase>("PvEUI")
        .Constructor<bool, int>()
        .Method("ShowTab", Overload<>(&T::ShowTab))
        .Method("ShowTab", Overload<Difficulty, int>(&T::ShowTab))
        .Method("ResetPageIndexes", &T::ResetPageIndexes)
        .Method("UpdateClearState", &T::UpdateClearState)
        .Method("OnAwardSuc", &T::OnAwardSuc)
        .Method("OnSweepSuccess", &T::OnSweepSuccess)
        .Method("OnExit", &T::OnExit)
        .Method("ReqBuyChapterChallengeTimes", &T::ReqBuyChapterChallengeTimes)
        .Method("GetTotalValidClearTimes", &T::GetTotalValidClearTimes)
        .StaticMethod("CheckFirstChapter", &CheckFirstChapter);
}

}  // namespace tarvex::game
