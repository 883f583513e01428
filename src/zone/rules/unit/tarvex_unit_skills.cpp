// Which skills a unit has, and which of them comes next.

#include <fmt/format.h>

#include "core/reflection/convert.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "zone/model/named_template.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_unit.h"
#include "zone/sim/states/state_skill.h"

namespace tarvex::battle {
namespace {

using Reason = TVXValidateSkill::Skill;

bool Lists(const std::vector<int>& ids, int id) {
    return std::ranges::find(ids, id) != ids.end();
}

/// False when it was there already.
bool AddOnce(std::vector<int>& ids, int id) {
    if (Lists(ids, id)) return false;
    ids.push_back(id);
    return true;
}

/// Skips whatever is no number.
std::vector<int> ParseIDs(const std::string& text) {
    std::vector<int> ids;
    for (const std::string& item : Split(text, ',')) {
        // Order and repeats survive, because a skill listed twice is meant to come round twice:
        // "5,x,5" gives 5, 5.
        if (const auto id = TryParse<int>(item)) ids.push_back(*id);
    }
    return ids;
}

}  // namespace

// Rebuilds the skill lists after a change of skills. The order matters: the active list comes
// first, since the filter, the element index and the queue are all taken from it. The caller's
// list is shortened in place to the active entries.
void TarvexUnit::InitSkillSystem(const Ref<zone::LaunchSkill>& baseSkill, LaunchList& list) {
    for (auto* kind : {&passiveSkills_, &normalSkills_, &bigSkills_}) kind->clear();
    currentSkill = edgeOutSkill_ = nullptr;
    // A new vector instead of a cleared one, so that anybody who still holds the former list keeps
    // its contents.
    launchSkillActive = MakeRef<std::vector<int>>();
    if (tarvexProp->LaunchSkillActive.empty() || isAvatar_) {
        ActivateAllSkills(baseSkill, list);
    } else {
        ActivateListedSkills(list);
    }
    // Null entries go as well. When all skills were activated, passive and big skills are not in
    // the active list and leave here, but the first ParseSkillsList has already filed them.
    std::erase_if(list, [this](const auto& entry) { return !entry || !Lists(*launchSkillActive, entry->SkillID); });
    // Wanted for the three kinds of list it fills, not for its result. After ActivateListedSkills
    // this is the first filling. After ActivateAllSkills it is the second, and AddOnce keeps the
    // entries from doubling.
    ParseSkillsList(baseSkill, list);
    if (isElement) IndexElementSkills();
    FillSkillQueue();
}

void TarvexUnit::ActivateAllSkills(const Ref<zone::LaunchSkill>& baseSkill, const LaunchList& list) {
    *launchSkillActive = ParseSkillsList(baseSkill, list);
    if (!isAvatar_) return;
    // A transformed unit keeps a skill that requires another only if launchSkillActiveInit lists
    // the required one. A requirement of 0 or less is none.
    std::erase_if(*launchSkillActive, [this](int id) {
        // The lookup can be dereferenced because PushSkillIntoSkillList has already left out IDs
        // without a template.
        const int required = PropertiesOf(*getSkill(id)).BearControlSkillID;
        return required > 0 && !Lists(*launchSkillActiveInit, required);
    });
}

// Starts from the configured IDs, then adds the owned skills that are active anyway, then those
// that replace an active one. The last two steps must keep this order, so that a replacement also
// finds skills added by the first of them.
void TarvexUnit::ActivateListedSkills(const LaunchList& list) {
    *launchSkillActive = ParseIDs(tarvexProp->LaunchSkillActive);
    std::vector<SkillRef> owned;
    for (const auto& entry : list) {
        if (SkillRef skill = entry ? getSkill(entry->SkillID) : nullptr) owned.push_back(std::move(skill));
    }
    for (const SkillRef& skill : owned) {
        if (PropertiesOf(*skill).IsAlwaysActive) AddOnce(*launchSkillActive, skill->ID);
    }
    for (const SkillRef& skill : owned) {
        const int replaced = PropertiesOf(*skill).awakeReplaceSkillID;
        // With 11 and 12 active, a skill 21 that replaces 11 is added and noted as 11 to 21. The
        // replaced one stays active, because FillSkillQueue filters by it before putting in the
        // new one. A skill that was active already is not noted as a replacement.
        if (replaced > 0 && Lists(*launchSkillActive, replaced) && AddOnce(*launchSkillActive, skill->ID)) {
            awakeReplaceSkillDic.Put(replaced, skill->ID);
        }
    }
}

// Returns the IDs that can be launched in turn, and on the way files passive, normal and big
// skills in the unit's own lists. Those lists are not cleared here, so a repeated call adds to
// them.
std::vector<int> TarvexUnit::ParseSkillsList(const Ref<zone::LaunchSkill>& baseSkill, const LaunchList& list) {
    std::vector<int> launchable;
    // The template's own, whichever was passed.
    if (baseSkill && Info()->BaseSkillID) PushSkillIntoSkillList(*Info()->BaseSkillID, launchable);
    for (const auto& entry : list) {
        const SkillRef skill = entry ? getSkill(entry->SkillID) : nullptr;
        // The kind of a skill is read from its properties, so an entry without them cannot be
        // filed.
        if (skill && skill->Properties) PushSkillIntoSkillList(*entry, launchable);
    }
    return launchable;
}

// Passive and big skills are filed but not put into rlt. A normal skill gets there only when it is
// filed for the first time, so a second run over the same list does not return it.
void TarvexUnit::PushSkillIntoSkillList(const zone::LaunchSkill& launchSkill, std::vector<int>& rlt) {
    const int id = launchSkill.SkillID;
    const SkillRef skill = getSkill(id);
    if (!skill) {
        TVXLogger::Trace("TarvexUnit PushSkillIntoSkillList error ", id, "找不到模板.");
        return;
    }
    switch (PropertiesOf(*skill).SkillType) {
        case TarvexSkillType::PassiveSkill: AddOnce(passiveSkills_, id); break;
        case TarvexSkillType::BigSkill: AddOnce(bigSkills_, id); break;
        case TarvexSkillType::NormalSkill:
            if (AddOnce(normalSkills_, id)) rlt.push_back(id);
            break;
        default:
            // Listing a small skill twice makes it come round twice.
            rlt.push_back(id);
    }
}

void TarvexUnit::IndexElementSkills() {
    elementSkillDic.Clear();
    for (const int id : *launchSkillActive) {
        const SkillRef skill = getSkill(id);
        const ElementJoinType orbs = skill ? PropertiesOf(*skill).elementJoinType : ElementJoinType::None;
        // The index is keyed by the enumerator's name, because GetNextElementSkill looks up the
        // scene's combination as text. A value without a named enumerator could not be found that
        // way and is left out.
        const auto* named = TypeOf<ElementJoinType>().FindEnumerator(static_cast<std::int64_t>(orbs));
        if (orbs == ElementJoinType::None || !named) continue;
        const std::string key(named->name);
        // The first skill in active order keeps the combination. Later ones are logged and
        // ignored.
        if (elementSkillDic.ContainsKey(key)) {
            TVXLogger::GetInstance().LogError("元素组合技能重复 " + key);
        } else {
            elementSkillDic.Add(key, id);
        }
    }
}

// An empty order means the whole active list. Otherwise the order decides, less what is not
// active: "3,9,3" with 3 and 4 active gives 3, 3. An order that names no active skill gives an
// empty queue, not the full list.
std::vector<int> TarvexUnit::ActiveSkillsIn(const std::string& order) const {
    if (order.empty()) return *launchSkillActive;
    std::vector<int> ids = ParseIDs(order);
    std::erase_if(ids, [this](int id) { return !Lists(*launchSkillActive, id); });
    return ids;
}

void TarvexUnit::FillSkillQueue() {
    if (!HasOwnSkillOrder()) {
        launchSkillQueue = ActiveSkillsIn(tarvexProp->MakeAvatarSkillQueue);
        return;
    }
    launchSkillQueue = ActiveSkillsIn(tarvexProp->LaunchSkillQueue);
    // Replaced in place, after the filter, so the awakened skill takes over the turns of the old
    // one: 11, 12, 11 becomes 21, 12, 21.
    for (int& id : launchSkillQueue) {
        if (const int* awakened = awakeReplaceSkillDic.Find(id)) id = *awakened;
    }
}

void TarvexUnit::ResetSkillQueue() {
    currentSkill = nullptr;
    launchSkillQueue = HasOwnSkillOrder() ? ActiveSkillsIn(tarvexProp->LaunchSkillQueue) : *launchSkillActive;
}

void TarvexUnit::OnSkillChangedHandler(zone::SkillState* baseSkill, const std::vector<Ref<zone::SkillState>>& skills) {
    // A transformation brings other records, even for skills that the unit has anyway.
    isAvatar_ = std::ranges::none_of(skills, [&](const auto& skill) {
        // Compares the launch records and not the skill IDs, so another record for a known skill
        // counts as foreign. One record of the unit's own is enough to make it no avatar, while an
        // empty list makes it one.
        return skill->LaunchSkill == Info()->BaseSkillID || std::ranges::count(Info()->Skills, skill->LaunchSkill) > 0;
    });
    LaunchList list;
    for (const auto& skill : skills) list.push_back(skill->LaunchSkill);
    // isAvatar_ must be settled by now, because it decides which skills are activated. A null base
    // skill leaves the template's base skill out.
    InitSkillSystem(baseSkill ? baseSkill->LaunchSkill : nullptr, list);
    if (virtual_) virtual_->ChangeSkillStatus(Mirror().LaunchSkillInterval);
    // Must follow InitSkillSystem, which has just filled passiveSkills_ with those of the new
    // form.
    if (isAvatar_) PassiveSkillTrigger();
}

// The next skill

void TarvexUnit::getNextQueueSkill(bool isQueue) {
    if (isElement) return GetNextElementSkill();
    // A skill that was pushed aside comes back before the queue goes on, unless the caller insists
    // on the queue. It comes back once, since the slot is emptied.
    if (!isQueue && edgeOutSkill_) {
        currentSkill = std::exchange(edgeOutSkill_, nullptr);
        return SendValidateSkillLaunch(Reason::Recover);
    }
    // With an empty queue the current skill stays as it was.
    if (launchSkillQueue.empty()) return;
    const int id = launchSkillQueue.front();
    // The queue goes round: 1, 2, 3 becomes 2, 3, 1. It moves on before the lookup, so an ID
    // without a skill does not hold it up.
    std::ranges::rotate(launchSkillQueue, launchSkillQueue.begin() + 1);
    currentSkill = getSkill(id);
    SendValidateSkillLaunch(Reason::Next);
    if (!currentSkill) TVXLogger::Trace("currentSkill = null. skill ID:", id);
}

void TarvexUnit::GetNextElementSkill() {
    const int* id = elementSkillDic.Find(TVXScene()->GetElementJoinType(Force()));
    // Falls back to a normal skill when no active skill belongs to the present combination.
    currentSkill = id ? getSkill(*id) : getNormalSkill();
}

TarvexUnit::SkillRef TarvexUnit::RandomSkillOf(const std::vector<int>& ids) {
    // An empty list takes no number from the shared random source, so later draws are not shifted.
    return ids.empty() ? nullptr : getSkill(ids[SharedRandom().Next(Count(ids))]);
}

// There is one slot for a skill pushed aside: with A current, pushing B and then C leaves B
// waiting, not A. The new skill is set before the record is sent, because the record reads its ID
// from currentSkill.
void TarvexUnit::PushAsideFor(SkillRef skill, Reason reason) {
    edgeOutSkill_ = std::exchange(currentSkill, std::move(skill));
    SendValidateSkillLaunch(reason);
}

bool TarvexUnit::IsNormalSkill(int id) const {
    // With scripts switched off, any ID counts as a normal skill, listed or not.
    return !TVXTestHelper::GetInstance().UseLuaFunction() || Lists(normalSkills_, id);
}

bool TarvexUnit::IsBigSkill(int id) const {
    return Lists(bigSkills_, id);
}

void TarvexUnit::LaunchSkill(int skillID) {
    if (!Lists(*launchSkillActive, skillID)) {
        zone::NamedTemplate<zone::SkillTemplate>(Templates(), skillID, *Info());
        return;
    }
    SkillRef skill = getSkill(skillID);
    if (!skill)
        return TVXLogger::GetInstance().LogError(
            WithScriptLine(fmt::format("技能激活列表不存在技能skillID={}", skillID)));
    // Outside StateSkill the former skill has yet to be used, so it waits for getNextQueueSkill.
    // During StateSkill it is already under way and is simply replaced. The method only chooses
    // the skill and does not start it.
    if (!IsInState<zone::StateSkill>()) edgeOutSkill_ = currentSkill;
    currentSkill = std::move(skill);
}

}  // namespace tarvex::battle
