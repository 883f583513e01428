// Buffs that change one of the holder's current attributes while they last. Nothing is clamped unless it says so.

#include <optional>

#include "zone/rules/buffs/buff_families.h"
#include "zone/rules/combat/rates.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

using Attributes = TarvexUnitProperties;
using Kind = TarvexBuffType;
using Code = BaseProperty;

// Which end of a buff's life a change belongs to. It only picks the wording of the log, since the
// amount already carries the sign.
enum class Phase { Begin, End };

/// How the log calls it.
const char* LogName(Phase phase) {
    return phase == Phase::Begin ? "buffbegin" : "buffend";
}

/// A buff whose end does what its begin did, with the sign turned round.
class SymmetricBuff : public TVXBuffBase {
protected:
    // Adds the amount to one attribute and reports it. The amount is positive or negative as it
    // stands, so an override must not look at the phase to turn it round.
    virtual void Change(TarvexVirtualUnit& unit, int amount, Phase phase) = 0;

    void Apply(TarvexVirtualUnit& unit) override { Change(unit, EffectValue(), Phase::Begin); }
    // EffectValue() is read again here, not remembered from the begin. The two cancel out only
    // while it stays the same in between: 50 added and 30 taken back would leave 20.
    void OnBuffEnd(TarvexVirtualUnit& unit) override { Change(unit, -EffectValue(), Phase::End); }
};

/// Gives the new value. A field of 16 bits wraps.
template <auto field>
int AddTo(Attributes& attributes, int amount) {
    auto& value = attributes.*field;
    // The cast brings the sum back to the field's own type, so the result is what was really
    // stored. In a signed field of 16 bits 32760 + 10 becomes -32766, and taking the 10 away again
    // leads back to 32760.
    return value = static_cast<std::remove_reference_t<decltype(value)>>(value + amount);
}

// One row describes a whole kind of buff. MakeAttributeBuff finds it by its kind, so another buff
// that merely adds to an attribute needs a row and no class.
struct AdditiveRule {
    Kind kind;
    // An instance of AddTo. Going through a function lets attributes of different integer types
    // share one table.
    int (*add)(Attributes&, int);
    // Empty if no property event is to be sent, as for ExtraReduceDamage.
    std::optional<Code> record;
    const char* changeText;
    const char* totalText = nullptr;
};

// clang-format off
constexpr AdditiveRule kAdditiveRules[] = {
    {Kind::eNOSIGHT, AddTo<&Attributes::HitRate>, Code::HitRate,
     "致盲效果,命中率改变 = ", "改变后命中率 = "},
    {Kind::eRPD, AddTo<&Attributes::ReducePhysicsDefense>, Code::ReducePhysicsDefense,
     " 护甲穿透改变 = ", "护甲穿透 = "},
    {Kind::eRMD, AddTo<&Attributes::ReduceMagicDefense>, Code::ReduceMagicDefense,
     " 魔抗穿透改变 = ", "魔抗穿透 = "},
    {Kind::ExtraReduceDamage, AddTo<&Attributes::ExtraReduceDamage>, std::nullopt,
     " 受击者最终承受伤害额外减少改变 = ", "闪避 = "},
    {Kind::eARMOR, AddTo<&Attributes::PhysicsDefense>, Code::PhysicsDefense,
     " 物理护甲改变 = ", "物理护甲 = "},
    {Kind::eRESIST, AddTo<&Attributes::MagicDefence>, Code::MagicDefence,
     " 魔抗改变 = ", "魔抗 = "},
    {Kind::eCRIT, AddTo<&Attributes::CriticalStrikeRate>, Code::CriticalStrikeRate,
     " 暴击率改变 = ", "暴击率 = "},
    {Kind::eCRIT_RESIST, AddTo<&Attributes::CriticalStrikeDefense>, Code::CriticalStrikeDefense,
     " 抗暴击改变 = ", "暴击率 = "},
    {Kind::eDODGE, AddTo<&Attributes::DodgeRate>, Code::DodgeRate,
     " 闪避改变 = ", "闪避 = "},
    {Kind::eREC_HP_STAGE, AddTo<&Attributes::RecoverHPStage>, Code::RecoverHPStage,
     "每场战斗后HP回复,HP回复改变 = ", "改变后HP回复 = "},
    {Kind::eABSORB_HP, AddTo<&Attributes::AbsorbHP>, Code::AbsorbHP,
     " 吸血改变 = ", "吸血 = "},
    {Kind::eSTEALMP, AddTo<&Attributes::StealMP>, Code::StealMP,
     " 偷怒气改变 = ", "改变后偷怒气 = "},
    {Kind::eRPA, AddTo<&Attributes::ReboundPhyAtt>, Code::ReboundPhyAtt,
     " 反弹伤害改变 = ", "改变后反弹伤害 = "},
    {Kind::eKRMP, AddTo<&Attributes::KillRewardMP>, Code::KillRewardMP,
     " 击杀怒气奖励改变 = ", "击杀怒气奖励 = "},
    {Kind::eHURT_PORO, AddTo<&Attributes::hurtPoro>, Code::HurtPoro,
     " 攻击者伤害百分比改变 = ", "物理伤害百分比 = "},
    {Kind::eDEF_PORO, AddTo<&Attributes::defPoro>, Code::DefPoro,
     " 承受物理伤害百分比改变 = ", " 承受物理伤害百分 = "},
    {Kind::eMAGIC_HURT_PORO, AddTo<&Attributes::magicHurtPoro>, Code::MagicHurtPoro,
     " 攻击者魔法伤害百分比改变 = ", "魔法伤害百分比 = "},
    {Kind::eMAGIC_DEF_PORO, AddTo<&Attributes::magicDefPoro>, Code::MagicDefPoro,
     " 被攻击者承受魔法伤害百分比改变 = ", "承受魔法伤害百分比 = "},
    {Kind::eHEAL_PORO, AddTo<&Attributes::healPoro>, Code::HealPoro,
     " 被治疗者百分比改变 = "},
    {Kind::eCURE_PORO, AddTo<&Attributes::curePoro>, Code::CurePoro,
     " 施法者治疗百分比改变 = "},
    {Kind::ChangeBuffLifetime, AddTo<&Attributes::ChangeBuffLifetime>, Code::ChangeBuffLifetime,
     " 中buff时候改变生命周期 改变 = ", "中buff时候改变生命周期 = "},
    {Kind::DeadAwardMP, AddTo<&Attributes::DeadAwardMP>, Code::DeadAwardMP,
     " 死亡时候击杀者获得怒气几率 改变 = ", " 死亡时候击杀者获得怒气几率 = "},
};
// clang-format on

/// Adds its value to one attribute.
class AdditiveBuff final : public SymmetricBuff {
public:
    // Keeps a reference to the rule, so the rule must outlive the buff. The rows of kAdditiveRules
    // do, as they last as long as the program.
    explicit AdditiveBuff(const AdditiveRule& rule) : rule_(rule) {}

private:
    // If the holder is dead, skipping the change leaves the bonus in the current attributes, where
    // it can still be read once the buffs are gone. If the buff runs out on a living holder, it is
    // taken back like any other.
    void OnBuffEnd(TarvexVirtualUnit& unit) override {
        // Death ends all buffs, but this one is about that death.
        if (rule_.kind == Kind::DeadAwardMP && unit.mUnit->IsDead()) return;
        SymmetricBuff::OnBuffEnd(unit);
    }

    void Change(TarvexVirtualUnit& unit, int amount, Phase phase) override {
        // mMirrorProp holds the current attributes, which buffs change. The base values in mProp
        // stay as they are.
        const int total = rule_.add(*unit.mMirrorProp, amount);
        // The event carries the change, not the new total.
        if (rule_.record) unit.mUnit->SendValidateUniquePropertyEvent(*rule_.record, amount);
        // Without a second text the total is dropped as well, so that no bare number ends the
        // line. This is the case for eHEAL_PORO and eCURE_PORO.
        const auto shownTotal = rule_.totalText ? std::optional(total) : std::nullopt;
        // EffectValue() is logged without the turned sign, so a begin and its end show the same
        // number and differ by the phase.
        TVXLogger::Trace(unit.Name(), LogName(phase), rule_.changeText, EffectValue(), rule_.totalText, shownTotal);
    }

    const AdditiveRule& rule_;
};

/// Adds its value or, if `IsPercent`, that share of the base attribute, and takes back exactly what it added.
class ScaledBuff : public TVXBuffBase {
protected:
    // Must run in Apply before finalEffect_ is used. The base is the unaltered attribute, so
    // percentages do not build on each other: two buffs of a tenth on a base of 100 give 10 each,
    // 20 in all and not 21.
    void Measure(int base) {
        // mProp here is the buff's own, not the unit's. FloorToInt rounds downwards: a factor of
        // 0.15 on a base of 333 is 49.95 and gives 49, while -0.15 gives -50.
        finalEffect_ = mProp->IsPercent ? FloorToInt(Factor(EffectValue()) * Single(base)) : EffectValue();
    }

    // Kept from begin to end, because working it out again could give another number if the base
    // has changed meanwhile.
    int finalEffect_ = 0;
};

/// Might or intelligence, which its end leaves at 1 at least.
class AttackBuff final : public ScaledBuff {
public:
    // The attribute and its event code are passed separately and have to match. Only attributes of
    // type int fit the pointer.
    AttackBuff(int Attributes::* field, Code record) : field_(field), record_(record) {}

private:
    void Apply(TarvexVirtualUnit& unit) override {
        Measure(unit.mProp->*field_);
        const int total = (*unit.mMirrorProp).*field_ += finalEffect_;
        unit.mUnit->SendValidateUniquePropertyEvent(record_, finalEffect_);
        Log(unit, "begin", total);
    }

    void OnBuffEnd(TarvexVirtualUnit& unit) override {
        int& total = (*unit.mMirrorProp).*field_;
        // The floor matters when other buffs have lowered the value: with 5 left and 30 to take
        // back, the result is 1 and not -25.
        total = std::max(1, total - finalEffect_);
        unit.mUnit->SendValidateUniquePropertyEvent(record_, -finalEffect_);
        Log(unit, "end", total);
    }

    void Log(const TarvexVirtualUnit& unit, const char* moment, int total) const {
        // The event code also tells which of the two attributes this is, and so which wording the
        // log uses.
        if (record_ == Code::PhysicsAttack) {
            TVXLogger::Trace(unit.Name(), "buff", moment, " 武力改变 = ", finalEffect_, "武力 = ", total);
        } else {
            TVXLogger::Trace("buff ", moment, " : ", unit.Name(), " 智力改变", finalEffect_, "现有智力 = ", total);
        }
    }

    int Attributes::* const field_;
    const Code record_;
};

/// The current HP rises with the maximum, but at the end is only cut to fit.
class TVXBuff_HPMAX final : public ScaledBuff {
    void Apply(TarvexVirtualUnit& unit) override {
        Measure(unit.mProp->HPMax);
        // The maximum goes up first, so that the raised current HP fits under it.
        ChangeMaximum(unit, finalEffect_);
        // A unit at 400 of 1000 that gains 200 stands at 600 of 1200.
        unit.mUnit->SetCurrentHP(unit.mUnit->CurrentHP() + finalEffect_);
        unit.mUnit->SendValidateUniqueHPChangeEvent(HPChange::Modify, finalEffect_);
        Log(unit, Phase::Begin);
    }

    void OnBuffEnd(TarvexVirtualUnit& unit) override {
        ChangeMaximum(unit, -finalEffect_);
        // HPMax is already lowered here. Back at a maximum of 1000, a unit with 1100 is cut to
        // 1000, and one with 600 keeps its 600.
        const int hp = std::min(unit.mUnit->CurrentHP(), unit.mMirrorProp->HPMax);
        // Set carries the resulting HP, unlike Modify at the begin, which carries the difference.
        unit.mUnit->SendValidateUniqueHPChangeEvent(HPChange::Set, hp);
        unit.mUnit->SetCurrentHP(hp);
        Log(unit, Phase::End);
    }

    static void ChangeMaximum(TarvexVirtualUnit& unit, int amount) {
        // Raises the mirrored maximum and hands the new total to the unit in one step, so the two
        // agree. The current HP is not scaled along, because both callers settle it themselves.
        unit.mUnit->SetMaxHP(unit.mMirrorProp->HPMax += amount, /*inProportion=*/false);
        unit.mUnit->SendValidateUniquePropertyEvent(Code::HPMax, amount);
    }

    static void Log(const TarvexVirtualUnit& unit, Phase phase) {
        TVXLogger::Trace(unit.Name(), LogName(phase), "生命上限改变，生命上限 = ", unit.mUnit->MaxHP(),
                         "当前生命 = ", unit.mUnit->CurrentHP());
    }
};

class TVXBuff_ATT_SPEED final : public SymmetricBuff {
    void Change(TarvexVirtualUnit& unit, int amount, Phase phase) override {
        const int rate = unit.mMirrorProp->LaunchSkillIntervalRate += amount;
        unit.mUnit->SendValidateUniquePropertyEvent(Code::LaunchSkillIntervalRate, amount);
        TVXLogger::Trace(unit.Name(), LogName(phase), " 攻击间隔改变 = (万分比) ", rate);
        // Comes after the new rate has been stored, so that the interval is brought in line with
        // it.
        unit.UpdateLaunchSkillInterval();
    }
};

class TVXBuff_MOVE_SPEED final : public SymmetricBuff {
    void Change(TarvexVirtualUnit& unit, int amount, Phase phase) override {
        // Only worked out here, not stored as in the buff for attack speed. ChangeMoveSpeedRate is
        // given the whole new rate, while the event gets the change.
        const int rate = unit.mMirrorProp->MoveSpeedRate + amount;
        unit.mUnit->SendValidateUniquePropertyEvent(Code::MoveSpeedRate, amount);
        unit.ChangeMoveSpeedRate(rate);
        TVXLogger::Trace(unit.Name(), LogName(phase), " 被攻击者移动速度改变 = ", EffectValue(), "移动速度 = ", rate);
    }
};

/// Lowers the rage that a big skill needs. That is always worked out from the standard 1000, so a unit that had
/// another maximum does not get it back.
class TVXBuff_MPMAXREDUCE final : public SymmetricBuff {
    static constexpr int kRatePerRagePoint = 10;

    void Change(TarvexVirtualUnit& unit, int amount, Phase phase) override {
        Attributes& attributes = *unit.mMirrorProp;
        // The reductions add up, so overlapping buffs combine and each end takes away only its own
        // share.
        attributes.MPMaxReduceRate += amount;
        // A reduction of 2000 gives (10000 - 2000) / 10 = 800, and a second one of 1000 gives 700.
        // The division drops the remainder: 1005 leaves 899.
        attributes.MPMax = (kFullRate - attributes.MPMaxReduceRate) / kRatePerRagePoint;
        unit.mUnit->SetMaxMP(attributes.MPMax, /*inProportion=*/false);
        const char* moment = phase == Phase::Begin ? "buffBegin" : "buffEnd";
        TVXLogger::Trace(unit.mUnit->DesName(), moment, " 怒气上限减少改变=", amount,
                         ",怒气上限减少=", attributes.MPMaxReduceRate);
        TVXLogger::Trace("怒气上限 = ", attributes.MPMax);
    }
};

/// No rage for attacks and kills. It is a switch, not a count: of two such buffs, the first to end lifts it.
class TVXBuff_IsLaunchSkillAwardMP final : public TVXBuffBase {
    void Apply(TarvexVirtualUnit& unit) override { Switch(unit, false); }
    void OnBuffEnd(TarvexVirtualUnit& unit) override { Switch(unit, true); }

    static void Switch(TarvexVirtualUnit& unit, bool on) {
        unit.mMirrorProp->IsLaunchSkillAwardMP = on;
        // Here the event carries the new state as 1 or 0, not a difference.
        unit.mUnit->SendValidateUniquePropertyEvent(Code::IsLaunchSkillAwardMP, on);
        TVXLogger::Trace(unit.Name(), "buffbegin 主动释放技能获得怒气属性改变为 = ", on);
    }
};

}  // namespace

// The table is searched first and the switch covers the kinds that need a class of their own. A
// kind in both would be made from the table.
Ref<TVXBuffBase> MakeAttributeBuff(TarvexBuffType type) {
    for (const AdditiveRule& rule : kAdditiveRules) {
        // Passes on the row itself, which the buff goes on referring to.
        if (rule.kind == type) return MakeRef<AdditiveBuff>(rule);
    }
    switch (type) {
        case Kind::ePOWER: return MakeRef<AttackBuff>(&Attributes::PhysicsAttack, Code::PhysicsAttack);
        case Kind::eMAGIC: return MakeRef<AttackBuff>(&Attributes::MagicAttack, Code::MagicAttack);
        case Kind::eHPMAX: return MakeRef<TVXBuff_HPMAX>();
        case Kind::eATK_SPEED: return MakeRef<TVXBuff_ATT_SPEED>();
        case Kind::eMOVE_SPEED: return MakeRef<TVXBuff_MOVE_SPEED>();
        case Kind::eMPMax_Reduce: return MakeRef<TVXBuff_MPMAXREDUCE>();
        case Kind::IsLaunchSkillAwardMP: return MakeRef<TVXBuff_IsLaunchSkillAwardMP>();
        // Not an attribute buff, so another family may know the kind.
        default: return nullptr;
    }
}

}  // namespace tarvex::battle
