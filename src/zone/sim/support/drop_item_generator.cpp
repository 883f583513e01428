/*
 * Keeps its own copy of each drop list, shuffles that copy on every roll, picks an entry by
 * cumulative percentage and looks up its template in the zone.
 */
#include "zone/sim/support/drop_item_generator.h"

#include <algorithm>

#include "core/util/numbers.h"
#include "zone/model/template_manager.h"
#include "zone/sim/instance_zone.h"

namespace tarvex::zone {

DropItemGenerator::DropItemGenerator(const std::vector<Ref<DropItemList>>& drops) {
    for (const auto& list : drops) {
        if (list) std::erase(drops_.emplace_back(list->DropItems), nullptr);
    }
}

std::vector<DropItemGenerator::Dropped> DropItemGenerator::Drop(const InstanceZone& zone, Random& random) {
    std::vector<Dropped> dropped;
    for (DropList& list : drops_) {
        const Ref<DropItem> entry = DropOnce(list, random);
        const Ref<ItemTemplate> item = entry ? zone.Templates().getItem(entry->ItemTemplateID) : nullptr;
        // A negative count would convert to a huge unsigned size; 0 inserts nothing.
        if (item) dropped.insert(dropped.end(), std::max(entry->DropCount, 0), {item, entry});
    }
    return dropped;
}

Ref<DropItem> DropItemGenerator::DropOnce(DropList& items, Random& random) {
    // Once the percentages pass 100 in total, entries at the back lose chance, so position must
    // not be fixed.
    for (auto& item : items) item.swap(items[random.Next(Count(items))]);
    const auto roll = static_cast<float>(random.NextDouble() * 100);
    float sum = 0;
    for (const auto& item : items) {
        // With 30 and 50 percent in this order, a roll of 45 misses 0 to 30 and hits 30 to 80,
        // while 90 drops nothing.
        if (sum <= roll && roll <= sum + item->DropPercent) return item;
        sum += item->DropPercent;
    }
    return nullptr;
}

}  // namespace tarvex::zone
