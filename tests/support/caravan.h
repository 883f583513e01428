#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/io/bit_set.h"
#include "core/io/message_factory.h"
#include "core/io/net_message.h"
#include "core/reflection/array.h"
#include "core/reflection/value.h"

// A few described classes that between them use every encoding of the binary and XML forms.

namespace tarvex::test {

enum class Road : std::uint8_t { Dirt = 1, Paved = 2 };

struct Cargo : IExternalizable {
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;

    int Weight = 1;
    std::optional<std::string> Label;
};

struct Silk : Cargo {
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;

    float Price = 0;
};

struct Caravan : NetMessage {
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;

    int TotalWeight() const {
        int total = 0;
        for (const Ref<Cargo>& cargo : Load) total += cargo->Weight;
        return total;
    }

    Road Way = Road::Dirt;
    std::string Name;
    std::int64_t Gold = 0;
    std::vector<Ref<Cargo>> Load;
    Array<int> Stops;
    Ref<Caravan> Escort;
    Ref<Cargo> Gift;
    Value Note;

    // In one form only.
    std::vector<BitSet8> Flags;
    Array2D<int> Map;
    HashMap<int, Ref<Cargo>> Stores;
    int level = 0;
    int serial = 0;
};

/// Describes the classes, and returns a registry of their ids: Cargo 0x11, Silk 0x12, Caravan 0x13.
MessageFactoryGenerator CaravanTypes();

}  // namespace tarvex::test
