#pragma once

#include <string>

#include "core/util/multicast.h"
#include "core/util/ref.h"
#include "core/util/singleton.h"
#include "game/toolkit/scene/backdrop.h"

namespace tarvex::engine {
class Entity;
}
namespace tarvex::lua {
class LuaFunction;
}
namespace tarvex::protocol {
struct DuelReportView;
}

namespace tarvex::ui {

class ChildWindow;

/// What the toolkit tells the screens, which it does not know. The shell subscribes them. Frame thread only.
struct ToolkitEvents {
    static ToolkitEvents& Instance() { return Singleton<ToolkitEvents>::Get(); }

    /// This scene is to lie behind the interface from now on, and no other.
    Multicast<Backdrop::Scene> SceneChosen;
    /// A form's help has opened: the formation editor must take no clicks until that has closed.
    Multicast<const ChildWindow&> HelpOpened;
    /// A script has closed the battle's result, which must forget its open instance.
    Multicast<> BattleResultClosed;
    /// A level-up has come up: the city's form must end its long-press repeat.
    Multicast<> LevelUpShown;
    /// A hero card asks for the model file of a unit template: (id, answer).
    Multicast<int, std::string&> FindUnitFile;
    /// An effect view has loaded the model of a unit, which needs a unit's animation controller.
    Multicast<engine::Entity&> UnitModelLoaded;
    /// The server has answered a script's challenge: the short duel is to be shown. The functions, which may be null,
    /// hide the script's screen and bring it back.
    Multicast<const protocol::DuelReportView&, const Ref<lua::LuaFunction>&, const Ref<lua::LuaFunction>&>
        ChallengeBegun;
};

}  // namespace tarvex::ui
