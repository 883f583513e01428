#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/io/externalizable.h"
#include "core/util/hash_map.h"

namespace tarvex {

class XmlDocument;
struct MessageType;

/// The registry of type ids: every IExternalizable class whose description, or else whose nearest base's, gives one.
/// Fill it on the frame thread; while it does not change, any thread may ask it.
class MessageFactoryGenerator final : public IExternalizableFactory {
public:
    /// Takes in every class described so far. Calling it again adds those described since.
    void RegistAssembly();
    /// Takes in those of `types` that qualify.
    void RegistAssembly(std::span<const Type* const> types);

    /// Rebuilds the id maps and returns the classes in order of id. A class that declares id 0 gets its place in that
    /// order, with the top bit set. Throws if two classes share an id.
    std::vector<const Type*> SyncType();

    std::int32_t GetTypeID(const Type& type) const override;
    const Type* GetType(std::int32_t id) const override;

    XmlDocument GenCodecXML();
    /// One line for each class: prefix, id and full name.
    std::string ListAll(std::string_view prefix);

private:
    /// The id that each class declares.
    HashMap<const Type*, std::int32_t> declared_;
    HashMap<std::int32_t, const Type*> types_;
    HashMap<const Type*, std::int32_t> ids_;
};

/// A registry that needs no declared ids: a class that has none of its own gets the hash of its full name, the first
/// time it is asked for. For one thread only.
class MessageTypeFactory final : public IExternalizableFactory {
public:
    static MessageTypeFactory& Instance();

    static std::int32_t HashString(std::string_view text);
    /// The mark of the class itself; its bases are not searched.
    static const MessageType* GetMessageType(const Type& type);
    /// Returns the id. Throws if the class is not an IExternalizable or the id is taken.
    std::int32_t RegistClass(const Type& type) const;

    /// 0 when the class cannot be registered.
    std::int32_t GetTypeID(const Type& type) const override;
    const Type* GetType(std::int32_t id) const override;

private:
    mutable HashMap<std::int32_t, const Type*> types_;
    mutable HashMap<const Type*, std::int32_t> ids_;
};

}  // namespace tarvex
