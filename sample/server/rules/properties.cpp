/*
 * Turns what the tables say of pieces and formation buffs into properties, combat power and
 * experience. PropertiesOf reads a piece's row, with CodeOf putting names into the protocol's
 * codes, and AddTo adds the result to a sum that PowerOf can weigh.
 */
#include "server/rules/properties.h"

#include "server/rules/bag.h"

namespace tarvex::server {

namespace {

/// What ten points of a property count; ten unless listed.
int WeightOf(const std::string& code) {
    // "crit_res" has to be caught before the test for "crit", which would give it 2.
    if (code == "hp" || code == "hp_rec" || code == "crit_res") return 1;
    if (code == "brave" || code == "calm") return 0;
    return code.starts_with("crit") ? 2 : 10;
}

/// Pieces have one star, so they grow within the first range of their row. Two decimals are all that screens show.
double GrowthOf(const Row& row, int number, int forging) {
    const double low = row.Real(fmt::format("Growup{}0", number));
    const double high = row.Real(fmt::format("Growup{}1", number));
    // With 12 and 20 as the ends, a forging of 33 gives 12 + 8 * 0.33 = 14.64.
    return std::round(100 * (low + (high - low) * forging / kBestForging)) / 100;
}

}  // namespace

std::string CodeOf(const Game& game, const std::string& name) {
    // ?1 stands twice for the one bound value, so a code is accepted as well as a name.
    return game.tables->One("select Eng from property_compare where ?1 in (Name, Eng)", name).Text("Eng");
}

int PowerOf(const Properties& properties) {
    int tenths = 0;
    for (const auto& [code, value] : properties) tenths += value * WeightOf(code);
    // Divided once at the end, so that remainders add up: 5 hp and 5 hp_rec make 1 together.
    return tenths / 10;
}

void PieceProperties::AddTo(Properties& sum) const {
    for (const wire::GrowableProperty& property : main) sum[property.code] += property.value;
    for (const wire::Property& property : second) sum[property.code] += property.value;
}

PieceProperties PropertiesOf(const Game& game, const Item& piece) {
    const Row& row = RowOf(game, piece, wire::ItemType::EquipItemType);
    PieceProperties properties;
    int number = 0;
    for (const int forging : piece.forging) {
        // Moves `number` on for both reads, so it must stay above the one of "SecProp".
        if (const std::string& name = row.Text("MainProp", ++number); !name.empty()) {
            const auto growth = static_cast<float>(GrowthOf(row, number, forging));
            const int grown = static_cast<int>(growth * static_cast<float>(piece.level - 1));
            properties.main.push_back({CodeOf(game, name), row.Int("Value", number) + grown, growth});
        }
        if (const std::string& name = row.Text("SecProp", number); !name.empty()) {
            properties.second.push_back({CodeOf(game, name), row.Int("SecValue", number)});
        }
    }
    return properties;
}

const Row& BuffLevels(const Game& game, const Item& buff) {
    const int colour = RowOf(game, buff, wire::ItemType::FormationBuffItemType).Int("qColorId");
    return game.tables->One("select * from formation_levelup where qColorId = ?", colour);
}

int ProvidedExp(const Game& game, const Item& buff) {
    int exp = buff.exp;
    // Counts the level reached as well: at level 2 with 40 in hand, it is 40 + Lv1Exp + Lv2Exp.
    for (int level = 1; level <= buff.level; ++level) exp += BuffLevels(game, buff).Int(fmt::format("Lv{}Exp", level));
    return exp;
}

}  // namespace tarvex::server
