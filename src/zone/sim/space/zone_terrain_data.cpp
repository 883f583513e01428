/*
 * Starts a zone's ground from the scene's matrix and keeps the cell sizes as floats.
 */
#include "zone/sim/space/zone_terrain_data.h"

#include "zone/model/scene/zone_info.h"

namespace tarvex::zone {

ZoneTerrainData::ZoneTerrainData(const ZoneInfo& info)
    : terrain_(info.TerrainMatrix()),
      cellW_(static_cast<float>(info.GridCellW())),
      cellH_(static_cast<float>(info.GridCellH())) {}

}  // namespace tarvex::zone
