/*
 * Prepares a battle with two fighters and a fixed roll, and offers short ways to make buffs and
 * blows, to give or strike with them, and to collect what comes of it. Both fighters are members
 * and so exist before the constructor's body stops the clock and hands them to Lua. Units and
 * buffs draw their IDs from one counter, which therefore has to be initialised before the
 * fighters.
 */
#include "zone/rules/combat/combat_fixture.h"

#include "platform/lua/lua_state.h"
#include "zone/model/messages/zone_events.h"
#include "zone/rules/scripts/tvx_lua_manager.h"

namespace tarvex::battle {

CombatTest::CombatTest() {
    TVXLogger::GetInstance().BindLog(LoggerFactory::GetLogger("battle"));
    scene->OnUpdate.Clear();  // Stops the clock.
    RollNext(5000);
    const auto state = TVXLuaManager::GetInstance().Load("empty");
    state->Set("hero", &hero);
    state->Set("foe", &foe);
}

TarvexVirtualUnit& CombatTest::Fighter(std::uint8_t force, const std::function<void(TarvexUnitProperties&)>& adjust) {
    TarvexUnitProperties& prop = Attributes(++nextID);
    prop.HP = 10000;
    prop.PhysicsAttack = prop.MagicAttack = 1000;
    prop.PhysicsDefense = prop.MagicDefence = prop.CriticalStrike = 0;
    // Comes after the defaults, so the caller can override any of them before the unit is created.
    if (adjust) adjust(prop);

    TarvexUnit& unit = Hero(force, force == 0 ? 14 : 16, 10, nextID);
    Run(content.Config().AI_VIEW_TRIGGER_CHECK_TIME_MS + kTickMS);  // Everybody has seen it by then.
    // Forgets the events of the arrival, so a test sees its own.
    log.events.clear();
    return *unit.GetVirtual();
}

Value CombatTest::Lua(std::string_view text) {
    return TVXLuaManager::GetInstance().Load("empty")->DoString(text);
}

// The roll follows the clock, so it repeats while the clock stands. A value that Roll() never
// yields would keep this loop running for good.
void CombatTest::RollNext(int roll) {
    while (TVXFormulaHelper::Roll() != roll) clock.Advance(std::chrono::milliseconds(1));
}

zone::BuffTemplate& CombatTest::Buff(TarvexBuffType type, int value, bool isDebuff) {
    TarvexBuffProperties& prop = MakeBuff(++nextID, type);
    prop.EffectValue = value;
    prop.IsDebuff = isDebuff;
    return content.Buff(nextID);
}

// Tells whether the holder accepted the buff; the overload below expects that and returns the new
// template's ID instead.
bool CombatTest::Give(TarvexVirtualUnit& holder, const zone::BuffTemplate& buff) {
    return holder.mUnit->addBuff(buff.ID, hero.mUnit);
}

int CombatTest::Give(TarvexVirtualUnit& holder, TarvexBuffType type, int value) {
    const zone::BuffTemplate& buff = Buff(type, value);
    EXPECT_TRUE(Give(holder, buff));
    return buff.ID;
}

zone::AttackSource CombatTest::Blow(TarvexAttackPropType type, int skillID) {
    zone::AttackSource source;
    // New for each blow, so a test may alter it without touching another.
    source.Attack = MakeRef<zone::AttackProp>();
    AttackPropertiesOf(source).attackPropType = type;
    AttackPropertiesOf(source).fromSkillID = skillID;
    return source;
}

// Negative if the blow heals.
int CombatTest::Hit(zone::AttackSource source) {
    const int before = foe.mUnit->CurrentHP();
    foe.mUnit->doHitAttack(*hero.mUnit, source);
    return before - foe.mUnit->CurrentHP();
}

std::vector<std::string> CombatTest::FlushCommands() {
    std::vector<std::string> commands;
    for (const auto& event : Flush<zone::ScriptCommandEvent>()) commands.push_back(event->message.value());
    return commands;
}

std::string CombatTest::Tip(const TarvexVirtualUnit& unit, const std::string& word) {
    return TVXLogger::Join("1,", unit.mUnit->ID(), ",", word);
}

}  // namespace tarvex::battle
