#pragma once

#include "support/battle/battle_fixture.h"
#include "support/log_capture.h"
#include "zone/rules/combat/tvx_formula_helper.h"
#include "zone/rules/tvx_logger.h"
#include "zone/sim/attack_source.h"

namespace tarvex::battle {

/// A battle that has not begun, so nobody acts unless told to, with a clock that stands still. Its
/// fighters have 10000 HP, 1000 might and intelligence, and neither armour nor a critical strike; every roll is 5000.
class CombatTest : public test::BattleTest {
protected:
    CombatTest();

    /// Each has a template of its own.
    TarvexVirtualUnit& Fighter(std::uint8_t force, const std::function<void(TarvexUnitProperties&)>& adjust = {});
    /// Runs a text in the battle's Lua state, where the two fighters are globals.
    Value Lua(std::string_view text);
    /// Moves the clock on to a millisecond whose roll is this.
    void RollNext(int roll);

    /// A new buff template.
    zone::BuffTemplate& Buff(TarvexBuffType type, int value = 0, bool isDebuff = false);
    /// The hero gives it, straight from the registry.
    bool Give(TarvexVirtualUnit& holder, const zone::BuffTemplate& buff);
    int Give(TarvexVirtualUnit& holder, TarvexBuffType type, int value = 0);

    static zone::AttackSource Blow(TarvexAttackPropType type = TarvexAttackPropType::PHYSICAL, int skillID = 0);
    /// The HP that the hero's blow takes from the foe.
    int Hit(zone::AttackSource source = Blow());

    // These hand over what the next tick puts out.
    template <class T>
    std::vector<Ref<T>> Flush() {
        Tick();
        auto found = Events<T>();
        log.events.clear();
        return found;
    }
    /// Script commands, as "kind,unit id,value".
    std::vector<std::string> FlushCommands();
    static std::string Tip(const TarvexVirtualUnit& unit, const std::string& word);

    test::LogCapture logged;
    int nextID = 1000;
    TarvexVirtualUnit& hero = Fighter(0);
    TarvexVirtualUnit& foe = Fighter(1);
};

}  // namespace tarvex::battle
