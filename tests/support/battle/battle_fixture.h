#pragma once

#include <gmock/gmock.h>

#include "core/util/clock.h"
#include "support/temp_folder.h"
#include "support/zone/zone_fixture.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::test {

/// A battle under the game's rules, with a clock that follows the ticks. The field's centre is (15, 10), and its inside
/// runs from x = 7 to 23. Units wait until the scene is told otherwise.
///
///     GiveSkill(20, battle::TarvexSkillType::SmallSkill);
///     Script(20, "function OH_20() return 50 end");
///     auto& ours = Hero(0, 14), &theirs = Hero(1, 16);
///     Fight();
class BattleTest : public ZoneTest {
protected:
    static constexpr int kHero = 1;
    /// A hero's normal skill: the built-in attack, with a range of 3.
    static constexpr int kNormalAttack = 10;

    BattleTest();
    ~BattleTest() override;

    battle::TarvexScene& Field() { return static_cast<battle::TarvexScene&>(*scene); }
    /// A template that sees the whole field and has the normal attack, made on first use.
    zone::UnitInfo& HeroInfo(int templateID = kHero);
    battle::TarvexUnitProperties& Attributes(int templateID = kHero);
    /// Makes a skill of one hit, which its script computes, and adds it to a template.
    battle::TarvexSkillProperties& GiveSkill(int skillID, battle::TarvexSkillType type, int templateID = kHero);
    /// A buff of ten seconds.
    battle::TarvexBuffProperties& MakeBuff(int buffID, battle::TarvexBuffType type);
    /// Writes the script of that name. It is read when it is first needed.
    void Script(const std::string& name, const std::string& text);
    void Script(int id, const std::string& text) { Script(std::to_string(id), text); }
    /// A global of the scripts, as text.
    std::string Global(const std::string& name);

    /// Adds a unit, and runs the tick that wakes it.
    battle::TarvexUnit& Hero(std::uint8_t force, float x = 15, float y = 10, int templateID = kHero);
    void Fight() { Field().ChangeToGuardState(); }

    /// All that the battle log has got, of any level.
    const std::string& Logged() const { return *logged_; }

    ManualClock clock;

private:
    TempFolder scripts_;
    std::shared_ptr<std::string> logged_ = std::make_shared<std::string>();
};

}  // namespace tarvex::test
