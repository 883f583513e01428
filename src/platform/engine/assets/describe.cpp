#include "core/reflection/describe.h"

#include "platform/engine/assets/asset_loaders.h"
#include "platform/engine/assets/bundle.h"
#include "platform/engine/assets/prefab.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/register.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::engine {

void RegisterAssets() {
    Class<Asset>("Engine.Asset").Abstract().Property("Name", &Asset::Name, &Asset::SetName);
    Class<DataAsset, Asset>("Engine.DataAsset").Property("Data", &DataAsset::Data).Property("Text", &DataAsset::Text);
    Class<Prefab, Asset>("Engine.Prefab").Method("Instantiate", &Prefab::Instantiate).Defaults(nullptr);
    Class<Bundle>("Engine.Bundle")
        .Property("Name", &Bundle::Name)
        .Property("Paths", &Bundle::Paths)
        .Property("MainAsset", &Bundle::MainAsset)
        .Method("Load", [](Bundle& self, const std::string& name) { return self.Load(name); })
        .Method("Unload", &Bundle::Unload);
    Class<Resources>("Engine.Resources").Abstract().StaticMethod("Load", [](const std::string& path) {
        return Resources::Instance().Load(path);
    });

    for (const char* suffix : {".prefab", ".scene"}) {
        AssetLoaders::Add(suffix, [](const AssetFile& file) { return MakeRef<Prefab>(file); });
    }
}

}  // namespace tarvex::engine
