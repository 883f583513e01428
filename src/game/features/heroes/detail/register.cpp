/*
 * Binds the hero detail form, its attributes page and two popups to the names by which scripts use
 * them. RegisterHeroDetail runs the descriptions one after another, the base page before the page
 * derived from it. Many names map straight to members; the rest go through small lambdas that
 * adapt what a script passes, turning nodes into equipment slots, integers into keys and script
 * tables into adopted screens. The quoted names are a contract with the scripts: a C++ member can
 * be renamed if its binding follows, but a changed string breaks the scripts that use it.
 */
#include "game/features/heroes/detail/register.h"

#include "app/lua/lua_support.h"
#include "game/data/player/hero_data.h"
#include "game/features/heroes/detail/colour_tiers.h"
#include "game/features/heroes/detail/growth_gates.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/detail/jin_jie_content.h"
#include "game/features/heroes/detail/sheng_xing_content.h"
#include "game/features/heroes/detail/tab_ui_hero_value.h"
#include "game/features/heroes/return_context.h"
#include "game/toolkit/forms/toasts.h"
#include "game/toolkit/icons/item_icons.h"

namespace tarvex::game {
namespace {

using Hero = const Ref<data::HeroData>&;
using Node = const Ref<ui::DisplayNode>&;
using AnyForm = const Ref<ui::VxUIFormBase>&;

/// A script may run it when the page has closed.
Routine FlyStars(Ref<TabUIHeroValue> page) {
    // The coroutine takes its page by value, so its frame owns a reference for as long as it is
    // suspended. With a reference parameter, the page could be destroyed between two steps. The
    // StarImgFly binding makes that owning reference from self and wraps the routine for the
    // scripts.
    co_await page->Run(page->StarImgFly());
}

void DescribePopups() {
    // No constructor or factory is given for either popup, so these descriptions alone do not let
    // a script build one; scripts reach them through the page's jinjieContent and shengXingContent
    // properties. The update method has to stay bound, as the pill screen opened from the advance
    // popup may call it on its owner. ShengXingContent adds nothing to what its base form offers.
    Class<JinJieContent, ui::VxUIFormBase>("JinJieContent")
        .Method("update", &JinJieContent::update)
        .Method("FinishItemShow", &JinJieContent::FinishItemShow)
        .Method("FinishTipShow", &JinJieContent::FinishTipShow);
    Class<ShengXingContent, ui::VxUIFormBase>("ShengXingContent");
}

}  // namespace

// As a member function this can bind private members, also from within the lambdas, which a free
// function could not do.
void HeroInfoUI::Describe() {
    using T = HeroInfoUI;
    // The description is kept in a variable because the shared statics are added to it after the
    // chain has ended.
    Class<T, VxUIFormBase> type("HeroInfoUI");
    type.Constructor<>()
        .Constructor<Ref<data::HeroData>, int>()
        .Constructor<Ref<data::HeroData>, BaseClose, bool>()
        .Factory([](AnyForm parent, Hero shown, int tab, bool dimmed, bool /*vipBtnHide*/) {
            // The fifth argument is accepted so that script calls which pass it still match, but
            // it has no effect: only the first four reach the form.
            return MakeRef<T>(parent, shown, tab, dimmed);
        })
        // Scripts may say which kind of callback a function is to be.
        .StaticMethod("DelegateClose", [](DelegateClose callback) { return callback; })
        .StaticMethod("DelegateHeroCallback", [](DelegateHeroCallback callback) { return callback; })
        .StaticMethod("BaseClose", [](BaseClose callback) { return callback; })
        .Constant("TAB_BIG_HERO", TAB_BIG_HERO)
        .Constant("TAB_BIG_PRACTICE", TAB_BIG_PRACTICE)
        .Constant("TAB_BIG_PRACTICE_DETAIL", TAB_BIG_PRACTICE_DETAIL)
        .Constant("TAB_WAKE_UP", TAB_WAKE_UP)
        .Constant("TAB_HEROVALUE", TAB_HEROVALUE)
        .Constant("TAB_SKILL", TAB_SKILL)
        .Constant("TAB_DESTINY_MAIN", TAB_DESTINY_MAIN)
        .Constant("TAB_DESTINY", TAB_DESTINY)
        .Constant("TAB_ACCOMPANY", TAB_ACCOMPANY)
        .Constant("TAB_ACCOMPANY_MAIN", TAB_ACCOMPANY_MAIN)
        .Constant("TAB_PRACTICE", TAB_PRACTICE)
        .Constant("TAB_WAKEUP", TAB_WAKEUP)
        .Field("hero", &T::hero)
        .Field("heroList", &T::heroList)
        .Field("heroIndex", &T::heroIndex)
        .Field("parentUI", &T::parentUI)
        .Field("parentForm", &T::parentForm)
        .Field("tabSelect", &T::tabSelect)
        .Field("opacity", &T::opacity)
        .Field("isNeedRefreash", &T::isNeedRefreash)
        .Field("startX", &T::startX)
        .Field("startY", &T::startY)
        .Field("startXCanvas", &T::startXCanvas)
        .Field("startYCanvas", &T::startYCanvas)
        .Field("mTabContainer", &T::mTabContainer)
        .Field("cav_nr", &T::cav_nr)
        .Field("cav_WakeUp", &T::cav_WakeUp)
        .Field("btn_WakeUp_Warn", &T::btn_WakeUp_Warn)
        .Method("Show", Overload<>(&T::Show))
        .Method("Show", Overload<Ref<data::HeroData>, int>(&T::Show))
        .Method("Show",
                [](T& self, Hero shown, int tab, DelegateClose onBack) {
                    // This overload adds a callback to the two-argument Show. It is stored first,
                    // so that it is already in place while Show runs.
                    self.eventCloseCurrent_ = std::move(onBack);
                    self.Show(shown, tab);
                })
        .Method("ShowWithEvent", &T::ShowWithEvent)
        .Method("ShowWithHeroCallBack", &T::ShowWithHeroCallBack)
        .Method("CloseWithHeroViewUI", &T::CloseWithHeroViewUI)
        .Method("InitBigTab", &T::InitBigTab)
        .Method("InitUI", &T::InitUI)
        .Method("ShowBigTab", &T::ShowBigTab)
        .Method("ChangeBigTab", &T::ChangeBigTab)
        .Method("ShowTab", &T::ShowTab)
        .Method("ShowHelpTab", &T::ShowHelpTab)
        .Method("RefreshBtnWakeUp", &T::RefreshBtnWakeUp)
        .Method("subViewBtnSelect", &T::subViewBtnSelect)
        .Method("CheckAttendantRedDot", &T::CheckAttendantRedDot)
        .Method("updateYuanfenRedDot", &T::updateYuanfenRedDot)
        .Method("isAvailableAttendant", &T::isAvailableAttendant)
        .Method("logUI", &T::logUI)
        .Method("CloseUICreated", [](T&) {});  // What has been logged closes with the form.
    // These four values live in HeroInfoContext and not in any form, so they outlast the single
    // form and are common to native code and scripts. The tab that OpenHeroDetail writes there,
    // for example, is the one scripts know as mCurrTab of HeroInfoUI.
    ShareAsStatic<&HeroInfoContext::mCurrTab>(type, "mCurrTab");
    ShareAsStatic<&HeroInfoContext::uiFromMedAcquire>(type, "uiFromMedAcquire");
    // JinJieContent::OnClosed sets this flag at each close, so a value written by a script lasts
    // only until the advance popup next closes.
    ShareAsStatic<&HeroInfoContext::uiFromTupoDanAcquire>(type, "uiFromTupoDanAcquire");
    ShareAsStatic<&HeroInfoContext::herodataRecord>(type, "herodataRecord");
}

void TabUIHeroValue::Describe() {
    using T = TabUIHeroValue;
    // The growth queries such as canJinjie and canShengxing are worked out from the page's present
    // hero at each call, with the same CanAdvance and CanStarUp that the popups use for their
    // tutorial steps, so scripts and native code cannot disagree. Popups and the break screen set
    // by a script pass through Adopt and land in the page's own members, where the getters find
    // them. The refresh handler has -1 as its default slot, so scripts may call it without one.
    Class<T, HeroInfoPage>("TabUIHeroValue")
        .Factory([](const Ref<HeroInfoUI>& form, Hero shown, bool atlas) {
            // The hero is only checked here, since the page takes the reference itself; the form
            // is checked on the next line and handed over as a plain C++ reference.
            Require(shown.get());
            return MakeRef<T>(Require(form.get()), shown, atlas);
        })
        .Constant("maxAttendant", maxAttendant)
        .StaticMethod("GetExtraStr", &GetExtraStr)
        .StaticMethod("GetColorByLevel", &GetColorByLevel)
        .StaticMethod("GetColorByValue", &GetColorByLevel)
        .StaticMethod("GetColorStrByLevel", &GetColorStrByLevel)
        .StaticMethod("GetTipByLevel", &GetTipByLevel)
        .StaticMethod("CreOpacityCanvas", &T::CreOpacityCanvas)
        .StaticProperty(
            "current_stat", [] { return Shared().current_stat; }, [](int value) { Shared().current_stat = value; })
        .StaticProperty(
            "numJunling", [] { return Shared().numJunling; }, [](int value) { Shared().numJunling = value; })
        .StaticProperty(
            "numJianghun", [] { return Shared().numJianghun; }, [](int value) { Shared().numJianghun = value; })
        .Field("previousPropValues", &T::previousPropValues)
        .Field("currentPropValues", &T::currentPropValues)
        .Field("equipIdList", &T::equipIdList)
        .Field("equipTouchList", &T::equipTouchList)
        .Field("equipIcons", &T::equipIcons)
        .Field("equips", &T::equips)
        .Field("btn_jinjiezi", &T::btn_jinjiezi)
        .Field("btn_shengxingzi", &T::btn_shengxingzi)
        .Property(
            "xinxiUI", [](T& self) { return self.card_.module.Table(); },
            [](T& self, Value table) { self.card_.module = table; })
        .Property(
            "newFuncObj", [](T& self) { return self.card_.card.Table(); },
            [](T& self, Value table) { self.card_.card = table; })
        .Property(
            "soldierBreakUI", [](T& self) { return self.breakScreen_.Table().Table(); },
            [](T& self, Value table) { self.breakScreen_ = self.Adopt(table); })
        .Property(
            "jinjieContent", [](T& self) { return self.advancePopup_.As<JinJieContent>(); },
            [](T& self, const Ref<JinJieContent>& popup) { self.advancePopup_ = self.Adopt(popup); })
        .Property(
            "shengXingContent", [](T& self) { return self.starPopup_.As<ShengXingContent>(); },
            [](T& self, const Ref<ShengXingContent>& popup) { self.starPopup_ = self.Adopt(popup); })
        .Method("Init",
                [](T& self, Hero shown) {
                    // The argument passes through Require before it is assigned, and the redraw
                    // comes last because it has to show the new hero.
                    self.hero = RefTo(&Require(shown.get()));
                    self.update();
                })
        .Method("update", &T::update)
        .Method("updateTx", &T::updateTx)
        .Method("selectCurrentBtn", [](T& self, bool flag) { self.setCurrentBtn(flag); })
        .Method("OnKeyDown", [](T& self, int key) { self.RouteKeyDown(Key(key)); })
        .Method("OnTabButtonClick",
                [](T& self, Node sender) {
                    // A null node, or one that does not belong to this page, is ignored. The null
                    // test has to stay first, as && then skips the lookup. The node is both the
                    // one whose click handlers run and the sender they are given.
                    if (sender && self.ContainsChild(sender)) sender->OnTouchClick(sender);
                })
        .Method("canJinjie", [](T& self) { return CanAdvance(*self.hero); })
        .Method("canShengxing", [](T& self) { return CanStarUp(*self.hero); })
        .Method("canBreak", [](T& self) { return static_cast<int>(BreakStageOf(*self.hero)); })
        .Method("canNotDoBreakTip", [](T& self) { return BreakObstacle(*self.hero); })
        .Method("getCurrentProp", [](T& self) { return MainProperties(*self.hero); })
        .Method("showJinjieEffect", &T::showJinjieEffect)
        .Method("showStatUpEffect", &T::showStatUpEffect)
        .Method("StarImgFly", [](T& self) { return MakeRef<app::NativeRoutine>(FlyStars(RefTo(&self))); })
        .Method("FinishTipShow", &T::FinishTipShow)
        .Method("ShowFlyTxt", [](T& self, const std::vector<std::string>& texts, std::optional<ui::Point2D> point,
                                 int /*index*/) { ui::ShowFlyTxt(texts, point, self.Self()); })
        .Method("GetSuitableEquipNum", &T::GetSuitableEquipNum)
        .Method("equipChangeUpdate", &T::equipChangeUpdate)
        .Method("showEquipList", [](T& self, Node sender) { self.showEquipList(self.SlotOf(sender)); })
        .Method("ShowEquipInfo", [](T& self, Node sender) { self.ShowEquipInfo(self.SlotOf(sender)); })
        .Method("OnEquipCavansClick", [](T& self, Node sender) { self.OnEquipCavansClick(self.SlotOf(sender)); })
        .Method("equip_closeHandler", &T::equip_closeHandler)
        .Method("equip_heroEquipRefreshHandler", &T::initEquipData)
        .Defaults(-1)
        .Method("equip_heroEquipGenghuanHandler", [](T& self, int slot) {
            // An exchange of equipment may be reported after the page has closed, when there is
            // nothing left to animate or focus.
            if (!self.IsOpen()) return;
            self.showGenghuanEffect(slot);
            self.FocusSlot(slot, true);
        });
}

void RegisterHeroDetail() {
    // HeroInfoPage precedes TabUIHeroValue, which names it as its base. The popups come last
    // although the page's properties already mention their types. A further popup of this form
    // belongs in DescribePopups.
    HeroInfoUI::Describe();
    HeroInfoPage::Describe();
    TabUIHeroValue::Describe();
    DescribePopups();
}

}  // namespace tarvex::game
