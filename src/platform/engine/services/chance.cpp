/*
 * Draws from one shared generator, so seeding it affects every later draw.
 */
#include "platform/engine/services/chance.h"

#include "core/util/random.h"
#include "core/util/singleton.h"

namespace tarvex::engine {
namespace {

struct Source {
    Random random;
};

Random& Generator() {
    return Singleton<Source>::Get().random;
}

}  // namespace

void Chance::Seed(int seed) {
    Generator() = Random(seed);
}

// Reversed bounds are swapped and shifted by one: Range(5, 2) draws 2 to 4 and gives 3 to 5.
int Chance::Range(int first, int limit) {
    return first <= limit ? Generator().Next(first, limit) : Generator().Next(limit, first) + 1;
}

float Chance::Range(float first, float limit) {
    return first + (limit - first) * static_cast<float>(Generator().NextDouble());
}

}  // namespace tarvex::engine
