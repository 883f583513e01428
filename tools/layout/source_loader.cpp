/*
 * Answers a request for a packaged file by building, on demand, the sources that could make it.
 * LoadData turns the path into a place under the package folder, CandidatesFor lists sources from
 * there upwards, and Built runs each once and remembers its files.
 */
#include "source_loader.h"

#include "core/text/strings.h"
#include "core/util/cfiles.h"

namespace tarvex::layout {

std::optional<Bytes> SourceLoader::LoadData(const std::string& path) {
    const Path wanted = (package_ / Path(ReplaceAll(path, "mpq://", "")).relative_path()).lexically_normal();
    for (const Path& source : CandidatesFor(wanted)) {
        for (const pack::BuiltFile& file : Built(source)) {
            if (source.parent_path() / file.path == wanted) return file.content;
        }
    }
    return std::nullopt;
}

std::vector<SourceLoader::Path> SourceLoader::CandidatesFor(const Path& file) const {
    std::vector<Path> sources;
    for (Path folder = file.parent_path(); folder.native().starts_with(package_.native());
         folder = folder.parent_path()) {
        if (!is_directory(folder)) continue;
        const CFiles::Listing listing = CFiles::List(folder);
        for (const Path& each : listing.files) {
            // Stems are compared because building changes the last extension: "menu.gui.lua" makes
            // "menu.gui.xml", and both have the stem "menu.gui".
            if (each.parent_path() / each.stem() == file.parent_path() / file.stem()) sources.push_back(each);
        }
        for (const Path& each : listing.folders) {
            if (each.extension() == ".make") sources.push_back(each);
        }
    }
    return sources;
}

const std::vector<pack::BuiltFile>& SourceLoader::Built(const Path& source) {
    if (!builtBySource_.contains(source)) {
        std::vector<pack::BuiltFile> built;
        builder_.Build(source, pack::ContentBuilder::Into(built));
        // Stored only after a build succeeds, so a source that threw is built again at the next
        // request.
        builtBySource_.emplace(source, std::move(built));
    }
    return builtBySource_.at(source);
}

}  // namespace tarvex::layout
