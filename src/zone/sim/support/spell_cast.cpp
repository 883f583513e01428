#include "zone/sim/support/spell_cast.h"

#include <algorithm>

#include <fmt/format.h>

#include "core/log/engine_log.h"
#include "core/text/strings.h"
#include "core/util/error.h"
#include "zone/model/templates/spell_template.h"
#include "zone/model/templates/unit_info.h"
#include "zone/sim/instance_zone_object.h"

namespace tarvex::zone {

namespace {

// Far more than a screen can show, and few enough for the zone to keep its pace.
constexpr int kMostSpells = 2000;
constexpr int kSpellsPerUnit = 10;  // A unit is as much work as that many.

}  // namespace

bool SpellCast::Admits(const SpellTemplate& spell) {
    return Admits(fmt::format("{} ({})", spell.ID, spell.Name));
}

bool SpellCast::Admits(const UnitInfo& summon) {
    return Admits(fmt::format("unit {} ({})", summon.ID, summon.Name));
}

bool SpellCast::Admits(const std::string& name) {
    if (isOver_) return false;
    if (std::ranges::find(names_, name) == names_.end()) names_.push_back(name);
    if (spells_ + units_ * kSpellsPerUnit < kMostSpells) return true;
    isOver_ = true;
    // Their next cast may well end in the same way, which this only counts.
    return CatchAndLog("Spells that set each other off launch no more", [&] {
        throw InvalidOperationException(
            fmt::format("{} spells and {} summoned units are alive, of {}", spells_, units_, Join(names_, ", ")));
    });
}

int& SpellCast::CountOf(InstanceZoneObject& object) {
    return object.AsUnit() ? units_ : spells_;
}

}  // namespace tarvex::zone
