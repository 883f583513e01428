#pragma once

#include <string>

#include "platform/engine/scene/component.h"

namespace tarvex::app {

/// Finds out, while the game runs, that the update server has other resources than those on the device, and offers a
/// restart. A check that cannot read either version ends quietly. Frame thread only.
class AssetsVersionChecker final : public engine::Component {
public:
    /// Seconds of real time between checks that are not forced.
    static constexpr double CHECK_DURATION = 60;

    /// Each is empty until it has been read.
    struct Versions {
        std::string local;
        std::string remote;
    };

    /// Starts a check on an entity of its own. Unless forced, only when one `IsDue` and no restart has been declined.
    static void checkVersion(bool force);
    /// Whether `CHECK_DURATION` has passed since a check last found the versions equal, or was declined.
    static bool IsDue();
    /// The check itself, for a caller that wants to wait for it.
    static Routine DoCheckVersion(Ref<Versions> retVersions = {});

private:
    void OnStart() override { StartRoutine(CheckAndVanish()); }
    Routine CheckAndVanish();
};

}  // namespace tarvex::app
