#pragma once

#include <array>
#include <string>

#include "core/reflection/object.h"
#include "zone/model/scene/scene_object_data.h"
#include "zone/model/scene/zone_info.h"
#include "zone/model/templates/item_template.h"
#include "zone/model/templates/unit_info.h"

namespace tarvex::zone {

/// Opens a scene.
class MsgSetScene : public Object {
public:
    std::string ProjectName;
    std::string FileName;
    std::string ResourceDir;
    std::string ResourceProperty;
    Ref<ZoneInfo> Data;
};

/// Places or updates a unit.
class MsgPutUnit : public Object {
public:
    Ref<zone::UnitData> Data;
    Ref<UnitInfo> UnitData;  ///< Its template.
};

/// Places or updates an item.
class MsgPutItem : public Object {
public:
    Ref<ItemData> Data;
    Ref<ItemTemplate> Item;
};

/// Places or updates a way point.
class MsgPutPoint : public Object {
public:
    Ref<PointData> Data;
};

/// Places or updates a region.
class MsgPutRegion : public Object {
public:
    Ref<RegionData> Data;
};

/// Places or updates a decoration.
class MsgPutDecoration : public Object {
public:
    Ref<DecorationData> Data;
};

/// Takes an object off the map.
class MsgRemoveObject : public Object {
public:
    std::string Name;
};

/// Gives an object another name.
class MsgRenameObject : public Object {
public:
    std::string SrcName;
    std::string DstName;
};

/// Selects an object.
class MsgSelectObject : public Object {
public:
    std::string Name;
    bool IsLocateCamera = false;  ///< Also look at it.
};

/// Switches the grid overlay.
class MsgShowTerrain : public Object {
public:
    bool Show = false;
};

/// Points the camera at a zone position.
class MsgLocateCamera : public Object {
public:
    float X = 0;
    float Y = 0;
};

/// Chooses what painting the terrain writes.
class MsgSetTerrainBrush : public Object {
public:
    int ARGB = 0x7F00FF00;
    int Size = 1;

    /// Colour channels from 0 to 1. Packing does not clamp: a value out of range spills into the next channel.
    using Channels = std::array<float, 4>;
    static Channels ToARGB_F(int argb);
    static Channels ToRGBA_F(int argb);
    static int FromARGB_F(const Channels& argb);
    static int FromRGBA_F(const Channels& rgba);
};

/// Switches between placing objects and painting terrain.
class MsgSetEditorMode : public Object {
public:
    static constexpr int MODE_OBJECT = 0;
    static constexpr int MODE_TERRAIN = 1;

    int Mode = MODE_OBJECT;
};

void DescribeEditorToSceneMessages();

}  // namespace tarvex::zone
