#pragma once

#include <string>
#include <vector>

namespace tarvex::zone {

class InstanceZoneObject;
class SpellTemplate;
class UnitInfo;

/// All that one launch sets off: its spells, those that these launch in turn, the units that they summon, and so on
/// through hits, buffs and whatever those units do. Data that lets them bring each other would have them multiply until
/// nothing else moves, so a cast that has grown too large launches and summons no more.
class SpellCast {
public:
    /// Whether another one may appear.
    bool Admits(const SpellTemplate& spell);
    bool Admits(const UnitInfo& summon);

    void Add(InstanceZoneObject& object) { ++CountOf(object); }
    void Remove(InstanceZoneObject& object) { --CountOf(object); }

private:
    bool Admits(const std::string& name);
    int& CountOf(InstanceZoneObject& object);

    std::vector<std::string> names_;  // of its templates
    int spells_ = 0;
    int units_ = 0;
    bool isOver_ = false;
};

}  // namespace tarvex::zone
