#pragma once

#include "core/util/multicast.h"
#include "core/util/singleton.h"

namespace tarvex::game {

/// What the screen stack and the tutorial tell the floors above them. Frame thread only.
struct NavigationEvents {
    static NavigationEvents& Instance() { return Singleton<NavigationEvents>::Get(); }

    /// The player heads for the city, so no screen needs to remember its way back any more.
    Multicast<> ReturningToCity;
    /// A screen could not do its work, perhaps because a file that it needs is damaged.
    Multicast<> ScreenFailed;
    /// The tutorial switches the glow of the city's buttons on or off.
    Multicast<bool> CityEffectsSwitched;
};

}  // namespace tarvex::game
