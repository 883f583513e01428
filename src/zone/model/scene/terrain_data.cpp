/*
 * Converts a scene's ground between the designers' text and a `ZoneInfo` grid. `ZoneData` parses
 * the text and `SetTerrain` prints it, with one line for each y and the x cells inside it. The
 * binary form passes through both: writing parses the text into a grid, and reading prints the
 * received grid back as text.
 */
#include "zone/model/scene/terrain_data.h"

#include <fmt/format.h>

#include "core/io/object_stream.h"
#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/numbers.h"

namespace tarvex::zone {

namespace {

void ParseRow(std::string_view line, int y, Array2D<int>& cells) {
    const auto open = line.find('{');
    const auto close = line.rfind('}');
    // A missing '{' makes `open` npos, the largest value, so `open > close` rejects that line too.
    if (close == line.npos || open > close) throw FormatException(fmt::format("Terrain row {} is not in braces", y));

    const auto pieces = Split(line.substr(open + 1, close - open - 1), ',');
    // `Rows` is the x count here. Surplus cells are ignored, as are surplus lines in `ZoneData`.
    if (Count(pieces) < cells.Rows()) throw FormatException(fmt::format("Terrain row {} is too short", y));
    for (int x = 0; x < cells.Rows(); ++x) cells.At(x, y) = static_cast<int>(ParseHex(Trim(pieces[x])));
}

}  // namespace

Ref<ZoneInfo> TerrainData::ZoneData() const {
    auto grid = MakeRef<ZoneInfo>(XCount, YCount, GridCellW, GridCellH);
    if (TerrainTextData.empty()) return grid;

    // `SetTerrain` begins the text with a line break, which untrimmed would give an empty first
    // row and shift the rest.
    const auto lines = Split(Trim(TerrainTextData), '\n');
    if (Count(lines) < YCount) throw FormatException(fmt::format("Terrain has {} of {} rows", lines.size(), YCount));
    for (int y = 0; y < YCount; ++y) ParseRow(lines[y], y, grid->TerrainMatrix());
    return grid;
}

void TerrainData::SetTerrain(const ZoneInfo& grid) {
    const auto& cells = grid.TerrainMatrix();
    XCount = cells.Rows();
    YCount = cells.Columns();
    GridCellW = grid.GridCellW();
    GridCellH = grid.GridCellH();

    TerrainTextData = "\n";
    for (int y = 0; y < YCount; ++y) {
        TerrainTextData += '{';
        for (int x = 0; x < XCount; ++x) {
            if (x > 0) TerrainTextData += ',';
            // Through unsigned, a cell of -1 prints as FFFFFFFF instead of -1.
            fmt::format_to(std::back_inserter(TerrainTextData), "{:X}", static_cast<std::uint32_t>(cells.At(x, y)));
        }
        TerrainTextData += "},\n";
    }
}

void TerrainData::WriteExternal(IOutputStream& output) const {
    // `ZoneData` runs before `Put` is entered, so malformed text throws before any of these values
    // is written.
    output.Put(XCount, YCount, GridCellW, GridCellH, ZoneData());
}

void TerrainData::ReadExternal(IInputStream& input) {
    // The grid has these four numbers too, and `SetTerrain` takes them from there.
    input.Get(XCount, YCount, GridCellW, GridCellH);
    const auto grid = input.GetExt<ZoneInfo>();
    if (!grid) throw IOException("Terrain has no grid");
    SetTerrain(*grid);
}

void TerrainData::Describe() {
    using T = TerrainData;
    Class<T, IExternalizable>("VizireVA.Zone.ZoneEditor.TerrainData")
        .TypeId(0x4310)
        .Field("XCount", &T::XCount)
        .Field("YCount", &T::YCount)
        .Field("GridCellW", &T::GridCellW)
        .Field("GridCellH", &T::GridCellH)
        .Field("TerrainTextData", &T::TerrainTextData)
        .Property("ZoneData", &T::ZoneData)
        .Method("SetTerrain", &T::SetTerrain);
}

}  // namespace tarvex::zone
