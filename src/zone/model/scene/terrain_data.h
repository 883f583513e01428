#pragma once

#include <string>

#include "zone/model/scene/zone_info.h"

namespace tarvex::zone {

/// A scene's ground as designers read it: a line such as `{0,FF,0},` for each row of cells. The binary form holds
/// the grid instead of the text.
class TerrainData : public IExternalizable {
public:
    int XCount = 100;
    int YCount = 100;
    int GridCellW = 32;
    int GridCellH = 32;
    std::string TerrainTextData;  ///< Empty: all walkable.

    /// Parses the text into a new grid, on every call. Throws when rows or cells are missing or malformed.
    Ref<ZoneInfo> ZoneData() const;
    void SetTerrain(const ZoneInfo& grid);

    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

}  // namespace tarvex::zone
