#pragma once

#include "net/ice/basic_stream.h"
#include "net/ice/ice_dll.h"
#include "net/ice/output_stream.h"

namespace tarvex::test {

/// A stream of the RPC library that needs no connection: what `out` writes, `in` reads.
struct MemoryReply {
    explicit MemoryReply(ByteView bytes = {}) {
        for (const uint8_t byte : bytes) out.writeByte(byte);
    }
    MemoryReply(const MemoryReply&) = delete;
    ~MemoryReply() { out.Dispose(true); }

    Bytes Unread() { return ToBytes(AsText(in.fetchBlob(in.size() - in.pos()))); }

    Ice::OutputStream out{IceDll::OutStream_create(0)};
    Ice::BasicStream in{out._p};
};

}  // namespace tarvex::test
