/*
 * Turns the XML tree of a cell project into the image, map, sprite and world sets of a CPJLoader.
 * ProjectReader walks the tree in document order, registers an empty set for each element, sizes
 * its tables from the declared counts and then lets the free functions fill them by index. That
 * order matters: an entry can be stored only once its table has its size. All tables draw on one
 * allowance of entries, which is charged before memory is taken. Errors leave as exceptions, and
 * the sets registered until then stay in the project.
 */
#include "ui/core/cell/cell_file_reader.h"

#include <algorithm>
#include <array>

#include "core/text/format.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/text/xml_document.h"
#include "core/util/numbers.h"
#include "ui/core/cell/cpj_loader.h"

namespace tarvex::ui {
namespace {

/// Table entries that one file may declare. A few bytes can declare any size, so the file's length is no bound.
constexpr int kMaxEntries = 1 << 20;

// ---- Values ----

std::string Text(XmlElement e, std::string_view name) {
    // An attribute that is present but empty passes here. Whether it is acceptable is up to the
    // caller's parsing.
    const auto value = e.Attribute(name);
    if (!value) throw FormatException(FormatText("<{0}> lacks the attribute \"{1}\"", e.Name(), name));
    return std::string(*value);
}

int Int(XmlElement e, std::string_view name) {
    return Parse<int>(Text(e, name));
}
float Real(XmlElement e, std::string_view name) {
    return Parse<float>(Text(e, name));
}
std::string Lines(XmlElement e, std::string_view name) {
    return CPJLoader::GetArray1DLines(Text(e, name));
}

template <class T>
T OptionalValue(XmlElement e, std::string_view name) {
    // The default stands in for a missing attribute, not for a bad one: text that is present still
    // has to parse.
    return e.HasAttribute(name) ? Parse<T>(e.GetAttribute(name)) : T();
}

/// An enumeration member by name or by number.
template <class E, size_t N>
E Enumerator(XmlElement e, std::string_view name, const std::array<std::string_view, N>& names) {
    const std::string text = Text(e, name);
    const auto found = std::ranges::find(names, text);
    // The position in `names` becomes the value, so the names must stand in the order of the
    // enumerators, starting from 0: "C_T" is second among the anchors and gives 1. Other text is
    // read as a number.
    return static_cast<E>(found != names.end() ? found - names.begin() : Parse<uint8_t>(text));
}

/// The first `count` items of a comma list.
template <class T>
std::vector<T> CommaList(std::string_view text, int count) {
    const std::vector<std::string> items = Split(text, ',');
    std::vector<T> values;
    // Too few items make At throw, while surplus ones are ignored: "3,7,9" with a count of 2 gives
    // 3 and 7. A count of 0 or less gives an empty list.
    for (int i = 0; i < count; ++i) values.push_back(Parse<T>(At(items, i)));
    return values;
}

/// The rows of a row list, each read by `readRow` to its length.
template <class ReadRow>
auto Rows(XmlElement e, std::string_view name, const std::vector<int>& lengths, ReadRow readRow) {
    const std::vector<std::string> texts = CPJLoader::GetArray2D(Text(e, name));
    // The call inside decltype is not run. It just supplies the row type, so one function serves
    // rows of numbers and of strings.
    std::vector<decltype(readRow("", 0))> rows(lengths.size());
    for (int i = 0; i < Count(lengths); ++i) {
        // A row of length 0 stays empty and its text is not looked up, so the file may leave out
        // such rows at the end. Lengths of 2 and 0 need one row of text.
        if (lengths[i] > 0) rows[i] = readRow(At(texts, i), lengths[i]);
    }
    return rows;
}

/// The entry of `table` that the element's "index" names.
template <class Table>
auto& Entry(Table& table, XmlElement e) {
    // Returns a reference, so that callers can assign through it. Records are stored as parallel
    // columns, and each column is checked against the same "index".
    return At(table, Int(e, "index"));
}

// ---- Children of images and maps ----

void ReadClip(XmlElement e, ImagesSet& set) {
    // ReadImages has sized the columns by now. A clip that the file leaves out keeps its zero
    // width and so counts as an empty tile.
    Entry(set.ClipsX, e) = Int(e, "x");
    Entry(set.ClipsY, e) = Int(e, "y");
    Entry(set.ClipsW, e) = Int(e, "width");
    Entry(set.ClipsH, e) = Int(e, "height");
    Entry(set.ClipsKey, e) = Text(e, "data");
}

void ReadMapBox(XmlElement e, MapSet& set) {
    // Any type other than "rect" is taken as a line.
    Entry(set.BlocksType, e) = Text(e, "type") == "rect" ? BlockType::CD_TYPE_RECT : BlockType::CD_TYPE_LINE;
    Entry(set.BlocksMask, e) = Int(e, "mask");
    Entry(set.BlocksX1, e) = Int(e, "x1");
    Entry(set.BlocksY1, e) = Int(e, "y1");
    Entry(set.BlocksX2, e) = Int(e, "x2");
    Entry(set.BlocksY2, e) = Int(e, "y2");
    Entry(set.BlocksW, e) = Int(e, "width");
    Entry(set.BlocksH, e) = Int(e, "height");
}

void ReadLayer(XmlElement e, MapSet& set) {
    // One length per row, each the number of columns: a map 3 wide and 2 high gives 3, 3. Every
    // matrix must therefore supply at least that many rows and items.
    const std::vector<int> lengths(set.YCount, set.XCount);
    Entry(set.TerrainTile, e) = Rows(e, "tile_matrix", lengths, CommaList<int>);
    Entry(set.TerrainFlip, e) = Rows(e, "flip_matrix", lengths, CommaList<int>);
    Entry(set.TerrainFlag, e) = Rows(e, "flag_matrix", lengths, CommaList<int>);
}

// ---- Children of sprites ----

void ReadPart(XmlElement e, SpriteSet& set) {
    Entry(set.PartTileID, e) = Int(e, "tile");
    Entry(set.PartX, e) = Real(e, "x");
    Entry(set.PartY, e) = Real(e, "y");
    Entry(set.PartZ, e) = Real(e, "z");
    // Accepted as a number only, unlike the orientation of a world's images, which may also be a
    // name.
    Entry(set.PartTileTrans, e) = static_cast<Trans>(Parse<uint8_t>(Text(e, "trans")));
    Entry(set.PartAlpha, e) = Real(e, "alpha");
    Entry(set.PartRotate, e) = Real(e, "rotate");
    Entry(set.PartScaleX, e) = Real(e, "scaleX");
    Entry(set.PartScaleY, e) = Real(e, "scaleY");
    // The anchors come as a pair. Without "anchorX" both keep the 0 they got from Allocate; with
    // it, "anchorY" is required.
    if (!e.HasAttribute("anchorX")) return;
    Entry(set.PartAnchorX, e) = Real(e, "anchorX");
    Entry(set.PartAnchorY, e) = Real(e, "anchorY");
}

void ReadSpriteBox(XmlElement e, SpriteSet& set) {
    Entry(set.BlocksMask, e) = Int(e, "mask");
    Entry(set.BlocksX1, e) = Real(e, "x1");
    Entry(set.BlocksY1, e) = Real(e, "y1");
    Entry(set.BlocksW, e) = Real(e, "width");
    Entry(set.BlocksH, e) = Real(e, "height");
}

void ReadMembers(XmlElement e, SpriteSet::IndexLists& lists) {
    const int count = Int(e, "data_size");
    // An empty list does not need a "data" attribute, because it is read only for a positive size.
    Entry(lists, e) = CommaList<int16_t>(count > 0 ? Text(e, "data") : "", count);
}

void ReadAnimations(XmlElement e, SpriteSet& set) {
    set.AnimateNames = CPJLoader::GetArray1D(Text(e, "names"), set.AnimateCount);
    // "counts" gives the number of frames of each animation, and these lengths govern every list
    // below. With "4,2" each list has a row of 4 and a row of 2, so the same animation and frame
    // indexes fit them all.
    const std::vector<int> lengths = CommaList<int>(Text(e, "counts"), set.AnimateCount);
    set.FrameAnimate = Rows(e, "animates", lengths, CommaList<int16_t>);
    set.FrameCDMap = Rows(e, "cd_map", lengths, CommaList<int16_t>);
    set.FrameCDAtk = Rows(e, "cd_atk", lengths, CommaList<int16_t>);
    set.FrameCDDef = Rows(e, "cd_def", lengths, CommaList<int16_t>);
    set.FrameCDExt = Rows(e, "cd_ext", lengths, CommaList<int16_t>);
    set.FrameAlpha = Rows(e, "alpha", lengths, CommaList<float>);
    // FrameDatas then keeps the rows that ReadSprite allocated, one per animation, so it can still
    // be indexed by animation.
    if (!e.HasAttribute("fdata")) return;
    set.FrameDatas =
        Rows(e, "fdata", lengths, [](std::string_view row, int count) { return CPJLoader::GetArray1D(row, count); });
}

// ---- Children of worlds ----

template <class Placed>
Placed ReadPlaced(XmlElement e, std::string data) {
    // The data comes from the caller because its attribute has another name in each kind of
    // object, and an event's text is taken without the line conversion.
    Placed object;
    object.Index = Int(e, "index");
    object.X = Int(e, "x");
    object.Y = Int(e, "y");
    object.Data = std::move(data);
    return object;
}

template <class Unit>
Unit ReadUnit(XmlElement e, const std::string& prefix, std::string_view imagesAttribute) {
    // The prefix forms the attribute names: "spr" reads "spr_data" and "spr_name".
    auto unit = ReadPlaced<Unit>(e, Lines(e, prefix + "_data"));
    unit.UnitName = Text(e, prefix + "_name");
    unit.ImagesID = Text(e, imagesAttribute);
    // Unlike the other numbers, a priority that does not parse counts as 0 instead of stopping the
    // load.
    unit.Priority = TryParse<int>(e.GetAttribute("priority")).value_or(0);
    return unit;
}

void ReadWorldObject(XmlElement e, WorldSet& world) {
    static constexpr std::array<std::string_view, 9> kAnchors = {"L_T", "C_T", "R_T", "L_C", "C_C",
                                                                 "R_C", "L_B", "C_B", "R_B"};
    static constexpr std::array<std::string_view, 8> kOrientations = {"NONE",   "R_90",  "R_180",  "R_270",
                                                                      "MIRROR", "MR_90", "MR_180", "MR_270"};
    // Each kind has its own table keyed by index, so a map and a sprite may share a number. Other
    // element names fall through without an error, among them the links, which ReadWorld handles
    // in a second pass.
    const std::string_view kind = e.Name();
    if (kind == "unit_map") {
        auto map = ReadUnit<WorldSet::MapObject>(e, "map", "images");
        map.MapID = Text(e, "id");
        world.Maps.Add(map.Index, map);
    } else if (kind == "unit_sprite") {
        auto sprite = ReadUnit<WorldSet::SpriteObject>(e, "spr", "images");
        sprite.SprID = Text(e, "id");
        sprite.Anim = Int(e, "animate_id");
        sprite.Frame = Int(e, "frame_id");
        world.Sprs.Add(sprite.Index, sprite);
    } else if (kind == "unit_image") {
        auto image = ReadUnit<WorldSet::ImageObject>(e, "img", "id");
        image.TileID = Int(e, "tile_id");
        image.ImgAnchor = Enumerator<ImageAnchor>(e, "anchor", kAnchors);
        image.ImgTrans = Enumerator<ImageTrans>(e, "trans", kOrientations);
        world.Imgs.Add(image.Index, image);
    } else if (kind == "waypoint") {
        const auto point = ReadPlaced<WorldSet::WaypointObject>(e, Lines(e, "path_data"));
        // Way points are stored as Refs so that ReadLink can connect the very objects in the
        // table.
        world.WayPoints.Add(point.Index, MakeRef<WorldSet::WaypointObject>(point));
    } else if (kind == "region") {
        auto region = ReadPlaced<WorldSet::RegionObject>(e, Lines(e, "region_data"));
        region.W = Int(e, "width");
        region.H = Int(e, "height");
        world.Regions.Add(region.Index, region);
    } else if (kind == "event") {
        auto event = ReadPlaced<WorldSet::EventObject>(e, Text(e, "event_data"));
        event.ID = Int(e, "id");
        event.EventName = Text(e, "event_name");
        event.EventFile = Text(e, "event_file");
        world.Events.Add(event.Index, event);
    }
}

void ReadLink(XmlElement e, WorldSet& world) {
    const auto start = world.WayPoints.Get(Int(e, "start"));
    const auto end = world.WayPoints.Get(Int(e, "end"));
    // A link runs one way, from start to end; the way back needs a link of its own. If either
    // point is unknown, the link is dropped silently.
    if (start && end) start->Nexts.Put(end->Index, end);
}

// ---- Sets ----

template <class Set>
Set& AddSet(XmlElement e, HashMap<std::string, Ref<Set>>& table) {
    // The set enters the table before it is filled, and the table's Ref keeps it alive while the
    // caller works with the plain reference.
    Set& set = *table.Add(Text(e, "name"), MakeRef<Set>());
    set.Index = Int(e, "index");
    set.Name = Text(e, "name");
    return set;
}

// Holds what outlasts a single element: the remaining allowance and the image defaults. One reader
// serves one file.
class ProjectReader {
public:
    explicit ProjectReader(CPJLoader& project) : project_(project) {}

    void Read(XmlElement root) {
        for (const XmlElement e : root.Elements()) {
            // Matched in document order, so a default placed after a "resource" element has no
            // effect on the images in it.
            if (e.Name() == "IMAGE_TYPE") imageType_ = Trim(e.InnerText());
            if (e.Name() == "IMAGE_TILE") imageTile_ = Parse<bool>(e.InnerText());
            if (e.Name() == "level") ReadLevel(e);
            if (e.Name() == "resource") ReadResources(e);
        }
    }

private:
    void ReadLevel(XmlElement level) {
        // Each kind of set goes to its own table, so names have to be unique within a kind but not
        // across kinds.
        for (const XmlElement e : level.Elements()) {
            if (e.Name() == "world") ReadWorld(e, AddSet(e, project_.WorldTable));
        }
    }

    void ReadResources(XmlElement resource) {
        for (const XmlElement e : resource.Elements()) {
            if (e.Name() == "images") ReadImages(e, AddSet(e, project_.ImgTable));
            if (e.Name() == "map") ReadMap(e, AddSet(e, project_.MapTable));
            if (e.Name() == "sprite") ReadSprite(e, AddSet(e, project_.SprTable));
        }
    }

    void ReadImages(XmlElement e, ImagesSet& set) {
        set.Count = Int(e, "size");
        // Must come before the loop over the children, since ReadClip stores into these columns by
        // index.
        Allocate(set.Count, set.ClipsX, set.ClipsY, set.ClipsW, set.ClipsH, set.ClipsKey);
        set.Extention = Text(e, "output_file");
        if (set.Extention.empty()) set.Extention = imageType_;
        // Either the set's own output type or the project's default is enough to make the tiles
        // separate files.
        set.IsTiles = Contains(Text(e, "output_type"), "tile") || imageTile_;
        set.TotalW = OptionalValue<int>(e, "all_width");
        set.TotalH = OptionalValue<int>(e, "all_height");
        set.SplitSize = OptionalValue<int>(e, "total_split");
        for (const XmlElement child : e.Elements()) {
            if (child.Name() == "clip") ReadClip(child, set);
            if (child.Name() == "Append") set.AppendData = Lines(child, "data");
        }
    }

    void ReadMap(XmlElement e, MapSet& set) {
        set.ImagesName = Text(e, "images_name");
        set.XCount = Int(e, "xcount");
        set.YCount = Int(e, "ycount");
        set.CellW = Int(e, "cellw");
        set.CellH = Int(e, "cellh");
        set.LayerCount = Int(e, "layer_count");
        Allocate(Int(e, "cd_part_count"), set.BlocksType, set.BlocksMask, set.BlocksX1, set.BlocksY1, set.BlocksX2,
                 set.BlocksY2, set.BlocksW, set.BlocksH);
        // The dimensions are multiplied: 3 layers of 100 rows by 200 columns cost 60,000 entries.
        // A negative count is refused here, before it could become a huge vector size.
        Declare({set.LayerCount, set.YCount, set.XCount});
        // Layers that the file leaves out stay filled with zeros at full size.
        set.TerrainTile.assign(set.LayerCount, std::vector(set.YCount, std::vector<int>(set.XCount)));
        set.TerrainFlip = set.TerrainFlag = set.TerrainTile;
        for (const XmlElement child : e.Elements()) {
            if (child.Name() == "cd_part") ReadMapBox(child, set);
            if (child.Name() == "layer") ReadLayer(child, set);
            if (child.Name() == "Append") set.AppendData = Lines(child, "data");
        }
    }

    void ReadSprite(XmlElement e, SpriteSet& set) {
        set.ImagesName = Text(e, "images_name");
        set.ComplexMode = OptionalValue<bool>(e, "complexMode");
        set.AnimateCount = Int(e, "animate_count");
        Allocate(Int(e, "scene_part_count"), set.PartX, set.PartY, set.PartZ, set.PartTileID, set.PartTileTrans,
                 set.PartAlpha, set.PartRotate, set.PartScaleX, set.PartScaleY, set.PartAnchorX, set.PartAnchorY);
        Allocate(Int(e, "scene_frame_count"), set.Parts);
        Allocate(Int(e, "cd_part_count"), set.BlocksMask, set.BlocksX1, set.BlocksY1, set.BlocksW, set.BlocksH);
        Allocate(Int(e, "cd_frame_count"), set.Blocks);
        // Gives every list a row per animation even if the sprite has no "frames" element.
        Allocate(set.AnimateCount, set.AnimateNames, set.FrameAnimate, set.FrameCDMap, set.FrameCDAtk, set.FrameCDDef,
                 set.FrameCDExt, set.FrameAlpha, set.FrameDatas);
        for (const XmlElement child : e.Elements()) {
            if (child.Name() == "scene_part") ReadPart(child, set);
            if (child.Name() == "scene_frame") ReadMembers(child, set.Parts);
            if (child.Name() == "cd_part") ReadSpriteBox(child, set);
            if (child.Name() == "cd_frame") ReadMembers(child, set.Blocks);
            if (child.Name() == "frames") ReadAnimations(child, set);
            if (child.Name() == "Append") set.AppendData = Lines(child, "data");
        }
    }

    void ReadWorld(XmlElement e, WorldSet& world) {
        world.GridXCount = Int(e, "grid_x_count");
        world.GridYCount = Int(e, "grid_y_count");
        world.GridW = Int(e, "grid_w");
        world.GridH = Int(e, "grid_h");
        world.Width = Int(e, "width");
        world.Height = Int(e, "height");
        world.Data = Lines(e, "data");
        Declare({world.GridXCount, world.GridYCount});
        world.Terrian = {world.GridXCount, world.GridYCount};
        // The terrain is one flat comma list, copied in the grid's own order of iteration. Too few
        // numbers make CommaList throw before anything is copied.
        std::ranges::copy(CommaList<int>(Text(e, "terrain"), Count(world.Terrian)), world.Terrian.begin());
        for (const XmlElement child : e.Elements()) ReadWorldObject(child, world);
        // A link may stand before the way points it joins.
        for (const XmlElement child : e.Elements()) {
            if (child.Name() == "waypoint_link") ReadLink(child, world);
        }
    }

    /// Charges a table with these dimensions to the file's allowance.
    void Declare(std::initializer_list<int> dimensions) {
        int64_t entries = 1;
        for (const int length : dimensions) {
            // A dimension of 0 counts as 1, since the outer vectors take memory even when the rows
            // are empty: 1000 rows of 0 columns cost 1000 entries, not none.
            entries *= std::max(length, 1);
            // Checking after each factor keeps the product from overflowing: it is at most 2^20
            // before the next multiplication by an int, which fits easily in 64 bits.
            if (length < 0 || entries > entriesLeft_) throw FormatException("A cell project's tables are too large");
        }
        entriesLeft_ -= entries;
    }

    template <class... Tables>
    void Allocate(int length, Tables&... tables) {
        // The charge comes first, so a bad length throws before any table grows. The group is
        // charged once for its common length, however many columns it has. New elements are zero
        // or empty.
        Declare({length});
        (tables.resize(length), ...);
    }

    CPJLoader& project_;
    int64_t entriesLeft_ = kMaxEntries;
    // Defaults for the image sets that follow.
    std::string imageType_;
    bool imageTile_ = false;
};

}  // namespace

void ReadCellProject(const XmlNode& root, CPJLoader& project) {
    ProjectReader(project).Read(root);
}

}  // namespace tarvex::ui
