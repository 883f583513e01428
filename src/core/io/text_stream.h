#pragma once

#include <string>

#include "core/io/object_stream.h"

namespace tarvex {

/// The stream operations as text, every value followed by a comma: `-12,True,5,hello,`. A text is led by its length
/// in UTF-16 units, so it may hold commas itself. Null is written as empty.
class TextOutputStream final : public IOutputStream {
public:
    /// Appends to `text`, which must outlive the stream.
    explicit TextOutputStream(std::string& text, const IExternalizableFactory* factory = nullptr)
        : IOutputStream(factory), text_(text) {}

    void PutNext(std::string_view token);

    void PutBytes(std::optional<ByteView> bytes) override;
    void PutBool(bool value) override { PutNext(value ? "True" : "False"); }
    void PutU8(std::uint8_t value) override { PutU64(value); }
    void PutS8(std::int8_t value) override { PutS64(value); }
    void PutU16(std::uint16_t value) override { PutU64(value); }
    void PutS16(std::int16_t value) override { PutS64(value); }
    void PutU32(std::uint32_t value) override { PutU64(value); }
    void PutS32(std::int32_t value) override { PutS64(value); }
    void PutU64(std::uint64_t value) override { PutNext(std::to_string(value)); }
    void PutS64(std::int64_t value) override { PutNext(std::to_string(value)); }
    void PutF32(float value) override;
    void PutF64(double value) override;
    void PutUTF(std::optional<std::string_view> text) override;

private:
    std::string& text_;
};

/// Reads the form of TextOutputStream. A token that is not of the kind asked for throws, and so does the empty token
/// at the end of the text.
class TextInputStream final : public IInputStream {
public:
    explicit TextInputStream(std::string_view text, const IExternalizableFactory* factory = nullptr);

    /// The text up to the next comma, which is dropped. Empty at the end.
    std::string GetNext();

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
    /// Never null. A text that the data cuts short is filled up with NUL characters.
    std::optional<std::string> GetUTF() override;

private:
    std::optional<std::size_t> Remaining() const override { return text_.size() - position_; }
    /// Up to `count` units. The separator after them is dropped.
    std::u16string_view Take(std::size_t count);

    std::u16string text_;
    std::size_t position_ = 0;
};

}  // namespace tarvex
