/*
 * Builds game files from a tree of sources by looking up each name's suffix in one table of rules.
 * Build handles one source and BuildFolder calls it for each child, so the two recurse through
 * plain folders, each level putting its folder's name in front of the paths. Results leave through
 * a Take callback, which lets packages, bundles and programs collect what their folders make
 * before going on. Lua states share one module loader, so Layout and Program set it before they
 * run any Lua.
 */
#include "content_builder.h"

#include <cstdlib>
#include <set>

#include <sqlite3.h>

#include "../../template_list.h"
#include "core/io/file.h"
#include "core/io/memory_stream.h"
#include "core/io/package/package_writer.h"
#include "core/text/json_value.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"
#include "core/text/xml_document.h"
#include "core/util/cfiles.h"
#include "core/util/cmd5.h"
#include "core/util/error.h"
#include "platform/engine/assets/bundle_format.h"
#include "platform/engine/render/picture.h"
#include "platform/lua/lua_state.h"
#include "platform/lua/script_cipher.h"
#include "platform/movie/movie_writer.h"
#include "sound_synth.h"
#include "texture_container.h"

namespace tarvex::pack {
namespace {

using Path = ContentBuilder::Path;

/// Such a file is there for other sources to require, and makes nothing itself.
constexpr std::string_view kSharedModuleSuffix = ".inc.lua";
constexpr const char* kLayoutKit = "kit/build";
constexpr int kMovieFrameRate = 15;

struct Rule {
    enum Source { kFile, kFolder };

    Source source;
    /// In any letter case. The first rule that fits is taken.
    std::string_view suffix;
    /// Replaces the last part of the suffix; null to keep the name.
    const char* newSuffix;
    /// Null for a package, which is not made in one piece.
    Bytes (ContentBuilder::*make)(const Path& source) const;
};

// Order matters: "menu.gui.lua" ends in both ".gui.lua" and ".lua", so the longer suffix must
// stand first, and likewise ".etc.svg" before ".svg".
constexpr Rule kRules[] = {
    {Rule::kFile, ".gui.lua", ".xml", &ContentBuilder::Layout},
    {Rule::kFile, ".lua", ".lue", &ContentBuilder::Script},
    {Rule::kFile, ".etc.svg", ".g3z", &ContentBuilder::Texture},
    {Rule::kFile, ".svg", ".png", &ContentBuilder::Picture},
    {Rule::kFile, ".sound", ".wav", &ContentBuilder::Sound},
    {Rule::kFile, ".list", nullptr, &ContentBuilder::List},
    {Rule::kFile, ".txt", nullptr, &ContentBuilder::Text},
    {Rule::kFile, ".atlas", nullptr, &ContentBuilder::Text},
    {Rule::kFile, ".clip", nullptr, &ContentBuilder::Text},
    {Rule::kFile, ".font", nullptr, &ContentBuilder::Text},
    {Rule::kFile, ".skeleton", nullptr, &ContentBuilder::Text},
    {Rule::kFile, ".xml", nullptr, &ContentBuilder::Xml},
    {Rule::kFile, ".json", nullptr, &ContentBuilder::Json},
    {Rule::kFile, ".prefab", nullptr, &ContentBuilder::Json},
    {Rule::kFile, ".scene", nullptr, &ContentBuilder::Json},
    {Rule::kFile, ".material", nullptr, &ContentBuilder::Json},
    {Rule::kFolder, ".assetBundles", nullptr, &ContentBuilder::Bundle},
    {Rule::kFolder, ".movie", ".ogv", &ContentBuilder::Movie},
    {Rule::kFolder, ".mpq", nullptr, nullptr},
    {Rule::kFolder, ".db", nullptr, &ContentBuilder::Database},
};

bool IsContainer(const Rule& rule) {
    return !rule.make || rule.make == &ContentBuilder::Bundle;
}

// Null means no special treatment: Build then copies a file as it is and walks into a folder. File
// and folder rules are kept apart, so a plain file named "x.db" is not run as SQL.
const Rule* RuleFor(const Path& source, Rule::Source kind) {
    for (const Rule& rule : kRules) {
        if (rule.source == kind && EndsWithIgnoreCase(source.filename().string(), rule.suffix)) return &rule;
    }
    return nullptr;
}

/// What lies in a package has a date, so that it differs from build to build.
bool LiesInPackage(const Path& source) {
    // For "data/ui.mpq/a.xml" it looks at "data/ui.mpq", whose rule has no maker, and answers
    // true. The loop ends at an empty path or at the root.
    for (Path folder = source.parent_path(); folder.has_relative_path(); folder = folder.parent_path()) {
        const Rule* rule = RuleFor(folder, Rule::kFolder);
        if (rule && !rule->make) return true;
    }
    return false;
}

/// Hands a file's content to `convert`, and puts the file's name in front of its error.
template <class Convert>
auto FromFile(const Path& file, Convert convert) {
    const std::string content = File::ReadAllText(file);
    try {
        return convert(content);
    } catch (const Exception& error) {
        throw FormatException(file.string() + ": " + error.what());
    }
}

void RequireUtf8(std::string_view text) {
    if (!IsValidUtf8(text)) throw FormatException("Its text is not saved as UTF-8");
}

template <class Convert>
auto FromText(const Path& file, Convert convert) {
    return FromFile(file, [&](const std::string& text) {
        RequireUtf8(text);
        return convert(text);
    });
}

/// Its text as the game will see it, for a file may declare another encoding.
std::string ReadXml(const std::string& file) {
    std::string text = XmlDocument::Parse(AsBytes(file)).DocumentElement().OuterXml();
    RequireUtf8(text);
    return text;
}

/// What the rasteriser would leave out without a word.
const std::set<std::string_view> kNeverDrawn = {"text", "use", "filter", "clipPath", "mask", "image"};

engine::Picture Rasterise(const Path& file) {
    // Parsing drops the comments, which the rasteriser would draw in part.
    const std::string drawing = FromFile(file, &ReadXml);
    // Each piece starts right behind a "<", so "rect x='1'/>" yields the tag "rect". A closing tag
    // starts with "/" and yields an empty name, which matches nothing.
    for (const std::string& piece : Split(drawing, '<')) {
        const std::string tag = piece.substr(0, piece.find_first_of(" \t\r\n/>"));
        if (kNeverDrawn.contains(tag))
            throw FormatException(fmt::format("{}: A picture cannot have a <{}>", file.string(), tag));
    }
    return engine::Picture::Decode(AsBytes(drawing), file.string());
}

/// From now on `require "a/b"` takes "a/b.lua" from the folder, or "a/b.inc.lua" from there or the nearest one above.
/// The list that it gives grows by each file that is taken.
Ref<std::vector<Path>> RequireFrom(const Path& folder) {
    const auto taken = MakeRef<std::vector<Path>>();
    // Replaces the loader set before, so the call must come just ahead of the Lua code it is meant
    // for. The folder is made absolute because the walk upwards ends where no parent is left, and
    // a relative path would end too early.
    lua::LuaState::SetLoader([start = absolute(folder), taken](const std::string& module) -> std::optional<Bytes> {
        Path file = start / (module + ".lua");
        // For "kit/build" from /a/ui this tries /a/ui/kit/build.lua, /a/ui/kit/build.inc.lua and
        // then /a/kit/build.inc.lua. The root folder itself is not tried.
        for (Path above = start; !exists(file) && above.has_relative_path(); above = above.parent_path()) {
            file = above / (module + std::string(kSharedModuleSuffix));
        }
        if (!exists(file)) return std::nullopt;
        return FromText(taken->emplace_back(file), [](const std::string& text) { return ToBytes(text); });
    });
    return taken;
}

/// A new empty folder, removed with all it holds when this ends.
class ScratchFolder {
public:
    ScratchFolder() : path_(std::filesystem::temp_directory_path() / "tarvex-pack-XXXXXX") {
        // mkdtemp overwrites the X's in place, which is why the path is kept as a string and not
        // as a Path.
        if (!mkdtemp(path_.data())) throw IOException("Cannot create " + path_);
    }
    ScratchFolder(const ScratchFolder&) = delete;
    ScratchFolder& operator=(const ScratchFolder&) = delete;
    ~ScratchFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(path_, ignored);
    }

    Path Root() const { return path_; }

    void Write(const Path& name, std::string_view content) const {
        // Normalising first exposes hidden climbs: "a/../../b" becomes "../b" and is refused,
        // while "a/../b" becomes "b" and passes.
        const Path inside = name.lexically_normal();
        if (inside.empty() || inside.is_absolute() || *inside.begin() == "..") {
            throw FormatException("\"" + name.string() + "\" is no path below the program's own folder");
        }
        File::WriteAllText(Root() / inside, content);
    }

private:
    std::string path_;
};

/// Where a statement begins behind the blanks and comments before it.
std::size_t SkipToStatement(std::string_view sql, std::size_t at) {
    for (;;) {
        // At the end of the text this gives its size, which stops the loop in RunSql. For "-- a\n
        // CREATE" the answer is 7.
        at = std::min(sql.find_first_not_of(" \t\r\n", at), sql.size());
        if (!sql.substr(at).starts_with("--")) return at;
        at = std::min(sql.find('\n', at), sql.size());
    }
}

/// Runs a file's statements. An error names the line: that of the word at fault, or of the statement's beginning.
void RunSql(sqlite3* database, const std::string& sql) {
    for (std::size_t start = 0; (start = SkipToStatement(sql, start)) < sql.size();) {
        const char* end = nullptr;
        sqlite3_stmt* prepared = nullptr;
        // Compiles one statement and points `end` behind it. A null statement without an error, as
        // from a lone block comment, has nothing to step through.
        int status = sqlite3_prepare_v2(database, sql.c_str() + start, -1, &prepared, &end);
        // Read straight after preparing, before another call can replace it. It is -1 when no word
        // is to blame, as after success, and then the statement's start counts. A failure while
        // stepping therefore reports that line.
        const int fault = std::max(sqlite3_error_offset(database), 0);
        const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> statement(prepared, &sqlite3_finalize);
        while (prepared && (status == SQLITE_OK || status == SQLITE_ROW)) status = sqlite3_step(prepared);
        if (status != SQLITE_OK && status != SQLITE_DONE) {
            const auto line = std::ranges::count(std::string_view(sql).substr(0, start + fault), '\n') + 1;
            throw FormatException(fmt::format("line {}: {}", line, sqlite3_errmsg(database)));
        }
        start = static_cast<std::size_t>(end - sql.c_str());
    }
}

}  // namespace

ContentBuilder::Take ContentBuilder::Into(std::vector<BuiltFile>& files) {
    // Keeps a reference, so the vector must outlive the returned function.
    return [&files](const std::string& path, const auto& write) {
        MemoryStream content;
        write(content);
        files.push_back({path, content.ToArray()});
    };
}

void ContentBuilder::BuildFolder(const Path& folder, const Take& take) const {
    std::set<std::string> paths;
    // Catches a clash before anything of the second file is written: "a.svg" and a finished
    // "a.png" in one folder both make "a.png". Paths from subfolders and programs pass through
    // here too.
    const Take takeOnce = [&](const std::string& path, const auto& write) {
        if (!paths.insert(path).second) throw IOException("Two sources make " + (folder / path).string());
        take(path, write);
    };
    const CFiles::Listing listing = CFiles::List(folder);
    for (const Path& file : listing.files) Build(file, takeOnce);
    for (const Path& subFolder : listing.folders) Build(subFolder, takeOnce);
}

void ContentBuilder::Build(const Path& source, const Take& take) const {
    const auto takeBytes = [&](const std::string& path, ByteView content) {
        take(path, [&](Stream& output) { output.Write(content); });
    };
    const bool isFolder = std::filesystem::is_directory(source);
    const Rule* rule = RuleFor(source, isFolder ? Rule::kFolder : Rule::kFile);
    if (rule && settings_.loose && IsContainer(*rule)) rule = nullptr;
    Path name = source.filename();
    if (name.string().ends_with(kSharedModuleSuffix)) return;
    // A program's files take its folder's place: "gen.make" returning "ui/a.txt" gives "ui/a.txt",
    // with no "gen.make" in front.
    if (isFolder && name.extension() == ".make") {
        for (const BuiltFile& file : Program(source)) takeBytes(file.path, file.content);
    } else if (rule && !rule->make) {
        take(name, [&](Stream& output) { WritePackage(source, output); });
    } else if (rule) {
        // Only the last extension changes, so "coin.etc.svg" becomes "coin.etc.g3z".
        if (rule->newSuffix) name.replace_extension(rule->newSuffix);
        takeBytes(name, (this->*rule->make)(source));
    } else if (isFolder) {
        BuildFolder(source, [&](const std::string& path, const auto& write) { take(name / path, write); });
    } else {
        takeBytes(name, File::ReadAllBytes(source));
    }
}

std::vector<BuiltFile> ContentBuilder::Program(const Path& folder) const {
    const Path main = absolute(folder) / "main.lua";
    const std::string cacheName = main.string() + settings_.scriptKey + (settings_.loose ? " loose" : "");
    if (auto kept = settings_.cache.Find(cacheName)) return std::move(*kept);

    const Ref<std::vector<Path>> modules = RequireFrom(folder);
    bool holdsPackage = false;
    std::vector<BuiltFile> built = FromText(main, [&](const std::string& text) {
        lua::LuaState state;
        const auto files = lua::AsTable(state.DoString(text, "main.lua"));
        if (!files) throw FormatException("It must return a table of files");
        // The returned contents are written out as real files because the rules work on paths. The
        // folder must live until BuildFolder below is done, as its destructor deletes them.
        const ScratchFolder sources;
        for (const auto& [name, content] : files->Entries()) {
            sources.Write(name.ToString(), content.ToString());
            holdsPackage |= LiesInPackage(name.ToString());
        }
        std::vector<BuiltFile> made;
        BuildFolder(sources.Root(), Into(made));
        return made;
    });
    // main.lua is read directly and not through the loader, so it has to be added by hand for its
    // changes to void the kept result.
    modules->push_back(main);
    // What lies in a package carries the date of its build, and a kept copy would bring back an
    // old one.
    if (!holdsPackage) settings_.cache.Keep(cacheName, *modules, built);
    return built;
}

Bytes ContentBuilder::Layout(const Path& file) const {
    RequireFrom(file.parent_path());
    return FromText(file, [&](const std::string& text) {
        lua::LuaState state;
        const auto kit = lua::AsFunction(state.Require(kLayoutKit));
        return ToBytes(kit->Call({text, file.filename().string(), settings_.previewLayouts}).ToString());
    });
}

Bytes ContentBuilder::Script(const Path& file) const {
    return FromText(file, [&](const std::string& text) {
        if (settings_.scriptKey.empty()) throw ArgumentException("Scripts need a --config with a ScriptKey");
        lua::LuaState().Compile(text, file.filename());  // Only to refuse one that is not Lua.
        // Takes the first 8 hex digits of the text's hash as a 32-bit number, so "0000002a" gives
        // 42. Since it comes from the text and not from chance, it stays the same for an unchanged
        // script.
        const uint32_t keySuffix = ParseHex(CMD5::CalculateMD5(AsBytes(text)).substr(0, 2 * sizeof(uint32_t)));
        return lua::ScriptCipher(settings_.scriptKey).Encipher(AsBytes(text), keySuffix);
    });
}

Bytes ContentBuilder::Picture(const Path& file) const {
    // Picture and Texture may be given the same drawing, so the kind keeps their entries apart. On
    // a hit the drawing is not checked again, as only one that passed can have made an entry.
    return settings_.cache.Get("png", file, [&] { return Rasterise(file).EncodePng(); });
}

Bytes ContentBuilder::Texture(const Path& file) const {
    return settings_.cache.Get("g3z", file, [&] { return MakeG3Z(Rasterise(file)); });
}

Bytes ContentBuilder::Sound(const Path& file) const {
    return settings_.cache.Get("wav", file, [&] { return FromText(file, &SynthesizeWav); });
}

Bytes ContentBuilder::List(const Path& file) const {
    Text(file);  // Only to refuse one in another encoding.
    const std::string list = TemplateList(file);
    for (const Path& sibling : CFiles::List(file.parent_path()).files) {
        if (sibling.extension() == ".xml" && !Contains("\n" + list, ";" + sibling.stem().string()))
            fmt::print(stderr, "{} is not in its .list, so the game will not load it\n", sibling.string());
    }
    return ToBytes(list);
}

Bytes ContentBuilder::Text(const Path& file) const {
    return FromText(file, [](const std::string& text) { return ToBytes(text); });
}

Bytes ContentBuilder::Xml(const Path& file) const {
    // FromFile and not FromText, because XML may declare an encoding other than UTF-8. The file's
    // own bytes are returned, not the parsed text.
    return FromFile(file, [](const std::string& text) {
        ReadXml(text);  // Only to refuse one that is malformed.
        return ToBytes(text);
    });
}

Bytes ContentBuilder::Json(const Path& file) const {
    return FromText(file, [](const std::string& text) {
        RequireJson(text);  // For the same reason.
        return ToBytes(text);
    });
}

Bytes ContentBuilder::Movie(const Path& folder) const {
    const auto frames = CFiles::List(folder).files;
    if (frames.empty()) throw FormatException(folder.string() + " has no frames");
    // Each frame is drawn when the writer asks for it, so the pictures need not be gathered here
    // first. 45 files make 3 seconds.
    return movie::WriteMovie(static_cast<int>(frames.size()), kMovieFrameRate,
                             [&](int index) { return Rasterise(frames[index]); });
}

Bytes ContentBuilder::Bundle(const Path& folder) const {
    std::vector<BuiltFile> files;
    BuildFolder(folder, Into(files));
    // Adding an empty part and taking the parent strips a trailing slash, so "hero.assetBundles"
    // and "hero.assetBundles/" both give "hero".
    const Path name = (folder / "").parent_path().stem();
    // Brings a file such as "hero.prefab" to the front and leaves the rest in order. With several
    // files of that stem, the first one built stays first.
    std::ranges::stable_partition(files, [&](const BuiltFile& file) { return Path(file.path).stem() == name; });
    engine::BundleWriter bundle;
    for (const BuiltFile& file : files) bundle.Add(file.path, file.content);
    return bundle.Finish();
}

void ContentBuilder::WritePackage(const Path& folder, Stream& output) const {
    PackageWriter package = settings_.packageDraft.empty() ? PackageWriter() : PackageWriter(settings_.packageDraft);
    BuildFolder(folder, [&](const std::string& path, const auto& write) {
        MemoryStream content;
        write(content);
        package.Add("/" + path, content.ToArray(), settings_.date);
    });
    package.WriteTo(output);
}

Bytes ContentBuilder::Database(const Path& folder) const {
    sqlite3* handle = nullptr;
    sqlite3_open(":memory:", &handle);
    const std::unique_ptr<sqlite3, decltype(&sqlite3_close)> database(handle, &sqlite3_close);
    // The files run on one connection, so a later one can use the tables of an earlier one.
    for (const Path& file : CFiles::listAllFiles(folder)) {
        FromText(file, [handle](const std::string& sql) { RunSql(handle, sql); });
    }
    sqlite3_int64 size = 0;
    // SQLite allocates this copy, hence sqlite3_free. The return below copies the bytes out before
    // that happens.
    const std::unique_ptr<uint8_t, decltype(&sqlite3_free)> image(sqlite3_serialize(handle, "main", &size, 0),
                                                                  &sqlite3_free);
    if (!image) throw IOException(folder.string() + " makes no database");
    return {image.get(), image.get() + size};
}

}  // namespace tarvex::pack
