#pragma once

#include <memory>
#include <vector>

#include "core/util/numbers.h"
#include "zone/sim/instance_zone_object.h"
#include "zone/sim/scene/view_trigger.h"
#include "zone/sim/scene/zone_area.h"

namespace tarvex::zone {

class AbstractSpawnTrigger;
class InstanceUnit;

/// An area that reports the units that enter and leave it, and owns the spawners bound to it. Only a unit's position
/// counts, not its body. It watches only while it is enabled and somebody listens.
class ZoneRegion : public ZoneArea, private ViewTrigger::ViewTriggerListener {
public:
    ZoneRegion(InstanceZone& zone, std::string name, zone::RegionType type, float centerX, float centerY, float w,
               float h);

    void update() override;
    /// Counts the unit as inside without firing `OnUnitEnter`.
    void addInRegion(InstanceUnit& unit);

    void AddSpawnTrigger(const Ref<AbstractSpawnTrigger>& trigger);
    const std::vector<Ref<AbstractSpawnTrigger>>& GetSpawnTriggers() const { return spawnTriggers_; }
    /// The first of that name, or none.
    AbstractSpawnTrigger* GetSpawnTrigger(const std::string& name) const;
    /// Every spawner has made its total. Once true, it stays so until another spawner is added.
    bool IsSpawnOver() const;
    /// And nothing they made is alive. Once true, it stays so.
    bool IsSpawnNoneAlive() const;

    /// The objects of class `T` inside that `select(T*)` accepts.
    template <class T, class Select>
    std::vector<T*> getObjectsInRegion(Select select) const {
        std::vector<T*> found;
        for (InstanceZoneObject* object : ObjectsInside()) {
            if (T* typed = dynamic_cast<T*>(object); typed && select(typed)) found.push_back(typed);
        }
        return found;
    }
    template <class T>
    std::vector<T*> getObjectsInRegion() const {
        return getObjectsInRegion<T>([](T*) { return true; });
    }
    template <class T, class... Select>
    int getObjectsCountInRegion(Select... select) const {
        return Count(getObjectsInRegion<T>(select...));
    }

    Multicast<ZoneRegion&, InstanceUnit&> OnUnitEnter;
    Multicast<ZoneRegion&, InstanceUnit&> OnUnitLeave;
    /// Every tick while it is enabled.
    Multicast<ZoneRegion&> OnZoneUpdate;
    /// All spawners have made their totals, and one of them has just lost its last object.
    Multicast<ZoneRegion&> OnSpawnOver;

    static void Describe();

private:
    void onObjectEnterView(ViewTrigger& src, InstanceZoneObject& obj) override;
    void onObjectLeaveView(ViewTrigger& src, InstanceZoneObject& obj) override;
    bool select(ViewTrigger& src, InstanceZoneObject& obj) override;

    void onTriggerLastObjectRemoved();
    std::vector<InstanceZoneObject*> ObjectsInside() const;

    std::unique_ptr<ViewTrigger> viewTrigger_;
    std::vector<Ref<AbstractSpawnTrigger>> spawnTriggers_;
    mutable bool allTriggerOver_ = false;
    mutable bool allTriggerNoneAlive_ = false;
};

}  // namespace tarvex::zone
