/*
 * Turns the JSON of a clip into typed tracks and time-ordered events once, in the constructor, so
 * that playing needs no parsing. ReadTrack and ReadEvent build the parts, and the constructor
 * takes the length from them where the file gives none. Pose then hands the time and weight to the
 * tracks in file order, so where two tracks drive one property, the later is applied over the
 * earlier.
 */
#include "platform/engine/animation/clip.h"

#include <algorithm>

#include <nlohmann/json.hpp>

#include "platform/engine/assets/fields.h"

namespace tarvex::engine {
namespace {

/// Keeps the laps of a looping clip in one frame few.
constexpr float kShortestClip = 0.001f;

// A single number or flag goes into x and the rest keeps its default, so [2, 5] gives (5, 0, 0,
// 1).
Keyframe ReadKey(const Json& json) {
    Keyframe key{json.at(0).get<float>()};
    const Json& value = json.at(1);
    if (!value.is_array()) {
        key.value.x = value.is_boolean() ? static_cast<float>(value.get<bool>()) : value.get<float>();
        return key;
    }
    if (std::ssize(value) > Vec4::length()) throw FormatException("A key has more than four numbers");
    for (int i = 0; i < std::ssize(value); ++i) key.value[i] = value[i].get<float>();
    return key;
}

Track ReadTrack(const Json& json) {
    std::vector<Keyframe> keys;
    for (const Json& key : OptionalArray(json, "keys")) keys.push_back(ReadKey(key));
    return {json.value("path", ""), json.value("component", ""), json.at("property").get<std::string>(), keys};
}

ClipEvent ReadEvent(const Json& json) {
    return {std::max(0.0f, json.at("time").get<float>()), json.at("method").get<std::string>(),
            json.contains("argument") ? ReadScalar(json["argument"]) : Value()};
}

}  // namespace

Clip::Clip(ByteView file) {
    const Json json = ParseJson(file);
    float last = 0;
    for (const Json& track : OptionalArray(json, "tracks")) {
        last = std::max(last, tracks_.emplace_back(ReadTrack(track)).EndTime());
    }
    for (const Json& event : OptionalArray(json, "events")) {
        last = std::max(last, events_.emplace_back(ReadEvent(event)).time);
    }
    // Events of equal time keep their file order, which is also the order in which the player
    // sends them.
    std::ranges::stable_sort(events_, {}, &ClipEvent::time);
    // A given length wins even when it is shorter than the last key.
    length_ = std::max(kShortestClip, json.value("length", last));
    wrap_ = json.value("loop", false) ? Wrap::Loop : Wrap::Once;
}

void Clip::Pose(Entity& root, float time, float weight) const {
    for (const Track& track : tracks_) track.Apply(root, time, weight);
}

}  // namespace tarvex::engine
