/*
 * Turns the buff type in a buff's properties into a rule object, and holds what those objects have
 * in common. Creation asks the families in turn, falls back to a kind that only logs, and then
 * hands over the id, the properties and the zone's state. This must happen before the begin, since
 * effects read their value through the properties set there.
 */
#include "zone/rules/buffs/tvx_buff_base.h"

#include "core/reflection/describe.h"
#include "zone/rules/buffs/buff_families.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/tvx_logger.h"
#include "zone/sim/attack_source.h"
#include "zone/sim/unit/buff_state.h"

namespace tarvex::battle {
namespace {

/// A buff that acts only through its template's key frames and flags, or that other rules know by its number.
class TVXBuff_None final : public TVXBuffBase {
    void Apply(TarvexVirtualUnit& unit) override {
        TVXLogger::Trace(unit.Name(), "buffBegin 特效buff触发 id ", mTemplateID);
    }
    void OnBuffEnd(TarvexVirtualUnit& unit) override {
        TVXLogger::Trace(unit.Name(), "buffEnd 特效buff结束 id ", mTemplateID);
    }
};

Ref<TVXBuffBase> MakeBuff(TarvexBuffType type) {
    // The first family that returns an object wins, so the order counts if two of them know the
    // same type.
    for (const auto family : {MakeAttributeBuff, MakeStatusBuff, MakeDamageBuff}) {
        if (Ref<TVXBuffBase> kind = family(type)) return kind;
    }
    return MakeRef<TVXBuff_None>();
}

}  // namespace

void TVXBuffBase::SetArg(int templateID, Ref<TarvexBuffProperties> prop, zone::BuffState* state) {
    mTemplateID = templateID;
    // Takes over the reference without copying the properties, so the caller must pass some that
    // no other buff uses.
    mProp = std::move(prop);
    buff = WeakTo(state);
}

void TVXBuffBase::OnBuffBegin(TarvexVirtualUnit& unitVirtual, TarvexVirtualUnit* sender) {
    // Set before Apply, so that a kind can already read its sender there.
    mSender = WeakTo(sender);
    Apply(unitVirtual);
}

int TVXBuffBase::EffectValue() const {
    return mProp->EffectValue;
}

void TVXBuffBase::Describe() {
    using T = TVXBuffBase;
    Class<T>("TarvexCommon.Plugin.TVXBuffBase")
        .Abstract()
        .Field("mTemplateID", &T::mTemplateID)
        .ReadOnly()
        .Field("mProp", &T::mProp)
        .ReadOnly()
        .Field("mSender", &T::mSender)
        .ReadOnly()
        .Field("buff", &T::buff)
        .ReadOnly()
        .Field("IsActive", &T::IsActive);
}

Ref<TVXBuffBase> TVXBuffFactory::CreateTVXBuff(int templateID, const Ref<TarvexBuffProperties>& prop,
                                               zone::BuffState* buff) {
    const Ref<TVXBuffBase> kind = MakeBuff(prop->BuffType);
    kind->SetArg(templateID, prop, buff);
    return kind;
}

}  // namespace tarvex::battle
