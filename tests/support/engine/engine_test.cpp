/*
 * Makes engine tests repeatable: a fixed seed, a network that counts as reachable, and frames that
 * pass only when a test steps the loop. Small builders supply bundles and prefabs from memory.
 */
#include "support/engine/engine_test.h"

#include <cstdlib>

#include "core/util/numbers.h"
#include "platform/engine/services/chance.h"
#include "platform/engine/services/network.h"
#include "platform/engine/time.h"

namespace tarvex::test {

EngineTest::EngineTest() {
    setenv("SDL_AUDIODRIVER", "dummy", true);
    engine::Chance::Seed(1);
    engine::Network::ForceReachable(true);
}

EngineTest::~EngineTest() {
    // Runs after TearDown, so errors logged there count too, while the members are still alive.
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

void EngineTest::RunFrames(int count) {
    for (int i = 0; i < count; ++i) loop.Step();
}

void EngineTest::RunSeconds(float seconds) {
    // Rounded to whole frames: at 60 a second, 0.5 s makes 30 frames, 0.01 s makes one and 0.005 s
    // none.
    RunFrames(RoundToInt(seconds * static_cast<float>(engine::Time::FrameRate())));
}

Ref<engine::Bundle> BundleOf(std::initializer_list<std::pair<std::string, std::string>> files) {
    engine::BundleWriter writer;
    for (const auto& [path, content] : files) writer.Add(path, AsBytes(content));
    return engine::Bundle::FromMemory(writer.Finish(), "test.bundle");
}

Ref<engine::Prefab> PrefabOf(const std::string& json) {
    return BundleOf({{"test.prefab", json}})->Load<engine::Prefab>("test");
}

testing::Matcher<engine::Vec3> IsNear(float x, float y, float z) {
    constexpr float kTolerance = 0.002f;
    using engine::Vec3;
    return testing::AllOf(testing::Field("x", &Vec3::x, testing::FloatNear(x, kTolerance)),
                          testing::Field("y", &Vec3::y, testing::FloatNear(y, kTolerance)),
                          testing::Field("z", &Vec3::z, testing::FloatNear(z, kTolerance)));
}

}  // namespace tarvex::test

// Must be in the vector's own namespace, since GoogleTest finds it by argument-dependent lookup.
void glm::PrintTo(const vec3& vector, std::ostream* out) {
    *out << '(' << vector.x << ", " << vector.y << ", " << vector.z << ')';
}
