/*
 * Parses the input as both kinds of list and aborts if a file's download name leads out of its
 * folder, or if the list changes when it is written and read again.
 */
#include "net/download/site/file_list.h"

#include <cstdlib>
#include <filesystem>

#include "core/util/bytes.h"

using namespace tarvex;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::string_view text = AsText({data, size});
    try {
        net::ParseDownloadList(text);
        const net::FileList files = net::ParseFileList(text);
        for (const net::FileChecksum& file : files) {
            // Resolves the dots without touching the disk: "../a" becomes "/a" and fails the
            // check.
            const std::string path = std::filesystem::path("/local/" + file.downloadname()).lexically_normal();
            if (!path.starts_with("/local/")) std::abort();
        }
        // What is stored must read back as the same files.
        if (!net::CompareFileList(net::ParseFileDict(net::LocalListText(files)), files).IsEmpty()) std::abort();
    } catch (const Exception&) {
    }
    return 0;
}
