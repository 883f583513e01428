#pragma once

#include <string>

#include "core/io/externalizable.h"
#include "core/reflection/value.h"

namespace tarvex {
struct DescAttribute;
class TypeDescAttribute;
}  // namespace tarvex

namespace tarvex::zone {

/// Defines an environment variable of a scene.
class ZoneVar : public IExternalizable {
public:
    std::string Key;
    /// An `IEditorValue`, or an `Array` of them, which defines "Key[0]", "Key[1]" and so on.
    tarvex::Value Value;
    bool SyncToClient = false;

    /// The editor's description of the value's class, or null.
    const DescAttribute* ValueDesc() const;
    /// The family of values that it belongs to, or null.
    const TypeDescAttribute* BaseDesc() const;

    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

}  // namespace tarvex::zone
