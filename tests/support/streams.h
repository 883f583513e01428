#pragma once

#include <string>
#include <string_view>

#include "core/io/binary_stream.h"
#include "support/hex.h"

namespace tarvex::test {

/// What `write(OutputStream&)` writes, as hex text.
template <class Write>
std::string Written(Write write, const IExternalizableFactory* factory = nullptr) {
    MemoryStream bytes;
    OutputStream output(bytes, factory);
    write(output);
    return ToHex(bytes.View());
}

/// An input stream over hex text: `HexInput("05 00").in.GetU16()`.
struct HexInput {
    explicit HexInput(std::string_view hex, const IExternalizableFactory* factory = nullptr)
        : bytes(FromHex(hex)), in(bytes, factory) {}

    MemoryStream bytes;
    InputStream in;
};

/// Acts like a slow connection: gives one byte at a time and cannot say how many are left.
class TrickleStream : public Stream {
public:
    explicit TrickleStream(Bytes bytes = {}) : data(std::move(bytes)) {}

    std::size_t Read(std::span<std::uint8_t> buffer) override {
        return data.Read(buffer.first(buffer.empty() ? 0 : 1));
    }
    void Write(ByteView bytes) override { data.Write(bytes); }

    MemoryStream data;
};

}  // namespace tarvex::test
