#include "net/download/site/file_list.h"

#include <algorithm>
#include <unordered_set>
#include <utility>

#include <fmt/format.h>

#include "core/reflection/containers.h"
#include "core/reflection/convert.h"
#include "core/text/json_value.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"

namespace tarvex::net {
namespace {

enum Column : std::size_t { kName, kMd5, kSize, kZipSize, kSuffix };

std::vector<std::string> LinesOf(std::string_view text) {
    return SplitAny(WithoutByteOrderMark(text), "\r\n", EmptyPieces::Drop);
}

/// The elements of a line as texts; none unless it is an array. A null is empty.
std::vector<std::string> ColumnsOf(const std::string& line) {
    const Value json = ParseJson(line).value_or(Value());
    std::vector<std::string> columns;
    if (const JsonList* items = json.To<JsonList>()) {
        for (const Value& item : *items) columns.push_back(item.IsNull() ? "" : item.ToString());
    }
    return columns;
}

FileChecksum ParseEntry(const std::string& line) {
    const std::vector<std::string> columns = ColumnsOf(line);
    if (columns.size() <= kSize) throw FormatException("Not an entry of a file list: " + line);
    FileChecksum entry{columns[kName], columns[kMd5], Parse<std::int64_t>(columns[kSize])};
    if (columns.size() > kZipSize) entry.zipsize = Parse<std::int64_t>(columns[kZipSize]);
    if (columns.size() > kSuffix) entry.suffix = columns[kSuffix];
    if (entry.filesize < 0) throw FormatException("A size is negative: " + line);
    CheckRelativeName(entry.filename);
    if (!entry.suffix.empty()) {
        CheckRelativeName(entry.suffix);
        CheckRelativeName(entry.downloadname());
    }
    return entry;
}

std::string FirstColumns(const FileChecksum& file) {
    return fmt::format("{},{},{}", JsonString(file.filename), JsonString(file.md5checksum), file.filesize);
}

/// The server's list may leave out the folders of its files. Deleting such a folder would delete those files too.
void SpareFoldersInUse(FileList& deleted, std::span<const FileChecksum> server) {
    if (std::ranges::none_of(deleted, &FileChecksum::IsFolder)) return;
    std::unordered_set<std::string_view> inUse;
    for (const FileChecksum& entry : server) {
        const std::string_view name = entry.filename;
        for (std::size_t slash = name.find('/'); slash != name.npos; slash = name.find('/', slash + 1)) {
            inUse.insert(name.substr(0, slash + 1));
        }
    }
    std::erase_if(deleted, [&](const FileChecksum& entry) { return inUse.contains(entry.filename); });
}

/// Hands out each local entry at most once. The server's list normally comes in the same order, so one walk serves and
/// a name is hashed only where the lists part.
class LocalEntries {
public:
    using Entry = FileDict::const_iterator;

    explicit LocalEntries(const FileDict& files) : files_(files), next_(files.begin()), taken_(files.SlotCount()) {}

    /// The dictionary's end when there is no such entry.
    Entry Find(const std::string& name) const {
        // The second try steps over a single file that the server has dropped.
        Entry near = next_;
        for (int tries = 0; tries < 2 && near != files_.end(); ++tries, ++near) {
            if (near->second.filename == name) return near;
        }
        return files_.find(name);
    }

    /// False when it has been taken already.
    bool Take(Entry entry) {
        if (taken_[entry.SlotIndex()]) return false;
        taken_[entry.SlotIndex()] = true;
        WalkTo(entry);
        if (next_ == entry) ++next_;
        return true;
    }

    /// The entries that nobody took, in their own order.
    FileList Rest() {
        WalkTo(files_.end());
        FileList rest;
        for (const Entry entry : passed_) {
            if (!taken_[entry.SlotIndex()]) rest.push_back(entry->second);
        }
        return rest;
    }

private:
    void WalkTo(Entry entry) {
        while (next_.SlotIndex() < entry.SlotIndex()) passed_.push_back(next_++);
    }

    const FileDict& files_;
    Entry next_;
    std::vector<bool> taken_;
    std::vector<Entry> passed_;
};

bool HaveSameContent(const FileChecksum& a, const FileChecksum& b) {
    return a.filesize == b.filesize && a.md5checksum == b.md5checksum;
}

}  // namespace

std::string FileChecksum::downloadname() const {
    return filename + (suffix.empty() ? "" : "_" + suffix) + (IsCompressed() ? kCompressedEnding : "");
}

FileList FileListChanges::Downloads() const {
    FileList files = appendFilelist;
    files.insert(files.end(), changedFilelist.begin(), changedFilelist.end());
    std::erase_if(files, [](const FileChecksum& entry) { return entry.IsFolder(); });
    return files;
}

void CheckRelativeName(std::string_view name) {
    const bool namesTheFolderItself = name.find_first_not_of("./") == name.npos;
    if (namesTheFolderItself || name.starts_with('/') || name.starts_with('\\') || name.find('\0') != name.npos ||
        HasParentSegment(name)) {
        throw FormatException(fmt::format("\"{}\" is not a name inside the folder", name));
    }
}

FileList ParseFileList(std::string_view text) {
    FileList files;
    for (const std::string& line : LinesOf(text)) files.push_back(ParseEntry(line));
    return files;
}

FileDict ParseFileDict(std::string_view text) {
    FileDict files;
    for (const FileChecksum& entry : ParseFileList(text)) {
        if (files.ContainsKey(entry.filename)) throw FormatException(entry.filename + " is listed twice");
        files.Put(entry.filename, entry);
    }
    return files;
}

DownloadList ParseDownloadList(std::string_view text) {
    DownloadList downloads;
    for (const std::string& line : LinesOf(text)) {
        const std::vector<std::string> columns = ColumnsOf(line);
        if (columns.size() <= kMd5 || downloads.ContainsKey(columns[kName])) break;
        downloads.Put(columns[kName], columns[kMd5]);
    }
    return downloads;
}

std::string LocalListText(FileList files) {
    std::ranges::stable_sort(files, {}, &FileChecksum::filename);
    std::string text;
    for (const FileChecksum& file : files) text += fmt::format("[{}]\n", FirstColumns(file));
    return text;
}

std::string ServerListText(std::span<const FileChecksum> files) {
    std::string text;
    for (const FileChecksum& file : files) {
        text += fmt::format("[{},{},{}]\n", FirstColumns(file), file.zipsize, JsonString(file.suffix));
    }
    return text;
}

std::string DownloadListText(const DownloadList& downloads) {
    std::string text;
    for (const auto& [name, md5] : downloads) text += fmt::format("[{},{}]\n", JsonString(name), JsonString(md5));
    return text;
}

std::string JsonString(const std::string& text) {
    std::string quoted = "\"";
    for (const char c : text) {
        if (c == '"' || c == '\\') quoted += '\\';
        quoted += c < ' ' ? fmt::format("\\u{:04x}", int{c}) : std::string(1, c);
    }
    return quoted + '"';
}

FileListChanges CompareFileList(const FileDict& local, std::span<const FileChecksum> server) {
    FileListChanges changes;
    LocalEntries entries(local);
    HashMap<std::string_view, bool> isAppended;
    for (const FileChecksum& wanted : server) {
        const auto present = entries.Find(wanted.filename);
        if (present == local.end()) {
            if (!std::exchange(isAppended[wanted.filename], true)) changes.appendFilelist.push_back(wanted);
        } else if (entries.Take(present) && !HaveSameContent(present->second, wanted)) {
            changes.changedFilelist.push_back(wanted);
        }
    }
    changes.deletedFilelist = entries.Rest();
    SpareFoldersInUse(changes.deletedFilelist, server);
    return changes;
}

}  // namespace tarvex::net
