/*
 * Keeps a unit's skills, buffs, item cooldowns and bag. Whole lists, from the template or a status
 * sync, fill the tables; single zone events then change entries, and UpdateTables ages the timed
 * ones whenever Update runs. Skills and buffs count passed milliseconds upward, and Progress turns
 * that count into a share from 0 to 1. Look-ups by an unknown id or index give null, which the
 * event handlers treat as nothing to do.
 */
#include "zone/client/mirror/zone_unit_tables.h"

#include <fmt/format.h>

#include "core/log/logger.h"
#include "zone/client/mirror/zone_layer.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/player_events.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/template_manager.h"

namespace tarvex::zone {

namespace {

float Progress(int passed, int total) {
    // The test for a total of 0 or less also guards the division. 250 of 1000 gives 0.25, and 1200
    // of 1000 gives 1.
    return total <= 0 || passed >= total ? 1 : static_cast<float>(passed) / static_cast<float>(total);
}

template <class T>
Ref<T> Find(const std::map<int, Ref<T>>& table, int id) {
    // Uses find, since operator[] would insert a null entry that UpdateTables would then
    // dereference.
    const auto found = table.find(id);
    return found == table.end() ? nullptr : found->second;
}

template <class T>
std::vector<Ref<T>> Entries(const std::map<int, Ref<T>>& table) {
    // The list is a copy, so a caller may walk it while the unit's table changes.
    std::vector<Ref<T>> entries;
    for (const auto& [id, entry] : table) entries.push_back(entry);
    return entries;
}

}  // namespace

void ZoneUnit::UpdateTables(int intervalMS) {
    for (const auto& [id, skill] : skills_) skill->Update(intervalMS);
    for (const auto& [id, buff] : buffs_) buff->Update(intervalMS);
    // Walks the keys instead of the entries, because a finished countdown is removed inside the
    // loop.
    for (const int id : coolDownItems_.Keys()) {
        if (coolDownItems_.At(id).Update(intervalMS)) coolDownItems_.Remove(id);
    }
}

// Skills

ZoneUnit::SkillState::SkillState(Ref<SkillTemplate> data, float fastCastRate)
    : Data(std::move(data)),
      fastCastRate_(fastCastRate),
      allActionTimeMS_(Data->ActionQueueTimeMS()),
      passTimeMS_(FullCDTimeMS()),
      stopTimeMS_(passTimeMS_) {}

// The constructor calls this to initialize passTimeMS_, so Data, fastCastRate_, allActionTimeMS_
// and currentActionID_ must stay declared ahead of that field.
int ZoneUnit::SkillState::FullCDTimeMS() const {
    if (!Data->IsCoolDownWithAction) return Data->ToUnitSkillTotalTime(fastCastRate_);
    // When the cooldown follows the actions, it lasts as long as the whole queue, or as the
    // current action alone for a single-action skill. An empty queue has no action to look up and
    // takes the first way.
    if (!Data->IsSingleAction || Data->ActionQueue.empty()) return allActionTimeMS_;
    return At(Data->ActionQueue, currentActionID_)->TotalTimeMS;
}

bool ZoneUnit::SkillState::TryLaunch(const ZoneUnit& owner) const {
    return owner.MP() >= Data->CostMP && owner.HP() >= Data->CostHP && !IsCD();
}

void ZoneUnit::SkillState::Launch(const UnitLaunchSkillEvent& e) {
    // Marks a cooldown as running. Without this flag Sync would count the time but leave percent_
    // at 0, and the skill would never become ready.
    launched_ = true;
    percent_ = 0;
    passTimeMS_ = 0;
    actionSpeed_ = e.action_speed;
    currentActionID_ = e.action_index;
}

void ZoneUnit::SkillState::Sync(int passTimeMS) {
    passTimeMS_ = passTimeMS;
    if (!launched_) return;
    // Worked out anew on each call, as the cast rate or the current action may have changed since
    // the launch.
    const int full = FullCDTimeMS();
    percent_ = Progress(passTimeMS_, full);
    // With a full time of 2000, a passed time of 500 gives 0.25 and the cooldown goes on. At 2100
    // the share is 1, stopTimeMS_ becomes 2100 and the flag is cleared, so later updates only
    // count time.
    if (passTimeMS_ < full) return;
    stopTimeMS_ = passTimeMS_;
    launched_ = false;
}

void ZoneUnit::SkillState::DecreaseCD_Pct(float pct) {
    // The share is taken of the full cooldown, not of what is left: 0.5 of 4000 ms adds 2000 ms to
    // the passed time.
    DecreaseCD(ToInt(pct * static_cast<float>(FullCDTimeMS())));
}

Ref<ZoneUnit::SkillState> ZoneUnit::GetSkillState(int id) const {
    return Find(skills_, id);
}

std::vector<Ref<ZoneUnit::SkillState>> ZoneUnit::GetSkillStatus() const {
    return Entries(skills_);
}

void ZoneUnit::SetFastCastRate(float rate) {
    fastCastRate_ = rate;
    // A cooldown already running takes its new length at the next Sync.
    for (const auto& [id, skill] : skills_) skill->fastCastRate_ = rate;
}

void ZoneUnit::ResetSkills() {
    const auto templateOf = [this](const Ref<LaunchSkill>& launch) {
        return launch ? Templates().getSkill(launch->SkillID) : nullptr;
    };
    std::vector<Ref<SkillTemplate>> skills;
    // Entries may be null here, for an empty launch or an unknown template; InitSkills skips them.
    for (const auto& launch : Info->Skills) skills.push_back(templateOf(launch));
    InitSkills(templateOf(Info->BaseSkillID), skills);
}

void ZoneUnit::InitSkills(const Ref<SkillTemplate>& baseSkill, const std::vector<Ref<SkillTemplate>>& skills) {
    // The old states are dropped with their cooldowns, and each new one starts out ready.
    skills_.clear();
    baseSkillID_ = baseSkill ? baseSkill->ID : 0;
    if (baseSkill) skills_[baseSkillID_] = MakeRef<SkillState>(baseSkill, fastCastRate_);
    for (const auto& skill : skills) {
        // The normal attack may also be in the list; it already has its entry.
        if (skill && skill->ID != baseSkillID_) skills_[skill->ID] = MakeRef<SkillState>(skill, fastCastRate_);
    }

    std::vector<int> ids;
    for (const auto& [id, skill] : skills_) ids.push_back(id);
    // Raised once the table is complete, so handlers can look up each id they are given.
    OnSkillChanged(*this, baseSkillID_, ids);
}

void ZoneUnit::SyncSkillStatus(const std::vector<ClientStruct::UnitSkillStatus>& skills) {
    for (const auto& status : skills) {
        if (const auto skill = GetSkillState(status.SkillTemplateID)) skill->Sync(status.PassTime);
    }
}

bool ZoneUnit::CheckActionIndex(const SkillTemplate& skill, int index) const {
    // Index 0 passes even for an empty queue. A queue of 3 takes 0, 1 and 2, and 3 is logged.
    if (index == 0 || index < Count(skill.ActionQueue)) return true;
    Parent().Log().Error(fmt::format("Skill {} has no action {}", skill.ID, index));
    return false;
}

void ZoneUnit::DoLaunchSkill(const UnitLaunchSkillEvent& e) {
    const Ref<SkillState> skill = GetSkillState(e.skill_id);
    if (!skill || !CheckActionIndex(*skill->Data, e.action_index)) return;
    // Remembered because a later action change names only the action, not the skill.
    lastLaunchSkill_ = skill;
    // Launched before the announcement, so handlers see the skill cooling down with its new
    // action.
    skill->Launch(e);
    OnLaunchSkill(*this, *skill, e);
}

void ZoneUnit::DoChangeAction(const UnitSkillActionChangeEvent& e) {
    // This copy keeps the skill alive and the same even if a handler launches another one.
    const Ref<SkillState> skill = lastLaunchSkill_;
    if (!skill || !CheckActionIndex(*skill->Data, e.ActionIndex)) return;
    skill->ChangeAction(e.ActionIndex);
    OnSkillActionChanged(*this, *skill, e.ActionIndex);
}

void ZoneUnit::DoCoolDown(const PlayerCDEvent& e) {
    for (const auto& [id, skill] : skills_) {
        if (!e.is_all() && id != e.skill_template_id) continue;
        // The first kind that applies wins, so one event has one effect on a skill.
        if (e.is_clear())
            skill->ClearCD();
        else if (e.is_decrease_time())
            skill->DecreaseCD(e.decrease_timeMS);
        else if (e.is_decrease_pct())
            skill->DecreaseCD_Pct(e.decrease_pct);
    }
}

void ZoneUnit::DoSkillChanged(const PlayerSkillChangedEvent& e) {
    // The rate must be set first, because InitSkills builds the new states with it.
    SetFastCastRate(e.unitFastCastRate);
    InitSkills(e.baseSkill, e.skills.value_or(std::vector<Ref<SkillTemplate>>()));
}

void ZoneUnit::DoSkillStop(const PlayerSkillStopEvent& e) {
    // Records the time of the stop only; the cooldown itself runs on.
    if (const auto skill = GetSkillState(e.SkillID)) skill->PlayerStop();
}

// Buffs

void ZoneUnit::BuffState::Update(int intervalMS) {
    passTimeMS_ += intervalMS;
    // Once the share has reached 1 it stays there until Sync sets new times, while the passed time
    // keeps counting.
    if (percent_ < 1) percent_ = Progress(passTimeMS_, totalTimeMS_);
}

void ZoneUnit::BuffState::Sync(std::uint8_t overlay, int total, int pass) {
    overlayLevel_ = overlay;
    totalTimeMS_ = total;
    passTimeMS_ = pass;
    percent_ = Progress(pass, total);
}

Ref<ZoneUnit::BuffState> ZoneUnit::GetBuff(int id) const {
    return Find(buffs_, id);
}

std::vector<Ref<ZoneUnit::BuffState>> ZoneUnit::GetBuffStatus() const {
    return Entries(buffs_);
}

void ZoneUnit::TryAddBuff(int buffTemplateID, bool isEquip, int totalTime, std::uint8_t overlayLevel, int passTime) {
    const Ref<BuffTemplate> data = Templates().getBuff(buffTemplateID);
    if (!data) return;
    // Creates an empty entry when there is none, which is why an unknown template has to return
    // earlier. An existing entry is updated in place, so views that hold it see the new times.
    Ref<BuffState>& buff = buffs_[buffTemplateID];
    if (!buff) buff = MakeRef<BuffState>(data, isEquip);
    buff->Sync(overlayLevel, totalTime, passTime);
}

void ZoneUnit::SyncBuffStatus(const std::vector<ClientStruct::UnitBuffStatus>& buffs) {
    for (const auto& b : buffs) TryAddBuff(b.BuffTemplateID, b.IsEquip, b.TotalTime, b.OverlayLevel, b.PassTime);
}

void ZoneUnit::DoLaunchBuff(const UnitLaunchBuffEvent& e) {
    // A passed time of 0 restarts a buff that is already running.
    TryAddBuff(e.buffTemplateID, e.IsEquip(), e.buffTimeMS, e.overlayLevel, 0);
}

void ZoneUnit::DoStopBuff(const UnitStopBuffEvent& e) {
    buffs_.erase(e.buffTemplateID);
}

// The bag

void ZoneUnit::ItemSlot::Add(const Ref<ItemTemplate>& data, int count) {
    if (!data) return;
    // Must compare before data_ is replaced. A slot with 3 of a kind that gets 2 more holds 5;
    // with 2 of another kind it holds 2.
    count_ = data == data_ ? count_ + count : count;
    data_ = data;
}

void ZoneUnit::ItemSlot::Drop(int count) {
    count_ -= count;
    // Clears the template along with the count. The slot object stays in the bag, so the other
    // indexes do not shift.
    if (count_ < 1) *this = {};
}

Ref<ZoneUnit::ItemSlot> ZoneUnit::GetItem(int index) const {
    return index >= 0 && index < Count(itemSlots_) ? itemSlots_[index] : nullptr;
}

Ref<ZoneUnit::ItemSlot> ZoneUnit::GetItemByTemplateID(int id) const {
    // Searches from the back. The test for an empty slot comes first because such a slot may have
    // no template to read an ID from.
    const auto found = std::find_if(itemSlots_.rbegin(), itemSlots_.rend(),
                                    [id](const auto& slot) { return !slot->IsEmpty() && slot->Data()->ID == id; });
    return found == itemSlots_.rend() ? nullptr : *found;
}

void ZoneUnit::ResetItems() {
    itemSlots_.clear();
    for (int i = 0; i < Info->InventorySize; ++i) itemSlots_.push_back(MakeRef<ItemSlot>());
}

void ZoneUnit::SyncItems(const std::vector<ClientStruct::UnitItemStatus>& items) {
    if (items.empty()) return;  // The server has sent no bag, so the template's slots stay.
    itemSlots_.clear();
    for (const auto& item : items) {
        // Every entry gets a slot, even one without items or with an unknown template, so that
        // slot indexes match the zone's list.
        ItemSlot& slot = *itemSlots_.emplace_back(MakeRef<ItemSlot>());
        if (item.Count > 0) slot.Add(Templates().getItem(item.ItemTemplateID), item.Count);
    }
}

void ZoneUnit::DoGotItem(const UnitGotInventoryItemEvent& e) {
    if (const auto slot = GetItem(e.Index)) slot->Add(Templates().getItem(e.ItemTemplateID), e.Count);
}

void ZoneUnit::DoLostItem(const UnitLostInventoryItemEvent& e) {
    if (const auto slot = GetItem(e.Index)) slot->Drop(e.Count);
}

void ZoneUnit::DoUseItem(const UnitUseItemEvent& e) {
    const Ref<ItemTemplate> item = Templates().getItem(e.ItemTemplateID);
    // Keyed by the template's ID, so all slots with that kind of item share one countdown.
    if (item && item->UseCoolDownTimeMS > 0) coolDownItems_.Put(item->ID, ItemCoolDown(item, item->UseCoolDownTimeMS));
}

}  // namespace tarvex::zone
