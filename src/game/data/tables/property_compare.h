#pragma once

#include <optional>

#include "game/data/db/rows.h"

namespace tarvex::data {

/// How one property of heroes and equipment is named and shown.
class PropertyCompareConfig : public Object {
public:
    int ID = 0;
    std::string Name;     ///< As the design tables write it.
    int IsPer = 0;        ///< 1 when values are hundredths of a percent.
    std::string Eng;      ///< As the server writes it.
    std::string ShowTxt;  ///< As the player reads it.
    int Sort = 0;
    int ShowType = 0;  ///< 1 for a main attribute.

    static Rows<PropertyCompareConfig> QueryConfigs();
};

/// Turns a property's code or name into a label and a number. It is kept across logins. Unknown ones never fail.
class PropertyCompareUtil : public Object {
public:
    /// The place of what is not listed.
    static constexpr int kUnsorted = 200;

    static PropertyCompareUtil& Instance();
    static void Describe();

    /// Throws when two rows share a code or a name.
    PropertyCompareUtil();

    std::optional<std::string> GetEng(const std::string& name) const;
    std::string GetShowText(const std::string& code) const;
    std::string GetShowTextWithName(const std::string& name) const;
    bool IsMainType(const std::string& code) const;
    int GetSort(const std::string& code) const;
    std::string GetNumIsPer(float value, const std::string& code) const;
    std::string GetNumIsPerByName(float value, const std::string& name) const;

    RowMap<std::string, PropertyCompareConfig> propertyConfig;
    RowMap<std::string, PropertyCompareConfig> propertyConfigStr;
};

}  // namespace tarvex::data
