/*
 * Turns a glTF file, text or binary, into a single Geometry in the engine's left-handed space.
 * Parse checks the nesting before it hands the bytes to tinygltf, and SceneReader walks the
 * resulting model. It first works out the transform of every node in the scene and only then reads
 * the meshes, because a skin may name joints anywhere in the tree. Each primitive is read, moved,
 * given normals and appended as a part. Errors from any of these steps leave ReadGltf as a
 * FormatException with the mesh's name.
 */
#include "platform/engine/render/gltf.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>
#include <numeric>
#include <span>

#include <fmt/format.h>
#include <glm/mat3x3.hpp>
#include <glm/matrix.hpp>
#include <tiny_gltf.h>

#include "core/io/byte_order.h"
#include "core/text/strings.h"
#include "core/util/error.h"
#include "core/util/numbers.h"

namespace tarvex::engine {
namespace {

constexpr std::string_view kBinaryMagic = "glTF";
// Place calls itself for each level, so this bounds the stack that it takes.
constexpr int kMaxNodeDepth = 64;
constexpr int kMaxJsonDepth = 128;
/// Any number of nodes and parts may name the same data, so a small file can ask for a mesh of any size.
constexpr size_t kMaxCorners = size_t{1} << 22;

/// What an accessor names: `count` elements, all of which lie inside their buffer.
struct Elements {
    // Points into the model's own buffer, so it is valid only as long as the model is.
    const uint8_t* bytes = nullptr;
    size_t count = 0;
    // Bytes from the start of one element to the next; more than an element's size where
    // attributes are interleaved.
    int stride = 0;
    int components = 0;
    int componentType = 0;
    // Whether whole numbers stand for fractions of their type's range.
    bool normalized = false;
};

// The default limit of 4 protects ForEachOf, which fills an array of four floats. Only JointsOf
// allows 16, and it copies the bytes itself.
Elements FindElements(const tinygltf::Model& model, int index, int mostComponents = 4) {
    const tinygltf::Accessor& accessor = At(model.accessors, index);
    const tinygltf::BufferView& view = At(model.bufferViews, accessor.bufferView);
    const Bytes& buffer = At(model.buffers, view.buffer).data;
    const int components = tinygltf::GetNumComponentsInType(accessor.type);
    const int componentSize = tinygltf::GetComponentSizeInBytes(accessor.componentType);
    const int stride = accessor.ByteStride(view);
    // The library's helpers answer -1 for a type or stride that they do not know, which the tests
    // against 1 catch.
    if (accessor.sparse.isSparse || components < 1 || components > mostComponents || componentSize < 1 || stride < 1)
        throw FormatException("an accessor has an unsupported layout");

    // Each term is checked alone first, so that the sum cannot overflow.
    const size_t start = view.byteOffset + accessor.byteOffset;
    // The last element needs its own size and not a whole stride: three float positions at a
    // stride of 32 take 2 * 32 + 12 = 76 bytes. A count of 0 is refused first, as count - 1 would
    // wrap.
    if (accessor.count == 0 || std::max({view.byteOffset, accessor.byteOffset, accessor.count}) > buffer.size() ||
        start + (accessor.count - 1) * stride + components * componentSize > buffer.size())
        throw FormatException("an accessor lies outside its buffer");
    return {&buffer[start], accessor.count, stride, components, accessor.componentType, accessor.normalized};
}

/// As floats, which hold indices exactly, too: `kMaxCorners` is far below 2^24.
template <class T, class Take>
void ForEachOf(const Elements& elements, const Take& take) {
    // Normalized bytes are divided by 255, so 51 becomes 0.2. Floats and 32-bit integers stay as
    // they are.
    const float scale = elements.normalized && sizeof(T) < sizeof(float) ? std::numeric_limits<T>::max() : 1;
    for (size_t i = 0; i < elements.count; ++i) {
        // Ones for what is missing make a colour without alpha opaque.
        float element[] = {1, 1, 1, 1};
        for (int c = 0; c < elements.components; ++c) {
            T value;
            // Copied and not cast, because nothing ensures that the address is aligned for T.
            std::memcpy(&value, elements.bytes + i * elements.stride + c * sizeof value, sizeof value);
            element[c] = static_cast<float>(value) / scale;
        }
        take(i, Vec4(element[0], element[1], element[2], element[3]));
    }
}

/// Calls `take` with the index and the value of each. Components that the accessor does not have are 1.
template <class Take>
void ForEach(const Elements& elements, const Take& take) {
    // Signed bytes and shorts end in the exception, too.
    switch (elements.componentType) {
        case TINYGLTF_COMPONENT_TYPE_FLOAT: return ForEachOf<float>(elements, take);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE: return ForEachOf<uint8_t>(elements, take);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT: return ForEachOf<uint16_t>(elements, take);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT: return ForEachOf<uint32_t>(elements, take);
        default: throw FormatException("an accessor has an unsupported component type");
    }
}

/// The file counts v from the top.
Vec2 UvOf(const Vec4& element) {
    return Vec2(element.x, 1 - element.y);
}

// Overwrites only as many components as the list has, at most four, so an absent list leaves the
// default whole.
Vec4 NumbersOr(const std::vector<double>& numbers, Vec4 result) {
    for (int i = 0; i < std::min<int>(std::ssize(numbers), 4); ++i) result[i] = static_cast<float>(numbers[i]);
    return result;
}

/// The file's colours count light, and ours are as the screen takes them.
Color ToScreen(const Vec4& light) {
    // The sRGB curve: straight near black, a power above that. A light of 0.5 becomes about 0.735.
    // Alpha is no light and stays as it is.
    const auto encode = [](float value) {
        return value <= 0.0031308f ? 12.92f * value : 1.055f * std::pow(value, 1 / 2.4f) - 0.055f;
    };
    return {encode(light.x), encode(light.y), encode(light.z), light.w};
}

Mat4 TransformOf(const tinygltf::Node& node) {
    // A full matrix takes precedence over separate translation, rotation and scale.
    if (node.matrix.size() == 16) {
        Mat4 matrix(1);
        // Both sides store column by column: numbers 12 to 14, the translation, land in column 3.
        for (int i = 0; i < 16; ++i) matrix[i / 4][i % 4] = static_cast<float>(node.matrix[i]);
        return matrix;
    }
    // The file puts w last, while Quat takes it first. Without a rotation, the default is the one
    // that turns nothing.
    const Vec4 q = NumbersOr(node.rotation, {0, 0, 0, 1});
    return Compose(NumbersOr(node.translation, Vec4(0)), Quat(q.w, q.x, q.y, q.z), NumbersOr(node.scale, Vec4(1)));
}

void Move(std::span<Vertex> vertices, const Mat4& transform) {
    // The inverse transpose keeps normals at right angles to their surface under uneven scale:
    // doubling x turns (1, 1, 0) into (0.5, 1, 0). Their length changes, which AddPrimitive evens
    // out afterwards.
    const glm::mat3 turn = glm::transpose(glm::inverse(glm::mat3(transform)));
    for (Vertex& vertex : vertices) {
        vertex.position = transform * Vec4(vertex.position, 1);
        vertex.normal = turn * vertex.normal;
    }
}

/// Gives each vertex the mean normal of its triangles.
void DeriveNormals(std::vector<Vertex>& vertices, const std::vector<uint32_t>& indices) {
    // Relies on ReadIndices for complete triangles and indices in range. The sums are left
    // unscaled, as AddPrimitive normalizes them.
    for (Vertex& vertex : vertices) vertex.normal = Vec3(0);
    for (size_t i = 0; i < indices.size(); i += 3) {
        Vertex* corners[] = {&vertices[indices[i]], &vertices[indices[i + 1]], &vertices[indices[i + 2]]};
        const Vec3 origin = corners[0]->position;
        // Its length is twice the triangle's area, so large triangles weigh more. The third corner
        // comes before the second because mirroring z has swapped the side that the corners' order
        // faces.
        const Vec3 normal = glm::cross(corners[2]->position - origin, corners[1]->position - origin);
        for (Vertex* corner : corners) corner->normal += normal;
    }
}

/// Most files have a single part, whose vertices are taken over in place of copied.
template <class T>
void Append(std::vector<T>& all, std::vector<T> more) {
    if (all.empty()) {
        all = std::move(more);
    } else {
        all.insert(all.end(), more.begin(), more.end());
    }
}

class SceneReader {
public:
    // Keeps a reference to the model, which must outlive the reader. Nodes that the scene does not
    // reach keep the identity as their transform.
    explicit SceneReader(const tinygltf::Model& model)
        : model_(model), visited_(model.nodes.size()), transforms_(model.nodes.size(), Mat4(1)) {}

    // Only for a temporary, since it moves the result out and leaves the reader spent.
    Geometry Read() && {
        // As the parent of every root, this takes the file's right-handed space to the left-handed
        // one.
        const Mat4 mirrorZ = Compose(Vec3(0), kNoRotation, {1, 1, -1});
        // A file that names no default scene has -1 here and gets its first.
        for (const int root : At(model_.scenes, std::max(model_.defaultScene, 0)).nodes) Place(root, mirrorZ, 0);
        // Starts only once every root is placed, as TransformsOf needs the final transforms of
        // joints. A mesh that several nodes use is added once for each.
        for (const int node : nodesWithMesh_)
            for (const auto& primitive : At(model_.meshes, model_.nodes[node].mesh).primitives)
                AddPrimitive(primitive, node);
        return std::move(geometry_);
    }

private:
    void Place(int index, const Mat4& parent, int depth) {
        const tinygltf::Node& node = At(model_.nodes, index);
        // A second visit means a cycle or a node with two parents. A cycle would otherwise recurse
        // until the depth limit.
        if (visited_[index] || depth > kMaxNodeDepth) throw FormatException("its nodes are no tree, or too deep a one");
        visited_[index] = true;

        // The parent is complete before its children, so one product gives the whole path from the
        // root.
        transforms_[index] = parent * TransformOf(node);
        if (node.mesh >= 0) nodesWithMesh_.push_back(index);
        for (const int child : node.children) Place(child, transforms_[index], depth + 1);
    }

    void AddPrimitive(const tinygltf::Primitive& primitive, int node) {
        if (primitive.mode != TINYGLTF_MODE_TRIANGLES) throw FormatException("only triangle lists are supported");
        std::vector<Vertex> vertices = ReadVertices(primitive);
        std::vector<uint32_t> indices = ReadIndices(primitive, vertices.size());
        // Adds up over the whole scene, with a shared mesh counted for each use: 100 vertices with
        // 300 indices add 300. The check precedes TransformsOf, which may build a matrix for each
        // vertex.
        corners_ += std::max(vertices.size(), indices.size());
        if (corners_ > kMaxCorners) throw FormatException("it has too many corners");
        const std::vector<Mat4> transforms = TransformsOf(primitive, node, vertices.size());
        // One matrix for the whole primitive, or a skin with a single vertex, for which this comes
        // to the same.
        if (transforms.size() == 1) {
            Move(vertices, transforms[0]);
        } else {
            for (size_t i = 0; i < vertices.size(); ++i) Move({&vertices[i], 1}, transforms[i]);
        }
        // The change of handedness is one mirroring; with another from the nodes, the triangles face inwards. The
        // mesh's own node decides that, even where joints place its vertices.
        if (glm::determinant(glm::mat3(transforms_[node])) > 0) std::ranges::reverse(indices);
        if (!primitive.attributes.contains("NORMAL")) DeriveNormals(vertices, indices);

        // Taken before the vertices are appended. After 100 earlier vertices, this part's index 0
        // becomes 100.
        const auto first = static_cast<uint32_t>(geometry_.vertices.size());
        for (Vertex& vertex : vertices) {
            const float length = glm::length(vertex.normal);
            // A vertex without triangles, or with only flat ones, has a zero normal that cannot be
            // scaled to length 1.
            vertex.normal = length > 0 ? vertex.normal / length : kUp;
        }
        for (uint32_t& index : indices) index += first;
        Append(geometry_.vertices, std::move(vertices));
        Append(geometry_.indices, std::move(indices));
        geometry_.EndPart();
        // Has to follow the append, as it reads the new vertices from the geometry.
        AddLightMapUvs(primitive, first);
    }

    /// For the vertices from `first` on. Once one part has them, parts without get their first coordinates.
    void AddLightMapUvs(const tinygltf::Primitive& primitive, size_t first) {
        std::vector<Vec2>& uvs = geometry_.lightMapUvs;
        const std::vector<Vertex>& vertices = geometry_.vertices;
        // The list stays empty until some part has a second set of coordinates.
        if (uvs.empty() && !primitive.attributes.contains("TEXCOORD_1")) return;
        const size_t known = uvs.size();
        // From then on the list runs parallel to the vertices. If a part of 100 vertices had none
        // and the next 50 have some, all 150 are filled with first coordinates and then 100 to 149
        // are overwritten.
        uvs.resize(vertices.size());
        for (size_t i = known; i < uvs.size(); ++i) uvs[i] = vertices[i].uv;
        ReadAttribute(primitive, "TEXCOORD_1", vertices.size() - first,
                      [&](size_t i, const Vec4& uv) { uvs[first + i] = UvOf(uv); });
    }

    /// Does nothing if the primitive does not have it.
    template <class Take>
    void ReadAttribute(const tinygltf::Primitive& primitive, const char* name, size_t vertexCount,
                       const Take& take) const {
        const auto found = primitive.attributes.find(name);
        if (found == primitive.attributes.end()) return;
        Elements elements = FindElements(model_, found->second);
        if (elements.count < vertexCount) throw FormatException("an attribute lacks some of the vertices");
        // Surplus elements are dropped, so that `take` never gets an index past the caller's
        // vertices.
        elements.count = vertexCount;
        ForEach(elements, take);
    }

    /// One for all of a primitive's vertices. Those of a skin have one each, which is that of their joints alone.
    std::vector<Mat4> TransformsOf(const tinygltf::Primitive& primitive, int node, size_t vertexCount) {
        const int skin = model_.nodes[node].skin;
        if (skin < 0 || !primitive.attributes.contains("JOINTS_0") || vertexCount == 0) return {transforms_[node]};
        // Kept by skin, since several primitives may share one; an empty entry is one not yet
        // worked out.
        std::vector<Mat4>& joints = jointsBySkin_[skin];
        if (joints.empty()) joints = JointsOf(At(model_.skins, skin));
        // Zero and not the identity, because the weighted joints are added to it.
        std::vector<Mat4> transforms(vertexCount, Mat4(0));
        // Without usable weights, a vertex follows its first joint alone.
        std::vector<Vec4> weights(vertexCount, Vec4(1, 0, 0, 0));
        ReadAttribute(primitive, "WEIGHTS_0", vertexCount, [&](size_t i, const Vec4& each) {
            // Further joints, which a file may name in other attributes, leave less than 1 to these.
            const float sum = each.x + each.y + each.z + each.w;
            // Scaled to a sum of 1, or the vertex would be drawn towards the origin: 0.5 and 0.25
            // become 0.667 and 0.333.
            if (sum > 0) weights[i] = each / sum;
        });
        ReadAttribute(primitive, "JOINTS_0", vertexCount, [&](size_t i, const Vec4& held) {
            for (int k = 0; k < 4; ++k) transforms[i] += weights[i][k] * At(joints, ToInt(held[k]));
        });
        return transforms;
    }

    /// How each joint moves what it holds.
    std::vector<Mat4> JointsOf(const tinygltf::Skin& skin) const {
        std::vector<Mat4> joints;
        for (const int joint : skin.joints) joints.push_back(At(transforms_, joint));
        // Without these matrices, the joints' own transforms serve as they are.
        if (skin.inverseBindMatrices < 0) return joints;
        const Elements inverses = FindElements(model_, skin.inverseBindMatrices, 16);
        if (inverses.components != 16 || inverses.componentType != TINYGLTF_COMPONENT_TYPE_FLOAT ||
            inverses.count < joints.size())
            throw FormatException("a skin lacks matrices");
        for (size_t i = 0; i < joints.size(); ++i) {
            Mat4 inverse;
            // The file's sixteen floats lie column by column like those of Mat4, so the bytes can
            // be copied straight in.
            std::memcpy(&inverse, inverses.bytes + i * inverses.stride, sizeof inverse);
            // The inverse acts first and takes a vertex into the joint's space, from where the
            // joint's transform places it.
            joints[i] *= inverse;
        }
        return joints;
    }

    std::vector<Vertex> ReadVertices(const tinygltf::Primitive& primitive) const {
        const auto positions = primitive.attributes.find("POSITION");
        // A primitive without positions becomes a part without vertices.
        if (positions == primitive.attributes.end()) return {};
        // The material's colour goes into the vertices and stays white without a material.
        Vec4 base(1);
        if (primitive.material >= 0)
            base = NumbersOr(At(model_.materials, primitive.material).pbrMetallicRoughness.baseColorFactor, base);

        const Elements places = FindElements(model_, positions->second);
        std::vector<Vertex> vertices(places.count, Vertex{.color = ToScreen(base)});
        ForEach(places, [&](size_t i, const Vec4& place) { vertices[i].position = place; });
        const auto read = [&](const char* name, const auto& take) {
            ReadAttribute(primitive, name, vertices.size(), take);
        };
        read("NORMAL", [&](size_t i, const Vec4& normal) { vertices[i].normal = normal; });
        read("TEXCOORD_0", [&](size_t i, const Vec4& uv) { vertices[i].uv = UvOf(uv); });
        // Multiplied as light and encoded afterwards; the product of two encoded colours would
        // differ.
        read("COLOR_0", [&](size_t i, const Vec4& tint) { vertices[i].color = ToScreen(base * tint); });
        return vertices;
    }

    std::vector<uint32_t> ReadIndices(const tinygltf::Primitive& primitive, size_t vertexCount) const {
        std::vector<uint32_t> indices;
        // Without an index list, each three vertices in a row form a triangle.
        if (primitive.indices < 0) {
            indices.resize(vertexCount);
            std::iota(indices.begin(), indices.end(), 0u);
        } else {
            ForEach(FindElements(model_, primitive.indices), [&](size_t, const Vec4& index) {
                // Written as a negation so that NaN, which a float accessor can hold, is refused
                // as well.
                if (!(index.x >= 0 && index.x < static_cast<float>(vertexCount)))
                    throw FormatException("a triangle has a corner that is no vertex");
                indices.push_back(static_cast<uint32_t>(index.x));
            });
        }
        // DeriveNormals and the reversal in AddPrimitive both count on whole triangles.
        if (indices.size() % 3 != 0) throw FormatException("a triangle is incomplete");
        return indices;
    }

    const tinygltf::Model& model_;
    std::vector<bool> visited_;
    // From each node's own space to the engine's, mirroring included.
    std::vector<Mat4> transforms_;
    std::vector<int> nodesWithMesh_;
    std::map<int, std::vector<Mat4>> jointsBySkin_;
    Geometry geometry_;
    // The running total that kMaxCorners limits.
    size_t corners_ = 0;
};

/// Also checks that every chunk lies inside the file, which the parser does not quite do.
std::string_view JsonChunkOf(ByteView file) {
    constexpr size_t kFileHeadSize = 12, kChunkHeadSize = 8;
    std::vector<ByteView> chunks;
    // Stops after two chunks, the JSON and the binary data.
    for (size_t at = kFileHeadSize; chunks.size() < 2 && at + kChunkHeadSize <= file.size();) {
        int position = 0;
        const size_t size = LittleEdian::GetU32(file.subspan(at), position);
        at += kChunkHeadSize;
        // `at` is at most the file's size here, so the subtraction cannot wrap.
        if (size > file.size() - at) throw FormatException("it is cut short");
        chunks.push_back(file.subspan(at, size));
        at += size;
    }
    return chunks.empty() ? "" : AsText(chunks.front());
}

/// The parser recurses into free-form values without a limit.
void CheckNesting(std::string_view json) {
    int depth = 0;
    bool inText = false;
    for (size_t i = 0; i < json.size(); ++i) {
        const char c = json[i];
        // Skips the escaped character, so that an escaped quote does not end the text.
        if (c == '\\') ++i;
        if (c == '"') inText = !inText;
        // Brackets inside text do not count: {"a": "[["} is only one level deep.
        if (!inText) depth += (c == '[' || c == '{') - (c == ']' || c == '}');
        if (depth > kMaxJsonDepth) throw FormatException("it is nested too deeply");
    }
}

/// A model may use only what it holds itself. Newer versions of the library keep their own way to the disk unless they
/// get every callback, of which they have one more.
template <class Callbacks = tinygltf::FsCallbacks>
void OpenNoFiles(tinygltf::TinyGLTF& parser) {
    Callbacks noFiles{};
    noFiles.FileExists = [](const std::string&, void*) { return false; };
    noFiles.ExpandFilePath = [](const std::string& path, void*) { return path; };
    noFiles.ReadWholeFile = [](Bytes*, std::string*, const std::string&, void*) { return false; };
    noFiles.WriteWholeFile = [](std::string*, const std::string&, const Bytes&, void*) { return false; };
    // Callbacks is a template parameter so that this test, and the branch not taken below, compile
    // with versions of the library that lack the member or return nothing.
    if constexpr (requires { noFiles.GetFileSizeInBytes; })
        noFiles.GetFileSizeInBytes = [](auto&&...) { return false; };
    if constexpr (std::is_void_v<decltype(parser.SetFsCallbacks(noFiles))>) {
        parser.SetFsCallbacks(noFiles);
    } else if (!parser.SetFsCallbacks(noFiles)) {
        throw FormatException("the library insists on opening files");
    }
}

tinygltf::Model Parse(ByteView file) {
    // Decided by the first bytes and not by the file's name.
    const bool isBinary = AsText(file).starts_with(kBinaryMagic);
    CheckNesting(isBinary ? JsonChunkOf(file) : AsText(file));

    tinygltf::TinyGLTF parser;
    // Accepts each image without decoding it: only the geometry is wanted, and a picture must not
    // make the file fail.
    parser.SetImageLoader([](auto...) { return true; }, nullptr);
    OpenNoFiles(parser);

    tinygltf::Model model;
    std::string error, warning;
    const auto size = static_cast<unsigned>(file.size());
    const bool parsed = isBinary ? parser.LoadBinaryFromMemory(&model, &error, &warning, file.data(), size)
                                 : parser.LoadASCIIFromString(&model, &error, &warning, AsText(file).data(), size, "");
    // An extension, such as one that compresses meshes, may keep elsewhere what the parser then misses.
    if (!parsed && !model.extensionsRequired.empty())
        error = fmt::format("{} (the file needs {})", TrimEnd(error), fmt::join(model.extensionsRequired, ", "));
    if (!parsed) throw FormatException(error);
    return model;
}

}  // namespace

Geometry ReadGltf(ByteView file, std::string_view name) {
    try {
        // A local that outlives the reader, which only refers to it; the geometry returned holds
        // its own data.
        const tinygltf::Model model = Parse(file);
        return SceneReader(model).Read();
    } catch (const std::exception& error) {
        // Puts the mesh's name before the inner messages, which is why those can say just "it":
        // "Cannot read the mesh rock: it is cut short".
        throw FormatException(fmt::format("Cannot read the mesh {}: {}", name, error.what()));
    }
}

}  // namespace tarvex::engine
