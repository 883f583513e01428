/*
 * Shows a chapter's story and three chests, and lets the player claim what the stars have earned.
 * Opening the form asks the server for the claims; TakeView keeps the answer in `rewardData_` and
 * picks a tab, and UpdateRewardState draws marks, labels and button from it. ReqAward tests the
 * chosen chest and starts the claim, OnAwardSuc comes back when it has succeeded, and ShowClaimed
 * marks the chest in the kept answer. Until the first answer arrives `rewardData_` is null, and
 * the labels stay empty.
 */
#include "game/features/campaign/map/chapter_awards.h"

#include <array>

#include "app/sound/music_mgr.h"
#include "core/reflection/describe.h"
#include "core/text/unicode.h"
#include "game/data/tables/props_tables.h"
#include "game/features/campaign/map/award_item.h"
#include "game/features/campaign/map/pve_ui.h"
#include "game/navigation/tutorial_steps.h"
#include "game/session/services/pve_session.h"
#include "game/toolkit/forms/resting_button.h"
#include "platform/engine/waits.h"

namespace tarvex::game {
namespace {

using namespace campaign;
using Award = Ref<data::DropItemInfo>;
using protocol::ChapterRewardView;

/// The tutorial's step for each tab.
constexpr std::array kClaimSteps = {"GUIDE_INDEX_PVE_CHAPTER_AWARD_10", "GUIDE_INDEX_PVE_CHAPTER_AWARD_15",
                                    "GUIDE_INDEX_PVE_CHAPTER_AWARD_25"};
constexpr int kColumns = 2;
constexpr size_t kLettersPerFrame = 2;

class PvEItemAwardsAdapter final : public ui::VxUICollectionAdapter<Award> {
    Ref<ui::DisplayNode> CreateItem() override { return MakeRef<PvEAwardItem>(); }
    /// The cells handle their own touches.
    Ref<ui::DisplayNode> GetClickableNode(const Ref<ui::DisplayNode>&) override { return {}; }
    void ParseData(const Ref<ui::DisplayNode>& item, const Award& award, int) override {
        Cast<PvEAwardItem>(item)->SetAward(award);
    }
};

}  // namespace

VxUIPvEChapterCompleteAwards::VxUIPvEChapterCompleteAwards(const Ref<PvEUI>& parentUI, Chapter chapter)
    : Form("guanka/ui_guanka_xuanze_tongguanjiangli", kPopup | kDimmed),
      parentUI_(parentUI),
      chapter_(std::move(chapter)) {}

void VxUIPvEChapterCompleteAwards::OnInit() {
    // The flag is read at the time of the tap, so both ways to close wait while a story is being
    // typed.
    const auto close = [this] {
        if (closesOnTap_) Close();
    };
    OnTap("btn_qianjin", close);
    OnPress("cav_beijing", [close](bool pressed) {
        if (pressed) close();
    });
    OnTap("btn_lingqu", [this] { ReqAward(); });

    const int mostStars = Tables().GetTotalStar(static_cast<Difficulty>(chapter_->Diff), chapter_->SceneID);
    SetText("lbl_xingshu01", FormatText("（{0}/{1}", StarsIn(chapter_), mostStars));
    SetText("tbn_tgjl01", Msg(PVE, "pve_txt_37", chapter_->AwardStarLV1));
    SetText("tbn_tgjl02", Msg(PVE, "pve_txt_37", chapter_->AwardStarLV2));
    ShowStory(chapter_->Story());

    grid_ = MakeRef<ui::VxUIVScrollGrid<Award>>();
    grid_->SetColumnNum(kColumns);
    grid_->SetEnableElasticity(false);
    grid_->Init({}, MakeRef<PvEItemAwardsAdapter>(), Get("scl_jiangli"));
    // Bound after the grid exists, because choosing a tab fills the grid. Whoever selects a tab
    // thereby also redraws the chests' state.
    tabs_.Bind(*this, {"tbn_tgjl01", "tbn_tgjl02", "tbn_tgjl03"}, [this](int tab) {
        grid_->ResetData(ChestOf(tab).Contents());
        UpdateRewardState();
    });
    // Shows the first chest's contents at once; the first answer may then move to a later chest.
    ShowTab(0);
}

void VxUIPvEChapterCompleteAwards::OnShow() {
    Form::OnShow();
    AskForClaims();
    // A claim whose answer was lost may have been paid.
    OnReload([this] { AskForClaims(); });
    ShowStepIfDue("GUIDE_INDEX_PVE_1", "pve_guide_guanka_award", root);
}

void VxUIPvEChapterCompleteAwards::ShowWhenChapterOver(Action onClose) {
    // Shown first, since OnInit writes the chapter's opening story into the same box and would
    // otherwise cover the closing one.
    if (!IsOpen()) Show();
    onWindowClose_ = std::move(onClose);
    ShowStory(chapter_->Story2());
}

void VxUIPvEChapterCompleteAwards::OnFadeoutEnd() {
    // Emptied before it runs, so the handler is called once, and one that it sets itself for a
    // later closing is kept.
    if (const Action handler = std::exchange(onWindowClose_, {})) handler();
}

// ---- The story ----

void VxUIPvEChapterCompleteAwards::ShowStory(const std::string& text) {
    SetText("tbx_juqing", text);
}

// The text is taken by value because the routine goes on after its caller has returned. It is cut
// as UTF-16, as a cut between UTF-8 bytes could split a letter. Seven letters appear as 2, 4, 6
// and 7 over four frames: substr stops at the end by itself.
Routine VxUIPvEChapterCompleteAwards::ShowStoryOneByOne(std::string txt) {
    const std::u16string letters = ToUtf16(txt);
    closesOnTap_ = false;
    for (size_t shown = 0; shown < letters.size(); shown += kLettersPerFrame) {
        ShowStory(ToUtf8(letters.substr(0, shown + kLettersPerFrame)));
        co_await engine::NextFrame();
    }
    closesOnTap_ = true;
}

// ---- The chests ----

void VxUIPvEChapterCompleteAwards::ShowTab(int tabIndex) {
    tabs_.Select(tabIndex);
}

void VxUIPvEChapterCompleteAwards::AskForClaims() {
    rpc::PvESession::GetCompleteAwardInfo(chapter_->SceneID,
                                          WhileOpen([this](const Ref<ChapterRewardView>& view) { TakeView(view); }));
}

void VxUIPvEChapterCompleteAwards::TakeView(const Ref<ChapterRewardView>& view) {
    // Later answers, as after a reconnection, leave the player the tab that he has chosen.
    if (std::exchange(rewardData_, view)) return UpdateRewardState();
    // Tried from the last chest down, so the highest one that is ready wins, and the first is
    // shown when neither of the others is.
    const int best = ChestOf(2).IsReady() ? 2 : ChestOf(1).IsReady() ? 1 : 0;
    // ShowTab redraws through the tabs' callback; only a tab that is already chosen needs the
    // direct call.
    best == tabs_.Current() ? UpdateRewardState() : ShowTab(best);
}

void VxUIPvEChapterCompleteAwards::UpdateRewardState() {
    const int shown = tabs_.Current();
    for (int tab = 0; tab < kChests; ++tab) {
        const Chest chest = ChestOf(tab);
        SetShown("img_tgjltx0" + ToText(tab + 1), tab == shown ? chest.IsClaimable() : chest.IsReady());
        const char* state = chest.IsClaimed() ? "state_achieved" : "state_unachieve";
        // Before an answer is there, an empty label avoids calling a chest unachieved that may
        // have been claimed.
        SetText("lbl_txt0" + ToText(tab + 1), rewardData_ ? Msg(STATE, state) : "");
    }
    const Chest chest = ChestOf(shown);
    SetShown("img_yilingqu", chest.IsClaimed());
    Get("btn_lingqu")->SetDisable(!chest.IsClaimable());
    if (chest.IsClaimable()) ShowStepIfDue(At(kClaimSteps, shown), "pve_chapter_award_receive", root);
}

void VxUIPvEChapterCompleteAwards::ReqAward() {
    // Without an answer nothing can be said about the chest, so the tap asks for it again and
    // claims nothing.
    if (!rewardData_) return AskForClaims();
    const int tab = tabs_.Current();
    const Chest chest = ChestOf(tab);
    if (chest.IsClaimed()) return ui::Toast(PVE, "pve_tip_11");
    if (!chest.IsClaimable()) return ui::Toast(PVE, "pve_tip_10", chest.StarsNeeded());
    CompleteStepIfDue(At(kClaimSteps, tab));
    // Remembered before the claim starts: OnAwardSuc is given no tab, and the player may have
    // changed to another meanwhile.
    claimedTab_ = tab;
    chest.Claim(*this);
}

void VxUIPvEChapterCompleteAwards::OnAwardSuc() {
    // Taken out and cleared, so a repeated call, or one without a claim from this form, does
    // nothing.
    const std::optional<int> tab = std::exchange(claimedTab_, {});
    if (!tab) return;
    // Levels count from 1 and tabs from 0: tab 2 is level 3.
    ShowClaimed(chapter_->SceneID, *tab + 1);
    app::MusicMgr::Instance().PlayUIEffectMusic("ui_chouka001");
    ChestOf(*tab).Announce();
    const Ref<PvEUI> map = parentUI_.Lock();
    // The map may have been closed or turned to another chapter, for which these claims would be
    // wrong.
    if (map && map->IsOpen() && map->ShownChapter()->SceneID == chapter_->SceneID) map->UpdateClearState(rewardData_);
}

void VxUIPvEChapterCompleteAwards::ShowClaimed(int chapterID, int level) {
    if (chapterID != chapter_->SceneID) return;
    // Marked even while the form is closed, so that the kept answer stays right; only the drawing
    // below needs it open.
    ChestOf(level - 1).MarkClaimed();
    if (!IsOpen()) return;
    UpdateRewardState();
    ui::LetRest(Get("btn_lingqu"));
}

bool VxUIPvEChapterCompleteAwards::OnKey(Key key) {
    if (key != Key::Left && key != Key::Right) return false;
    // Held between 0 and 2. Right on the last tab stays at 2 and selects nothing, yet the key
    // still counts as handled.
    const int next = std::clamp(currentSelect_ + (key == Key::Right ? 1 : -1), 0, kChests - 1);
    if (std::exchange(currentSelect_, next) != next) ShowTab(next);
    return true;
}

void VxUIPvEChapterCompleteAwards::Describe() {
    using T = VxUIPvEChapterCompleteAwards;
    Class<T, VxUIFormBase>("VxUIPvEChapterCompleteAwards")
        .Method("ShowWhenChapterOver", &T::ShowWhenChapterOver)
        .Method("ShowTab", &T::ShowTab)
        .Method("ShowStoryOneByOne", [](T& form, const std::string& txt) { form.Run(form.ShowStoryOneByOne(txt)); })
        .Method("OnAwardSuc", &T::OnAwardSuc);
}

}  // namespace tarvex::game
