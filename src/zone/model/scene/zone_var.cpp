#include "zone/model/scene/zone_var.h"

#include "core/reflection/describe.h"
#include "core/reflection/descriptors.h"
#include "core/text/format.h"
#include "core/text/xml_util.h"
#include "zone/model/scene/rule_bases.h"
#include "zone/model/templates/absent_if_empty.h"

namespace tarvex::zone {

const DescAttribute* ZoneVar::ValueDesc() const {
    return Value.IsNull() ? nullptr : Value.GetType().FindMark<DescAttribute>();
}

const TypeDescAttribute* ZoneVar::BaseDesc() const {
    return Value.IsNull() ? nullptr : Value.GetType().FindMark<TypeDescAttribute>();
}

std::string ZoneVar::ToString() const {
    if (const TypeDescAttribute* family = BaseDesc()) return FormatText("环境变量[{0}] as {1}", Key, *family);
    return FormatText("环境变量[{0}]", Key);
}

void ZoneVar::WriteExternal(IOutputStream& output) const {
    output.Put(SyncToClient, wire::AbsentIfEmpty(Key));
    output.PutObj2Xml(Value);
}

void ZoneVar::ReadExternal(IInputStream& input) {
    input.Get(SyncToClient, Key);
    // GetXml2Obj would do for an object, but not for an array.
    const auto xml = input.Read<Bytes>();
    Value = xml.empty() ? nullptr : XmlUtil::XmlToObject(XmlUtil::LoadXML(xml));
}

void ZoneVar::Describe() {
    // Files can name an array type only once it has been mentioned. This one stands for arrays of each kind of value.
    TypeOf<Array<Ref<IEditorValue>>>();
    TypeOf<Array<tarvex::Value>>();
    Class<ZoneVar, IExternalizable>("VizireVA.ZoneEditor.ZoneVar")
        .TypeId(0x4500)
        .Field("Key", &ZoneVar::Key)
        .Field("Value", &ZoneVar::Value)
        .Field("SyncToClient", &ZoneVar::SyncToClient);
}

}  // namespace tarvex::zone
