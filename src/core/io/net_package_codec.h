#pragma once

#include "core/io/externalizable.h"
#include "core/io/stream.h"
#include "core/util/ref.h"

namespace tarvex {

/// Turns one message into the payload of a frame and back. A session decodes on one thread while it encodes on
/// another, with the same codec.
class INetPackageCodec {
public:
    virtual ~INetPackageCodec() = default;

    /// False, with a null message, when the payload is of no known kind.
    virtual bool doDecode(Stream& input, Ref<Object>& message) = 0;
    /// False, with nothing written, when the message is of no known kind.
    virtual bool doEncode(Stream& output, const Ref<Object>& message) = 0;
};

/// A payload of type id and fields, for IMessage objects. Unknown kinds are logged. The factory must outlive it.
class SimpleExternalizableCodec final : public INetPackageCodec {
public:
    explicit SimpleExternalizableCodec(const IExternalizableFactory& factory) : factory_(factory) {}

    const IExternalizableFactory& Factory() const { return factory_; }

    bool doDecode(Stream& input, Ref<Object>& message) override;
    bool doEncode(Stream& output, const Ref<Object>& message) override;

private:
    const IExternalizableFactory& factory_;
};

}  // namespace tarvex
