/*
 * Maps message classes to 32-bit ids and back, in two ways. The generator collects declared ids
 * from a whole set of classes, then rebuilds both lookup maps in one pass, which its listings
 * repeat before they print. The other registry adds one class at a time, on the first request for
 * its id, and falls back to a hash of the name. In both, id 0 stands for no id.
 */
#include "core/io/message_factory.h"

#include <algorithm>

#include <fmt/format.h>

#include "core/log/logger.h"
#include "core/reflection/attributes.h"
#include "core/reflection/convert.h"
#include "core/reflection/reflection_util.h"
#include "core/text/unicode.h"
#include "core/text/xml_document.h"
#include "core/util/singleton.h"

namespace tarvex {

namespace {

constexpr std::uint32_t kTopBit = 0x80000000;

bool IsExternalizable(const Type& type) {
    return type.IsA(TypeOf<IExternalizable>());
}

std::string IdText(std::int32_t id) {
    return fmt::format("0x{:08X}", static_cast<std::uint32_t>(id));
}

}  // namespace

void MessageFactoryGenerator::RegistAssembly() {
    RegisterStreamTypes();
    RegistAssembly(ReflectionUtil::AllTypes());
}

void MessageFactoryGenerator::RegistAssembly(std::span<const Type* const> types) {
    for (const Type* type : types) {
        const auto* mark = type->FindMark<MessageType>();
        if (mark && IsExternalizable(*type)) declared_.Put(type, mark->MessageTypeID);
    }
    SyncType();
}

std::vector<const Type*> MessageFactoryGenerator::SyncType() {
    types_.Clear();
    ids_.Clear();
    std::vector<const Type*> sorted = declared_.Keys();
    // The ids compare as signed numbers, so those with the top bit set come first. Stability keeps
    // classes that declare the same id, 0 above all, in the order of Keys.
    std::ranges::stable_sort(sorted, {}, [this](const Type* type) { return declared_.Get(type); });
    for (std::uint32_t place = 0; place < sorted.size(); ++place) {
        const Type* type = sorted[place];
        std::int32_t id = declared_.Get(type);
        // The place counts all sorted classes, not just those with id 0: declared ids 0, 0 and 5
        // become 0x80000000, 0x80000001 and 5. Taking in another class can therefore shift these
        // ids.
        if (id == 0) id = static_cast<std::int32_t>(place | kTopBit);
        if (const Type* holder = types_.Get(id)) {
            throw InvalidOperationException(fmt::format(R"(Duplicate Type : id = 0x{:X} with "{}" - "{}")",
                                                        static_cast<std::uint32_t>(id), type->FullName(),
                                                        holder->FullName()));
        }
        types_.Put(id, type);
        ids_.Put(type, id);
    }
    return sorted;
}

std::int32_t MessageFactoryGenerator::GetTypeID(const Type& type) const {
    return ids_.Get(&type);
}

const Type* MessageFactoryGenerator::GetType(std::int32_t id) const {
    return types_.Get(id);
}

XmlDocument MessageFactoryGenerator::GenCodecXML() {
    XmlDocument document("types");
    // SyncType has to run before GetTypeID here, since it fills the map that GetTypeID reads.
    for (const Type* type : SyncType()) {
        XmlElement entry = document.DocumentElement().AppendElement("type");
        entry.AppendElement("name").AppendText(type->FullName());
        entry.AppendElement("id").AppendText(IdText(GetTypeID(*type)));
    }
    return document;
}

std::string MessageFactoryGenerator::ListAll(std::string_view prefix) {
    std::string lines;
    for (const Type* type : SyncType()) {
        lines += fmt::format("{}{} - {}\n", prefix, IdText(GetTypeID(*type)), type->FullName());
    }
    return lines;
}

MessageTypeFactory& MessageTypeFactory::Instance() {
    return Singleton<MessageTypeFactory>::Get();
}

std::int32_t MessageTypeFactory::HashString(std::string_view text) {
    constexpr std::uint32_t kMultiplier = 131;
    std::uint32_t hash = 0;
    // Works on UTF-16 units and wraps modulo 2^32: "AB" gives 65 * 131 + 66 = 8581. Changing
    // either step changes the ids of classes without a declared one.
    for (const char16_t unit : ToUtf16(text)) hash = hash * kMultiplier + unit;
    return static_cast<std::int32_t>(hash & ~kTopBit);
}

const MessageType* MessageTypeFactory::GetMessageType(const Type& type) {
    return type.GetMarks().Find<MessageType>();
}

std::int32_t MessageTypeFactory::RegistClass(const Type& type) const {
    const MessageType* mark = GetMessageType(type);
    const std::int32_t id = mark && mark->MessageTypeID != 0 ? mark->MessageTypeID : HashString(type.FullName());
    if (!IsExternalizable(type))
        throw ArgumentException(fmt::format("Type [{}] is not a IExternalizable !", type.Name()));
    // Checked before either Put, so a refused class leaves both maps as they were. Registering the
    // same class twice also ends here, with the class as its own holder.
    if (const Type* holder = types_.Get(id)) {
        throw ArgumentException(fmt::format("Type [{}] Already have a MessageID [{}] !", type.Name(), holder->Name()));
    }
    types_.Put(id, &type);
    ids_.Put(&type, id);
    LoggerFactory::GetLogger("MessageTypeFactory")->Info(fmt::format("Add Message Type : {} -> {}", type.Name(), id));
    return id;
}

std::int32_t MessageTypeFactory::GetTypeID(const Type& type) const {
    // Looks first, because RegistClass throws for a class that is already in. A failure is not
    // remembered, so the next call tries again.
    if (const std::int32_t* id = ids_.Find(&type)) return *id;
    try {
        return RegistClass(type);
    } catch (const ArgumentException&) {
        return 0;
    }
}

const Type* MessageTypeFactory::GetType(std::int32_t id) const {
    // Finds only classes that were registered before; unlike GetTypeID, it adds none.
    return types_.Get(id);
}

}  // namespace tarvex
