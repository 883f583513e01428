#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include <benchmark/benchmark.h>

/// Defines a group of figures that the benchmark program measures:
///
///     TARVEX_BENCH(RecordCodec) {
///         bench::Report("core: record codec / memcpy", bench::Ratio(UseStreams, UseMemcpy), 4);
///     }
#define TARVEX_BENCH(name) TARVEX_BENCH_GROUP(name, false)

/// The same for a group that counts `Instructions`. It runs under callgrind, so it is slow and times nothing.
#define TARVEX_COUNTING_BENCH(name) TARVEX_BENCH_GROUP(name, true)

#define TARVEX_BENCH_GROUP(name, counts)                                               \
    static void Bench##name();                                                         \
    static const bool bench##name = ::tarvex::bench::Add(#name, &Bench##name, counts); \
    static void Bench##name()

namespace tarvex::bench {

using benchmark::ClobberMemory;
using benchmark::DoNotOptimize;
using Work = std::function<void()>;

bool Add(const char* name, void (*measure)(), bool countsInstructions);

/// Prints one row. The figure is met when it is at most the target.
void Report(std::string_view figure, double measured, double target);

/// The time of one call of `work` over that of one call of `baseline`. The two are timed in turns and the quickest
/// round of each counts, so that other load on the machine cancels out. Keep a call above about 100 ns.
double Ratio(const Work& work, const Work& baseline);

/// What a call of `work` costs on this thread, without what the GL driver does. It is called twice, and the second call
/// counts. Other load on the machine does not change that. Only for a counting group.
double Instructions(const Work& work);

/// How often `work` calls operator new, on any thread.
std::int64_t Allocations(const Work& work);

/// Bytes that malloc has handed out and not got back.
std::int64_t HeapInUse();

/// For reading what another program has printed. Throws when the label is not there.
double NumberAfter(const std::string& text, std::string_view label);

}  // namespace tarvex::bench
