// The tabs of the hero detail form, the pages behind them, and the keys that move between the two.

#include "core/util/numbers.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/detail/tab_ui_hero_value.h"
#include "game/features/heroes/relations/yuanfen_ui.h"
#include "game/features/heroes/return_context.h"
#include "game/features/heroes/skills/tab_ui_skill_pro.h"
#include "game/toolkit/icons/hero_card.h"

namespace tarvex::game {

using data::CurrentRole;
using ui::Script;

namespace {

constexpr const char *kPracticeHost = "cav_practice", *kPracticeDetailHost = "cav_xl01";
constexpr const char *kPreviousPracticeArrow = "img_shangyige1", *kNextPracticeArrow = "img_xiayige1";

bool IsPracticeOpen() {
    // The scripts know the level needed, and it is read from their answer as text.
    const Value level = Script::Global("_G").Call("GetGuildOpenLevel", "xiulian");
    return CurrentRole().roleView->level >= Parse<int>(level.ToString());
}

/// From the middle of the screen to where the pages have the card, in the units of its camera.
const engine::Vec2 kModelOffset{3.5f, 0.2f};

/// Null for a tab that keeps the caption of the one before.
const char* CaptionKey(int tab) {
    switch (tab) {
        case HeroInfoUI::TAB_HEROVALUE: return "state_471";
        case HeroInfoUI::TAB_SKILL: return "state_472";
        case HeroInfoUI::TAB_DESTINY_MAIN:
        case HeroInfoUI::TAB_DESTINY: return "state_473";
        case HeroInfoUI::TAB_ACCOMPANY:
        case HeroInfoUI::TAB_ACCOMPANY_MAIN: return "state_474";
        default: return nullptr;
    }
}

/// Shows the host of a script's page. The first time, which it reports, it also gets its layout.
bool PrepareHost(ui::UICompment& host, const char* layout) {
    host.SetVisible(true);
    // A child means that the layout was loaded on an earlier visit, so it is reused.
    if (host.NumChildren() > 0) return false;
    const Ref<ui::UICompment> content = ui::Controls::Load(layout).Root();
    content->SetTouchPassHere(true);
    host.AddChild(content);
    return true;
}

}  // namespace

// ---- Big tabs ----

void HeroInfoUI::InitBigTab() {
    // It serves as the title, and is always the chosen one.
    Get<ui::UEToggleButton>("tbn_property")->SetShowSelectFlag(false);
    // This and the next line settle which buttons are visible, and must come before `ShowBigTab`:
    // on the first opening `RegisterTabs` takes in the optional tabs by asking whether their
    // buttons are shown.
    RefreshBtnWakeUp();
    SetShown("tbn_xiulian", IsPracticeOpen());
    ShowBigTab(TAB_BIG_HERO);
}

void HeroInfoUI::ShowBigTab(int bigTab) {
    // The detail page lies over the present one and leaves `currBigTab_` alone, so the big tab
    // underneath still counts as open.
    if (bigTab == TAB_BIG_PRACTICE_DETAIL) return ShowPracticeDetailUI();
    // The page is there already; only the button is set again, as a tap may have switched the
    // toggle off.
    if (bigTab == currBigTab_) return Get<ui::UEToggleButton>("tbn_property")->SetIsSelect(true);

    // Practice and awakening are small tabs too, so there is only this one to show.
    ChangeBigTab(TAB_BIG_HERO);
    currBigTab_ = TAB_BIG_HERO;
    InitUI();
}

void HeroInfoUI::ChangeBigTab(int bigTab) {
    SetShown({kPracticeHost, kPracticeDetailHost}, false);
    cav_WakeUp->SetVisible(false);
    cav_nr->SetVisible(bigTab == TAB_BIG_HERO);
    Get<ui::UEToggleButton>("tbn_property")->SetIsSelect(bigTab == TAB_BIG_HERO);
    RefreshBtnWakeUp();
}

void HeroInfoUI::RefreshBtnWakeUp() const {
    // While this button is hidden, `RegisterTabs` leaves `TAB_WAKEUP` out, and neither taps nor
    // keys lead to it.
    SetShown("tbn_juexing", false);
    btn_WakeUp_Warn->SetVisible(false);
}

// ---- Small tabs ----

void HeroInfoUI::InitUI() {
    if (tabs_.empty()) RegisterTabs();
    // A value below the first tab, such as 0 in a context that nobody has set, opens the
    // attributes page.
    ShowTab(std::max(HeroInfoContext::Instance().mCurrTab, TAB_HEROVALUE));
}

void HeroInfoUI::RegisterTabs() {
    // The order is the one in which Up and Down move, and `currentTab_` is a place in it, so it
    // should match the column on screen.
    tabs_ = {{TAB_HEROVALUE, "tbn_shuxing"},
             {TAB_SKILL, "tbn_jineng"},
             {TAB_DESTINY_MAIN, "tbn_yuanfen"},
             {TAB_ACCOMPANY_MAIN, "tbn_suicong"}};
    for (const Tab& optional : {Tab{TAB_PRACTICE, "tbn_xiulian"}, Tab{TAB_WAKEUP, "tbn_juexing"}}) {
        if (IsShown(optional.button)) tabs_.push_back(optional);
    }
    for (const Tab& tab : tabs_) OnTap(tab.button, [this, key = tab.key] { ShowTab(key); });
}

void HeroInfoUI::SelectTabButton(int tab) {
    const auto found = std::ranges::find(tabs_, tab, &Tab::key);
    // A tab without a button of its own leaves the place unchanged. `TAB_DESTINY`, opened from the
    // attributes page at place 0, keeps place 0, and Down then leads to the skills at place 1.
    const int place = found == tabs_.end() ? currentTab_ : static_cast<int>(found - tabs_.begin());
    // Moving to another place gives the keys back to the tabs. Opening the same tab again keeps
    // them with the page.
    if (std::exchange(currentTab_, place) != place) tabSelect = false;

    const int lit = tab == TAB_DESTINY ? TAB_HEROVALUE : tab;
    for (const Tab& each : tabs_) {
        const auto button = Get<ui::UEToggleButton>(each.button);
        button->SetDisable(tabSelect && each.key == tab);
        button->SetIsSelect(each.key == lit);
    }
    if (const char* caption = CaptionKey(tab)) SetText("tbn_property", Msg(STATE, caption));
}

void HeroInfoUI::ClosePage() {
    // Taken out first and without being disposed of, because the page's closing or
    // `RemoveAllChildren(true)` could otherwise destroy it. `ShowCardIn` then puts it into the
    // next page.
    if (card_) card_->RemoveFromParent(false);
    if (const Ref<HeroInfoPage> page = std::exchange(page_, {})) page->Close();
    mTabContainer->RemoveAllChildren(true);
    // The hosts of the script pages are only hidden; their contents stay loaded for the next
    // visit.
    SetShown(kPracticeHost, false);
    cav_WakeUp->SetVisible(false);
}

void HeroInfoUI::OpenPage(int tab) {
    switch (tab) {
        case TAB_HEROVALUE: page_ = MakeRef<TabUIHeroValue>(*this, hero, isAtlas_); break;
        case TAB_SKILL: page_ = MakeRef<TabUISkillPro>(hero, *this, isAtlas_); break;
        // Falls through once it has set the type. `TAB_DESTINY` sets none itself and goes by the
        // one set last.
        case TAB_DESTINY_MAIN: YuanfenUI::SetCurrentType(YuanfenUI::TYPE_YUANFEN_CONTENT); [[fallthrough]];
        case TAB_DESTINY: page_ = MakeRef<YuanfenUI>(hero, *this, isAtlas_); break;
        case TAB_ACCOMPANY_MAIN:
            HeroSoulAcquireContext::Instance().herodata = {};
            CurrentRole().ExtendData()->Set("intoAttendant", false);
            YuanfenUI::SetCurrentType(YuanfenUI::TYPE_SUICONG_CONTENT);
            page_ = MakeRef<YuanfenUI>(hero, *this, isAtlas_);
            break;
        // The script pages fill hosts of their own and leave `page_` empty, so they must return
        // before the lines after the switch, which use it.
        case TAB_PRACTICE: return ShowPracticeUI();
        case TAB_WAKEUP: return ShowWakeUpUI();
        // `TAB_ACCOMPANY` ends here: `SelectTabButton` has changed the caption, and the page area
        // stays empty.
        default: return;
    }
    mTabContainer->AddChild(page_);
    // A new page starts without the keys, so it has to be told when they are already meant for it.
    if (tabSelect) page_->setCurrentBtn(true);
}

const Ref<ui::VxUIHeroCard>& HeroInfoUI::ShowCardIn(const Ref<ui::UICompment>& place,
                                                    const Ref<data::HeroData>& shown) {
    // The same hero object only has its card refreshed, which keeps the loaded model.
    // `heroOnCard_` is weak, so the card does not keep a hero alive that the player no longer has.
    if (card_ && heroOnCard_.Lock() == shown) {
        card_->Update(shown);
    } else {
        // First, so that the new model finds a free camera.
        DropCard();
        card_ = MakeRef<ui::VxUIHeroCard>(shown, ui::VxUIHeroCard::kUsualSize, kModelOffset);
        heroOnCard_ = shown;
        // A tap on the name is one on the card.
        if (const auto name = card_->Root()->GetUI("cav_wujiangming")) name->SetTouchPassHere(true);
    }
    // Done for a reused card too, since the new page may give it a place of another size.
    card_->SetAllExpectedSize(place->Width(), place->Height());
    place->AddChild(card_);
    return card_;
}

void HeroInfoUI::DropCard() {
    const Ref<ui::VxUIHeroCard> card = std::exchange(card_, {});
    if (!card) return;
    card->RemoveFromParent(false);
    card->Dispose();
}

// ---- The scripts' pages ----

void HeroInfoUI::ShowPracticeUI() {
    // Also runs on each step to another hero, so the old script page has to be hidden before a new
    // one takes its place.
    std::exchange(luaPractice_, {}).Notify("Hide");
    const Ref<ui::UICompment> host = Get(kPracticeHost);
    // The arrows are part of the layout, so they are bound only when it has just been loaded.
    // Binding on every step would repeat that for the same two arrows.
    if (PrepareHost(*host, "wujiang/ui_wujiang_xinxi_practice")) BindPracticeArrows();
    luaPractice_ = Script::Module("script.State.StateHero.TabPractice").Call("Show", Self(), host, hero);
    NavShow();
}

void HeroInfoUI::BindPracticeArrows() {
    for (const int by : {-1, 1}) {
        const Ref<ui::UICompment> arrow = Get(by < 0 ? kPreviousPracticeArrow : kNextPracticeArrow);
        SwayArrow(*arrow, by);
        OnTap(arrow, [this, by] {
            PlayTapSound();
            // Only the practice page is redrawn. The other tabs get the new hero when they are
            // opened, as `OpenPage` hands them `hero`.
            if (StepHero(by)) ShowPracticeUI();
        });
    }
}

void HeroInfoUI::NavShow() const {
    // The arrows exist only once the practice layout has been loaded.
    if (!Find(kPreviousPracticeArrow)) return;
    SetShown(kPreviousPracticeArrow, HasNeighbour(-1));
    SetShown(kNextPracticeArrow, HasNeighbour(1));
}

void HeroInfoUI::ShowPracticeDetailUI() {
    std::exchange(luaPracticeDetail_, {}).Notify("Hide");
    const Ref<ui::UICompment> host = Get(kPracticeDetailHost);
    PrepareHost(*host, "wujiang/ui_wujiang_xinxi_xl01");
    // `PrepareHost` shows the host alone, while the content inside may have been hidden since the
    // last visit.
    host->GetChildAt(0)->SetVisible(true);
    luaPracticeDetail_ = Script::Module("script.State.StateHero.TabPracticeDetail").Call("Show", Self(), host, hero);
    Adopt(Value(luaPracticeDetail_.Table()));
}

void HeroInfoUI::ShowWakeUpUI() {
    cav_WakeUp->SetVisible(true);
    // Unlike the practice page, this one is made once and kept until the form closes; on later
    // visits it is only given the hero shown by then.
    if (wakeupUI_) {
        wakeupUI_.Notify("UpdateDetail", hero);
    } else {
        wakeupUI_ = Script::Module("script.State.StateHero.TabWakeUpNew").CallOnNewWithList("Show", Self(), cav_WakeUp);
    }
}

Script HeroInfoUI::CurrentScriptPage() const {
    const int tab = HeroInfoContext::Instance().mCurrTab;
    // Goes by `mCurrTab`, because a script page may still be held while another tab is open and
    // must not get that tab's keys.
    return tab == TAB_PRACTICE ? luaPractice_ : tab == TAB_WAKEUP ? wakeupUI_ : Script();
}

void HeroInfoUI::ReleaseScriptPages() {
    std::exchange(luaPractice_, {}).Notify("Hide");
    std::exchange(luaPracticeDetail_, {}).Notify("Hide");
    // This page takes two calls, so the member is emptied only with the second.
    wakeupUI_.Notify("Close", false);
    std::exchange(wakeupUI_, {}).Notify("Dispose");
}

// ---- Keys ----

void HeroInfoUI::OnKeyDown(Key key) {
    if (const Ref<TabUIHeroValue> page = AttributesPage()) page->RouteKeyDown(key);
}

bool HeroInfoUI::OnKey(Key key) {
    // A popup that was opened by touch has the keys too.
    if (tabSelect || key == Key::Left || (page_ && page_->HasWindow())) {
        subViewKeyUp(key);
        return true;
    }
    switch (key) {
        case Key::Escape: GoBack(); break;
        case Key::Up: MoveAmongTabs(-1); break;
        case Key::Down: MoveAmongTabs(1); break;
        case Key::Right:
        case Key::Space: subViewBtnSelect(true); break;
        default: break;
    }
    // Every key counts as handled, even one that does nothing here.
    return true;
}

void HeroInfoUI::MoveAmongTabs(int by) {
    const int place = currentTab_ + by;
    // Stops at both ends and does not wrap round. A hidden neighbour also stops it: in atlas mode
    // Down from the attendants at place 3 does nothing, even if the practice tab is registered at
    // place 4, because its button is hidden.
    if (place >= 0 && place < Count(tabs_) && IsShown(tabs_[place].button)) ShowTab(tabs_[place].key);
}

void HeroInfoUI::subViewKeyUp(Key key) {
    // A page of this form comes first, then the script page of the current tab. With neither, the
    // key only gives control back to the tabs.
    if (const Ref<HeroInfoPage> page = page_) return page->OnKeyUp(static_cast<int>(key));
    if (const Script page = CurrentScriptPage()) {
        page.Notify("OnKeyUp", static_cast<int>(key));
    } else {
        subViewBtnSelect(false);
    }
}

void HeroInfoUI::subViewBtnSelect(bool flag) {
    // Before the first `InitUI` there are no tabs, and the index below would have nothing to point
    // at.
    if (tabs_.empty()) return;
    tabSelect = flag;
    Get(tabs_[currentTab_].button)->SetDisable(flag);
    if (page_) page_->setCurrentBtn(flag);
    // For a tab that is not a script's this is an empty `Script`, so the flag reaches only the
    // page above.
    CurrentScriptPage().Notify("setCurrentBtn", flag);
}

}  // namespace tarvex::game
