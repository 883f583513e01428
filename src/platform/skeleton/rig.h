#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/engine/assets/asset.h"
#include "platform/engine/render/vertex.h"

namespace tarvex::engine {
struct AssetFile;
class Texture;
}  // namespace tarvex::engine

namespace tarvex::skeleton {

/// A flat figure of pictures on bones, with its clips, from a ".skeleton" file:
///
///     {"texture": "archer", "pixelsPerUnit": 100,
///      "bones": [{"name": "body", "position": [0, 60]},
///                {"name": "arm", "parent": "body", "position": [10, 30], "rotation": -20, "scale": [1, 1]}],
///      "pieces": [{"name": "bow", "bone": "arm", "region": [0, 0, 32, 64], "size": [32, 64], "pivot": [0.5, 0.5],
///                  "position": [20, 0], "rotation": 90, "color": [1, 1, 1, 1]}],
///      "clips": {"attack": {"length": 0.5,
///                           "bones": {"arm": {"rotation": [[0, 0], [0.5, 90]], "position": [[0, 0, 0], [0.5, 8, 0]]}},
///                           "pieces": {"bow": [[0, 1, 1, 1, 1], [0.5, 1, 1, 1, 0]]}}}}
///
/// Lengths are pixels and angles degrees anticlockwise. A bone comes after its parent, and later pieces cover earlier
/// ones. A region counts from the texture's top left corner; it is the whole texture, and the size is the region's,
/// unless given. A key is a time and its numbers: a bone's "position" and "rotation" add to its rest pose, while its
/// "scale" and a piece's colour multiply. Without a length, a clip ends with its last key.
class Rig final : public engine::Asset {
public:
    static constexpr int kNoParent = -1;

    /// Relative to a bone, in scene units.
    struct Pose {
        engine::Vec2 position{0};
        float rotation = 0;
        engine::Vec2 scale{1};

        engine::Mat4 Matrix() const;
    };

    struct Bone {
        std::string name;
        int parent = kNoParent;
        Pose rest;
    };

    struct Piece {
        std::string name;
        int bone = 0;
        /// In the bone's space, anticlockwise from the bottom left.
        engine::Vertex corners[4];
    };

    /// Up to four numbers over time, straight from key to key.
    struct Curve {
        struct Key {
            float time;
            engine::Vec4 value;
        };
        std::vector<Key> keys;

        /// `neutral` when there are no keys.
        engine::Vec4 At(float time, float neutral) const;
    };

    struct Clip {
        struct Motion {
            Curve position, rotation, scale;
        };
        std::string name;
        /// In seconds; never 0.
        float length = 0;
        /// One for each bone, and one for each piece.
        std::vector<Motion> motions;
        std::vector<Curve> colors;
    };

    explicit Rig(const engine::AssetFile& file);

    /// Empty for a figure of plain colours.
    const Ref<engine::Texture>& GetTexture() const { return texture_; }
    const std::vector<Bone>& Bones() const { return bones_; }
    const std::vector<Piece>& Pieces() const { return pieces_; }
    /// Null for an unknown name.
    const Clip* FindClip(std::string_view name) const;

    /// Without a clip these give the rest pose.
    Pose PoseOf(size_t bone, const Clip* clip, float time) const;
    engine::Color ColorOf(size_t piece, const Clip* clip, float time) const;

private:
    class Reader;

    Ref<engine::Texture> texture_;
    float unitsPerPixel_ = 1;
    std::vector<Bone> bones_;
    std::vector<Piece> pieces_;
    std::vector<Clip> clips_;
};

}  // namespace tarvex::skeleton
