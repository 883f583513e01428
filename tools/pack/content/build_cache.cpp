/*
 * Stores conversion results as files in one folder, in two forms. Get names an entry by its
 * source's content hash, so a changed source simply leads to another entry. Find and Keep name it
 * by a caller's name and put the hashes of the sources inside, which Find compares before it
 * returns the files.
 */
#include "build_cache.h"

#include <fmt/format.h>
#include <unistd.h>

#include "core/io/byte_order.h"
#include "core/io/file.h"
#include "core/io/memory_stream.h"
#include "core/util/cmd5.h"
#include "core/util/numbers.h"

namespace tarvex::pack {
namespace {

using Path = std::filesystem::path;

/// An entry appears whole or not at all, even if builds run side by side or one is interrupted.
void WriteEntry(const Path& entry, ByteView content) {
    // The process id gives each running build its own draft, such as "x.png.4321", so that two
    // never write into the same one.
    const std::string draft = fmt::format("{}.{}", entry.string(), getpid());
    File::Replace(entry, draft, [&](Stream& file) { file.Write(content); });
}

}  // namespace

Bytes BuildCache::Get(std::string_view kind, const Path& source, const std::function<Bytes()>& convert) const {
    if (folder_.empty()) return convert();
    const Path entry = folder_ / fmt::format("{}.{}", CMD5::CalculateFileMD5(source), kind);
    if (exists(entry)) return File::ReadAllBytes(entry);

    Bytes made = convert();
    WriteEntry(entry, made);
    return made;
}

std::optional<std::vector<BuiltFile>> BuildCache::Find(const std::string& name) const {
    if (folder_.empty() || !exists(EntryFor(name))) return std::nullopt;
    MemoryStream entry(File::ReadAllBytes(EntryFor(name)));
    // An entry holds the number of sources, a path and hash for each, then path, size and content
    // per file up to its end. Keep must write in this same order.
    for (int sources = LittleEdian::GetS32(entry); sources > 0; --sources) {
        const Path source = LittleEdian::GetUTF(entry).value_or("");
        if (!exists(source) || LittleEdian::GetUTF(entry) != CMD5::CalculateFileMD5(source)) return std::nullopt;
    }
    std::vector<BuiltFile> files;
    while (entry.Position() < entry.Length()) {
        std::string path = LittleEdian::GetUTF(entry).value_or("");
        const int size = LittleEdian::GetS32(entry);
        const uint8_t* content = entry.Consume(size);
        files.push_back({std::move(path), Bytes(content, content + size)});
    }
    return files;
}

void BuildCache::Keep(const std::string& name, const std::vector<Path>& sources,
                      const std::vector<BuiltFile>& files) const {
    if (folder_.empty()) return;
    MemoryStream entry;
    LittleEdian::PutS32(entry, Count(sources));
    for (const Path& source : sources) {
        LittleEdian::PutUTF(entry, source.string());
        LittleEdian::PutUTF(entry, CMD5::CalculateFileMD5(source));
    }
    for (const BuiltFile& file : files) {
        LittleEdian::PutUTF(entry, file.path);
        LittleEdian::PutS32(entry, Count(file.content));
        entry.Write(file.content);
    }
    WriteEntry(EntryFor(name), entry.View());
}

Path BuildCache::EntryFor(const std::string& name) const {
    // Hashed because a name may hold slashes; the suffix sets these entries apart from those of
    // Get.
    return folder_ / (CMD5::CalculateMD5(AsBytes(name)) + ".files");
}

}  // namespace tarvex::pack
