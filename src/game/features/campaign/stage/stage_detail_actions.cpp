/*
 * Keeps today's record of a campaign stage and carries out what the player may do with it: fight,
 * sweep, levy or challenge the occupier, and buy tries or stamina. LoadRecord shows what the
 * progress already knows and fetches the rest; TakeRecord writes the reply into record_ and
 * redraws. The button actions call EnsureRecord before they read record_, then check tries and
 * stamina, and only then send a request. Since record_ may be the progress's own object, counts
 * are changed in place and not in a copy.
 */
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "game/battle/battle.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/formation/formation.h"
#include "game/data/formation/formation_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/role_tables.h"
#include "game/features/campaign/stage/small_forms.h"
#include "game/features/campaign/stage/stage_detail.h"
#include "game/features/formation/formation.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/async_task.h"
#include "game/session/services/pve_session.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/forms/purchase_dialogs.h"
#include "game/toolkit/forms/resting_button.h"
#include "game/toolkit/player/stamina.h"
#include "ui/render/stage/loading.h"

namespace tarvex::game {
namespace {

using namespace campaign;
using data::CurrentRole;
using protocol::CopyChallengeResultView;
using protocol::SmallCopyViewWithWarmup;
using rpc::PvESession;
using ui::Loading;
using ui::Script;
using ui::Toast;

constexpr int kPurchaseType = 1;
/// What the script of the warm-up's award is told, twice.
constexpr int kWarmupWins = 5;

// Adds in 64 bits and clamps, so the 16-bit count can neither wrap nor go below zero: 0 tries and
// a count of -1 stay 0, and 32760 with 10 more gives 32767.
void AddChallenges(protocol::SmallCopyView& record, int count) {
    record.challengeTime =
        static_cast<int16_t>(std::clamp<int64_t>(int64_t{record.challengeTime} + count, 0, INT16_MAX));
}

void OfferVip() {
    const auto answer = [](bool ok) {
        if (!ok) return;
        // Set before the navigation, so that the flag is in place by the time StateVIP opens.
        Script::Global("DataManager.vip").Set("changeToVip", true);
        ScreenViewMgr::Instance().NavTo("StateVIP");
    };
    ui::ComfirmPop::Popup(Msg(PVE, "pve_tip_41"), Msg(PVE, "pve_tip_42"), answer, /*nocancel=*/false,
                          /*isShowcross=*/false, Msg(PVE, "pve_tip_44"), Msg(PVE, "pve_tip_43"));
}

}  // namespace

// ---- Today's record ----

void VxUIPvEStageDetail::LoadRecord() {
    data::PvEData& progress = data::CurrentCampaign();
    // Reading the flag also clears it, so the award is shown once. With offersWarmup_ off, a duel
    // that the coming reply brings is not offered by challege.
    if (std::exchange(progress.IsShowWarmupWin, false)) {
        offersWarmup_ = false;
        Adopt(Script::Module("script.State.StatePvE.PvEPKAwardUI").Call("Show", kWarmupWins, kWarmupWins));
    }
    const auto known = progress.GetStageView(difficulty_, mStageConfig()->ID);
    if (!known) return ReqStageInfo();
    // Shares the object instead of copying it: what TakeRecord and AddChallenges write later is
    // seen by the progress too.
    record_ = known->smallView;
    UpdateUI();
    // With something to show, the request may be dropped.
    FetchRecord(rpc::AsyncTask::TASK_FLAG_SHOWLOADING);
}

void VxUIPvEStageDetail::ReqStageInfo() {
    FetchRecord(rpc::AsyncTask::kDefaultFlags);
}

void VxUIPvEStageDetail::FetchRecord(int requestFlags) {
    // The lambda holds a bare `this`, so it must go out through WhileOpen: the reply may come
    // after the form has closed.
    const auto take = [this](const Ref<SmallCopyViewWithWarmup>& reply) { TakeRecord(*reply); };
    PvESession::GetStage(mStageConfig()->ID, WhileOpen(take), requestFlags);
}

void VxUIPvEStageDetail::TakeRecord(const SmallCopyViewWithWarmup& reply) {
    if (!reply.warmupViews.empty()) {
        // Only the first duel is kept, marked with this form's stage, until challege takes it. A
        // reply without duels leaves an earlier one in place.
        warmup_ = reply.warmupViews.front();
        warmup_->currStageID = mStageConfig()->ID;
    }
    // On the first reply record_ becomes the reply's own view, so the copy below changes nothing
    // and the cost is the reply's.
    if (!record_) record_ = reply.copyView;
    // Changed in place, since the progress may share it. The cost stays as first known.
    const int cost = record_->needMilitaryOrder;
    *record_ = *reply.copyView;
    // If the record held a cost of 6 and the reply says 10, the copy has just written 10 and this
    // puts 6 back. HasStamina then checks against the 6.
    record_->needMilitaryOrder = cost;
    UpdateUI();
    // An open offer of more tries may name the price of another purchase.
    if (const auto offer = ui::KeyWindows::Newest<PvEBuyConfirmUI>(); offer && offer->Bought() != record_->resetCount) {
        // The old offer goes first, then a new one is worked out from the new resetCount. If no
        // further purchase is possible, BuyChallegeTimes ends in a message or the VIP offer
        // instead.
        offer->Close();
        BuyChallegeTimes();
    }
}

// Callers give up on false, and nothing resumes the action when the reply arrives: the player has
// to press again.
bool VxUIPvEStageDetail::EnsureRecord() {
    if (!record_) ReqStageInfo();
    return record_ != nullptr;
}

// Needs a record. The occupier is known by role name, not by id.
bool VxUIPvEStageDetail::IsOccupier() const {
    return record_->hasAllStar && record_->firstAllStar == CurrentRole().roleView->name;
}

// Reads record_ unchecked, so EnsureRecord must have succeeded first. The same holds for
// HasStamina.
bool VxUIPvEStageDetail::HasChallenge() const {
    if (record_->challengeTime < 1) Toast(PVE, "pve_tip_7");
    return record_->challengeTime >= 1;
}

// Holding exactly the cost is enough. Callers ask this last, so that nobody is offered stamina for
// a fight or sweep that something else already rules out. Buying does not resume the action.
bool VxUIPvEStageDetail::HasStamina() {
    if (ui::HeldStamina() >= record_->needMilitaryOrder) return true;
    Ask(Msg(PVE, "pve_tip_53"), Msg(PVE, "pve_tip_54"), [this] { ReqBuyVit(); });
    return false;
}

// ---- Fighting ----

void VxUIPvEStageDetail::challege() {
    if (!EnsureRecord()) return;
    // The duel is taken out whether or not it is offered, so the next press goes on to the fight.
    // When offersWarmup_ is off, this same press does.
    if (const auto warmup = std::exchange(warmup_, {}); warmup && offersWarmup_) {
        Adopt(Script::Module("script.State.StatePvE.PvEPKDialog")
                  .Call("Show", RefTo(this), warmup, mStageConfig()->Name));
    } else if (HasChallenge() && HasStamina()) {
        ReqStartChallenge(data::CurrentFormations().GetDefaultFormation());
    }
}

// An exception while sending is logged and the request is tried once more; a second one leaves
// this method. A failure reported later through the callback only stops the wait and is not
// retried.
void VxUIPvEStageDetail::ReqStartChallenge(const Ref<data::Formation>& f) {
    try {
        SendChallenge(f);
    } catch (const Exception& error) {
        EngineLog::Error(error.what());
        SendChallenge(f);
    }
}

void VxUIPvEStageDetail::SendChallenge(const Ref<data::Formation>& formation) {
    // Takes whatever arguments it is given, so that it can serve as the failure handler and also
    // be called with none.
    const auto stopWaiting = [wait = Loading::StartLoading()](const auto&...) {
        if (wait) wait->Stop();
    };
    // A weak reference and not WhileOpen, because the reply has work to do even without the form:
    // the loading display must still be stopped.
    const auto onReply = [weak = WeakTo(this), formation, stopWaiting](const Ref<CopyChallengeResultView>& reply) {
        const Ref<VxUIPvEStageDetail> form = weak.Lock();
        form && form->IsOpen() ? form->StartBattle(reply, formation) : stopWaiting();
    };
    try {
        PvESession::StartChallenge(difficulty_, formation->id, mStageConfig()->ID, onReply, stopWaiting);
    } catch (...) {
        // The wait ends before the exception goes on, since the second attempt in
        // ReqStartChallenge starts one of its own.
        stopWaiting();
        throw;
    }
}

void VxUIPvEStageDetail::StartBattle(const Ref<CopyChallengeResultView>& reply, const Ref<data::Formation>& formation) {
    data::PvEData& progress = data::CurrentCampaign();
    progress.LastDiffType = difficulty_;
    progress.LastChapterID = mStageConfig()->ChapterID;
    progress.IsShowLast = true;
    // An earlier battle has used up the stage's monsters.
    stage_->Load();
    battle::BattleMgr::Instance().TroopsPVEInit(reply, formation, stage_, reply->buff);
}

std::string VxUIPvEStageDetail::KEY_FORMATION() {
    // The role's id keeps the formations of several roles apart: id "17" gives "17-pve".
    return CurrentRole().roleView->id + "-pve";
}

void VxUIPvEStageDetail::OnBattlePrepareConfirm(const Ref<data::Formation>& f) {
    FinishBattlePrepare(KEY_FORMATION(), f);
}

// ---- Sweeping ----

void VxUIPvEStageDetail::Sweep() {
    const Stage stage = mStageConfig();
    // The stars come from the progress, so this check needs no record and can come first. After it
    // follow the record, the tries, the sweep orders and the stamina, and the player hears only of
    // the first that is lacking.
    if (data::CurrentCampaign().GetStar(stage->DiffType, stage->ID) < kMostStars) return Toast(PVE, "pve_tip_25");
    if (!EnsureRecord() || !HasChallenge()) return;
    if (record_->clearTokenCount < 1) {
        Ask(Msg(PVE, "pve_tip_8"), Msg(PVE, "pve_tip_40"), [] { ScreenViewMgr::Instance().NavTo("StateMall"); });
    } else if (HasStamina()) {
        // The label's text is passed on as it stands, so what lbl_cishu02 shows is input to this
        // call.
        PvESession::SweepWithLeftTime(RefTo(this), stage, 1, Get<ui::UELabel>("lbl_cishu02")->Text());
    }
}

void VxUIPvEStageDetail::OnSweepSuccess(const Value& luaSweepUI) {
    if (luaSweepUI.IsNull()) Debuger::Log("no ui found############");
    if (IsOpen()) Adopt(luaSweepUI);
    // Takes one try off, even when the form has closed, as the record may be shared with the
    // progress.
    OnWorshipSuc(-1);
}

// ---- The occupier ----

void VxUIPvEStageDetail::LevyOrChallengeOccupier() {
    if (!EnsureRecord()) return;
    const int stageID = mStageConfig()->ID;
    if (IsOccupier()) {
        // Kept apart from the toast, which needs nothing of the form, while this changes its
        // record and its button.
        const auto levy = [this](int gained) {
            OnWorshipSuc(gained);
            ui::LetRest(Get("btn_tiaozhanta"));
        };
        PvESession::levyCopy(stageID, OnReply([](int gained) { Toast(PVE, "pve_tip_73", gained); }, levy));
    } else if (Stars() < 1) {
        Toast(PVE, "pve_txt_6");
    } else if (!record_->hasAllStar) {
        Toast(PVE, "pve_tip_38");
    } else {
        Adopt(Script::Global("HeroCardDetailModule")
                  .Call("ShowPvEFuckOtherUI", stageID, record_->firstAllStar, RefTo(this)));
    }
}

void VxUIPvEStageDetail::OnWorshipSuc(int challengeCount) {
    if (record_) AddChallenges(*record_, challengeCount);
    UpdateUI();
}

// Reports about other stages are ignored. The record is fetched again because the call does not
// say who holds the stage now.
void VxUIPvEStageDetail::OnStageGiveUp(int stageID) {
    if (IsOpen() && stageID == mStageConfig()->ID) ReqStageInfo();
}

// ---- Purchases ----

void VxUIPvEStageDetail::BuyChallegeTimes() {
    if (!EnsureRecord()) return;
    const int bought = record_->resetCount;
    // The table is asked for the next purchase: after 2 bought, row 3. It comes before the VIP
    // limit, so that VIP is not offered when there is no further row anyway. With a StageNum of 3,
    // the fourth purchase leads to OfferVip.
    const auto offer = Tables().GetChallengeConfig(bought + 1);
    if (!offer) return Toast(PVE, "pve_tip_45");
    const auto vip = data::VipConfig::GetVipConfig(CurrentRole().roleView->vip);
    if (!vip || bought >= vip->StageNum) return OfferVip();

    const auto dialog = OpenChild<PvEBuyConfirmUI>(bought, vip->StageNum, Msg(PVE, "pve_tip_17", offer->Spendingot));
    dialog->comfirmHandler = WhileOpen([this](bool ok) {
        if (!ok) return;
        // Nothing is added to the record here: the new count of tries comes with the record that
        // ReqStageInfo fetches.
        PvESession::BuyChallengeTimes(mStageConfig()->ID, kPurchaseType,
                                      OnReply([] { Toast(PVE, "pve_tip_21"); }, [this] { ReqStageInfo(); }));
    });
}

void VxUIPvEStageDetail::ReqBuyVit() {
    PvESession::ReqBuyVit(WhileOpen([this] { UpdateItemNum(); }),
                          WhileOpen([this] { Adopt(ui::KeyWindows::Newest<ui::VitConfirmUI>()); }));
}

}  // namespace tarvex::game
