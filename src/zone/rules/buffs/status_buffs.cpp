// Controls and immunities. Most have no code of their own: the battle state derives its flags from the buffs in force,
// and the unit and the formulas read those. A few also act at the moment they begin or end.

#include "zone/rules/buffs/buff_families.h"
#include "zone/rules/combat/rates.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_unit.h"
#include "zone/sim/states/state_skill.h"

namespace tarvex::battle {
namespace {

using Kind = TarvexBuffType;

// Acts only when the unit's current state is a skill being cast and the predicate matches that
// skill; in another state, or with a skill that doesn't match, the unit is left alone. The
// predicate is a plain function pointer, so a lambda passed here can't capture anything.
void BreakOffSkill(TarvexUnit& unit, bool (*isForbidden)(const TarvexSkillProperties&), const char* logText) {
    const auto casting = As<zone::StateSkill>(unit.CurrentState());
    if (!casting || !isForbidden(PropertiesOf(*casting->SkillData()))) return;
    casting->block();
    TVXLogger::Trace(logText, unit.Info()->Name, " 正在释放的技能: ", casting->SkillData()->Name);
}

void Silence(TarvexUnit& unit) {
    const auto isMagic = [](const TarvexSkillProperties& skill) {
        return skill.SkillProp == TarvexAttackPropType::MAGIC;
    };
    BreakOffSkill(unit, isMagic, "沉默buff打断 ");
}

void Disarm(TarvexUnit& unit) {
    // A normal attack is exempt even when it is physical, so a disarm that begins during one
    // doesn't break it off.
    const auto isFeatOfArms = [](const TarvexSkillProperties& skill) {
        return skill.SkillProp == TarvexAttackPropType::PHYSICAL && skill.SkillType != TarvexSkillType::NormalSkill;
    };
    BreakOffSkill(unit, isFeatOfArms, "缴械buff打断 ");
}

/// Also when another stun is still in force.
void EndStun(TarvexUnit& unit) {
    unit.ClearStun();
}

// The eNOCONTROL row runs this at its begin and again at its end, so the target is worked out anew
// on both changes.
void Retarget(TarvexUnit& unit) {
    unit.UpdateHateSystemTarget();
}

// One row of the table below. A row that leaves out the actions gets null for them, and its buff
// then only logs.
struct StatusRule {
    Kind kind;
    // Log lines, in which {0} is the unit and {1} the buff's value.
    const char* beginText;
    const char* endText;
    void (*atBegin)(TarvexUnit&) = nullptr;
    void (*atEnd)(TarvexUnit&) = nullptr;
};

// Searched from the front, and the first row with the kind wins, so a second row for the same kind
// would never be used. A kind without a row is left to the next family, apart from eSCOFF, which
// has a class of its own.
constexpr StatusRule kStatusRules[] = {
    {Kind::eVERTIGO, "{0}buffbegin晕眩效果触发", "{0}buffbegin晕眩效果结束", nullptr, EndStun},
    {Kind::eLOCK, "buffbegin封印效果触发: {0}", "buffend封印效果结束: {0}"},
    {Kind::eFROZEN, "{0}buffbegin 中冰冻buff", "{0}buffend 冰冻buff消失"},
    {Kind::eSLEEP, "{0}buffbegin沉睡效果触发", "{0}buffbegin沉睡效果结束"},
    {Kind::eNOMAGIC, "{0}中沉默buff", "{0}沉默buff消失", Silence},
    {Kind::eNOCONTROL, "{0}buffbegin魅惑触发", "{0}buffend魅惑结束", Retarget, Retarget},
    {Kind::eHIDE, "{0}buffbegin隐藏效果触发", "{0}buffbegin隐藏效果结束"},
    {Kind::eNOMOVE, "{0}buffbegin定身触发", "{0}buffend定身结束"},
    {Kind::eNOPOWER, "{0}buffbegin缴械触发", "{0}buffend缴械结束", Disarm},
    {Kind::eHPLOCK, "{0}buffbegin 生命锁定起效.", "{0}buffend 生命锁定解除."},
    {Kind::eNOPUSH, "{0}buffbegin位移免疫触发", "{0}buffend位移免疫结束"},
    {Kind::eINVINCIBLE, "{0}buffbegin无敌触发", "{0}buffend无敌结束"},
    {Kind::eIMP, "{0}buffbegin免疫物理伤害触发", "{0}buffend免疫物理伤害结束"},
    {Kind::eIMM, "{0}buffbegin免疫魔法伤害触发", "{0}buffend免疫魔法伤害结束"},
    {Kind::eIMC, "{0}buffbegin免疫控制效果触发", "{0}buffend免疫控制效果结束"},
    {Kind::eMARK, "{0}buffbegin 中标记BUFF触发，标记ID =  {1}", "{0}buffend 标记BUFF解除，标记ID =  {1}"},
    {Kind::ePURGE, "{0}buffbegin 净化buff触发(BKB?) = ", "{0}buffend 净化buff结束. = "},
    {Kind::eEXILE, "{0}buffbegin 中放逐buff", "{0}buffend 放逐buff消失"},
    {Kind::ImmuneDamage, "{0}buffbegin免疫一切大于零伤害触发", "{0}buffend免疫一切大于零伤害结束"},
};

class StatusBuff final : public TVXBuffBase {
public:
    explicit StatusBuff(const StatusRule& rule) : rule_(rule) {}

private:
    void Apply(TarvexVirtualUnit& unit) override { Act(unit, rule_.beginText, rule_.atBegin); }
    void OnBuffEnd(TarvexVirtualUnit& unit) override { Act(unit, rule_.endText, rule_.atEnd); }

    // The action runs whether or not logging is on. The value is passed to each log line, though
    // only the eMARK texts have a place for it.
    void Act(TarvexVirtualUnit& unit, const char* logText, void (*action)(TarvexUnit&)) const {
        if (TVXLogger::LogEnable()) TVXLogger::GetInstance().Log(logText, unit.Name(), EffectValue());
        if (action) action(*unit.mUnit);
    }

    // Refers to a row of kStatusRules, which lives as long as the program; a rule built on the
    // stack would dangle.
    const StatusRule& rule_;
};

/// A taunt: the holder must attack the sender, and loses a share of its base might and intelligence meanwhile.
class TVXBuff_SCOFF final : public TVXBuffBase {
    void Apply(TarvexVirtualUnit& unit) override {
        // Both shares come from the base attributes, so other buffs in force don't alter them:
        // with a base of 500 and an EffectValue of 2000, the factor is 0.2 and 100 is lost. They
        // are kept rather than computed again at the end, because stacking may change EffectValue
        // meanwhile and the end must give back exactly what the begin took.
        lostMight_ = ShareOf(unit.mProp->PhysicsAttack, EffectValue());
        lostIntelligence_ = ShareOf(unit.mProp->MagicAttack, EffectValue());
        Change(unit, -1, "嘲讽buff开始： ");
    }

    void OnBuffEnd(TarvexVirtualUnit& unit) override { Change(unit, +1, "嘲讽buff结束： "); }

    // The sign is -1 at the begin and +1 at the end. The current attributes and the events get the
    // same signed amounts, so that what is announced matches what is stored.
    void Change(TarvexVirtualUnit& unit, int sign, const char* logText) const {
        unit.mMirrorProp->PhysicsAttack += sign * lostMight_;
        unit.mMirrorProp->MagicAttack += sign * lostIntelligence_;
        unit.mUnit->SendValidateUniquePropertyEvent(BaseProperty::PhysicsAttack, sign * lostMight_);
        unit.mUnit->SendValidateUniquePropertyEvent(BaseProperty::MagicAttack, sign * lostIntelligence_);
        TVXLogger::Trace(logText, unit.Name(), " 单位武力下降= ", lostMight_, " 智力下降 = ", lostIntelligence_);
    }

    int lostMight_ = 0;
    int lostIntelligence_ = 0;
};

}  // namespace

// Null means that the type isn't of this family, and MakeBuff then asks the next one. The taunt is
// tested first since it has no row in the table: it has to remember amounts, which a StatusBuff
// can't.
Ref<TVXBuffBase> MakeStatusBuff(TarvexBuffType type) {
    if (type == Kind::eSCOFF) return MakeRef<TVXBuff_SCOFF>();
    for (const StatusRule& rule : kStatusRules) {
        if (rule.kind == type) return MakeRef<StatusBuff>(rule);
    }
    return nullptr;
}

}  // namespace tarvex::battle
