/*
 * Measures a whole update from a local HTTP server against curl, gunzip and md5sum doing the same
 * downloads, and how the comparison of two file lists grows with their length. The published site
 * is made once; each round of the update or of the tools then starts from an empty target folder.
 * A sampling thread watches the heap during each update.
 */
#include <cstdlib>
#include <filesystem>

#include "net/download/site/site_writer.h"
#include "net/download/update_job.h"
#include "support/bench.h"
#include "support/http/serving.h"
#include "support/temp_folder.h"

namespace tarvex::net {
namespace {

constexpr int kFiles = 500;
constexpr std::size_t kFileSize = 400'000;

/// Files that gzip shrinks to about a half.
FileList PublishNoise(const test::TempFolder& folder) {
    Bytes bytes(kFileSize);
    std::uint32_t state = 1;
    for (int i = 0; i < kFiles; ++i) {
        // Keeps the top four bits of a generator that wraps at 32 bits, so each byte is 0 to 15
        // and carries four bits of noise in eight. The state runs on from file to file, so their
        // contents differ.
        for (std::uint8_t& byte : bytes) byte = (state = state * 1664525 + 1013904223) >> 28;
        folder.Write(fmt::format("content/{}", i), bytes);
    }
    WriteSite(folder.Path("site"), folder.Path("content"), {});
    return ParseFileList(folder.Read("site/filelist.sum"));
}

TARVEX_BENCH(Update) {
    const test::TempFolder folder;
    const FileList files = PublishNoise(folder);
    httplib::Server server;
    server.set_mount_point("/", folder.Path("site"));
    server.set_tcp_nodelay(true);
    const test::Serving serving(server);

    std::int64_t extraHeap = 0;
    const auto update = [&] {
        // Without this, later rounds would find the files of the round before and have little to
        // download.
        std::filesystem::remove_all(folder.Path("local"));
        const std::int64_t before = bench::HeapInUse();
        // Declared before the job, so it is stopped and joined only after the job is destroyed. It
        // alone writes the peak, which is read once it has been joined. A peak shorter than the 5
        // ms pause can be missed.
        const std::jthread sampler([&](std::stop_token stop) {
            for (; !stop.stop_requested(); std::this_thread::sleep_for(std::chrono::milliseconds(5))) {
                extraHeap = std::max(extraHeap, bench::HeapInUse() - before);
            }
        });
        std::atomic<std::int64_t> loaded = 0, total = 0;
        UpdateJob job(folder.Path("local"), loaded, total);
        job.SetWorker({{}, [](auto) { std::abort(); }, [&](auto& name) { return serving.Url("/" + name); }});
        job.CalcChecksum(true, std::nullopt);
        job.Plan(files);
        job.Update();
        job.Decompress();
        job.Verify("1");
    };

    std::string addresses;
    for (const FileChecksum& file : files) addresses += fmt::format("url={}\n", serving.Url("/" + file.downloadname()));
    folder.Write("addresses", addresses);
    const std::string script = fmt::format(
        "cd '{}' && rm -rf plain && mkdir plain && cd plain && curl -sf --remote-name-all -K ../addresses && "
        "gunzip -S .z *.z && md5sum * >/dev/null",
        folder.Path());
    const auto tools = [&] {
        if (std::system(script.c_str()) != 0) throw IOException("The baseline failed");
    };

    bench::Report("download: 200 MB in 500 files / curl, gunzip and md5sum", bench::Ratio(update, tools), 1.5);
    // Must follow the ratio, whose rounds fill in the peak. It is the highest of all rounds.
    bench::Report("download: extra memory in that update, MB", static_cast<double>(extraHeap) / 1e6, 32);
}

TARVEX_COUNTING_BENCH(CompareLists) {
    const auto comparing = [](int entries) {
        FileDict local;
        FileList server;
        for (int i = 0; i < entries; ++i) {
            const FileChecksum file{fmt::format("res/ui/icon_{}.png", i), fmt::format("{:032}", i), i};
            // In every twenty entries one is missing locally, one is missing on the server and one
            // differs in its last field: of 40 to 42, entry 40 is only on the server, 41 only
            // local, and 42 has 0 there instead of 42.
            if (i % 20 != 0) local.Put(file.filename, file);
            if (i % 20 != 1) server.push_back({file.filename, file.md5checksum, i % 20 == 2 ? 0 : i});
        }
        // Copies the lists, which end with this call, and keeps building them out of the count.
        return [local, server] { bench::DoNotOptimize(CompareFileList(local, server)); };
    };
    // Ten times the entries cost about 10 times as much if the work is linear, and about 100 times
    // if it is quadratic.
    bench::Report("download: instructions to compare lists of 50,000 files / 5,000",
                  bench::Instructions(comparing(50'000)) / bench::Instructions(comparing(5'000)), 12);
}

}  // namespace
}  // namespace tarvex::net
