#include "core/reflection/convert.h"
#include "core/text/dict_param.h"
#include "core/text/strings.h"
#include "support/bench.h"
#include "support/server/local_server.h"
#include "support/temp_folder.h"

namespace tarvex::game {
namespace {

using bench::NumberAfter;

/// Runs `city_player`, under `tool` if there is one, and returns what it prints.
std::string RunPlayer(const test::TempFolder& folder, const std::string& tool, const std::string& arguments) {
    const std::string command = fmt::format("SDL_AUDIODRIVER=dummy {} '{}' {} > '{}' 2>&1", tool, CITY_PLAYER,
                                            arguments, folder.Path("output"));
    if (std::system(command.c_str()) != 0) throw IOException("Cannot run " + command + "\n" + folder.Read("output"));
    return folder.Read("output");
}

std::string PlayIntoCity(const test::TempFolder& folder, const std::string& tool = {}, const std::string& goal = {}) {
    const test::LocalServer server(SAMPLE_CONTENT "/site");
    DictParam config(File::ReadAllText(SAMPLE_CONTENT "/app/config.json"));
    config.data.Put("LoginUrl", server.LoginUrl());
    config.data.Put("UpdateUrl", server.UpdateUrl());
    config.data.Put("PlayPrologue", false);
    return RunPlayer(folder, tool,
                     fmt::format("'{}' '{}' '{}' {}", SAMPLE_CONTENT "/app", folder.Path("data"),
                                 folder.Write("config.json", config.ToString()), goal));
}

/// The cost of the calls that our program makes to OpenGL, with all that they call in turn. In an uncompressed profile
/// "ob=" names the file of the caller, "cob=" that of the next callee, and the line after "calls=" ends in the cost.
double InstructionsInDriver(const std::string& profile) {
    double total = 0;
    bool fromUs = false, toDriver = false, costFollows = false;
    for (const std::string& line : Split(profile, '\n')) {
        if (std::exchange(costFollows, false)) {
            if (std::exchange(toDriver, false) && fromUs) total += NumberAfter(line, " ");
        } else if (line.starts_with("ob=")) {
            fromUs = line.ends_with("city_player");
        } else if (line.starts_with("cob=")) {
            // The entry points lie in a writable section, for which callgrind finds no file.
            toDriver = Contains(line, "libGL") || line == "cob=???";
        } else {
            costFollows = line.starts_with("calls=");
        }
    }
    return total;
}

struct FrameCost {
    /// Without the GL driver's.
    double instructions;
    double drawCalls;
};

/// Counts the frame thread alone: the others are the driver's, the mixer's and the network's.
FrameCost MeasureFrame(const std::string& goal) {
    const test::TempFolder folder;
    const std::string callgrind = fmt::format(
        "valgrind -q --tool=callgrind --fair-sched=yes --instr-atstart=no --collect-atstart=no "
        "--compress-strings=no --callgrind-out-file='{}'",
        folder.Path("counts"));
    const std::string output = PlayIntoCity(folder, callgrind, goal);
    const std::string profile = folder.Read("counts");
    const double frames = NumberAfter(output, "frames:");
    return {(NumberAfter(profile, "totals:") - InstructionsInDriver(profile)) / frames,
            NumberAfter(output, "draw calls:") / frames};
}

TARVEX_BENCH(CityFrame) {
    bench::Report("client: instructions a city frame, without the GL driver's", MeasureFrame("").instructions,
                  2'000'000);
}

TARVEX_BENCH(BattleFrame) {
    const FrameCost cost = MeasureFrame("battle");
    bench::Report("client: instructions a battle frame, 9 a side, without the GL driver's", cost.instructions,
                  3'000'000);
    bench::Report("client: draw calls a battle frame, 9 a side", cost.drawCalls, 200);
}

TARVEX_BENCH(DuelFrame) {
    bench::Report("client: instructions a frame of the full duel, without the GL driver's",
                  MeasureFrame("duel").instructions, 2'000'000);
}

TARVEX_BENCH(PeakMemory) {
    const test::TempFolder folder;
    const double city = NumberAfter(PlayIntoCity(folder), "peak KB:");
    const double empty = NumberAfter(RunPlayer(folder, "", ""), "peak KB:");
    bench::Report("client: peak MB from a first start to the city - an empty window's", (city - empty) / 1024, 150);
}

}  // namespace
}  // namespace tarvex::game
