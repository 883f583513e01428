/*
 * Simulates and draws an effect made of many small squares that face the camera. OnUpdate moves
 * the living particles, drops those that have reached their lifetime, then lets EmitOver work out
 * which births fell into the frame; Emit creates each one and moves it on to its present age. Draw
 * turns the particles into quads in world space. Two flags steer all this: emitting_ says whether
 * new particles come, paused_ freezes everything, and Play, Pause and Stop only set them, for one
 * effect or a whole tree.
 */
#include "platform/engine/render/particles.h"

#include <algorithm>

#include <glm/ext/quaternion_common.hpp>
#include <glm/trigonometric.hpp>

#include "core/reflection/describe.h"
#include "core/util/numbers.h"
#include "core/util/singleton.h"
#include "platform/engine/render/builtin_shaders.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/scene_drawing.h"
#include "platform/engine/render/texture.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/time.h"

namespace tarvex::engine {
namespace {

constexpr int kMostParticles = 20000;
constexpr int kMostTriesPerFrame = 2 * kMostParticles;
// The length of a round is a divisor in EmitOver, so it must stay above zero.
constexpr float kShortestRound = 0.01f;
constexpr float kWholeTurn = 360;
constexpr int kDotSide = 32;

Picture SoftDot() {
    Picture dot(kDotSide, kDotSide);
    for (int y = 0; y < kDotSide; ++y) {
        for (int x = 0; x < kDotSide; ++x) {
            // Pixel centres are mapped to -1..1 in both directions. Pixel (16, 16) lies about 0.04
            // from the middle and is opaque; pixel (0, 0) lies about 1.37 away and gets alpha 0.
            // Only alpha varies, the colour stays white.
            const float distance = glm::length((Vec2(x, y) + 0.5f) / (kDotSide / 2.0f) - 1.0f);
            dot.Set(x, y, 0xFFFFFF00 | RoundToInt<uint8_t>(255 * (1 - glm::smoothstep(0.1f, 1.0f, distance))));
        }
    }
    return dot;
}

struct Shared {
    Ref<Texture> dot = MakeRef<Texture>(SoftDot());
    /// Seeds are handed out in turn, so that two effects differ and yet every run is the same.
    int nextSeed = 1;
};

/// Calls `each` with the time from each multiple of `period` in [from, to) until `to`; only for the last `most`.
template <class Each>
void ForMultiples(double period, double from, double to, int most, Each each) {
    // The range includes `from` and excludes `to`, so that frames that follow each other neither
    // skip nor repeat a multiple. With period 0.25, from 0.5 and to 1, i runs over 2 and 3 and
    // `each` gets 0.5 and 0.25; the multiple at 1 is left to the next call.
    const int64_t end = CeilToInt<int64_t>(to / period);
    for (int64_t i = std::max(CeilToInt<int64_t>(from / period), end - most); i < end; ++i)
        each(to - static_cast<double>(i) * period);
}

}  // namespace

void Particles::Describe() {
    using T = Particles;
    Class<T, Renderer>("Engine.Particles")
        .Field("PlayOnEnable", &T::PlayOnEnable)
        .Field("Looping", &T::Looping)
        .Field("StartDelay", &T::StartDelay)
        .Field("Duration", &T::Duration)
        .Field("PlaybackSpeed", &T::PlaybackSpeed)
        .Field("Rate", &T::Rate)
        .Field("Burst", &T::Burst)
        .Field("MaxCount", &T::MaxCount)
        .Field("Radius", &T::Radius)
        .Field("Spread", &T::Spread)
        .Field("InWorldSpace", &T::InWorldSpace)
        .Field("Lifetime", &T::Lifetime)
        .Field("StartSpeed", &T::StartSpeed)
        .Field("Gravity", &T::Gravity)
        .Field("Spin", &T::Spin)
        .Field("StartSize", &T::StartSize)
        .Field("Growth", &T::Growth)
        .Field("StartColor", &T::StartColor)
        .Field("EndColor", &T::EndColor)
        .Field("Variation", &T::Variation)
        .Property("IsPaused", &T::IsPaused)
        .Property("IsPlaying", &T::IsPlaying)
        .Property("Count", &T::Count)
        .Method("Play", &T::Play)
        .Defaults(true)
        .Method("Pause", &T::Pause)
        .Defaults(true)
        .Method("Stop", &T::Stop)
        .Defaults(true)
        .Method("Clear", &T::Clear)
        .Defaults(true);
}

Particles::Particles() : Renderer(shaders::kAdditive), random_(Singleton<Shared>::Get().nextSeed++) {
    OwnMaterial()->SetMainTexture(Singleton<Shared>::Get().dot);
}

// The action is a plain function pointer, so the lambdas passed here cannot capture anything.
void Particles::ForTree(bool withChildren, void (*action)(Particles&)) {
    if (!withChildren) return action(*this);
    for (Particles* each : GetEntity().GetAllInTree<Particles>()) action(*each);
}

void Particles::Play(bool withChildren) {
    ForTree(withChildren, [](Particles& each) {
        // The exchange stands first so that the pause ends even if there are no particles. An
        // effect paused after its emission ended just lets its particles go on; one without
        // particles starts over unless it is still emitting.
        const bool resumes = std::exchange(each.paused_, false) && each.Count() > 0;
        if (!resumes && !each.emitting_) each.Start();
    });
}

void Particles::Pause(bool withChildren) {
    ForTree(withChildren, [](Particles& each) { each.paused_ = true; });
}

void Particles::Stop(bool withChildren) {
    // The pause is lifted too, or the remaining particles would stay frozen instead of living out
    // their lives.
    ForTree(withChildren, [](Particles& each) { each.emitting_ = each.paused_ = false; });
}

void Particles::Clear(bool withChildren) {
    ForTree(withChildren, [](Particles& each) { each.particles_.clear(); });
}

// Living particles are kept, so a restart adds to what is still in the air.
void Particles::Start() {
    emitting_ = true;
    playedFor_ = 0;
}

void Particles::OnEnable() {
    Renderer::OnEnable();
    if (PlayOnEnable) Play(false);
}

void Particles::OnDisable() {
    Renderer::OnDisable();
    Stop(false);
    Clear(false);
}

void Particles::OnUpdate() {
    const float seconds = Time::Delta() * PlaybackSpeed;
    // Written as a negated comparison so that NaN is turned away along with zero and negative
    // time.
    if (!IsPlaying() || !(seconds > 0)) return;
    // Old particles move before new ones are emitted, because Emit already brings a new one up to
    // the present. Erasing comes in between to make room under MaxCount.
    for (Particle& particle : particles_) Move(particle, seconds);
    std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.lifetime; });
    if (emitting_) EmitOver(seconds);
}

void Particles::EmitOver(double seconds) {
    // Time is counted from the end of the delay. With StartDelay 1, playedFor_ 0.9 and a frame of
    // 0.3, emission covers 0 to 0.2.
    const double from = std::max(playedFor_ - StartDelay, 0.0);
    playedFor_ += seconds;
    const double now = playedFor_ - StartDelay;
    const double round = Duration > kShortestRound ? Duration : kShortestRound;
    const double to = Looping ? now : std::min(now, round);
    // Set before the early return below. With Duration 1 and no looping, a frame from 0.9 to 1.2
    // still emits up to 1 and then ends emission.
    emitting_ = Looping || now < round;
    if (!(to > from)) return;

    const int most = std::clamp(MaxCount, 0, kMostParticles);
    // Particles that would have died by now take no room, so without a budget a long frame could try millions.
    int budget = kMostTriesPerFrame;
    const auto emit = [&](int count, double beforeTo) {
        // `to` may lie before now, as when a last round ended within the frame, so the difference
        // is added to the age.
        const auto age = static_cast<float>(beforeTo + now - to);
        if (!(age < Lifetime)) return;
        for (int tries = std::min({count, most - Count(), budget}); tries > 0; --tries, --budget) Emit(age);
    };
    // Bursts go first and so get the room if it is scarce. Without looping, `to` never passes the
    // end of the round, which leaves just the burst at time 0.
    ForMultiples(round, from, to, most, [&](double beforeTo) { emit(Burst, beforeTo); });
    if (Rate > 0) ForMultiples(1.0 / Rate, from, to, most, [&](double beforeTo) { emit(1, beforeTo); });
}

void Particles::Emit(float age) {
    // With Variation 0.25, a value of 4 becomes something from 3 to 4. The calls of Chance below
    // share one sequence, so adding or reordering one changes how an effect looks with the same
    // seed.
    const auto varied = [&](float value) { return value * (1 - Variation * Chance()); };
    Particle particle{};
    particle.lifetime = varied(Lifetime);
    if (!(age < particle.lifetime)) return;

    particle.size = varied(StartSize);
    particle.position = DirectionWithin(kWholeTurn / 2);
    // The cube root spreads the particles evenly through the ball: half the radius encloses an
    // eighth of the volume, and a chance of 0.125 gives just half the radius.
    particle.position *= Radius * std::cbrt(Chance());
    particle.velocity = DirectionWithin(Spread);
    particle.velocity *= varied(StartSpeed);
    if (Spin != 0) {
        particle.angle = kWholeTurn * Chance();
        particle.spin = Chance() < 0.5f ? Spin : -Spin;
    }
    if (InWorldSpace) {
        particle.position = GetEntity().LocalToWorld(particle.position);
        // The 0 as fourth component keeps the entity's position out of the velocity.
        particle.velocity = GetEntity().WorldMatrix() * Vec4(particle.velocity, 0);
    }
    // Must follow the change to world space, since Move picks the axes for gravity by
    // InWorldSpace.
    Move(particle, age);
    particles_.push_back(particle);
}

Vec3 Particles::DirectionWithin(float degrees) {
    // Equal steps of height cover equal areas of a sphere, so directions are spread evenly and do
    // not crowd around the y axis. 180 degrees gives heights from -1 to 1, the whole sphere.
    const float height = glm::mix(1.0f, std::cos(glm::radians(degrees)), Chance());
    const float around = glm::radians(kWholeTurn * Chance());
    // Rounding can lift the height a little above 1, and the root of a negative number would be
    // NaN.
    const float reach = std::sqrt(std::max(1 - height * height, 0.0f));
    return {reach * std::cos(around), height, reach * std::sin(around)};
}

void Particles::Move(Particle& particle, float seconds) const {
    Vec3 pull = -kUp * Gravity;
    if (!InWorldSpace && Gravity != 0)
        pull = glm::conjugate(GetEntity().Rotation()) * pull;  // Into the entity's own axes.
    // Uses the velocity from before this step, so it must precede the next line. Half the pull
    // makes the path independent of the frame rate: from rest with a pull of 10, one second gives
    // 5 in one step and 1.25 + 3.75 in two.
    particle.position += (particle.velocity + pull * (seconds / 2)) * seconds;
    particle.velocity += pull * seconds;
    particle.angle += particle.spin * seconds;
    particle.age += seconds;
}

void Particles::Draw(const SceneView& view, Pass pass) {
    if (particles_.empty() || PassOf(*SharedMaterial()) != pass) return;
    const Vec3 right = view.rotation * kRight;
    const Vec3 up = view.rotation * kUp;
    const float scale = std::abs(GetEntity().WorldScale().y);

    corners_.clear();
    for (const Particle& particle : particles_) {
        // Emit and OnUpdate keep only particles younger than their lifetime, so this divides by
        // more than zero and stays below 1.
        const float progress = particle.age / particle.lifetime;
        const Vec3 centre = InWorldSpace ? particle.position : GetEntity().LocalToWorld(particle.position);
        const float size = particle.size * glm::mix(1.0f, Growth, progress) * scale;
        const Vec2 turn = Vec2(std::cos(glm::radians(particle.angle)), std::sin(glm::radians(particle.angle))) * size;
        // The two edges are at right angles and as long as the size. At angle 0 and size 2 they
        // are 2 right and 2 up, so the first corner lies 1 left of and 1 below the centre.
        const Vec3 across = right * turn.x + up * turn.y;
        const Vec3 along = up * turn.x - right * turn.y;
        const Color color = Mix(StartColor, EndColor, progress);
        for (const Vec2 uv : {Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(0, 1)})
            corners_.push_back({centre + across * (uv.x - 0.5f) + along * (uv.y - 0.5f), uv, color});
    }
    // The corners are already in world space, so the entity's own transform must not be applied
    // again.
    Placement placement = view.placement;
    placement.tint = Tint;
    Gpu::Current().Draw(SharedMaterial()->Values(), placement, Topology::Quads, corners_);
}

}  // namespace tarvex::engine
