/*
 * Loads the levels of advancing a formation and applies one of them to the reinforcements of a
 * side. `InitInstance` builds a list, a grouping by direction and an index by level and direction,
 * which the static lookups then read. `Parse` picks the rule for the row's direction and runs it
 * on three positions, and a rule that takes effect leaves its kind and value in the unit's
 * properties.
 */
#include "game/data/tables/formation_break_config.h"

#include "app/util/string_utils.h"
#include "core/log/engine_log.h"
#include "core/text/format.h"
#include "core/text/number_text.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/constants.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"
#include "platform/engine/services/chance.h"
#include "zone/rules/properties/unit_properties.h"

namespace tarvex::data {

namespace {

/// Both a row's `Direction` and the order that a unit's properties carry into the battle.
enum Effect { kScud = 1, kLurk, kResonate };

/// The draw is the engine's: the battle's own generator must see the same calls when a record is replayed.
bool Succeeds(const char* effectName, int chance) {
    const int draw = engine::Chance::Range(0, battle::kFullRate);
    EngineLog::Error(FormatText("阵法进阶 {0} 概率上限={1}, 当前概率={2}", effectName, chance, draw));
    // A chance of 2500 succeeds for draws from 0 to 2499, and a chance of 0 never does. The log
    // line above gives the chance first and the draw second.
    return draw < chance;
}

// Both fields are overwritten, so a unit carries one effect at a time and the last one given
// counts. The unit must have its `prop`.
void Give(const TarvexUnitDimic& unit, Effect effect, int value) {
    unit.prop->ExtraData1 = effect;
    unit.prop->ExtraData2 = static_cast<float>(value);
}

}  // namespace

void FormationBreakConfig::InitInstance() {
    // Starts from empty collections, so that a second call does not add to the rows of the first.
    Collections& table = Table() = {};
    table.dataList = QueryRows<FormationBreakConfig>("select * from formation_break ");
    table.dataListDic = GroupBy(table.dataList, &FormationBreakConfig::Direction);
    for (const auto& row : table.dataList) {
        const PairsKey key{row->BrokeLv, row->Direction};
        // A repeated pair of level and direction is only logged, and loading goes on. The list and
        // the grouping hold both rows.
        if (table.pairsKeyDataDic.ContainsKey(key)) {
            EngineLog::Error(
                FormatText("怪物脚本配置包含重复ID firstKey={0},secondKey={1}", key.firstKey, key.secondKey));
        }
        table.pairsKeyDataDic.Put(key, row);
    }
}

Ref<FormationBreakConfig> FormationBreakConfig::GetDataStatic(int direction, int currLevel) {
    // The arguments change places, because the key begins with the level: direction 2 at level 5
    // is looked up as (5, 2).
    return Instance().GetData(currLevel, direction);
}

std::optional<Rows<FormationBreakConfig>> FormationBreakConfig::GetBreakData(int direction) {
    return NoneIfEmpty(Instance().GetDataListDic().Get(direction));
}

void FormationBreakConfig::Parse(const HashMap<int, Ref<TarvexUnitDimic>>& dic) const {
    using T = FormationBreakConfig;
    using enum Constants::HeroPositionType;
    // One rule serves all three positions, each with its own relief text. The rules test their
    // unit themselves, so a null one is simply passed over.
    const auto rule = Direction == kScud ? &T::Scud : Direction == kLurk ? &T::Lurk : &T::Resonate;
    (this->*rule)(dic.Get(static_cast<int>(H_DOWN)), Relief1);
    (this->*rule)(dic.Get(static_cast<int>(H_CENTER)), Relief2);
    (this->*rule)(dic.Get(static_cast<int>(H_UP)), Relief3);
}

void FormationBreakConfig::Scud(const Ref<TarvexUnitDimic>& unit, const std::string& data) const {
    const std::vector<int> numbers = app::StringExtensions::SplitToIntArray(data);
    // The unit and the form of the data are tested before the draw, so nothing is drawn when the
    // rule cannot apply. With "2500,300", a draw below 2500 gives the value 300.
    if (unit && numbers.size() == 2 && Succeeds("疾行", numbers[0])) Give(*unit, kScud, numbers[1]);
}

void FormationBreakConfig::Lurk(const Ref<TarvexUnitDimic>& unit, const std::string& data) const {
    const std::optional<int> chance = TryParse<int>(data);
    // This effect has no amount of its own, so 1 is stored as its value.
    if (unit && chance && Succeeds("埋伏", *chance)) Give(*unit, kLurk, 1);
}

// There is no draw here: given a unit and a number, the effect is certain.
void FormationBreakConfig::Resonate(const Ref<TarvexUnitDimic>& unit, const std::string& data) const {
    const std::optional<int> rage = TryParse<int>(data);
    if (!unit || !rage) return;
    EngineLog::Error("阵法进阶 共鸣 援军上阵初始怒气 = " + NumberText(*rage));
    Give(*unit, kResonate, *rage);
}

void FormationBreakConfig::Describe() {
    using T = FormationBreakConfig;
    TARVEX_ROW(FormationBreakConfig, BrokeLv, Direction, PositionNum, Name, Discription, NeedItem, Gold, Relief1,
               Relief2, Relief3)
        .Others()
        .StaticMethod("GetDataStatic", &T::GetDataStatic)
        .StaticMethod("GetBreakData", &T::GetBreakData);
}

}  // namespace tarvex::data
