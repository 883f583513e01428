#pragma once

#include "core/util/bytes.h"
#include "ui/core/cell/cpj_loader.h"

namespace tarvex::ui {

/// Reads the XML file of a cell project, whose images lie beside it. A missing or malformed file throws.
class CPJLoaderXML : public CPJLoader {
public:
    explicit CPJLoaderXML(const std::string& path);
    /// Reads `data` as though it were the file at `path`.
    CPJLoaderXML(const std::string& path, ByteView data);

    Ref<Image> LoadImage(const std::string& name) override;

private:
    std::string path_;
};

}  // namespace tarvex::ui
