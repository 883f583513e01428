#pragma once

#include <optional>
#include <string>

#include "core/util/bytes.h"
#include "core/util/ref.h"

namespace tarvex {

/// Where resources come from. A missing resource is not an error.
class IResourceLoader {
public:
    virtual ~IResourceLoader() = default;

    virtual std::optional<Bytes> LoadData(const std::string& path) = 0;
    virtual bool ExistData(const std::string& path) = 0;
};

/// Reads plain files: at the path as given, else under the root. There is one root for the process, at first ".".
class DefaultResourceLoader final : public IResourceLoader {
public:
    DefaultResourceLoader() = default;
    explicit DefaultResourceLoader(std::string root) { SetRoot(std::move(root)); }

    static void SetRoot(std::string root);

    std::optional<Bytes> LoadData(const std::string& path) override;
    bool ExistData(const std::string& path) override;
};

/// Finds and reads the game's content. Any thread may use it, as far as the installed loader allows.
class Resource {
public:
    /// Null goes back to a DefaultResourceLoader.
    static void SetLoader(Ref<IResourceLoader> loader);

    static std::optional<Bytes> LoadData(const std::string& path);
    static bool ExistData(const std::string& path);
    /// Bytes that are not UTF-8 become U+FFFD. A byte-order mark stays in the text.
    static std::optional<std::string> LoadAllText(const std::string& path);
    /// Turns backslashes into slashes.
    static std::string FormatPath(std::string path);
};

}  // namespace tarvex
