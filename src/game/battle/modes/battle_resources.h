#pragma once

// Which models, effects and sounds units and skills need. A template that is missing is logged and adds nothing.
// Scripts find all of these on the `BattleMgr`.

#include <functional>
#include <string>
#include <vector>

#include "core/util/ref.h"
#include "game/battle/modes/append.h"

namespace tarvex::data {
class Formation;
class MasterSkillConfig;
}  // namespace tarvex::data

namespace tarvex::battle {

/// Names as the object pool takes them. One may come more than once.
using ResNames = std::vector<std::string>;

std::string GetUnitModelRes(int templateID);
/// With `isIncludeSkill`: its normal attack and the skills listed, or all its skills when none is listed.
ResNames GetUnitTemResList(int unitTemID, const std::vector<int>& activeSkillList, bool isIncludeSkill);
/// Without any skill.
ResNames GetUnitRes(int templateID);
ResNames GetSkillRes(int templateID);
/// Also loads their battle scripts.
ResNames GetMasterSkillcRes(const std::vector<Ref<data::MasterSkillConfig>>& masterSkillList);
ResNames GetFormationResList(const data::Formation& formation, bool isOnlyModel);

/// Loads the battle script of a skill ahead of its first use.
void PreloadSkillLua(const std::string& skillID);
/// `onLoaded`, if any, is called when each name has loaded or failed, which may be at once.
void PreloadIntoPool(ResNames names, std::function<void()> onLoaded, bool isOurs = false);
// These warm the pool with the player's first formation.
void PreloadPoolFormation();
void PreloadPoolFormationModel(std::function<void()> callback);

}  // namespace tarvex::battle
