#pragma once

#include <vector>

#include "core/reflection/value.h"
#include "core/util/hash_map.h"

namespace tarvex::protocol {
struct MajorUIRedPointNote;
}

namespace tarvex::ui {

/// Keeps the badge of every menu: what shows it, whether it is on, and whether opening the menu clears it. Badges
/// change only in the main city; changes made elsewhere wait for the player to return there. Frame thread only.
class RedDotManager final : public Object {
public:
    // The badges
    static constexpr int TYPE_PILLAGE = 1;
    static constexpr int TYPE_FORMATION = 2;
    static constexpr int TYPE_HERO = 3;
    static constexpr int TYPE_EQUIP = 4;
    static constexpr int TYPE_BAG = 5;
    static constexpr int TYPE_MISSION = 6;
    static constexpr int TYPE_ACTIVITY = 7;
    static constexpr int TYPE_RECRUIT = 8;
    static constexpr int TYPE_MAIL = 9;
    static constexpr int TYPE_PVP_OVO = 10;
    static constexpr int TYPE_PVP_MVM = 11;
    static constexpr int TYPE_SIGN = 12;
    static constexpr int TYPE_FRIEND = 13;
    static constexpr int TYPE_EVENTS = 14;
    static constexpr int TYPE_MALL = 15;
    static constexpr int TYPE_FACTION = 16;
    static constexpr int TYPE_MONTH_BATTLE = 17;
    static constexpr int TYPE_ACTIVITY_VIP = 18;
    static constexpr int TYPE_ACTIVITY_ADMIRE = 19;
    static constexpr int TYPE_ACTIVITY_CHARGE = 20;
    static constexpr int TYPE_ACTIVITY_CONSUME = 21;
    static constexpr int TYPE_ACTIVITY_COLLECTHEROSOUL = 22;
    static constexpr int TYPE_ACTIVITY_ALL = 23;
    static constexpr int TYPE_TIME_PVE = 24;
    static constexpr int TYPE_ACTIVITY_INVITE = 25;
    static constexpr int TYPE_XUNBAO = 26;

    static void Describe();
    static RedDotManager& Instance();

    /// `node` is a display node or an entity.
    void RegisteRedDot(int menu, const Value& node);
    void Clear();

    void UpdateState(int menu, bool open);
    /// Shows or hides the node, wherever the player is, without recording it.
    void UpdateStateNow(int menu, bool open) const;
    void UpdateStateDelay(int menu, bool open) { waiting_.Put(menu, open); }
    /// For the main city to call as it is entered.
    void UpdateStateInMainState();
    /// Applies the server's notes, some of which also raise flags of the `GameDataManager`.
    void UpdateStates(const std::vector<Ref<protocol::MajorUIRedPointNote>>& nodes);
    /// Clears the badge if its last note said so, and forgets that it did.
    void UpdateStateWhenUIOpen(int menu);

    bool IsClearWhenOpen(int menu) const { return clearsWhenOpened_.Get(menu); }
    /// Only for a badge that has had a note.
    void UpdateClearWhenOpen(int menuInt, bool clearWhenOpen);
    /// With any change that is waiting, and without.
    bool IsOpen(int menu) const;
    bool isMenuOpen(int menu) const { return states_.Get(menu); }
    /// `TYPE_ACTIVITY_ALL` while an activity has something to claim, otherwise 0.
    int updateActivity() const;

private:
    void ApplyNote(const protocol::MajorUIRedPointNote& note);

    HashMap<int, Value> nodes_;
    HashMap<int, bool> states_, waiting_, clearsWhenOpened_;
};

}  // namespace tarvex::ui
