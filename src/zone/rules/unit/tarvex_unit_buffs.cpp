// The buffs, triggers and summons that scripts give a unit.

#include <limits>

#include <fmt/format.h>

#include "core/log/mistake.h"
#include "core/util/cutils.h"
#include "core/util/scope_exit.h"
#include "zone/model/named_template.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/scripts/tvx_lua_skill_data.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/buff_data.h"
#include "zone/rules/unit/tarvex_unit.h"
#include "zone/sim/instance_zone.h"

namespace tarvex::battle {

using namespace zone;

namespace {

// A null state gives a null sender. A delayed buff relies on this: once its attacker is gone, the
// weak reference locks to null, and the buff is still added, without a sender.
InstanceUnit* UnitOf(const TarvexVirtualUnit* state) {
    return state ? state->mUnit : nullptr;
}

/// Even if it is hidden, invincible or still spawning.
bool IsAlive(const InstanceUnit* unit) {
    return unit->Enable() && !unit->IsDead();
}

// The rate is a share of kFullRate, so half of it turns 3000 ms into 1500. The product is formed
// in 64 bits because a long lifetime times a rate can exceed an int. The floor of 1 ms keeps a
// tiny rate from producing a lifetime of zero.
int ScaledLifeTime(int lifeTimeMS, int rate) {
    const auto product = static_cast<float>(std::int64_t{rate} * lifeTimeMS);
    return std::max(1, ToInt(product / kFullRate));
}

}  // namespace

// The rate is read from the unit that receives the buff, not from the sender. Buffs that live
// forever, templates that do not opt in, rates below 1 and the neutral rate go through unscaled.
bool TarvexUnit::AddBuff(const Ref<BuffTemplate>& buff, InstanceUnit* sender, bool isLiveForever) {
    const int rate = Mirror().ChangeBuffLifetime;
    if (isLiveForever || !PropertiesOf(*buff).IsChangeLifetime || rate < 1 || rate == kFullRate)
        return addBuff(buff, sender, isLiveForever);
    // Scaling works on a clone, since the caller may add the same template again. At half rate,
    // scaling in place would turn 4000 ms into 2000 the first time and 1000 the second.
    const Ref<BuffTemplate> scaled = buff->Clone();
    scaled->LifeTimeMS = ScaledLifeTime(buff->LifeTimeMS, rate);
    return addBuff(scaled, sender);
}

// Hands out a clone, so that PrepareBuff and its callers can overwrite lifetime, effect and flags
// without touching the template other units draw from.
Ref<BuffTemplate> TarvexUnit::CreateBuffByID(int buffID) const {
    return CUtils::TryClone(Templates().getBuff(buffID));
}

// The common first step for buffs that scripts give by ID. An unknown ID is logged and gives null,
// which each caller must test before setting its own flags.
Ref<BuffTemplate> TarvexUnit::PrepareBuff(int buffID, int lifeTime, int effectValue) const {
    Ref<BuffTemplate> buff = CreateBuffByID(buffID);
    if (!buff) {
        TVXLogger::GetInstance().LogError(WithScriptLine(fmt::format("不存在buff模板ID={}", buffID)));
        return nullptr;
    }
    // A lifetime of 0 or less keeps the template's own, whereas the effect value is overwritten
    // even by 0. Any scaling comes later, in AddBuff.
    if (lifeTime > 0) buff->LifeTimeMS = lifeTime;
    PropertiesOf(*buff).EffectValue = effectValue;
    return buff;
}

// Unlike the longer overload, this one logs an Exception and returns false. AddDelayUnitBuff calls
// it from a timer, where no script is waiting to receive the error.
bool TarvexUnit::AddUnitBuff(TarvexVirtualUnit* attacker, int buffID, int lifeTime, int effectValue) {
    try {
        const auto buff = PrepareBuff(buffID, lifeTime, effectValue);
        return buff && AddBuff(buff, UnitOf(attacker), false);
    } catch (const Exception& error) {
        TVXLogger::GetInstance().LogError(error.what());
        return false;
    }
}

bool TarvexUnit::AddUnitBuff(TarvexVirtualUnit* attacker, int buffID, int lifeTime, int effectValue, int effectTimes,
                             bool isFromMaster, bool isDebuff, bool isSuperPosition, bool IsDispelable,
                             bool isHaloBuff) {
    const auto buff = PrepareBuff(buffID, lifeTime, effectValue);
    if (!buff) return false;
    // The flags replace the template's own and must be set before AddBuff, which may go on with a
    // clone that later changes here would miss.
    TarvexBuffProperties& rule = PropertiesOf(*buff);
    rule.EffectTimes = effectTimes;
    rule.IsFromMaster = isFromMaster;
    rule.IsDebuff = isDebuff;
    rule.IsSuperposition = isSuperPosition;
    rule.IsDispelable = IsDispelable;
    rule.IsHaloBuff = isHaloBuff;
    return AddBuff(buff, UnitOf(attacker), false);
}

bool TarvexUnit::AddUnitDebuff(TarvexVirtualUnit* attacker, int buffID, int lifeTime, int effectValue) {
    const auto buff = PrepareBuff(buffID, lifeTime, effectValue);
    if (!buff) return false;
    PropertiesOf(*buff).IsDebuff = true;
    return AddBuff(buff, UnitOf(attacker), false);
}

// With a delay, true means that the buff was scheduled, not that it was added: by then the unit
// may be dead or may refuse it.
bool TarvexUnit::AddDelayUnitBuff(TarvexVirtualUnit* attacker, int buffID, int lifeTime, int effectValue,
                                  int delayTime) {
    // `AddUnitBuff` also refuses an unknown buff, and names it in the log.
    if (delayTime < 1 || !Templates().getBuff(buffID)) return AddUnitBuff(attacker, buffID, lifeTime, effectValue);
    Parent().AddTimeDelayMS(delayTime, [=, this, sender = WeakTo(attacker)](TimeTaskMS&) {
        if (!IsDead()) AddUnitBuff(sender.Lock().get(), buffID, lifeTime, effectValue);
    });
    return true;
}

// Builds the template now and leaves the adding to FreshDelayBuff. An unknown ID queues nothing.
// IsFromMaster is not part of a request, so it stays as the template has it.
void TarvexUnit::DelayAddBuff(const Ref<BuffData>& buffData) {
    const auto buff = PrepareBuff(buffData->buffID, buffData->lifeTime, buffData->effectValue);
    if (!buff) return;
    TarvexBuffProperties& rule = PropertiesOf(*buff);
    rule.EffectTimes = buffData->effectTimes;
    rule.IsDebuff = buffData->isDebuff;
    rule.IsSuperposition = buffData->isSuperPosition;
    rule.IsDispelable = buffData->IsDispelable;
    rule.IsHaloBuff = buffData->isHaloBuff;
    // Each call makes a fresh template before the request is copied, so units that are handed the
    // same request do not share one.
    buffData->buffTemplate = buff;
    // A copy, since a script may hand one request to many units, and each counts its frames down.
    delayBuffDataList.push_back(MakeRef<BuffData>(*buffData));
}

// Each call counts as one frame. A request with delayFrame 3 drops to 2, then to 1, and is added
// on the third call; with 0 or 1 it is added on the first.
void TarvexUnit::FreshDelayBuff() {
    // A buff's script may add requests, which wait for the next tick, and cancel others.
    for (const Ref<BuffData>& request : std::vector(delayBuffDataList)) {
        // The loop runs over a snapshot, so each request is looked up again in the real list; one
        // that RemoveBuff has cancelled in the meantime is skipped.
        const auto waiting = std::ranges::find(delayBuffDataList, request);
        if (waiting == delayBuffDataList.end()) continue;
        if (request && request->delayFrame > 1) {
            --request->delayFrame;
            continue;
        }
        // Erased before the buff is added, because the buff's script may change the list and
        // invalidate the iterator, or come back here and find the same request again.
        delayBuffDataList.erase(waiting);
        if (request && request->buffTemplate)
            AddBuff(request->buffTemplate, UnitOf(request->attacker.Lock().get()), false);
    }
}

void TarvexUnit::DelayRemoveBuff(int buffTemplateID, int delayFrame) {
    frameTasks_.AddFrameTask(delayFrame, [this, buffTemplateID] { RemoveBuff(buffTemplateID); });
}

// Waiting requests go along with the running buff, or a queued one would bring it back some frames
// later. Buffs delayed by AddDelayUnitBuff wait in a timer, not in this list.
void TarvexUnit::RemoveBuff(int buffTemplateID) {
    std::erase_if(delayBuffDataList, [&](const auto& request) { return request && request->buffID == buffTemplateID; });
    removeBuff(buffTemplateID);
}

bool TarvexUnit::TryAddBuff(InstanceUnit&, InstanceUnit*, const Ref<BuffTemplate>& buff) {
    return Virtual().CanAddBuff(*buff);
}

// Triggers

Ref<UnitTriggerTemplate> TarvexUnit::CreateTriggerByID(int templateID) const {
    return CUtils::TryClone(NamedTemplate<UnitTriggerTemplate>(Templates(), templateID, *Info()));
}

Ref<AbstractTriggerEvent> TarvexUnit::GetPropIndex(const UnitTriggerTemplate& trigger, int index) const {
    return At(trigger.Triggers, index);
}

// Summons

bool TarvexUnit::TrySummonUnit(InstanceUnit* owner, const SummonUnit&, Ref<UnitInfo>& summonUnit, std::string&) {
    // A reference of its own keeps the order alive through JoinSummonSeries, where dying summons
    // may run scripts that replace mTVXLuaSkillData.
    const Ref<TVXLuaSkillData> order = mTVXLuaSkillData;
    if (!order || order->interceptType != TVXLuaSkillData::InterceptType::eTrySummonUnit) return true;
    if (!owner || !IsAlive(owner)) return true;
    if (!summonUnit || !order->targetInfo) {
        if (TVXLogger::LogEnable())
            TVXLogger::GetInstance().LogError("TrySummonUnit 失败: summonUnit 或 TVXLuaSkillData.UnitInfo = null ");
        return false;
    }
    // Replaced before the series is joined, so an error there is logged and the ordered unit is
    // still summoned.
    summonUnit = order->targetInfo;
    try {
        JoinSummonSeries(*owner, *order);
    } catch (const Exception& error) {
        TVXLogger::GetInstance().LogError(fmt::format("{} TrySummonUnit出错: {}", Info()->Name, error.what()));
    }
    return true;
}

void TarvexUnit::JoinSummonSeries(InstanceUnit& owner, const TVXLuaSkillData& order) {
    // With maxCount 3, the first summon ends the old series and leaves 2 remaining, the next two
    // leave 1 and 0, and the fourth starts over.
    if (series_.remaining < 1) {
        KillAllSummonUnit();
        // Must come after KillAllSummonUnit, which puts the old count back when it returns and
        // would overwrite the new one.
        series_ = {.remaining = order.maxCount, .dieTogether = order.isTogetherDead};
    }
    if (auto* summoner = dynamic_cast<TarvexUnit*>(&owner)) {
        Cast<TarvexUnitProperties>(order.targetInfo->Properties)->Summoner = WeakTo(summoner);
    }
    --series_.remaining;
}

void TarvexUnit::KillAllSummonUnit() {
    // Taken out first, since a death may run scripts that come back here or bring new summons.
    const Units dying = std::exchange(summons_, {});
    // The new ones must not begin a series: each would end those before it, and the deaths would double every time.
    const int remaining = std::exchange(series_.remaining, std::numeric_limits<int>::max());
    // Restores the count even if a death throws; otherwise the huge placeholder would stay and
    // keep new series from starting.
    const ScopeExit resume([&] { series_.remaining = remaining; });
    for (TarvexUnit* summon : dying | std::views::reverse) {
        if (!IsAlive(summon)) continue;
        AddSummonStatistic();
        summon->Kill(false);
    }
}

void TarvexUnit::DetectSummonTogetherDead() {
    // One dead summon is enough to end the rest. An empty list passes all_of, so a unit without
    // summons does nothing here.
    if (series_.dieTogether && !std::ranges::all_of(summons_, &IsAlive)) KillAllSummonUnit();
}

void TarvexUnit::AddSummonStatistic() {
    const auto summoner = tarvexProp->Summoner.Lock();
    // The flag is touched only while the summoner still exists, and it limits the credit to one
    // time per unit.
    if (summoner && !std::exchange(hasCreditedSummoner_, true)) summoner->Statistic.AddSummonStatistic(Statistic);
}

}  // namespace tarvex::battle
