#pragma once

#include "zone/rules/properties/template_properties.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/instance_spell.h"

namespace tarvex::battle {

/// A spell that stands still during the close-up of a unit that it has nothing to do with.
class TarvexSpell : public zone::InstanceSpell {
public:
    using InstanceSpell::InstanceSpell;

    void FeatureStart(int featureID);
    static void Describe();
};

/// An element orb. Nobody picks it up: the scene collects each side's orbs, and three of them choose a skill.
class TVXElementItem : public zone::InstanceItem {
public:
    TVXElementItem(zone::InstanceZone& zone, Ref<zone::ItemTemplate> item, std::string name, std::uint8_t force,
                   zone::InstanceUnit* creater);

    /// The enemy's orbs are not shown.
    bool ClientVisible() const override;
    void Select();
    // Negative when `x` comes first.
    static int SortByType(const TVXElementItem& x, const TVXElementItem& y);
    static int SortByID(const TVXElementItem& x, const TVXElementItem& y) { return x.ID() - y.ID(); }
    static void Describe();

    const ElementType elementType;
    bool isSelected = false;

protected:
    void onAdded() override {}
    void onUpdate() override {}
};

}  // namespace tarvex::battle
