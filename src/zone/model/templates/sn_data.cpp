/*
 * Gives records their serial numbers from one shared counter. Construction draws a fresh number,
 * while assignment and `SetSerialNumber` take over a given one and register it.
 */
#include "zone/model/templates/sn_data.h"

#include "core/io/external_fields.h"
#include "core/reflection/describe.h"
#include "core/text/xml_util.h"
#include "core/util/atomics.h"
#include "core/util/singleton.h"

namespace tarvex::zone {

namespace {

// A type of its own gives these records their own singleton counter.
struct SerialNumbers : IDGenerator {};

}  // namespace

ISNData::ISNData() {
    RegenSerialNumber();
}

// The copy constructor is deleted, so a copy is first constructed, which uses up a number, and
// then assigned.
ISNData& ISNData::operator=(const ISNData& other) {
    SetSerialNumber(other.serialNumber_);
    return *this;
}

void ISNData::SetSerialNumber(std::uint32_t number) {
    // Registering keeps `NextID` from handing this number out again.
    Singleton<SerialNumbers>::Get().Regist(number);
    serialNumber_ = number;
}

void ISNData::RegenSerialNumber() {
    serialNumber_ = Singleton<SerialNumbers>::Get().NextID();
}

TARVEX_EXTERNAL_FIELDS(ISNData, serialNumber_)

void ISNData::Describe() {
    using T = ISNData;
    Class<T, IExternalizable>("VizireVA.Zone.ISNData")
        .Abstract()
        .Property("SerialNumber", &T::SerialNumber, &T::SetSerialNumber)
        .Mark(XmlSerializableAttribute{.IgnoreClone = true})
        .Method("RegenSerialNumber", &T::RegenSerialNumber);
}

}  // namespace tarvex::zone
