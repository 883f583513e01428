#include "core/io/package/mpq_file_system.h"

#include "core/text/strings.h"
#include "core/util/cfiles.h"

namespace tarvex {

std::size_t MPQFileSystem::EntryStream::Read(std::span<std::uint8_t> buffer) {
    if (position_ < 0 || position_ > Length() - std::ssize(buffer)) throw IOException("EOF of MPQEntry");
    entry_->fs->Read(*entry_, position_, buffer);
    position_ += std::ssize(buffer);
    return buffer.size();
}

void MPQFileSystem::EntryStream::Write(ByteView) {
    throw NotSupportedException("A package is read-only");
}

std::optional<std::size_t> MPQFileSystem::EntryStream::Remaining() const {
    return position_ < 0 || position_ > Length() ? 0 : static_cast<std::size_t>(Length() - position_);
}

bool MPQFileSystem::init(const std::string& folder) {
    for (const CFiles::Path& file : CFiles::listAllFiles(folder)) {
        if (EndsWithIgnoreCase(file.extension().string(), "mpq")) load(file.string());
    }
    return true;
}

bool MPQFileSystem::init(std::span<const std::string> files) {
    for (const std::string& file : files) {
        if (file.ends_with(".mpq")) load(file);
    }
    return true;
}

Ref<MPQStream> MPQFileSystem::load(const std::string& path) {
    const auto package = MakeRef<MPQStream>(path);
    // The entries of a package share one allocation and its owner count.
    const auto table = MakeRef<std::vector<MPQFileEntry>>();
    if (!package->loadEntrys(*table)) throw Exception("Cannot Init MPQ file : " + path);
    packages_.push_back(package);
    for (MPQFileEntry& entry : *table) putEntry(Ref<MPQFileEntry>(table, &entry));
    return package;
}

bool MPQFileSystem::putEntry(Ref<MPQFileEntry> entry) {
    entry->hash = hashCode(entry->key);
    const Key key{entry->hash, entry->key};
    if (const Entry* held = indexer_.Find(key)) {
        if ((*held)->f_date >= entry->f_date) return false;
        indexer_.Remove(key);  // Its key goes with it.
    }
    indexer_.Add(key, std::move(entry));
    return true;
}

std::int64_t MPQFileSystem::hashCode(std::string_view key) {
    return static_cast<std::int64_t>(std::hash<std::string_view>()(key));
}

std::optional<Bytes> MPQFileSystem::getEntryData(const Entry& entry) const {
    if (!entry) return std::nullopt;
    return entry->fs->ReadAll(*entry);
}

std::unique_ptr<MPQFileSystem::EntryStream> MPQFileSystem::openEntryStream(const Entry& entry) const {
    return entry ? std::make_unique<EntryStream>(entry) : nullptr;
}

void MPQFileSystem::Dispose() {
    indexer_.Clear();
    for (const Ref<MPQStream>& package : packages_) package->Dispose();
    packages_.clear();
}

}  // namespace tarvex
