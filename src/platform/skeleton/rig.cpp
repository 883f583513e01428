/*
 * Turns a figure's JSON into bones, pieces and clips, and works out poses and colours at a given
 * time. The constructor reads the texture, bones, pieces and clips in that order, because each
 * step needs the earlier ones: regions are divided by the texture's size, pieces refer to bones,
 * and clips to both. Names become indices while reading, so PoseOf and ColorOf index the lists
 * directly. Once built, a rig is only read.
 */
#include "platform/skeleton/rig.h"

#include <algorithm>

#include <nlohmann/json.hpp>

#include "platform/engine/assets/asset_loaders.h"
#include "platform/engine/assets/fields.h"
#include "platform/engine/render/texture.h"

namespace tarvex::skeleton {

using namespace engine;

namespace {

constexpr float kDefaultPixelsPerUnit = 100;
/// Keeps the laps of a looping clip in one frame few.
constexpr float kShortestClip = 0.01f;
/// Bones become nested entities, which are walked recursively.
constexpr size_t kMaxBones = 512;
// Shares of width and height, in the order of a piece's corners. Positions and texture coordinates
// both come from them, which keeps the two matched.
constexpr Vec2 kCornerShares[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};

/// The numbers of an array from index `first` on, in place of the leading ones of `vector`.
Vec4 ReadNumbers(const Json& array, Vec4 vector, size_t first = 0) {
    // The limit also keeps the index below inside the vector: a key, read from index 1, may have
    // five entries.
    if (!array.is_array() || array.size() > first + Vec4::length()) {
        throw FormatException(array.dump() + " is not a short list of numbers");
    }
    // A shorter array leaves the rest of `vector` as it was, so a "scale" of [2] over ones gives
    // 2, 1.
    for (size_t i = first; i < array.size(); ++i) vector[static_cast<int>(i - first)] = array[i].get<float>();
    return vector;
}

Vec4 OptionalNumbers(const Json& object, const char* key, Vec4 fallback) {
    return ReadNumbers(OptionalArray(object, key), fallback);
}

/// The member, or an empty object if it is left out.
const Json& OptionalMember(const Json& object, const char* key) {
    // Static because a reference to it is returned.
    static const Json kEmpty = Json::object();
    const auto found = object.find(key);
    return found == object.end() ? kEmpty : *found;
}

// Takes the first match. Bone names are unique, but pieces may share one, and then a clip colours
// the first of them.
template <class Named>
int IndexOf(const std::vector<Named>& all, const std::string& name, const std::string& kind) {
    const auto found = std::ranges::find(all, name, &Named::name);
    if (found == all.end()) throw FormatException("There is no " + kind + " \"" + name + "\"");
    return static_cast<int>(found - all.begin());
}

}  // namespace

class Rig::Reader {
public:
    explicit Reader(Rig& rig) : rig_(rig) {}

    void ReadBone(const Json& json) {
        Bone bone{json.at("name").get<std::string>(), kNoParent, ReadPose(json)};
        if (std::ranges::count(rig_.bones_, bone.name, &Bone::name) > 0) {
            throw FormatException("There are two bones \"" + bone.name + "\"");
        }
        if (rig_.bones_.size() == kMaxBones) throw FormatException("There are too many bones");
        // Looked up before the bone itself is added, so a parent must come earlier and no bone can
        // be its own. Skeleton relies on this to pose all bones in a single pass.
        if (json.contains("parent")) bone.parent = IndexOf(rig_.bones_, json["parent"].get<std::string>(), "bone");
        rig_.bones_.push_back(std::move(bone));
    }

    void ReadPiece(const Json& json) {
        const Ref<Texture>& texture = rig_.texture_;
        // Without a texture the whole is 1 by 1, which makes the default region cover coordinates
        // 0 to 1.
        const Vec2 whole = texture ? Vec2(texture->Width(), texture->Height()) : Vec2(1);
        const Vec4 region = OptionalNumbers(json, "region", {0, 0, whole.x, whole.y});
        const Vec2 size = Vec2(OptionalNumbers(json, "size", {region.z, region.w, 0, 0})) * rig_.unitsPerPixel_;
        const Vec2 pivot = OptionalNumbers(json, "pivot", Vec4(0.5f));
        const Vec4 color = OptionalNumbers(json, "color", Vec4(1));
        const Mat4 toBone = ReadPose(json).Matrix();
        // Regions count down from the top, but texture coordinates go up. In a texture 256 high, a
        // region at y 0 with height 64 has its bottom at 192, so it spans 0.75 to 1.
        const Vec2 bottomLeft(region.x, whole.y - region.y - region.w);

        Piece& piece = rig_.pieces_.emplace_back();
        piece.name = json.value("name", "");
        piece.bone = IndexOf(rig_.bones_, json.at("bone").get<std::string>(), "bone");
        std::ranges::transform(kCornerShares, piece.corners, [&](Vec2 share) {
            // The pivot lands on the origin of the piece's own pose, which therefore turns about
            // it. At 100 pixels per unit, 32 by 64 pixels with a central pivot reach from -0.16 to
            // 0.16 and from -0.32 to 0.32.
            return Vertex{toBone * Vec4((share - pivot) * size, 0, 1),
                          (bottomLeft + share * Vec2(region.z, region.w)) / whole,
                          {color.r, color.g, color.b, color.a}};
        });
    }

    void ReadClip(const std::string& name, const Json& json) {
        Clip& clip = rig_.clips_.emplace_back();
        clip.name = name;
        // Bones and pieces that the clip leaves out keep empty curves, which yield the neutral
        // value.
        clip.motions.resize(rig_.bones_.size());
        clip.colors.resize(rig_.pieces_.size());
        lastKey_ = 0;
        for (const auto& [bone, curves] : OptionalMember(json, "bones").items()) {
            // The last argument fills in numbers that a key omits: 0 for what is added to the rest
            // pose, 1 for what multiplies it.
            clip.motions[IndexOf(rig_.bones_, bone, "bone")] = {ReadCurve(OptionalArray(curves, "position"), 0),
                                                                ReadCurve(OptionalArray(curves, "rotation"), 0),
                                                                ReadCurve(OptionalArray(curves, "scale"), 1)};
        }
        for (const auto& [piece, keys] : OptionalMember(json, "pieces").items()) {
            clip.colors[IndexOf(rig_.pieces_, piece, "piece")] = ReadCurve(keys, 1);
        }
        // Must follow the curves, which raise `lastKey_`. A clip without keys or a length gets the
        // shortest length.
        clip.length = std::max(kShortestClip, json.value("length", lastKey_));
    }

private:
    Pose ReadPose(const Json& json) const {
        return {Vec2(OptionalNumbers(json, "position", Vec4(0))) * rig_.unitsPerPixel_, json.value("rotation", 0.0f),
                OptionalNumbers(json, "scale", Vec4(1))};
    }

    Curve ReadCurve(const Json& keys, float neutral) {
        Curve curve;
        for (const Json& key : keys) curve.keys.push_back({key.at(0).get<float>(), ReadNumbers(key, Vec4(neutral), 1)});
        // Curve::At searches by time and needs this order. Equal times are allowed and make a
        // jump, since from that time on the later key counts.
        if (!std::ranges::is_sorted(curve.keys, {}, &Curve::Key::time)) {
            throw FormatException("Keys must be in order of time");
        }
        if (!curve.keys.empty()) lastKey_ = std::max(lastKey_, curve.keys.back().time);
        return curve;
    }

    Rig& rig_;
    float lastKey_ = 0;
};

Rig::Rig(const AssetFile& file) try {
    const Json json = ParseJson(file.bytes);
    const float pixelsPerUnit = json.value("pixelsPerUnit", kDefaultPixelsPerUnit);
    if (pixelsPerUnit <= 0) throw FormatException("\"pixelsPerUnit\" must be above 0");
    unitsPerPixel_ = 1 / pixelsPerUnit;
    if (json.contains("texture")) texture_ = file.Dependency<Texture>(json["texture"].get<std::string>());

    Reader reader(*this);
    for (const Json& bone : OptionalArray(json, "bones")) reader.ReadBone(bone);
    for (const Json& piece : OptionalArray(json, "pieces")) reader.ReadPiece(piece);
    for (const auto& [name, clip] : OptionalMember(json, "clips").items()) reader.ReadClip(name, clip);
} catch (const Json::exception& error) {
    // Errors of the JSON library, such as a missing "name" or text in place of a number, leave as
    // the same exception that the checks above throw.
    throw FormatException(error.what());
}

Mat4 Rig::Pose::Matrix() const {
    return Compose({position, 0}, glm::angleAxis(glm::radians(rotation), kForward), {scale, 1});
}

Vec4 Rig::Curve::At(float time, float neutral) const {
    if (keys.empty()) return Vec4(neutral);
    // The first key later than `time`. Before the first key and after the last one, the nearest
    // value holds.
    const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (next == keys.begin()) return next->value;
    const Key& last = *std::prev(next);
    if (next == keys.end()) return last.value;
    // The divisor is above 0, because `last` is not later than `time` and `next` is. From 0 at
    // time 0 to 90 at 0.5, time 0.25 gives 45.
    return glm::mix(last.value, next->value, (time - last.time) / (next->time - last.time));
}

// The pointer stays valid as long as the rig, whose clips do not change after construction.
const Rig::Clip* Rig::FindClip(std::string_view name) const {
    const auto found = std::ranges::find(clips_, name, &Clip::name);
    return found == clips_.end() ? nullptr : &*found;
}

Rig::Pose Rig::PoseOf(size_t bone, const Clip* clip, float time) const {
    const Pose& rest = bones_[bone].rest;
    if (!clip) return rest;
    const Clip::Motion& motion = clip->motions[bone];
    // Curves hold positions in pixels, while the rest pose is already in scene units.
    return {rest.position + Vec2(motion.position.At(time, 0)) * unitsPerPixel_,
            rest.rotation + motion.rotation.At(time, 0).x, rest.scale * Vec2(motion.scale.At(time, 1))};
}

Color Rig::ColorOf(size_t piece, const Clip* clip, float time) const {
    // ReadPiece gives all four corners the same colour, so the first speaks for the piece.
    const Color rest = pieces_[piece].corners[0].color;
    const Vec4 factor = clip ? clip->colors[piece].At(time, 1) : Vec4(1);
    return {rest.r * factor.r, rest.g * factor.g, rest.b * factor.b, rest.a * factor.a};
}

}  // namespace tarvex::skeleton
