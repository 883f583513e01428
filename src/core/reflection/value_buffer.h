#pragma once

#include <memory>
#include <new>

#include "core/reflection/value.h"

namespace tarvex {

/// Room for the arguments of one call, which allocates only for unusually many.
class ValueBuffer {
public:
    explicit ValueBuffer(size_t capacity)
        : values_(capacity <= kInline ? reinterpret_cast<Value*>(inline_)
                                      : static_cast<Value*>(::operator new(capacity * sizeof(Value)))) {}
    ValueBuffer(const ValueBuffer&) = delete;
    ValueBuffer& operator=(const ValueBuffer&) = delete;

    ~ValueBuffer() {
        std::destroy_n(values_, count_);
        if (values_ != reinterpret_cast<Value*>(inline_)) ::operator delete(values_);
    }

    /// Appends what `make` returns, built in place. At most `capacity` times.
    template <class Make>
    void Emplace(Make make) {
        new (values_ + count_) Value(make());
        ++count_;
    }

    Arguments All() const { return {values_, count_}; }

private:
    static constexpr size_t kInline = 8;

    alignas(Value) std::byte inline_[kInline * sizeof(Value)];
    Value* values_;
    size_t count_ = 0;
};

}  // namespace tarvex
