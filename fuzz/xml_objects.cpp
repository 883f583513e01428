/*
 * Makes an object of the input's XML and clones it, so whatever can be read must also be fit to
 * copy.
 */
#include "core/text/xml_util.h"
#include "support/caravan.h"

using namespace tarvex;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static const MessageFactoryGenerator types = test::CaravanTypes();
    try {
        XmlUtil::CloneObject(XmlUtil::XmlToObject(XmlUtil::LoadXML(ByteView(data, size))));
    } catch (const Exception&) {
    }
    return 0;
}
