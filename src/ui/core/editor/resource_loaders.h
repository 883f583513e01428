#pragma once

#include <string>
#include <utility>

#include "core/reflection/object.h"

namespace tarvex::ui {

class CPJResource;
class Image;

/// One resource that layout files name. It is loaded from the path of the first request, and kept until `Dispose`.
/// A loader gives nothing for the kind of resource that it is not.
class AbstractLoader : public Object {
public:
    /// The name as layout files write it.
    const std::string& FileName() const { return fileName_; }

    virtual Ref<Image> GetImage(const std::string& /*filePath*/) { return {}; }
    virtual Ref<CPJResource> GetAtlasResource(const std::string& /*filePath*/) { return {}; }
    virtual void Dispose() = 0;

protected:
    explicit AbstractLoader(std::string fileName) : fileName_(std::move(fileName)) {}

private:
    std::string fileName_;
};

class ImageLoader : public AbstractLoader {
public:
    explicit ImageLoader(std::string fileName) : AbstractLoader(std::move(fileName)) {}

    /// An image that cannot be loaded is tried again at the next request.
    Ref<Image> GetImage(const std::string& filePath) override;
    void Dispose() override;

private:
    Ref<Image> image_;
};

class AtlasLoader : public AbstractLoader {
public:
    explicit AtlasLoader(std::string fileName) : AbstractLoader(std::move(fileName)) {}

    /// Throws when the project cannot be read.
    Ref<CPJResource> GetAtlasResource(const std::string& filePath) override;
    void Dispose() override;

private:
    Ref<CPJResource> project_;
};

}  // namespace tarvex::ui
