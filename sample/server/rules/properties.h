#pragma once

#include "server/rules/game.h"

namespace tarvex::server {

/// By code: "hp", "power", "crit%".
using Properties = std::map<std::string, int>;

/// Most tables name a property otherwise than the protocol does: "CritRes" for "crit_res".
std::string CodeOf(const Game& game, const std::string& name);
/// What properties count towards combat power.
int PowerOf(const Properties& properties);

/// What a piece of equipment gives. Its main properties grow with its level.
struct PieceProperties {
    wire::GrowablePropertySeq main;
    wire::PropertySeq second;

    void AddTo(Properties& sum) const;
};
PieceProperties PropertiesOf(const Game& game, const Item& piece);

/// The top of `Item::forging`.
inline constexpr int kBestForging = 100;

/// The experience that a formation buff gives when it is fed to another.
int ProvidedExp(const Game& game, const Item& buff);
/// The row of `formation_levelup` for a formation buff.
const Row& BuffLevels(const Game& game, const Item& buff);

}  // namespace tarvex::server
