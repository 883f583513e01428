#pragma once

#include <string>
#include <vector>

#include "platform/engine/math.h"

namespace tarvex {
class Member;
class Type;
}  // namespace tarvex

namespace tarvex::engine {

class Entity;

struct Keyframe {
    float time = 0;
    /// As many numbers as the property has; a colour without a fourth is opaque.
    Vec4 value{0, 0, 0, 1};
};

/// The course of one property over a clip: straight from key to key, and in steps for a flag.
///
/// Without a component, the property is the entity's local "position", "rotation" (angles) or "scale", or "active".
/// With one, it is a described number, flag, Vec2, Vec3 or colour. A missing entity or component is skipped, so that
/// different models can share a clip.
class Track {
public:
    /// Throws for a property that cannot be animated, and unless there are keys in order of time.
    Track(std::string path, const std::string& component, const std::string& property, std::vector<Keyframe> keys);

    float EndTime() const { return keys_.back().time; }
    void Apply(Entity& root, float time, float weight) const;

private:
    enum class Kind { Position, Rotation, Scale, Active, Number, Flag, Pair, Triple, Tint };

    static Kind EntityKind(const std::string& property);
    static Kind MemberKind(const Member& member);
    Vec4 Sample(float time) const;
    void ApplyToMember(Entity& target, Vec4 value, float weight) const;

    std::string path_;
    std::vector<Keyframe> keys_;
    const Type* component_ = nullptr;
    const Member* member_ = nullptr;
    Kind kind_;
};

}  // namespace tarvex::engine
