/*
 * Runs the client as a separate program and reports its instructions, draw calls and peak memory.
 * For most figures a local server is started, a configuration that points to it is written, and
 * the program plays toward a goal while its output goes to a file. Frame counts, draw calls and
 * memory are picked out of that output, whereas instructions come from callgrind's files. The tour
 * is forked directly, so that its peak memory can be read from the system.
 */
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include "core/reflection/convert.h"
#include "core/text/dict_param.h"
#include "support/bench.h"
#include "support/callgrind.h"
#include "support/sample/sample_file.h"
#include "support/server/local_server.h"
#include "support/temp_folder.h"

namespace tarvex::game {
namespace {

using bench::NumberAfter;

/// Runs `city_player`, under `tool` if there is one, and returns what it prints.
std::string RunPlayer(const test::TempFolder& folder, const std::string& tool, const std::string& arguments) {
    // The tool stands before the program, so an empty one starts the program directly. Errors go
    // to the same file as the output, which lets the exception below quote them. The dummy driver
    // makes SDL run without a sound device.
    const std::string command = fmt::format("SDL_AUDIODRIVER=dummy {} '{}' {} > '{}' 2>&1", tool, CITY_PLAYER,
                                            arguments, folder.Path("output"));
    if (std::system(command.c_str()) != 0) throw IOException("Cannot run " + command + "\n" + folder.Read("output"));
    return folder.Read("output");
}

std::string PlayIntoCity(const test::TempFolder& folder, const std::string& tool = {}, const std::string& goal = {}) {
    // Lives until this function returns. RunPlayer waits for the program to end, so the server is
    // there for the whole run.
    const test::LocalServer server(test::SampleFile("site"));
    DictParam config(File::ReadAllText(test::SampleFile("app/config.json")));
    config.data.Put("LoginUrl", server.LoginUrl());
    config.data.Put("UpdateUrl", server.UpdateUrl());
    config.data.Put("PlayPrologue", false);
    // The goal comes last and without quotes, so an empty one adds no argument at all. Quoted, it
    // would reach the program as an empty argument.
    return RunPlayer(folder, tool,
                     fmt::format("'{}' '{}' '{}' {}", test::SampleFile("app"), folder.Path("data"),
                                 folder.Write("config.json", config.ToString()), goal));
}

struct FrameCost {
    /// Without the GL driver's.
    double instructions;
    // An average over the frames, like the instructions.
    double drawCalls;
};

/// Counts the frame thread alone: the others are the driver's, the mixer's and the network's.
FrameCost MeasureFrame(const std::string& goal) {
    const test::TempFolder folder;
    const std::string output = PlayIntoCity(folder, bench::CallgrindCommand(folder.Path("counts")), goal);
    // Both totals are divided by the number of frames the program prints: 300 million instructions
    // over 200 frames make 1.5 million. A single slow frame hardly shows in such an average, which
    // is why the loading frames are measured one by one.
    const double frames = NumberAfter(output, "frames:");
    return {bench::InstructionsOf("city_player", folder.Read("counts")) / frames,
            NumberAfter(output, "draw calls:") / frames};
}

TARVEX_BENCH(CityFrame) {
    bench::Report("client: instructions a city frame, without the GL driver's", MeasureFrame("").instructions,
                  2'000'000);
}

TARVEX_BENCH(BattleFrame) {
    const FrameCost cost = MeasureFrame("battle");
    bench::Report("client: instructions a battle frame, 9 a side, without the GL driver's", cost.instructions,
                  2'000'000);
    bench::Report("client: draw calls a battle frame, 9 a side", cost.drawCalls, 200);
}

TARVEX_BENCH(DuelFrame) {
    bench::Report("client: instructions a frame of the full duel, without the GL driver's",
                  MeasureFrame("duel").instructions, 2'000'000);
}

/// What each frame costs from a first start into the first battle, without the GL driver's share.
std::vector<double> MeasureEachFrame() {
    // Callgrind finds the function by this text, so it must match the full signature. If the
    // function is renamed or its parameters change, this has to change too.
    constexpr const char* kFrame = "tarvex::engine::Engine::RunFrame(float, bool)";
    const test::TempFolder folder;
    const std::string counts = folder.Path("counts");
    // Collecting switches on when the frame function is entered and off when it is left, and a
    // dump follows each return. Each frame thus gets a file of its own, and the work between
    // frames is left out.
    PlayIntoCity(folder,
                 fmt::format("{} --instr-atstart=yes --toggle-collect='{}' --dump-after='{}'",
                             bench::CallgrindCommand(counts), kFrame, kFrame),
                 "loading");
    std::vector<double> costs;
    // Works out the name anew at each call: with no costs yet it is counts.1, after one it is
    // counts.2. The loop below ends at the first number that has no file.
    const auto file = [&] { return fmt::format("{}.{}", counts, costs.size() + 1); };
    while (File::Exists(file())) costs.push_back(bench::InstructionsOf("city_player", File::ReadAllText(file())));
    return costs;
}

TARVEX_BENCH(LoadingFrames) {
    const std::vector<double> frames = MeasureEachFrame();
    // With no frames at all, at() throws here, before the maximum of an empty list would be taken.
    bench::Report("client: instructions of the first frame, without the GL driver's", frames.at(0), 100'000'000);
    bench::Report("client: instructions of the costliest frame from there into a battle", std::ranges::max(frames),
                  600'000'000);
}

/// The peak memory of the whole tour, which plays the client again and again in one process.
double TourPeakKB(const test::TempFolder& folder) {
    const std::string output = folder.Path("tour");
    const pid_t tour = fork();
    if (tour == 0) {
        // The new program inherits the redirected stdout, so its output lands in the file that the
        // exception below quotes.
        std::freopen(output.c_str(), "w", stdout);
        execl(TOUR, TOUR, "--gtest_brief=1", nullptr);
        // Reached only if the program cannot be started. It ends the child at once, without
        // running the exit handlers or flushing the buffers copied from the parent.
        _exit(EXIT_FAILURE);
    }
    int status = 0;
    rusage usage{};
    // Gives the usage of this one child. Asking for all children instead would also bring in the
    // peak of clients run earlier.
    wait4(tour, &status, 0, &usage);
    if (status != 0) throw IOException("The tour fails\n" + File::ReadAllText(output));
    // Linux gives this figure in kilobytes, the unit of the other peaks.
    return static_cast<double>(usage.ru_maxrss);
}

TARVEX_BENCH(PeakMemory) {
    const test::TempFolder folder;
    const double city = NumberAfter(PlayIntoCity(folder), "peak KB:");
    // Started without arguments, the program gives the memory to subtract from both peaks. With
    // 204,800 KB in the city and 51,200 KB here, 150 MB would be reported.
    const double empty = NumberAfter(RunPlayer(folder, "", ""), "peak KB:");
    bench::Report("client: peak MB from a first start to the city - an empty window's", (city - empty) / 1024, 150);
    bench::Report("client: peak MB over the whole tour - an empty window's", (TourPeakKB(folder) - empty) / 1024, 250);
}

}  // namespace
}  // namespace tarvex::game
