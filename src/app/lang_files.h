#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/util/hash_map.h"
#include "core/util/ref.h"

namespace tarvex::engine {
class DataAsset;
}

namespace tarvex::app {

enum class LanguageType { CN, EN, TW, VN, KR, THA, MAXCOUNT };

/// The groups of texts; each has a file for each language.
enum class LangMsgType {
    INTERNAL,
    MAIN,
    ROLE,
    PVE,
    PVP,
    COMMON,
    CONFIG,
    DATA,
    FRAMEWORK,
    TEMPLATE,
    NETWORK,
    STORY,
    STATE,
    GUIDE,
    BATTLE,
    FORMATION,
    NETTIPS,
    HERO,
    EQUIP,
    FRIEND,
    PILLAGE,
    MISSION,
    VIP,
    MALL,
    RANK,
    PROTOCOL,
    CONTENT
};

std::string NameOf(LanguageType language);
std::string NameOf(LangMsgType type);

/// A table of texts from "key=value" lines with backslash escapes. Nothing is trimmed, lines without "=" are ignored,
/// and a key keeps its first value. Of a damaged file, what can be read is used and an error names it.
class PropertyFileEntry {
public:
    /// Adds the entries of a resource. False, with an error logged, when it is missing.
    bool Read(const std::string& path);
    /// Adds those of every file in the language's folder of the built-in resources.
    void LoadInternal(LanguageType language);
    /// False for no asset.
    bool LoadTextAsset(const engine::DataAsset* asset);

    std::optional<std::string> Get(const std::string& key) const;
    std::vector<std::string> Keys() const { return properties_.Keys(); }
    void Clear() { properties_.Clear(); }

private:
    void Parse(std::string_view file, const std::string& name);

    HashMap<std::string, std::string> properties_;
};

/// The tables of the groups that have been used. They are kept by group alone, whatever their language.
class LangFileSystem {
public:
    static void DescribeEnums();

    /// "/lang/main_cn.txt"
    static std::string ParseFilePath(LangMsgType type, LanguageType language, const std::string& basePath);
    static std::string GetProtocol(LanguageType language, const std::string& basePath);

    /// Never empty. A missing file gives an empty table and is tried again the next time.
    Ref<PropertyFileEntry> GetLangFile(LangMsgType type, LanguageType language, const std::string& basePath);
    void ReloadAll(LanguageType language, const std::string& basePath, bool clear);

private:
    HashMap<LangMsgType, Ref<PropertyFileEntry>> tables_;
};

}  // namespace tarvex::app
