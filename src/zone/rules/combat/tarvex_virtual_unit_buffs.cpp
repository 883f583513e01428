// The buffs and halos in force on a unit. A scripted buff may add and remove others at its begin and end, so whatever
// can reach one walks a snapshot.

#include <algorithm>
#include <limits>

#include "zone/model/template_manager.h"
#include "zone/rules/buffs/tvx_buff_base.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/records/tip_words.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_unit.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/unit/buff_state.h"

namespace tarvex::battle {
namespace {

using enum TarvexBuffType;

constexpr TarvexBuffType kStuns[] = {eVERTIGO, eLOCK, eFROZEN, eSLEEP, eEXILE};
/// What immunity to control keeps out. Exile, roots and disarming pass it.
constexpr TarvexBuffType kControls[] = {eVERTIGO,   eLOCK,  eFROZEN,      eSLEEP, eNOMAGIC,
                                        eNOCONTROL, eSCOFF, EmptyControl, Fear};

/// A buff whose end applies and queues it again would keep the removal queue filled for ever.
constexpr int kMaxRemovalsInOneSettling = 1000;

bool IsControl(TarvexBuffType type) {
    return std::ranges::find(kControls, type) != std::end(kControls);
}

/// A halo that weakens enemies spares the one who gives it off.
bool ActsOnHolder(const TVXBuffBase& kind, bool isHalo) {
    return !isHalo || !kind.mProp->IsDebuff;
}

TarvexUnit::Units UnitsAround(const TarvexUnit& unit) {
    return unit.Parent().selectObjs<TarvexUnit>([](const TarvexUnit*) { return true; });
}

}  // namespace

void TarvexVirtualUnit::OnBuffBegin(zone::BuffState& buff, TarvexVirtualUnit* sender) {
    const bool isHalo = PropertiesOf(*buff.Data()).IsHaloBuff;
    BuffMap& held = isHalo ? halos_ : buffs_;
    if (const auto previous = held.RemoveByKey(buff.ID())) EndKind(*previous, isHalo);
    if (buff.HasEnded()) return;

    const Ref<TVXBuffBase> kind = MakeKind(buff);
    if (ActsOnHolder(*kind, isHalo)) kind->OnBuffBegin(*this, sender);
    if (buff.HasEnded()) {  // Its own begin has removed or replaced it.
        EndKind(*kind, isHalo);
        return;
    }
    held.Put(buff.ID(), kind);
    if (isHalo) {
        SpreadHalo(buff.ID());
    } else {
        UpdateUnitBattleStatus();
    }
}

Ref<TVXBuffBase> TarvexVirtualUnit::MakeKind(zone::BuffState& buff) {
    const Ref<zone::BuffTemplate>& data = buff.Data();
    const auto prop = Cast<TarvexBuffProperties>(data->Properties);
    if (data->IsOverlay) prop->EffectValue *= buff.OverlayLevel() + 1;
    return TVXBuffFactory::CreateTVXBuff(buff.ID(), prop, &buff);
}

void TarvexVirtualUnit::OnBuffEnd(zone::BuffState& buff) {
    const bool isHalo = PropertiesOf(*buff.Data()).IsHaloBuff;
    BuffMap& held = isHalo ? halos_ : buffs_;
    // The id may belong to a successor already, applied by this buff's end frame.
    const Ref<TVXBuffBase> kind = held.Get(buff.ID());
    if (kind && kind->buff.Lock().get() == &buff) {
        held.Remove(buff.ID());
        EndKind(*kind, isHalo);
    } else if (!isHalo) {
        UpdateUnitBattleStatus();
    }
}

void TarvexVirtualUnit::EndKind(TVXBuffBase& kind, bool isHalo) {
    if (ActsOnHolder(kind, isHalo)) kind.OnBuffEnd(*this);
    if (isHalo) {
        OnHaloBuffEnd(kind);
        // Not at once: the halo may only be making room for its successor.
        mUnit->AddTimeDelayMS(0, [this, id = kind.mTemplateID](auto&) { FindHalo(id, /*except=*/nullptr); });
    } else {
        UpdateUnitBattleStatus();
    }
}

bool TarvexVirtualUnit::CanAddBuff(const zone::BuffTemplate& buff) {
    const TarvexBuffProperties& prop = PropertiesOf(buff);
    if (prop.IsHaloBuff || !prop.IsDebuff) return true;
    for (const Ref<TVXBuffBase>& held : buffs_.Values()) {
        if (!Refuses(*held, prop)) continue;
        TVXLogger::Trace(Name(), "免疫buff:", buff.Name);
        mUnit->QueueTVXTipsEvent(TVXEvent::EVENT_TIPS_IMMUNITY);
        if (held->mProp->BuffType == eIMC) SpendCharge(*held);
        return false;
    }
    return true;
}

bool TarvexVirtualUnit::Refuses(const TVXBuffBase& held, const TarvexBuffProperties& debuff) {
    switch (held.mProp->BuffType) {
        case eINVINCIBLE: return true;
        case eIMC: return held.IsActive && IsControl(debuff.BuffType);
        case eIMP: return debuff.BuffPropType == TarvexAttackPropType::PHYSICAL;
        case eIMM: return debuff.BuffPropType == TarvexAttackPropType::MAGIC;
        default: return false;
    }
}

/// An immunity that starts without charges never runs out.
void TarvexVirtualUnit::SpendCharge(TVXBuffBase& immunity) {
    int& charges = immunity.mProp->EffectTimes;
    if (charges < 1 || --charges > 0) return;
    immunity.IsActive = false;
    RemoveBuff(immunity.mTemplateID);
}

void TarvexVirtualUnit::UpdateUnitBattleStatus() {
    hasStunBuff = HasStunStatus();
    hasNOPOWERBuff = HasNOPOWERBuff();
    hasNOMOVEBuff = HasNOMOVEBuff();
    hasNOCONTROLBuff = HasNOCONTROLBuff();
    hasSCOFFBuff = HasSCOFFBuff();
    hasSilenceBuff = HasSilenceBuff();
    hasInvincibleBuff = HasInvincibleBuff();
    hasFearBuff = HasFearBuff();
}

TVXBuffBase* TarvexVirtualUnit::FindBuff(TarvexBuffType type) const {
    for (const auto& [id, kind] : buffs_) {
        if (kind->mProp->BuffType == type) return kind.get();
    }
    return nullptr;
}

bool TarvexVirtualUnit::HasStunStatus() const {
    return std::ranges::any_of(kStuns, [&](TarvexBuffType type) { return FindBuff(type) != nullptr; });
}

bool TarvexVirtualUnit::HasVertigoBuff() const {
    return FindBuff(eVERTIGO) != nullptr;
}

bool TarvexVirtualUnit::HasFrozenBuff() const {
    return FindBuff(eFROZEN) != nullptr;
}

bool TarvexVirtualUnit::HasNOPOWERBuff() const {
    return FindBuff(eNOPOWER) != nullptr;
}

bool TarvexVirtualUnit::HasNOMOVEBuff() const {
    return FindBuff(eNOMOVE) != nullptr;
}

bool TarvexVirtualUnit::HasNOCONTROLBuff() const {
    return FindBuff(eNOCONTROL) != nullptr;
}

bool TarvexVirtualUnit::HasSilenceBuff() const {
    return FindBuff(eNOMAGIC) != nullptr;
}

bool TarvexVirtualUnit::HasInvincibleBuff() const {
    return FindBuff(eINVINCIBLE) != nullptr;
}

bool TarvexVirtualUnit::HasFearBuff() const {
    return FindBuff(Fear) != nullptr;
}

bool TarvexVirtualUnit::IsImmunityInvincible() {
    return ShowImmunity(eINVINCIBLE);
}

bool TarvexVirtualUnit::IsImmunityDamage() {
    return ShowImmunity(ImmuneDamage);
}

bool TarvexVirtualUnit::IsImmunityPhysicDamage() {
    return ShowImmunity(eIMP);
}

bool TarvexVirtualUnit::IsImmunityMagicDamage() {
    return ShowImmunity(eIMM);
}

bool TarvexVirtualUnit::ShowImmunity(TarvexBuffType type) {
    if (!FindBuff(type)) return false;
    mUnit->SendFlyWordTips(FlyWordTips::EVENT_TIPS_IMMUNITY, TVXFlyWordType::NORMAL);
    return true;
}

bool TarvexVirtualUnit::HasSCOFFBuff() {
    scoffBuff_ = RefTo(FindBuff(eSCOFF));
    return scoffBuff_ != nullptr;
}

TVXBuffBase* TarvexVirtualUnit::GetMarkBuff(int markID) const {
    for (const auto& [id, kind] : buffs_) {
        if (kind->mProp->BuffType == eMARK && kind->mProp->EffectValue == markID) return kind.get();
    }
    return nullptr;
}

void TarvexVirtualUnit::AddToBuffRemoveList(int buffID) {
    if (std::ranges::find(removeQueue_, buffID) == removeQueue_.end()) removeQueue_.push_back(buffID);
}

void TarvexVirtualUnit::SettleBuffRemoveList() {
    for (int removals = 0; !removeQueue_.empty() && removals < kMaxRemovalsInOneSettling; ++removals) {
        const int buffID = removeQueue_.front();
        removeQueue_.erase(removeQueue_.begin());
        mUnit->removeBuff(buffID);
    }
}

void TarvexVirtualUnit::RemoveTargetBuff(int buffID) {
    if (!IsContainBuff(buffID)) return;
    AddToBuffRemoveList(buffID);
    SettleBuffRemoveList();
}

void TarvexVirtualUnit::RemoveBuff(int buffID) {
    if (buffs_.Remove(buffID)) mUnit->removeBuff(buffID);
}

void TarvexVirtualUnit::RemoveFearBuff() {
    for (const Ref<TVXBuffBase>& kind : buffs_.Values()) {
        if (kind->mProp->BuffType == Fear) RemoveBuff(kind->mTemplateID);
    }
}

void TarvexVirtualUnit::PurgeAllDebuff() {
    for (const auto& [id, kind] : buffs_) {
        const TarvexBuffProperties& prop = *kind->mProp;
        if (prop.IsDebuff && prop.IsDispelable && !prop.IsHaloBuff) AddToBuffRemoveList(id);
    }
    SettleBuffRemoveList();
}

void TarvexVirtualUnit::OnHaloBuffBegin(TarvexUnit& unit) {
    for (const int id : halos_.Keys()) GiveHalo(id, unit);
}

bool TarvexVirtualUnit::GiveHalo(int id, TarvexUnit& unit) {
    const Ref<TVXBuffBase> halo = halos_.Get(id);
    const bool isEnemy = unit.Force() != mUnit->Force();
    if (!halo || halo->mProp->IsDebuff != isEnemy) return false;
    if (unit.GetBuffByID(id) || !unit.addBuff(HaloBuffCreateNoramlBuff(id, *halo), mUnit)) return true;
    // If it ran out by itself, in the same tick as the halo but before it, no other giver would be looked for.
    if (const auto copy = unit.GetBuffByID(id)) copy->AddLifeTimeMS(std::numeric_limits<int>::max());
    return true;
}

void TarvexVirtualUnit::SpreadHalo(int id) {
    for (TarvexUnit* unit : UnitsAround(*mUnit)) {
        if (unit->IsDead() || unit->IsLord()) continue;
        if (mUnit->IsInView(*unit) && !mUnit->IsInWaitList(*unit)) GiveHalo(id, *unit);
    }
}

Ref<zone::BuffTemplate> TarvexVirtualUnit::HaloBuffCreateNoramlBuff(int id, const TVXBuffBase& halo) {
    const Ref<zone::BuffTemplate> copy = mUnit->CreateBuffByID(id);
    if (!copy) return nullptr;
    // The time that clients are told. The halo may last longer than its template says.
    if (const auto source = halo.buff.Lock()) copy->LifeTimeMS = std::max(copy->LifeTimeMS, source->TimeLeftMS());
    copy->Properties = halo.mProp->Clone();
    PropertiesOf(*copy).IsHaloBuff = false;
    return copy;
}

void TarvexVirtualUnit::FreshHaloBuff() {
    for (TarvexUnit* ally : TarvexUnit::Units(mUnit->GetAllianceList())) OnHaloBuffBegin(*ally);
    for (TarvexUnit* enemy : TarvexUnit::Units(mUnit->GetEnemyList())) OnHaloBuffBegin(*enemy);
}

void TarvexVirtualUnit::RemoveHaloBuff(int buffID) {
    if (halos_.ContainsKey(buffID)) mUnit->removeBuff(buffID);
}

void TarvexVirtualUnit::OnHaloBuffEnd(TVXBuffBase& buff) {
    const TarvexUnit::Units known = buff.mProp->IsDebuff ? mUnit->GetEnemyList() : mUnit->GetAllianceList();
    // The list leaves out who is hidden just now.
    for (const auto& units : {known, UnitsAround(*mUnit)}) {
        for (TarvexUnit* unit : units) {
            if (unit->Enable()) TakeHaloBack(buff.mTemplateID, *unit);
        }
    }
}

void TarvexVirtualUnit::OnHaloBuffEnd(TarvexUnit& unit) {
    for (const int id : halos_.Keys()) TakeHaloBack(id, unit);
}

void TarvexVirtualUnit::OnRemoved() {
    for (const Ref<TVXBuffBase>& halo : halos_.Values()) OnHaloBuffEnd(*halo);
}

void TarvexVirtualUnit::OnRebirth() {
    for (TarvexVirtualUnit* giver : SeenBy()) giver->OnHaloBuffBegin(*mUnit);
}

void TarvexVirtualUnit::TakeHaloBack(int id, TarvexUnit& unit) {
    TarvexVirtualUnit& holder = Require(unit.GetVirtual());
    const Ref<TVXBuffBase> copy = holder.buffs_.Get(id);
    const Ref<TarvexVirtualUnit> giver = copy ? copy->mSender.Lock() : nullptr;
    if (!giver || giver->mUnit != mUnit) return;
    holder.RemoveTargetBuff(id);
    holder.FindHalo(id, /*except=*/this);
}

void TarvexVirtualUnit::FindHalo(int id, const TarvexVirtualUnit* except) {
    if (mUnit->IsDead() || !mUnit->Enable()) return;
    for (TarvexVirtualUnit* giver : SeenBy()) {
        if (giver != except && giver->GiveHalo(id, *mUnit)) return;
    }
}

std::vector<TarvexVirtualUnit*> TarvexVirtualUnit::SeenBy() const {
    std::vector<TarvexVirtualUnit*> states;
    for (const TarvexUnit* unit : UnitsAround(*mUnit)) {
        if (unit->Enable() && !unit->IsDead() && unit->IsInView(*mUnit)) states.push_back(unit->GetVirtual());
    }
    return states;
}

}  // namespace tarvex::battle
