#pragma once

#include <cstdint>
#include <string>

#include "zone/model/plugin/simple_plugin.h"

// What the game adds to each kind of template but the unit, which unit_properties.h has.

namespace tarvex::zone {
class AttackProp;
class BuffTemplate;
class ItemTemplate;
class SkillTemplate;
}  // namespace tarvex::zone

namespace tarvex::battle {

enum class TarvexAttackPropType { None, MAGIC, PHYSICAL };
/// A small skill comes round in the unit's queue; a big one needs full rage.
enum class TarvexSkillType { PassiveSkill, NormalSkill, SmallSkill, BigSkill };
enum class TarvexSkillAbility { None, Rebirth };
enum class ElementType { Ice, Fire, Thunder };
/// The three orbs that an element skill needs.
enum class ElementJoinType : std::uint8_t {
    None,
    IceIceIce,
    IceFireFire,
    IceThunderThunder,
    IceFireThunder,
    FireFireFire,
    IceIceFire,
    FireThunderThunder,
    ThunderThunderThunder,
    IceIceThunder,
    FireFireThunder
};
enum class TVXTriggerType { eNormal, eOnUnitDead };

/// Chooses a buff's rule. Files and scripts hold these numbers.
enum class TarvexBuffType {
    eNONE = 100,
    eVERTIGO = 101,
    eLOCK = 102,
    eFROZEN = 103,
    eSLEEP = 104,
    eNOSIGHT = 105,
    eNOMAGIC = 106,
    eNOCONTROL = 107,
    eBLEED = 108,
    ePOSION = 109,
    eFLAME = 110,
    eSCOFF = 111,
    eHIDE = 113,
    eNOMOVE = 114,
    eNOPOWER = 115,
    eHPLOCK = 116,
    eNOPUSH = 117,
    eINVINCIBLE = 118,
    eIMP = 119,
    eIMM = 120,
    eREC = 121,
    eSHP = 122,
    eSHM = 123,
    eIMC = 124,
    eRPD = 125,
    eRMD = 126,
    ExtraReduceDamage = 127,
    ePOWER = 201,
    eMAGIC = 202,
    eHPMAX = 203,
    eARMOR = 204,
    eRESIST = 205,
    eCRIT = 206,
    eCRIT_RESIST = 207,
    eDODGE = 208,
    eATK_SPEED = 210,
    eMOVE_SPEED = 211,
    eMP_SLOW = 212,
    eREC_HP_STAGE = 213,
    eABSORB_HP = 214,
    eSTEALMP = 215,
    eRPA = 216,
    eKRMP = 217,
    eMARK = 218,
    eHURT_PORO = 219,
    eDEF_PORO = 220,
    eEXPAND = 221,
    eMAGIC_HURT_PORO = 222,
    eMAGIC_DEF_PORO = 223,
    eHEAL_PORO = 224,
    eCURE_PORO = 225,
    ePURGE = 226,
    eEXILE = 227,
    eDead_Dmg = 228,
    eMPMax_Reduce = 229,
    ChangeBuffLifetime = 230,
    DeadAwardMP = 231,
    IsLaunchSkillAwardMP = 232,
    ImmuneDamage = 233,
    EmptyControl = 234,
    Fear = 235
};

class TarvexAttackProperties : public zone::IAttackProperties {
public:
    int fromSkillID = 0;  ///< Names the script that computes the damage; 0 for the built-in attack.
    int fromTVXSkillTemplateID = 0;
    TarvexAttackPropType attackPropType = TarvexAttackPropType::None;
    bool isDamage = true;
    std::string buffFunctionName;  ///< A function of that script to run before each hit.

    Ref<zone::IAttackProperties> Clone() const override { return MakeRef<TarvexAttackProperties>(*this); }
    std::string ToString() const override { return "Tarvex 攻击扩展属性"; }
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
};

class TarvexBuffProperties : public zone::IBuffProperties {
public:
    TarvexBuffType BuffType{};
    TarvexAttackPropType BuffPropType = TarvexAttackPropType::None;
    bool IsDispelable = false;
    bool IsDebuff = false;
    bool IsHaloBuff = false;  ///< Spreads to the allies in view or, if a debuff, to the enemies.
    int EffectValue = 0;
    int EffectTimes = 0;
    TVXTriggerType TriggerType = TVXTriggerType::eNormal;
    bool IsSuperposition = false;
    bool IsFromMaster = false;
    bool IsChangeLifetime = false;  ///< The holder's `ChangeBuffLifetime` applies to it.
    bool IsPercent = false;         ///< `EffectValue` is a rate. Not stored in files.

    Ref<zone::IBuffProperties> Clone() const override { return MakeRef<TarvexBuffProperties>(*this); }
    std::string ToString() const override { return "Tarvex BUFF扩展属性"; }
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
};

class TarvexItemProperties : public zone::IItemProperties {
public:
    ElementType elementType = ElementType::Ice;

    Ref<zone::IItemProperties> Clone() const override { return MakeRef<TarvexItemProperties>(*this); }
    std::string ToString() const override { return "Tarvex 道具扩展属性"; }
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
};

class TarvexSkillProperties : public zone::ISkillProperties {
public:
    TarvexSkillType SkillType = TarvexSkillType::NormalSkill;
    TarvexSkillAbility SkillAbility = TarvexSkillAbility::None;
    int SkillEffectValue1 = 0;
    TarvexAttackPropType SkillProp = TarvexAttackPropType::PHYSICAL;
    int BuilletTime = 0;  ///< Real milliseconds for which a big skill's close-up lasts.
    int magnifyTimeMS = 300;
    int delayActionTimeMS = 350;
    int totalTimeMS = 0;
    bool IsCancelSelf = false;  ///< Breaks off when its target dies.
    bool IsConsumeMP = true;
    int BearControlSkillID = 0;  ///< A transformed unit has this skill only if it had that one.
    bool IsAlwaysActive = false;
    ElementJoinType elementJoinType = ElementJoinType::None;
    int awakeReplaceSkillID = 0;  ///< The skill whose place in the queue this one takes.

    Ref<zone::ISkillProperties> Clone() const override { return MakeRef<TarvexSkillProperties>(*this); }
    std::string ToString() const override { return "Tarvex 技能扩展属性"; }
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
};

class TarvexSpellProperties : public zone::ISpellProperties {
public:
    float HeightOffset = 0;
    float WidthOffset = 0;
    float XOffset = 0;
    float YOffset = 0;

    Ref<zone::ISpellProperties> Clone() const override { return MakeRef<TarvexSpellProperties>(*this); }
    std::string ToString() const override { return "Tarvex 法术扩展属性"; }
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
};

class TarvexSceneProperties : public zone::EmptyProperties<TarvexSceneProperties, zone::ISceneProperties> {
public:
    std::string ToString() const override { return "Tarvex 场景扩展属性"; }
};

class TarvexUnitTriggerProperties
    : public zone::EmptyProperties<TarvexUnitTriggerProperties, zone::IUnitTriggerProperties> {
public:
    std::string ToString() const override { return "Tarvex 单位触发器扩展属性"; }
};

class TarvexConfig : public zone::ICommonConfig {
public:
    std::string Version;  ///< Of the battle rules; recordings carry it.
};

// The game's part of a template. These throw when it has none.
TarvexAttackProperties& PropertiesOf(const zone::AttackProp& attack);
TarvexBuffProperties& PropertiesOf(const zone::BuffTemplate& buff);
TarvexItemProperties& PropertiesOf(const zone::ItemTemplate& item);
TarvexSkillProperties& PropertiesOf(const zone::SkillTemplate& skill);

void DescribeTemplateProperties();

}  // namespace tarvex::battle
