#pragma once

#include <string>
#include <vector>

#include "core/io/externalizable.h"
#include "zone/model/templates/sn_data.h"

namespace tarvex::zone {

/// Items that a unit brings into battle in its bag.
class InventoryItem : public IExternalizable {
public:
    int ItemTemplateID = 0;
    int Count = 0;

    Ref<InventoryItem> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

/// One possible outcome of a drop list.
class DropItem : public ISNData {
public:
    int ItemTemplateID = 0;
    int DropCount = 1;
    float DropPercent = 0;   ///< This entry's share of 100.
    float DropPosRange = 0;  ///< How far from the unit it may land.

    DropItem() = default;
    DropItem(int itemID, float percent) : ItemTemplateID(itemID), DropPercent(percent) {}

    Ref<DropItem> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

/// Drops that exclude each other: one roll yields at most one of them.
class DropItemList : public ISNData {
public:
    std::vector<Ref<DropItem>> DropItems;

    Ref<DropItemList> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

}  // namespace tarvex::zone
