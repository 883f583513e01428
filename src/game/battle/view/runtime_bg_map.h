#pragma once

#include <string>

#include "platform/engine/scene/entity.h"

namespace tarvex::battle {

/// The backdrop behind the developers' test panel. Frame thread only.
class RuntimeBgMap {
public:
    static RuntimeBgMap& Instance();

    /// May be set before the map has been loaded.
    bool Visible() const { return visible_; }
    void SetVisible(bool visible);
    bool IsValidate() const { return static_cast<bool>(map_); }
    /// Replaces another map. It does nothing while that one is there or on its way; an empty name keeps any.
    void PreLoadBgMap(const std::string& resName);

private:
    void OnLoaded(const std::string& resName, engine::Entity* map);

    engine::Handle<engine::Entity> map_;
    std::string resName_;
    bool isLoading_ = false;
    bool visible_ = false;
};

}  // namespace tarvex::battle
