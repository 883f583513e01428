/*
 * Registers the messages that the view sends to the editor with the reflection layer, each under a
 * fixed type name and with its fields by name, and compares painted cells by value.
 * DescribeSceneToEditorMessages ties those strings to the C++ members, so renaming a member leaves
 * the registered name as it was until its string is edited too.
 */
#include "zone/model/editor/scene_to_editor.h"

#include "core/reflection/describe.h"

namespace tarvex::zone {

// The cast gives null both for a null argument and for an object of another type, so either one
// compares unequal instead of failing.
bool RspZoneFlagChanged::Equals(const Object* other) const {
    const auto* cell = dynamic_cast<const RspZoneFlagChanged*>(other);
    return cell && cell->Flag == Flag && cell->SceneX == SceneX && cell->SceneY == SceneY;
}

void DescribeSceneToEditorMessages() {
    Class<RspEditorState>("VizireVA.Zone.ZoneEditor.Plugin.SceneToEditor.RspEditorState")
        .Field("State", &RspEditorState::State);
    Class<RspOnObjectSelected>("VizireVA.Zone.ZoneEditor.Plugin.SceneToEditor.RspOnObjectSelected")
        .Field("Name", &RspOnObjectSelected::Name)
        .Field("Selected", &RspOnObjectSelected::Selected);
    Class<RspObjectPositionChanged>("VizireVA.Zone.ZoneEditor.Plugin.SceneToEditor.RspObjectPositionChanged")
        .Field("Name", &RspObjectPositionChanged::Name)
        .Field("x", &RspObjectPositionChanged::x)
        .Field("y", &RspObjectPositionChanged::y);
    // Carries the same field names as the position message; only the type name tells a size from a
    // position.
    Class<RspObjectSizeChanged>("VizireVA.Zone.ZoneEditor.Plugin.SceneToEditor.RspObjectSizeChanged")
        .Field("Name", &RspObjectSizeChanged::Name)
        .Field("x", &RspObjectSizeChanged::x)
        .Field("y", &RspObjectSizeChanged::y);
    Class<RspObjectDirectionChanged>("VizireVA.Zone.ZoneEditor.Plugin.SceneToEditor.RspObjectDirectionChanged")
        .Field("Name", &RspObjectDirectionChanged::Name)
        .Field("dir", &RspObjectDirectionChanged::dir);
    // Holds just the two names, so the message itself does not say whether the link was made or
    // removed.
    Class<RspPointLinkChanged>("VizireVA.Zone.ZoneEditor.Plugin.SceneToEditor.RspPointLinkChanged")
        .Field("SrcPointName", &RspPointLinkChanged::SrcPointName)
        .Field("DstPointName", &RspPointLinkChanged::DstPointName);
    // The three constructor arguments are taken in the order SceneX, SceneY, Flag.
    Class<RspZoneFlagChanged>("VizireVA.Zone.ZoneEditor.Plugin.SceneToEditor.RspZoneFlagChanged")
        .Constructor<int, int, int>()
        .Field("SceneX", &RspZoneFlagChanged::SceneX)
        .Field("SceneY", &RspZoneFlagChanged::SceneY)
        .Field("Flag", &RspZoneFlagChanged::Flag)
        .Method("Equals", &RspZoneFlagChanged::Equals);
    Class<RspZoneFlagBathChanged>("VizireVA.Zone.ZoneEditor.Plugin.SceneToEditor.RspZoneFlagBathChanged")
        .Field("Flags", &RspZoneFlagBathChanged::Flags);
    Class<RspCameraChanged>("VizireVA.Zone.ZoneEditor.Plugin.SceneToEditor.RspCameraChanged")
        .Field("X", &RspCameraChanged::X)
        .Field("Y", &RspCameraChanged::Y)
        .Field("W", &RspCameraChanged::W)
        .Field("H", &RspCameraChanged::H);
}

}  // namespace tarvex::zone
