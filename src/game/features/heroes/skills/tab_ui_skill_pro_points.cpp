// The skills page's points: loading them, spending them and buying more.

#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/role_tables.h"
#include "game/data/tables/skill_tables.h"
#include "game/features/heroes/skills/hero_skill_confirm_ui.h"
#include "game/features/heroes/skills/tab_ui_skill_pro.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/services/hero_session.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/key_windows.h"

namespace tarvex::game {
namespace {

using data::CurrentRole;
using rpc::HeroSession;

Ref<data::VipConfig> VipRow() {
    return data::VipConfig::GetVipConfig(CurrentRole().roleView->vip);
}

void StoreRules(int cdSeconds) {
    const auto rules = MakeRef<data::HeroSkillPointConfig>();
    rules->cdSeconds = cdSeconds;
    if (const auto vip = VipRow()) rules->maxPoint = vip->SkillLimit;
    CurrentRole().skillPointConfig = rules;
}

/// Stores the server's count in the role's data, whether or not a page is still there to show it.
void FetchPoints(std::function<void()> then) {
    HeroSession::getHeroSkillView([then = std::move(then)](const Ref<protocol::HeroSkillPointView>& view) {
        CurrentRole().InitSkillData(view);
        then();
    });
}

Ref<ui::ComfirmPop> OfferVip() {
    const auto onAnswer = [](bool ok) {
        if (!ok) return;
        const ui::Script vip = ui::Script::Global("DataManager.vip");
        vip.Set("changeToVip", true);
        vip.Set("vipNoneState", true);
        ScreenViewMgr::Instance().NavTo("StateVIP");
    };
    // The dialog's left button is the one that agrees.
    return ui::ComfirmPop::Popup(Msg(PVE, "pve_tip_41"), Msg(PVE, "pve_tip_42"), onAnswer, false, false,
                                 Msg(PVE, "pve_tip_44"), Msg(PVE, "pve_tip_43"));
}

}  // namespace

void TabUISkillPro::ReqSkillGlobalView() {
    if (CurrentRole().skillPointConfig) return ReqHeroSkillView();
    HeroSession::getSkillPointInterval(OnReply(&StoreRules, [this] { ReqHeroSkillView(); }));
}

void TabUISkillPro::ReqHeroSkillView() {
    if (!CurrentRole().skillData) return FetchPoints(WhileOpen([this] { UpdateUIFromServer(); }));
    CurrentRole().RefreshSkillData();
    UpdateUIFromServer();
}

void TabUISkillPro::UpdateUIFromServerNoRefresh() {
    const data::RoleData& role = CurrentRole();
    if (!role.skillPointConfig) return ReqSkillGlobalView();

    pool_.mMaxSkillPoint = role.skillPointConfig->maxPoint;
    pool_.mCDMaxTimeSecs = role.skillPointConfig->cdSeconds;
    pool_.mSkillPoint = role.skillData->SkillPoint;
    // Once some of all points are spent, the next one takes its whole time. The data has 0 seconds left then.
    pool_.mCDTimeSecs = pool_.IsFull() ? pool_.mCDMaxTimeSecs : role.skillData->LeftTimeSecsNow;
    if (!isAtlas) pool_.UpdateCDTime();
    ShowPool();
}

void TabUISkillPro::UpdateSkillPoint(int skillPoint) {
    pool_.mSkillPoint = skillPoint;
    ShowPool();
}

void TabUISkillPro::ShowPool() {
    SetText("lbl_jjdszhi", std::max(pool_.mSkillPoint, 0));
    SetText("lbl_cdtime", pool_.FormatCDTime());
    SetShown("lbl_cdtime", pool_.IsCounting() && !isAtlas);
}

void TabUISkillPro::RaiseSkill(const data::HeroData& owner, int skillId, int count, Action onRaised, Action onRefused) {
    const Action show = WhileOpen([this, onRaised = std::move(onRaised)] {
        UpdateUIFromServerNoRefresh();
        onRaised();
    });
    HeroSession::heroSkillLevelUp(owner.heroView->id, skillId, count, [show] { FetchPoints(show); }, onRefused);
}

void TabUISkillPro::ShowBuyDialog() {
    if (!CurrentRole().skillPointConfig) return ReqSkillGlobalView();
    // Asked anew, since each purchase costs more than the one before, and midnight takes the price down again.
    FetchPoints(WhileOpen([this] {
        UpdateUIFromServerNoRefresh();
        OfferPoints();
    }));
}

void TabUISkillPro::OfferPoints() {
    const int bought = CurrentRole().skillData->AlreadyBuyCount;
    const auto offer = data::SkillBuyConfig::GetSkillBuyConfig(bought + 1);
    if (!offer) return;
    if (pool_.IsFull()) return ui::Toast(HERO, "hero_skill_5");

    const auto vip = VipRow();
    if (!vip || bought >= vip->SkillNum) {
        Adopt(OfferVip());
        return;
    }
    const auto dialog = OpenChild<HeroSkillConfirmUI>(offer->Getskillnum, offer->Spendingot, bought, vip->SkillNum);
    dialog->comfirmHandler = WhileOpen([this](bool ok) {
        if (ok) BuyPoints();
    });
}

/// The price of an open offer was that of yesterday.
void TabUISkillPro::RenewOffer() {
    const auto offer = ui::KeyWindows::Newest<HeroSkillConfirmUI>();
    if (!offer) return;
    offer->Close();
    ShowBuyDialog();
}

void TabUISkillPro::BuyPoints() {
    HeroSession::buyHeroSkillPoint([show = WhileOpen([this] { UpdateUIFromServer(); })] {
        ui::Toast(HERO, "hero_skill_4");
        FetchPoints(show);
    });
}

}  // namespace tarvex::game
