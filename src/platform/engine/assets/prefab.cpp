/*
 * Builds trees of entities from a prefab or scene file, once as a trial on loading and again for
 * each instance. The constructor parses the JSON and runs TreeBuilder with a finder that loads the
 * named assets; the recipe keeps both. Instantiate and InstantiateAsScene run TreeBuilder over the
 * same JSON, but take the assets from the recipe. Each tree grows in an Assembly and is handed
 * over only by Finish or FinishAsScene.
 */
#include "platform/engine/assets/prefab.h"

#include <map>

#include <nlohmann/json.hpp>

#include "core/reflection/reflection_util.h"
#include "platform/engine/assets/asset_loaders.h"
#include "platform/engine/assets/fields.h"
#include "platform/engine/scene/assembly.h"

namespace tarvex::engine {
namespace {

/// Builds the tree of one file in two passes: its shape first, so that a field may refer to anything in it.
class TreeBuilder {
public:
    explicit TreeBuilder(Assembly& assembly) : assembly_(assembly) {}

    void Build(const Json& json, FieldReader::AssetFinder findAsset) {
        ReadEntity(json, assembly_.Root());
        const FieldReader reader(assembly_.Root(), std::move(findAsset));
        for (const auto& [component, members] : components_) SetMembers(reader, *component, *members);
    }

private:
    // Attributes are applied first, then components and children are added, whatever their order
    // in the file. The recursion is bounded by the nesting that ParseJson allows.
    void ReadEntity(const Json& json, Entity& entity) {
        if (!json.is_object()) throw FormatException("An entity is written as an object");
        for (const auto& [key, value] : json.items()) ReadAttribute(key, value, entity);
        for (const Json& members : OptionalArray(json, "components")) AddComponent(members, entity);
        for (const Json& child : OptionalArray(json, "children")) ReadEntity(child, assembly_.AddChild(entity));
    }

    static void ReadAttribute(const std::string& key, const Json& value, Entity& entity) {
        if (key == "name") return entity.SetName(value.get<std::string>());
        if (key == "tag") return entity.SetTag(value.get<std::string>());
        // get<int>() would cut 2.5 to 2 without a word, so the conversion is left to Value.
        if (key == "layer") return entity.SetLayer(Value(value.get<double>()).As<int>());
        if (key == "active") return entity.SetActive(value.get<bool>());
        if (key == "position") return entity.SetLocalPosition(ReadVec3(value));
        if (key == "rotation") return entity.SetLocalAngles(ReadVec3(value));
        if (key == "scale") return entity.SetLocalScale(ReadVec3(value));
        // ReadEntity handles these two keys itself. Any other key is an error, so that a misspelt
        // "postion" is reported and not ignored.
        if (key != "components" && key != "children") throw FormatException("An entity has no \"" + key + "\"");
    }

    // When "class" is present it names the type, and "type" is set like any other member.
    // SetMembers asks again, to skip just the key that was used.
    static const char* ClassKey(const Json& members) { return members.contains("class") ? "class" : "type"; }

    void AddComponent(const Json& members, Entity& entity) {
        const Type& type = ReflectionUtil::RequireType(members.at(ClassKey(members)).get<std::string>());
        // Points into the JSON and doesn't copy it, so the parsed tree must stay in place until
        // Build is done.
        components_.emplace_back(&assembly_.AddComponent(entity, type), &members);
    }

    static void SetMembers(const FieldReader& reader, Component& component, const Json& members) {
        try {
            for (const auto& [key, value] : members.items()) {
                if (key != ClassKey(members)) reader.Set(&component, key, value);
            }
        } catch (const std::exception& error) {
            throw FormatException(component.ToString() + ": " + error.what());
        }
    }

    Assembly& assembly_;
    std::vector<std::pair<Component*, const Json*>> components_;
};

}  // namespace

struct Prefab::Recipe {
    Json json;
    /// By name and by the full name of the class asked for.
    std::map<std::pair<std::string, std::string>, Ref<Asset>> assets;

    void Build(Assembly& assembly) const {
        // at() finds each pair, because the trial has walked the same JSON and asked for the same
        // ones. The class is part of the key, as one name may stand for assets of different types.
        TreeBuilder(assembly).Build(
            json, [this](const std::string& name, const Type& type) { return assets.at({name, type.FullName()}); });
    }
};

Prefab::Prefab(const AssetFile& file) : recipe_(std::make_unique<Recipe>()) {
    recipe_->json = ParseJson(file.bytes);
    // A trial instance, which never enters the scene, finds every fault and every asset that the file names.
    Assembly trial;
    TreeBuilder(trial).Build(recipe_->json, [&](const std::string& name, const Type& type) {
        const auto fits = [&](const Asset& asset) { return asset.GetType().IsA(type); };
        return recipe_->assets[{name, type.FullName()}] = file.Dependency(name, fits);
    });
}

// Defined here, where Recipe is complete; unique_ptr could not delete it from the header.
Prefab::~Prefab() = default;

Entity& Prefab::Instantiate(Entity* parent) const {
    Assembly assembly;
    // Set before the build, so that a "name" in the file replaces it.
    assembly.Root().SetName(Name());
    recipe_->Build(assembly);
    return assembly.Finish(parent);
}

void Prefab::InstantiateAsScene() const {
    Assembly assembly;
    recipe_->Build(assembly);
    assembly.FinishAsScene();
}

}  // namespace tarvex::engine
