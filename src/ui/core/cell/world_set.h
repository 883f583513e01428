#pragma once

#include <string>

#include "core/reflection/array.h"
#include "core/util/hash_map.h"
#include "core/util/ref.h"
#include "ui/core/cell/cell_sets.h"

namespace tarvex::ui {

/// A world of a cell project: objects placed on a terrain grid, each kind keyed by its `Index`.
struct WorldSet : SetObject {
    struct PlacedObject {
        int Index = 0;
        int X = 0;
        int Y = 0;
        std::string Data;
    };
    /// A placed map, sprite or tile. `UnitName` names the set it shows.
    struct UnitObject : PlacedObject {
        std::string UnitName;
        std::string ImagesID;
        int Priority = 0;
    };
    struct MapObject : UnitObject {
        std::string MapID;
    };
    struct SpriteObject : UnitObject {
        std::string SprID;
        int Anim = 0;
        int Frame = 0;
    };
    struct ImageObject : UnitObject {
        int TileID = 0;
        ImageAnchor ImgAnchor = ImageAnchor::L_T;
        ImageTrans ImgTrans = ImageTrans::NONE;
    };
    struct WaypointObject : PlacedObject {
        HashMap<int, Weak<WaypointObject>> Nexts;  ///< One-way links.
    };
    struct RegionObject : PlacedObject {
        int W = 0;
        int H = 0;
    };
    struct EventObject : PlacedObject {
        int64_t ID = 0;
        std::string EventName;
        std::string EventFile;
    };

    int GridXCount = 0;
    int GridYCount = 0;
    int GridW = 0;
    int GridH = 0;
    int Width = 0;
    int Height = 0;
    HashMap<int, MapObject> Maps;
    HashMap<int, SpriteObject> Sprs;
    HashMap<int, ImageObject> Imgs;
    HashMap<int, Ref<WaypointObject>> WayPoints;
    HashMap<int, RegionObject> Regions;
    HashMap<int, EventObject> Events;
    std::string Data;
    Array2D<int> Terrian;  ///< Indexed by x, then y.

    int getTerrainCell(int gridX, int gridY) const { return Terrian.At(gridX, gridY); }
};

}  // namespace tarvex::ui
