/*
 * Measures reading from and mounting of package files that are written to a temporary folder
 * first. A read of one 64 KiB entry by its key is compared with a bare pread of the same length
 * from the same file. Mounting is judged by instruction counts at two sizes, where ten times the
 * entries should cost about ten times as much if the growth is linear.
 */
#include <fcntl.h>
#include <fmt/core.h>
#include <unistd.h>

#include "core/io/package/mpq_file_system.h"
#include "core/io/package/package_writer.h"
#include "core/util/scope_exit.h"
#include "support/bench.h"
#include "support/temp_folder.h"

namespace tarvex {
namespace {

std::string KeyOf(int index) {
    return fmt::format("/ui/images/icon_{}.png", index);
}

std::string WritePackage(const test::TempFolder& folder, int entries, std::size_t entrySize) {
    PackageWriter writer;
    for (int i = 0; i < entries; ++i) writer.Add(KeyOf(i), Bytes(entrySize, 7));
    // Named after the number of entries, so that 5000.mpq and 50000.mpq can lie in one folder.
    const std::string path = folder.Path(fmt::format("{}.mpq", entries));
    writer.Save(path);
    return path;
}

TARVEX_BENCH(PackageRead) {
    constexpr std::size_t kSize = 64 * 1024;
    const test::TempFolder folder;
    const std::string path = WritePackage(folder, 1, kSize);
    MPQFileSystem files;
    const std::int64_t start = files.load(path)->TrunkStart();
    const std::string key = KeyOf(0);
    const int descriptor = open(path.c_str(), O_RDONLY);
    // Declared after the folder and so run before the folder's destructor, which then finds the
    // file closed.
    const ScopeExit closeFile([&] { close(descriptor); });

    const auto plainRead = [&] {
        // Allocated anew in each run, so the baseline pays for a buffer as well.
        Bytes buffer(kSize);
        bench::DoNotOptimize(pread(descriptor, buffer.data(), kSize, start));
    };
    bench::Report("core: package read of 64 KiB / pread",
                  bench::Ratio([&] { bench::DoNotOptimize(files.getData(key)); }, plainRead), 1.5);
}

TARVEX_COUNTING_BENCH(PackageMount) {
    const test::TempFolder folder;
    const auto mounting = [&](int entries) {
        // The package is written while the lambda is being made, before counting starts, which
        // leaves just the mount to be counted.
        return bench::Instructions([path = WritePackage(folder, entries, 1)] { MPQFileSystem().load(path); });
    };
    bench::Report("core: instructions of mounting 50,000 entries / 5,000", mounting(50'000) / mounting(5'000), 12);
}

}  // namespace
}  // namespace tarvex
