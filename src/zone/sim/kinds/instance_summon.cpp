/*
 * Runs the guard's own tick before checking whether the summon must die, so even a life time of 0
 * allows one guard update.
 */
#include "zone/sim/kinds/instance_summon.h"

#include "core/reflection/describe.h"

namespace tarvex::zone {

void InstanceSummon::onUpdate() {
    InstanceGuard::onUpdate();
    if (PassTimeMS() >= Info()->LifeTimeMS || (summoner_ && summoner_->IsDead())) kill();
}

void InstanceSummon::Describe() {
    using T = InstanceSummon;
    Class<T, InstanceGuard>("VizireVA.Zone.Instance.InstanceSummon")
        .Property("SummonerUnit", &T::SummonerUnit, &T::SetSummonerUnit);
}

}  // namespace tarvex::zone
