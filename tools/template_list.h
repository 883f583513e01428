#pragma once

#include "core/io/file.h"
#include "core/text/strings.h"
#include "core/util/cfiles.h"

namespace tarvex {

/// What a source named ".list" stands for. Each folder of the battle data has one, which must name the folder's
/// templates, a line each: "name;id". An empty one stands for all of them.
inline std::string TemplateList(const std::filesystem::path& file) {
    if (std::string text = File::ReadAllText(file); !text.empty()) return text;
    std::vector<std::string> ids;
    for (const std::filesystem::path& sibling : CFiles::List(file.parent_path()).files) {
        if (sibling.extension() == ".xml") ids.push_back(sibling.stem());
    }
    // As numbers, so that 99 comes before 101.
    std::ranges::sort(ids, {}, [](const std::string& id) { return std::pair(id.size(), id); });
    std::string lines;
    for (const std::string& id : ids) lines += id + ";" + id + "\n";
    return lines;
}

}  // namespace tarvex
