#pragma once

#include <string>
#include <vector>

#include "app/lua/lua_event.h"
#include "game/data/data_host.h"
#include "game/data/formation/formation_data.h"
#include "game/data/items/equip_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/session/session_host.h"
#include "support/data/tables_test.h"

namespace tarvex::test {

/// A player of level 10 on the sample game's tables. Fill `role` as the server would, then `LogIn`.
class PlayerDataTest : public TablesTest {
protected:
    using Pairs = std::vector<std::pair<int, int>>;
    using Placings = std::vector<std::pair<int, std::string>>;

    PlayerDataTest();

    static Array<Ref<protocol::IntIntPair>> PairsOf(const Pairs& pairs);
    /// Of level 10, with the id "h" and its template.
    static Ref<protocol::HeroView> HeroView(int templateId, Array<std::string> equips = {});
    static Ref<protocol::ItemView> Stack(const std::string& id, const std::string& templateId, int num);
    static Ref<protocol::ItemView> Piece(const std::string& id, const std::string& templateId, protocol::EquipType type,
                                         int num = 1);
    static Ref<protocol::ItemView> Buff(const std::string& id, const std::string& templateId, int level, int num = 1);
    /// With the id "f" and its index, and 1000 of combat power more than the one before.
    static Ref<protocol::FormationView> Army(int index, const Placings& placings, const Pairs& skills = {});

    /// Runs the loads of a login; the first is the role's.
    void LoadRole();
    void LogIn();

    static data::GameDataManager& Player() { return data::GameDataManager::Instance(); }
    static data::RoleData& Role() { return data::CurrentRole(); }
    static data::HeroData& Hero(int templateId) { return *Role().GetHeroByTemplateId(templateId); }

    /// Notes each firing in `heard`: the name and, of a script event, the arguments.
    template <class... Args>
    void Listen(Multicast<Args...>& event, const std::string& name) {
        event.Add([this, name](Args...) { heard.push_back(name); });
    }
    void Listen(const Ref<app::LuaEvent>& event, const std::string& name);
    /// All since the last call, between bars. What the screens have been asked for is among it.
    std::string Heard();

    const Ref<protocol::RoleView> role = MakeRef<protocol::RoleView>();
    std::vector<std::string> heard;
    std::string currentScreen;
    std::optional<data::DataHost::Server> chosenServer;

private:
    class Screens;
};

}  // namespace tarvex::test
