/*
 * Fills and turns the pages of the chapter map. `ShowTab` settles the difficulty, loads its
 * chapters, makes the page indexes and moves the pane. The pane then asks `MakePage` for the pages
 * it needs and reports to `OnPageStop` when it comes to rest. `TurnPage` and `JumpToPage` merely
 * ask the pane to move, so `chapterIndex_` names the old page until that stop. `InitPane` has to
 * run first, because the rest works through `pane_`.
 */
#include <algorithm>

#include "app/assets/loader_utils.h"
#include "app/sound/music_mgr.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/util/numbers.h"
#include "game/features/campaign/map/bobbing.h"
#include "game/features/campaign/map/chapter_panel.h"
#include "game/features/campaign/map/page_indexes.h"
#include "game/features/campaign/map/pve_ui.h"
#include "game/toolkit/controls/skinning.h"

namespace tarvex::game {
namespace {

using app::LoaderUtils;
using namespace campaign;

constexpr float kArrowBob = 12, kArrowBobSeconds = 1;
constexpr float kLongestTurnSeconds = 0.5f;
constexpr int kDots = 5;
constexpr float kDotsX = 50;
/// How far right of a stage's middle its marker is.
constexpr float kMarkerShift = 40;

void PlayPageSound() {
    app::MusicMgr::Instance().PlayUIEffectMusic("ui_fanye");
}

}  // namespace

void PvEUI::InitPane() {
    for (const char* button : {"btn_shangyiye", "btn_xiayiye"}) Get(button)->SetEnable(false);
    OnTap("cav_shangyiye", [this] { TurnPage(-1); });
    // Both the press and the release arrive here. Acting on the press alone keeps one touch from
    // turning two pages.
    OnPress("cav_xiayiye", [this](bool pressed) {
        if (pressed) TurnPage(1);
    });
    StartBobbing(*Get("cav_shangyiye"), kArrowBob, kArrowBobSeconds);
    StartBobbing(*Get("cav_xiayiye"), -kArrowBob, kArrowBobSeconds);

    pane_ = Get<ui::UIScrollPan>("scl_xuanguan");
    pane_->SetEnablePage(true);
    pane_->SetEnableElasticity(false);
    pane_->SetEnableScrollH(true);
    pane_->SetScrollMaxTime(kLongestTurnSeconds);
    // `column` is an index into `chapters_`, and the page goes back through the reference. If
    // `MakePage` throws, the error is logged and the reference stays as the pane passed it.
    Follow(pane_->OnChildEnterBounds, [this](int column, int, Ref<DisplayNode>& page) {
        if (makesPages_) CatchAndLog("The chapter map", [&] { page = MakePage(column); });
    });
    // A page that scrolls out is disposed, so `MakePage` has to build it anew when it returns.
    Follow(pane_->OnChildExitBounds, [](int, int, const Ref<DisplayNode>& page) { page->Dispose(); });
    Follow(pane_->OnStop, [this] {
        if (makesPages_) CatchAndLog("The chapter map", [this] { OnPageStop(); });
    });
}

// ---- The chapters ----

Chapter PvEUI::ShownChapter() const {
    return chapterIndex_ >= 0 && chapterIndex_ < Count(chapters_) ? At(chapters_, chapterIndex_) : nullptr;
}

void PvEUI::ShowTab() {
    const data::PvEData& progress = data::CurrentCampaign();
    ShowTab(progress.LastDiffType, progress.IsShowLast ? progress.LastChapterID : 0);
}

void PvEUI::ShowTab(Difficulty diffType, int chapterID) {
    CompleteDifficultyStep(diffType);
    if (Tables().GetFirstChapter(diffType) && !IsDifficultyOpen(diffType, ClosedTip::Difficulty)) {
        const Chapter shown = ShownChapter();
        // A closed difficulty leaves the tab on what is already shown. With nothing shown yet, the
        // next lower one is taken: 2 becomes 1, and 0 stays 0.
        diffType = static_cast<Difficulty>(shown ? shown->Diff : std::max(static_cast<int>(diffType) - 1, 0));
        if (shown) chapterID = shown->SceneID;
    }
    MarkDifficultyButton(static_cast<int>(diffType));
    InitChapters(diffType, chapterID);
    // This must come before `ShowAt`, because `OnPageStop` uses `pageIndexes_` without a null
    // check.
    ResetPageIndexes();
    if (chapters_.empty()) return;
    // `IndexOfChapter` matches a known id without asking whether that chapter is open, so a closed
    // one gives way to the chapter before it.
    if (chapterIndex_ > 0 && !CheckChapterOpenState(ShownChapter())) --chapterIndex_;
    pane_->ShowAt(chapterIndex_, 0, false);
}

// Reloads only for an empty list or another difficulty; otherwise it just finds the page. On
// either early return the old list, difficulty and index stay in force.
void PvEUI::InitChapters(Difficulty difficulty, int chapterID) {
    const Stage current = data::CurrentCampaign().GetCurrStage(difficulty);
    if (!current) {
        Debuger::Log("Pve stage is not exists . diffType:" + ToText(static_cast<int>(difficulty)));
        return ui::Toast(PVE, "pve_tip_1");
    }
    if (chapters_.empty() || difficulty != difficulty_) {
        const auto chapters = Tables().GetChapterConfigs(difficulty, current->ID);
        if (!chapters || chapters->empty()) return ui::Toast(PVE, "pve_tip_2");
        chapters_ = *chapters;
        difficulty_ = difficulty;
        // The pane asks for its first page at once, but `ShowTab` is about to choose the page, and then it asks again.
        makesPages_ = false;
        pane_->ClearGrid(false);
        // One row, with a column for each chapter up to the last open one: if that is index 3 of
        // six chapters, the pane gets 4 pages.
        pane_->Initialize(pane_->Width(), pane_->Height(), 1, LastOpenIndex() + 1);
        makesPages_ = true;
    }
    chapterIndex_ = IndexOfChapter(chapterID);
}

int PvEUI::IndexOfChapter(int chapterID) const {
    const auto found = std::ranges::find_if(chapters_, [&](const Chapter& each) { return each->SceneID == chapterID; });
    return found != chapters_.end() ? static_cast<int>(found - chapters_.begin()) : LastOpenIndex();
}

int PvEUI::LastOpenIndex() const {
    // An empty list gives -1. Index 0 is not tested, so a list with chapters gives at least 0.
    // With indexes 3 and 4 of five closed, the result is 2.
    int index = Count(chapters_) - 1;
    while (index > 0 && !CheckChapterOpenState(At(chapters_, index))) --index;
    return index;
}

// ---- Paging ----

void PvEUI::ResetPageIndexes() {
    if (pageIndexes_) pageIndexes_->RemoveFromParent(true);
    pageIndexes_ = MakeRef<VxUIPvEPageIndexes>(chapterIndex_, Count(chapters_), kDots);
    ui::MoveBy(pageIndexes_, kDotsX, (root->Height() - pageIndexes_->Height()) / 2);
    pageIndexes_->OnIndexClicked = WhileOpen([this](int page) { JumpToPage(page); });
    Get("cav_beijing")->AddChild(pageIndexes_);
}

Ref<VxUIPvEChapterPanel> PvEUI::ShownPanel() const {
    // The page is the second argument here, but the first in `ShowAt` and in the pane's enter
    // callback.
    return As<VxUIPvEChapterPanel>(pane_->GetGridAt(0, chapterIndex_));
}

Ref<VxUIPvEChapterPanel> PvEUI::MakePage(int index) {
    const auto panel = MakeRef<VxUIPvEChapterPanel>(At(chapters_, index), difficulty_, pane_->Bounds()->Size());
    // A rebuilt panel has lost its pressed look, so the chosen node gets it back, if this page has
    // that node.
    if (const auto node = panel->NodeAt(currentSelect_)) node->SetPressed(true);
    // The markers do not scroll with the pages.
    markers_->RemoveAllChildren(true);
    return panel;
}

void PvEUI::TurnPage(int by) {
    PlayPageSound();
    const int next = chapterIndex_ + by;
    // While the pane is still moving, `chapterIndex_` is the page it left, and a second turn would
    // count from there.
    if (next < 0 || next >= Count(chapters_) || pane_->IsAutoScrolling()) return;
    if (by < 0 || CheckChapterOpenState(At(chapters_, next), ClosedTip::Chapter)) pane_->ShowAt(next, 0, true);
}

void PvEUI::JumpToPage(int index) {
    PlayPageSound();
    if (pane_->IsAutoScrolling()) return;
    if (CheckChapterOpenState(At(chapters_, index), ClosedTip::Chapter)) pane_->ShowAt(index, 0, false);
}

void PvEUI::OnPageStop() {
    chapterIndex_ = pane_->GetCurrentPage();
    const Chapter chapter = ShownChapter();
    if (!chapter) return;
    SetShown("cav_shangyiye", chapterIndex_ > 0);
    // Closed chapters count too, so the arrow stays on the last open page, where a press reaches
    // the check in `TurnPage`.
    SetShown("cav_xiayiye", chapterIndex_ + 1 < Count(chapters_));
    SetText("lbl_zhang", chapter->SceneName);
    pageIndexes_->UpdateIndex(chapterIndex_);

    isNowGuild_ = CheckShowGuild();
    const Stage current = CurrentStage();
    if (!isNowGuild_ && current && current->ChapterID == chapter->SceneID) UpdateTargetFlag(current);
    // A script's error must not keep the chests from the player.
    CatchAndLog("The chapter map", [this] { initGuide(); });
    // Guarded apart from the guide, so that an error in one does not stop the other.
    CatchAndLog("The chapter map", [this] { PlayStory(); });

    // `ShowTab` without arguments reads this place back when `IsShowLast` is set.
    data::PvEData& progress = data::CurrentCampaign();
    progress.LastDiffType = difficulty_;
    progress.LastChapterID = chapter->SceneID;
    ReqRewardInfo();
}

// ---- The chosen stage ----

void PvEUI::updatePanelItemUI(int position, bool selected) {
    const Ref<VxUIPvEChapterPanel> panel = ShownPanel();
    const Ref<VxUIPvEStageNode> node = panel ? panel->NodeAt(position) : nullptr;
    if (!node) return;
    if (selected) UpdateTargetFlag(node->Stage());
    node->SetPressed(selected);
}

void PvEUI::UpdateTargetFlag(const Stage& stage) {
    // The picture is loaded for its width alone. Without it the markers already on the map stay
    // where they are.
    const Ref<ui::Image> stagePicture = LoaderUtils::LoadImage(kStagePictures, stage->StagePNG);
    if (!stagePicture) return;
    for (const char* name : {"imgFlag", "imgBuff"}) markers_->RemoveChild(name, true);
    const auto add = [this](const char* name, const Ref<ui::UEImageBox>& marker) {
        marker->SetName(name);
        markers_->AddChild(marker);
        StartBobbing(*marker);
    };

    const ui::Point2D place = stage->LocationParsed.value_or(ui::Point2D());
    const auto flag = MakePicture(LoaderUtils::LoadImage(data::Constants::PATH_COMMON_TV, "ui_jiantou_down"));
    // For a place at (200, 300), a picture 101 wide and a flag of 40 by 60, x is 200 + 30 + 40 =
    // 270. An ordinary stage gets y = 240, with the flag wholly above the place; a big one gets
    // 270, with the flag reaching halfway into the picture.
    flag->SetLocation(place.x + std::trunc((ui::SizeOf(stagePicture).width - flag->Width()) / 2) + kMarkerShift,
                      place.y - (stage->IsBigStage() ? std::trunc(flag->Height() / 2) : flag->Height()));
    add("imgFlag", flag);

    if (data::CurrentCampaign().chapterInfo->buff <= 0 || stage->BattleBuffDo != 1) return;
    const Ref<ui::Image> buff = LoaderUtils::LoadImage(kPictures, "ui_guanka_buff");
    add("imgBuff", MakePicture(buff, flag->X(), flag->Y() - ui::SizeOf(buff).height));
}

}  // namespace tarvex::game
