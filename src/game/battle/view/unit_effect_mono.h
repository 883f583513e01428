#pragma once

#include <string>

#include "game/battle/view/battle_effect_mono.h"

namespace tarvex::data {
class TarvexUnitDimic;
}
namespace tarvex::zone {
class LaunchEffect;
}

namespace tarvex::battle {

/// An effect on a unit: on a bone of its model, or left standing where the unit was. A buff's effect lasts until the
/// buff ends, and any other plays once, unless its name holds "_loop". All go with the unit's final death.
class UnitEffectMono final : public BattleEffectMono {
public:
    using UnitDimic = Ref<data::TarvexUnitDimic>;

    struct Options {
        /// The bone; without one the effect stays where the unit is now.
        std::string bindName;
        /// The buff that it belongs to, or 0.
        int buffTemID = 0;
        bool isLoop = false;
        /// It shows above the dimming of a close-up.
        bool isFeature = false;
    };

    /// The scene root of bone effects that have been taken out of their unit.
    static constexpr const char* kMountRoot = "Root_Effect_Mount";

    static void Describe();
    // Failures are logged. The record may be empty.
    static void show(const std::string& resName, engine::Entity& parentUnit, const UnitDimic& unitDimic,
                     const Options& options);
    static void show(const zone::LaunchEffect& launchEffect, engine::Entity& parentUnit, int buffTemID,
                     const UnitDimic& unitDimic);
    /// The gathering of strength before a big skill.
    static void ShowFeature(engine::Entity& parentUnit, const UnitDimic& unitDimic);

    /// To the same bone of another model, if it is on one and that has it.
    void MoveTo(engine::Entity& model);
    /// Removes the effect if it is on that bone.
    void ClearMount(engine::Entity* traMount);

private:
    void OnDestroy() override;
    void FeatureStart(int ID) override;

    void Follow(const UnitDimic& unitDimic, int buffTemID);
    void FaceCamera(const std::string& resName);
    bool IsUnitInFeature() const;

    UnitDimic unitDimic_;
    engine::Handle<engine::Entity> parentFollow_;
};

}  // namespace tarvex::battle
