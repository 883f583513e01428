#pragma once

#include "support/zone/zone_fixture.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/sim/instance_item.h"

namespace tarvex::test {

/// A solid body with no will of its own, for testing the zone apart from its units.
class Probe : public zone::InstanceItem {
public:
    using InstanceItem::InstanceItem;

    bool IntersectMap() const override { return true; }
    bool IntersectObj() const override { return true; }
    bool Moveable() const override { return moveable; }
    bool ClientVisible() const override { return true; }

    bool moveable = true;
    std::function<void()> act;  ///< Runs in its turn of every tick.

protected:
    void onUpdate() override {
        if (act) act();
    }
};

/// A `ZoneTest` in which every item is a `Probe` of radius 1.
class ProbeTest : public ZoneTest {
protected:
    ProbeTest() { zone::TemplateManager::setFactory(MakeRef<Factory>(MakeRef<zone::SimpleFormula>())); }

    Probe& Add(float x, float y) {
        return static_cast<Probe&>(*Scene().AddItem(MakeRef<zone::ItemTemplate>(1), "", x, y, 0, 0, nullptr));
    }

private:
    class Factory : public TestZoneFactory {
    public:
        using TestZoneFactory::TestZoneFactory;

        Ref<zone::InstanceItem> CreateItem(zone::InstanceZone& zone, Ref<zone::ItemTemplate> item,
                                           const std::string& name, std::uint8_t force,
                                           zone::InstanceUnit* creater) override {
            return MakeRef<Probe>(zone, std::move(item), name, force, creater);
        }
    };
};

}  // namespace tarvex::test
