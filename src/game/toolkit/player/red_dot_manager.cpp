/*
 * Turns server notes, script calls and screen changes into badges on registered nodes. A change
 * made in the main city goes to the node and into `states_`; one made elsewhere is parked in
 * `waiting_`, where a later one for the same menu replaces it, until `UpdateStateInMainState`
 * moves it across and repaints. Notes pass through a table of effects, which may also raise a flag
 * of the `GameDataManager`, and some of those flags drive the tabs of the events screen.
 */
#include "game/toolkit/player/red_dot_manager.h"

#include <algorithm>

#include "app/lua/lua_support.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "game/data/player/game_data_manager.h"
#include "game/protocol/role_records.h"
#include "game/session/screen_names.h"
#include "game/session/session_host.h"
#include "platform/engine/scene/entity.h"
#include "ui/core/display/display_node.h"

namespace tarvex::ui {
namespace {

using Flags = data::GameDataManager;
using Badge = RedDotManager;
using protocol::MajorMenu;
using enum MajorMenu;

// Zero is free for this, as the badge numbers start at 1.
constexpr int kNoBadge = 0;
/// The server sends this one although the protocol has no name for it.
constexpr auto kOpeningActivityMenu = static_cast<MajorMenu>(46);

/// What a note about one of the server's menus does. Any other menu does nothing.
struct MenuEffect {
    MajorMenu menu;
    int badge;
    // Null for a menu that has only a badge. `ApplyNote` sets the flag to true and does not lower
    // it.
    bool Flags::* flag = nullptr;
};
// Searched by menu with the first match winning, so a second row for the same menu would not be
// reached. Several menus share `TYPE_ACTIVITY_ALL` but raise their own flags: a `SumChargeMenu`
// note lights badge 23 and raises `canDoActivityCharge`.
constexpr MenuEffect kMenuEffects[] = {
    {HeroCardMarketMenu, Badge::TYPE_RECRUIT},
    {TaskMenu, Badge::TYPE_MISSION},
    {ItemChipMenu, Badge::TYPE_PILLAGE},
    {MailMenu, Badge::TYPE_MAIL},
    {ArenaRankMenu, Badge::TYPE_PVP_OVO},
    {SignMenu, Badge::TYPE_SIGN},
    {SnsMenu, Badge::TYPE_FRIEND},
    {ShopMenu, Badge::TYPE_MALL},
    {LadderMenu, Badge::TYPE_MONTH_BATTLE},
    {TimeBattleMenu, Badge::TYPE_TIME_PVE},
    {FactionReqMenu, Badge::TYPE_FACTION, &Flags::hasFactionApply},
    {Activity, Badge::TYPE_ACTIVITY_ALL, &Flags::canDoUpgradeAward},
    {AnswerMenu, Badge::TYPE_ACTIVITY_ALL, &Flags::canDoActivityVIP},
    {HeroAdmireMenu, Badge::TYPE_ACTIVITY_ALL, &Flags::canDoActivityAdmire},
    {SumChargeMenu, Badge::TYPE_ACTIVITY_ALL, &Flags::canDoActivityCharge},
    {SumConsumeMenu, Badge::TYPE_ACTIVITY_ALL, &Flags::canDoActivityConsume},
    {CollectHeroSoulMenu, Badge::TYPE_ACTIVITY_ALL, &Flags::canDoActivityRecall},
    {InviteFriendMenu, Badge::TYPE_ACTIVITY_ALL, &Flags::canDoActivityInvite},
    {BigDayChargeMenu, kNoBadge, &Flags::canDoActivityBigDayCharge},
    {BigDayConsumeMenu, kNoBadge, &Flags::canDoActivityBigDayConsume},
    {BigSumChargeMenu, kNoBadge, &Flags::canDoActivityBigCharge},
    {BigSumConsumeMenu, kNoBadge, &Flags::canDoActivityBigConsume},
    {kOpeningActivityMenu, kNoBadge, &Flags::canDoActivityOpen},
};

/// The tabs of the events screen.
constexpr std::pair<int, bool Flags::*> kActivities[] = {
    {Badge::TYPE_EVENTS, &Flags::canDoUpgradeAward},
    {Badge::TYPE_ACTIVITY_VIP, &Flags::canDoActivityVIP},
    {Badge::TYPE_ACTIVITY_ADMIRE, &Flags::canDoActivityAdmire},
    {Badge::TYPE_ACTIVITY_CHARGE, &Flags::canDoActivityCharge},
    {Badge::TYPE_ACTIVITY_CONSUME, &Flags::canDoActivityConsume},
    {Badge::TYPE_ACTIVITY_COLLECTHEROSOUL, &Flags::canDoActivityRecall},
    {Badge::TYPE_ACTIVITY_INVITE, &Flags::canDoActivityInvite},
};

bool IsOnScreen(std::string_view screen) {
    return rpc::SessionHost::Instance().CurrentScreen() == screen;
}

}  // namespace

RedDotManager& RedDotManager::Instance() {
    return Singleton<RedDotManager>::Get();
}

// Storing a node does not paint it. It keeps its look until the menu next changes in the city or
// `UpdateStateInMainState` runs.
void RedDotManager::RegisteRedDot(int menu, const Value& node) {
    nodes_.Put(menu, node);
}

// Drops nodes, states, waiting changes and clearing marks together. Nodes on screen are not
// hidden, and the flags of the `GameDataManager` stay as they are.
void RedDotManager::Clear() {
    *this = {};
}

void RedDotManager::UpdateState(int menu, bool open) {
    if (!IsOnScreen(game::kCityScreen)) return UpdateStateDelay(menu, open);
    // An older change left waiting would overwrite this one at the next `UpdateStateInMainState`,
    // and `IsOpen` would go on reporting it.
    waiting_.Remove(menu);
    UpdateStateNow(menu, open);
    states_.Put(menu, open);
}

void RedDotManager::UpdateStateNow(int menu, bool open) const {
    const Value* node = nodes_.Find(menu);
    if (!node) return Debuger::Log("The menu of " + NumberText(menu) + " is not registed");
    // Unlike an unregistered menu, a node that is null or gone is passed over without a log entry.
    if (node->IsNull() || node->IsGone()) return;
    if (auto* shown = node->To<DisplayNode>()) shown->SetVisible(open);
    if (auto* entity = node->To<engine::Entity>()) entity->SetActive(open);
}

void RedDotManager::UpdateStateInMainState() {
    // Waiting changes win: a badge recorded as on with an off waiting ends up off. All recorded
    // states are then painted, not just those that waited, which brings nodes registered since up
    // to date.
    for (const auto& [menu, open] : waiting_) states_.Put(menu, open);
    // Emptied before the painting, so that a change parked while entities wake up is kept.
    waiting_.Clear();
    // A copy: an entity that wakes up may well change a badge.
    for (const auto& [menu, open] : HashMap(states_)) UpdateStateNow(menu, open);
}

void RedDotManager::UpdateStates(const std::vector<Ref<protocol::MajorUIRedPointNote>>& nodes) {
    for (const auto& note : nodes) ApplyNote(*note);
}

void RedDotManager::ApplyNote(const protocol::MajorUIRedPointNote& note) {
    Flags& flags = Flags::Instance();
    const auto* found = std::ranges::find(kMenuEffects, note.menu, &MenuEffect::menu);
    // A menu without a row gets an empty effect instead of an early return, so the events screen
    // below is still repainted.
    const MenuEffect effect = found == std::end(kMenuEffects) ? MenuEffect{note.menu, kNoBadge} : *found;
    if (effect.flag) flags.*effect.flag = true;

    // Outside the city `UpdateState` only parks a change, so the guild screen needs its node
    // painted here. The change is still handed to `UpdateState` below.
    if (note.menu == FactionReqMenu && IsOnScreen("StateGuild")) UpdateStateNow(TYPE_FACTION, true);
    if (note.menu == LadderMenu) {
        // Caught here, so that a script error does not stop this badge or the remaining notes.
        CatchAndLog("RedDotManager", [] {
            app::LuaSupport::CallLuaClassStaticMethod("script.State.StateMonthBattle.MonthBattleMainUI",
                                                      "HasGiftOrReport");
        });
    }
    // Comes after the flag has been raised, so that its tab lights up at once. A tab whose flag is
    // false is hidden.
    if (IsOnScreen("StateEvents")) {
        for (const auto& [badge, flag] : kActivities) UpdateStateNow(badge, flags.*flag);
    }
    if (effect.badge == kNoBadge) return;
    UpdateState(effect.badge, true);
    // The newest note decides for the whole badge, also where several menus share it.
    clearsWhenOpened_.Put(effect.badge, note.clearWhenOpen);
}

void RedDotManager::UpdateStateWhenUIOpen(int menu) {
    // Away from the city the node stays lit until the return, although `IsOpen` already reports
    // false.
    if (IsClearWhenOpen(menu)) UpdateState(menu, false);
    clearsWhenOpened_.Remove(menu);
}

void RedDotManager::UpdateClearWhenOpen(int menuInt, bool clearWhenOpen) {
    if (bool* flag = clearsWhenOpened_.Find(menuInt)) *flag = clearWhenOpen;
}

// With a badge recorded as on and an off waiting, this gives false while `isMenuOpen` still gives
// true.
bool RedDotManager::IsOpen(int menu) const {
    const bool* waiting = waiting_.Find(menu);
    return waiting ? *waiting : isMenuOpen(menu);
}

// Reads the flags, not the badge states. Flags outside `kActivities`, such as `canDoActivityOpen`,
// do not count.
int RedDotManager::updateActivity() const {
    const auto isDue = [](const auto& activity) { return Flags::Instance().*activity.second; };
    return std::ranges::any_of(kActivities, isDue) ? TYPE_ACTIVITY_ALL : kNoBadge;
}

void RedDotManager::Describe() {
    using T = RedDotManager;
    // Scripts know the members by these strings, so a string has to stay when a C++ name changes.
    // `UpdateStateNow` is not offered, which leaves scripts with `UpdateState` and its check for
    // the city.
    Class<T>("RedDotManager")
        .Constant("TYPE_PILLAGE", TYPE_PILLAGE)
        .Constant("TYPE_FORMATION", TYPE_FORMATION)
        .Constant("TYPE_HERO", TYPE_HERO)
        .Constant("TYPE_EQUIP", TYPE_EQUIP)
        .Constant("TYPE_BAG", TYPE_BAG)
        .Constant("TYPE_MISSION", TYPE_MISSION)
        .Constant("TYPE_ACTIVITY", TYPE_ACTIVITY)
        .Constant("TYPE_RECRUIT", TYPE_RECRUIT)
        .Constant("TYPE_MAIL", TYPE_MAIL)
        .Constant("TYPE_PVP_OVO", TYPE_PVP_OVO)
        .Constant("TYPE_PVP_MVM", TYPE_PVP_MVM)
        .Constant("TYPE_SIGN", TYPE_SIGN)
        .Constant("TYPE_FRIEND", TYPE_FRIEND)
        .Constant("TYPE_EVENTS", TYPE_EVENTS)
        .Constant("TYPE_MALL", TYPE_MALL)
        .Constant("TYPE_FACTION", TYPE_FACTION)
        .Constant("TYPE_MONTH_BATTLE", TYPE_MONTH_BATTLE)
        .Constant("TYPE_ACTIVITY_VIP", TYPE_ACTIVITY_VIP)
        .Constant("TYPE_ACTIVITY_ADMIRE", TYPE_ACTIVITY_ADMIRE)
        .Constant("TYPE_ACTIVITY_CHARGE", TYPE_ACTIVITY_CHARGE)
        .Constant("TYPE_ACTIVITY_CONSUME", TYPE_ACTIVITY_CONSUME)
        .Constant("TYPE_ACTIVITY_COLLECTHEROSOUL", TYPE_ACTIVITY_COLLECTHEROSOUL)
        .Constant("TYPE_ACTIVITY_ALL", TYPE_ACTIVITY_ALL)
        .Constant("TYPE_TIME_PVE", TYPE_TIME_PVE)
        .Constant("TYPE_ACTIVITY_INVITE", TYPE_ACTIVITY_INVITE)
        .Constant("TYPE_XUNBAO", TYPE_XUNBAO)
        .StaticProperty("Instance", &T::Instance)
        .Method("RegisteRedDot", &T::RegisteRedDot)
        .Method("UpdateState", &T::UpdateState)
        .Method("UpdateStateInMainState", &T::UpdateStateInMainState)
        .Method("UpdateStates", &T::UpdateStates)
        .Method("UpdateStateWhenUIOpen", &T::UpdateStateWhenUIOpen)
        .Method("UpdateClearWhenOpen", &T::UpdateClearWhenOpen)
        .Method("IsOpen", &T::IsOpen)
        .Method("isMenuOpen", &T::isMenuOpen)
        .Method("updateActivity", &T::updateActivity)
        .Method("Clear", &T::Clear);
}

}  // namespace tarvex::ui
