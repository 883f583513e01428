#pragma once

#include <string>

#include "core/reflection/object.h"
#include "core/util/bytes.h"

namespace tarvex::engine {

/// Content that entities share: a texture, mesh, clip, prefab and so on. Held in a `Ref`, and freed with its last
/// holder.
class Asset : public Object {
public:
    /// For a loaded asset, its file's name without folder and suffix.
    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }

    std::string ToString() const override { return name_; }

private:
    std::string name_;
};

/// A file as it is: what every file without a loader becomes.
class DataAsset final : public Asset {
public:
    explicit DataAsset(Bytes data) : data_(std::move(data)) {}

    const Bytes& Data() const { return data_; }
    std::string Text() const { return std::string(AsText(data_)); }

private:
    Bytes data_;
};

}  // namespace tarvex::engine
