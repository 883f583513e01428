#include <array>

#include "net/download/package/zip_entry_stream.h"
#include "support/temp_folder.h"

using namespace tarvex;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static const test::TempFolder folder;
    const std::string path = folder.Write("fuzz.zip", ByteView(data, size));
    try {
        net::ZipEntryStream entry(path);
        std::array<std::uint8_t, 4096> piece;
        // As the updater, which stops where the list says that the file ends.
        for (int i = 0; i < 100 && entry.Read(piece) > 0; ++i) {
        }
    } catch (const Exception&) {
    }
    return 0;
}
