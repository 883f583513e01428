#pragma once

#include <memory>
#include <mutex>

#include "core/io/memory_stream.h"
#include "core/io/net_message.h"
#include "core/io/net_package_codec.h"

namespace tarvex {
class Logger;
}

namespace tarvex::zone {

class TemplateManager;

/// Turns one message into its type id and body, and back. Template data travels as serial numbers, so both ends need
/// the same data root. Faults of the stream reach the caller as exceptions.
///
/// It keeps no state between calls, so any thread may use it. The templates must outlive it.
class BattleCodec : public INetPackageCodec {
public:
    /// The size of the type id.
    static constexpr int FIXED_HEADER_SIZE = 4;

    explicit BattleCodec(const TemplateManager& templates);
    ~BattleCodec() override;

    const TemplateManager& Templates() const { return templates; }
    const IExternalizableFactory& Factory() const { return codec; }

    bool doDecode(Stream& input, Ref<Object>& message) override;
    bool doEncode(Stream& output, const Ref<Object>& message) override;

private:
    const TemplateManager& templates;
    const IExternalizableFactory& codec;
    const std::unique_ptr<Logger> log;
};

/// Adds byte-array forms for a session's read and write threads. Each direction reuses one buffer under a lock of its
/// own, so the two never wait for each other.
class SynchronizedBattleCodec final : public BattleCodec {
public:
    static constexpr int DEFAULT_BUFFER_SIZE = 1024;

    using BattleCodec::BattleCodec;

    bool doDecodeBin(ByteView input, Ref<Object>& message);
    /// `output` is left empty when the message is of no known kind.
    bool doEncodeBin(Bytes& output, const Ref<Object>& message);

private:
    std::mutex inMutex_;
    MemoryStream binBufferIn_{Bytes(DEFAULT_BUFFER_SIZE)};
    std::mutex outMutex_;
    MemoryStream binBufferOut_{Bytes(DEFAULT_BUFFER_SIZE)};
};

}  // namespace tarvex::zone
