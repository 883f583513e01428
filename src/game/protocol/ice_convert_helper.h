#pragma once

#include "core/util/hash_map.h"
#include "game/protocol/role_records.h"

namespace tarvex::protocol {

/// Makes maps of the pairs in which they travel, in the order of the pairs.
class IceConvertHelper {
public:
    using Pairs = std::vector<Ref<IntIntPair>>;

    static std::pair<int32_t, int32_t> ConvertIntIntPair(const IntIntPair& data) { return {data.first, data.second}; }

    /// Throws when a key comes twice.
    static HashMap<int32_t, int32_t> ConvertIntIntPairs(const Pairs& data) {
        HashMap<int32_t, int32_t> map;
        for (const auto& pair : data) map.Add(pair->first, pair->second);
        return map;
    }

    /// All values of each key, with commas between them.
    static HashMap<int32_t, std::string> ConvertIntIntPairsMulti(const Pairs& data) {
        HashMap<int32_t, std::string> map;
        for (const auto& pair : data) {
            std::string& values = map[pair->first];
            values += (values.empty() ? "" : ",") + std::to_string(pair->second);
        }
        return map;
    }
};

}  // namespace tarvex::protocol
