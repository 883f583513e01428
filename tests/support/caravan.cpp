/*
 * Gives the trade classes their binary form and their description for reflection. The macros list
 * the fields that are written and read as a stream, and CaravanTypes names the members and the
 * type ids. These are two separate lists, so a field that belongs in both forms has to be entered
 * in both.
 */
#include "support/caravan.h"

#include "core/io/external_fields.h"
#include "core/reflection/describe.h"
#include "core/text/xml_util.h"

namespace tarvex::test {

// Silk continues where the fields of Cargo end, so a change to Cargo's list alters the stream of
// both.
TARVEX_EXTERNAL_FIELDS(Cargo, Weight, Label)
TARVEX_EXTERNAL_FIELDS_AFTER(Silk, Cargo, Price)
TARVEX_EXTERNAL_FIELDS(Caravan, Escort, Way, Name, Gold, wire::ListAny(Load), Stops, wire::Xml(Gift), wire::Data(Note),
                       wire::StructArray(Flags))

MessageFactoryGenerator CaravanTypes() {
    RegisterStreamTypes();
    Enum<Road>("Trade.Road", {{"Dirt", Road::Dirt}, {"Paved", Road::Paved}});
    Class<Cargo, IExternalizable>("Trade.Cargo")
        .TypeId(0x11)
        .Field("Weight", &Cargo::Weight)
        .Field("Label", &Cargo::Label);
    Class<Silk, Cargo>("Trade.Cargo+Silk").TypeId(0x12).Field("Price", &Silk::Price);
    using T = Caravan;
    // Flags has no entry here and goes only through the stream, while Map, Stores, Level and
    // Serial are only described.
    Class<T, NetMessage>("Trade.Caravan")
        .TypeId(0x13)
        .Field("Way", &T::Way)
        .Field("Name", &T::Name)
        .Field("Gold", &T::Gold)
        .Field("Load", &T::Load)
        .Field("Stops", &T::Stops)
        .Field("Escort", &T::Escort)
        .Field("Gift", &T::Gift)
        .Field("Note", &T::Note)
        .Field("Map", &T::Map)
        .Field("Stores", &T::Stores)
        .Property(
            "Level", [](const T& self) { return self.level; }, [](T& self, int level) { self.level = level; })
        .Mark(XmlSerializableAttribute{})
        .Property(
            "Serial", [](const T& self) { return self.serial; }, [](T& self, int serial) { self.serial = serial; })
        .Mark(XmlSerializableAttribute{.IgnoreClone = true})
        .Method("TotalWeight", &T::TotalWeight);

    MessageFactoryGenerator factory;
    // Comes after the descriptions, which give these types their ids.
    factory.RegistAssembly(std::array{&TypeOf<Caravan>(), &TypeOf<Silk>(), &TypeOf<Cargo>()});
    return factory;
}

}  // namespace tarvex::test
