/*
 * Takes each line of the input as an entry of a package list and aborts if its key leads out of
 * the save folder.
 */
#include <cstdlib>
#include <filesystem>

#include "core/text/strings.h"
#include "core/util/bytes.h"
#include "core/util/error.h"
#include "net/download/package/mpq_updater.h"

using namespace tarvex;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    for (const std::string& line : Split(AsText({data, size}), '\n')) {
        // Inside the loop, so that a refused line does not keep the next ones from being read.
        try {
            const auto file = net::MPQUpdater::RemoteFileInfo::FromListLine(line);
            const std::string path = std::filesystem::path("/save/" + (file ? file->key : "x")).lexically_normal();
            if (!path.starts_with("/save/")) std::abort();
        } catch (const Exception&) {
        }
    }
    return 0;
}
