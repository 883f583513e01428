/*
 * Reads tables of texts from language files and keeps one for each group. A path is built from
 * group and language, a `PropertyFileEntry` parses the file found there, and the table is stored
 * once the read succeeds. Callers share the stored tables by reference, so a reload also changes
 * the texts for those who already hold one.
 */
#include "app/lang_files.h"

#include "core/io/resource.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"
#include "platform/engine/assets/resources.h"

namespace tarvex::app {
namespace {

// The two strings run in parallel: the letter at an index stands for the character at the same
// index below, as "n" at 5 for the line feed. A new escape has to be added to both at the same
// place.
constexpr std::string_view kEscapeLetters = "\"/\\bfnrt";
constexpr std::string_view kEscapeMeanings = "\"/\\\b\f\n\r\t";

/// An unknown escape disappears, as does a backslash at the very end.
std::string Unescape(std::string_view text) {
    std::string value;
    while (!text.empty()) {
        const size_t backslash = text.find('\\');
        // Without a backslash the position is `npos`, and this copies all the rest.
        value += text.substr(0, backslash);
        if (backslash == std::string_view::npos || backslash + 1 == text.size()) break;
        text.remove_prefix(backslash + 1);
        const size_t known = kEscapeLetters.find(text.front());
        if (known != std::string_view::npos) value += kEscapeMeanings[known];
        // Removes a whole code point, not a byte, so an unknown escape of a multi-byte letter
        // leaves no broken UTF-8 behind. "a\qb" becomes "ab".
        TakeCodePoint(text);
    }
    return value;
}

template <class E>
std::string EnumeratorName(E value) {
    // Describing the enums on first need lets `NameOf` work whether or not `DescribeEnums` has
    // been called before.
    if (!TypeOf<E>().IsDescribed()) LangFileSystem::DescribeEnums();
    return ToValue(value).ToString();
}

}  // namespace

std::string NameOf(LanguageType language) {
    return EnumeratorName(language);
}

std::string NameOf(LangMsgType type) {
    return EnumeratorName(type);
}

bool PropertyFileEntry::Read(const std::string& path) {
    const std::optional<Bytes> file = Resource::LoadData(path);
    if (file) {
        Parse(AsText(*file), path);
    } else {
        EngineLog::Error("Can't load lang file: " + path);
    }
    // True means only that the file was found; it may still have been damaged or without entries.
    return file.has_value();
}

void PropertyFileEntry::LoadInternal(LanguageType language) {
    // For `CN` the folder is "lang/cn". All its files go into this one table, so a key found in
    // two of them keeps the value read first.
    for (const Ref<engine::Asset>& asset : engine::Resources::Instance().LoadAll("lang/" + ToLower(NameOf(language)))) {
        LoadTextAsset(As<engine::DataAsset>(asset).get());
    }
}

bool PropertyFileEntry::LoadTextAsset(const engine::DataAsset* asset) {
    if (asset) Parse(AsText(asset->Data()), asset->Name());
    return asset != nullptr;
}

std::optional<std::string> PropertyFileEntry::Get(const std::string& key) const {
    const std::string* value = properties_.Find(key);
    return value ? std::optional(*value) : std::nullopt;
}

void PropertyFileEntry::Parse(std::string_view file, const std::string& name) {
    if (!IsValidUtf8(file)) EngineLog::Error("The lang file is cut short or is not UTF-8: " + name);
    // The byte order mark has to go before the split, or it would become part of the first key.
    for (const std::string& line : SplitLines(RepairUtf8(WithoutByteOrderMark(file)))) {
        // Only the first "=" separates: "a=b=c" gives key "a" and value "b=c". "a=" stores an
        // empty value, and "=b" stores "b" under the empty key.
        const size_t equals = line.find('=');
        if (equals == std::string::npos) continue;
        std::string key = line.substr(0, equals);
        // This also finds keys from earlier reads, so reading another file into a filled table
        // adds only keys that are new.
        if (properties_.ContainsKey(key)) {
            EngineLog::Warning("LanFileSystem: duplicated key \"" + key + "\"");
        } else {
            properties_.Put(std::move(key), Unescape(std::string_view(line).substr(equals + 1)));
        }
    }
}

// `ParseFilePath` puts these names, in lower case, into file names, so renaming one here changes
// which file is looked for.
void LangFileSystem::DescribeEnums() {
    using L = LanguageType;
    using M = LangMsgType;
    Enum<L>("LanguageType", {{"CN", L::CN},
                             {"EN", L::EN},
                             {"TW", L::TW},
                             {"VN", L::VN},
                             {"KR", L::KR},
                             {"THA", L::THA},
                             {"MAXCOUNT", L::MAXCOUNT}});
    Enum<M>("LangMsgType", {{"INTERNAL", M::INTERNAL},
                            {"MAIN", M::MAIN},
                            {"ROLE", M::ROLE},
                            {"PVE", M::PVE},
                            {"PVP", M::PVP},
                            {"COMMON", M::COMMON},
                            {"CONFIG", M::CONFIG},
                            {"DATA", M::DATA},
                            {"FRAMEWORK", M::FRAMEWORK},
                            {"TEMPLATE", M::TEMPLATE},
                            {"NETWORK", M::NETWORK},
                            {"STORY", M::STORY},
                            {"STATE", M::STATE},
                            {"GUIDE", M::GUIDE},
                            {"BATTLE", M::BATTLE},
                            {"FORMATION", M::FORMATION},
                            {"NETTIPS", M::NETTIPS},
                            {"HERO", M::HERO},
                            {"EQUIP", M::EQUIP},
                            {"FRIEND", M::FRIEND},
                            {"PILLAGE", M::PILLAGE},
                            {"MISSION", M::MISSION},
                            {"VIP", M::VIP},
                            {"MALL", M::MALL},
                            {"RANK", M::RANK},
                            {"PROTOCOL", M::PROTOCOL},
                            {"CONTENT", M::CONTENT}});
}

std::string LangFileSystem::ParseFilePath(LangMsgType type, LanguageType language, const std::string& basePath) {
    // Nothing is inserted after `basePath`, so it must bring its own slash: "lang/" with `MAIN`
    // and `CN` gives "/lang/main_cn.txt". `INTERNAL` gives "lang/internal_cn", with neither
    // leading slash nor extension.
    const std::string name = basePath + ToLower(NameOf(type)) + "_" + ToLower(NameOf(language));
    return type == LangMsgType::INTERNAL ? name : "/" + name + ".txt";
}

std::string LangFileSystem::GetProtocol(LanguageType language, const std::string& basePath) {
    // This text is returned whole, neither parsed into keys nor kept; a missing file gives an
    // empty string.
    return Resource::LoadAllText(ParseFilePath(LangMsgType::PROTOCOL, language, basePath)).value_or("");
}

Ref<PropertyFileEntry> LangFileSystem::GetLangFile(LangMsgType type, LanguageType language,
                                                   const std::string& basePath) {
    // Language and path are ignored for a known group, so a change of language takes effect
    // through `ReloadAll`.
    if (const Ref<PropertyFileEntry>* known = tables_.Find(type)) return *known;
    Ref<PropertyFileEntry> table = MakeRef<PropertyFileEntry>();
    // A table whose read failed belongs to the caller alone, and `ReloadAll` does not reach it.
    if (table->Read(ParseFilePath(type, language, basePath))) tables_.Put(type, table);
    return table;
}

void LangFileSystem::ReloadAll(LanguageType language, const std::string& basePath, bool clear) {
    for (const auto& [type, table] : tables_) {
        // Without clearing, the old texts win over those in the new file, and only missing keys
        // are filled in. A cleared table whose file is missing stays known, and empty.
        if (clear) table->Clear();
        table->Read(ParseFilePath(type, language, basePath));
    }
}

}  // namespace tarvex::app
