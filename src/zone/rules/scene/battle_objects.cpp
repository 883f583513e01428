/*
 * Implements how spells react to a big skill's close-up and how element items are selected. A
 * spell pauses unless its launcher or sender is featured; an item reports its selection only if it
 * is on our side.
 */
#include "zone/rules/scene/battle_objects.h"

#include "core/reflection/describe.h"
#include "zone/rules/unit/tarvex_unit.h"
#include "zone/sim/instance_zone.h"

namespace tarvex::battle {

using namespace zone;

namespace {

// A null source is not featured, as `dynamic_cast` of null gives null. A unit already in its own
// close-up counts even when `featureID` names another.
bool IsFeatured(const InstanceZoneObject* source, int featureID) {
    const auto* unit = dynamic_cast<const TarvexUnit*>(source);
    return (source && source->ID() == featureID) || (unit && unit->IsBigSkillFeature());
}

}  // namespace

void TarvexSpell::FeatureStart(int featureID) {
    if (!IsFeatured(Launcher(), featureID) && !IsFeatured(Sender(), featureID)) Pause(true);
}

void TarvexSpell::Describe() {
    Class<TarvexSpell, InstanceSpell>("TarvexCommon.Zone.TarvexSpell")
        .Method("FeatureStart", &TarvexSpell::FeatureStart);
}

// The element is read through `Info()` because `item` has been moved from by then.
TVXElementItem::TVXElementItem(InstanceZone& zone, Ref<ItemTemplate> item, std::string name, std::uint8_t force,
                               InstanceUnit* creater)
    : InstanceItem(zone, std::move(item), std::move(name), force, creater),
      elementType(PropertiesOf(*Info()).elementType) {}

bool TVXElementItem::ClientVisible() const {
    return Force() == kOurForce;
}

void TVXElementItem::Select() {
    // Set for either side; only the event depends on visibility.
    isSelected = true;
    if (ClientVisible()) {
        Parent().queueObjectEvent(*this,
                                  EventWith(&TVXElementItemEvent::actionType, TVXElementItemEvent::ActionType::Select));
    }
}

int TVXElementItem::SortByType(const TVXElementItem& x, const TVXElementItem& y) {
    return static_cast<int>(x.elementType) - static_cast<int>(y.elementType);
}

void TVXElementItem::Describe() {
    using T = TVXElementItem;
    Class<T, InstanceItem>("TarvexCommon.Zone.TVXElementItem")
        .Field("elementType", &T::elementType)
        .Field("isSelected", &T::isSelected)
        .Method("Select", &T::Select);
}

}  // namespace tarvex::battle
