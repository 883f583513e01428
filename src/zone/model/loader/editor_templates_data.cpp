/*
 * Files seven lists of templates and scenes into maps keyed by id, then counts, sorts or searches
 * them. The constructor fills the maps, and the other methods reach them through ForEachMap, so a
 * new kind needs a place in its tuple as well as a map and a constructor argument.
 */
#include "zone/model/loader/editor_templates_data.h"

#include "core/reflection/convert.h"

namespace tarvex::zone {

EditorTemplatesData::EditorTemplatesData(const List<UnitInfo>& units, const List<SkillTemplate>& skills,
                                         const List<SpellTemplate>& spells, const List<BuffTemplate>& buffs,
                                         const List<ItemTemplate>& items, const List<UnitTriggerTemplate>& triggers,
                                         const List<SceneData>& scenes) {
    PutAll(Units, units);
    PutAll(Skills, skills);
    PutAll(Spells, spells);
    PutAll(Buffs, buffs);
    PutAll(Items, items);
    PutAll(Triggers, triggers);
    PutAll(Scenes, scenes);
}

void EditorTemplatesData::ForEachMap(auto visit) const {
    std::apply([&](const auto&... maps) { (visit(maps), ...); },
               std::tie(Units, Skills, Spells, Buffs, Items, Triggers, Scenes));
}

int EditorTemplatesData::FileCount() const {
    int count = 0;
    ForEachMap([&](const auto& map) { count += map.Count(); });
    return count;
}

EditorTemplatesData::List<ITemplateData> EditorTemplatesData::AllDatas() const {
    List<ITemplateData> all;
    ForEachMap([&](const auto& map) {
        for (const auto& [id, data] : map) all.push_back(data);
    });
    // Sorting makes the result independent of the order in which the maps are walked. Ids compare
    // as numbers, so 9 comes before 10.
    std::ranges::stable_sort(all, [](const auto& x, const auto& y) { return Compare(*x, *y) < 0; });
    return all;
}

bool EditorTemplatesData::GetObjectByType(const Type& type, int templateID, Ref<ITemplateData>& data) const {
    // Cleared first, so a class that matches none of the maps gives false and not the caller's
    // earlier value.
    data = nullptr;
    ForEachMap([&]<class T>(const HashMap<int, Ref<T>>& map) {
        // Types are compared by address, so a subclass of a held class does not match.
        if (&type == &TypeOf<T>()) data = map.At(templateID);
    });
    return data != nullptr;
}

std::strong_ordering EditorTemplatesData::Compare(const ITemplateData& x, const ITemplateData& y) {
    return std::pair(x.GetType().FullName(), x.TemplateID()) <=> std::pair(y.GetType().FullName(), y.TemplateID());
}

}  // namespace tarvex::zone
