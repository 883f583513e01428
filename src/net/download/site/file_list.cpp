#include "net/download/site/file_list.h"

#include <algorithm>
#include <unordered_map>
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

/// A server need not list the folders of its files, and deleting one of those would take the files along.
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

/// Hands out each local entry at most once, by name. The server's list normally comes in the same order, so one walk
/// serves and only the entries where the lists part are hashed: long lists would miss the processor's cache otherwise.
class LocalEntries {
public:
    explicit LocalEntries(const FileDict& files) : files_(files), next_(files.begin()) {}

    /// Null when there is no such entry, or when it has been taken already.
    const FileChecksum* Take(const std::string& name) {
        if (const auto passed = passedIndex_.find(name); passed != passedIndex_.end()) {
            return std::exchange(passed_[passed->second], nullptr);
        }
        if (!IsNext(name) && !files_.ContainsKey(name)) return nullptr;
        while (next_ != files_.end() && !IsNext(name)) PassNext();
        return next_ == files_.end() ? nullptr : &(next_++)->second;
    }

    /// The entries that nobody took, in their own order.
    FileList TakeRest() {
        while (next_ != files_.end()) PassNext();
        FileList rest;
        for (const FileChecksum*& entry : passed_) {
            if (entry) rest.push_back(*std::exchange(entry, nullptr));
        }
        return rest;
    }

private:
    bool IsNext(const std::string& name) const { return next_ != files_.end() && next_->first == name; }

    void PassNext() {
        passedIndex_.emplace(next_->first, passed_.size());
        passed_.push_back(&(next_++)->second);
    }

    const FileDict& files_;
    FileDict::const_iterator next_;
    std::vector<const FileChecksum*> passed_;
    std::unordered_map<std::string_view, std::size_t> passedIndex_;
};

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
        quoted += c >= 0 && c < ' ' ? fmt::format("\\u{:04x}", int{c}) : std::string(1, c);
    }
    return quoted + '"';
}

FileListChanges CompareFileList(const FileDict& local, std::span<const FileChecksum> server) {
    FileListChanges changes;
    LocalEntries entries(local);
    std::unordered_set<std::string_view> appended;
    for (const FileChecksum& wanted : server) {
        if (const FileChecksum* present = entries.Take(wanted.filename)) {
            if (present->filesize != wanted.filesize || present->md5checksum != wanted.md5checksum) {
                changes.changedFilelist.push_back(wanted);
            }
        } else if (!local.ContainsKey(wanted.filename) && appended.insert(wanted.filename).second) {
            changes.appendFilelist.push_back(wanted);
        }
    }
    changes.deletedFilelist = entries.TakeRest();
    SpareFoldersInUse(changes.deletedFilelist, server);
    return changes;
}

}  // namespace tarvex::net
