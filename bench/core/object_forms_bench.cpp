/*
 * Times two forms of stored objects against a cheaper baseline each. Records of twenty fields go
 * through the binary streams and, as the baseline, through bare memory copies driven by the same
 * field list. A troop of such records is also built from XML text and compared with parsing that
 * text alone, for which the classes must be described before the text is made.
 */
#include <pugixml.hpp>

#include "core/io/binary_stream.h"
#include "core/io/external_fields.h"
#include "core/reflection/describe.h"
#include "core/text/xml_util.h"
#include "support/bench.h"

namespace tarvex {
namespace {

constexpr int kRecords = 200;

/// Twenty fields in the mix of a unit template.
struct Soldier : IExternalizable {
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;

    int ID = 10203, Weight = 1, Health = 5200, Mana = 100, Stamina = 100, Exp = 35, Money = 120, LifeTimeMS = 90000;
    float BodyScale = 1, BodySize = 0.75f, GuardRange = 5, GuardLimit = 20, MoveSpeed = 6.5f, Height = 1.8f;
    bool IsElite = false, IsMoveable = true;
    std::uint8_t Kind = 3;
    // Does not fit into 32 bits, so the field needs its full width.
    std::int64_t Owner = 7'000'000'001;
    std::string Name = "黄巾力士", FileName = "/units/rebel_guard.model";
};

// One list serves the stream methods and the raw codec, for const and mutable records alike. The
// raw bytes carry no field names, so writing and reading must go through the fields in the same
// order.
#define SOLDIER_FIELDS(s)                                                                                       \
    s.Kind, s.ID, s.Name, s.IsElite, s.FileName, s.BodyScale, s.BodySize, s.GuardRange, s.GuardLimit, s.Weight, \
        s.MoveSpeed, s.IsMoveable, s.Height, s.Health, s.Mana, s.Stamina, s.Exp, s.Money, s.LifeTimeMS, s.Owner

TARVEX_EXTERNAL_FIELDS(Soldier, SOLDIER_FIELDS((*this)))

/// The baseline: the same bytes, with no check of any kind.
struct RawCodec {
    // A text becomes a 16-bit byte count and then its bytes, without a terminator: the 24 bytes of
    // FileName take 26. The count limits a text to 65,535 bytes.
    void Put(const std::string& text) {
        Put(static_cast<std::uint16_t>(text.size()));
        // The exchange hands memcpy the old position and moves the cursor past the copied bytes in
        // one step.
        std::memcpy(std::exchange(at, at + text.size()), text.data(), text.size());
    }
    void Get(std::string& text) {
        std::uint16_t size;
        // Must come first: it yields the length and leaves the cursor on the first byte of the
        // text.
        Get(size);
        text.assign(std::exchange(at, at + size), size);
    }
    // Takes the plain numbers. For a std::string the non-template overload wins, which matters
    // because copying the bytes of a string object would copy its pointers instead of its text.
    void Put(const auto& number) { std::memcpy(std::exchange(at, at + sizeof number), &number, sizeof number); }
    void Get(auto& number) { std::memcpy(&number, std::exchange(at, at + sizeof number), sizeof number); }
    // The comma fold runs from left to right, so the fields lie in the buffer in the order of the
    // list.
    void PutAll(const auto&... fields) { (Put(fields), ...); }
    void GetAll(auto&... fields) { (Get(fields), ...); }

    // The next byte to write or read. It is not compared with the buffer's end, so the caller must
    // provide enough room.
    char* at;
};

struct Troop : Object {
    std::vector<Ref<Soldier>> Soldiers;
};

void DescribeTroop() {
    using T = Soldier;
    Class<T>("Bench.Soldier")
        .Field("ID", &T::ID)
        .Field("Weight", &T::Weight)
        .Field("Health", &T::Health)
        .Field("Mana", &T::Mana)
        .Field("Stamina", &T::Stamina)
        .Field("Exp", &T::Exp)
        .Field("Money", &T::Money)
        .Field("LifeTimeMS", &T::LifeTimeMS)
        .Field("BodyScale", &T::BodyScale)
        .Field("BodySize", &T::BodySize)
        .Field("GuardRange", &T::GuardRange)
        .Field("GuardLimit", &T::GuardLimit)
        .Field("MoveSpeed", &T::MoveSpeed)
        .Field("Height", &T::Height)
        .Field("IsElite", &T::IsElite)
        .Field("IsMoveable", &T::IsMoveable)
        .Field("Kind", &T::Kind)
        .Field("Owner", &T::Owner)
        .Field("Name", &T::Name)
        .Field("FileName", &T::FileName);
    Class<Troop>("Bench.Troop").Field("Soldiers", &Troop::Soldiers);
}

}  // namespace

TARVEX_BENCH(RecordCodec) {
    std::vector<Soldier> soldiers(kRecords);
    MemoryStream bytes;
    // Both streams work on the same memory stream, which is therefore rewound between writing and
    // reading. Emptying it at the end lets the next run start from nothing instead of appending.
    const auto streams = [&] {
        OutputStream output(bytes);
        InputStream input(bytes);
        for (const Soldier& soldier : soldiers) soldier.WriteExternal(output);
        bytes.SetPosition(0);
        for (Soldier& soldier : soldiers) soldier.ReadExternal(input);
        bytes.SetLength(0);
    };
    // An object is larger than its packed form: 67 bytes of numbers plus 14 and 26 for the two
    // texts make 107 a record, while the object also holds two string objects and a vtable
    // pointer.
    std::vector<char> buffer(kRecords * sizeof(Soldier));
    const auto raw = [&] {
        RawCodec writer{buffer.data()};
        for (const Soldier& soldier : soldiers) writer.PutAll(SOLDIER_FIELDS(soldier));
        // Stands between the two halves so that the optimizer cannot pass the written values
        // straight to the reads.
        bench::ClobberMemory();
        RawCodec reader{buffer.data()};
        for (Soldier& soldier : soldiers) reader.GetAll(SOLDIER_FIELDS(soldier));
    };
    bench::Report("core: writing and reading a 20-field record / memcpy codec", bench::Ratio(streams, raw), 4);
}

TARVEX_BENCH(XmlObjects) {
    DescribeTroop();
    const auto troop = MakeRef<Troop>();
    for (int i = 0; i < kRecords; ++i) troop->Soldiers.push_back(MakeRef<Soldier>());
    const std::string text = XmlUtil::ObjectToXml(troop).ToString();

    // Builds the whole troop from the text each time, while the baseline stops at pugixml's tree.
    // The ratio thus tells how much the objects add to the parsing.
    const auto read = [&] { At(XmlUtil::XmlToObject<Troop>(XmlUtil::FromString(text))->Soldiers, kRecords - 1); };
    const auto parse = [&] { bench::DoNotOptimize(pugi::xml_document().load_buffer(text.data(), text.size())); };
    bench::Report("core: reading objects from XML / parsing the text", bench::Ratio(read, parse), 6);
}

}  // namespace tarvex
