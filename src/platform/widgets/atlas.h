#pragma once

#include <map>
#include <string>
#include <vector>

#include "platform/engine/assets/asset.h"
#include "platform/widgets/layout.h"

namespace tarvex::engine {
struct AssetFile;
class Texture;
}  // namespace tarvex::engine

namespace tarvex::widgets {

/// Named pictures, from an ".atlas" file:
///
///     {"texture": "skin",
///      "sprites": {"button": {"region": [0, 0, 48, 32], "border": [8, 8, 8, 8]}, "crest": {"texture": "crest"}}}
///
/// A region is x, y, width and height in pixels from the top left corner, and the whole texture unless given. A border
/// (left, top, right, bottom) keeps its size when the sprite is stretched.
class Atlas final : public engine::Asset {
public:
    struct Entry {
        Ref<engine::Texture> texture;
        Rect uv;
        /// In pixels.
        Vec2 size{0};
        Vec2 borderLow{0};   ///< Left and bottom.
        Vec2 borderHigh{0};  ///< Right and top.
    };

    explicit Atlas(const engine::AssetFile& file);

    /// Null for an unknown name.
    const Entry* Find(std::string_view name) const;
    /// Throws for an unknown name.
    const Entry& Get(std::string_view name) const;
    /// In alphabetical order.
    std::vector<std::string> NamesStartingWith(std::string_view prefix) const;

private:
    std::map<std::string, Entry, std::less<>> entries_;
};

}  // namespace tarvex::widgets
