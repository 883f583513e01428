#include "core/io/package/package_writer.h"

#include <utility>

#include "core/io/byte_order.h"
#include "core/io/file.h"
#include "core/io/package/mpq_stream.h"
#include "core/util/numbers.h"

namespace tarvex {

void PackageWriter::Add(std::string key, Bytes content, std::int64_t date) {
    items_.push_back({std::move(key), std::move(content), date});
}

void PackageWriter::WriteTo(Stream& output) const {
    output.Write(AsBytes(MPQStream::FS_HEAD_START));
    output.Write(AsBytes(MPQStream::VERSION));
    LittleEdian::PutS64(output, 0);
    WriteTable(output);
    output.Write(AsBytes(MPQStream::FS_TRUNK_START));
    for (const Item& item : items_) output.Write(item.content);
    output.Write(AsBytes(MPQStream::FS_END));
    output.Flush();
}

void PackageWriter::WriteTable(Stream& output) const {
    output.Write(AsBytes(MPQStream::FS_ENTRY_START));
    LittleEdian::PutS32(output, Count(items_));
    std::int32_t start = 0;
    for (const Item& item : items_) {
        if (!std::in_range<std::int32_t>(item.content.size() + static_cast<std::size_t>(start))) {
            throw OverflowException("A package holds less than 2 GiB; there is no room for " + item.key);
        }
        // The zeros and empty texts fill fields that no reader uses.
        LittleEdian::PutS64(output, 0);
        LittleEdian::PutS32(output, 0);
        LittleEdian::PutUTF(output, item.key);
        LittleEdian::PutS32(output, 0);
        LittleEdian::PutUTF(output, "");
        LittleEdian::PutS32(output, start);
        LittleEdian::PutS32(output, Count(item.content));
        LittleEdian::PutS64(output, item.date);
        LittleEdian::PutUTF(output, "");
        start += Count(item.content);
    }
}

void PackageWriter::Save(const std::string& path) const {
    File::Replace(path, path + ".part", [this](Stream& file) { WriteTo(file); });
}

}  // namespace tarvex
