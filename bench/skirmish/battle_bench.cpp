#include <cstdlib>

#include <fmt/format.h>

#include "core/log/logger.h"
#include "skirmish/battle_data.h"
#include "skirmish/skirmish.h"
#include "support/bench.h"
#include "support/temp_folder.h"

namespace tarvex::skirmish {
namespace {

using bench::NumberAfter;

/// Counts what the real program does inside its ticks: scripts, both recorders and the mirror.
TARVEX_BENCH(TickCost) {
    const test::TempFolder folder;
    const std::string command = fmt::format(
        "valgrind -q --tool=callgrind --toggle-collect='*Skirmish::Play*' --callgrind-out-file='{}' '{}' run "
        "--per-side 9 > '{}'",
        folder.Path("counts"), TARVEX_BATTLE, folder.Path("outcome"));
    if (std::system(command.c_str()) != 0) throw IOException("Cannot run " + command);

    const double instructions = NumberAfter(folder.Read("counts"), "summary:");
    const double ticks = NumberAfter(folder.Read("outcome"), "\"ticks\":");
    bench::Report("battle: instructions a tick, 9 a side", instructions / ticks, 100'000);
}

TARVEX_BENCH(MemoryOverBattles) {
    struct Silent final : LoggerFactory {
        std::unique_ptr<Logger> CreateLogger(std::string) override { return Dummy(); }
    };
    LoggerFactory::SetFactory(std::make_shared<Silent>());
    const auto data = LoadBattleData(BattleFolders::Sample());

    constexpr int kBattles = 100;
    const auto fight = [&] { Skirmish(data, /*seed=*/1, Skirmish::kMaxPerSide).Play(); };
    for (int warmUp = 0; warmUp < 2; ++warmUp) fight();
    const std::int64_t before = bench::HeapInUse();
    for (int battle = 0; battle < kBattles; ++battle) fight();
    // A leak is at least 16 bytes a battle. Less comes from malloc, which may leave the rest of a block with it.
    bench::Report("battle: bytes that each battle leaves in use",
                  static_cast<double>(bench::HeapInUse() - before) / kBattles, 1);
}

}  // namespace
}  // namespace tarvex::skirmish
