#pragma once

#include <memory>

#include "platform/engine/assets/asset.h"

namespace tarvex::engine {

class Entity;
struct AssetFile;

/// A tree of entities in a ".prefab" or ".scene" file, from which any number of instances are made:
///
///     {"name": "Tower", "active": true, "layer": 0, "tag": "",
///      "position": [0, 1, 0], "rotation": [0, 90, 0], "scale": [1, 1, 1],
///      "components": [{"type": "Engine.BoxCollider", "Size": [2, 4, 2]}],
///      "children": [{"name": "Flag"}]}
///
/// Every key is optional but a component's "type", which may also be called "class", in case the component has a field
/// "type". Its other keys set its described fields and properties, in the order written; fields.h says how values are
/// spelled. Of a scene file only the children are used.
///
/// Loading checks the whole file and loads the assets that it names, so a prefab outlives its bundle.
class Prefab final : public Asset {
public:
    explicit Prefab(const AssetFile& file);
    ~Prefab() override;

    /// A new instance, placed relative to `parent` as the file says. Without a name of its own it has the prefab's.
    Entity& Instantiate(Entity* parent = nullptr) const;
    void InstantiateAsScene() const;

private:
    struct Recipe;

    std::unique_ptr<Recipe> recipe_;
};

}  // namespace tarvex::engine
