#pragma once

#include <string>
#include <vector>

#include "zone/model/plugin/rule_properties.h"
#include "zone/model/templates/launch_records.h"
#include "zone/model/templates/template_data.h"

namespace tarvex::zone {

/// A kind of item, lying in the zone or carried in a bag.
class ItemTemplate : public ITemplateData {
public:
    int ID = 0;
    std::string Name;
    std::string IconName;
    int UseCoolDownTimeMS = 0;

    bool Pickable = false;  ///< Must be picked up; walking over it is not enough.
    int PickTimeMS = 2000;
    int GotCoolDownTimeMS = 500;  ///< Out of reach this long after the drop.
    bool DropForAll = false;      ///< Any force may take it.
    bool PlayerOnly = true;
    bool GotOnUse = true;  ///< Used as soon as it is taken.
    int DropMoneyMin = 0;
    int DropMoneyMax = 0;
    Ref<LaunchEffect> GotEffect;
    Ref<LaunchEffect> DropEffect;
    std::string FileName;
    float BodySize = 1;      ///< Radius for taking it.
    int LifeTimeMS = 10000;  ///< On the ground.

    Ref<LaunchEffect> UseEffect;
    Ref<LaunchSpell> UseSpell;
    Ref<SummonUnit> UseSummon;
    std::vector<Ref<LaunchBuff>> UseBuffs;
    std::vector<Ref<LaunchBuff>> EquipBuffs;

    int MaxStackCount = 100;  ///< Per bag slot.
    int HoldingLimit = 0;     ///< Per unit; 0: any number.
    bool IsInventoryUseable = true;
    bool IsDuplicateInventory = true;  ///< A unit may carry several.
    bool SyncToServer = false;
    bool BuyCostMoney = false;  ///< Not in the binary form.
    bool SellGotMoney = false;  ///< Not in the binary form.
    Ref<IItemProperties> Properties = IItemProperties::Create();

    ItemTemplate() = default;
    explicit ItemTemplate(int id) : ID(id) {}

    int TemplateID() const override { return ID; }
    Ref<ItemTemplate> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

}  // namespace tarvex::zone
