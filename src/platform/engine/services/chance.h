#pragma once

namespace tarvex::engine {

/// The random numbers that presentation code shares; battle rules have generators of their own. Frame thread only.
class Chance {
public:
    static void Seed(int seed);
    /// From `first` up to but not including `limit`, which may be the smaller; `first` when they are equal.
    static int Range(int first, int limit);
    static float Range(float first, float limit);
};

}  // namespace tarvex::engine
