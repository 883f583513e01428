#pragma once

#include <string>
#include <vector>

#include "core/reflection/value.h"
#include "platform/engine/animation/track.h"
#include "platform/engine/assets/asset.h"

namespace tarvex::engine {

/// What a clip does at its end. Scripts know the numbers.
enum class Wrap { Once = 1, Loop = 2 };

/// A message that a clip sends to its player's entity as it passes a moment.
struct ClipEvent {
    float time = 0;
    std::string method;
    Value argument;
};

/// Keyframes for an entity and its descendants, from a ".clip" file:
///
///     {"length": 2, "loop": true,
///      "tracks": [{"path": "Arm", "property": "rotation", "keys": [[0, [0, 0, 0]], [2, [0, 0, 360]]]},
///                 {"component": "Engine.SoundSource", "property": "Volume", "keys": [[0, 1], [2, 0]]}],
///      "events": [{"time": 1, "method": "OnHit", "argument": "left"}]}
///
/// Without a length it ends with its last key or event. See `Track` for the properties.
class Clip final : public Asset {
public:
    explicit Clip(ByteView file);

    /// In seconds; never 0.
    float Length() const { return length_; }
    Wrap DefaultWrap() const { return wrap_; }
    /// In order of time.
    const std::vector<ClipEvent>& Events() const { return events_; }

    /// Moves the tree below `root` the share `weight` of the way to the pose at `time`.
    void Pose(Entity& root, float time, float weight = 1) const;

private:
    float length_ = 0;
    Wrap wrap_ = Wrap::Once;
    std::vector<Track> tracks_;
    std::vector<ClipEvent> events_;
};

}  // namespace tarvex::engine
