#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "core/util/ref.h"
#include "core/util/singleton.h"

namespace tarvex::lua {
class LuaTable;
}

namespace tarvex::data {

/// What the player's data asks of the floors above it. The shell installs the real one; the defaults here are those of
/// a game with no screens. Whatever a screen can simply follow is an event of the data instead. Frame thread only.
class DataHost {
public:
    struct Server {
        int32_t ID = 0;
        std::string Name;
        /// The number that the player sees.
        int32_t showId = 0;
    };

    /// In place of an old level: it is the VIP level that has risen.
    static constexpr int kVipLevelUp = -1;

    virtual ~DataHost() = default;

    static DataHost& Instance() { return Singleton<DataHost>::Get(); }
    static void Install(Ref<DataHost> host) { Singleton<DataHost>::Set(std::move(host)); }

    /// The game server that the player has chosen.
    virtual std::optional<Server> ChosenServer() const { return {}; }
    virtual std::string CurrentScreen() const { return {}; }
    /// The table of a screen that a script has registered under this name.
    virtual Ref<lua::LuaTable> ScriptScreen(const std::string& /*name*/) const { return {}; }

    virtual void ShowLevelUpGuide(int /*oldLevel*/, int /*newLevel*/) {}
    virtual void BubbleTip(const std::string& /*text*/, int /*fontSize*/) {}
    virtual void ShowNamingForm() {}
    /// Has the main city look again at which buildings are open.
    virtual void RefreshModules() {}
    virtual void UpdateChargeButton() {}
    /// The formation that is shown in 3D is out of date.
    virtual void MarkFormationChanged() {}
    /// Shows a fault of the content in a dialog.
    virtual void PopDebugError(const std::string& /*message*/) {}
};

}  // namespace tarvex::data
