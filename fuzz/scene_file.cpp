#include "core/io/message_factory.h"
#include "core/io/resource.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/plugin/simple_plugin.h"

using namespace tarvex;
using namespace tarvex::zone;

namespace {

/// Serves the input as the XML file if it starts like one, and otherwise as the binary twin.
struct OneFile : IResourceLoader {
    explicit OneFile(ByteView bytes) : bytes(bytes.begin(), bytes.end()) {}

    bool ExistData(const std::string& path) override {
        return path.ends_with(".xml") == AsText(bytes).starts_with('<');
    }
    std::optional<Bytes> LoadData(const std::string& path) override {
        return ExistData(path) ? std::optional(bytes) : std::nullopt;
    }

    Bytes bytes;
};

}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    TemplateManager::setFactory(MakeRef<SimpleInstanceZoneFactory>());
    return 0;
}

// The loader turns every fault into a missing scene, so nothing is caught here.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    Resource::SetLoader(MakeRef<OneFile>(ByteView(data, size)));
    EditorTemplates loader("", TemplateManager::MessageCodec());
    if (const auto scene = loader.LoadScene("1.xml", false, false)) scene->GetStartRegions();
    return 0;
}
