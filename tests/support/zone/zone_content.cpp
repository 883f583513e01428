/*
 * Assembles, in short calls, the templates and the scene that a zone test runs on. The constructor
 * installs the test factory and makes both holders; later calls add records to them and hand back
 * references for the test to adjust. The small helpers append a record and set what placed objects
 * or rectangles have in common.
 */
#include "support/zone/zone_content.h"

#include "core/util/numbers.h"

namespace tarvex::test {

using namespace zone;

namespace {

template <class T>
T& Place(std::vector<Ref<T>>& list, const std::string& name, float x, float y) {
    T& object = Append(list);
    object.Name = name;
    object.X = x;
    object.Y = y;
    return object;
}

template <class T>
T& Rectangle(T& area, float w, float h) {
    area.RegionType = RegionType::RECTANGLE;
    area.W = w;
    area.H = h;
    return area;
}

}  // namespace

ZoneContent::ZoneContent(Ref<IFormula> formula) {
    TestZoneFactory::Install(std::move(formula));
    Fill(templates_);
    Fill(scene_).ID = 1;
    scene_->SetTerrain(ZoneInfo(16, 16, kCellSize, kCellSize));
}

const Ref<TemplateManager>& ZoneContent::Templates() {
    // Callers change records through the references they hold, so an index made earlier could be
    // out of date.
    templates_->RehashAll();
    return templates_;
}

UnitInfo& ZoneContent::Unit(int id, int baseSkill, UnitInfo::UnitType type) {
    UnitInfo& unit = Unit(id);
    unit.BaseSkillID->SkillID = baseSkill;
    unit.UType = type;
    return unit;
}

UnitActionData::KeyFrame& ZoneContent::Action(int skillID, int frameMS, int totalMS) {
    // Appends, so two calls with one id, or two of `Strike`, give the skill two actions in that
    // order.
    auto& action = Append(Skill(skillID).ActionQueue);
    action.TotalTimeMS = totalMS;
    auto& frame = Append(action.KeyFrames);
    frame.FrameMS = frameMS;
    return frame;
}

SkillTemplate& ZoneContent::Strike(int id, int attack, int frameMS, int totalMS) {
    Fill(Action(id, frameMS, totalMS).Attack).Attack = attack;
    return Skill(id);
}

void ZoneContent::Map(const std::vector<std::string>& rows, int cellSize) {
    // The first row sets the width. An empty list or a shorter later row throws from `at`, and
    // what a longer row has beyond that width is ignored.
    ZoneInfo grid(Count(rows.at(0)), Count(rows), cellSize, cellSize);
    for (int y = 0; y < grid.YCount(); ++y) {
        for (int x = 0; x < grid.XCount(); ++x) grid.TerrainMatrix().At(x, y) = rows[y].at(x) == '#';
    }
    scene_->SetTerrain(grid);
}

UnitData& ZoneContent::PlaceUnit(const std::string& name, int templateID, float x, float y) {
    auto& unit = Place(scene_->Units, name, x, y);
    unit.UnitTemplateID = templateID;
    return unit;
}

ItemData& ZoneContent::PlaceItem(const std::string& name, int templateID, float x, float y) {
    auto& item = Place(scene_->Items, name, x, y);
    item.ItemTemplateID = templateID;
    return item;
}

PointData& ZoneContent::Point(const std::string& name, float x, float y, std::vector<std::string> next) {
    auto& point = Place(scene_->Points, name, x, y);
    point.NextNames = std::move(next);
    return point;
}

RegionData& ZoneContent::Region(const std::string& name, float x, float y, float w, float h) {
    return Rectangle(Place(scene_->Regions, name, x, y), w, h);
}

DecorationData& ZoneContent::Decoration(const std::string& name, float x, float y, float w, float h) {
    return Rectangle(Place(scene_->Decorations, name, x, y), w, h);
}

}  // namespace tarvex::test
