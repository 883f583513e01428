#pragma once

#include <map>

#include "core/reflection/object.h"
#include "core/util/multicast.h"
#include "platform/engine/math.h"

namespace tarvex::engine {

/// Says whose each press is. That is settled once, before anything else hears of the press, and holds until the
/// release, whatever opens or closes meanwhile. Whoever takes presses asks here, and whoever shows something in front
/// of the scene says so through `FindCover`. Frame thread only.
class InputFocus {
public:
    /// From the back to the front.
    enum class Owner {
        /// The 3D scene and the widgets that live in it.
        Scene,
        Interface,
        /// It is held back from all: it fell on the wait indicator, or is the second half of a double tap whose first
        /// half has put something else beneath the finger.
        Nobody,
        /// What authors see in front of the game.
        Tool,
    };

    /// What lies in front at a point of the screen.
    struct Cover {
        Owner owner = Owner::Scene;
        /// The window or the control, by which a double tap is known. Empty where there is neither.
        Weak<const Object> part;

        /// Counts unless something in front of it has been added.
        void Add(Owner itsOwner, const Object& itsPart);
    };

    static InputFocus& Instance();

    Multicast<Vec2, Cover&> FindCover;
    /// Sets the flag if the player is typing.
    Multicast<bool&> TakesKeys;

    /// Whose the press of that finger is. Also in the frame of its release.
    static Owner OwnerOf(int finger);
    // The same for the finger that has been down the longest, or the mouse. All are false while there is none.
    static bool IsOnScene() { return FirstOwner() == Owner::Scene; }
    /// With no widget in front, which would have been meant.
    static bool IsOnBareScene();
    static bool IsOnInterface() { return FirstOwner() == Owner::Interface; }
    static bool IsOnTool() { return FirstOwner() == Owner::Tool; }
    /// Whether another finger than that moves. Then it is no tap, even if it rests.
    static bool IsPinch();
    static bool IsTyping();

private:
    friend class PointerRouter;

    struct Tap {
        /// What lay there as it began.
        Cover cover;
        Vec2 point{0};
        double time = 0;
    };

    static Owner FirstOwner();
    void FollowTouches();
    Cover CoverAt(Vec2 point) const;
    /// Whether the last tap has changed what lies where the player now taps again.
    bool IsMeantForLast(Vec2 point) const;

    /// What lay beneath each finger as it came down.
    std::map<int, Cover> presses_;
    std::optional<Tap> lastTap_;
};

}  // namespace tarvex::engine
