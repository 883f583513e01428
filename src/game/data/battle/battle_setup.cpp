/*
 * Answers questions about the current battle for code that works out attributes. The templates and
 * the battle's configuration come from callbacks that are asked anew on each call, so answers
 * follow the battle that is running. Without a source the methods fall back to neutral values
 * instead of failing.
 */
#include "game/data/battle/battle_setup.h"

#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/singleton.h"
#include "game/data/constants.h"
#include "game/data/tables/battle_tables.h"
#include "zone/model/template_manager.h"
#include "zone/model/templates/skill_template.h"
#include "zone/model/templates/unit_info.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/properties/unit_properties.h"

namespace tarvex::data {

BattleSetup& BattleSetup::Instance() {
    return Singleton<BattleSetup>::Get();
}

Ref<zone::TemplateManager> BattleSetup::TemplatesMgr() const {
    return templateSource ? templateSource() : nullptr;
}

float BattleSetup::GetBattleHPRate() const {
    const auto battleConfig = configSource ? configSource() : nullptr;
    // A rate of 1 leaves hit points as they are.
    return battleConfig ? battleConfig->HPRatio : 1;
}

float BattleSetup::GetBattleMaxMP() const {
    const auto battleConfig = configSource ? configSource() : nullptr;
    return static_cast<float>(battleConfig ? battleConfig->angerMax : Constants::MAX_MP);
}

Ref<battle::TarvexUnitProperties> BattleSetup::GetUnitProp(int temID) const {
    const auto templates = TemplatesMgr();
    const auto unit = templates ? templates->getUnit(temID) : nullptr;
    if (!unit) {
        EngineLog::Error("can't find unit by templateID = " + NumberText(temID));
        return {};
    }
    // Properties of another class give null as well, but without a log entry.
    const auto prop = As<battle::TarvexUnitProperties>(unit->Properties);
    return prop ? prop->Copy() : nullptr;
}

// Adds up the effect values of the rebirth skills in the list. Repeated entries count each time:
// for "101,abc,101", where skill 101 is a rebirth skill with value 1, the result is 2 and "abc" is
// passed over.
int BattleSetup::GetRebirthTimes(const std::string& activeSkill) const {
    const auto templates = TemplatesMgr();
    if (!templates) return 0;
    int times = 0;
    for (const std::string& text : Split(activeSkill, ',')) {
        const auto id = TryParse<int>(text);
        // Text that is no number and an unknown skill both end up as null and are skipped below.
        const auto skill = id ? templates->getSkill(*id) : nullptr;
        const auto prop = skill ? As<battle::TarvexSkillProperties>(skill->Properties) : nullptr;
        if (prop && prop->SkillAbility == battle::TarvexSkillAbility::Rebirth) times += prop->SkillEffectValue1;
    }
    return times;
}

int BattleSetup::GetRebirthTimeMS(int temID) const {
    const auto prop = GetUnitProp(temID);
    return prop ? prop->rebirthTimeMS : 0;
}

}  // namespace tarvex::data
