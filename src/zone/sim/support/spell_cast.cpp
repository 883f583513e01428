#include "zone/sim/support/spell_cast.h"

#include <fmt/format.h>

#include "core/log/engine_log.h"
#include "core/text/strings.h"
#include "core/util/error.h"
#include "zone/model/templates/spell_template.h"

namespace tarvex::zone {

namespace {

/// Far more than a screen can show, and few enough for the zone to keep its pace.
constexpr int kMostAlive = 2000;

}  // namespace

bool SpellCast::Add(const SpellTemplate& spell) {
    if (isOver_) return false;
    names_.emplace(spell.ID, fmt::format("{} ({})", spell.ID, spell.Name));
    if (alive_ < kMostAlive) {
        ++alive_;
        return true;
    }
    isOver_ = true;
    std::vector<std::string> names;
    for (const auto& [id, name] : names_) names.push_back(name);
    // Their next cast may well end in the same way, which this only counts.
    return CatchAndLog("Spells that set each other off launch no more", [&] {
        throw InvalidOperationException(fmt::format("{} are alive, of {}", kMostAlive, Join(names, ", ")));
    });
}

}  // namespace tarvex::zone
