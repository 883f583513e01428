/*
 * Fills the popup from hero_ in three parts (gains, requirements and before-and-after icons) and
 * sends the advance when the confirm button is tapped. Gold and item events redraw the
 * requirements alone, while a change of this hero redraws everything. After a request two signals
 * have to meet: the hero's change event, and the end of the reward window or an answer without
 * items. They may come in either order, and the second one lets ShowJinjieEffect run the delegate
 * and close. FinishItemShow and FinishTipShow work on the HeroInfoUI, which is held weakly.
 */
#include "game/features/heroes/detail/jin_jie_content.h"

#include "core/log/engine_log.h"
#include "core/util/numbers.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/property_compare.h"
#include "game/data/tables/quality_map.h"
#include "game/features/heroes/detail/growth_gates.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/detail/tab_ui_hero_value.h"
#include "game/features/heroes/return_context.h"
#include "game/navigation/tutorial_steps.h"
#include "game/session/game_session.h"
#include "game/session/services/hero_session.h"
#include "game/toolkit/forms/toasts.h"
#include "game/toolkit/icons/hero_icons.h"

namespace tarvex::game {

using data::HeroData;
using data::RoleData;
using ui::Script;

namespace {

constexpr const char *kConfirmButton = "btn_quedingshengxing", *kItemsButton = "btn_gongxun";
constexpr const char *kAdvanceStep = "GUIDE_INDEX_HERO_QUALITY_UP", *kItemsStep = "GUIDE_INDEX_HUOQU_GONGXUN";
constexpr uint32_t kEnoughColor = 0x5F3A31FF;
constexpr int kMostGains = 8;

struct Gain {
    std::string name, amount;
};

std::vector<Gain> GainsOf(const HeroData& hero, int qualityLevel) {
    const Ref<data::LevelUpConfig> row = AdvanceGains(hero, qualityLevel);
    if (!row) return {};
    const std::array names = {row->Prop1, row->Prop2, row->Prop3, row->Prop4,
                              row->Prop5, row->Prop6, row->Prop7, row->Prop8};
    const std::array values = {row->Value1, row->Value2, row->Value3, row->Value4,
                               row->Value5, row->Value6, row->Value7, row->Value8};
    const auto& table = data::PropertyCompareUtil::Instance();
    std::vector<Gain> gains;
    // PropCount sets how many of the eight column pairs are read, and the cap keeps the index
    // inside the arrays: 3 reads pairs 1 to 3, 10 would still read 8, and 0 gives no gains.
    for (int i = 0; i < std::min(row->PropCount, kMostGains); ++i) {
        gains.push_back({table.GetShowTextWithName(names[i]),
                         "+" + table.GetNumIsPerByName(static_cast<float>(values[i]), names[i])});
    }
    return gains;
}

std::string Requirement(int held, int needed) {
    // Holding exactly the needed amount is enough: 5 of 5 takes ff5f3a31, 4 of 5 takes ffd34141.
    // The first of these is kEnoughColor with its last byte moved to the front, as the markup
    // wants alpha first.
    return Msg(STATE, "state_jinjie_requirement", held < needed ? "ffd34141" : "ff5f3a31", held, needed);
}

/// Only as much of the advanced hero as its icon shows.
Ref<HeroData> Preview(const HeroData& hero) {
    const auto preview = MakeRef<HeroData>();
    preview->heroConfig = hero.heroConfig;
    // A fresh view leaves the real hero's figures untouched, while the config is shared. Whatever
    // else ShowBeforeAndAfter starts to read from a view must be copied here too.
    preview->heroView = MakeRef<protocol::HeroView>();
    protocol::HeroView& view = *preview->heroView;
    view.star = hero.heroView->star;
    view.level = hero.heroView->level;
    view.breakLevel = hero.heroView->breakLevel;
    view.qualityLevel = hero.heroView->qualityLevel + 1;
    view.qColor = ColourAfterAdvance(hero);
    return preview;
}

}  // namespace

Value OpenPillScreen(const Ref<HeroData>& hero, const Ref<ui::DisplayNode>& owner) {
    return Script::Module("script.State.StateEatPills.SoldierEatUI").CallOnNewWithList("Show", hero, owner);
}

JinJieContent::JinJieContent(Ref<HeroData> hero, HeroInfoUI& form)
    : Form("wujiang/ui_wujiang_wujiangjinjie", kPopup | kDimmed | kAtOnce | kClosesOnOutsideTap),
      hero_(std::move(hero)),
      form_(WeakTo(&form)) {}

void JinJieContent::OnInit() {
    OnTap(kConfirmButton, [this] { Advance(); });
    OnTap("btn_guanbi", [this] { Close(); });
    OnTap("btn_dengji", [this] { Adopt(OpenPillScreen(hero_, Self())); });
    OnTap("btn_jinbi", [this] {
        Adopt(Script::Module("script.State.StateMain.GoldExchangeUI").CallOnNewWithList("ShowWithParent", Self()));
    });
    OnTap(kItemsButton, [this] { CatchAndLog("The ways to get advance items", [this] { OpenWaysToGetItems(); }); });
    Focus().Column({"btn_dengji", "btn_jinbi", kItemsButton, kConfirmButton});
    Follow(rpc::GameSession::Instance().OnJumpToVIP, [this] { Close(); });
    Follow(&RoleData::OnGoldChange, [this] { ShowRequirements(); });
    Follow(&data::ItemData::itemChanged, [this] { ShowRequirements(); });
    Follow(&RoleData::OnCurrentHeroChange, [this](const Ref<protocol::HeroView>& view) {
        // Other heroes' changes are ignored; without the test, one of them could set hasRefresh_
        // and end the wait too early.
        if (view->id == hero_->heroView->id) OnHeroChange();
    });
    // An advance whose answer was lost may have been made.
    OnReload([this] { update(); });
    update();
}

void JinJieContent::OnShow() {
    Form::OnShow();
    if (CanAdvance(*hero_)) ShowStepIfDue(kAdvanceStep, "pve_guide_hero_quality_up", root, kAdvanceStep);
    const auto cost = NextAdvanceCost(*hero_);
    const bool lacksItems = cost && HeldCount(kAdvanceItem) < cost->Advanced;
    // The items step is asked for only when too few items are held, since && stops before
    // ShowStepIfDue otherwise. Focus goes to the items button only if that step was shown; a
    // player who is short of items but gets no step still starts on the confirm button.
    Focus().MoveTo(lacksItems && ShowStepIfDue(kItemsStep, "jinjie_huoqu_gongxun", root) ? kItemsButton
                                                                                         : kConfirmButton);
}

void JinJieContent::OnClosed() {
    // One of its windows may be leading the player to what an advance takes.
    HeroInfoContext::Instance().uiFromTupoDanAcquire = IsLeftToReturn();
}

// ---- Showing ----

void JinJieContent::update() {
    // Scripts can call this too, for example the pill screen after a pill, so the popup may
    // already be closed.
    if (IsClosed() || !HasAdvancesLeft(*hero_)) return;
    ShowGains();
    ShowRequirements();
    ShowBeforeAndAfter();
}

void JinJieContent::ShowGains() {
    const auto line = [](int i) { return FormatText("tbh_xiaoguo0{0}", i + 1); };
    const std::vector<Gain> gains = GainsOf(*hero_, hero_->heroView->qualityLevel + 1);
    for (int i = 0; i < Count(gains); ++i) {
        SetMarkup(line(i), Msg(STATE, "state_jinjie_props", gains[i].name + "：", gains[i].amount),
                  ui::RichTextAnchor::taLEFT);
    }
    for (int i = Count(gains); i < gainsShown_; ++i) SetText(line(i), "");
    gainsShown_ = Count(gains);
}

void JinJieContent::ShowRequirements() {
    const auto cost = NextAdvanceCost(*hero_);
    // Tested here as well, because the gold and item events come straight to this method and
    // bypass the check in update.
    if (!cost) return;
    SetMarkup("tbh_shuzi10", Requirement(hero_->heroView->level, cost->General_Lv));
    SetMarkup("tbh_shuzi7", Requirement(HeldCount(kAdvanceItem), cost->Advanced));
    SetCost("lbl_shuzi8", cost->Spend, HeldGold(), kEnoughColor);
}

void JinJieContent::ShowBeforeAndAfter() {
    const auto show = [this](Controls::Name canvas, Controls::Name label, const Ref<HeroData>& hero) {
        const protocol::HeroView& view = *hero->heroView;
        // Each update puts in a new icon, so the old one has to go first or they would pile up.
        Get(canvas)->RemoveAllChildren(true);
        const auto icon = Put(canvas, MakeRef<ui::VxUIHeroIcon>());
        icon->SetHero(hero);
        icon->setBaseScale(1);
        icon->SetNumText(FormatText("lv.{0}", view.level));
        SetText(label, FormatText("{0}+{1}", hero->heroConfig->Name, view.qualityLevel),
                data::QualityMapConfigManager::Instance().GetQualityColorRGBA(protocol::QualityColor(view.qColor)));
    };
    show("cav_touxiang1", "lbl_zhensimayi", hero_);
    show("cav_touxiang2", "lbl_shensimayi", Preview(*hero_));
}

void JinJieContent::OpenWaysToGetItems() {
    constexpr int kForAdvancing = 1;
    CompleteStepIfDue(kItemsStep);
    Adopt(Script::Module("script.common.AcquireFeat").CallOnNew("Show", kForAdvancing));
    // Set last, so an exception while opening the window leaves the former record in place.
    HeroInfoContext::Instance().herodataRecord = hero_;
}

// ---- Advancing ----

void JinJieContent::Advance() {
    if (!HasAdvancesLeft(*hero_)) return ui::Toast(STATE, "state_480");
    CompleteStepIfDue(kAdvanceStep);
    // Cleared before the request, so that an earlier change of the hero, such as one from pills,
    // does not count as the result of this advance.
    hasRefresh_ = false;
    rpc::HeroSession::heroColorUp(hero_->heroView->id, WhileOpen([this](const Array<Ref<protocol::ItemView>>& items) {
                                      update();
                                      ShowRewards({items.begin(), items.end()});
                                  }));
}

void JinJieContent::ShowRewards(const std::vector<Ref<protocol::ItemView>>& items) {
    // With no items there is no window whose end could be awaited, so that half of the wait is
    // fulfilled at once.
    if (items.empty()) return CloseChestUI();
    const Script chest = Script::Module("script.common.ChestInfoUI");
    Adopt(chest.Call("ShowItemView", Msg(STATE, "state_481"), ToValue(items), true, true), [this] { CloseChestUI(); });
}

void JinJieContent::OnHeroChange() {
    update();
    hasRefresh_ = true;
    ShowJinjieEffect();
}

void JinJieContent::CloseChestUI() {
    hasCloseChestUI_ = true;
    ShowJinjieEffect();
}

void JinJieContent::ShowJinjieEffect() {
    if (!hasRefresh_ || !hasCloseChestUI_) return;
    if (delegateshoweffect) delegateshoweffect(hero_->heroView);
    Close();
}

void JinJieContent::FinishItemShow() {
    std::vector<std::string> texts;
    // The hero already stands at the new level, so there is no + 1 as in ShowGains: before an
    // advance from 4 to 5 that method read the gains of 5, and this one reads them again
    // afterwards.
    for (const Gain& gain : GainsOf(*hero_, hero_->heroView->qualityLevel)) texts.push_back(gain.name + gain.amount);
    // Only the end of a text takes the cover away again.
    if (const Ref<HeroInfoUI> form = form_.Lock()) form->ShowCover(!texts.empty());
    ui::ShowFlyTxt(texts, {}, Self());
}

void JinJieContent::FinishTipShow() const {
    if (const Ref<HeroInfoUI> form = form_.Lock()) form->ShowCover(false);
}

}  // namespace tarvex::game
