/*
 * Builds a logged-in player for the data tests. The constructor registers the types, supplies the
 * few texts needed and installs a host that notes what the game asks of the screens. The helpers
 * make server records with fixed ids and numbers, which a test puts into the role before the login
 * loads them into the stores. Notes from the host and from listeners go into one list, so a test
 * can check the order across both.
 */
#include "player_fixture.h"

#include <fmt/format.h>

#include "app/lua/tarvex_lua_engine.h"
#include "game/data/data_host.h"
#include "game/data/register.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/game_config_manager.h"

namespace tarvex::test {

using namespace data;

// Stands in for the user interface. Questions are answered from fields the test can set at any
// time, and requests become short notes in the test's list.
class PlayerDataTest::Screens : public DataHost {
public:
    explicit Screens(PlayerDataTest& test) : test_(test) {}

    std::optional<Server> ChosenServer() const override { return test_.chosenServer; }
    std::string CurrentScreen() const override { return test_.currentScreen; }
    void BubbleTip(const std::string& text, int) override { Note("tip " + text); }
    void ShowLevelUpGuide(int from, int to) override { Note(fmt::format("guide {} {}", from, to)); }
    void RefreshModules() override { Note("modules"); }
    void MarkFormationChanged() override { Note("3D"); }
    void PopDebugError(const std::string& message) override { Note("popup " + message); }
    // Finds a screen among the tables of the script engine, so a test can define one in a script.
    Ref<lua::LuaTable> ScriptScreen(const std::string& name) const override {
        return app::TarvexLuaEngine::Lua()->GetTable(name);
    }

private:
    void Note(std::string text) { test_.heard.push_back(std::move(text)); }

    // The test must outlive the use of this host. Each test has its own fixture object, whose
    // constructor installs a new host.
    PlayerDataTest& test_;
};

PlayerDataTest::PlayerDataTest() {
    RegisterDataTypes();
    PutResource("/lang/role_cn.txt", "vit_get=Stamina +{0}\nfight_get2=Combat power -{0}\n");
    PutResource("/lang/data_cn.txt", "data_13=: \ndata_15=Stage \ndata_16= has a malformed line-up: \n");
    PutResource("/lang/equip_cn.txt", "equip_equip=Wearing \n");
    DataHost::Install(MakeRef<Screens>(*this));
    role->id = "r1";
    role->name = "Liu Bei";
    role->level = 10;
}

// Keeps order and repeated first numbers, which a map would lose. The cases on master skills
// depend on both.
Array<Ref<protocol::IntIntPair>> PlayerDataTest::PairsOf(const Pairs& pairs) {
    Array<Ref<protocol::IntIntPair>> records;
    for (const auto& [first, second] : pairs) records.push_back(MakeRef<protocol::IntIntPair>(first, second));
    return records;
}

Ref<protocol::HeroView> PlayerDataTest::HeroView(int templateId, Array<std::string> equips) {
    auto hero = MakeRef<protocol::HeroView>();
    hero->id = fmt::format("h{}", templateId);
    hero->templateId = templateId;
    hero->level = 10;
    // The order here says nothing about the slot, which follows from the type of the piece.
    hero->equips = std::move(equips);
    return hero;
}

// Sets neither type nor text, so Piece and Buff can start from it and add their own.
Ref<protocol::ItemView> PlayerDataTest::Stack(const std::string& id, const std::string& templateId, int num) {
    auto item = MakeRef<protocol::ItemView>();
    item->id = id;
    item->templateId = templateId;
    item->num = num;
    return item;
}

Ref<protocol::ItemView> PlayerDataTest::Piece(const std::string& id, const std::string& templateId,
                                              protocol::EquipType type, int num) {
    auto item = Stack(id, templateId, num);
    item->iType = protocol::ItemType::EquipItemType;
    // Doubled braces stand for single ones in the result. The property lists are written even when
    // empty, as a piece without growableProperties is refused. Gems may be left out.
    item->extendsProperty = fmt::format(
        "{{type={},level=1,star=1,starExp=0,battlePower=9,growableProperties={{}},properties={{}}}}", int(type));
    return item;
}

Ref<protocol::ItemView> PlayerDataTest::Buff(const std::string& id, const std::string& templateId, int level, int num) {
    auto item = Stack(id, templateId, num);
    item->iType = protocol::ItemType::FormationBuffItemType;
    item->extendsProperty = fmt::format("{{level={},exp=30,provideExp='7'}}", level);
    return item;
}

Ref<protocol::FormationView> PlayerDataTest::Army(int index, const Placings& placings, const Pairs& skills) {
    auto army = MakeRef<protocol::FormationView>();
    army->id = fmt::format("f{}", index);
    army->index = static_cast<uint8_t>(index);
    // Index 0 has 1000, index 1 has 2000 and so on, so a test can tell from a power which line-up
    // it came from.
    army->battlePower = 1000 * (index + 1);
    army->skills = PairsOf(skills);
    for (const auto& [position, heroId] : placings) {
        auto& placed = army->postions.emplace_back(MakeRef<protocol::FormationPosView>());
        placed->index = static_cast<uint8_t>(position);
        placed->heroId = heroId;
    }
    return army;
}

void PlayerDataTest::LoadRole() {
    // An existing RoleData is kept, because pushes that came before the login wait in it.
    if (!Player().roleData) Player().roleData = MakeRef<RoleData>();
    // The record is shared, not copied: tests change the level through it after the login and read
    // in it what pushes have written.
    Role().roleView = role;
    Role().LoadAllConfig();
}

// Heroes come first, since the stores attach soul stones and equipment to them and line-ups refer
// to them. Each store is assigned to the player before it loads, so it can be reached from there
// during its own load. A second call replaces the three stores, and with them their listeners.
void PlayerDataTest::LogIn() {
    LoadRole();
    GameConfigManager::Instance().yuanfenConfig->LoadAllYuanfen();
    (Player().itemData = MakeRef<ItemData>())->LoadConfig();
    (Player().equipData = MakeRef<EquipData>())->LoadConfig();
    (Player().formationData = MakeRef<FormationData>())->LoadConfig();
}

void PlayerDataTest::Listen(const Ref<app::LuaEvent>& event, const std::string& name) {
    event->Add([this, name](Arguments arguments) {
        // The reference is into the list itself, so nothing may be added to the list until the
        // line is complete.
        std::string& line = heard.emplace_back(name);
        for (const Value& argument : arguments) line += " " + (argument.IsNull() ? "nil" : argument.ToString());
    });
}

std::string PlayerDataTest::Heard() {
    // Empties the list while reading it, so a second call in a row gives an empty text.
    return Join(std::exchange(heard, {}), "|");
}

}  // namespace tarvex::test
