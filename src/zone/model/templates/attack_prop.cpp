/*
 * Copies, names, stores and describes one blow. The binary field list, the reflected fields and
 * the list in `Clone` are kept by hand and separately, so a new field belongs in the first two,
 * and in `Clone` as well if it is a `Ref`.
 */
#include "zone/model/templates/attack_prop.h"

#include "core/reflection/describe.h"
#include "zone/model/templates/absent_if_empty.h"
#include "zone/model/templates/copying.h"

namespace tarvex::zone {

Ref<AttackProp> AttackProp::Clone() const {
    auto copy = CopyOf(*this);
    // Copying a `Ref` member copies the pointer, not the object behind it. All seven such members
    // are listed here; one left out would stay shared, and a change to the clone would reach the
    // original.
    Unshare(copy->HitMove, copy->FlyFallenDownAttack, copy->Effect, copy->Buff, copy->Spell, copy->CrushEffect,
            copy->Properties);
    return copy;
}

// The text is the same for every blow, so a message about one needs more to identify it, as
// `RehashAll` adds the serial number and the templates.
std::string AttackProp::ToString() const {
    return "攻击";
}

// The stored order differs from the declared one.
TARVEX_EXTERNAL_FIELDS_AFTER(AttackProp, ISNData, Attack, MaskDamage, MaskHitFly, MaskKnockDown, MaskMustHit,
                             MaskMustCritical, Weight, KnockOutTimeMS, TargetDamageType,
                             wire::AbsentIfEmpty(DamageActionName), Effect, Buff, Spell, HitMove, FlyFallenDownAttack,
                             CrushPercent, CrushEffect, wire::InPlace(Properties))

void AttackProp::Describe() {
    using T = AttackProp;
    // The names are literals beside the enumerators, so a value added to `DamageType` needs its
    // own entry here.
    Enum<DamageType>("VizireVA.Zone.AttackProp+DamageType", {{"NA", DamageType::NA},
                                                             {"Damage", DamageType::Damage},
                                                             {"Fly", DamageType::Fly},
                                                             {"KnockBack", DamageType::KnockBack},
                                                             {"KnockDown", DamageType::KnockDown},
                                                             {"Stun", DamageType::Stun},
                                                             {"Chaos", DamageType::Chaos}});
    // This order follows the declarations and has no bearing on the binary list above:
    // `TargetDamageType` precedes `KnockOutTimeMS` here but follows it there. Moving an entry in
    // the binary list would make existing data load into the wrong fields.
    Class<T, ISNData>("VizireVA.Zone.AttackProp")
        .TypeId(0x4008)
        .Field("Attack", &T::Attack)
        .Field("MaskDamage", &T::MaskDamage)
        .Field("MaskHitFly", &T::MaskHitFly)
        .Field("MaskKnockDown", &T::MaskKnockDown)
        .Field("MaskMustHit", &T::MaskMustHit)
        .Field("MaskMustCritical", &T::MaskMustCritical)
        .Field("Weight", &T::Weight)
        .Field("TargetDamageType", &T::TargetDamageType)
        .Field("KnockOutTimeMS", &T::KnockOutTimeMS)
        .Field("DamageActionName", &T::DamageActionName)
        .Field("HitMove", &T::HitMove)
        .Field("FlyFallenDownAttack", &T::FlyFallenDownAttack)
        .Field("Effect", &T::Effect)
        .Field("Buff", &T::Buff)
        .Field("Spell", &T::Spell)
        .Field("CrushPercent", &T::CrushPercent)
        .Field("CrushEffect", &T::CrushEffect)
        .Field("Properties", &T::Properties)
        .Method("IsDamage", &T::IsDamage)
        .Method("Clone", &T::Clone);
}

}  // namespace tarvex::zone
