#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "ui/core/graphics/draw_types.h"

// The image, sprite and map records of a cell project, as the designer's tool wrote them. Indexes stored in them are
// not validated. The accessors throw on a bad index.
namespace tarvex::ui {

struct SetObject {
    int Index = 0;
    std::string Name;

    int getIndex() const { return Index; }
    const std::string& getName() const { return Name; }
};

/// An atlas of tiles, which the tool calls clips. A tile without width is empty.
struct ImagesSet : SetObject {
    int Count = 0;
    std::vector<int> ClipsX, ClipsY, ClipsW, ClipsH;  ///< Pixels within the whole image.
    std::vector<std::string> ClipsKey;
    std::string Extention;  ///< Of the image files, without the dot.
    bool IsTiles = false;   ///< Every tile is a file of its own.
    std::string ImageInfo;
    int TotalW = 0;
    int TotalH = 0;
    int SplitSize = 0;  ///< Side of the square files that a large image is cut into; 0 for one file.
    std::string AppendData;

    int getCount() const { return Count; }
    int getClipX(int i) const;
    int getClipY(int i) const;
    int getClipW(int i) const;
    int getClipH(int i) const;
    const std::string& getClipKey(int i) const;
};

/// A sprite. A part is a placed tile and a part-frame lists the parts drawn together; a collision frame lists boxes.
/// Each frame of an animation names one part-frame, one collision frame of each of four kinds, and an alpha.
struct SpriteSet : SetObject {
    using IndexLists = std::vector<std::vector<int16_t>>;

    std::string ImagesName;
    bool ComplexMode = false;

    // One entry per part.
    std::vector<float> PartX, PartY, PartZ;
    std::vector<int> PartTileID;
    std::vector<Trans> PartTileTrans;
    std::vector<float> PartAlpha, PartRotate, PartScaleX, PartScaleY, PartAnchorX, PartAnchorY;
    IndexLists Parts;  ///< The part-frames.

    // One entry per collision box.
    std::vector<int> BlocksMask;
    std::vector<float> BlocksX1, BlocksY1, BlocksW, BlocksH;
    IndexLists Blocks;  ///< The collision frames.

    // Indexed [animation][frame].
    int AnimateCount = 0;
    std::vector<std::string> AnimateNames;
    IndexLists FrameAnimate, FrameCDMap, FrameCDAtk, FrameCDDef, FrameCDExt;
    std::vector<std::vector<float>> FrameAlpha;
    std::vector<std::vector<std::string>> FrameDatas;  ///< Rows are empty when the file has no frame data.

    std::string AppendData;

    int getPartImageIndex(int anim, int frame, int subpart) const;
    Trans getPartTrans(int anim, int frame, int subpart) const;
    float getPartX(int anim, int frame, int subpart) const;
    float getPartY(int anim, int frame, int subpart) const;
};

enum class BlockType { CD_TYPE_RECT = 1, CD_TYPE_LINE = 2, CD_TYPE_POINT = 3 };

/// A layered tile map.
struct MapSet : SetObject {
    using Terrain = std::vector<std::vector<std::vector<int>>>;  ///< Indexed [layer][row][column].

    std::string ImagesName;
    int XCount = 0;
    int YCount = 0;
    int CellW = 0;
    int CellH = 0;
    int LayerCount = 0;

    // One entry per collision box.
    std::vector<BlockType> BlocksType;
    std::vector<int> BlocksMask, BlocksX1, BlocksY1, BlocksX2, BlocksY2, BlocksW, BlocksH;

    Terrain TerrainTile, TerrainFlip, TerrainFlag;
    std::string AppendData;
};

}  // namespace tarvex::ui
