/*
 * Defines how the client events are written and read. Most have a plain field list, whose order is
 * the order on the wire and must agree at both ends. BubbleTalkEvent tags its entries because they
 * may be empty, and ClientEventQueue puts a one-byte count before its events.
 */
#include "zone/model/messages/client_events.h"

#include "zone/model/messages/message_body.h"

namespace tarvex::zone {

// The wire order comes from these lists and not from the classes: CameraMoveToEvent declares its
// speed first but sends it last.
TARVEX_EXTERNAL_FIELDS(LookAtEvent, target, x, y)
TARVEX_EXTERNAL_FIELDS(ChangeTimeScaleEvent, TimeScalePct)
TARVEX_EXTERNAL_FIELDS(GamePauseEvent, Seconds)
TARVEX_EXTERNAL_FIELDS(CameraMoveToEvent, x, y, MoveSpeedSec)
TARVEX_EXTERNAL_FIELDS(CameraFocusUnitEvent, ObjectID)
TARVEX_EXTERNAL_FIELDS(CameraZoomToEvent, ZoomDistance, ZoomSpeedSec)
TARVEX_EXTERNAL_FIELDS(CameraRotateToEvent, RotateAngle, RotateSpeedSec)
TARVEX_EXTERNAL_FIELDS(BubbleTalkEvent::TalkInfo, TalkUnit, TalkContent, TalkDelayTimeMS, TalkKeepTimeMS)

void BubbleTalkEvent::WriteExternal(IOutputStream& output) const {
    // TalkInfo has no type id. Readers take any tag but 0 as the start of an entry.
    constexpr int32_t kTalkTag = 1;
    output.Put(PauseBattle);
    output.PutList(TalkInfos, [&](const Ref<TalkInfo>& talk) {
        // An empty entry is the tag 0 alone, with no body behind it.
        output.Put(talk ? kTalkTag : 0);
        if (talk) output.Put(*talk);
    });
}

void BubbleTalkEvent::ReadExternal(IInputStream& input) {
    input.Get(PauseBattle, TalkInfos);
}

static uint8_t CountOf(const ClientEventQueue& queue) {
    return NarrowCount<uint8_t>(queue.EventQueue, "ClientEventQueue");
}

void ClientEventQueue::BeforeWrite(const TemplateManager& templates) {
    // The count itself is not used; the call is here for the check that it fits one byte.
    CountOf(*this);
    for (const auto& event : EventQueue) {
        // The recursion takes nested queues through the same check at any depth, before the outer
        // message is written.
        if (const auto inner = As<ClientEventQueue>(event)) inner->BeforeWrite(templates);
    }
}

void ClientEventQueue::WriteExternal(IOutputStream& output) const {
    output.Put(CountOf(*this));
    for (const auto& event : EventQueue) output.PutExt(event);
}

void ClientEventQueue::ReadExternal(IInputStream& input) {
    EventQueue.resize(input.Read<uint8_t>());
    for (auto& event : EventQueue) event = As<ClientEvent>(input.GetExtAny());
}

}  // namespace tarvex::zone
