/*
 * Creates, lists and prints packages. Creating reads every file under a folder into a writer and
 * saves once at the end, whereas listing and printing load an existing package first. Failures are
 * thrown and leave the action.
 */
#include <chrono>
#include <cstdio>
#include <filesystem>

#include <fmt/core.h>

#include "core/io/package/mpq_file_system.h"
#include "core/io/package/package_writer.h"
#include "core/text/number_text.h"
#include "core/util/cfiles.h"
#include "verb.h"

namespace tarvex::pack {
namespace {

std::int64_t ModificationDate(const CFiles::Path& file) {
    // The file clock may count from another epoch than 1970, so the time is converted before it is
    // counted.
    const auto written = std::chrono::file_clock::to_sys(std::filesystem::last_write_time(file));
    // Rounds down before 1970 too: half a second before it gives -1, where a cast would give 0.
    return std::chrono::floor<std::chrono::seconds>(written.time_since_epoch()).count();
}

void Create(const std::string& output, const std::string& folder, std::optional<std::int64_t> date) {
    PackageWriter package;
    for (const CFiles::Path& file : CFiles::listAllFiles(folder)) {
        if (CFiles::fileEquals(file, output)) continue;  // Left in the folder by an earlier run.
        // The key is the path below the folder with a slash in front, so "data/a/b.xml" packed
        // from "data" becomes "/a/b.xml".
        Bytes content = File::ReadAllBytes(file.string());
        package.Add("/" + file.lexically_relative(folder).generic_string(), std::move(content),
                    date ? *date : ModificationDate(file));
    }
    package.Save(output);
}

void List(const std::string& package) {
    MPQFileSystem files;
    files.load(package);
    for (const MPQFileSystem::Entry& entry : files.listEntrys()) fmt::print("{}\n", entry->Key());
}

void Cat(const std::string& package, const std::string& key) {
    MPQFileSystem files;
    files.load(package);
    const std::optional<Bytes> content = files.getData(key);
    // Only a missing key is an error; an entry that exists but is empty prints nothing.
    if (!content) throw IOException(fmt::format("There is no {} in {}", key, package));
    if (!content->empty()) std::fwrite(content->data(), 1, content->size(), stdout);
}

const Verb kCreate("create", "Packs a folder, under the keys /relative/path", [](CommandLine& line) -> Verb::Action {
    const auto& output = line.Argument("OUT", "The package to write, named *.mpq");
    const auto& folder = line.Argument("DIR", "The folder to pack");
    const auto& date = line.Option("--date", "Seconds since 1970 for every entry, in place of the files' own dates");
    // The test is whether the option was given, not its value, so "--date 0" dates every entry 0.
    // The text is parsed when the action runs, since it is not filled in yet while the verb is
    // declared.
    return [&] { Create(output, folder, date ? std::optional(Parse<std::int64_t>(*date)) : std::nullopt); };
});

const Verb kList("list", "Prints a package's keys, one a line", [](CommandLine& line) -> Verb::Action {
    const auto& package = line.Argument("PKG", "The package");
    return [&] { List(package); };
});

const Verb kCat("cat", "Prints the bytes of one entry", [](CommandLine& line) -> Verb::Action {
    const auto& package = line.Argument("PKG", "The package");
    const auto& key = line.Argument("KEY", "The entry, as list prints it");
    return [&] { Cat(package, key); };
});

}  // namespace
}  // namespace tarvex::pack
