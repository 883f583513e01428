// The buffs and halos in force on a unit. A scripted buff may add and remove others at its begin and end, so whatever
// can reach one walks a snapshot.

#include <algorithm>
#include <limits>

#include "zone/model/template_manager.h"
#include "zone/rules/buffs/tvx_buff_base.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/records/tip_words.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_unit.h"
#include "zone/sim/unit/buff_state.h"

namespace tarvex::battle {
namespace {

using enum TarvexBuffType;

// One of these in buffs_ is enough for HasStunStatus. The set differs from kControls: eEXILE stuns
// though eIMC lets it in, while Fear and eNOMAGIC are refused by eIMC yet do not count as a stun.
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

}  // namespace

// Files the buff under its id, in halos_ or buffs_ by its IsHaloBuff flag. The kind goes into the
// map after its own begin has run, so FindBuff does not see it during that begin.
void TarvexVirtualUnit::OnBuffBegin(zone::BuffState& buff, TarvexVirtualUnit* sender) {
    const bool isHalo = PropertiesOf(*buff.Data()).IsHaloBuff;
    BuffMap& held = isHalo ? halos_ : buffs_;
    // The old holder of the id leaves the map before its end runs, so lookups made by that end no
    // longer find it. The end may also finish the new buff, hence the check that follows.
    if (const auto previous = held.RemoveByKey(buff.ID())) EndKind(*previous, isHalo);
    if (buff.HasEnded()) return;

    const Ref<TVXBuffBase> kind = MakeKind(buff);
    if (ActsOnHolder(*kind, isHalo)) kind->OnBuffBegin(*this, sender);
    if (buff.HasEnded()) {  // Its own begin has removed or replaced it.
        // The kind never reached the map, so OnBuffEnd could not find it there. Its end is run
        // here to undo what the begin did.
        EndKind(*kind, isHalo);
        return;
    }
    held.Put(buff.ID(), kind);
    if (isHalo) {
        TVXScene()->SettleHalos();
    } else {
        UpdateUnitBattleStatus();
    }
}

Ref<TVXBuffBase> TarvexVirtualUnit::MakeKind(zone::BuffState& buff) {
    const Ref<zone::BuffTemplate>& data = buff.Data();
    const auto prop = Cast<TarvexBuffProperties>(data->Properties);
    // A stack counts from level 0: an EffectValue of 50 stays 50 at level 0 and becomes 150 at
    // level 2. The product must be in place before the factory receives prop.
    if (data->IsOverlay) prop->EffectValue *= buff.OverlayLevel() + 1;
    return TVXBuffFactory::CreateTVXBuff(buff.ID(), prop, &buff);
}

void TarvexVirtualUnit::OnBuffEnd(zone::BuffState& buff) {
    const bool isHalo = PropertiesOf(*buff.Data()).IsHaloBuff;
    BuffMap& held = isHalo ? halos_ : buffs_;
    // The id may belong to a successor already, applied by this buff's end frame.
    const Ref<TVXBuffBase> kind = held.Get(buff.ID());
    // Compares the buff itself, not just the id, so a late end of the old buff leaves its
    // successor in force.
    if (kind && kind->buff.Lock().get() == &buff) {
        held.Remove(buff.ID());
        EndKind(*kind, isHalo);
    } else if (!isHalo) {
        // Reached when the entry is already gone, as after RemoveBuff, or belongs to another buff.
        // The kind's end is not run then, but the flags are still brought up to date.
        UpdateUnitBattleStatus();
    }
}

// The kind must be out of its map by now, since both the flags and the halos are worked out from
// what the maps still hold. The callers keep a Ref, so it outlives its own end script.
void TarvexVirtualUnit::EndKind(TVXBuffBase& kind, bool isHalo) {
    if (ActsOnHolder(kind, isHalo)) kind.OnBuffEnd(*this);
    if (isHalo) {
        TVXScene()->SettleHalos();
        // Only now may this unit take another's, since the halo may have made room for its successor.
        ForgetHalos(kind.mTemplateID);
    } else {
        UpdateUnitBattleStatus();
    }
}

// Not a plain question: a refusal shows a tip and may cost an eIMC charge. The first held buff
// that refuses decides, so an eINVINCIBLE met earlier spares the charge of an eIMC behind it.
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

// ImmuneDamage is absent because it stops damage, not debuffs; GivesImmunity handles it for hits.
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
    // With EffectTimes at 3, the first two refusals leave 2 and 1, and the third reaches 0 and
    // removes the buff. A start at 0 returns before the decrement.
    if (charges < 1 || --charges > 0) return;
    // Cleared first, so that a walk still holding this kind in its snapshot no longer lets it
    // refuse anything.
    immunity.IsActive = false;
    RemoveBuff(immunity.mTemplateID);
}

// The flags are a cache of buffs_ and go stale until this runs after a change. Halos do not count,
// since FindBuff looks in buffs_ alone; a halo's copy does.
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

// Gives the first match in map order. The pointer owns nothing, so take a Ref before running
// anything that may remove the buff.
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

// Each call that finds the buff shows the tip again. Use FindBuff to ask silently.
bool TarvexVirtualUnit::ShowImmunity(TarvexBuffType type) {
    if (!FindBuff(type)) return false;
    mUnit->SendFlyWordTips(FlyWordTips::EVENT_TIPS_IMMUNITY, TVXFlyWordType::NORMAL);
    return true;
}

bool TarvexVirtualUnit::HasSCOFFBuff() {
    // Not const because it also renews scoffBuff_, which keeps the found buff alive until the next
    // call.
    scoffBuff_ = RefTo(FindBuff(eSCOFF));
    return scoffBuff_ != nullptr;
}

// For an eMARK buff EffectValue serves as the mark's id, which tells several marks on one unit
// apart.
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
        // Taken off before the removal, because an end script may queue the same id again or
        // settle the queue itself. Whatever is left at the limit waits for the next settling.
        removeQueue_.erase(removeQueue_.begin());
        mUnit->removeBuff(buffID);
    }
}

// Settles the whole queue, so ids queued earlier go too, ahead of this one.
void TarvexVirtualUnit::RemoveTargetBuff(int buffID) {
    if (!IsContainBuff(buffID)) return;
    AddToBuffRemoveList(buffID);
    SettleBuffRemoveList();
}

void TarvexVirtualUnit::RemoveBuff(int buffID) {
    // Takes the entry out first, unlike RemoveTargetBuff. An OnBuffEnd that follows finds no kind
    // and therefore skips its end script, and a second call for the same id does nothing.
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
        // A halo's copy has IsHaloBuff cleared, so it can be purged as well. Its halo stays in
        // offeredHalos_, which keeps the next SettleHalos from giving it straight back.
        if (prop.IsDebuff && prop.IsDispelable && !prop.IsHaloBuff) AddToBuffRemoveList(id);
    }
    SettleBuffRemoveList();
}

void TarvexVirtualUnit::OnHaloBuffBegin(TarvexUnit& unit) {
    TarvexVirtualUnit& other = Require(unit.GetVirtual());
    if (std::ranges::count(other.givers_, mUnit) == 0) other.givers_.push_back(mUnit);
    // Entering this unit's reach anew makes its halos count as not yet offered, so a copy purged
    // earlier can return.
    std::erase_if(other.offeredHalos_, [this](const auto& halo) { return halos_.Get(halo->mTemplateID) == halo; });
    other.SettleHalos();
}

void TarvexVirtualUnit::OnHaloBuffEnd(TarvexUnit& unit) {
    TarvexVirtualUnit& other = Require(unit.GetVirtual());
    // With the giver off the list, IsReachedBy fails for its copies and the settling removes them.
    std::erase(other.givers_, mUnit);
    other.SettleHalos();
}

void TarvexVirtualUnit::OnHaloBuffEnd(TVXBuffBase& halo) {
    for (const TarvexUnit* unit : TVXScene()->Fighters()) {
        const Ref<TVXBuffBase> held = unit->GetVirtual()->buffs_.Get(halo.mTemplateID);
        // Another giver's copy may sit under the same id, so the halo itself is compared.
        if (held && held->halo.get() == &halo) unit->GetVirtual()->RemoveTargetBuff(halo.mTemplateID);
    }
}

void TarvexVirtualUnit::FreshHaloBuff() {
    for (TarvexUnit* ally : TarvexUnit::Units(mUnit->GetAllianceList())) OnHaloBuffBegin(*ally);
    for (TarvexUnit* enemy : TarvexUnit::Units(mUnit->GetEnemyList())) OnHaloBuffBegin(*enemy);
}

void TarvexVirtualUnit::RemoveHaloBuff(int buffID) {
    // The entry stays in halos_ for OnBuffEnd to take out, so that EndKind runs.
    if (halos_.ContainsKey(buffID)) mUnit->removeBuff(buffID);
}

// Copies that have lost their halo go first, which frees their ids for the offers made afterwards
// by the remaining givers.
void TarvexVirtualUnit::SettleHalos() {
    if (mUnit->IsLord() || !mUnit->Enable()) return;
    for (const auto& [id, buff] : buffs_) {
        if (!buff->halo || IsReachedBy(*buff)) continue;
        ForgetHalos(id);  // so that another giver's takes its place
        RemoveTargetBuff(id);
    }
    if (mUnit->IsDead()) {
        offeredHalos_.clear();  // A rebirth brings back what the death has taken.
        return;
    }
    // By index, since a copy's script may change the list.
    for (std::size_t i = 0; i < givers_.size(); ++i) {
        TarvexVirtualUnit& giver = *givers_[i]->GetVirtual();
        for (const auto& [id, halo] : giver.halos_) TakeHalo(giver, halo);
    }
}

// A copy lapses when its giver is gone, disabled or no longer listed, and also when the giver
// holds a new halo under the same id.
bool TarvexVirtualUnit::IsReachedBy(const TVXBuffBase& copy) const {
    const Ref<TarvexVirtualUnit> giver = copy.mSender.Lock();
    return giver && giver->mUnit->Enable() && std::ranges::count(givers_, giver->mUnit) > 0 &&
           giver->halos_.Get(copy.mTemplateID) == copy.halo;
}

void TarvexVirtualUnit::TakeHalo(TarvexVirtualUnit& giver, Ref<TVXBuffBase> halo) {
    const bool isEnemy = giver.mUnit->Force() != mUnit->Force();
    // A debuff halo reaches units of another force, a helpful one those of the giver's own.
    if (halo->mProp->IsDebuff != isEnemy || !giver.mUnit->Enable()) return;
    if (std::ranges::count(offeredHalos_, halo) > 0) return;
    // Noted before the attempt, so a halo that was turned down is not tried at every settling.
    // ForgetHalos, a death or a new OnHaloBuffBegin opens the way again.
    offeredHalos_.push_back(halo);
    const int id = halo->mTemplateID;
    if (mUnit->GetBuffByID(id) || !mUnit->addBuff(HaloBuffCreateNoramlBuff(id, *halo), giver.mUnit)) return;
    const Ref<TVXBuffBase> copy = buffs_.Get(id);
    if (!copy) return;  // Its own begin has removed it.
    // Until this link is set, SettleHalos takes the copy for an ordinary buff and leaves it alone.
    copy->halo = halo;
    copy->buff.Lock()->AddLifeTimeMS(std::numeric_limits<int>::max());  // It ends with the halo, never by itself.
}

void TarvexVirtualUnit::ForgetHalos(int id) {
    std::erase_if(offeredHalos_, [id](const auto& halo) { return halo->mTemplateID == id; });
}

Ref<zone::BuffTemplate> TarvexVirtualUnit::HaloBuffCreateNoramlBuff(int id, const TVXBuffBase& halo) {
    const Ref<zone::BuffTemplate> copy = mUnit->CreateBuffByID(id);
    if (!copy) return nullptr;
    // The time that clients are told. The halo may last longer than its template says.
    if (const auto source = halo.buff.Lock()) copy->LifeTimeMS = std::max(copy->LifeTimeMS, source->TimeLeftMS());
    // Cloned so that changes to the copy, such as spent charges, do not reach the giver's halo.
    copy->Properties = halo.mProp->Clone();
    // Makes OnBuffBegin file the copy in buffs_. Left set, it would land in halos_ and be handed
    // on by the receiver.
    PropertiesOf(*copy).IsHaloBuff = false;
    return copy;
}

}  // namespace tarvex::battle
