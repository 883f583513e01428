#pragma once

#include <vector>

#include "zone/model/messages/message.h"

namespace tarvex::zone {

/// Measures the round trip: the zone sends the time back in a Pong.
class Ping final : public Action, public SystemMessage {
public:
    Ping() { Begin(); }
    TARVEX_HAS_BODY;

    /// Stamps the ping with the clock's milliseconds, cut to 32 bits.
    void Begin();

    uint32_t DayOfMS = 0;
};

class Pong final : public Event, public SystemMessage {
public:
    Pong() = default;
    explicit Pong(const Ping& ping) : ClientTimeDayOfMS(ping.DayOfMS) {}
    TARVEX_HAS_BODY;

    uint32_t ClientTimeDayOfMS = 0;
};

/// Several messages delivered as one.
class PackEvent final : public Event, public SystemMessage {
public:
    TARVEX_HAS_BODY;

    void BeforeWrite(const TemplateManager& templates) override;
    void EndRead(const TemplateManager& templates) override;

    std::vector<Ref<IMessage>> events;  ///< Entries may be empty.
};

}  // namespace tarvex::zone
