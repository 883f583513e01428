/*
 * Gives the buffs of a master skill from a fixed list in code, and describes the table row for
 * reflection.
 */
#include "game/data/formation/master_skill_config.h"

#include "game/data/db/row_class.h"

namespace tarvex::data {

std::vector<int> MasterSkillConfig::BuffIDList() const {
    // Skills 1 and 5 share a buff, and an id not listed brings none.
    switch (ID) {
        case 1:
        case 5: return {121};
        case 2: return {110};
        case 3: return {130};
        case 4: return {141, 143};
        case 10: return {101};
        default: return {};
    }
}

void MasterSkillConfig::Describe() {
    TARVEX_ROW(MasterSkillConfig, ID, Name, Icon, Star, Desc1, Desc2, ReqEng, StartCD, Colddown, Sound, Open, Pos)
        .Others()
        .Property("BuffIDList", &MasterSkillConfig::BuffIDList);
}

}  // namespace tarvex::data
