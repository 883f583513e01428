/*
 * Turns unit, skill and formation IDs into lists of resource names and passes such lists to the
 * object pool. The list functions look up a template by its ID and let SelectTemplates gather the
 * names from it. GetFormationResList does this for the heroes of a formation, and
 * PreloadFirstFormation hands its result to PreloadIntoPool. Duplicates are removed only there, so
 * lists can be appended to one another freely before.
 */
#include "game/battle/modes/battle_resources.h"

#include "app/assets/object_pool_mgr.h"
#include "app/util/string_utils.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/data/formation/formation.h"
#include "game/data/formation/formation_data.h"
#include "game/data/formation/master_skill_config.h"
#include "game/data/lists.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/templates/buff_template.h"
#include "zone/model/templates/skill_template.h"
#include "zone/model/templates/unit_info.h"
#include "zone/rules/scripts/tvx_lua_manager.h"

namespace tarvex::battle {
namespace {

const zone::TemplateManager& Templates() {
    return *BattleMgr::Instance().TemplatesMgr();
}

ResNames NamesIn(const Ref<Object>& data) {
    return BattleMgr::Instance().Templates()->SelectTemplates(data);
}

std::string MissingTemplate(int id) {
    return "can't find unit by templateID = " + NumberText(id);
}

void PreloadFirstFormation(bool isOnlyModel, std::function<void()> callback) {
    const Ref<data::FormationData>& formations = data::GameDataManager::Instance().formationData;
    // Without formation data or a first formation the list is empty, but it still goes to
    // PreloadIntoPool, so the callback is called all the same.
    const Ref<data::Formation> formation = formations ? formations->GetFormationByIndex(0) : nullptr;
    ResNames names = formation ? GetFormationResList(*formation, isOnlyModel) : ResNames();
    PreloadIntoPool(std::move(names), std::move(callback), /*isOurs=*/true);
}

}  // namespace

std::string GetUnitModelRes(int templateID) {
    if (const auto unit = Templates().getUnit(templateID)) return unit->FileName;
    EngineLog::Error(MissingTemplate(templateID));
    return {};
}

ResNames GetUnitTemResList(int unitTemID, const std::vector<int>& activeSkillList, bool isIncludeSkill) {
    const Ref<zone::UnitInfo> original = Templates().getUnit(unitTemID);
    if (!original) {
        Debuger::Log(MissingTemplate(unitTemID));
        return {};
    }
    // The skills are cut from a clone, because the template found belongs to later lookups as
    // well. What is cut here is simply not there when NamesIn gathers the names.
    const Ref<zone::UnitInfo> unit = original->Clone();
    if (!isIncludeSkill) {
        unit->BaseSkillID = nullptr;
        unit->Skills.clear();
    } else if (!activeSkillList.empty()) {
        // With skills 11, 12 and 13 and the list {12}, only 12 stays. BaseSkillID is not touched,
        // so the normal attack is kept although the list doesn't name it. An ID that the unit
        // lacks adds nothing.
        std::erase_if(unit->Skills, [&](const auto& skill) { return !data::Holds(activeSkillList, skill->SkillID); });
    }
    return NamesIn(unit);
}

ResNames GetUnitRes(int templateID) {
    return GetUnitTemResList(templateID, {}, false);
}

ResNames GetSkillRes(int templateID) {
    if (const auto skill = Templates().getSkill(templateID)) return NamesIn(skill);
    EngineLog::Error(MissingTemplate(templateID));
    return {};
}

ResNames GetMasterSkillcRes(const std::vector<Ref<data::MasterSkillConfig>>& masterSkillList) {
    ResNames names;
    for (const auto& row : masterSkillList) {
        const auto skill = Templates().getSkill(row->TemplateID());
        if (!skill) {
            Debuger::Log(MissingTemplate(row->TemplateID()));
            // This skips the skill's buffs and its script as well; the rows after it are still
            // handled.
            continue;
        }
        Append(names, NamesIn(skill));
        // The buffs come from the config row and are looked up one by one, so a missing one
        // doesn't keep the others out.
        for (const int buffID : row->BuffIDList()) {
            if (const auto buff = Templates().getBuff(buffID)) {
                Append(names, NamesIn(buff));
            } else {
                Debuger::Log("can't find unit by buffID = " + NumberText(buffID));
            }
        }
        PreloadSkillLua(NumberText(row->TemplateID()));
    }
    return names;
}

ResNames GetFormationResList(const data::Formation& formation, bool isOnlyModel) {
    ResNames names;
    // The list is declared outside the guarded call, so after a failure the caller still gets the
    // names gathered up to then.
    CatchAndLog("Listing a formation's resources", [&] {
        for (const auto& position : formation.PosInfo.Values()) {
            const Ref<data::HeroData> hero = data::CurrentRole().GetHeroByID(position->heroId);
            // A position whose hero the current role doesn't have is passed over without a log
            // entry.
            if (!hero) continue;
            const int id = hero->heroConfig->ID;
            if (isOnlyModel) {
                // emplace_back returns the element it has just added, so this one statement both
                // lists the name and logs it.
                Debuger::Log("id:" + NumberText(id) + ";res:" + names.emplace_back(GetUnitModelRes(id)));
            } else {
                Append(names,
                       GetUnitTemResList(id, hero->GetActiveSkillIDList(), BattleMgr::Instance().isIncludeSkill));
            }
        }
    });
    return names;
}

void PreloadSkillLua(const std::string& skillID) {
    if (skillID.empty()) return;
    TVXLuaManager::GetInstance().Load(skillID);
    if (BattleMgr::Instance().isShowLog) Debuger::Log("preload skill lua =" + skillID);
}

void PreloadIntoPool(ResNames names, std::function<void()> onLoaded, bool isOurs) {
    names = app::StringUtils::UnitqueList(names);
    // Progress below 1, such as 0.5, is ignored. The test of onLoaded is needed because callers
    // such as PreloadPoolFormation pass an empty function, and calling that would throw.
    const auto onProgress = [onLoaded = std::move(onLoaded)](float progress) {
        if (progress >= 1 && onLoaded) onLoaded();
    };
    // With nothing to load the pool is not asked at all. The callback then runs before this
    // function returns, so callers must be ready for it by the time they call.
    if (names.empty()) return onProgress(1);
    using enum app::ObjectPoolType;
    app::ObjectPoolMgr::Instance().PreloadResProgress(names, onProgress, isOurs ? OUR : ENEMY);
}

void PreloadPoolFormation() {
    PreloadFirstFormation(false, {});
}

void PreloadPoolFormationModel(std::function<void()> callback) {
    PreloadFirstFormation(true, std::move(callback));
}

}  // namespace tarvex::battle
