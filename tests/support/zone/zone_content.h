#pragma once

#include <string>
#include <vector>

#include "support/zone/test_zone_factory.h"
#include "zone/model/scene/scene_data.h"
#include "zone/model/template_manager.h"

namespace tarvex::test {

/// Appends a new record to a list and returns it: `Append(unit.Skills, 7).Priority = 2`.
template <class T, class... Args>
T& Append(std::vector<Ref<T>>& list, Args&&... args) {
    return *list.emplace_back(MakeRef<T>(std::forward<Args>(args)...));
}

/// Puts a new record into a field and returns it: `Fill(frame.Spell).SpellID = 3`.
template <class T, class... Args>
T& Fill(Ref<T>& field, Args&&... args) {
    return *(field = MakeRef<T>(std::forward<Args>(args)...));
}

/// Builds the templates and the scene of a test in a few lines. Every call returns what it made, to be adjusted:
///
///     ZoneContent content;
///     content.Strike(10, /*attack=*/25).AttackRange = 2;
///     content.Unit(1, /*baseSkill=*/10).HealthPoint = 50;
///     content.Map({"....",
///                  ".#.."});
///     content.PlaceUnit("guard", 1, 4, 4).Force = 1;
class ZoneContent {
public:
    /// Installs a `TestZoneFactory`. The scene has id 1 and starts as an open field of 16 by 16 cells of 8 units.
    explicit ZoneContent(Ref<zone::IFormula> formula = MakeRef<zone::SimpleFormula>());

    /// With its serial numbers indexed as they stand now.
    const Ref<zone::TemplateManager>& Templates();
    const Ref<zone::SceneData>& Scene() const { return scene_; }
    zone::Config& Config() { return *templates_->CFG(); }

    // The template of that id, made on first use.
    zone::UnitInfo& Unit(int id) { return Template<zone::UnitInfo>(id); }
    zone::SkillTemplate& Skill(int id) { return Template<zone::SkillTemplate>(id); }
    zone::SpellTemplate& Spell(int id) { return Template<zone::SpellTemplate>(id); }
    zone::BuffTemplate& Buff(int id) { return Template<zone::BuffTemplate>(id); }
    zone::ItemTemplate& Item(int id) { return Template<zone::ItemTemplate>(id); }
    zone::UnitTriggerTemplate& Trigger(int id) { return Template<zone::UnitTriggerTemplate>(id); }

    zone::UnitInfo& Unit(int id, int baseSkill, zone::UnitInfo::UnitType type = zone::UnitInfo::UnitType::TYPE_MONSTER);
    /// Gives the skill one more action, and returns its only key frame.
    zone::UnitActionData::KeyFrame& Action(int skillID, int frameMS = 100, int totalMS = 300);
    /// A skill of one action that deals one attack.
    zone::SkillTemplate& Strike(int id, int attack, int frameMS = 100, int totalMS = 300);

    /// One text for each row, starting at y = 0; '#' blocks.
    void Map(const std::vector<std::string>& rows, int cellSize = kCellSize);
    zone::UnitData& PlaceUnit(const std::string& name, int templateID, float x, float y);
    zone::ItemData& PlaceItem(const std::string& name, int templateID, float x, float y);
    zone::PointData& Point(const std::string& name, float x, float y, std::vector<std::string> next = {});
    /// Rectangles, around their centres.
    zone::RegionData& Region(const std::string& name, float x, float y, float w, float h);
    zone::DecorationData& Decoration(const std::string& name, float x, float y, float w, float h);

    template <class T>
    static T& Ability(zone::SceneObjectData& owner) {
        const auto ability = MakeRef<T>();
        owner.Abilities.push_back(ability);
        return *ability;
    }

private:
    static constexpr int kCellSize = 8;

    template <class T>
    T& Template(int id) {
        if (!templates_->Get<T>(id)) {
            const auto data = MakeRef<T>();
            data->ID = id;
            templates_->Add(data);
        }
        return *templates_->Get<T>(id);
    }

    Ref<zone::TemplateManager> templates_;
    Ref<zone::SceneData> scene_;
};

}  // namespace tarvex::test
