/*
 * Gathers entries and writes them out as header, table, data area and end marker. The table comes
 * before the contents and gives their offsets, so contents wait in memory or in the draft file
 * until all sizes are known. Table and contents must follow the same order, that of adding, or the
 * offsets would point at the wrong bytes.
 */
#include "core/io/package/package_writer.h"

#include <filesystem>
#include <utility>

#include "core/io/byte_order.h"
#include "core/io/file.h"
#include "core/io/io_util.h"
#include "core/io/package/mpq_stream.h"
#include "core/util/cfiles.h"
#include "core/util/numbers.h"

namespace tarvex {

// Defined here, like the destructor, because the header only declares FileStream, and unique_ptr
// needs the whole type to delete it.
PackageWriter::PackageWriter() = default;

PackageWriter::PackageWriter(const std::string& draft) {
    CFiles::createFile(draft);
    // Two handles, so that rewinding the reader does not move the place where Add goes on writing.
    draft_ = std::make_unique<FileStream>(draft, FileMode::Create);
    draftToRead_ = std::make_unique<FileStream>(draft, FileMode::Read);
    std::filesystem::remove(draft);  // It lives until both are closed, and nobody has to clean up.
}

PackageWriter::~PackageWriter() = default;

void PackageWriter::Add(std::string key, Bytes content, std::int64_t date) {
    // The size is noted before the content is moved away or goes to the draft.
    items_.push_back({std::move(key), content.size(), date});
    if (draft_) {
        draft_->Write(content);
    } else {
        items_.back().content = std::move(content);
    }
}

void PackageWriter::WriteTo(Stream& output) const {
    output.Write(AsBytes(MPQStream::FS_HEAD_START));
    output.Write(AsBytes(MPQStream::VERSION));
    LittleEdian::PutS64(output, 0);
    WriteTable(output);
    output.Write(AsBytes(MPQStream::FS_TRUNK_START));
    // With a draft these contents are empty and write nothing; the bytes follow from the file.
    for (const Item& item : items_) output.Write(item.content);
    if (draft_) {
        // Without the flush, the reading handle could miss bytes still buffered in the writing
        // one.
        draft_->Flush();
        draftToRead_->SetPosition(0);
        IOUtil::ReadToEnd(*draftToRead_, output);
    }
    output.Write(AsBytes(MPQStream::FS_END));
    output.Flush();
}

void PackageWriter::WriteTable(Stream& output) const {
    output.Write(AsBytes(MPQStream::FS_ENTRY_START));
    LittleEdian::PutS32(output, Count(items_));
    std::int32_t start = 0;
    for (const Item& item : items_) {
        // Tests the end of the item, before the casts to 32 bits. A start of 2147483000 and a size
        // of 700 would end past 2147483647 and throw, with the header and earlier rows already
        // written.
        if (!std::in_range<std::int32_t>(item.size + static_cast<std::size_t>(start))) {
            throw OverflowException("A package holds less than 2 GiB; there is no room for " + item.key);
        }
        // The zeros and empty texts fill fields that no reader uses.
        LittleEdian::PutS64(output, 0);
        LittleEdian::PutS32(output, 0);
        LittleEdian::PutUTF(output, item.key);
        LittleEdian::PutS32(output, 0);
        LittleEdian::PutUTF(output, "");
        LittleEdian::PutS32(output, start);
        LittleEdian::PutS32(output, static_cast<std::int32_t>(item.size));
        LittleEdian::PutS64(output, item.date);
        LittleEdian::PutUTF(output, "");
        // Offsets count from the data area: sizes 10, 20 and 5 start at 0, 10 and 30.
        start += static_cast<std::int32_t>(item.size);
    }
}

void PackageWriter::Save(const std::string& path) const {
    File::Replace(path, path + ".part", [this](Stream& file) { WriteTo(file); });
}

}  // namespace tarvex
