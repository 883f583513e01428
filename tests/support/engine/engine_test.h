#pragma once

#include <initializer_list>
#include <string>
#include <utility>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "platform/engine/assets/bundle.h"
#include "platform/engine/assets/prefab.h"
#include "platform/engine/engine.h"
#include "platform/engine/scene/scene.h"
#include "support/log_capture.h"

namespace tarvex::test {

/// A test with an engine that has no window and makes no sound. Frames only pass when the test runs them, chance is
/// seeded and the network counts as reachable. An error that is still in `log` at the end fails the test.
class EngineTest : public testing::Test {
protected:
    EngineTest();
    ~EngineTest() override;

    /// Frames of the nominal length, 1/60 s unless the test changes the rate.
    void RunFrames(int count = 1);
    /// As many of them as make up that much unscaled time.
    void RunSeconds(float seconds);

    LogCapture log;
    engine::Engine loop;
};

/// A bundle named "test.bundle" of paths and their contents.
Ref<engine::Bundle> BundleOf(std::initializer_list<std::pair<std::string, std::string>> files);
Ref<engine::Prefab> PrefabOf(const std::string& json);

/// For EXPECT_THAT on positions, angles and scales.
testing::Matcher<engine::Vec3> IsNear(float x, float y, float z);

}  // namespace tarvex::test

namespace glm {
void PrintTo(const vec3& vector, std::ostream* out);
}
