/*
 * Ties a window's handlers, price labels, child windows and keys to its `open_` lifetime.
 * `BeginLife` and `EndLife` start and end it, and a price watch or child that comes after the end
 * is not kept. A child goes into `adopted_`, or into `awaited_` until it comes up;
 * `FollowChildren` moves it on and reports its closing. `RouteKeyUp` offers a key to the newest
 * child first.
 */
#include "game/toolkit/forms/form_logic.h"

#include <algorithm>
#include <ranges>

#include "core/log/engine_log.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/tip.h"

namespace tarvex::ui {

using data::RoleData;

void Toast(const std::string& text) {
    Tip::Toast(text);
}

void FormLogic::BeginLife() {
    // Restarts only after an end, so handlers added before the first opening are kept.
    if (open_.HasEnded()) open_.Restart();
}

void FormLogic::EndLife() {
    open_.End();
    prices_.clear();
    adopted_.clear();
    awaited_.clear();
}

void FormLogic::SetPrice(Name label, int64_t price, Currency currency, std::optional<uint32_t> plain) {
    SetText(label, price);
    if (open_.HasEnded()) return;
    const bool inGold = currency == Currency::Gold;
    const std::string name(label);
    Lifetime& watch = prices_.try_emplace(name, self_).first->second;
    // Ends the watch over this label's former price. Having exactly the price is enough: for 100,
    // a player with 99 is marked and one with 100 is not.
    watch.Restart();
    watch.Watch(inGold ? &RoleData::OnGoldChange : &RoleData::OnRmbyChange, [=, this] {
        const protocol::RoleView& role = *data::CurrentRole().roleView;
        MarkLacking(name, (inGold ? role.jinbi : role.yuanbao) < price, plain);
    });
}

// ---- Child windows ----

ChildWindow FormLogic::Adopt(ChildWindow child, Action onClosed) {
    if (open_.HasEnded()) return child;
    if (child) {
        adopted_.push_back({child, std::move(onClosed)});
    } else {
        // A script's window may come up only with the server's answer, or never: nothing must wait for that.
        std::erase_if(awaited_, [&](const Child& other) { return other.window == child; });
        awaited_.push_back({child, onClosed});
        if (onClosed) open_.After(0, std::move(onClosed));
    }
    // A script's window tells nobody that it has closed.
    if (!childWatch_.IsRunning()) childWatch_ = open_.Every(0, [this] { FollowChildren(); });
    return child;
}

void FormLogic::Ask(const std::string& title, const std::string& markup, Action onOk) {
    const auto onAnswer = [onOk = std::move(onOk)](bool ok) {
        if (ok) onOk();
    };
    Adopt(ComfirmPop::Popup(title, markup, WhileOpen(onAnswer), false, false));
}

ChildWindow FormLogic::NewestChild() const {
    for (const Child& child : adopted_ | std::views::reverse) {
        if (child.window) return child.window;
    }
    return {};
}

void FormLogic::FollowChildren() {
    // Windows still awaited move to the front; the others join `adopted_` in the order asked for.
    // If B and C of A, B, C are up, C becomes the newest.
    const auto cameUp = std::ranges::stable_partition(awaited_, [](const Child& child) { return !child.window; });
    adopted_.insert(adopted_.end(), cameUp.begin(), cameUp.end());
    awaited_.erase(cameUp.begin(), cameUp.end());
    // One at a time, since a handler may adopt another or close this window.
    const auto hasClosed = [](const Child& child) { return !child.window; };
    for (auto closed = adopted_.end(); (closed = std::ranges::find_if(adopted_, hasClosed)) != adopted_.end();) {
        const Action onClosed = std::move(closed->onClosed);
        // Removed before its handler runs, since the handler may change the vector; the search
        // then starts afresh.
        adopted_.erase(closed);
        if (onClosed) CatchAndLog("After a child window closed", onClosed);
    }
}

// ---- Keys ----

void FormLogic::RouteKeyUp(Key key) {
    open_.Guard([this, key] {
        // The key may have closed the child, whose `onClosed` then runs now and not a frame later.
        if (NewestChild().OnKeyUp(key)) return FollowChildren();
        if (OnKey(key)) return;
        if (key == Key::Escape) return OnEscape();
        focus_.OnKey(key);
    })();
}

}  // namespace tarvex::ui
