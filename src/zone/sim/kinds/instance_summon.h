#pragma once

#include "zone/sim/kinds/instance_guard.h"

namespace tarvex::zone {

/// A summoned creature: a guard that dies when its template's life time is over, or when its summoner is dead.
class InstanceSummon : public InstanceGuard {
public:
    using InstanceGuard::InstanceGuard;

    /// Null for the summons of spells and items.
    InstanceUnit* SummonerUnit() const { return summoner_; }
    void SetSummonerUnit(InstanceUnit* summoner) { summoner_ = summoner; }

    static void Describe();

protected:
    void onUpdate() override;

private:
    InstanceUnit* summoner_ = nullptr;
};

}  // namespace tarvex::zone
