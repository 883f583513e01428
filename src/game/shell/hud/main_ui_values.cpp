/*
 * Shows the player's data on the main form: name, head, VIP level, rank, experience, combat power,
 * stamina and money. Subscribe ties the events of the data to update methods, which read the
 * current values afresh, and a reload runs the whole set again. Some updates call others, since a
 * new level also concerns the experience and the stamina, and a new VIP level the border of the
 * head. Money counts towards its new amount over several frames, and the label's own text is the
 * record of the amount shown so far.
 */
#include <algorithm>

#include <fmt/format.h>

#include "app/assets/loader_utils.h"
#include "app/kiln_singleton.h"
#include "app/lang_manager.h"
#include "app/lua/lua_support.h"
#include "app/lua/tarvex_lua_engine.h"
#include "core/reflection/convert.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/numbers.h"
#include "game/data/formation/formation_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/features/profile/profile.h"
#include "game/shell/hud/main_ui.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/controls.h"
#include "game/toolkit/helpers/ui_utils.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "game/toolkit/player/player_utils.h"
#include "game/toolkit/player/stamina.h"
#include "platform/engine/waits.h"
#include "ui/core/graphics/image.h"

namespace tarvex::game {
namespace {

using namespace ui;
using app::LoaderUtils;
using data::CurrentRole;
using data::GameDataManager;
using data::RoleData;

constexpr const char* kHeadFolder = "/icons/role/head/";

// The count from one amount of money to the next, and the difference that floats away from it.
constexpr int kCountSteps = 20;
// Steps 11 to 19 fade, so nine times 0.1 brings the alpha from 1 down to about 0.1 before the
// label is hidden.
constexpr int kLastOpaqueStep = 10;
constexpr float kFadePerStep = 0.1f;
constexpr float kDifferenceY = 30;
// Over 20 steps the difference rises by 40, from 30 to -10.
constexpr float kRisePerStep = 2;
constexpr const char* kGainColor = "#24921a";
constexpr const char* kLossColor = "#d34141";

constexpr float kOneDigitVipX = 62;
constexpr float kTwoDigitVipX = 52;

// The role's view must exist before this is called, as it is dereferenced without a test.
const protocol::RoleView& Role() {
    return *CurrentRole().roleView;
}

std::string MoneyLabelName(MainUI::Money type) {
    return type == MainUI::Money::Coins ? "lbl_jinbi" : "lbl_yuanbao";
}

void Paint(UILabel& label, const std::string& htmlColor) {
    label.SetTextColor(UIUtils::ParseColorRGBAFromHtml(htmlColor));
}

std::string VipColor(int vip) {
    return app::TarvexLuaEngine::Lua()->DoString(fmt::format("return GetVipColor({})", vip)).ToString();
}

/// Into the images `prefix` + "001" and "002".
void ShowVipDigits(const UICompment& root, const std::string& prefix, int vip) {
    const auto digit = [](int value) {
        return LoaderUtils::LoadImage("/common/", fmt::format("ui_common_shuzi{}", value));
    };
    // Level 12 gives the digits 1 and 2; level 7 gives 7 and hides the second image. Two images
    // suffice for levels up to 99.
    const bool twoDigits = vip >= 10;
    PutImage(root.GetUI(prefix + "001"), digit(twoDigits ? vip / 10 : vip));
    ShowPart(root.GetUI(prefix + "002"), twoDigits);
    if (twoDigits) PutImage(root.GetUI(prefix + "002"), digit(vip % 10));
}

}  // namespace

// ---- Following the player's data ----

void MainUI::Subscribe() {
    shown_.Restart();
    const auto follow = [this](auto event, void (MainUI::*update)()) {
        shown_.Follow(event, [this, update] { (this->*update)(); });
    };
    follow(&RoleData::OnNameChange, &MainUI::UpdateRoleNameHead);
    follow(&RoleData::OnRmbyChange, &MainUI::UpdateRmby);
    follow(&RoleData::OnGoldChange, &MainUI::UpdateGold);
    follow(&RoleData::OnExpChange, &MainUI::UpdateExp);
    follow(&RoleData::OnRoleLevelChange, &MainUI::UpdateRoleLevel);
    follow(&RoleData::OnRoleVIPChange, &MainUI::UpdateVip);
    follow(&RoleData::OnRoleRankChange, &MainUI::UpdateRank);
    follow(&RoleData::OnRoleFirstCharge, &MainUI::initVip);
    follow(&RoleData::OnHeroChange, &MainUI::UpdateCombatPower);
    follow(&RoleData::OnHeroAdd, &MainUI::UpdateCombatPower);
    // A stack that was used up comes without its view, so any change may concern the vitality.
    follow(&data::ItemData::itemChanged, &MainUI::UpdateMedNum);
    shown_.Follow(&data::FormationData::OnFormationChange, [this](const Ref<data::Formation>&, bool heroChange) {
        if (heroChange) UpdateCombatPower();
    });
    shown_.OnReload([this] {
        ShowValues();
        UpdateVip();
        initVip();
    });
}

void MainUI::ShowValues() {
    UpdateCombatPower();
    UpdateRoleNameHead();
    UpdateRoleLevel();
    // Has to follow UpdateRoleLevel, whose UpdateExp fills the same gauge with the amount from
    // GetLevelupNeedExp. Here the view's own levelupExp is what stays on show.
    ShowExp(Role().levelupExp);
    UpdateRank();
    ColorRank();
    UpdateGold();
    UpdateRmby();
}

// ---- The lord ----

void MainUI::UpdateRoleNameHead() {
    Label("lbl_name")->SetText(Role().name);
    setHeadImg();
}

void MainUI::setHeadImg() {
    const auto [head, frameName] = RoleData::SplitHead(Role().headImg);
    // Without a head in the data, the picture that is there stays.
    if (!head.empty()) PutImage(root->GetUI("img_touxiang"), LoaderUtils::LoadImage(kHeadFolder, head));

    // What follows tests the image and not its name, so a null image from the loader also falls
    // back to the border for the VIP level. The player's own frame and that border exclude each
    // other.
    const Ref<Image> frame = frameName.empty() ? nullptr : LoaderUtils::LoadImage(kHeadFolder, frameName);
    PutImage(root->GetUI("img_touxiangkuang"), frame);
    ShowPart(root->GetUI("img_touxiangkuang"), frame != nullptr);
    ShowPart(root->GetUI("img_txkuang"), !frame);
    ShowPart(root->GetUI("img_txjia"), !frame);
    if (!frame) PutImage(root->GetUI("img_txkuang"), PlayerUtils::RoleHeadBorder(Role().vip));
}

void MainUI::UpdateVip() {
    // The border of a head without a frame of its own depends on the VIP level.
    setHeadImg();
    Paint(*Label("lbl_name"), VipColor(Role().vip));
}

// At most one of the two badges shows. Level 12 with the first charge shows cav_vips at 52 with
// the digits 1 and 2, keeps img_shouchong and blanks the button's text. Level 5 without it shows
// cav_vip at 62 and hides img_shouchong. Level 0 shows neither badge, but does show img_shouchong.
void MainUI::initVip() {
    const int vip = Role().vip;
    const bool besideFirstCharge = vip >= 1 && Role().hasFirstCharge;
    const bool alone = vip >= 1 && !besideFirstCharge;
    for (const auto& [name, shown] : {std::pair("cav_vip", alone), std::pair("cav_vips", besideFirstCharge)}) {
        const auto badge = RequireUI(*root, name);
        badge->SetX(vip > 9 ? kTwoDigitVipX : kOneDigitVipX);
        badge->SetVisible(shown);
    }
    if (vip >= 1) ShowVipDigits(*root, alone ? "img_vip" : "img_vips", vip);
    ShowPart(root->GetUI("img_shouchong"), !alone);
    // A button ignores an empty text.
    RequireUI<UETextButton>(*root, "btn_chongzhi")
        ->SetButtonText(besideFirstCharge ? " " : app::LangManager::GetMsg(app::LangMsgType::VIP, "vip_txt_3"));
}

void MainUI::UpdateRank() {
    Label("lbl_guanjie")->SetText(CurrentRole().getRankName());
}

void MainUI::ColorRank() {
    const Value color = app::LuaSupport::CallLuaClassStaticMethod("script.State.StateMonthBattle.MonthBattleMainUI",
                                                                  "GetNameColor", {CurrentRole().getRankName()});
    // When the script gives no colour for this rank, the label keeps the one it has.
    if (!color.IsNull()) Paint(*Label("lbl_guanjie"), color.ToString());
}

void MainUI::UpdateRoleLevel() {
    Label("lbl_dengji")->SetText(std::to_string(Role().level));
    UpdateExp();
    UpdateMedNum();
}

void MainUI::UpdateExp() {
    ShowExp(CurrentRole().GetLevelupNeedExp());
    UpdateSalaryState();
}

void MainUI::ShowExp(int needed) {
    const auto gauge = RequireUI<UIGauge>(*root, "gag_jingyantiao");
    gauge->SetText(fmt::format("{}/{}", Role().exp, needed));
    // The division is done in floats, as 50 of 200 would be 0 in whole numbers. Experience beyond
    // the need, such as 150 of 100, fills the bar while the text still says 150/100.
    gauge->SetPercent(std::clamp(DivideOrZero(static_cast<float>(Role().exp), static_cast<float>(needed)), 0.0f, 1.0f));
}

void MainUI::UpdateSalaryState() {
    // One mark stands for two reasons, so it goes away only when no salary is left to take and
    // CanLevelUpByHand says no.
    ShowPart(root->GetUI("img_lingqufenglu3"), Role().remainSalaryTimes >= 1 || CanLevelUpByHand());
}

void MainUI::UpdateCombatPower() {
    const auto& formations = GameDataManager::Instance().formationData;
    // Until there is formation data, the power shows as 0.
    Label("lbl_zhanli02")->SetText(std::to_string(formations ? formations->DefaultFightValue() : 0));
}

// ---- The purse ----

void MainUI::UpdateMedNum() {
    ShowStamina(Controls(root));
}

// Groups the digits, so 1234567 shows as 1,234,567. getMoneyText undoes exactly this, so the two
// have to change together.
void MainUI::setMoneyText(Money type, int64_t value) {
    Label(MoneyLabelName(type))->SetText(FormatText("{0:#,0}", value));
}

int64_t MainUI::getMoneyText(Money type) const {
    // The label must already hold a whole number, with or without commas.
    return Parse<int64_t>(ReplaceAll(Label(MoneyLabelName(type))->Text(), ",", ""));
}

void MainUI::StartCounting(Money type) {
    // Without the host no count starts, and the label keeps its old amount.
    if (auto* host = app::KilnSingleton::Instance()) host->StartRoutine(MoneyChange(RefTo(this), type));
}

// Each step adds to what the label shows, so counts may overlap; the one that started last also ends last.
Routine MainUI::MoneyChange(Ref<MainUI> hud, Money type) {
    // The target is fixed here for the whole count, so money that changes meanwhile needs another
    // StartCounting.
    const int64_t target = type == Money::Coins ? Role().jinbi : Role().yuanbao;
    const int64_t difference = target - hud->getMoneyText(type);
    // The reference outlives the waits because the coroutine's own hud parameter holds the form.
    int& counts = hud->runningCounts_[static_cast<size_t>(type)];
    // An earlier count would end on its own amount, even though the label shows the right one at this moment.
    if (difference == 0 && counts == 0) co_return;

    const Ref<UILabel> floating = hud->Label(MoneyLabelName(type) + "_effect");
    floating->SetAlpha(1);
    floating->SetY(kDifferenceY);
    floating->SetText(fmt::format("{:+}", difference));
    floating->SetVisible(difference != 0);
    Paint(*floating, difference > 0 ? kGainColor : kLossColor);

    ++counts;
    for (int step = 0; step < kCountSteps; ++step) {
        // The division drops the remainder. From 100 to 145 each step adds 2 and the loop ends at
        // 140; the assignment of the target after it makes that 145. A difference below 20 moves
        // nothing until then.
        hud->setMoneyText(type, hud->getMoneyText(type) + difference / kCountSteps);
        floating->SetY(floating->Y() - kRisePerStep);
        if (step > kLastOpaqueStep) floating->SetAlpha(floating->Alpha() - kFadePerStep);
        co_await engine::NextFrame();
        // The form may have been disposed of during the wait, and then its labels must no longer
        // be touched.
        if (hud->IsDispose()) co_return;
    }
    --counts;
    hud->setMoneyText(type, target);
    floating->SetVisible(false);
}

}  // namespace tarvex::game
