#pragma once

#include <optional>

#include "game/data/db/table_singleton.h"

namespace tarvex::data {

class TarvexUnitDimic;

/// One level of advancing a formation in one of three directions, and what it does for the reinforcements.
class FormationBreakConfig : public TableSingleton<FormationBreakConfig> {
public:
    int BrokeLv = 0;
    int Direction = 0;  ///< 1 is `Scud`, 2 `Lurk` and anything else `Resonate`.
    int PositionNum = 0;
    std::string Name;
    std::string Discription;
    std::string NeedItem;
    int Gold = 0;
    std::string Relief1, Relief2, Relief3;  ///< The rule's `data` for the positions 11, 10 and 9, in that order.

    static void Describe();
    static Ref<FormationBreakConfig> GetDataStatic(int direction, int currLevel);
    static std::optional<Rows<FormationBreakConfig>> GetBreakData(int direction);

    void InitInstance();
    using TableSingleton::GetData;
    /// By level and direction.
    Ref<FormationBreakConfig> GetData(int firstKey, int secondKey) const {
        return GetData(PairsKey{firstKey, secondKey});
    }

    /// Applies this row to one side's reinforcements, given by position. Draws afresh each time.
    void Parse(const HashMap<int, Ref<TarvexUnitDimic>>& dic) const;

    // Chances count out of 10000. Without a unit, or with data of another form, nothing happens.
    /// "chance,value": it joins the battle at the start.
    void Scud(const Ref<TarvexUnitDimic>& unit, const std::string& data) const;
    /// "chance": it comes in behind the enemy.
    void Lurk(const Ref<TarvexUnitDimic>& unit, const std::string& data) const;
    /// "rage": it begins with that much.
    void Resonate(const Ref<TarvexUnitDimic>& unit, const std::string& data) const;
};

}  // namespace tarvex::data
