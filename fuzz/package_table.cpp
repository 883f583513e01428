/*
 * Stores the input as a package file, since loading takes a path, then reads the date and data of
 * each entry listed.
 */
#include "core/io/package/mpq_file_system.h"
#include "support/temp_folder.h"

using namespace tarvex;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    // One folder serves the whole run, and each input overwrites the last.
    static const test::TempFolder folder;
    const std::string path = folder.Write("fuzz.mpq", ByteView(data, size));
    try {
        MPQFileSystem files;
        files.load(path);
        for (const MPQFileSystem::Entry& entry : files.listEntrys()) {
            entry->Date().ToString();
            files.getData(entry->Key());
        }
    } catch (const Exception&) {
    }
    return 0;
}
