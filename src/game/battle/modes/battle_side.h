#pragma once

#include <map>
#include <string>
#include <vector>

#include "core/util/ref.h"
#include "zone/rules/battle_basics.h"

namespace tarvex::data {
class FormationBreakConfig;
class FormationDetail;
class TarvexUnitDimic;
}  // namespace tarvex::data
namespace tarvex::ui {
class Image;
}

namespace tarvex::battle {

class TarvexUnit;

using UnitDimic = Ref<data::TarvexUnitDimic>;
using UnitDimics = std::vector<UnitDimic>;
/// By position: 0 to 8 on the field, 9 and up for reinforcements.
using UnitDimicTable = std::map<int, UnitDimic>;

/// The simulation's unit of a record. Null without a record, or while it has no unit in a living zone.
TarvexUnit* FighterOf(const UnitDimic& unit);
/// In order of position.
UnitDimics UnitsOf(const UnitDimicTable& table);
/// The first whose field has that value, or none.
UnitDimic FindUnit(const UnitDimics& units, int data::TarvexUnitDimic::* field, int value);

/// How the HUD shows a head. The frames are names of sprites, and an empty one is hidden.
struct HeadLook {
    Ref<ui::Image> picture;
    std::string quality, advance;
};

/// A picture of the folder of the lords' heads.
struct HeadPicture {
    /// Empty without a name. It is not kept here, because a battle's screen empties the cache as it opens.
    Ref<ui::Image> Image() const;

    std::string name;
};

/// What each of the two sides of a battle has to itself.
struct BattleSide {
    /// On the field or among the reinforcements, as its `index` says.
    void Place(const UnitDimic& unit);
    /// Fills the two tables with a lord's heroes. One that the line-up places but lacks is logged and left out.
    void InitUnitDimic(const data::FormationDetail& lineUp, uint8_t force);
    /// Empties the two tables.
    void ClearUnits();

    /// The field, then the reinforcements.
    UnitDimics Units() const;
    int RemainCount() const { return static_cast<int>(formteUnitDic.size() + rescueUnitDic.size()); }
    /// The same without the fallen, who lie on the field for a while.
    int LivingCount() const;
    /// Its last ones have fallen, which decides the fight as they leave the field, even if the time is up before.
    bool HasFallen() const { return !formteUnitDic.empty() && LivingCount() == 0; }
    /// The unit on the field that has this zone object, or none.
    UnitDimic FieldUnitByID(int id) const;

    /// The side's own head, in the frames of a player of that VIP level.
    HeadLook PlayerLook(int vip) const;
    /// That of `lorderUnitDimic`. Empty without one.
    HeadLook LordLook() const;
    /// The frames of the unit of that template that began the stage. Empty when none did.
    HeadLook UnitFrames(int templateID) const;

    /// Who is on the field, where the fallen lie for a while, and who waits to enter.
    UnitDimicTable formteUnitDic, rescueUnitDic;
    /// Everyone who has entered the current stage, the fallen too, in order of entering.
    UnitDimics unitDimicList;
    /// `Units` as they were when the stage began.
    UnitDimics formationList;
    /// The unit whose head the HUD shows, in kinds that have no player on this side.
    UnitDimic lorderUnitDimic;
    /// What the formation does for the reinforcements.
    Ref<data::FormationBreakConfig> formationBreak;
    /// How many could fight a duel when the battle began.
    int soloCount = 0;

    /// Big skills are launched without a tap.
    bool isAuto = false;
    /// Big skills get a close-up.
    bool isEnableFeature = false;

    HeadPicture head, headFrame;
    /// The head has a frame of its own.
    bool isPrivilege = false;
    /// The resources that the side needs.
    std::vector<std::string> formationResList;
};

}  // namespace tarvex::battle
