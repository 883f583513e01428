/*
 * Converts brush colours between a packed integer and four float channels, and describes the
 * editor's messages for reflection. The integer holds alpha in its top byte, then red, green and
 * blue. The RGBA methods differ only in the order of the floats and go through the ARGB ones, so
 * the bit layout is defined in one place.
 */
#include "zone/model/editor/editor_to_scene.h"

#include "core/reflection/describe.h"
#include "core/util/numbers.h"

namespace tarvex::zone {

MsgSetTerrainBrush::Channels MsgSetTerrainBrush::ToARGB_F(int argb) {
    // The mask also removes the sign bits that the shift brings in when alpha is 128 or more. The
    // bytes 80 FF 40 00 (hex) become about 0.50, 1, 0.25 and 0.
    const auto channel = [argb](int shift) { return static_cast<float>((argb >> shift) & 0xFF) / 255.0f; };
    return {channel(24), channel(16), channel(8), channel(0)};
}

MsgSetTerrainBrush::Channels MsgSetTerrainBrush::ToRGBA_F(int argb) {
    const auto [a, r, g, b] = ToARGB_F(argb);
    return {r, g, b, a};
}

int MsgSetTerrainBrush::FromARGB_F(const Channels& argb) {
    // Expects channels from 0 to 1, so that each result fits its byte.
    const auto byte = [](float channel) { return ToInt(channel * 255.0f); };
    return byte(argb[0]) << 24 | byte(argb[1]) << 16 | byte(argb[2]) << 8 | byte(argb[3]);
}

int MsgSetTerrainBrush::FromRGBA_F(const Channels& rgba) {
    const auto [r, g, b, a] = rgba;
    // Opaque red, {1, 0, 0, 1}, is reordered to {1, 1, 0, 0} and packs to the bytes FF FF 00 00
    // (hex).
    return FromARGB_F({a, r, g, b});
}

// The names are plain strings, so renaming a C++ class or member does not change them. A new
// message field has to be listed here to be described.
void DescribeEditorToSceneMessages() {
    Class<MsgSetScene>("VizireVA.Zone.ZoneEditor.Plugin.EditorToScene.MsgSetScene")
        .Field("ProjectName", &MsgSetScene::ProjectName)
        .Field("FileName", &MsgSetScene::FileName)
        .Field("ResourceDir", &MsgSetScene::ResourceDir)
        .Field("ResourceProperty", &MsgSetScene::ResourceProperty)
        .Field("Data", &MsgSetScene::Data);
    Class<MsgPutUnit>("VizireVA.Zone.ZoneEditor.Plugin.EditorToScene.MsgPutUnit")
        .Field("Data", &MsgPutUnit::Data)
        .Field("UnitData", &MsgPutUnit::UnitData);
    Class<MsgPutItem>("VizireVA.Zone.ZoneEditor.Plugin.EditorToScene.MsgPutItem")
        .Field("Data", &MsgPutItem::Data)
        .Field("Item", &MsgPutItem::Item);
    Class<MsgPutPoint>("VizireVA.Zone.ZoneEditor.Plugin.EditorToScene.MsgPutPoint").Field("Data", &MsgPutPoint::Data);
    Class<MsgPutRegion>("VizireVA.Zone.ZoneEditor.Plugin.EditorToScene.MsgPutRegion")
        .Field("Data", &MsgPutRegion::Data);
    Class<MsgPutDecoration>("VizireVA.Zone.ZoneEditor.Plugin.EditorToScene.MsgPutDecoration")
        .Field("Data", &MsgPutDecoration::Data);
    Class<MsgRemoveObject>("VizireVA.Zone.ZoneEditor.Plugin.EditorToScene.MsgRemoveObject")
        .Field("Name", &MsgRemoveObject::Name);
    Class<MsgRenameObject>("VizireVA.Zone.ZoneEditor.Plugin.EditorToScene.MsgRenameObject")
        .Field("SrcName", &MsgRenameObject::SrcName)
        .Field("DstName", &MsgRenameObject::DstName);
    Class<MsgSelectObject>("VizireVA.Zone.ZoneEditor.Plugin.EditorToScene.MsgSelectObject")
        .Field("Name", &MsgSelectObject::Name)
        .Field("IsLocateCamera", &MsgSelectObject::IsLocateCamera);
    Class<MsgShowTerrain>("VizireVA.Zone.ZoneEditor.Plugin.EditorToScene.MsgShowTerrain")
        .Field("Show", &MsgShowTerrain::Show);
    Class<MsgLocateCamera>("VizireVA.Zone.ZoneEditor.Plugin.EditorToScene.MsgLocateCamera")
        .Field("X", &MsgLocateCamera::X)
        .Field("Y", &MsgLocateCamera::Y);
    Class<MsgSetTerrainBrush>("VizireVA.Zone.ZoneEditor.Plugin.EditorToScene.MsgSetTerrainBrush")
        .Field("ARGB", &MsgSetTerrainBrush::ARGB)
        .Field("Size", &MsgSetTerrainBrush::Size);
    Class<MsgSetEditorMode>("VizireVA.Zone.ZoneEditor.Plugin.EditorToScene.MsgSetEditorMode")
        .Field("Mode", &MsgSetEditorMode::Mode);
}

}  // namespace tarvex::zone
