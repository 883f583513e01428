#pragma once

#include <string>
#include <vector>

#include "core/reflection/object.h"
#include "core/util/hash_map.h"
#include "core/util/ref.h"
#include "ui/core/graphics/draw_types.h"

namespace tarvex::ui {

class CPJLoader;
class Graphics;
class Image;
class VertexBuffer;
struct ImagesSet;

/// An image set as drawable tiles; the kinds differ in how the tiles are spread over image files. An atlas owns the
/// images it loads. A tile index outside the set draws nothing and measures 0, and a disposed atlas draws nothing.
class CPJAtlas : public Object {
public:
    /// Makes the kind that the set asks for and loads its images.
    static Ref<CPJAtlas> Create(const Ref<ui::ImagesSet>& set, CPJLoader& loader);

    const Ref<ui::ImagesSet>& ImagesSet() const { return set_; }
    int Count() const;
    /// The tile's rectangle within the whole image of the set.
    Rectangle2D GetClipRect(int index) const;
    float getWidth(int index) const { return GetClipRect(index).width; }
    float getHeight(int index) const { return GetClipRect(index).height; }
    /// Tile 0 stands in for an unknown key.
    int GetIndexByKey(const std::string& key) const { return imageKeys_.Get(key); }

    /// The image that holds the tile, if there is one, and the tile's rectangle in that image.
    virtual Ref<Image> GetTile(int index) const = 0;
    virtual Rectangle2D GetAtlasRegion(int index) const = 0;

    /// Draws a tile with its top-left corner at (x, y). An unknown key draws nothing.
    virtual void render(Graphics& g, int index, float x, float y, Trans trans) const;
    void render(Graphics& g, const std::string& key, float x, float y, Trans trans) const;

    /// Batched drawing. Both throw unless the atlas is one image.
    virtual void begin(Graphics& g) const;
    virtual void addVertex(VertexBuffer& vertices, int index, float x, float y) const;

    void Dispose();

protected:
    explicit CPJAtlas(Ref<ui::ImagesSet> set);

    bool HasTile(int index) const { return index >= 0 && index < Count(); }
    /// Loads the file whose name is the set's followed by `suffix`.
    void AddImage(CPJLoader& loader, const std::string& suffix);
    void AddAbsentImage() { images_.emplace_back(); }
    /// By order of adding; empty outside.
    Ref<Image> ImageAt(int position) const;

private:
    Ref<ui::ImagesSet> set_;
    HashMap<std::string, int> imageKeys_;
    std::vector<Ref<Image>> images_;
};

/// All tiles in one image.
class CPJAtlasGroup : public CPJAtlas {
public:
    CPJAtlasGroup(const Ref<ui::ImagesSet>& set, CPJLoader& loader);

    Ref<Image> GetTile(int /*index*/) const override { return ImageAt(0); }
    Rectangle2D GetAtlasRegion(int index) const override { return GetClipRect(index); }
    void begin(Graphics& g) const override;
    void addVertex(VertexBuffer& vertices, int index, float x, float y) const override;
};

/// One large image cut into square parts. A tile is drawn from the part that holds its top-left corner.
class CPJAtlasSplitGroup : public CPJAtlas {
public:
    CPJAtlasSplitGroup(const Ref<ui::ImagesSet>& set, CPJLoader& loader);

    Ref<Image> GetTile(int index) const override;
    Rectangle2D GetAtlasRegion(int index) const override;

private:
    int splitSize_;
    int columns_;
    int rows_;
};

/// One image for each tile that is not empty.
class CPJAtlasTiles : public CPJAtlas {
public:
    CPJAtlasTiles(const Ref<ui::ImagesSet>& set, CPJLoader& loader);

    Ref<Image> GetTile(int index) const override { return ImageAt(index); }
    Rectangle2D GetAtlasRegion(int index) const override { return {getWidth(index), getHeight(index)}; }
    using CPJAtlas::render;
    void render(Graphics& g, int index, float x, float y, Trans trans) const override;
};

}  // namespace tarvex::ui
