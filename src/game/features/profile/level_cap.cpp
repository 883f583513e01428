/*
 * Turns the server's age into the countdown text for the next rise of the level cap, worded in
 * days, hours or minutes by the time left.
 */
#include "game/features/profile/level_cap.h"

#include "game/data/tables/role_tables.h"
#include "game/data/texts.h"

namespace tarvex::game {

LevelCapNotice NoticeOfLevelCap(const data::LevelOpenConfig& caps, Ticks serverAge) {
    using namespace std::chrono;
    const auto [level, day] = caps.GetNextOpenLevel(static_cast<int>(duration_cast<days>(serverAge).count()));
    const Ticks left = days(day) - serverAge;
    // At exactly zero the notice is not over yet: it still shows 0 minutes.
    if (left < Ticks::zero()) return {Msg(ROLE, "r_openlevel_over", level + 1), true};

    // With 2 days 4 hours left, d is 2, h is 4 and m is 0.
    const int d = static_cast<int>(left / days(1));
    // With exactly a day left the text shows 24 hours, and with exactly an hour 60 minutes.
    const int h = static_cast<int>((left > days(1) ? left % days(1) : left) / hours(1));
    const int m = static_cast<int>((left > hours(1) ? left % hours(1) : left) / minutes(1));
    if (left > days(1)) return {Msg(ROLE, "r_openlevel_dhm", d, h, m, level)};
    if (left > hours(1)) return {Msg(ROLE, "r_openlevel_hm", h, m, level)};
    return {Msg(ROLE, "r_openlevel_m", m, level)};
}

}  // namespace tarvex::game
