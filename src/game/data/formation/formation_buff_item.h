#pragma once

#include <string>

#include "game/data/items/item.h"
#include "game/protocol/role_records.h"

namespace tarvex::data {

class FormationBuffConfig;
class FormationBuffLevelUpConfig;
class TableLiteral;

/// The state of an owned formation buff, some of which the server sends as text.
class FormationBuffView final : public Object {
public:
    static constexpr int kMaxLevel = 6;

    FormationBuffView() = default;
    /// Throws when the text is malformed or incomplete.
    explicit FormationBuffView(const protocol::ItemView& view);
    explicit FormationBuffView(const Ref<protocol::ItemView>& view) : FormationBuffView(*view) {}

    bool IsMaxLv() const { return level >= kMaxLevel; }

    std::string id;
    protocol::ItemType iType{};
    std::string templateId;
    int num = 0;
    Ref<TableLiteral> extendsProperty;
    uint8_t level = 0;
    int exp = 0;  ///< Within its level.
    int provideExp = 0;
};

/// An owned formation buff. Its sums throw when the tables lack its row, or that of its quality.
class FormationBuffItem final : public Item {
public:
    static void Describe();

    FormationBuffItem() = default;
    /// Looks its row up.
    explicit FormationBuffItem(Ref<FormationBuffView> view);

    /// What it is worth when fed to another.
    int GetProvideExp() const;
    /// What its present level has cost. Throws at level 1.
    int GetNeedMoney() const;
    // Both are 0 at the highest level.
    int GetNextLvNeedExp() const;
    int GetNextLvNeedMoney() const;
    /// With a view of its own.
    Ref<FormationBuffItem> Clone() const;

    Ref<FormationBuffView> info;
    Ref<FormationBuffConfig> config;

private:
    Ref<FormationBuffLevelUpConfig> LevelUps() const;
};

}  // namespace tarvex::data
