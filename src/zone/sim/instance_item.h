#pragma once

#include <cstdint>
#include <string>

#include "zone/sim/instance_zone_object.h"
#include "zone/sim/scene/view_trigger.h"

namespace tarvex::zone {

class InstanceUnit;
class ItemTemplate;

/// An item lying on the ground. A pickable one waits for `PickItem`; any other goes, once its cool-down is over, to
/// the first suitable unit that touches it.
class InstanceItem : public InstanceZoneObject, private ViewTrigger::ViewTriggerListener {
public:
    InstanceItem(InstanceZone& zone, Ref<ItemTemplate> item, std::string name, std::uint8_t force,
                 InstanceUnit* creater);

    const Ref<ItemTemplate>& Info() const { return info_; }
    const Ref<ItemTemplate>& get_template() const { return info_; }
    InstanceUnit* ItemCreater() const { return creater_; }
    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    const std::string& Alias() const { return alias_; }
    void SetAlias(std::string alias) { alias_ = std::move(alias); }
    std::uint8_t Force() const { return force_; }
    void SetForce(std::uint8_t force) { force_ = force; }

    /// Has the unit start picking it up, unless anything speaks against that.
    bool PickItem(InstanceUnit& u);
    /// Asks `OnTryPickItem`.
    bool tryPickItem(InstanceUnit& unit);

    bool IsPaused() const override { return paused_; }
    void Pause(bool pause) override { paused_ = pause; }
    bool IntersectMap() const override { return false; }
    bool IntersectObj() const override { return false; }
    bool Moveable() const override { return false; }
    float BodyBlockSize() const override;
    float BodyHitSize() const override { return BodyBlockSize(); }
    float BodyHeight() const override { return BodyBlockSize(); }
    bool ClientVisible() const override;
    bool SyncPos() const override { return syncPos_; }
    Ref<SyncUnitInfo> GenSyncInfo() override { return syncInfo_; }

    /// A handler refuses by setting its last argument to false. All are asked, and one refusal is enough.
    Multicast<InstanceItem&, InstanceUnit&, bool&> OnTryPickItem;

    static void Describe();

protected:
    void onUpdate() override;
    void onAdded() override;
    void onRemoved() override {}

private:
    void onObjectEnterView(ViewTrigger& src, InstanceZoneObject& obj) override;
    void onObjectLeaveView(ViewTrigger&, InstanceZoneObject&) override {}
    bool select(ViewTrigger& src, InstanceZoneObject& obj) override;

    bool IsMeantFor(const InstanceUnit& unit) const;
    /// Whether the unit took it. Once removed, it is offered to nobody.
    bool OfferTo(InstanceUnit& unit);

    Ref<ItemTemplate> info_;
    std::string name_;
    std::string alias_;
    std::uint8_t force_;
    InstanceUnit* creater_;
    Ref<SyncUnitInfo> syncInfo_;
    ViewTriggerRoundBody viewTrigger_;
    TimeExpire<> coolDown_;
    bool syncPos_;
    bool paused_ = false;
};

}  // namespace tarvex::zone
