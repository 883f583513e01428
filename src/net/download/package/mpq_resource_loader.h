#pragma once

#include "core/io/resource.h"

namespace tarvex {
class MPQFileSystem;
}

namespace tarvex::net {

/// Serves "mpq://" from the packages, "file://" from the disk (as given, else under the root) and "res://" never.
/// A plain path is looked for in the packages and then, only as given, on the disk. Any thread may read.
class MPQResourceLoader final : public IResourceLoader {
public:
    static constexpr std::string_view PREFIX_MPQ = "mpq://";
    static constexpr std::string_view PREFIX_FILE = "file://";
    static constexpr std::string_view PREFIX_RES = "res://";

    /// There may be no packages.
    MPQResourceLoader(std::string root, Ref<const MPQFileSystem> fileSystem)
        : root_(std::move(root)), fileSystem_(std::move(fileSystem)) {}

    std::optional<Bytes> LoadData(const std::string& path) override;
    bool ExistData(const std::string& path) override;

    std::optional<Bytes> TryLoadFromFileSystem(const std::string& path) const;
    bool ExistWithFileSystem(const std::string& path) const;
    std::optional<Bytes> TryLoadFromMPQ(const std::string& key) const;
    bool ExistWithMPQ(const std::string& key) const;

private:
    const std::string root_;
    const Ref<const MPQFileSystem> fileSystem_;
};

}  // namespace tarvex::net
