#pragma once

#include "core/util/random.h"
#include "support/zone/zone_content.h"

namespace tarvex::zone {
class InstanceZone;
}

namespace tarvex::test {

/// Makes up a battle from a seed: templates of every kind that refer to each other, a map with walls and a spawner, and
/// a host that meddles. The same seed gives the same battle.
class BattleGenerator {
public:
    BattleGenerator(ZoneContent& content, int seed);

    /// Between two ticks: now and then sends a player's action, or does to a unit what a scene rule might.
    void Meddle(zone::InstanceZone& zone);
    /// From 1 to 1,600 ms.
    int NextTickMS();

private:
    bool Chance(int percent) { return Between(1, 100) <= percent; }
    int Between(int least, int most) { return random_.Next(least, most + 1); }
    float Real(int least, int most) { return static_cast<float>(Between(least * 10, most * 10)) / 10; }
    int AnyID();
    float AnyCoordinate();

    // `firstSpell` is the lowest spell id that may be launched. Spells launch only later ones, so that chains end.
    Ref<zone::AttackProp> MakeAttack(int firstSpell);
    Ref<zone::LaunchSpell> MakeLaunch(int firstSpell);
    Ref<zone::StartMove> MakeMove();
    Ref<zone::UnitActionData> MakeAction();
    Ref<zone::SpellTemplate::KeyFrame> MakeSpellFrame(int spellID);
    Ref<zone::BuffTemplate::KeyFrame> MakeBuffFrame();
    void FillSkill(zone::SkillTemplate& skill);
    void FillSpell(zone::SpellTemplate& spell);
    void FillBuff(zone::BuffTemplate& buff);
    void FillItem(zone::ItemTemplate& item);
    void FillTrigger(zone::UnitTriggerTemplate& trigger);
    void FillUnit(zone::UnitInfo& unit);
    void FillScene(ZoneContent& content);

    Random random_;
};

}  // namespace tarvex::test
