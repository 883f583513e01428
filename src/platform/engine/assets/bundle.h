#pragma once

#include "platform/engine/assets/asset_store.h"
#include "platform/engine/assets/bundle_format.h"
#include "platform/engine/request.h"

namespace tarvex::engine {

/// Files that are downloaded and loaded together. Besides by its path, an asset is found by its bare file name.
class Bundle final : public AssetStore {
public:
    /// `name` appears in errors. Throws when the bytes are no sound bundle.
    static Ref<Bundle> FromMemory(Bytes bytes, std::string name = "bundle");
    static Ref<Bundle> FromFile(const std::string& path);
    static Ref<Deferred<Bundle>> FromMemoryLater(Bytes bytes, std::string name = "bundle");
    static Ref<Deferred<Bundle>> FromFileLater(std::string path);

    Bundle(Bytes bytes, std::string name);

    const std::string& Name() const { return name_; }
    size_t Size() const { return bytes_.size(); }
    std::vector<std::string> Paths() const;
    /// That of the first file; empty when there is none.
    Ref<Asset> MainAsset();
    Ref<Deferred<Asset>> LoadLater(std::string name, AssetFilter accepts = {});
    /// Frees the files; the bundle is empty from then on. Assets that were taken out stay usable.
    void Unload();

    std::string ToString() const override { return name_; }

private:
    std::vector<std::string> Match(std::string_view name) const override;
    Bytes Read(const std::string& path) const override;

    std::string name_;
    Bytes bytes_;
    std::vector<BundleEntry> entries_;
};

}  // namespace tarvex::engine
