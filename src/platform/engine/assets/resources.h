#pragma once

#include "platform/engine/assets/asset_store.h"

namespace tarvex::engine {

/// The assets that ship with the application: the files below one folder, and a few that code makes.
/// Paths are relative to the folder and never lead out of it.
class Resources final : public AssetStore {
public:
    static Resources& Instance();

    /// Lists the folder once; a missing one counts as empty.
    void SetFolder(const std::string& folder);
    /// Offers an asset that `make` builds when it is asked for. It wins over a file.
    void Provide(const std::string& path, std::function<Ref<Asset>()> make);

    /// The files below a folder, in order of path.
    std::vector<Ref<Asset>> LoadAll(const std::string& folder);

    std::string ToString() const override { return "the built-in resources"; }

private:
    std::vector<std::string> Match(std::string_view name) const override;
    Bytes Read(const std::string& path) const override;
    Ref<Asset> Make(const std::string& path) override;

    std::string folder_;
    std::vector<std::string> files_;
    std::map<std::string, std::function<Ref<Asset>()>> provided_;
};

}  // namespace tarvex::engine
