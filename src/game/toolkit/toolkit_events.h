#pragma once

#include <string>
#include <vector>

#include "core/util/multicast.h"
#include "core/util/singleton.h"

namespace tarvex::engine {
class Entity;
}
namespace tarvex::protocol {
struct DuelReportView;
}

namespace tarvex::ui {

/// What the toolkit tells the screens, which it does not know. The shell subscribes them. Frame thread only.
struct ToolkitEvents {
    static ToolkitEvents& Instance() { return Singleton<ToolkitEvents>::Get(); }

    /// A form's help is about to open: the formation editor must stop taking clicks.
    Multicast<> HelpOpening;
    /// A script has closed the battle's result, which must forget its open instance.
    Multicast<> BattleResultClosed;
    /// A level-up has come up: the city's form must end its long-press repeat.
    Multicast<> LevelUpShown;
    /// The tutorial wants the city's camera moved to the building of that name.
    Multicast<const std::string&> GuideToBuilding;
    /// A script wants the form of the guild's dungeon, which these texts describe.
    Multicast<const std::vector<std::string>&> ShowGuildCopyInfo;
    /// A hero card asks for the model file of a unit template: (id, answer).
    Multicast<int, std::string&> FindUnitFile;
    /// An effect view has loaded the model of a unit, which needs a unit's animation controller.
    Multicast<engine::Entity&> UnitModelLoaded;
    /// The server has answered a script's challenge: the short duel is to be shown.
    Multicast<const protocol::DuelReportView&> ChallengeBegun;
    /// The last unit of a battle has been loaded.
    Multicast<> AllUnitsLoaded;
};

}  // namespace tarvex::ui
