/*
 * Checks who is called, and in what order, when an event fires while handlers come and go. Each
 * handler appends its letter to a string passed through the event, so the string records the
 * calls.
 */
#include "core/util/multicast.h"

#include <gmock/gmock.h>

namespace tarvex {
namespace {

auto Write(char letter) {
    return [letter](std::string& calls) { calls += letter; };
}

std::string Fired(const Multicast<std::string&>& event) {
    std::string calls;
    event(calls);
    return calls;
}

TEST(Multicast, RemovesByTokenAndByOwner) {
    Multicast<std::string&> event;
    // Only the address matters: it identifies the owner.
    const int owner = 0;
    event.Add(&owner, Write('a'));
    const Subscription b = event.Add(Write('b'));
    event.Add(&owner, Write('c'));
    event.Add(&owner, Write('d'));
    EXPECT_EQ(Fired(event), "abcd");

    event.RemoveLast(&owner);
    EXPECT_EQ(Fired(event), "abc");
    event.RemoveAll(&owner);
    EXPECT_EQ(Fired(event), "b");
    EXPECT_TRUE(event.Remove(b));
    EXPECT_FALSE(event.Remove(b));
    EXPECT_FALSE(event);
}

TEST(Multicast, SkipsHandlersAddedOrRemovedWhileItFires) {
    Multicast<std::string&> event;
    const int owner = 0;
    event.Add(&owner, [&](std::string& calls) {
        // The handler removes itself here but still uses its captures below, so its closure must
        // outlive the removal until the call returns.
        event.RemoveAll(&owner);
        event.Add(Write('n'));
        calls += 'a';
    });
    event.Add(&owner, Write('b'));
    event.Add(Write('c'));

    EXPECT_EQ(Fired(event), "ac");
    EXPECT_EQ(Fired(event), "cn");
}

TEST(Multicast, MayBeDestroyedByItsOwnHandler) {
    auto event = std::make_unique<Multicast<std::string&>>();
    event->Add([&](std::string& calls) {
        // Firing must not touch the event again after this handler returns. The string belongs to
        // Fired and stays valid.
        event.reset();
        calls += 'a';
    });
    event->Add(Write('b'));
    EXPECT_EQ(Fired(*event), "a");
}

}  // namespace
}  // namespace tarvex
