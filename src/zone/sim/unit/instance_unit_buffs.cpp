// A unit's buffs. An ended record stays in the live table until the next refresh, so every walk must skip it. Of the
// records with one id, at most the newest has not ended.

#include "core/util/cutils.h"
#include "core/util/scope_exit.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/named_template.h"
#include "zone/model/plugin/formula.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/unit/buff_state.h"
#include "zone/sim/unit/trigger_state.h"

namespace tarvex::zone {

namespace {

/// Replacing a buff plays its end frame, which may add buffs again. Data that does so in a circle is cut off here.
constexpr int kMaxBuffNesting = 8;

// With a MaxOverlay of 3, successive applications get the levels 0, 1, 2, 2. A MaxOverlay of 0
// would give -1, which the outer max lifts to 0.
std::uint8_t NextOverlayLevel(const BuffState& replaced, const BuffTemplate& buff) {
    return static_cast<std::uint8_t>(std::max(0, std::min(replaced.OverlayLevel() + 1, buff.MaxOverlay - 1)));
}

}  // namespace

// The checks here come before the first removal, so a refusal by any of them leaves the running
// buffs in place. Rivals of the same category go first, then an earlier record with the same id is
// replaced.
bool InstanceUnit::addBuff(Ref<BuffTemplate> buff, InstanceUnit* sender, bool equip) {
    if (!buff || buffNesting_ >= kMaxBuffNesting) return false;
    ++buffNesting_;
    const ScopeExit leave([&] { --buffNesting_; });

    if (!formula_->TryAddBuff(*this, sender, buff)) return false;
    if (!equip && buff->LifeTimeMS <= 0) {
        LogMistake(FormatText("{0}: BuffTemplate {1} has no life time", *info_, *buff));
        return false;
    }
    if (!removeBuffByCatgory(buff->ID, buff->ExclusiveCatgory, buff->ExclusivePriority)) return false;

    std::uint8_t level = 0;
    if (const auto replaced = GetBuffByID(buff->ID)) {
        level = NextOverlayLevel(*replaced, *buff);
        // The removal is asked for before OnEnd, because the end frame may add a new record under
        // the same id, and that one must not be hit by it.
        buffs_.RemoveObject(replaced);
        replaced->OnEnd();
        if (GetBuffByID(buff->ID)) return true;  // Its end has applied it again already.
    }

    const auto record = MakeRef<BuffState>(buff, *this, level, equip);
    buffs_.AddObject(record);
    // The record is in the table before it starts, so that hooks run by OnStart can find or end
    // it. If they end it, clients are not told of a launch. The life time is read afterwards and
    // so includes any change made during the start.
    record->OnStart(sender);
    if (buff->ClientVisible && !record->HasEnded()) {
        queueEvent(MakeRef<UnitLaunchBuffEvent>(ID(), buff->ID, record->LifeTimeMS(), equip, level));
    }
    return true;
}

bool InstanceUnit::addBuff(int buffTemplateID, InstanceUnit* sender, bool equip) {
    return addBuff(NamedTemplate<BuffTemplate>(Templates(), buffTemplateID, *info_), sender, equip);
}

bool InstanceUnit::addBuff(const LaunchBuff& buff, InstanceUnit* sender, bool equip) {
    // The chance is rolled first. A failed roll returns false just as a refused buff does.
    return CUtils::RandomPercent(RandomN(), buff.LaunchPercent) && addBuff(buff.BuffID, sender, equip);
}

void InstanceUnit::StopBuff(const Ref<BuffState>& buff) {
    // Makes a second stop harmless, for example when a hook run by OnEnd asks for the same buff to
    // be removed.
    if (buff->HasEnded()) return;
    buffs_.RemoveObject(buff);
    buff->OnEnd();
    // If its end has applied it again, clients must keep showing it.
    if (GetBuffByID(buff->ID())) return;
    if (buff->Data()->ClientVisible) queueEvent(MakeRef<UnitStopBuffEvent>(ID(), buff->ID()));
}

// Conditions run for what is left of the buff and carry its address as their cause, by which
// EndConditionsOf finds them again. For a buff that does not run out, TimeLeftMS gives the
// greatest number.
void InstanceUnit::StartConditionsOf(const BuffState& buff) {
    const BuffTemplate& data = *buff.Data();
    const int timeMS = buff.TimeLeftMS();
    if (data.MakeStun) Stun(timeMS, &buff);
    if (data.IsInvisible) invisible_.Start(timeMS, &buff);
    if (data.IsInvincible) invincible_.Start(timeMS, &buff);
}

void InstanceUnit::EndConditionsOf(const BuffState& buff) {
    for (TimedCondition* condition : {&stun_, &invisible_, &invincible_}) condition->TakeBack(buff);
    // A trigger may be held by several causes and goes with the last one. If buffs A and B both
    // hold it, ending A leaves B and the trigger stays. One that this buff did not cause is kept,
    // even if its causes are empty.
    std::erase_if(triggers_, [&](const auto& held) { return held->Causes.erase(&buff) > 0 && held->Causes.empty(); });
}

void InstanceUnit::removeBuff(int buffID) {
    if (const auto buff = GetBuffByID(buffID)) StopBuff(buff);
}

// False means that a rival of higher priority stands. Equal priority gives way: a new buff of 5
// stops a rival of 5 but is refused by one of 6. Category 0 excludes nothing, and the buff's own
// id is left for addBuff to replace.
bool InstanceUnit::removeBuffByCatgory(int buffID, int catgory, int priority) {
    if (catgory == 0) return true;
    // By id, so that a rival that was applied again in this tick still counts.
    std::vector<Ref<BuffState>> rivals;
    for (const auto& live : buffs_.Values()) {
        const auto buff = GetBuffByID(live->ID());
        if (!buff || buff->ID() == buffID || buff->Data()->ExclusiveCatgory != catgory) continue;
        if (buff->Data()->ExclusivePriority > priority) return false;
        rivals.push_back(buff);
    }
    // Stopped in a second pass, so that a refusal found late in the walk has not already cost
    // other buffs. A rival listed twice does no harm, as StopBuff ignores an ended record.
    for (const auto& rival : rivals) StopBuff(rival);
    return true;
}

// Passive buffs and those from equipment survive, and so they outlast death, as doDead clears
// through this method.
void InstanceUnit::clearBuffs() {
    for (const auto& live : buffs_.Values()) {
        const auto buff = GetBuffByID(live->ID());
        if (buff && !buff->Data()->IsPassive && !buff->IsEquip()) StopBuff(buff);
    }
}

void InstanceUnit::updateBuffs(int intervalMS) {
    buffs_.Refresh();
    for (const auto& buff : buffs_.Values()) {
        if (!buff->HasEnded()) buff->OnUpdate(intervalMS);
        // Checked after the update, so a buff whose time fills up in this tick also ends in it.
        // For a record that ended during its own update, StopBuff returns at once.
        if (buff->IsEnd()) StopBuff(buff);
    }
}

Ref<BuffState> InstanceUnit::GetBuffByID(int buffTemplateID) const {
    const auto buff = buffs_.GetObject(buffTemplateID);
    return buff && !buff->HasEnded() ? buff : nullptr;
}

Ref<BuffState> InstanceUnit::GetChangeSkillBuff() const {
    for (const auto& buff : buffs_.Values()) {
        // IsEnd is tested as well, because a record whose time has run out counts as ended only
        // once updateBuffs has reached it.
        if (buff->Data()->UnitChangeSkills && !buff->HasEnded() && !buff->IsEnd()) return buff;
    }
    return nullptr;
}

std::vector<ClientStruct::UnitBuffStatus> InstanceUnit::GetCurrentBuffStatus() const {
    std::vector<ClientStruct::UnitBuffStatus> status;
    for (const auto& buff : buffs_.Values()) {
        if (!buff->Data()->ClientVisible || buff->HasEnded()) continue;
        status.push_back({.BuffTemplateID = buff->ID(),
                          .IsEquip = buff->IsEquip(),
                          .TotalTime = buff->Data()->LifeTimeMS,
                          .PassTime = buff->PassTimeMS(),
                          .OverlayLevel = buff->OverlayLevel()});
    }
    return status;
}

}  // namespace tarvex::zone
