/*
 * Scans source and script folders as plain text for string literals that name text keys, and
 * checks each against the sample's language tables. The tables are built first, one set of keys
 * per file name prefix. Misses from the whole scan go into one set, so a single failure lists them
 * together.
 */
#include <filesystem>
#include <map>
#include <set>

#include <gmock/gmock.h>

#include "core/io/file.h"
#include "core/text/strings.h"

namespace tarvex::test {
namespace {

namespace fs = std::filesystem;
using Keys = std::set<std::string>;

const fs::path kProject = PROJECT_FOLDER;

/// By the name that a group has in the code.
std::map<std::string, Keys> TextTables() {
    std::map<std::string, Keys> tables;
    for (const auto& file : fs::directory_iterator(kProject / "sample/content/download/mpq/game.mpq/lang")) {
        // Files that share the part before the first underscore fill one set: "ui_a.txt" and
        // "ui_b.txt" both add to "UI".
        const std::string group = Split(file.path().stem().string(), '_').front();
        Keys& keys = tables[ToUpper(group)];
        for (const std::string& line : SplitLines(File::ReadAllText(file.path())))
            keys.insert(Split(line, '=').front());
    }
    return tables;
}

/// `mark` is a whole word, or empty.
std::vector<std::string> LiteralsAfter(const std::string& code, const std::string& mark) {
    std::vector<std::string> literals;
    const std::string start = mark + '"';
    for (size_t at = code.find(start); at != std::string::npos; at = code.find(start, at + 1)) {
        // Keeps the mark a whole word: for "UI, " the text MYUI, "x" is passed over. With an empty
        // mark it also skips a closing quote that follows a letter, as at the end of "r_gold".
        if (at > 0 && (code[at - 1] == '_' || std::isalnum(static_cast<unsigned char>(code[at - 1])))) continue;
        const size_t begin = at + start.size();
        // If no closing quote follows, the count exceeds what is left and substr stops at the end
        // of the text.
        literals.push_back(code.substr(begin, code.find('"', begin) - begin));
    }
    return literals;
}

TEST(SampleTexts, HoldEveryKeyThatTheCodeAsksFor) {
    const std::map<std::string, Keys> tables = TextTables();
    Keys all, missing;
    for (const auto& [group, keys] : tables) all.insert(keys.begin(), keys.end());
    for (const char* folder : {"src/app", "src/game", "sample/content/download/mpq/game.mpq/script"}) {
        for (const auto& file : fs::recursive_directory_iterator(kProject / folder)) {
            if (!file.is_regular_file()) continue;
            const std::string code = File::ReadAllText(file.path());
            for (const auto& [group, keys] : tables) {
                for (const std::string& key : LiteralsAfter(code, group + ", ")) {
                    // A number may follow.
                    const auto next = keys.lower_bound(key);
                    // The lower bound is the first key not less than the literal, so if keys begin
                    // with it, this is one of them: "item_" is met by "item_12".
                    if (next == keys.end() || !next->starts_with(key)) missing.insert(key);
                }
            }
            // Keys of these families are also passed on before they are looked up.
            for (const std::string& key : LiteralsAfter(code, "")) {
                const bool isKey = key.starts_with("r_") || key.starts_with("nettips_") || key.starts_with("network_");
                // No group is known here, so a key in any table will do, but it must match whole.
                if (isKey && !all.contains(key)) missing.insert(key);
            }
        }
    }
    EXPECT_THAT(missing, testing::IsEmpty());
}

}  // namespace
}  // namespace tarvex::test
