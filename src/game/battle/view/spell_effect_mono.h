#pragma once

#include "game/battle/view/battle_effect_mono.h"

namespace tarvex::zone {
class ZoneSpell;
}

namespace tarvex::battle {

class K3DZoneSpell;

/// The picture of one spell. It follows the spell, and goes when the bus says that the spell has been unloaded.
class SpellEffectMono final : public BattleEffectMono {
public:
    /// A spell that names no file has no picture.
    static void show(zone::ZoneSpell& zoneSpell);

    explicit SpellEffectMono(Ref<K3DZoneSpell> spell) : spell_(std::move(spell)) {}

private:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;
    void FeatureStart(int ID) override;
    void onRemove(int objectID);

    const Ref<K3DZoneSpell> spell_;
};

}  // namespace tarvex::battle
