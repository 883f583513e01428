/*
 * Steps the loop by fixed times and checks how many particles live, and in the last test where one
 * is drawn. The fixture's rate of 8 with steps of an eighth of a second gives one new particle per
 * step, so counts can be worked out by hand. CountAfter both advances time and reads the count, so
 * its calls build on each other.
 */
#include "platform/engine/render/particles.h"

#include "platform/engine/time.h"
#include "scene_parts.h"

namespace tarvex::engine {
namespace {

class ParticleEffects : public DrawingTest {
protected:
    ParticleEffects() {
        particles.Rate = 8;
        particles.Lifetime = 10;
    }

    /// The count after that many eighths of a second.
    int CountAfter(int eighths) {
        for (int i = 0; i < eighths; ++i) loop.Step(0.125f);
        return particles.Count();
    }

    Entity& entity = Entity::Create("Effect");
    Particles& particles = entity.Add<Particles>();
};

TEST_F(ParticleEffects, EmitForOneDurationAfterTheDelayAndThenDieOut) {
    particles.Looping = false;
    particles.StartDelay = 0.5f;
    particles.Burst = 3;
    particles.Lifetime = 2;
    EXPECT_EQ(CountAfter(4), 0);
    EXPECT_EQ(CountAfter(1), 4);
    // After 13 steps only 8 have joined the burst of 3, so emission ended after one second; none
    // is 2 seconds old yet.
    EXPECT_EQ(CountAfter(12), 11);
    EXPECT_TRUE(particles.IsPlaying());
    EXPECT_EQ(CountAfter(10), 0);
    EXPECT_FALSE(particles.IsPlaying());

    particles.Play();
    EXPECT_EQ(CountAfter(5), 4);
}

TEST_F(ParticleEffects, PauseStopAndClearWithTheirChildren) {
    auto& child = Entity::Create("Sparks", &entity).Add<Particles>();
    EXPECT_EQ(CountAfter(3), 3);
    particles.Pause();
    EXPECT_EQ(CountAfter(3), 3);
    EXPECT_TRUE(child.IsPaused());
    particles.Play();
    EXPECT_EQ(CountAfter(2), 5);
    // False spares the child: its particles keep coming after Clear has emptied both, while the
    // parent stays at zero.
    particles.Stop(false);
    EXPECT_EQ(CountAfter(2), 5);
    particles.Clear();
    EXPECT_EQ(particles.Count() + child.Count(), 0);
    EXPECT_EQ(CountAfter(2), 0);
    EXPECT_GT(child.Count(), 0);
}

TEST_F(ParticleEffects, KeepOnlyTheYoungAndFewEnoughAfterALongStep) {
    particles.Lifetime = 1.05f;
    Time::SetScale(100);
    // One step is now 12.5 seconds, of which only the last 1.05 can have living particles: 8 *
    // 1.05 = 8.4, so 8.
    EXPECT_EQ(CountAfter(1), 8);
    particles.Rate = 1e12f;
    particles.MaxCount = 50;
    EXPECT_EQ(CountAfter(1), 50);
}

TEST_F(ParticleEffects, SkipTheBurstsThatALongFrameWouldHaveOutlived) {
    particles.Rate = particles.Variation = 0;
    particles.Burst = particles.MaxCount = 20000;
    particles.Duration = 0.01f;
    particles.Lifetime = 0.015f;
    particles.PlaybackSpeed = 1000;
    // A step of 125 seconds holds 12,500 durations with a burst each. Emitting them all would mean
    // 250 million particles, though only the last 0.015 seconds still matter.
    EXPECT_EQ(CountAfter(1), 20000);
}

TEST_F(ParticleEffects, FlyFallGrowAndChangeColour) {
    AddPixelCamera();
    entity.SetPosition({20, 50, 0});
    entity.SetAngles({0, 0, -90});  // Its up axis points right.
    particles.SetSharedMaterial(MakeRef<Material>(shaders::kBlended));
    particles.Looping = false;
    particles.Rate = particles.Spread = 0;
    particles.Burst = 1;
    particles.Lifetime = 2;
    particles.StartSpeed = particles.Gravity = 40;
    particles.StartSize = 4;
    particles.Growth = 4;
    particles.StartColor = {1, 0, 0, 1};
    particles.EndColor = {0, 0, 1, 1};

    CountAfter(8);
    // After one second of two the particle is 40 to the right and 40 / 2 = 20 down, so its centre
    // is (60, 30). The size is halfway from 4 to 4 * 4, which is 10, and the colour halfway from
    // red to blue.
    EXPECT_EQ(BoundsOf(Screen::Capture(), IsColor(0x800080FF)), (PixelRect{55, 25, 10, 10}));
}

}  // namespace
}  // namespace tarvex::engine
