/*
 * Checks how ReadGltf turns glTF text and its binary form into a Geometry, and how meshes,
 * materials, images and prefabs from a temporary folder end up on the screen. Reader tests mainly
 * alter the JSON of one small triangle by text replacement, which keeps a case close to a valid
 * file. Broken input must end in an exception that names the file or the fault. The drawing tests
 * write files with Ship, load them through Resources and look at pixels or at the message.
 */
#include "core/io/binary_stream.h"
#include "core/io/memory_stream.h"
#include "core/text/strings.h"
#include "platform/engine/assets/prefab.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/render/gltf.h"
#include "scene_parts.h"
#include "support/temp_folder.h"

namespace tarvex::engine {
namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::ThrowsMessage;

// The corners (0, 0, 0), (1, 0, 0) and (0, 1, 0), with a texture upright on them.
const std::string kTriangle = R"({"asset": {"version": "2.0"},
 "scenes": [{"nodes": [0]}],
 "nodes": [{"translation": [10, 20, 5], "children": [1]}, {"mesh": 0, "scale": [40, 40, 40]}],
 "meshes": [{"primitives": [{"attributes": {"POSITION": 0, "TEXCOORD_0": 1}, "indices": 2, "material": 0}]}],
 "materials": [{"pbrMetallicRoughness": {"baseColorFactor": [1, 1, 0, 1]}}],
 "accessors": [{"bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3"},
               {"bufferView": 0, "byteOffset": 36, "componentType": 5126, "count": 3, "type": "VEC2"},
               {"bufferView": 0, "byteOffset": 60, "componentType": 5121, "count": 3, "type": "SCALAR"}],
 "bufferViews": [{"buffer": 0, "byteLength": 64}],
 "buffers": [{"byteLength": 64, "uri":
   "data:application/octet-stream;base64,AAAAAAAAAAAAAAAAAACAPwAAAAAAAAAAAAAAAAAAgD8AAAAAAAAAAAAAgD8AAIA/AACAPwAAAAAAAAAAAAECAA=="}]})";

// Replaces wherever `from` occurs, so it must be long enough to match just the intended place:
// "[40," is found only in the mesh node's scale.
std::string TriangleWith(std::string_view from, std::string_view to) {
    return ReplaceAll(kTriangle, from, to);
}

TEST(Gltf, BringsNodesIntoSceneSpaceWithTheirFrontsKept) {
    for (const float width : {40.0f, -40.0f}) {
        const Geometry mesh = ReadGltf(AsBytes(TriangleWith("[40,", width > 0 ? "[40," : "[-40,")), "t.gltf");
        ASSERT_EQ(mesh.vertices.size(), 3u);
        // Corner (1, 0, 0) is scaled by its node, then moved by the parent: x = 40 + 10 = 50, or
        // -40 + 10 = -30. Z changes sign, from 5 to -5, on the way into scene space.
        EXPECT_EQ(mesh.vertices[1].position, Vec3(10 + width, 20, -5));
        EXPECT_EQ(mesh.vertices[1].uv, Vec2(1, 0));
        // The file has no normals, so this one comes from the triangle's winding. A negative scale
        // reverses that winding, which the reader must make up for to keep the front on the same
        // side.
        EXPECT_EQ(mesh.vertices[1].normal, Vec3(0, 0, -1));
    }
}

TEST(Gltf, PlacesASkinByItsJointsWhileItsOwnNodeSaysWhereItsFrontIs) {
    // The replacements run in order on one text. They add node 2 as a joint, accessors 3 to 5 for
    // joints, weights and the inverse bind matrix, and a second buffer of 12 + 12 + 64 = 88 bytes
    // to hold them.
    const std::pair<const char*, std::string> changes[] = {
        {R"("children": [1]})", R"("children": [1, 2]})"},
        {R"("scale": [40, 40, 40]}])", R"("scale": [40, 40, 40], "skin": 0}, {"scale": [6, 6, 6]}],
            "skins": [{"joints": [2], "inverseBindMatrices": 5}])"},
        {R"("TEXCOORD_0": 1)", R"("JOINTS_0": 3, "WEIGHTS_0": 4)"},
        {R"("type": "SCALAR"})", R"("type": "SCALAR"},
            {"bufferView": 1, "componentType": 5121, "count": 3, "type": "VEC4"},
            {"bufferView": 1, "byteOffset": 12, "componentType": 5121, "normalized": true, "count": 3, "type": "VEC4"},
            {"bufferView": 1, "byteOffset": 24, "componentType": 5126, "count": 1, "type": "MAT4"})"},
        {R"("byteLength": 64}],)", R"("byteLength": 64}, {"buffer": 1, "byteLength": 88}],)"},
        // The first joint, a matrix that halves, and weights of which one is not whole, as if a fifth joint had the
        // rest.
        {R"(ECAA=="}])", R"(ECAA=="}, {"byteLength": 88, "uri": "data:application/octet-stream;base64,)"
                         "AAAAAAAAAAAAAAAA/wAAAH8AAAD/AAAAAAAAPwAAAAAAAAAAAAAAAAAAAAAAAAA/"
                         "AAAAAAAAAAAAAAAAAAAAAAAAAD8AAAAAAAAAAAAAAAAAAAAAAACAPw=="
                         R"("}])"},
    };
    std::string skinned = kTriangle;
    for (const auto& [from, to] : changes) skinned = ReplaceAll(skinned, from, to);
    for (const float front : {-1.0f, 1.0f}) {
        const std::string node = front < 0 ? "[40, 40, 40]" : "[-40, 40, 40]";
        const Geometry mesh = ReadGltf(AsBytes(ReplaceAll(skinned, "[40, 40, 40]", node)), "t.gltf");
        // The mesh node's scale of 40 does not count here: the joint's 6 times the matrix's half
        // gives 3, moved by the joint's parent to 10 + 3. Only the sign of the node's scale still
        // matters, as it turns the front.
        EXPECT_EQ(mesh.vertices.at(1).position, Vec3(10 + 3, 20, -5));
        EXPECT_EQ(mesh.vertices.at(1).normal, Vec3(0, 0, front));
    }
}

TEST(Gltf, TurnsItsLinearColoursIntoThoseOfTheScreen) {
    const Geometry mesh = ReadGltf(AsBytes(TriangleWith("[1, 1, 0, 1]", "[0.5, 1, 0.001, 0.5]")), "t.gltf");
    const Color color = mesh.vertices[0].color;
    // The sRGB curve takes 0.5 to 0.7354, while 0.001 lies on its straight part: 12.92 * 0.001 =
    // 0.0129. Alpha is not converted.
    EXPECT_NEAR(color.r, 0.7354f, 1e-4);
    EXPECT_NEAR(color.b, 0.0129f, 1e-4);
    EXPECT_EQ(color.a, 0.5f);
}

TEST(Gltf, GivesEveryVertexLightMapCoordinatesOnceOnePartHasThem) {
    EXPECT_TRUE(ReadGltf(AsBytes(kTriangle), "t.gltf").lightMapUvs.empty());
    const std::string twoParts =
        TriangleWith(R"("material": 0}])", R"("material": 0}, {"attributes": {"POSITION": 0, "TEXCOORD_1": 0}}])");
    const Geometry mesh = ReadGltf(AsBytes(twoParts), "t.gltf");
    ASSERT_EQ(mesh.lightMapUvs.size(), 6u);
    // The first part has no light map coordinates of its own and gets its ordinary ones.
    EXPECT_EQ(mesh.lightMapUvs[1], Vec2(1, 0));
    // The second part takes its coordinates from the positions: corner (1, 0, 0) gives (1, 0), and
    // v is flipped to 1.
    EXPECT_EQ(mesh.lightMapUvs[4], Vec2(1, 1));
}

/// The binary form, with a chunk of eight bytes that claims to have `claimedSize`.
Bytes Glb(std::string json, uint32_t claimedSize = 8) {
    constexpr uint32_t kMagic = 0x46546C67, kVersion = 2, kJsonChunk = 0x4E4F534A, kDataChunk = 0x004E4942;
    // Five words before the JSON and four after it, the eight bytes of data included: 9 * 4 = 36.
    constexpr uint32_t kSizeWithoutJson = 36;
    // Chunks must end on a multiple of four bytes. A length that already does gets four more
    // spaces, which JSON allows.
    json.append(4 - json.size() % 4, ' ');
    const auto size = static_cast<uint32_t>(json.size());
    MemoryStream file;
    OutputStream out(file);
    for (const uint32_t word : {kMagic, kVersion, kSizeWithoutJson + size, size, kJsonChunk}) out.PutU32(word);
    file.Write(AsBytes(json));
    for (const uint32_t word : {claimedSize, kDataChunk, 0u, 0u}) out.PutU32(word);
    return {file.View().begin(), file.View().end()};
}

TEST(Gltf, ReadsTheBinaryFormToo) {
    EXPECT_EQ(ReadGltf(Glb(kTriangle), "t.glb").vertices.at(1).position, Vec3(50, 20, -5));
}

TEST(Gltf, RefusesWhatWouldOverrunTheFileTheStackOrTheMemory) {
    const std::string deep = TriangleWith(
        R"("mesh": 0)", R"("mesh": 0, "extras": )" + std::string(200'000, '[') + "1" + std::string(200'000, ']'));

    // 70,000 corners in each of 70 parts.
    std::string parts = R"({"attributes": {"POSITION": 0}})";
    for (int i = 1; i < 70; ++i) parts += R"(, {"attributes": {"POSITION": 0}})";
    // The parts share one accessor, so 69999 bytes of data, or 93332 base64 characters, ask for 70
    // * 69999 corners, almost 4.9 million.
    const std::string swollen = R"({"asset": {"version": "2.0"}, "scenes": [{"nodes": [0]}], "nodes": [{"mesh": 0}],
        "accessors": [{"bufferView": 0, "componentType": 5121, "count": 69999, "type": "SCALAR"}],
        "bufferViews": [{"buffer": 0, "byteLength": 69999}], "meshes": [{"primitives": [)" +
                                parts + R"(]}],
        "buffers": [{"byteLength": 69999, "uri": "data:application/octet-stream;base64,)" +
                                std::string(93332, 'A') + R"("}]})";

    // The first case puts a buffer without a URI in front, which in the binary form means the data
    // chunk; that claims 16 bytes, but only 8 follow.
    const std::pair<Bytes, const char*> cases[] = {
        {Glb(TriangleWith(R"("buffers": [)", R"("buffers": [{"byteLength": 16}, )"), 16), "cut short"},
        {ToBytes(deep), "nested too deeply"},
        {Glb(deep), "nested too deeply"},
        {ToBytes(swollen), "too many corners"},
    };
    for (const auto& [file, fault] : cases)
        EXPECT_THAT([&] { ReadGltf(file, "gate"); }, ThrowsMessage<FormatException>(HasSubstr(fault)));
}

TEST(Gltf, NamesABrokenFileAndOpensNoOther) {
    const TempFolder disk;
    const std::string otherFile = disk.Write("buffer.bin", Bytes(64));
    // In turn: JSON that does not parse, a node that is its own child, a mesh that does not exist,
    // texture coordinates that end at 44 + 24 = 68 of 64 bytes, an index beyond two positions,
    // fewer texture coordinates than positions, four indices where triangles need threes, and a
    // buffer in another file. That file exists and has the right 64 bytes, so the read cannot fail
    // for want of data.
    const std::pair<std::string, std::string> faults[] = {
        {R"("asset")", "asset"},
        {R"("children": [1])", R"("children": [0])"},
        {R"("mesh": 0)", R"("mesh": 3)"},
        {R"("byteOffset": 36)", R"("byteOffset": 44)"},
        {R"("count": 3, "type": "VEC3")", R"("count": 2, "type": "VEC3")"},
        {R"("count": 3, "type": "VEC2")", R"("count": 2, "type": "VEC2")"},
        {R"("count": 3, "type": "SCALAR")", R"("count": 4, "type": "SCALAR")"},
        {R"("data:)", '"' + otherFile + R"(", "name": ")"},
    };
    for (const auto& [from, to] : faults) {
        const std::string file = TriangleWith(from, to);
        EXPECT_THAT([&] { ReadGltf(AsBytes(file), "gate.gltf"); },
                    ThrowsMessage<FormatException>(HasSubstr("gate.gltf")))
            << to;
    }
}

TEST(Gltf, NamesTheExtensionThatACompressedFileNeeds) {
    // A Draco file may leave the bufferView out of its accessors. That fault alone would mislead,
    // so the message also has to name the extension.
    const std::string file = ReplaceAll(TriangleWith(R"("bufferView": 0, "byteOffset": 60, )", ""), R"("scenes")",
                                        R"("extensionsRequired": ["KHR_draco_mesh_compression"], "scenes")");
    EXPECT_THAT(
        [&] { ReadGltf(AsBytes(file), "gate.gltf"); },
        ThrowsMessage<FormatException>(HasSubstr("invalid bufferView (the file needs KHR_draco_mesh_compression)")));
}

class DrawnContent : public DrawingTest {
protected:
    // Sets the folder again after each write. A test may ship the same path repeatedly and relies
    // on the next Load to see the new text.
    void Ship(const std::string& path, std::string_view content) {
        disk.Write(path, content);
        Resources::Instance().SetFolder(disk.Path());
    }

    TempFolder disk;
};

TEST_F(DrawnContent, ComesFromAPrefabThatNamesMeshMaterialAndImage) {
    Ship("sail.gltf", kTriangle);
    Ship("cloth.png", AsText(FourColors()->Read().EncodePng()));
    Ship("sail.material",
         R"({"shader": "Unlit", "mainTexture": "cloth", "tiling": [2, 2], "wrap": "Repeat", "filter": "Point"})");
    Ship("boat.prefab", R"({"children": [
        {"position": [50, 50, -100], "components": [{"type": "Engine.Camera", "Orthographic": true,
            "OrthographicSize": 50, "Background": [0, 0, 1, 1], "Viewport": [0, 0, 1, 1]}]},
        {"components": [{"type": "Engine.MeshRenderer", "Mesh": "sail", "Material": "sail"}]},
        {"position": [80, 80, 0], "scale": [10, 10, 10], "components": [
            {"type": "Engine.MeshRenderer", "Shape": "Cube", "Materials": ["sail"], "Tint": [0, 0, 0, 1]}]}]})");
    Resources::Instance().Load<Prefab>("boat")->Instantiate();

    const Picture screen = Frame();
    // The triangle spans (10, 20), (50, 20) and (10, 60). This pixel lies 5 / 40 across and 15 /
    // 40 up; tiled twice that is (0.25, 0.75), in the upper left quarter of the image, whose red
    // the yellow base colour leaves unchanged.
    EXPECT_EQ(screen.At(15, 35), kRed);
    // Here 31 / 40 across, times two, is 1.55, which Repeat wraps to 0.55, in the lower right
    // quarter.
    EXPECT_EQ(screen.At(41, 22), 0xFFFF00FF) << "white cloth, repeated, times the base colour";
    EXPECT_EQ(screen.At(45, 55), kBlue);
    EXPECT_EQ(screen.At(80, 80), kBlack);
}

TEST_F(DrawnContent, NamesABrokenMaterialAndItsFault) {
    Ship("torn.png", "no picture");
    Ship("cloth.png", AsText(Picture(1, 1).EncodePng()));
    const std::pair<const char*, const char*> cases[] = {
        {R"({"shader": "Shiny"})", "Shiny"},
        {R"({"mainTexture": "torn"})", "torn.png"},
        {R"({"mainTexture": "cloth", "wrap": "Twist"})", "Twist"},
        {R"({"color": [1, 1, 1, 1, 1]})", "four numbers"},
        {"{", "parse error"},
    };
    for (const auto& [file, fault] : cases) {
        Ship("flag.material", file);
        EXPECT_THAT([] { Resources::Instance().Load<Material>("flag"); },
                    ThrowsMessage<Exception>(AllOf(HasSubstr("flag.material"), HasSubstr(fault))));
    }
}

}  // namespace
}  // namespace tarvex::engine
