/*
 * Runs an item on the ground from its placing to its removal. Items that are not pickable look for
 * units themselves: onUpdate drives the view trigger, which reports units to onObjectEnterView.
 * Pickable ones wait for PickItem, which starts a timed action on the unit. Both ways end in
 * OfferTo, and the item leaves the zone only if the unit accepts it.
 */
#include "zone/sim/instance_item.h"

#include "core/reflection/describe.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/templates/item_template.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/support/alias.h"
#include "zone/sim/support/veto.h"

namespace tarvex::zone {

InstanceItem::InstanceItem(InstanceZone& zone, Ref<ItemTemplate> item, std::string name, std::uint8_t force,
                           InstanceUnit* creater)
    : InstanceZoneObject(zone),
      info_(std::move(item)),
      name_(std::move(name)),
      force_(force),
      creater_(creater),
      syncInfo_(MakeRef<SyncUnitInfo>()),
      viewTrigger_(zone, info_->BodySize),
      coolDown_(info_->GotCoolDownTimeMS),
      syncPos_(zone.SyncPos()) {
    syncInfo_->ObjectType = SyncUnitType::Item;
    syncInfo_->TemplateID = info_->ID;
    syncInfo_->Force = force;
    viewTrigger_.setListener(this);
}

float InstanceItem::BodyBlockSize() const {
    return info_->BodySize;
}

bool InstanceItem::ClientVisible() const {
    return !info_->FileName.empty();
}

void InstanceItem::onAdded() {
    // Filled in once, on entering the zone. The item is not moveable, and GenSyncInfo hands out
    // this same object without refreshing it.
    syncInfo_->ObjectID = ID();
    syncInfo_->x = X();
    syncInfo_->y = Y();
    if (info_->DropEffect) Parent().queueEvent(MakeRef<AddEffectEvent>(X(), Y(), info_->DropEffect));
}

void InstanceItem::onUpdate() {
    // Time spent paused does not count towards the cool-down.
    if (paused_ || info_->Pickable) return;
    if (coolDown_.Update(Parent().UpdateIntervalMS())) viewTrigger_.onLookUpdate(Parent(), X(), Y());
}

bool InstanceItem::select(ViewTrigger&, InstanceZoneObject& obj) {
    // Letting only units through is what the cast in onObjectEnterView relies on.
    return obj.AsUnit() != nullptr;
}

void InstanceItem::onObjectEnterView(ViewTrigger&, InstanceZoneObject& obj) {
    auto& unit = static_cast<InstanceUnit&>(obj);
    // OfferTo comes last because it is the call that hands the item over.
    if (!IsMeantFor(unit) || !OfferTo(unit)) return;
    Parent().queueObjectEvent(unit, MakeRef<UnitGotInstanceItemEvent>(unit.ID(), ID()));
    Parent().removeObject(ID());
}

bool InstanceItem::PickItem(InstanceUnit& u) {
    if (!Enable() || !info_->Pickable || !IsMeantFor(u) || !InstanceZone::intersectObject2(u, *this)) return false;
    // The item's handlers are asked before the zone, and either can refuse.
    if (!tryPickItem(u) || !Parent().unitTryPickItem(u, *this)) return false;
    u.pickObject(*this, info_->PickTimeMS, [this, &u](auto&&...) {
        // Offered only when the picking is done, and OfferTo tests Enable() again, since another
        // unit may have taken the item meanwhile. The true returned below means that picking has
        // begun, not that the unit has the item.
        if (OfferTo(u)) Parent().removeObject(ID());
    });
    return true;
}

bool InstanceItem::tryPickItem(InstanceUnit& unit) {
    return AllAgree(OnTryPickItem, *this, unit);
}

bool InstanceItem::IsMeantFor(const InstanceUnit& unit) const {
    // An item of force 2 without DropForAll refuses a unit of force 1. With both DropForAll and
    // PlayerOnly set, any player may have it.
    return (!info_->PlayerOnly || unit.IsPlayer()) && (info_->DropForAll || force_ == unit.Force());
}

bool InstanceItem::OfferTo(InstanceUnit& unit) {
    return Enable() && unit.tryGotItem(*this, creater_);
}

void InstanceItem::Describe() {
    using T = InstanceItem;
    Class<T, InstanceZoneObject>("VizireVA.Zone.Instance.InstanceItem")
        .Property("Info", &T::Info)
        .Property("ItemCreater", &T::ItemCreater)
        .Property("Name", &T::Name, &T::SetName)
        .Property("Alias", &T::Alias, &ReplaceAlias<T>)
        .Property("Force", &T::Force, &T::SetForce)
        .Method("PickItem", &T::PickItem)
        .Method("get_template", &T::get_template);
}

}  // namespace tarvex::zone
