// Buffs that hurt or heal at each of their periodic hits, shields, scripted buffs, and the spell cast in dying.

#include "zone/rules/buffs/damage_buffs.h"

#include "zone/model/templates/buff_template.h"
#include "zone/rules/buffs/buff_families.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_unit.h"
#include "zone/sim/attack_source.h"
#include "zone/sim/instance_zone.h"

namespace tarvex::battle {
namespace {

// Like the other periodic buffs here, it only works out the amount in OnHit and returns it. A
// positive result is damage, a negative one healing, and 0 leaves the HP alone.
class TVXBuff_BLEED final : public TVXBuffBase {
    void Apply(TarvexVirtualUnit& unit) override { TVXLogger::Trace(unit.Name(), "中流血buff "); }
    void OnBuffEnd(TarvexVirtualUnit& unit) override { TVXLogger::Trace(unit.Name(), "流血buff消失 "); }

    int OnHit(TarvexVirtualUnit& hitter, TarvexVirtualUnit& attacker, zone::AttackSource&) override {
        // The effect value is only the starting amount: the physical damage rule turns it into the
        // final one, with the sender's side and the holder's both passed in.
        const int damage = hitter.GetPhyDamage(EffectValue(), attacker, hitter);
        TVXLogger::Trace(hitter.Name(), "受流血buff伤害 = ", damage);
        return damage;
    }
};

/// Neither armour nor resistance helps against it.
class TVXBuff_POISON final : public TVXBuffBase {
    // The effect value is returned as it is, so the attacker plays no part.
    int OnHit(TarvexVirtualUnit& hitter, TarvexVirtualUnit&, zone::AttackSource&) override {
        TVXLogger::Trace("中毒效果触发: ", hitter.Name(), " 效果：", EffectValue());
        return EffectValue();
    }
};

// The counterpart of bleeding that goes through the magic damage rule.
class TVXBuff_FLAME final : public TVXBuffBase {
    int OnHit(TarvexVirtualUnit& hitter, TarvexVirtualUnit& attacker, zone::AttackSource&) override {
        const int damage = hitter.GetMagicDamage(EffectValue(), attacker, hitter);
        TVXLogger::Trace("燃烧效果触发: ", hitter.Name(), " 效果：", damage);
        return damage;
    }
};

/// Healing over time.
class TVXBuff_REC final : public TVXBuffBase {
    int OnHit(TarvexVirtualUnit& hitter, TarvexVirtualUnit& attacker, zone::AttackSource&) override {
        // Shows the plain effect value, before GetRecValue has turned it into the amount really
        // healed.
        TVXLogger::Trace(hitter.Name(), "buffOnHit治疗buff,效果 = ", -EffectValue());
        // GetRecValue gives the healing as a positive number, so the sign is turned for a result
        // that counts as damage.
        return -hitter.GetRecValue(EffectValue(), attacker, hitter);
    }
};

/// Rage over time, gained or drained.
class TVXBuff_MP_SLOW final : public TVXBuffBase {
    int OnHit(TarvexVirtualUnit& hitter, TarvexVirtualUnit&, zone::AttackSource&) override {
        // The rage changes right here, and both events report the same amount. A negative effect
        // value drains.
        hitter.mUnit->AddMP(EffectValue());
        hitter.mUnit->SendModifyMPEvent(EffectValue());
        hitter.mUnit->SendValidateUniqueMPChangeEvent(MPChange::Hit, EffectValue());
        TVXLogger::Trace(hitter.Name(), "buff update怒气持续变更触发,怒气 + ", EffectValue());
        // No HP is involved.
        return 0;
    }
};

/// Launches the spell of its hit frame where the holder has died. Put on a unit that is dead already, it does so at
/// once, and no such buff of that unit ever does again.
class TVXBuff_DEAD_DMG final : public TVXBuffBase {
    void Apply(TarvexVirtualUnit& unit) override {
        if (!IsDue(unit, "buffbegin")) return;
        // Set before the launch, so that whatever the spell brings about already finds it. It also
        // keeps this buff from casting a second time when it ends.
        unit.mMirrorProp->deadTriggerDmg = true;
        LaunchSpell(*unit.mUnit);
    }

    void OnBuffEnd(TarvexVirtualUnit& unit) override {
        // A buff that merely runs out on a living holder launches nothing, as IsDue asks for a
        // dead one.
        if (IsDue(unit, "buffend")) LaunchSpell(*unit.mUnit);
    }

    static bool IsDue(const TarvexVirtualUnit& unit, const char* phase) {
        const bool isDead = unit.mUnit->IsDead();
        const bool wasLaunched = unit.mMirrorProp->deadTriggerDmg;
        TVXLogger::Trace(unit.Name(), phase, " 死亡法术, IsDead = ", isDead, ", deadTriggerDmg = ", wasLaunched);
        return isDead && !wasLaunched;
    }

    void LaunchSpell(TarvexUnit& unit) const {
        // The buff knows only the id of its template, so the spell has to be fetched from there.
        const Ref<zone::BuffTemplate> data = unit.CreateBuffByID(mTemplateID);
        // Tested from the outside in, since each part is reached through the one before. If one is
        // absent, nothing is launched.
        if (!data || !data->HitKeyFrame || !data->HitKeyFrame->Spell) return;
        unit.Parent().unitLaunchSpell(unit, data->HitKeyFrame->Spell, unit.X(), unit.Y());
    }
};

}  // namespace

const char* ShieldBuff::TypeText() const {
    return against_ == TarvexAttackPropType::PHYSICAL ? "物理" : "魔法";
}

// There is nothing to set up: the effect value itself is the amount that the shield can still
// take.
void ShieldBuff::Apply(TarvexVirtualUnit& unit) {
    TVXLogger::Trace(unit.Name(), "增加", TypeText(), "伤害吸收护盾，可吸收伤害 = ", EffectValue());
}

void ShieldBuff::OnBuffEnd(TarvexVirtualUnit& unit) {
    TVXLogger::Trace(unit.Name(), TypeText(), "伤害吸收护盾消失");
}

// Returns what gets through. A shield of 100 takes a hit of 70 whole, returns 0 and has 30 left. A
// following hit of 50 loses 30, and 20 come through.
int ShieldBuff::AbsorbDamage(int damage, TarvexVirtualUnit& hitter) {
    const int absorbed = std::min(damage, EffectValue());
    mProp->EffectValue -= absorbed;
    TVXLogger::Trace(hitter.Name(), "的", TypeText(), "护盾吸收伤害 = ", absorbed);
    // The used-up shield is only put on the list for removal, not taken away in the middle of the
    // hit.
    if (EffectValue() < 1) hitter.AddToBuffRemoveList(mTemplateID);
    return damage - absorbed;
}

// Calls the script function named by the prefix and name_, and hands its result to use. A function
// that the script does not define is skipped quietly, so a script needs only those it cares about.
template <class Use>
void TVXBuff_EXPAND::Run(const char* prefix, std::initializer_list<Value> arguments, Use use) {
    constexpr const char* kLogText = "buff调用LUA脚本 ";
    // Loaded at the first call and then kept. The effect value picks the script.
    if (!script_) script_ = BattleScript(EffectValue());
    const std::string function = prefix + name_;
    try {
        if (!script_.Has(function)) return;
        const Value result = script_.Call(function, arguments);
        TVXLogger::Trace(kLogText, function);
        // A function that returns nothing leaves use uncalled, so the fallback in Ask stands.
        if (!result.IsNull()) use(result);
    } catch (const Exception& error) {
        // An error in the script, or in use, ends up in the log and the battle goes on.
        TVXLogger::GetInstance().LogError(TVXLogger::Join(kLogText, function, " 出错：", error.what()));
    }
}

void TVXBuff_EXPAND::Notify(const char* prefix, TarvexVirtualUnit& unit) {
    // The reference from Lock() lasts until Run returns, which keeps the sender alive while the
    // script works with it. The result is ignored.
    Run(prefix, {&unit, mSender.Lock().get()}, [](const Value&) {});
}

// The fallback is the answer if the function is absent, returns nothing or fails.
int TVXBuff_EXPAND::Ask(const char* prefix, std::initializer_list<Value> arguments, int fallback) {
    int answer = fallback;
    Run(prefix, arguments, [&](const Value& result) { answer = BattleScript::Truncate(result); });
    return answer;
}

void TVXBuff_EXPAND::Apply(TarvexVirtualUnit& unit) {
    // An effect value of 7 and 3 effect times give 7_3, so the begin calls OBB_7_3 and the end
    // OBE_7_3. The name is fixed here and has to be set before the first Notify.
    name_ = std::to_string(EffectValue()) + "_" + std::to_string(mProp->EffectTimes);
    Notify("OBB_", unit);
}

void TVXBuff_EXPAND::OnBuffEnd(TarvexVirtualUnit& unit) {
    Notify("OBE_", unit);
}

int TVXBuff_EXPAND::OnHit(TarvexVirtualUnit& hitter, TarvexVirtualUnit& attacker, zone::AttackSource& source) {
    // Without an answer the hit does no damage.
    return Ask("OH_", {&hitter, &attacker, &source, this}, 0);
}

int TVXBuff_EXPAND::CalDamage(int damage, TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter,
                              zone::AttackSource& source) {
    // Without an answer the damage stays as it was. The script gets the hitter ahead of the
    // attacker, the other way round from this method's parameters.
    return Ask("CD_", {damage, &hitter, &attacker, &source, this}, damage);
}

// Both shields are one class, told apart by the type of damage they ward off.
Ref<TVXBuffBase> MakeDamageBuff(TarvexBuffType type) {
    switch (type) {
        case TarvexBuffType::eBLEED: return MakeRef<TVXBuff_BLEED>();
        case TarvexBuffType::ePOSION: return MakeRef<TVXBuff_POISON>();
        case TarvexBuffType::eFLAME: return MakeRef<TVXBuff_FLAME>();
        case TarvexBuffType::eREC: return MakeRef<TVXBuff_REC>();
        case TarvexBuffType::eMP_SLOW: return MakeRef<TVXBuff_MP_SLOW>();
        case TarvexBuffType::eSHP: return MakeRef<ShieldBuff>(TarvexAttackPropType::PHYSICAL);
        case TarvexBuffType::eSHM: return MakeRef<ShieldBuff>(TarvexAttackPropType::MAGIC);
        case TarvexBuffType::eEXPAND: return MakeRef<TVXBuff_EXPAND>();
        case TarvexBuffType::eDead_Dmg: return MakeRef<TVXBuff_DEAD_DMG>();
        default: return nullptr;
    }
}

}  // namespace tarvex::battle
