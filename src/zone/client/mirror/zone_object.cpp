/*
 * Holds the shared base of mirrored things: a guarded way back to the layer, the default handling
 * of positions, and decorations that write their blocking into the layer's terrain.
 */
#include "zone/client/mirror/zone_object.h"

#include "zone/client/mirror/zone_layer.h"
#include "zone/model/scene/scene_object_data.h"
#include "zone/model/templates/item_template.h"

namespace tarvex::zone {

ZoneNode::ZoneNode(ZoneLayer& parent, Vector2 position)
    : pos_(position), parent_(&parent), parentAlive_(WeakTo(&parent)), templates_(parent.Templates()) {}

ZoneLayer& ZoneNode::Parent() const {
    return Require(parentAlive_.expired() ? nullptr : parent_);
}

void ZoneObject::SyncPos(std::uint8_t, float x, float y, float z, float direction) {
    Place({x, y}, direction);
    if (Parent().IsSyncZ()) SetZ(z);
}

void ZoneObject::Place(Vector2 position, float direction) {
    pos_ = position;
    SetDirection(direction);
}

std::string ZoneItem::DisplayName() const {
    return Info->Name;
}

ZoneEditorDecoration::ZoneEditorDecoration(Ref<DecorationData> flag, ZoneLayer& parent)
    : ZoneNode(parent, {flag->X, flag->Y}), Data(flag), Name(flag->Name), Enable(flag->Enable), W(flag->W), H(flag->H) {
    // Blocking applies from construction, so the layer must already have its terrain when an
    // enabled or disabled blockable decoration is made.
    DecorationChanged();
}

void ZoneEditorDecoration::DecorationChanged() {
    if (!Data->Blockable) return;
    // The position is the centre, while the terrain calls take a corner: x = 10 with W = 4 starts
    // at 8.
    const float left = pos_.x - W / 2;
    const float top = pos_.y - H / 2;
    if (Enable)
        Parent().FillTerrain(left, top, W, H, Data->BlockValue);
    else
        Parent().ResetTerrain(left, top, W, H);
}

}  // namespace tarvex::zone
