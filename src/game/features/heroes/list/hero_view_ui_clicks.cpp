// What a tap on a hero of the list does: picking, recruiting, the ways to its soul stones, or its detail form.

#include <ranges>

#include "app/lua/tarvex_lua_engine.h"
#include "app/sound/music_mgr.h"
#include "core/util/numbers.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/level_up_tables.h"
#include "game/data/tables/role_tables.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/list/hero_cells.h"
#include "game/features/heroes/list/hero_rules.h"
#include "game/features/heroes/list/hero_soul_acquire.h"
#include "game/features/heroes/list/hero_view_ui.h"
#include "game/features/heroes/return_context.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/navigation/tutorial_steps.h"
#include "game/session/services/hero_session.h"
#include "platform/lua/lua_state.h"

namespace tarvex::game {
namespace {

using data::CurrentRole;

/// Announces a new hero.
void recallGen(const data::HeroData& hero) {
    ui::Toast(HERO, "hero_recall_result");
    const Ref<lua::LuaTable> result = app::TarvexLuaEngine::Lua()->NewTable();
    result->Set("heroTemplateId", hero.heroConfig->ID);
    result->Set("soulTemplateId", std::string());
    ui::Script::Module("script.State.StateRecruit.RecruitRecallResultUI").CallOnNew("Show", result, hero.IsAwaken());
}

}  // namespace

// A hero without a record has no attendants, and neither a null slot nor one with an empty id
// counts.
bool HeroViewUI::isHasAttendant(const Hero& hero) {
    const auto& view = Require(hero.get()).heroView;
    return view &&
           std::ranges::any_of(view->attendants, [](const auto& slot) { return slot && !slot->attendantId.empty(); });
}

// The table is read from its end, so if several steps share the hero's star and colour, the last
// one sets the price. With no matching step the result is 0, which OnHeroClick takes as nothing to
// ask about.
int HeroViewUI::getRecallMoney(const Hero& hero) {
    const data::HeroConfig& row = Require(Require(hero.get()).heroConfig.get());
    for (const auto& step : data::GameConfigManager::Instance().roleConfig->starupConfig | std::views::reverse) {
        if (step->Star == row.Star && step->QColor == row.QColor) return step->Spend;
    }
    return 0;
}

// The list must have an entry for this template id. The reload comes before any choice, so the
// branches below judge by the role's current record and the current stack of soul stones.
void HeroViewUI::OnHeroClick(int templateID) {
    app::MusicMgr::Instance().PlayUIEffectMusic("ui_anniu", app::ObjectPoolType::CONSTANT);
    ReloadHeros();
    // Read after the reload, which may have put another object into the entry. Holding the
    // reference keeps the hero for the callbacks below, whatever becomes of the entry.
    const Hero hero = Require(NodeOf(templateID)).data;
    if (hero->heroView) return OnOwnedHeroClick(hero);

    // This kind of picking recruits nobody: a hero who could be recruited gets a hint, and for the
    // others the tap does nothing.
    if (eventHeroSelectWithJudge_) {
        if (IsRecruitable(*hero)) ui::Toast(HERO, "hero_tip");
    } else if (!IsRecruitable(*hero)) {
        const auto ways = HeroSoulAcquire::ForSoulsOf(hero, hero->heroConfig->getNeedSoulNum(), RefTo(this));
        ways->Show();
        Adopt(ways);
    } else if (const int cost = getRecallMoney(hero); cost != 0) {
        // The price is shown before anything is sent, and Recruit runs from the confirmation
        // alone. A price of 0 skips the question.
        Ask(Msg(HERO, "hero_recall_title"), Msg(HERO, "hero_recall_confirm", cost), [this, hero] { Recruit(hero); });
    } else {
        Recruit(hero);
    }
}

// Outside picking, a tap opens the detail form only in STATE_HEROVIEW. GoToHeroInfo leaves that
// state at once, so a second tap still waiting in OnCellTap's delay opens no second form.
void HeroViewUI::OnOwnedHeroClick(const Hero& hero) {
    if (!IsPicking()) {
        if (state == STATE_HEROVIEW) GoToHeroInfo(hero, false);
        return;
    }
    if (!eventHeroSelect_) {
        // Only picks for the judged delegate are refused on account of attendants. The list stays
        // open, so the player can choose another hero.
        if (isHasAttendant(hero)) return ui::Toast(HERO, "hero_attenandant_1");
        // Noted before the delivery, so that it is already in place when the receiver runs.
        HeroInfoContext::Instance().mCurrTab = HeroInfoUI::TAB_DESTINY;
    }
    // A copy, since it may close the list.
    const DelegateHeroSelect deliver = eventHeroSelect_ ? eventHeroSelect_ : eventHeroSelectWithJudge_;
    deliver(hero);
    Close();
}

// ---- Recruiting ----

void HeroViewUI::Recruit(const Hero& hero) {
    // The record has to be set before the announcement, because recallGen asks the hero whether it
    // is awakened. The lambda holds its own reference to the hero until the answer comes.
    const auto show = [this, hero](const Ref<protocol::HeroView>& view) {
        UpadateRecallHero(hero, view);
        recallGen(*hero);
    };
    rpc::HeroSession::SummonHero(hero->heroConfig->ID,
                                 OnReply([] { CompleteStepIfDue("GUIDE_INDEX_HERO_RECRUIT"); }, show));
}

// The record goes in first, since sorting and filtering both depend on it. The same hero object
// stays in the entry, so ReloadHeros keeps it even if the role does not have the recruit yet.
void HeroViewUI::UpadateRecallHero(const Hero& hero, const Ref<protocol::HeroView>& view) {
    hero->SetView(view);
    // The old cell was cloned from the model for missing heroes and cannot turn into the other
    // kind. Emptying the entry makes CellAt build a new one. This has to precede SortHeros, which
    // moves the entries and so outdates what NodeOf returned.
    const Ref<HeroBaseCell> oldCell = std::exchange(Require(NodeOf(hero->heroConfig->ID)).node, {});
    ReloadHeros();
    SortHeros();
    ShowCurrentTab();
    // Last, once the tab has been shown again without this cell.
    if (oldCell) oldCell->Dispose();
}

/// One whose answer was lost may have joined all the same, and cannot be paid for again.
void HeroViewUI::TakeInRecruits() {
    // Each of them puts the list in a new order.
    for (const HeroDataNode& entry : std::vector(heroList_)) {
        // Looked up by template id, because an entry without a record has no hero id to search by.
        const Hero owned = CurrentRole().GetHeroByTemplateId(entry.data->heroConfig->ID);
        if (owned && !entry.data->heroView) UpadateRecallHero(entry.data, owned->heroView);
    }
}

/// The role gets a recruit with a push of its own, which may be yet to come.
void HeroViewUI::ReloadHeros() {
    for (HeroDataNode& entry : heroList_) {
        // A recruit whom the role does not know yet yields null here, and the entry then keeps its
        // present data with the record from the answer. Otherwise the hero would fall back to
        // missing until the push arrives.
        const Hero owned = entry.data->heroView ? CurrentRole().GetHeroByID(entry.data->heroView->id) : nullptr;
        if (owned) entry.data = owned;
        // Soul stones are looked up again only for heroes without a record.
        if (!entry.data->heroView) entry.data->soul = data::CurrentItems().souls.Get(entry.data->heroConfig->ID);
    }
}

// ---- The detail form ----

void HeroViewUI::GoToHeroInfo(Hero hero, bool isAtlas, std::optional<int> tab) {
    // Set before the form is built, and put back by CloseView.
    state = STATE_HEROINFO;
    // A hero of the player's is replaced by the entry's object, so the form and the list share
    // one. An atlas hero stays as passed, even if the player owns one with the same template id.
    if (const HeroDataNode* entry = NodeOf(hero->heroConfig->ID); entry && !isAtlas) hero = entry->data;

    // The detail form's callback holds the list weakly, so it does not keep it alive. If the list
    // has gone or is closed by then, nothing happens.
    const auto onClose = [list = Weak<HeroViewUI>(RefTo(this))](const Ref<DisplayNode>&) {
        if (const Ref<HeroViewUI> alive = list.Lock(); alive && alive->IsOpen()) alive->CloseView();
    };
    const auto detail = MakeRef<HeroInfoUI>(hero, onClose, isAtlas);
    detail->parentUI = RefTo(this);
    initInfoHeroList(*detail, isAtlas);
    // Forms that no longer exist are dropped before the new one is logged, so the log does not
    // grow with each visit.
    std::erase_if(logged_, [](const Weak<VxUIFormBase>& form) { return !form.Lock(); });
    logUI(detail);
    // A tab asked for by the caller wins, then the one that belongs to an errand, and then the
    // hero's values.
    detail->ShowAgain(tab ? *tab : TabOfErrand().value_or(HeroInfoUI::TAB_HEROVALUE));
    Adopt(detail);
}

// The form gets all owned heroes in list order, not only those of the selected tab. The index is
// found by template id, because the objects may differ; if nothing matches, heroIndex keeps the
// value it had.
void HeroViewUI::initInfoHeroList(HeroInfoUI& detail, bool isAtlas) const {
    if (isAtlas) {
        detail.heroList = atalasHeroList_;
    } else {
        for (const HeroDataNode& entry : heroList_) {
            if (entry.data->heroView) detail.heroList.push_back(entry.data);
        }
    }
    for (int index = 0; index < Count(detail.heroList); ++index) {
        if (detail.heroList[index]->heroConfig->ID == detail.hero->heroConfig->ID) detail.heroIndex = index;
    }
}

// If the player has moved on to another screen, the list closes along with the detail form.
// Otherwise it only returns to the state in which taps open details.
void HeroViewUI::CloseView() {
    if (ScreenViewMgr::Instance().currentState() != kScreen) return Close();
    state = STATE_HEROVIEW;
}

}  // namespace tarvex::game
