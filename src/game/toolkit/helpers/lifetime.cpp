/*
 * Ends callbacks, subscriptions and routines together through one shared `State`. Guarded handlers
 * hold it weakly and fall silent once it is gone, while its lists hold what must be cancelled or
 * stopped. `End` drops the state and works through the lists; `Restart` does the same and then
 * makes a fresh state, which handlers from before do not join.
 */
#include "game/toolkit/helpers/lifetime.h"

#include "app/kiln_singleton.h"
#include "game/data/login_scope.h"
#include "game/data/player/game_data_manager.h"
#include "platform/engine/waits.h"

namespace tarvex::ui {
namespace {

using Hold = std::shared_ptr<const Object>;

Hold HoldOn(const Object* owner) {
    // Null too for an owner that no shared pointer manages; its handlers then run without a hold.
    return owner ? owner->weak_from_this().lock() : nullptr;
}

/// The newest subscription of an event. An event marks its slots as removed when it dies, which tells whether it is
/// still there to unsubscribe from. It derives from the event only to see those slots.
class NewestSubscription : MulticastBase {
public:
    static Lifetime::Action Canceller(MulticastBase& event, Subscription subscription) {
        // Takes the last slot, so it must be called right after the `Add` that gave
        // `subscription`, before another one is added.
        const std::weak_ptr<Slot> weak = (event.*&NewestSubscription::slots_)->back();
        return [&event, subscription, weak] {
            if (const auto slot = weak.lock(); slot && !slot->removed) event.Remove(subscription);
        };
    }
};

Routine Repeating(float seconds, bool once, Lifetime::Action action) {
    do {
        co_await engine::WaitSeconds(seconds);
        action();
    } while (!once);
}

// The parameter is never read, but it lives in the coroutine's frame and so holds the owner until
// that frame is destroyed.
Routine Holding([[maybe_unused]] Hold owner, Routine routine) {
    co_await routine;
}

}  // namespace

template <class Store>
Store* CurrentStore() {
    const auto& player = data::GameDataManager::Instance();
    const auto stores =
        std::tie(player.roleData, player.itemData, player.equipData, player.pveData, player.formationData);
    // Picks by type, so a class that is not in the tuple fails to compile. A new store needs an
    // entry there and an instantiation below.
    return std::get<const Ref<Store>&>(stores).get();
}

template data::RoleData* CurrentStore();
template data::ItemData* CurrentStore();
template data::EquipData* CurrentStore();
template data::PvEData* CurrentStore();
template data::FormationData* CurrentStore();

struct Lifetime::State {
    std::vector<Action> cancellers;
    std::vector<RoutineHandle> routines;
};

void Lifetime::Link::IfAlive(const Action& action) const {
    // This comes before any use of `owner_`, which may already dangle when the state is gone.
    if (state_.expired()) return;
    const Hold hold = HoldOn(owner_);
    action();
}

Lifetime::Lifetime(const Object* owner) : owner_(owner), state_(std::make_shared<State>()) {}

Lifetime::~Lifetime() {
    End();
}

void Lifetime::End() {
    if (!state_) return;
    // A routine may be all that holds the owner, and so this lifetime.
    const State ending = std::move(*std::exchange(state_, nullptr));
    for (const Action& cancel : ending.cancellers) cancel();
    for (const RoutineHandle& routine : ending.routines) routine.Stop();
}

void Lifetime::Restart() {
    // Stopping a routine may release the last other reference to the owner; without this hold the
    // assignment below could write to a destroyed lifetime.
    const Hold hold = HoldOn(owner_);
    End();
    state_ = std::make_shared<State>();
}

void Lifetime::Keep(MulticastBase& event, Subscription subscription) {
    state_->cancellers.push_back(NewestSubscription::Canceller(event, subscription));
}

void Lifetime::OnReload(Action handler) {
    Follow(data::PlayerLoaded(), std::move(handler));
}

RoutineHandle Lifetime::After(float seconds, Action action) {
    return Start(Repeating(seconds, true, Guard(std::move(action))));
}

RoutineHandle Lifetime::Every(float seconds, Action action) {
    return Start(Repeating(seconds, false, Guard(std::move(action))));
}

RoutineHandle Lifetime::Run(Routine routine) {
    return Start(Holding(HoldOn(owner_), std::move(routine)));
}

RoutineHandle Lifetime::Start(Routine routine) {
    app::KilnSingleton* host = state_ ? app::KilnSingleton::Instance() : nullptr;
    if (!host) return {};
    // The first step runs inside `StartRoutine` and may call `End` or `Restart`. Through this
    // pointer the routine stays tied to the state it began under: after a `Restart` it is stopped,
    // not added to the new one.
    const std::weak_ptr<State> weak = state_;
    const RoutineHandle started = host->StartRoutine(std::move(routine));
    // Its first step may have ended this lifetime.
    if (const auto state = weak.lock()) {
        // Drops finished routines, so that the list does not grow with each timer.
        std::erase_if(state->routines, [](const RoutineHandle& each) { return !each.IsRunning(); });
        state->routines.push_back(started);
    } else {
        started.Stop();
    }
    return started;
}

}  // namespace tarvex::ui
