#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/reflection/object.h"
#include "ui/core/cell/world_set.h"

namespace tarvex::ui {

class Image;

/// The sets of one cell project by name, in file order, and the way to its image files.
class CPJLoader : public Object {
public:
    HashMap<std::string, Ref<ImagesSet>> ImgTable;
    HashMap<std::string, Ref<SpriteSet>> SprTable;
    HashMap<std::string, Ref<MapSet>> MapTable;
    HashMap<std::string, Ref<WorldSet>> WorldTable;

    /// `name` is relative to the project file. May give nothing.
    virtual Ref<Image> LoadImage(const std::string& name) = 0;
    virtual void Dispose();

    /// The first set of each kind.
    std::optional<std::string> DefaultImageName() const;
    std::optional<std::string> DefaultSpriteName() const;
    std::optional<std::string> DefaultMapName() const;
    std::optional<std::string> DefaultWorldName() const;

    /// The rows of a row list, which is written "{a,b},{c,d},".
    static std::vector<std::string> GetArray2D(std::string_view text);
    /// The items of a text list, which is written "4,idle,3,run,", up to the first that is empty or unreadable.
    static std::vector<std::string> GetArray1D(std::string_view text);
    /// Exactly `count` items, empty ones too. Throws when the list runs out.
    static std::vector<std::string> GetArray1D(std::string_view text, int count);
    /// The items of a text list, each ended by a line feed.
    static std::string GetArray1DLines(std::string_view text);
};

}  // namespace tarvex::ui
