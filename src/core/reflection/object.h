#pragma once

#include <memory>
#include <string>

#include "core/util/ref.h"

namespace tarvex {

class Type;

/// Root of the classes whose instances have an identity: whatever is held in a `Ref`, or that scripts and data reach
/// through a base class or a plain pointer. Plain records need not derive from it. See describe.h.
class Object : public std::enable_shared_from_this<Object> {
public:
    Object() = default;
    Object(const Object&) noexcept : std::enable_shared_from_this<Object>() {}
    Object& operator=(const Object&) noexcept { return *this; }
    virtual ~Object();

    /// The most derived class of this object that has a description.
    const Type& GetType() const;

    /// The full name of the class, unless overridden.
    virtual std::string ToString() const;

    /// True for an object that is still in memory but has ended its life, so that scripts may no longer use it.
    virtual bool IsGone() const { return false; }

private:
    friend class Value;

    /// Shared with every `Value` that points here without owning the object; turns false when the object dies.
    mutable std::shared_ptr<bool> alive_;
};

}  // namespace tarvex
