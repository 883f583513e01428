/*
 * Sorts one set of hand-made buffs with the Compare of two list adapters and expects a different
 * order of ids from each. Compare is handed only two buffs, so the armies that use some of them
 * must already stand in the global formation store when the sort begins.
 */
#include <gmock/gmock.h>

#include "game/data/tables/formation_tables.h"
#include "game/features/formation/army.h"
#include "game/features/formation/window/zhenfa_list_adapters.h"

namespace tarvex::game {
namespace {

using data::FormationBuffItem;
using testing::ElementsAre;

Ref<FormationBuffItem> Buff(const std::string& id, int color, int level) {
    const auto buff = MakeRef<FormationBuffItem>();
    buff->info = MakeRef<data::FormationBuffView>();
    buff->info->id = id;
    buff->info->level = static_cast<uint8_t>(level);
    buff->config = MakeRef<data::FormationBuffConfig>();
    buff->config->qColorId = color;
    buff->config->QualityType = protocol::QualityColor(color);
    return buff;
}

// Taken by value, so both adapters start from the same order; the stable sort keeps that order
// where Compare gives zero.
template <class Adapter>
std::vector<std::string> Order(data::FormationData::Buffs buffs) {
    std::ranges::stable_sort(buffs, [](const auto& a, const auto& b) { return Adapter().Compare(a, b) < 0; });
    std::vector<std::string> ids;
    for (const auto& buff : buffs) ids.push_back(buff->info->id);
    return ids;
}

TEST(BuffOrder, OwnedBuffsGoByUseAndWorthAndFoodByCheapness) {
    const data::FormationData::Buffs buffs = {Buff("green 2", 1, 2), Buff("second army", 3, 1), Buff("orange", 4, 1),
                                              Buff("green 1", 1, 1), Buff("first army", 0, 1)};
    data::GameDataManager::Instance().formationData = MakeRef<data::FormationData>();
    // Index 1 goes in before index 0, so the expected lead of index 0 is not the order of
    // insertion.
    for (const auto& [index, buff] : {std::pair(1, buffs[1]), {0, buffs[4]}}) {
        const auto army = MakeRef<data::Formation>();
        army->index = index;
        army->currFormationBuff = buff;
        data::CurrentFormations().FormationList.Put(index, army);
    }
    EXPECT_THAT(Order<ZhenfaListAdapter>(buffs),
                ElementsAre("first army", "second army", "orange", "green 2", "green 1"));
    // Use by an army gives no lead here: the colours run 4, 0, 1, 1, 3, and the two greens go by
    // rising level.
    EXPECT_THAT(Order<ZhenfaListAdapter2>(buffs),
                ElementsAre("orange", "first army", "green 1", "green 2", "second army"));
}

}  // namespace
}  // namespace tarvex::game
