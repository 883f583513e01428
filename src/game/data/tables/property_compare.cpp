/*
 * Translates between the names and codes of hero properties and formats their values for display.
 * All rows are read once, in the constructor, and indexed by code (Eng) and by name (Name); both
 * maps refer to the same rows. The getters are lookups in one map or the other, with a fallback
 * for an unknown key.
 */
#include "game/data/tables/property_compare.h"

#include "core/text/number_text.h"
#include "core/util/singleton.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"

namespace tarvex::data {

namespace {

using Row = Ref<PropertyCompareConfig>;

// An unknown property gives an empty label, not its key.
std::string LabelOf(const Row& row) {
    return row ? row->ShowTxt : "";
}

std::string NumberOf(const Row& row, float value) {
    // Percentages are stored in hundredths of a percent: 1250 becomes 12.5 and a percent sign. A
    // value without a row is printed as it is.
    return row && row->IsPer == 1 ? NumberText(value / 100) + "%" : NumberText(value);
}

}  // namespace

Rows<PropertyCompareConfig> PropertyCompareConfig::QueryConfigs() {
    return QueryRows<PropertyCompareConfig>("SELECT * FROM property_compare");
}

PropertyCompareUtil& PropertyCompareUtil::Instance() {
    return Singleton<PropertyCompareUtil>::Get();
}

PropertyCompareUtil::PropertyCompareUtil() {
    const Rows<PropertyCompareConfig> rows = PropertyCompareConfig::QueryConfigs();
    // Both keys have to be unique. A repeated one fails here instead of quietly hiding a row from
    // the lookups.
    propertyConfig = IndexBy(rows, &PropertyCompareConfig::Eng, OnRepeat::Fail);
    propertyConfigStr = IndexBy(rows, &PropertyCompareConfig::Name, OnRepeat::Fail);
}

std::optional<std::string> PropertyCompareUtil::GetEng(const std::string& name) const {
    // An empty name is answered without a lookup.
    const Row row = name.empty() ? nullptr : propertyConfigStr.Get(name);
    // An absent value means an unknown name, which the caller can tell from a row whose Eng is
    // empty.
    return row ? std::optional(row->Eng) : std::nullopt;
}

std::string PropertyCompareUtil::GetShowText(const std::string& code) const {
    return LabelOf(propertyConfig.Get(code));
}

std::string PropertyCompareUtil::GetShowTextWithName(const std::string& name) const {
    return LabelOf(propertyConfigStr.Get(name));
}

bool PropertyCompareUtil::IsMainType(const std::string& code) const {
    const Row row = propertyConfig.Get(code);
    // An unknown code counts as not main.
    return row && row->ShowType == 1;
}

int PropertyCompareUtil::GetSort(const std::string& code) const {
    const Row row = propertyConfig.Get(code);
    // A Sort of 0 means that no order was given, so such rows get the same place as unknown codes.
    return row && row->Sort != 0 ? row->Sort : kUnsorted;
}

std::string PropertyCompareUtil::GetNumIsPer(float value, const std::string& code) const {
    return NumberOf(propertyConfig.Get(code), value);
}

std::string PropertyCompareUtil::GetNumIsPerByName(float value, const std::string& name) const {
    return NumberOf(propertyConfigStr.Get(name), value);
}

void PropertyCompareUtil::Describe() {
    using T = PropertyCompareUtil;
    // Lists the columns of property_compare; the class below gives scripts the maps as well as the
    // getters.
    TARVEX_ROW(PropertyCompareConfig, ID, Name, IsPer, Eng, ShowTxt, Sort, ShowType);
    Class<T>("PropertyCompareUtil")
        .StaticProperty("Instance", &T::Instance)
        .Field("propertyConfig", &T::propertyConfig)
        .Field("propertyConfigStr", &T::propertyConfigStr)
        .Method("GetEng", &T::GetEng)
        .Method("GetShowText", &T::GetShowText)
        .Method("GetShowTextWithName", &T::GetShowTextWithName)
        .Method("IsMainType", &T::IsMainType)
        .Method("GetSort", &T::GetSort)
        .Method("GetNumIsPer", &T::GetNumIsPer)
        .Method("GetNumIsPerByName", &T::GetNumIsPerByName);
}

}  // namespace tarvex::data
