#pragma once

#include <cstdint>

#include "core/reflection/object.h"

namespace tarvex {

class IInputStream;
class IOutputStream;

/// An object with a binary form: it writes its fields in a fixed order and reads them back in the same order.
/// TARVEX_EXTERNAL_FIELDS (external_fields.h) makes both functions from one list.
/// It brings Object with it, so a class derives from it in place of Object, not beside it.
class IExternalizable : public Object {
public:
    virtual void WriteExternal(IOutputStream& output) const = 0;
    virtual void ReadExternal(IInputStream& input) = 0;
};

/// Maps classes to the type ids that tag their objects in a stream, and back.
class IExternalizableFactory {
public:
    virtual ~IExternalizableFactory() = default;

    /// 0 when the class has no id.
    virtual std::int32_t GetTypeID(const Type& type) const = 0;
    /// Null when the id is unknown.
    virtual const Type* GetType(std::int32_t id) const = 0;
};

/// Describes IExternalizable, IMessage and NetMessage, for the classes that name them as their bases.
void RegisterStreamTypes();

}  // namespace tarvex
