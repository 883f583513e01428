// The readers of atlas and font files, together because JSON is slow to compile.

#include <nlohmann/json.hpp>

#include "core/text/unicode.h"
#include "platform/engine/assets/asset_loaders.h"
#include "platform/engine/assets/fields.h"
#include "platform/engine/render/texture.h"
#include "platform/widgets/font.h"

namespace tarvex::widgets {
namespace {

using engine::Json;
using Four = std::array<float, 4>;

Atlas::Entry ReadEntry(const Json& json, Ref<engine::Texture> texture) {
    const Vec2 whole(texture->Width(), texture->Height());
    // Both keys are optional: without a region the whole texture counts, and without a border all
    // four sides are 0.
    const auto [x, y, width, height] = json.value("region", Four{0, 0, whole.x, whole.y});
    const auto [left, top, right, bottom] = json.value("border", Four{});
    // A region that passes has a size above 0 and fits the texture, so the texture's size is above
    // 0 too and can be divided by below.
    if (x < 0 || y < 0 || width <= 0 || height <= 0 || x + width > whole.x || y + height > whole.y) {
        throw FormatException(json.dump() + " lies outside its texture");
    }
    if (std::min({left, top, right, bottom}) < 0 || left + right > width || top + bottom > height) {
        throw FormatException(json.dump() + " has a border that does not fit");
    }
    // The file counts y from the top, uv from the bottom. In a texture of 64 by 64, the region 0,
    // 0, 48, 32 gives x 0, y 0.5, width 0.75 and height 0.5.
    const Rect uv{x / whole.x, 1 - (y + height) / whole.y, width / whole.x, height / whole.y};
    return {std::move(texture), uv, {width, height}, {left, bottom}, {right, top}};
}

}  // namespace

Atlas::Atlas(const engine::AssetFile& file) try {
    const Json json = engine::ParseJson(file.bytes);
    for (const auto& [name, sprite] : json.at("sprites").items()) {
        // A sprite's own texture goes before the one for the whole file. That one may be missing
        // as long as every sprite names its own; otherwise at throws.
        const Json& texture = (sprite.contains("texture") ? sprite : json).at("texture");
        entries_[name] = ReadEntry(sprite, file.Dependency<engine::Texture>(texture.get<std::string>()));
    }
} catch (const Json::exception& error) {
    // In this handler of a constructor the members are already destroyed, so it may use only the
    // error. It gives JSON errors the same exception type as the checks in ReadEntry.
    throw FormatException(error.what());
}

const Atlas::Entry* Atlas::Find(std::string_view name) const {
    const auto found = entries_.find(name);
    return found == entries_.end() ? nullptr : &found->second;
}

const Atlas::Entry& Atlas::Get(std::string_view name) const {
    const Entry* entry = Find(name);
    if (!entry) throw ArgumentException("The atlas " + Name() + " has no sprite \"" + std::string(name) + "\"");
    return *entry;
}

std::vector<std::string> Atlas::NamesStartingWith(std::string_view prefix) const {
    std::vector<std::string> names;
    // The map is sorted, so names with the same prefix stand together: among "box", "bull",
    // "button" and "crest", "bu" starts at "bull" and stops at "crest". An empty prefix gives all
    // names.
    for (auto each = entries_.lower_bound(prefix); each != entries_.end() && each->first.starts_with(prefix); ++each) {
        names.push_back(each->first);
    }
    return names;
}

Font::Font(const engine::AssetFile& file) try {
    const Json json = engine::ParseJson(file.bytes);
    size_ = std::clamp(json.value("size", size_), 1, device::Font::kMaxSize);
    bold_ = json.value("bold", false);
    italic_ = json.value("italic", false);
    // The bracket operator of a const Json needs the key to exist, hence the check with contains
    // first.
    if (json.contains("color")) ink_ = engine::ReadVec3(json["color"]);
    if (!json.contains("atlas")) return;
    const Ref<Atlas> atlas = file.Dependency<Atlas>(json["atlas"].get<std::string>());
    for (const auto& [key, sprite] : json.at("glyphs").items()) {
        // Only the first code point of a key counts, and an empty key is skipped. TakeCodePoint
        // needs a view that it can change.
        std::string_view character = key;
        if (!character.empty()) pictures_[TakeCodePoint(character)] = atlas->Get(sprite.get<std::string>());
    }
} catch (const Json::exception& error) {
    throw FormatException(error.what());
}

}  // namespace tarvex::widgets
