/*
 * Looks up the colours and texts of a tier in one constant table: each getter reads its own
 * column, and TierOf alone deals with levels outside the table.
 */
#include "game/features/heroes/detail/colour_tiers.h"

#include <array>

#include "game/data/texts.h"

namespace tarvex::game {
namespace {

struct Tier {
    uint32_t rgba;
    const char* markupColour;
    const char* tipKey;
    const char* prefixKey;
};

// The two colours of a row need not match: tier 1 has the same green twice, tier 2 does not.
constexpr std::array<Tier, 5> kTiers = {{
    {0xFFFFFFFF, "FFFFFFFF", "state_494", nullptr},
    {0x24921AFF, "FF24921a", "state_495", nullptr},
    {0x01DEFFFF, "FF3276dc", "state_496", "state_491"},
    {0xF601FFFF, "FFb14dc2", "state_497", "state_492"},
    {0xFFBB04FF, "FFd3690a", "state_498", "state_493"},
}};

const Tier& TierOf(int level) {
    return kTiers[level >= 0 && level < std::ssize(kTiers) ? level : 0];
}

}  // namespace

uint32_t GetColorByLevel(int level) {
    return TierOf(level).rgba;
}

std::string GetColorStrByLevel(int level) {
    return TierOf(level).markupColour;
}

std::string GetTipByLevel(int level) {
    return Msg(STATE, TierOf(level).tipKey);
}

std::string GetExtraStr(int level) {
    const char* key = TierOf(level).prefixKey;
    // Tiers 0 and 1 have no prefix.
    return key ? Msg(STATE, key) : "";
}

}  // namespace tarvex::game
