/*
 * Holds one table of name and text pairs and expands it into two structs, so that both carry the
 * same string constants. The table macro takes another macro as its argument and applies it to
 * each row; here that one turns a row into a static member. A new row therefore reaches both
 * structs without further edits. The table macro stays defined for includers, while the row macro
 * is undefined once both structs are complete.
 */
#pragma once

/// The words that float up from a unit, as X(name, text). The presentation has a picture or a text for each.
#define TARVEX_TIP_WORDS(X)                        \
    X(EVENT_TIPS_DODEG, "dodge")                   \
    X(EVENT_TIPS_MISS, "miss")                     \
    X(EVENT_TIPS_IMMUNITY, "immunity")             \
    X(EVENT_TIPS_LOCKHP, "lockHP")                 \
    X(EVENT_TIPS_ABSORB, "absorb")                 \
    X(EVENT_TIPS_DAMAGE_DOWN, "DAMAGE_DOWN")       \
    X(EVENT_TIPS_REDMAGIC_UP, "REDMAGIC_UP")       \
    X(EVENT_TIPS_REDMAGIC_DOWN, "REDMAGIC_DOWN")   \
    X(EVENT_TIPS_REDPHY_UP, "REDPHY_UP")           \
    X(EVENT_TIPS_REDPHY_DOWN, "REDPHY_DOWN")       \
    X(EVENT_TIPS_POWER_UP, "POWER_UP")             \
    X(EVENT_TIPS_POWER_DOWN, "POWER_DOWN")         \
    X(EVENT_TIPS_MAGIC_UP, "MAGIC_UP")             \
    X(EVENT_TIPS_MAGIC_DOWN, "MAGIC_DOWN")         \
    X(EVENT_TIPS_HP_UP, "HP_UP")                   \
    X(EVENT_TIPS_COMBAT_UP, "COMBAT_UP")           \
    X(EVENT_TIPS_COMBAT_DONW, "COMBAT_DONW")       \
    X(EVENT_TIPS_DEF_UP, "DEF_UP")                 \
    X(EVENT_TIPS_DEF_DOWN, "DEF_DOWN")             \
    X(EVENT_TIPS_CRIT_UP, "CRIT_UP")               \
    X(EVENT_TIPS_CRIT_DOWN, "CRIT_DOWN")           \
    X(EVENT_TIPS_ATKSPEED_UP, "ATKSPEED_UP")       \
    X(EVENT_TIPS_ATKSPEED_DOWN, "ATKSPEED_DOWN")   \
    X(EVENT_TIPS_MP_UP, "MP_UP")                   \
    X(EVENT_TIPS_MP_DOWN, "MP_DOWN")               \
    X(EVENT_TIPS_MAGIC_DEF_UP, "MAGIC_DEF_UP")     \
    X(EVENT_TIPS_MAGIC_DEF_DOWN, "MAGIC_DEF_DOWN") \
    X(EVENT_TIPS_ABSORB_UP, "ABSORB_UP")           \
    X(EVENT_TIPS_ABSORB_DOWN, "ABSORB_DOWN")       \
    X(EVENT_TIPS_IRONMAIDENDAMAGE, "TIPS_IRONMAIDENDAMAGE")

namespace tarvex::battle {

// The row for `EVENT_TIPS_MISS` becomes `static constexpr const char* EVENT_TIPS_MISS = "miss";`.
// The semicolon belongs to the macro, because the rows follow one another with nothing between
// them.
#define TARVEX_TIP_WORD(name, text) static constexpr const char* name = text;

/// The words of a `TVXFlyWordTipsEvent`.
struct FlyWordTips {
    TARVEX_TIP_WORDS(TARVEX_TIP_WORD)
    static constexpr const char* ConsumeMPDown = "ConsumeMPDown";
};

/// The vocabulary of a unit's script commands, whose text is "kind,unit id,value".
struct TVXEvent {
    // Stands between the three parts of a command: "3,12,50" is kind `EVENT_TYPE_MP`, unit 12,
    // value 50.
    static constexpr const char* TVXEventSign = ",";
    static constexpr int EVENT_TYPE_TIPS = 1;
    static constexpr int EVENT_TYPE_FLOATINGNUMBER = 2;
    static constexpr int EVENT_TYPE_MP = 3;
    static constexpr int EVENT_TYPE_ATK_SPEED_CHANGE = 4;
    TARVEX_TIP_WORDS(TARVEX_TIP_WORD)
};

#undef TARVEX_TIP_WORD

}  // namespace tarvex::battle
