#pragma once

#include <cstdint>

#include "core/io/externalizable.h"

namespace tarvex {

/// A message between peers. A response carries the MessageID of the request it answers.
class IMessage : public IExternalizable {
public:
    virtual std::int32_t MessageID() const = 0;
    virtual void SetMessageID(std::int32_t id) = 0;
};

/// A message that is numbered when it is made, from one counter that all threads share and that starts at 0.
/// Whether the number goes on the wire is up to each class.
class NetMessage : public IMessage {
public:
    std::int32_t MessageID() const override { return messageId_; }
    void SetMessageID(std::int32_t id) override { messageId_ = id; }

protected:
    NetMessage();

    std::int32_t messageId_;
};

}  // namespace tarvex
