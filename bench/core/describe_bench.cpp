/*
 * Compares the CPU time of compiling a generated class together with its description against that
 * of compiling a few library headers alone. The source is built as a string, piped to the
 * compiler, and charged with the CPU time that ended child processes have used. Both texts begin
 * with the same headers, so what the ratio adds comes from the description header and the class.
 */
#include <algorithm>
#include <cstdio>
#include <limits>
#include <string>

#include <fmt/format.h>
#include <sys/resource.h>

#include "core/util/error.h"
#include "support/bench.h"

namespace tarvex {
namespace {

// Thirty is also where the tables' cycles meet: 5 results and 6 parameter lists share no factor,
// so method i gets a pair that first returns at i = 30. More members would repeat signatures.
constexpr int kMembers = 30;
constexpr int kRounds = 3;

constexpr const char* kPlainIncludes = R"(
#include <string>
#include <vector>
#include <memory>
#include <functional>
#include <fmt/format.h>
)";

// About the variety of a large class of the game.
constexpr const char* kFieldTypes[] = {"int",        "float",
                                       "bool",       "std::string",
                                       "int64_t",    "uint8_t",
                                       "Ref<Other>", "std::vector<int>",
                                       "Mode",       "std::vector<Ref<Other>>"};
constexpr const char* kResults[] = {"void", "int", "bool", "std::string", "Ref<Other>"};
constexpr const char* kParameters[] = {"", "int", "const std::string&", "float, float", "Other*, int", "Mode, bool"};

/// A class in which no two methods have the same signature.
std::string DescribedClass() {
    std::string members;
    std::string description;
    for (int i = 0; i < kMembers; ++i) {
        members += fmt::format("{} field{}; {} Method{}({});\n", kFieldTypes[i % std::size(kFieldTypes)], i,
                               kResults[i % std::size(kResults)], i, kParameters[i % std::size(kParameters)]);
        description += fmt::format(".Field(\"field{0}\", &T::field{0}).Method(\"Method{0}\", &T::Method{0})\n", i);
    }
    // Doubled braces come out as single ones, and the two lone pairs take the members and the
    // description. The methods are declared without bodies, which is enough because the sample is
    // compiled but not linked.
    return fmt::format(R"(
#include "core/reflection/describe.h"
using namespace tarvex;
enum class Mode {{ A }};
struct Other : Object {{}};
struct T : Object {{ {} }};
void Describe() {{ Class<T>("T") {}; }}
)",
                       members, description);
}

double SecondsUsedByChildren() {
    // Counts just the children that have ended and been waited for. A time of 2 s and 500,000 µs
    // becomes 2.5.
    rusage usage{};
    getrusage(RUSAGE_CHILDREN, &usage);
    const auto seconds = [](timeval time) { return static_cast<double>(time.tv_sec) + time.tv_usec / 1e6; };
    return seconds(usage.ru_utime) + seconds(usage.ru_stime);
}

/// With the flags of the everyday build, but no precompiled header.
double SecondsToCompile(const std::string& source) {
    const double before = SecondsUsedByChildren();
    FILE* compiler =
        popen("'" TARVEX_COMPILER "' -std=c++20 -O0 -g1 -I'" TARVEX_SOURCES "' -c -x c++ - -o /dev/null", "w");
    if (!compiler) throw IOException("Cannot start the compiler");
    std::fputs(source.c_str(), compiler);
    // Closing the pipe ends the compiler's input, and pclose then waits for it. The second reading
    // must come after this, or the child's time would be missing from it.
    if (pclose(compiler) != 0) throw IOException("The sample class does not compile");
    return SecondsUsedByChildren() - before;
}

TARVEX_BENCH(CompileDescription) {
    // Starting at the largest double lets the first round replace it. The lowest of the rounds is
    // kept, as other load on the machine can only add time.
    double described = std::numeric_limits<double>::max();
    double plain = described;
    for (int round = 0; round < kRounds; ++round) {
        described = std::min(described, SecondsToCompile(kPlainIncludes + DescribedClass()));
        plain = std::min(plain, SecondsToCompile(kPlainIncludes));
    }
    bench::Report("core: compiling 30 fields and 30 methods described / plain includes", described / plain, 3);
}

}  // namespace
}  // namespace tarvex
