/*
 * Converts through the same layers both ways, in opposite order. Encoding writes only the document
 * element, so nothing outside it is sent.
 */
#include "zone/model/editor/editor_message_decoder.h"

#include "core/text/base64.h"
#include "core/text/xml_util.h"

namespace tarvex::zone {

std::string EditorMessageDecoder::EncodeMessage(const Value& message) {
    return ToBase64(AsBytes(XmlUtil::ObjectToXml(message).DocumentElement().OuterXml()));
}

Value EditorMessageDecoder::DecodeMessage(std::string_view text) {
    return XmlUtil::XmlToObject(XmlUtil::FromString(AsText(FromBase64(text))));
}

}  // namespace tarvex::zone
