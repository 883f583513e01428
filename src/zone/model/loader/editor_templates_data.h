#pragma once

#include <vector>

#include "zone/model/scene/scene_data.h"
#include "zone/model/template_manager.h"

namespace tarvex::zone {

/// The templates and scenes that a data tool works on, by id. It shares the objects it is given.
class EditorTemplatesData {
public:
    template <class T>
    using List = std::vector<Ref<T>>;

    TemplateManager::ById<UnitInfo> Units;
    TemplateManager::ById<SkillTemplate> Skills;
    TemplateManager::ById<SpellTemplate> Spells;
    TemplateManager::ById<BuffTemplate> Buffs;
    TemplateManager::ById<ItemTemplate> Items;
    TemplateManager::ById<UnitTriggerTemplate> Triggers;
    TemplateManager::ById<SceneData> Scenes;

    EditorTemplatesData(const List<UnitInfo>& units, const List<SkillTemplate>& skills,
                        const List<SpellTemplate>& spells, const List<BuffTemplate>& buffs,
                        const List<ItemTemplate>& items, const List<UnitTriggerTemplate>& triggers,
                        const List<SceneData>& scenes);

    /// Of two with one id the later stays.
    template <class T>
    static void PutAll(TemplateManager::ById<T>& map, const List<T>& list) {
        for (const auto& data : list) map.Put(data->TemplateID(), data);
    }

    int FileCount() const;
    /// Everything, in the order of `Compare`.
    List<ITemplateData> AllDatas() const;
    /// False for a class that is not held here. Throws for an id that is not.
    bool GetObjectByType(const Type& type, int templateID, Ref<ITemplateData>& data) const;
    /// By full class name, then by id.
    static std::strong_ordering Compare(const ITemplateData& x, const ITemplateData& y);

private:
    void ForEachMap(auto visit) const;
};

}  // namespace tarvex::zone
