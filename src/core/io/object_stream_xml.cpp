/*
 * Sends an object as one block of XML text, with null as an absent block; an absent or empty block
 * reads back as null.
 */
#include "core/io/object_stream.h"
#include "core/text/unicode.h"
#include "core/text/xml_util.h"

namespace tarvex {

void IOutputStream::PutObj2Xml(const Value& object) {
    if (object.IsNull()) return PutBytes(std::nullopt);
    PutBytes(AsBytes(XmlUtil::ObjectToXml(object).ToString()));
}

Ref<Object> IInputStream::GetXml2Obj() {
    const std::optional<Bytes> block = GetBytes();
    if (!block || block->empty()) return nullptr;
    return XmlUtil::XmlToObject(XmlUtil::FromString(RepairUtf8(AsText(*block)))).As<Ref<Object>>();
}

}  // namespace tarvex
