/*
 * Samples the keys of one property at a given time and blends the result into an entity or one of
 * its components. The constructor looks up the component type and member once and settles the
 * kind, which then decides how Sample moves between keys and how Apply writes. Apply finds the
 * target anew on each call and blends from its present value, so clips applied one after another
 * build on each other.
 */
#include "platform/engine/animation/track.h"

#include <algorithm>

#include "core/reflection/member.h"
#include "core/reflection/reflection_util.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::engine {
namespace {

/// A flag cannot be blended: the clip with at least this weight decides.
constexpr float kDecidingWeight = 0.5f;

}  // namespace

Track::Track(std::string path, const std::string& component, const std::string& property, std::vector<Keyframe> keys)
    : path_(std::move(path)), keys_(std::move(keys)) {
    // EndTime and Sample rely on this: the first needs a last key, and the second does a binary
    // search, which needs sorted keys.
    if (keys_.empty() || !std::ranges::is_sorted(keys_, {}, &Keyframe::time)) {
        throw FormatException("The track of \"" + property + "\" needs keys in order of time");
    }
    if (!component.empty()) {
        component_ = &ReflectionUtil::RequireType(component);
        member_ = &component_->GetMember(property);
    }
    kind_ = member_ ? MemberKind(*member_) : EntityKind(property);
}

Track::Kind Track::EntityKind(const std::string& property) {
    if (property == "position") return Kind::Position;
    if (property == "rotation") return Kind::Rotation;
    if (property == "scale") return Kind::Scale;
    if (property == "active") return Kind::Active;
    throw FormatException("An entity has no \"" + property + "\" to animate");
}

Track::Kind Track::MemberKind(const Member& member) {
    if (member.CanRead() && member.CanWrite() && !member.IsStatic()) {
        const Type* type = member.ValueType();
        // Tested before IsPrimitive, so that a flag cannot be taken for a number.
        if (type->Kind() == TypeKind::Boolean) return Kind::Flag;
        if (type->IsPrimitive()) return Kind::Number;
        if (type == &TypeOf<Vec2>()) return Kind::Pair;
        if (type == &TypeOf<Vec3>()) return Kind::Triple;
        if (type == &TypeOf<Color>()) return Kind::Tint;
    }
    throw FormatException("\"" + member.Name() + "\" cannot be animated");
}

// Finds the first key after `time` and mixes from the one before it. With 0 at second 0 and 360 at
// second 2, second 0.5 gives 90. Times outside the keys get the value of the nearest key. Of two
// keys at the same time the second holds from then on, which makes a jump, and the divisor stays
// above 0.
Vec4 Track::Sample(float time) const {
    const auto next = std::ranges::upper_bound(keys_, time, {}, &Keyframe::time);
    if (next == keys_.begin()) return next->value;
    const Keyframe& last = *std::prev(next);
    if (next == keys_.end() || kind_ == Kind::Active || kind_ == Kind::Flag) return last.value;
    return glm::mix(last.value, next->value, (time - last.time) / (next->time - last.time));
}

void Track::Apply(Entity& root, float time, float weight) const {
    Entity* target = path_.empty() ? &root : root.FindChild(path_);
    if (!target) return;
    const Vec4 value = Sample(time);
    switch (kind_) {
        case Kind::Position: return target->SetLocalPosition(glm::mix(target->LocalPosition(), Vec3(value), weight));
        // Angles are mixed between keys and only then made a rotation, so a turn from 0 to 360
        // goes all the way round.
        case Kind::Rotation:
            return target->SetLocalRotation(Slerp(target->LocalRotation(), FromEuler(Vec3(value)), weight));
        case Kind::Scale: return target->SetLocalScale(glm::mix(target->LocalScale(), Vec3(value), weight));
        case Kind::Active:
            if (weight >= kDecidingWeight) target->SetActive(value.x != 0);
            return;
        default: return ApplyToMember(*target, value, weight);
    }
}

void Track::ApplyToMember(Entity& target, Vec4 value, float weight) const {
    const Value owner(target.Get(*component_));
    if (owner.IsNull()) return;
    const Value old = member_->Get(owner);
    switch (kind_) {
        case Kind::Number: return member_->Set(owner, glm::mix(old.As<float>(), value.x, weight));
        case Kind::Pair: return member_->Set(owner, ToValue(glm::mix(old.As<Vec2>(), Vec2(value), weight)));
        case Kind::Triple: return member_->Set(owner, ToValue(glm::mix(old.As<Vec3>(), Vec3(value), weight)));
        case Kind::Tint:
            return member_->Set(owner, ToValue(Mix(old.As<Color>(), {value.x, value.y, value.z, value.w}, weight)));
        // Only Flag gets here, as Apply handles the kinds of the entity itself.
        default:
            if (weight >= kDecidingWeight) member_->Set(owner, value.x != 0);
    }
}

}  // namespace tarvex::engine
