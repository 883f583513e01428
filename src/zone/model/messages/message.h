#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "core/io/bit_set.h"
#include "core/io/net_message.h"
#include "core/util/ref.h"

// Actions go from a client to the zone, events from the zone to its clients. The same objects are handed over inside
// one process, encoded for a session (BattleCodec) and stored in battle records. Each is held in a Ref, and is no
// longer changed once it has been sent. CONTRIBUTING.md says how to add one.

/// Declares the two functions of a message's binary body; message_body.h defines them from one list of fields.
#define TARVEX_HAS_BODY                                                 \
    void WriteExternal(::tarvex::IOutputStream& output) const override; \
    void ReadExternal(::tarvex::IInputStream& input) override

/// Defines `bool Name()` and `void SetName(bool)` over one bit of an integer field.
#define TARVEX_MASK_FLAG(Name, mask, bit)                \
    bool Name() const {                                  \
        return ::tarvex::BitMask::BitGetMask(mask, bit); \
    }                                                    \
    void Set##Name(bool value) {                         \
        ::tarvex::BitMask::BitSetMask(mask, bit, value); \
    }

namespace tarvex::zone {

class InstanceZoneObject;
class TemplateManager;

/// A text of a message. None and empty differ on the wire.
using WireText = std::optional<std::string>;

/// Marks a message that the zone or the link handles itself instead of passing it to a unit.
class SystemMessage {};
/// Marks an event that must reach every client.
class KeyMessage {};
/// Marks an ObjectEvent that only concerns the client whose unit it names.
class ActorMessage {};

/// An event that reports a point of the zone.
class PositionMessage {
public:
    virtual float X() const = 0;
    virtual float Y() const = 0;

protected:
    ~PositionMessage() = default;
};

/// What actions and events share. The body is empty unless a subclass gives it one.
class BattleMessage : public IMessage {
public:
    int32_t MessageID() const final { return messageId_; }
    void SetMessageID(int32_t id) final { messageId_ = id; }

    void WriteExternal(IOutputStream&) const override {}
    void ReadExternal(IInputStream&) override {}

    /// Called before anything of the message is written: turns references to template data into serial numbers, and
    /// throws if the message does not fit its encoding.
    virtual void BeforeWrite(const TemplateManager&) {}
    /// Called after reading: looks the serial numbers up again. Unknown ones leave the reference empty.
    virtual void EndRead(const TemplateManager&) {}

    /// The zone object that acts or that emitted the event. Never encoded, and empty once the zone is gone.
    Weak<InstanceZoneObject> sender;

    static void Describe();

protected:
    explicit BattleMessage(int32_t messageId) : messageId_(messageId) {}

private:
    int32_t messageId_;
};

/// A message to the zone. Each takes the next MessageID, counted from 0 since the single instances were last reset.
class Action : public BattleMessage {
protected:
    Action();
};

/// An action of one unit. Which unit is never on the wire: the receiver decides.
class ObjectAction : public Action {
public:
    int32_t object_id;

protected:
    explicit ObjectAction(int32_t unit_id = 0) : object_id(unit_id) {}
};

/// An action that expects one ActorResponse with the same MessageID.
class ActorRequest : public ObjectAction {
protected:
    using ObjectAction::ObjectAction;
};

/// A message from the zone. Its MessageID is that of the request it answers, otherwise 0.
class Event : public BattleMessage {
protected:
    Event() : BattleMessage(0) {}
};

/// An event about one zone object. Every body starts with the object's id.
class ObjectEvent : public Event {
public:
    TARVEX_HAS_BODY;
    int32_t ObjectID() const { return object_id; }

    int32_t object_id;

protected:
    explicit ObjectEvent(int32_t id = 0) : object_id(id) {}
};

/// The answer to an ActorRequest.
class ActorResponse : public ObjectEvent, public ActorMessage {
protected:
    using ObjectEvent::ObjectEvent;
};

/// An event for the player who owns the unit `object_id`.
class PlayerEvent : public ObjectEvent {
protected:
    using ObjectEvent::ObjectEvent;
};

/// An event about the zone as a whole.
class ZoneEvent : public Event {
protected:
    ZoneEvent() = default;
};

/// An instruction for the presentation. It changes nothing in the simulation.
class ClientEvent : public ZoneEvent {
protected:
    ClientEvent() = default;
};

}  // namespace tarvex::zone
