#pragma once

#include "core/io/object_stream.h"

namespace tarvex {

/// The binary form that every stored file and peer shares: little-endian, with no header and no padding.
/// It neither owns nor buffers the byte stream, which may be null until SetStream.
class OutputStream final : public IOutputStream {
public:
    explicit OutputStream(Stream* stream, const IExternalizableFactory* factory = nullptr);
    explicit OutputStream(Stream& stream, const IExternalizableFactory* factory = nullptr)
        : OutputStream(&stream, factory) {}

    void SetStream(Stream* stream);

    void PutBytes(std::optional<ByteView> bytes) override;
    void PutBool(bool value) override;
    void PutU8(std::uint8_t value) override;
    void PutS8(std::int8_t value) override;
    void PutU16(std::uint16_t value) override;
    void PutS16(std::int16_t value) override;
    void PutU32(std::uint32_t value) override;
    void PutS32(std::int32_t value) override;
    void PutU64(std::uint64_t value) override;
    void PutS64(std::int64_t value) override;
    void PutF32(float value) override;
    void PutF64(double value) override;
    /// At most 65534 bytes.
    void PutUTF(std::optional<std::string_view> text) override;

private:
    template <class T>
    void WriteNumber(T value);

    Stream* stream_ = nullptr;
};

/// Reads the binary form of OutputStream, taking from the byte stream exactly the bytes of each value.
class InputStream final : public IInputStream {
public:
    explicit InputStream(Stream* stream, const IExternalizableFactory* factory = nullptr);
    explicit InputStream(Stream& stream, const IExternalizableFactory* factory = nullptr)
        : InputStream(&stream, factory) {}

    void SetStream(Stream* stream);

    std::optional<Bytes> GetBytes() override;
    bool GetBool() override;
    std::uint8_t GetU8() override;
    std::int8_t GetS8() override;
    std::uint16_t GetU16() override;
    std::int16_t GetS16() override;
    std::uint32_t GetU32() override;
    std::int32_t GetS32() override;
    std::uint64_t GetU64() override;
    std::int64_t GetS64() override;
    float GetF32() override;
    double GetF64() override;
    std::optional<std::string> GetUTF() override;

private:
    std::optional<std::size_t> Remaining() const override;
    void GetText(std::string& text) override;
    template <class T>
    T ReadNumber();

    Stream* stream_ = nullptr;
};

}  // namespace tarvex
