#pragma once

#include <vector>

#include "core/util/random.h"
#include "platform/engine/render/renderer.h"
#include "platform/engine/render/vertex.h"

namespace tarvex::engine {

/// Sends out small pictures that face the camera, fly, change and vanish. They are soft glowing dots unless the
/// material says otherwise. It runs on scaled time, and draws from a generator of its own, never from the game's.
class Particles : public Renderer {
public:
    static void Describe();

    Particles();

    bool PlayOnEnable = true;
    bool Looping = true;
    /// Seconds from Play to the first particle, and of one round of emission.
    float StartDelay = 0;
    float Duration = 1;
    float PlaybackSpeed = 1;
    /// Particles a second, and at the start of each round.
    float Rate = 10;
    int Burst = 0;
    int MaxCount = 1000;

    /// Particles start within this distance of the entity, and fly off within this angle of its up axis.
    float Radius = 0;
    float Spread = 25;
    /// Whether they stay behind when the entity moves.
    bool InWorldSpace = false;
    float Lifetime = 1;
    float StartSpeed = 1;
    /// Acceleration down the world's y axis.
    float Gravity = 0;
    /// Degrees a second, either way round.
    float Spin = 0;
    float StartSize = 0.2f;
    /// The size at the end of life, as a multiple of that at the start.
    float Growth = 1;
    Color StartColor{1, 1, 1, 1};
    Color EndColor{1, 1, 1, 0};
    /// By this share at most, a particle's lifetime, speed and size fall short of the above.
    float Variation = 0;

    // With `withChildren` these also act on the particles of active descendants.

    /// Goes on after a pause; otherwise starts over, unless it is still emitting.
    void Play(bool withChildren = true);
    /// Freezes emission and particles.
    void Pause(bool withChildren = true);
    /// Ends emission; the particles live out their lives.
    void Stop(bool withChildren = true);
    void Clear(bool withChildren = true);

    bool IsPaused() const { return paused_; }
    /// Whether it is not paused, and emits or has particles left.
    bool IsPlaying() const { return !paused_ && (emitting_ || !particles_.empty()); }
    int Count() const { return static_cast<int>(particles_.size()); }

    void Draw(const SceneView& view, Pass pass) override;

private:
    struct Particle {
        Vec3 position;
        Vec3 velocity;
        float age, lifetime, size, angle, spin;
    };

    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

    void ForTree(bool withChildren, void (*action)(Particles&));
    void Start();
    /// Emits what falls into the last `seconds`, each particle already as old as it would be by now.
    void EmitOver(double seconds);
    void Emit(float age);
    void Move(Particle& particle, float seconds) const;
    float Chance() { return static_cast<float>(random_.NextDouble()); }
    Vec3 DirectionWithin(float degrees);

    bool emitting_ = false;
    bool paused_ = false;
    /// Seconds since it started, the delay included.
    double playedFor_ = 0;
    Random random_;
    std::vector<Particle> particles_;
    std::vector<Vertex> corners_;
};

}  // namespace tarvex::engine
