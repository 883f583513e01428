/*
 * Builds a hero's battle attributes from the list of properties in its view. HeroAttributes first
 * takes over the values from the hero's configuration, then lets Apply write each listed property
 * into the attributes that kMappings assigns to its code. Hit points and two inverted rates are
 * handled by hand in Apply. Limits and values that depend on several properties come last, when
 * the whole list has been read.
 */
#include "game/data/battle/hero_attributes.h"

#include <algorithm>

#include "app/app_host.h"
#include "core/log/engine_log.h"
#include "core/text/format.h"
#include "core/util/numbers.h"
#include "game/data/battle/battle_setup.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/hero_tables.h"
#include "zone/rules/properties/unit_properties.h"

namespace tarvex::data {
namespace {

using battle::kFullRate;
using P = battle::TarvexUnitProperties;

// Applied in duels only, after all properties have been read.
constexpr int kMaxDuelDefPoro = 6600;

/// What of a property goes into its attribute.
enum class Takes { Sum, Growth, GrowthUnlessDuel };

// Joins a property code to the attribute it fills, through a member pointer, so a plain new
// property needs just one more row.
struct Mapping {
    std::string_view code;
    int P::* attribute;
    Takes takes = Takes::Sum;
};

// "move_speed%" is left out on purpose.
constexpr Mapping kMappings[] = {
    {"power", &P::PhysicsAttack},
    {"magic", &P::MagicAttack},
    {"armor", &P::PhysicsDefense},
    {"defPoro%", &P::defPoro, Takes::GrowthUnlessDuel},
    {"resist", &P::MagicDefence},
    {"magicDefPoro%", &P::magicDefPoro, Takes::Growth},
    {"crit", &P::CriticalStrike},
    {"crit%", &P::CriticalStrikeRate, Takes::GrowthUnlessDuel},
    {"crit_res", &P::CriticalStrikeDefense},
    {"crit_res%", &P::CriticalStrikeDefenseRate, Takes::GrowthUnlessDuel},
    {"hp_rec", &P::RecoverHPStage},
    {"dodge%", &P::DodgeRate},
    {"att_speed%", &P::LaunchSkillIntervalRate},
    {"att_speed%", &P::AttackSpeedRate},
    {"armor_pierce%", &P::ReducePhysicsDefense},
    {"resist_pierce%", &P::ReduceMagicDefense},
    {"anger", &P::MP},
    {"anger_rec", &P::RecoverMPStage},
    {"anger_save%", &P::MPMaxReduceRate},
    {"crit_damage%", &P::CricalStrikeDamageAddRate},
    {"hp_cure%", &P::CureAllAddRate},
    {"healPoro%", &P::healPoro},
    {"hurtPoro%", &P::hurtPoro},
    {"magicHurtPoro%", &P::magicHurtPoro},
    {"crit_redamage%", &P::CricalStrikeDamageReduceRate},
    {"ll%", &P::AbsorbHP},
    {"al%", &P::StealMP},
    {"ref", &P::ReboundPhyAtt},
    {"psh", &P::AbsorbPhyAtt},
    {"msh", &P::AbsorbMagAtt},
    {"skills", &P::AddAllSkillLv},
    {"span", &P::LaunchSkillInterval},
};

void Apply(const protocol::GrowableProperty& property, FightKind kind, P& prop) {
    // Growth is made an integer before it is added, so the order of rounding affects the result.
    const int growth = ToInt(property.grow);
    const int sum = property.value + growth;
    if (property.code == "hp") {
        // Current and maximum hit points start out equal: a sum of 1000 at a rate of 1.5 gives
        // 1500 for both.
        prop.HP = prop.HPMax = ToInt(static_cast<float>(sum) * BattleSetup::Instance().GetBattleHPRate());
    } else if (property.code == "ChangeBuffLifetime%") {
        // Stored as what is left of the full rate, so a sum of 0 gives kFullRate and a larger sum
        // gives less.
        prop.ChangeBuffLifetime = static_cast<int16_t>(kFullRate - sum);
    } else if (property.code == "DeadAwardMP%") {
        prop.DeadAwardMP = static_cast<int16_t>(kFullRate - sum);
    }
    // Runs through the whole table without stopping at a match, because "att_speed%" fills two
    // attributes.
    for (const auto& [code, attribute, takes] : kMappings) {
        if (code != property.code) continue;
        const bool takesSum = takes == Takes::Sum || (takes == Takes::GrowthUnlessDuel && kind == FightKind::Duel);
        // With a value of 120 and a growth of 30, Sum stores 150 and Growth stores 30, while
        // GrowthUnlessDuel stores 30 in a battle and 150 in a duel. It overwrites, so the last
        // property with a given code wins.
        prop.*attribute = takesSum ? sum : growth;
    }
}

}  // namespace

Ref<P> HeroAttributes(const HeroData& hero, FightKind kind) {
    const BattleSetup& setup = BattleSetup::Instance();
    auto prop = MakeRef<P>();
    // A default that a "span" property in the list replaces.
    prop->LaunchSkillInterval = hero.heroConfig->ActSpace;
    prop->combatValue = hero.heroView->compositeCombat;

    const auto& properties = hero.heroView->properties;
    for (size_t i = 0; i < properties.size(); ++i) {
        if (properties[i]) {
            // Missing entries are skipped and leave their attributes untouched; a duel always logs
            // them.
            Apply(*properties[i], kind, *prop);
        } else if (app::AppHost::Instance().IsShowLog() || kind == FightKind::Duel) {
            EngineLog::Warning(FormatText("server error ! heroData.heroView.properties[{0}] is null !", i));
        }
    }
    if (kind == FightKind::Duel) prop->defPoro = std::clamp(prop->defPoro, 0, kMaxDuelDefPoro);
    // Has to follow the loop, which fills in MPMaxReduceRate. With a battle maximum of 1000 and a
    // reduction of a tenth of kFullRate, the result is 900.
    prop->MPMax = ToInt(setup.GetBattleMaxMP() * static_cast<float>(kFullRate - prop->MPMaxReduceRate) / kFullRate);
    return prop;
}

}  // namespace tarvex::data
