#include "platform/engine/render/gltf.h"

#include <algorithm>
#include <cstring>
#include <numeric>

#include <fmt/format.h>
#include <glm/mat3x3.hpp>
#include <glm/matrix.hpp>
#include <tiny_gltf.h>

#include "core/io/byte_order.h"
#include "core/util/error.h"

namespace tarvex::engine {
namespace {

constexpr std::string_view kBinaryMagic = "glTF";
constexpr int kMaxNodeDepth = 64;
constexpr int kMaxJsonDepth = 128;
/// Any number of nodes and parts may name the same data, so a small file can ask for a mesh of any size.
constexpr size_t kMaxCorners = size_t{1} << 22;

template <class T>
double Load(const uint8_t* bytes, bool normalized) {
    T value;
    std::memcpy(&value, bytes, sizeof value);
    return normalized ? static_cast<double>(value) / std::numeric_limits<T>::max() : value;
}

double LoadComponent(const uint8_t* bytes, const tinygltf::Accessor& accessor) {
    switch (accessor.componentType) {
        case TINYGLTF_COMPONENT_TYPE_FLOAT: return Load<float>(bytes, false);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE: return Load<uint8_t>(bytes, accessor.normalized);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT: return Load<uint16_t>(bytes, accessor.normalized);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT: return Load<uint32_t>(bytes, false);
        default: throw FormatException("an accessor has an unsupported component type");
    }
}

/// Components that the accessor does not have are 1.
std::vector<glm::dvec4> ReadAccessor(const tinygltf::Model& model, int index) {
    const tinygltf::Accessor& accessor = At(model.accessors, index);
    const tinygltf::BufferView& view = At(model.bufferViews, accessor.bufferView);
    const Bytes& buffer = At(model.buffers, view.buffer).data;
    const int components = tinygltf::GetNumComponentsInType(accessor.type);
    const int componentSize = tinygltf::GetComponentSizeInBytes(accessor.componentType);
    const int stride = accessor.ByteStride(view);
    if (accessor.sparse.isSparse || components < 1 || components > 4 || componentSize < 1 || stride < 1)
        throw FormatException("an accessor has an unsupported layout");

    // Each term is checked alone first, so that the sum cannot overflow.
    const size_t start = view.byteOffset + accessor.byteOffset;
    if (accessor.count == 0 || std::max({view.byteOffset, accessor.byteOffset, accessor.count}) > buffer.size() ||
        start + (accessor.count - 1) * stride + components * componentSize > buffer.size())
        throw FormatException("an accessor lies outside its buffer");

    std::vector<glm::dvec4> elements(accessor.count, glm::dvec4(1));
    for (size_t i = 0; i < elements.size(); ++i)
        for (int c = 0; c < components; ++c)
            elements[i][c] = LoadComponent(&buffer[start + i * stride + c * componentSize], accessor);
    return elements;
}

/// The file counts v from the top.
Vec2 UvOf(const glm::dvec4& element) {
    return Vec2(element.x, 1 - element.y);
}

Vec4 NumbersOr(const std::vector<double>& numbers, Vec4 result) {
    for (int i = 0; i < std::min<int>(std::ssize(numbers), 4); ++i) result[i] = static_cast<float>(numbers[i]);
    return result;
}

Mat4 TransformOf(const tinygltf::Node& node) {
    if (node.matrix.size() == 16) {
        Mat4 matrix(1);
        for (int i = 0; i < 16; ++i) matrix[i / 4][i % 4] = static_cast<float>(node.matrix[i]);
        return matrix;
    }
    const Vec4 q = NumbersOr(node.rotation, {0, 0, 0, 1});
    return Compose(NumbersOr(node.translation, Vec4(0)), Quat(q.w, q.x, q.y, q.z), NumbersOr(node.scale, Vec4(1)));
}

/// Gives each vertex the mean normal of its triangles.
void DeriveNormals(std::vector<Vertex>& vertices, const std::vector<uint32_t>& indices) {
    for (Vertex& vertex : vertices) vertex.normal = Vec3(0);
    for (size_t i = 0; i < indices.size(); i += 3) {
        Vertex* corners[] = {&vertices[indices[i]], &vertices[indices[i + 1]], &vertices[indices[i + 2]]};
        const Vec3 origin = corners[0]->position;
        const Vec3 normal = glm::cross(corners[2]->position - origin, corners[1]->position - origin);
        for (Vertex* corner : corners) corner->normal += normal;
    }
}

class SceneReader {
public:
    explicit SceneReader(const tinygltf::Model& model) : model_(model), visited_(model.nodes.size()) {}

    Geometry Read() && {
        const Mat4 mirrorZ = Compose(Vec3(0), kNoRotation, {1, 1, -1});
        for (const int root : At(model_.scenes, std::max(model_.defaultScene, 0)).nodes) AddNode(root, mirrorZ, 0);
        return std::move(geometry_);
    }

private:
    void AddNode(int index, const Mat4& parent, int depth) {
        const tinygltf::Node& node = At(model_.nodes, index);
        if (visited_[index] || depth > kMaxNodeDepth) throw FormatException("its nodes are no tree, or too deep a one");
        visited_[index] = true;

        const Mat4 transform = parent * TransformOf(node);
        if (node.mesh >= 0)
            for (const auto& primitive : At(model_.meshes, node.mesh).primitives) AddPrimitive(primitive, transform);
        for (const int child : node.children) AddNode(child, transform, depth + 1);
    }

    void AddPrimitive(const tinygltf::Primitive& primitive, const Mat4& transform) {
        if (primitive.mode != TINYGLTF_MODE_TRIANGLES) throw FormatException("only triangle lists are supported");
        std::vector<Vertex> vertices = ReadVertices(primitive, transform);
        std::vector<uint32_t> indices = ReadIndices(primitive, vertices.size());
        corners_ += std::max(vertices.size(), indices.size());
        if (corners_ > kMaxCorners) throw FormatException("it has too many corners");
        // The change of handedness is one mirroring; with another from the nodes, the triangles face inwards.
        if (glm::determinant(glm::mat3(transform)) > 0) std::ranges::reverse(indices);
        if (!primitive.attributes.contains("NORMAL")) DeriveNormals(vertices, indices);

        const auto first = static_cast<uint32_t>(geometry_.vertices.size());
        for (Vertex& vertex : vertices) {
            const float length = glm::length(vertex.normal);
            vertex.normal = length > 0 ? vertex.normal / length : kUp;
            geometry_.vertices.push_back(vertex);
        }
        for (const uint32_t index : indices) geometry_.indices.push_back(first + index);
        geometry_.EndPart();
        AddLightMapUvs(Attribute(primitive, "TEXCOORD_1"), first);
    }

    /// For the vertices from `first` on. Once one part has them, parts without get their first coordinates.
    void AddLightMapUvs(const std::vector<glm::dvec4>& own, size_t first) {
        std::vector<Vec2>& uvs = geometry_.lightMapUvs;
        if (own.empty() && uvs.empty()) return;
        for (size_t i = uvs.size(); i < geometry_.vertices.size(); ++i)
            uvs.push_back(i < first || own.empty() ? geometry_.vertices[i].uv
                                                   : UvOf(At(own, static_cast<int>(i - first))));
    }

    std::vector<glm::dvec4> Attribute(const tinygltf::Primitive& primitive, const char* name) const {
        const auto found = primitive.attributes.find(name);
        return found == primitive.attributes.end() ? std::vector<glm::dvec4>() : ReadAccessor(model_, found->second);
    }

    std::vector<Vertex> ReadVertices(const tinygltf::Primitive& primitive, const Mat4& transform) const {
        const auto positions = Attribute(primitive, "POSITION");
        const auto normals = Attribute(primitive, "NORMAL");
        const auto uvs = Attribute(primitive, "TEXCOORD_0");
        const auto colors = Attribute(primitive, "COLOR_0");
        const glm::mat3 turnNormal = glm::transpose(glm::inverse(glm::mat3(transform)));
        Vec4 base(1);
        if (primitive.material >= 0)
            base = NumbersOr(At(model_.materials, primitive.material).pbrMetallicRoughness.baseColorFactor, base);

        std::vector<Vertex> vertices(positions.size());
        for (int i = 0; i < std::ssize(vertices); ++i) {
            Vertex& vertex = vertices[i];
            vertex.position = transform * Vec4(Vec3(positions[i]), 1);
            if (!normals.empty()) vertex.normal = turnNormal * Vec3(At(normals, i));
            if (!uvs.empty()) vertex.uv = UvOf(At(uvs, i));
            const Vec4 color = colors.empty() ? base : base * Vec4(At(colors, i));
            vertex.color = {color.x, color.y, color.z, color.w};
        }
        return vertices;
    }

    std::vector<uint32_t> ReadIndices(const tinygltf::Primitive& primitive, size_t vertexCount) const {
        std::vector<uint32_t> indices;
        if (primitive.indices < 0) {
            indices.resize(vertexCount);
            std::iota(indices.begin(), indices.end(), 0u);
        } else {
            for (const glm::dvec4& index : ReadAccessor(model_, primitive.indices)) {
                if (!(index.x >= 0 && index.x < static_cast<double>(vertexCount)))
                    throw FormatException("a triangle has a corner that is no vertex");
                indices.push_back(static_cast<uint32_t>(index.x));
            }
        }
        if (indices.size() % 3 != 0) throw FormatException("a triangle is incomplete");
        return indices;
    }

    const tinygltf::Model& model_;
    std::vector<bool> visited_;
    Geometry geometry_;
    size_t corners_ = 0;
};

/// Also checks that every chunk lies inside the file, which the parser does not quite do.
std::string_view JsonChunkOf(ByteView file) {
    constexpr size_t kFileHeadSize = 12, kChunkHeadSize = 8;
    std::vector<ByteView> chunks;
    for (size_t at = kFileHeadSize; chunks.size() < 2 && at + kChunkHeadSize <= file.size();) {
        int position = 0;
        const size_t size = LittleEdian::GetU32(file.subspan(at), position);
        at += kChunkHeadSize;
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
        if (c == '\\') ++i;
        if (c == '"') inText = !inText;
        if (!inText) depth += (c == '[' || c == '{') - (c == ']' || c == '}');
        if (depth > kMaxJsonDepth) throw FormatException("it is nested too deeply");
    }
}

tinygltf::Model Parse(ByteView file) {
    const bool isBinary = AsText(file).starts_with(kBinaryMagic);
    CheckNesting(isBinary ? JsonChunkOf(file) : AsText(file));

    tinygltf::TinyGLTF parser;
    parser.SetImageLoader([](auto...) { return true; }, nullptr);
    tinygltf::FsCallbacks noFiles{};
    noFiles.FileExists = [](const std::string&, void*) { return false; };
    noFiles.ExpandFilePath = [](const std::string& path, void*) { return path; };
    noFiles.ReadWholeFile = [](Bytes*, std::string*, const std::string&, void*) { return false; };
    parser.SetFsCallbacks(noFiles);

    tinygltf::Model model;
    std::string error, warning;
    const auto size = static_cast<unsigned>(file.size());
    const bool parsed = isBinary ? parser.LoadBinaryFromMemory(&model, &error, &warning, file.data(), size)
                                 : parser.LoadASCIIFromString(&model, &error, &warning, AsText(file).data(), size, "");
    if (!parsed) throw FormatException(error);
    return model;
}

}  // namespace

Geometry ReadGltf(ByteView file, std::string_view name) {
    try {
        const tinygltf::Model model = Parse(file);
        return SceneReader(model).Read();
    } catch (const std::exception& error) {
        throw FormatException(fmt::format("Cannot read the mesh {}: {}", name, error.what()));
    }
}

}  // namespace tarvex::engine
