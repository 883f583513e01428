#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <vector>

namespace tarvex {

/// The one generator of chance. A seed gives the same numbers on every machine, and every call makes exactly one
/// draw, even where only one result is possible: recorded battles depend on both. One thread at a time.
class Random {
public:
    /// Seeded from `Clock`: two made in the same millisecond draw alike.
    Random();
    explicit Random(std::int32_t seed);

    /// In [0, 2^31 - 1).
    std::int32_t Next();
    /// In [0, max); 0 when `max` is 0. Throws when it is negative.
    std::int32_t Next(std::int32_t max) { return Next(0, max); }
    /// In [min, max); `min` when they are equal. Throws when `max` is less.
    std::int32_t Next(std::int32_t min, std::int32_t max);
    /// In [0, 1).
    double NextDouble();

    /// Dictates the results of the next draws, whatever their kind: `Script({0.5, 3})`. A result that its draw could
    /// not have given throws.
    void Script(std::initializer_list<double> results);
    std::uint64_t DrawCount() const { return drawCount_; }

private:
    std::uint64_t Draw();
    std::optional<double> TakeScripted(double min, double max);

    std::uint64_t state_;
    std::uint64_t drawCount_ = 0;
    std::vector<double> script_;
};

}  // namespace tarvex
