/*
 * Sends editor messages through their text form and back, and converts brush colours between
 * packed integers and floats.
 */
#include <gmock/gmock.h>

#include "core/reflection/reflection_util.h"
#include "core/text/base64.h"
#include "support/zone/reflective_sample.h"
#include "zone/model/editor/editor_message_decoder.h"
#include "zone/model/editor/editor_to_scene.h"
#include "zone/model/editor/scene_to_editor.h"
#include "zone/register.h"

namespace tarvex::zone {

namespace {

// The type attribute picks the class to build, which is why the types are registered first. An
// unknown type gives a null value, while XML that is not well-formed throws.
TEST(EditorMessages, TravelAsXmlInBase64) {
    RegisterZoneTypes();
    const std::string text =
        ToBase64(AsBytes(R"(<MsgRemoveObject type="VizireVA.Zone.ZoneEditor.Plugin.EditorToScene.MsgRemoveObject">)"
                         "<Name>A</Name></MsgRemoveObject>"));
    const auto message = EditorMessageDecoder::DecodeMessage(text).As<Ref<MsgRemoveObject>>();
    EXPECT_EQ(message->Name, "A");
    EXPECT_EQ(EditorMessageDecoder::EncodeMessage(message), text);

    EXPECT_TRUE(EditorMessageDecoder::DecodeMessage(ToBase64(AsBytes("<a type='Unknown'/>"))).IsNull());
    EXPECT_THROW(EditorMessageDecoder::DecodeMessage(ToBase64(AsBytes("<a>"))), FormatException);
}

// Finds the message classes by their name prefix, fills them with sample values and compares both
// sides in flattened form, so a new class is tested without being named here.
TEST(EditorMessages, AllArriveWhole) {
    RegisterZoneTypes();
    int count = 0;
    for (const Type* type : ReflectionUtil::AllTypes()) {
        if (!type->FullName().starts_with("VizireVA.Zone.ZoneEditor.Plugin.")) continue;
        const Value message = test::SampleMaker().Make(*type);
        const Value arrived = EditorMessageDecoder::DecodeMessage(EditorMessageDecoder::EncodeMessage(message));
        EXPECT_EQ(test::Flatten(arrived), test::Flatten(message)) << type->Name();
        ++count;
    }
    // Keeps the test from passing on an empty loop. Adding or dropping a message class changes
    // this number.
    EXPECT_EQ(count, 22);
}

TEST(EditorMessages, BrushColoursSurviveBothChannelOrders) {
    using Brush = MsgSetTerrainBrush;
    // The integer holds alpha, red, green and blue from the top byte down, so 0xFF ends up last.
    EXPECT_THAT(Brush::ToRGBA_F(static_cast<int>(0xFF102030)),
                testing::ElementsAre(16 / 255.0f, 32 / 255.0f, 48 / 255.0f, 1));
    for (int byte = 0; byte <= 0xFF; ++byte) {
        // Runs alpha up and blue down through the 256 byte values, as in 0x8001027F for 128. Red
        // and green differ, so a channel that comes back in the wrong place shows.
        const int colour = byte << 24 | 0x010200 | (0xFF - byte);
        EXPECT_EQ(Brush::FromARGB_F(Brush::ToARGB_F(colour)), colour);
        EXPECT_EQ(Brush::FromRGBA_F(Brush::ToRGBA_F(colour)), colour);
    }
}

}  // namespace

}  // namespace tarvex::zone
