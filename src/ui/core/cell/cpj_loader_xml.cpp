/*
 * Fills the loader's tables from a cell project in XML and finds its images in the folder of that
 * file.
 */
#include "ui/core/cell/cpj_loader_xml.h"

#include "core/io/resource.h"
#include "core/text/xml_document.h"
#include "ui/core/cell/cell_file_reader.h"
#include "ui/core/graphics/driver.h"

namespace tarvex::ui {
namespace {

Bytes LoadProjectFile(const std::string& path) {
    std::optional<Bytes> data = Resource::LoadData(path);
    if (!data) throw IOException("Cannot read the cell project " + path);
    return std::move(*data);
}

}  // namespace

// The loaded bytes are a temporary that lives until the delegated constructor returns, so the view
// stays valid during parsing.
CPJLoaderXML::CPJLoaderXML(const std::string& path) : CPJLoaderXML(path, LoadProjectFile(path)) {}

CPJLoaderXML::CPJLoaderXML(const std::string& path, ByteView data) : path_(Resource::FormatPath(path)) {
    ReadCellProject(XmlDocument::Parse(data).DocumentElement(), *this);
}

Ref<Image> CPJLoaderXML::LoadImage(const std::string& name) {
    const size_t slash = path_.rfind('/');
    if (slash == std::string::npos) throw IOException("The cell project " + path_ + " has no folder for its images");
    // The slash is kept: for "ui/main.xml", the name "hero.png" gives "ui/hero.png".
    return Driver::Instance().createImage(path_.substr(0, slash + 1) + name);
}

}  // namespace tarvex::ui
