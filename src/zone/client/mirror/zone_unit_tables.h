#pragma once

#include "zone/client/mirror/zone_unit.h"

// The entries of a mirrored unit's tables. Views may keep them; they stop changing once the unit has dropped them.

namespace tarvex::zone {

/// One skill: ready, or cooling down since its last launch.
class ZoneUnit::SkillState : public Object {
public:
    SkillState(Ref<SkillTemplate> data, float fastCastRate);

    /// From 0 at the launch to 1 when it is ready.
    float CDPercent() const { return percent_; }
    bool IsCD() const { return percent_ < 1; }
    float ActionSpeed() const { return actionSpeed_; }
    int CurrentActionID() const { return currentActionID_; }
    int PassTimeMS() const { return passTimeMS_; }
    int StopTimeMS() const { return stopTimeMS_; }
    int FullCDTimeMS() const;
    /// Whether it is ready and its owner can pay for it.
    bool TryLaunch(const ZoneUnit& owner) const;

    void Launch(const UnitLaunchSkillEvent& e);
    void ChangeAction(int step) { currentActionID_ = step; }
    void PlayerStop() { stopTimeMS_ = passTimeMS_; }
    void Update(int intervalMS) { Sync(passTimeMS_ + intervalMS); }
    void Sync(int passTimeMS);

    // `CDPercent` shows these at the next update.
    void ClearCD() { passTimeMS_ = FullCDTimeMS(); }
    void DecreaseCD(int ms) { passTimeMS_ += ms; }
    void DecreaseCD_Pct(float pct);

    const Ref<SkillTemplate> Data;

private:
    friend class ZoneUnit;

    float fastCastRate_;  // the owner's, which keeps it current
    const int allActionTimeMS_;
    int currentActionID_ = 0;
    int passTimeMS_;
    int stopTimeMS_;
    float percent_ = 1;
    float actionSpeed_ = 1;
    bool launched_ = false;
};

/// One buff. It stays until the zone stops it, also when its time is up.
class ZoneUnit::BuffState : public Object {
public:
    BuffState(Ref<BuffTemplate> data, bool isEquip) : Data(std::move(data)), isEquip_(isEquip) {}

    bool IsDone() const { return !isEquip_ && percent_ >= 1; }
    /// The part of its time that has passed; 1 for a buff without a duration.
    float CDPercent() const { return percent_; }
    std::uint8_t OverlayLevel() const { return overlayLevel_; }

    void Update(int intervalMS);
    void Sync(std::uint8_t overlay, int total, int pass);

    const Ref<BuffTemplate> Data;

private:
    const bool isEquip_;
    std::uint8_t overlayLevel_ = 0;
    int totalTimeMS_ = 0;
    int passTimeMS_ = 0;
    float percent_ = 0;
};

/// One slot of the bag.
class ZoneUnit::ItemSlot : public Object {
public:
    const Ref<ItemTemplate>& Data() const { return data_; }
    int Count() const { return count_; }
    bool IsEmpty() const { return count_ == 0 || !data_; }

    /// Items of another kind replace what it holds. Without a template nothing changes.
    void Add(const Ref<ItemTemplate>& data, int count);
    void Drop(int count);

private:
    Ref<ItemTemplate> data_;
    int count_ = 0;
};

}  // namespace tarvex::zone
