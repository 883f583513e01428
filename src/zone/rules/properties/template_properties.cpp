/*
 * Ties the game's additions to templates into the zone model in three ways: it names the
 * enumerations and classes for scripts and the XML form, lists the fields of the binary form, and
 * finds the game's part of a given template. `DescribeTemplateProperties` is the entry point for
 * the names: it runs the two enumeration helpers, then registers the classes. The binary lists
 * stand apart from that registration and keep an order of their own, so a new field has to be
 * added to the class, to its binary list and to its description separately.
 */
#include "zone/rules/properties/template_properties.h"

#include "core/io/external_fields.h"
#include "zone/model/messages/describe_fields.h"
#include "zone/model/messages/message_body.h"
#include "zone/model/templates/attack_prop.h"
#include "zone/model/templates/buff_template.h"
#include "zone/model/templates/item_template.h"
#include "zone/model/templates/skill_template.h"
#include "zone/rules/records/defined_enum.h"

namespace tarvex::battle {
namespace {

// The caller names `Properties`; `Template` is deduced. The cast gives null both when the template
// holds no properties and when it holds those of another class, so `Require` has one case to
// reject. A const template still yields a mutable reference, because its constness stops at the
// pointer: a change made through the result reaches everyone who reads the same template.
template <class Properties, class Template>
Properties& GamePartOf(const Template& data) {
    // The pointer is only borrowed, so the reference lasts no longer than the properties object
    // that the template holds.
    return Require(dynamic_cast<Properties*>(data.Properties.get()));
}

// Each enumeration has a block of its own because `using enum` brings its names into the enclosing
// scope. `None` occurs in `TarvexAttackPropType`, `TarvexSkillAbility` and `ElementJoinType`, and
// would clash if they shared a block.
void DescribeEnumerations() {
    {
        using enum TarvexAttackPropType;
        // The plus sign is the .NET spelling of a type nested in a class. The C++ enumeration
        // stands directly in the namespace, so the nesting exists only in this string.
        Enum<TarvexAttackPropType>("TarvexCommon.Plugin.TarvexAttackProperties+TarvexAttackPropType",
                                   {{"None", None}, {"MAGIC", MAGIC}, {"PHYSICAL", PHYSICAL}});
    }
    {
        using enum TarvexSkillType;
        // The numbers follow from the order in the header, `PassiveSkill` 0 to `BigSkill` 3. An
        // enumerator inserted in the middle would shift the later ones and change what stored
        // skills mean.
        Enum<TarvexSkillType>("TarvexCommon.Plugin.TarvexSkillType", {{"PassiveSkill", PassiveSkill},
                                                                      {"NormalSkill", NormalSkill},
                                                                      {"SmallSkill", SmallSkill},
                                                                      {"BigSkill", BigSkill}});
    }
    {
        using enum TarvexSkillAbility;
        Enum<TarvexSkillAbility>("TarvexCommon.Plugin.TarvexSkillAbility", {{"None", None}, {"Rebirth", Rebirth}});
    }
    {
        using enum ElementType;
        Enum<ElementType>("TarvexCommon.Plugin.ElementType", {{"Ice", Ice}, {"Fire", Fire}, {"Thunder", Thunder}});
    }
    {
        using enum ElementJoinType;
        // Three orbs of three elements make ten mixes if their order is ignored, and each has one
        // name here besides `None`. The names put Ice before Fire before Thunder, so the orbs
        // Fire, Ice, Ice are found as `IceIceFire` and under no other name.
        Enum<ElementJoinType>("TarvexCommon.Plugin.ElementJoinType", {{"None", None},
                                                                      {"IceIceIce", IceIceIce},
                                                                      {"IceFireFire", IceFireFire},
                                                                      {"IceThunderThunder", IceThunderThunder},
                                                                      {"IceFireThunder", IceFireThunder},
                                                                      {"FireFireFire", FireFireFire},
                                                                      {"IceIceFire", IceIceFire},
                                                                      {"FireThunderThunder", FireThunderThunder},
                                                                      {"ThunderThunderThunder", ThunderThunderThunder},
                                                                      {"IceIceThunder", IceIceThunder},
                                                                      {"FireFireThunder", FireFireThunder}});
    }
    {
        using enum TVXTriggerType;
        Enum<TVXTriggerType>("TarvexCommon.Plugin.TarvexBuffProperties+TVXTriggerType",
                             {{"eNormal", eNormal}, {"eOnUnitDead", eOnUnitDead}});
    }
}

void DescribeBuffTypes() {
    using enum TarvexBuffType;
    // Nothing makes the compiler compare this table with the enumeration, so a new buff type needs
    // an entry here as well. The numbers come from the header and have gaps at 112, at 209 and
    // between 127 and 201. `eNONE` is 100, not 0: a fresh `TarvexBuffProperties` has `BuffType` 0,
    // which has no name in this table.
    Enum<TarvexBuffType>("TarvexCommon.Plugin.TarvexBuffProperties+TarvexBuffType",
                         {{"eNONE", eNONE},
                          {"eVERTIGO", eVERTIGO},
                          {"eLOCK", eLOCK},
                          {"eFROZEN", eFROZEN},
                          {"eSLEEP", eSLEEP},
                          {"eNOSIGHT", eNOSIGHT},
                          {"eNOMAGIC", eNOMAGIC},
                          {"eNOCONTROL", eNOCONTROL},
                          {"eBLEED", eBLEED},
                          {"ePOSION", ePOSION},
                          {"eFLAME", eFLAME},
                          {"eSCOFF", eSCOFF},
                          {"eHIDE", eHIDE},
                          {"eNOMOVE", eNOMOVE},
                          {"eNOPOWER", eNOPOWER},
                          {"eHPLOCK", eHPLOCK},
                          {"eNOPUSH", eNOPUSH},
                          {"eINVINCIBLE", eINVINCIBLE},
                          {"eIMP", eIMP},
                          {"eIMM", eIMM},
                          {"eREC", eREC},
                          {"eSHP", eSHP},
                          {"eSHM", eSHM},
                          {"eIMC", eIMC},
                          {"eRPD", eRPD},
                          {"eRMD", eRMD},
                          {"ExtraReduceDamage", ExtraReduceDamage},
                          {"ePOWER", ePOWER},
                          {"eMAGIC", eMAGIC},
                          {"eHPMAX", eHPMAX},
                          {"eARMOR", eARMOR},
                          {"eRESIST", eRESIST},
                          {"eCRIT", eCRIT},
                          {"eCRIT_RESIST", eCRIT_RESIST},
                          {"eDODGE", eDODGE},
                          {"eATK_SPEED", eATK_SPEED},
                          {"eMOVE_SPEED", eMOVE_SPEED},
                          {"eMP_SLOW", eMP_SLOW},
                          {"eREC_HP_STAGE", eREC_HP_STAGE},
                          {"eABSORB_HP", eABSORB_HP},
                          {"eSTEALMP", eSTEALMP},
                          {"eRPA", eRPA},
                          {"eKRMP", eKRMP},
                          {"eMARK", eMARK},
                          {"eHURT_PORO", eHURT_PORO},
                          {"eDEF_PORO", eDEF_PORO},
                          {"eEXPAND", eEXPAND},
                          {"eMAGIC_HURT_PORO", eMAGIC_HURT_PORO},
                          {"eMAGIC_DEF_PORO", eMAGIC_DEF_PORO},
                          {"eHEAL_PORO", eHEAL_PORO},
                          {"eCURE_PORO", eCURE_PORO},
                          {"ePURGE", ePURGE},
                          {"eEXILE", eEXILE},
                          {"eDead_Dmg", eDead_Dmg},
                          {"eMPMax_Reduce", eMPMax_Reduce},
                          {"ChangeBuffLifetime", ChangeBuffLifetime},
                          {"DeadAwardMP", DeadAwardMP},
                          {"IsLaunchSkillAwardMP", IsLaunchSkillAwardMP},
                          {"ImmuneDamage", ImmuneDamage},
                          {"EmptyControl", EmptyControl},
                          {"Fear", Fear}});
}

}  // namespace

// These lists fix the order of the binary form, so swapping, inserting or dropping a field makes
// data written earlier unreadable. The order can differ from the description's: `BuffPropType`
// comes after `EffectValue` here but second there. `IsPercent` is not listed, so reading leaves it
// as it was, false in a fresh object. `elementJoinType` goes through `wire::Byte`, to match its
// one-byte underlying type; another wrapper would shift `awakeReplaceSkillID` behind it.
TARVEX_EXTERNAL_FIELDS(TarvexAttackProperties, fromSkillID, fromTVXSkillTemplateID, DefinedEnum32(attackPropType),
                       isDamage, buffFunctionName)
TARVEX_EXTERNAL_FIELDS(TarvexBuffProperties, DefinedEnum32(BuffType), IsDispelable, IsDebuff, IsHaloBuff, EffectValue,
                       DefinedEnum32(BuffPropType), EffectTimes, DefinedEnum32(TriggerType), IsSuperposition,
                       IsFromMaster, IsChangeLifetime)
TARVEX_EXTERNAL_FIELDS(TarvexItemProperties, wire::Enum32(elementType))
TARVEX_EXTERNAL_FIELDS(TarvexSkillProperties, wire::Enum32(SkillType), wire::Enum32(SkillAbility), SkillEffectValue1,
                       wire::Enum32(SkillProp), BuilletTime, magnifyTimeMS, delayActionTimeMS, totalTimeMS,
                       IsCancelSelf, IsConsumeMP, BearControlSkillID, IsAlwaysActive, wire::Byte(elementJoinType),
                       awakeReplaceSkillID)
TARVEX_EXTERNAL_FIELDS(TarvexSpellProperties, HeightOffset, WidthOffset, XOffset, YOffset)

TarvexAttackProperties& PropertiesOf(const zone::AttackProp& attack) {
    return GamePartOf<TarvexAttackProperties>(attack);
}

// The overload is chosen by the static type of the template, and the class named in the body
// decides which properties pass. A buff template that holds, say, skill properties fails just like
// one that holds none.
TarvexBuffProperties& PropertiesOf(const zone::BuffTemplate& buff) {
    return GamePartOf<TarvexBuffProperties>(buff);
}

// An item without the game's part throws here; it does not fall back to Ice, the default of
// `elementType`.
TarvexItemProperties& PropertiesOf(const zone::ItemTemplate& item) {
    return GamePartOf<TarvexItemProperties>(item);
}

TarvexSkillProperties& PropertiesOf(const zone::SkillTemplate& skill) {
    return GamePartOf<TarvexSkillProperties>(skill);
}

// Supplies the name prefix that the classes below share, so that each use starts with the message
// number.
#define PROPERTIES(...) TARVEX_DESCRIBE_MESSAGE("TarvexCommon.Plugin", __VA_ARGS__)

void DescribeTemplateProperties() {
    DescribeEnumerations();
    DescribeBuffTypes();
    // Message numbers must stay unique and unchanged across the whole plugin, not just in this
    // function. 0xB0001 and 0xB0007 are absent here because `TarvexUnitProperties` and
    // `SkillLevelData` have them.
    PROPERTIES(0xB0002, TarvexAttackProperties, zone::IAttackProperties, fromSkillID, fromTVXSkillTemplateID,
               attackPropType, isDamage, buffFunctionName);
    // `IsPercent` is a property, so that the XML form leaves it out.
    PROPERTIES(0xB0003, TarvexBuffProperties, zone::IBuffProperties, BuffType, BuffPropType, IsDispelable, IsDebuff,
               IsHaloBuff, EffectValue, EffectTimes, TriggerType, IsSuperposition, IsFromMaster, IsChangeLifetime)
        .Property(
            "IsPercent", [](TarvexBuffProperties& self) { return self.IsPercent; },
            [](TarvexBuffProperties& self, bool isPercent) { self.IsPercent = isPercent; });
    PROPERTIES(0xB0004, TarvexItemProperties, zone::IItemProperties, elementType);
    PROPERTIES(0xB0005, TarvexSkillProperties, zone::ISkillProperties, SkillType, SkillAbility, SkillEffectValue1,
               SkillProp, BuilletTime, magnifyTimeMS, delayActionTimeMS, totalTimeMS, IsCancelSelf, IsConsumeMP,
               BearControlSkillID, IsAlwaysActive, elementJoinType, awakeReplaceSkillID);
    PROPERTIES(0xB0006, TarvexSpellProperties, zone::ISpellProperties, HeightOffset, WidthOffset, XOffset, YOffset);
    // Scenes add no fields, but they still have a number of their own and can be told apart by
    // type.
    PROPERTIES(0xB0008, TarvexSceneProperties, zone::ISceneProperties);
    // Unit triggers and the configuration are registered through `Class` directly: they get a full
    // name but no message number, and so the prefix is written out.
    Class<TarvexUnitTriggerProperties, zone::IUnitTriggerProperties>("TarvexCommon.Plugin.TarvexUnitTriggerProperties");
    Class<TarvexConfig, zone::ICommonConfig>("TarvexCommon.Plugin.TarvexConfig")
        .Field("Version", &TarvexConfig::Version);
}

}  // namespace tarvex::battle
