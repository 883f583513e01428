/*
 * Looks up the first set name of each kind and parses the list formats of cell project text. Row
 * lists are split at their brackets, while text lists go through a reader that holds a position
 * and hands out one item per call. The two forms of GetArray1D differ in how they end: one stops
 * quietly at the first empty or unreadable item, the other wants an exact count and throws when it
 * falls short.
 */
#include "ui/core/cell/cpj_loader.h"

#include <algorithm>

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"

namespace tarvex::ui {
namespace {

template <class Table>
std::optional<std::string> FirstName(const Table& table) {
    if (table.empty()) return std::nullopt;
    return table.begin()->first;
}

/// Reads a text list, whose lengths count UTF-16 units.
class TextListReader {
public:
    // Converted first because a character outside the basic plane counts as 2 in the lengths, so
    // counting UTF-8 bytes would cut items in the wrong place.
    explicit TextListReader(std::string_view text) : text_(ToUtf16(text)) {}

    /// None when no length can be read.
    std::optional<std::string> Next() {
        // In "4,idle,3,run," this reads "4" and moves to position 2; taking 4 units then gives
        // "idle" and moves to 7. The length alone ends an item, so an item may contain commas.
        // Without a further comma, the rest of the text is tried as the length.
        const auto length = TryParse<int>(Take(std::min(text_.find(u',', position_), text_.size()) - position_));
        if (!length || *length < 0) return std::nullopt;
        return Take(static_cast<size_t>(*length));
    }

private:
    /// Also skips the separator that follows.
    std::string Take(size_t count) {
        const std::u16string_view taken = std::u16string_view(text_).substr(position_, count);
        // Held to the text's size because substr throws for a start beyond the end. At the end,
        // Take gives an empty string, which does not parse as a length.
        position_ = std::min(position_ + taken.size() + 1, text_.size());
        return ToUtf8(taken);
    }

    std::u16string text_;
    size_t position_ = 0;
};

}  // namespace

void CPJLoader::Dispose() {
    ImgTable.Clear();
    SprTable.Clear();
    MapTable.Clear();
    WorldTable.Clear();
}

std::optional<std::string> CPJLoader::DefaultImageName() const {
    return FirstName(ImgTable);
}
std::optional<std::string> CPJLoader::DefaultSpriteName() const {
    return FirstName(SprTable);
}
std::optional<std::string> CPJLoader::DefaultMapName() const {
    return FirstName(MapTable);
}
std::optional<std::string> CPJLoader::DefaultWorldName() const {
    return FirstName(WorldTable);
}

std::vector<std::string> CPJLoader::GetArray2D(std::string_view text) {
    // "{a,b},{c,d}," becomes " a,b}, c,d},", which splits into " a,b" and " c,d". The spaces left
    // by the opening brackets are trimmed below.
    std::vector<std::string> rows = Split(ReplaceAll(text, "{", " "), "},", EmptyPieces::Drop);
    for (std::string& row : rows) row = std::string(Trim(row));
    return rows;
}

std::vector<std::string> CPJLoader::GetArray1D(std::string_view text) {
    std::vector<std::string> items;
    TextListReader reader(text);
    for (auto item = reader.Next(); item && !item->empty(); item = reader.Next()) items.push_back(*item);
    return items;
}

std::vector<std::string> CPJLoader::GetArray1D(std::string_view text, int count) {
    std::vector<std::string> items;
    TextListReader reader(text);
    for (int i = 0; i < count; ++i) {
        const std::optional<std::string> item = reader.Next();
        if (!item) throw FormatException("A text list has fewer than " + NumberText(count) + " items");
        items.push_back(*item);
    }
    return items;
}

std::string CPJLoader::GetArray1DLines(std::string_view text) {
    std::string lines;
    for (const std::string& item : GetArray1D(text)) lines += item + '\n';
    return lines;
}

}  // namespace tarvex::ui
