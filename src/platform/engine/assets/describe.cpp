/*
 * Describes the asset classes to the reflection system and registers the loader for prefab and
 * scene files. Asset comes before DataAsset and Prefab, which name it as their base. No asset is
 * loaded here; the lambdas only hold what is to run later.
 */
#include "core/reflection/describe.h"

#include "platform/engine/assets/asset_loaders.h"
#include "platform/engine/assets/bundle.h"
#include "platform/engine/assets/prefab.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/register.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::engine {
namespace {

template <class T>
void DescribeLoad(const char* name) {
    // Only the type of Result differs from load to load, so one template serves them all.
    Class<Deferred<T>, Request>(name).Property("Result", [](Deferred<T>& self) { return self.Result(); });
}

}  // namespace

void RegisterAssets() {
    Class<Asset>("Engine.Asset").Abstract().Property("Name", &Asset::Name, &Asset::SetName);
    Class<DataAsset, Asset>("Engine.DataAsset").Property("Data", &DataAsset::Data).Property("Text", &DataAsset::Text);
    // A pointer to a method carries no default arguments, so the optional parent has to be stated
    // again.
    Class<Prefab, Asset>("Engine.Prefab").Method("Instantiate", &Prefab::Instantiate).Defaults(nullptr);
    DescribeLoad<Bundle>("Engine.BundleRequest");
    DescribeLoad<Asset>("Engine.AssetRequest");
    Class<Bundle>("Engine.Bundle")
        .StaticMethod("FromFile", &Bundle::FromFile)
        .StaticMethod("FromFileLater", &Bundle::FromFileLater)
        .StaticMethod("FromMemory", &Bundle::FromMemory)
        .Defaults("bundle")
        .Method("LoadLater", [](Bundle& self, const std::string& name) { return self.LoadLater(name); })
        .Property("Name", &Bundle::Name)
        .Property("Paths", &Bundle::Paths)
        .Property("MainAsset", &Bundle::MainAsset)
        .Method("Load", [](Bundle& self, const std::string& name) { return self.Load(name); })
        .Method("Unload", &Bundle::Unload);
    Class<Resources>("Engine.Resources").Abstract().StaticMethod("Load", [](const std::string& path) {
        return Resources::Instance().Load(path);
    });

    // Both suffixes make a Prefab. Whether it becomes one entity or a scene is settled later, by
    // Instantiate or InstantiateAsScene.
    for (const char* suffix : {".prefab", ".scene"}) {
        AssetLoaders::Add(suffix, [](const AssetFile& file) { return MakeRef<Prefab>(file); });
    }
}

}  // namespace tarvex::engine
