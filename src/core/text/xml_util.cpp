/*
 * Loads and saves XML documents and keeps type names in attributes; streams and resources are read
 * whole into memory before parsing.
 */
#include "core/text/xml_util.h"

#include "core/io/io_util.h"
#include "core/io/resource.h"
#include "core/reflection/reflection_util.h"

namespace tarvex {

XmlDocument XmlUtil::LoadXML(Stream& input) {
    MemoryStream data;
    IOUtil::ReadToEnd(input, data);
    return LoadXML(data.View());
}

std::optional<XmlDocument> XmlUtil::LoadXML(const std::string& path) {
    const std::optional<Bytes> data = Resource::LoadData(path);
    if (!data) return std::nullopt;
    XmlDocument document = LoadXML(*data);
    // The reader takes a document with a source for a file that somebody can mend, and reports
    // more problems in it.
    document.source = path;
    return document;
}

void XmlUtil::SaveXML(Stream& output, const XmlDocument& document) {
    output.Write(AsBytes(document.ToString()));
    output.Flush();
}

std::optional<std::string_view> XmlUtil::GetTextValue(XmlElement element) {
    const XmlNode first = element.FirstChild();
    if (!first.IsText()) return std::nullopt;
    return first.Value();
}

void XmlUtil::SetTypeToAttribute(XmlElement element, std::string_view name, const Type& type) {
    element.SetAttribute(name, type.FullName());
}

// A missing attribute, an empty one and a name that is not found all give the default, so only a
// null default lets the caller notice.
const Type* XmlUtil::GetTypeFromAttribute(XmlElement element, std::string_view name, const Type* defaultType) {
    const std::string_view fullName = element.GetAttribute(name);
    const Type* type = fullName.empty() ? nullptr : ReflectionUtil::GetType(fullName);
    return type ? type : defaultType;
}

}  // namespace tarvex
