/*
 * Defines the verbs that turn sources into game files. The single-file verbs share one template
 * that hands a source to a builder method and writes the result, while build walks a whole tree
 * and replaces its outputs one by one through a draft file. Arguments are only declared at first;
 * the script key is read from the configuration once an action runs.
 */
#include <filesystem>

#include <fmt/format.h>
#include <unistd.h>

#include "content_builder.h"
#include "core/io/file.h"
#include "core/text/dict_param.h"
#include "core/text/number_text.h"
#include "core/util/cfiles.h"
#include "verb.h"

namespace tarvex::pack {
namespace {

const std::optional<std::string>& ConfigOption(CommandLine& line) {
    return line.Option("--config", "The app configuration, whose ScriptKey enciphers scripts");
}

/// Empty without a configuration.
std::string ScriptKeyIn(const std::optional<std::string>& config) {
    if (!config) return "";
    const std::string text = File::ReadAllText(*config);
    try {
        // Checked on its own first, so that a syntax error can be thrown again with the path of
        // the configuration in front.
        RequireJson(text);
    } catch (const FormatException& error) {
        throw FormatException(*config + ": " + error.what());
    }
    return DictParam(text).GetString("ScriptKey");
}

/// A verb that makes one file of one source.
template <Bytes (ContentBuilder::*kMake)(const ContentBuilder::Path&) const>
Verb::Action OneFile(CommandLine& line) {
    const auto& output = line.Argument("OUT", "The file to write");
    const auto& source = line.Argument("SOURCE", "What to make it of");
    const auto& config = ConfigOption(line);
    // The captures refer to values that the parser keeps, not to locals of this function, so they
    // are still good when the action runs later. The line itself must not be captured, as it is
    // gone by then.
    return [&] { File::WriteAllBytes(output, (ContentBuilder({.scriptKey = ScriptKeyIn(config)}).*kMake)(source)); };
}

// A verb takes a plain function pointer, which can't carry a chosen method along, so the method is
// a template argument and each verb gets a function of its own.
const Verb kBundle("bundle", "Builds a folder of sources into an asset bundle", &OneFile<&ContentBuilder::Bundle>);
const Verb kEncipher("encipher", "Checks and enciphers a Lua script", &OneFile<&ContentBuilder::Script>);
const Verb kLayout("layout", "Writes a layout source as the XML that the game reads",
                   &OneFile<&ContentBuilder::Layout>);
const Verb kRasterise("rasterise", "Draws an SVG picture into a PNG file", &OneFile<&ContentBuilder::Picture>);
const Verb kTexture("texture", "Packs an SVG picture into a G3Z texture container", &OneFile<&ContentBuilder::Texture>);
const Verb kSound("sound", "Plays a score into a WAV file", &OneFile<&ContentBuilder::Sound>);

/// A name for what is not finished yet, free even if another run builds into the same folder. What such a run has left
/// because it was cut short is removed.
std::string DraftIn(const std::string& folder) {
    constexpr std::string_view kDraft = ".draft.";
    // On a first build the folder may not exist yet, and then there is nothing to clear.
    if (std::filesystem::is_directory(folder)) {
        for (const CFiles::Path& file : CFiles::List(folder).files) {
            const std::string name = file.filename();
            if (!name.starts_with(kDraft)) continue;
            // Both kinds of draft give the process number: ".draft.123" and ".draft.123.contents"
            // each lead to "123".
            const CFiles::Path process = CFiles::Path(name.substr(kDraft.size())).stem();
            // A running process has a folder under /proc, so a draft is removed only if its
            // process has ended.
            if (!std::filesystem::exists("/proc" / process)) std::filesystem::remove(file);
        }
    }
    return fmt::format("{}/{}{}", folder, kDraft, getpid());
}

const Verb kBuild("build", "Builds a tree of sources, each by its suffix", [](CommandLine& line) -> Verb::Action {
    const auto& output =
        line.Argument("OUT", "The folder to write into; what earlier builds made there of sources that are gone stays");
    const auto& folder = line.Argument("DIR", "The folder of sources");
    const auto& config = ConfigOption(line);
    const auto& cache = line.Option("--cache", "A folder that keeps what is slow to make from one build to the next");
    const auto& loose = line.Flag("--loose", "Leave what packages and bundles hold as files in folders");
    const auto& date = line.Option(
        "--date", "Seconds since 1970 for what packages hold; the latest wins where two hold the same; by default 0");
    return [&] {
        // The package draft's name is built on this one, as in "OUT/.draft.123.contents", so the
        // same sweep finds it after a run that was cut short.
        const std::string draft = DraftIn(output);
        const ContentBuilder builder({.scriptKey = ScriptKeyIn(config),
                                      .loose = loose,
                                      .date = date ? Parse<std::int64_t>(*date) : 0,
                                      .packageDraft = draft + ".contents",
                                      .cache = BuildCache(cache.value_or(""))});
        builder.BuildFolder(folder, [&](const std::string& path, const auto& write) {
            const std::string file = output + "/" + path;
            CFiles::createFile(file);
            // One draft name serves every file of the run, so these writes must not overlap.
            File::Replace(file, draft, write);
        });
    };
});

}  // namespace
}  // namespace tarvex::pack
