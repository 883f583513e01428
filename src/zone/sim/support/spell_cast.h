#pragma once

#include <map>
#include <string>

namespace tarvex::zone {

class SpellTemplate;

/// All that one launch sets off: its spells, those that these launch in turn, and so on through hits and buffs. Spells
/// whose data lets them set each other off would multiply until nothing else moves, so a cast that has grown too large
/// launches no more.
class SpellCast {
public:
    /// Counts a spell that is about to be launched. False: it must not be.
    bool Add(const SpellTemplate& spell);
    void Remove() { --alive_; }

private:
    std::map<int, std::string> names_;  // of its spells, by id
    int alive_ = 0;
    bool isOver_ = false;
};

}  // namespace tarvex::zone
