/*
 * Carries actions to the frame thread through one mailbox guarded by a mutex. Posting appends to
 * its list, and each update takes the whole list and runs it. The mailbox exists apart from the
 * component, so actions can be posted before the component is created.
 */
#include "app/async_dispatcher.h"

#include <thread>

#include "app/kiln_singleton.h"
#include "core/log/engine_log.h"

namespace tarvex::app {
namespace {

struct Mailbox {
    std::atomic<std::thread::id> mainThread;
    std::mutex mutex;
    std::vector<AsyncDispatcher::Action> actions;

    std::vector<AsyncDispatcher::Action> TakeAll() {
        // The lock covers only the exchange. An action can therefore post another without a
        // deadlock, and that one waits for the next update.
        const std::lock_guard lock(mutex);
        return std::exchange(actions, {});
    }
};

// Not a `Singleton`, and never destroyed: a worker may be the first and the last to post.
Mailbox& TheMailbox() {
    static auto* mailbox = new Mailbox();
    return *mailbox;
}

}  // namespace

AsyncDispatcher& AsyncDispatcher::Instance() {
    return KilnSingleton::addSingleton<AsyncDispatcher>();
}

bool AsyncDispatcher::InMainThread() {
    // Before `OnCreate` and after `OnDestroy` the stored id matches no running thread, so
    // `RunInMainThread` posts even from the frame thread.
    return TheMailbox().mainThread.load() == std::this_thread::get_id();
}

void AsyncDispatcher::Dispatcher(Action action) {
    Mailbox& mailbox = TheMailbox();
    const std::lock_guard lock(mailbox.mutex);
    mailbox.actions.push_back(std::move(action));
}

void AsyncDispatcher::RunInMainThread(Action action) {
    if (InMainThread()) {
        action();
    } else {
        Dispatcher(std::move(action));
    }
}

void AsyncDispatcher::OnCreate() {
    TheMailbox().mainThread = std::this_thread::get_id();
}

void AsyncDispatcher::OnUpdate() {
    for (const Action& action : TheMailbox().TakeAll()) CatchAndLog("AsyncDispatcher", action);
}

void AsyncDispatcher::OnDestroy() {
    TheMailbox().mainThread = std::thread::id();
    TheMailbox().TakeAll();
}

}  // namespace tarvex::app
