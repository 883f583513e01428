/*
 * Registers the shared enumerations and constants with the reflection layer, so that they can be
 * found by name at run time. Three nested enumerations go first, as pairs of name and value,
 * followed by the class itself. Its constants are passed as values and its four changeable members
 * as pointers, and those same four are then handed to ResetAtRestart. The lists are a chosen part
 * of the header, kept in step with it by hand.
 */
#include "game/data/constants.h"

#include "core/reflection/describe.h"
#include "core/util/restart.h"

namespace tarvex::data {

void Constants::Describe() {
    // The text before the plus sign is the enclosing class. These names are looked up as text, so
    // renaming the C++ type does not require changing them, while changing them breaks whoever
    // asks for the old name.
    Enum<PvEDifficultyType>("Constants+PvEDifficultyType", {{"SIMPLE", PvEDifficultyType::SIMPLE},
                                                            {"NORMAL", PvEDifficultyType::NORMAL},
                                                            {"DIFFICULT", PvEDifficultyType::DIFFICULT}});
    // Each name is paired with its enumerator, so the numbers come from the header and the order
    // of this list has no effect on them.
    Enum<KeyPadCode>("Constants+KeyPadCode", {{"BACKSPACE", KeyPadCode::BACKSPACE},
                                              {"ENTER", KeyPadCode::ENTER},
                                              {"UPARRAW", KeyPadCode::UPARRAW},
                                              {"DOWNARRAW", KeyPadCode::DOWNARRAW},
                                              {"RIGHTARRAW", KeyPadCode::RIGHTARRAW},
                                              {"LEFTARRAW", KeyPadCode::LEFTARRAW}});
    // All twelve positions are listed, reinforcements included; a position added to the
    // enumeration needs a pair here as well.
    Enum<HeroPositionType>("Constants+HeroPositionType", {{"F_UP", HeroPositionType::F_UP},
                                                          {"F_CENTER", HeroPositionType::F_CENTER},
                                                          {"F_DOWN", HeroPositionType::F_DOWN},
                                                          {"C_UP", HeroPositionType::C_UP},
                                                          {"C_CENTER", HeroPositionType::C_CENTER},
                                                          {"C_DOWN", HeroPositionType::C_DOWN},
                                                          {"B_UP", HeroPositionType::B_UP},
                                                          {"B_CENTER", HeroPositionType::B_CENTER},
                                                          {"B_DOWN", HeroPositionType::B_DOWN},
                                                          {"H_UP", HeroPositionType::H_UP},
                                                          {"H_CENTER", HeroPositionType::H_CENTER},
                                                          {"H_DOWN", HeroPositionType::H_DOWN}});
    // The class has nothing but static members, so there is no use for an instance of it. A
    // misspelt text here still compiles, because nothing ties it to the member beside it.
    Class<Constants>("Constants")
        .Abstract()
        .Constant("CONST_AWAKESTATE_NO", CONST_AWAKESTATE_NO)
        .Constant("CONST_AWAKESTATE_YES", CONST_AWAKESTATE_YES)
        .Constant("CONST_AWAKESTATE_ING", CONST_AWAKESTATE_ING)
        .Constant("CONST_AWAKESTATE_ED", CONST_AWAKESTATE_ED)
        .Constant("CONST_AWAKE_CONFIG_OPEN", CONST_AWAKE_CONFIG_OPEN)
        .Constant("EQUIP_STAR_MAX_LEVEL", EQUIP_STAR_MAX_LEVEL)
        .Constant("DEFAULT_TIME_SCALE", DEFAULT_TIME_SCALE)
        .Constant("TIPS_MASK_COLOR", TIPS_MASK_COLOR)
        .Constant("WINDOW_MASK_COLOR", WINDOW_MASK_COLOR)
        .Constant("DIALOG_MASK_COLOR", DIALOG_MASK_COLOR)
        .Constant("PATH_LOGIN", PATH_LOGIN)
        .Constant("PATH_COMMON", PATH_COMMON)
        .Constant("PATH_COMMON_TV", PATH_COMMON_TV)
        .Constant("PATH_NUM_TV", PATH_NUM_TV)
        .Constant("PATH_PVE", PATH_PVE)
        .Constant("PATH_PVE_STAGE", PATH_PVE_STAGE)
        .Constant("PATH_PVE_NAME", PATH_PVE_NAME)
        .Constant("PATH_PVE_MAP", PATH_PVE_MAP)
        .Constant("PATH_PVE_FORT", PATH_PVE_FORT)
        .Constant("PATH_HERO_PRO", PATH_HERO_PRO)
        .Constant("PATH_YUANFEN", PATH_YUANFEN)
        .Constant("PATH_HERO_IMAGE", PATH_HERO_IMAGE)
        .Constant("PATH_HERO_NAME", PATH_HERO_NAME)
        .Constant("PATH_CARD_ASSETS", PATH_CARD_ASSETS)
        .Constant("PATH_ICON_ITEM", PATH_ICON_ITEM)
        .Constant("PATH_ICON_SKILL", PATH_ICON_SKILL)
        .Constant("PATH_ICON_MASTER_SKILL", PATH_ICON_MASTER_SKILL)
        .Constant("PATH_ICON_SOLO_SKILL", PATH_ICON_SOLO_SKILL)
        .Constant("PATH_CHAT", PATH_CHAT)
        .Constant("PATH_MAIL", PATH_MAIL)
        .Constant("PATH_SYS_HEAD", PATH_SYS_HEAD)
        .Constant("PATH_ROLE_RELEASE", PATH_ROLE_RELEASE)
        .Constant("PATH_ROLE_SKILL", PATH_ROLE_SKILL)
        .Constant("PATH_ROLE_RANK", PATH_ROLE_RANK)
        .Constant("PATH_MALL", PATH_MALL)
        .Constant("PATH_BATTLE_RESULT", PATH_BATTLE_RESULT)
        .Constant("PATH_HUNPO", PATH_HUNPO)
        .Constant("PATH_FRAGMENT", PATH_FRAGMENT)
        .Constant("PATH_SOUL", PATH_SOUL)
        .StaticField("COLOR_GRAY", &COLOR_GRAY)
        .StaticField("COLOR_GREEN", &COLOR_GREEN)
        .StaticField("COLOR_RED", &COLOR_RED)
        .StaticField("V_HERO_lV", &V_HERO_lV);
    // These are the variables registered above with StaticField. They keep their values for as
    // long as the process lives, so a member made changeable there needs a line here too, or a
    // script's change to it would outlast a restart of the game.
    ResetAtRestart<COLOR_GRAY>();
    ResetAtRestart<COLOR_GREEN>();
    ResetAtRestart<COLOR_RED>();
    ResetAtRestart<V_HERO_lV>();
}

}  // namespace tarvex::data
