/*
 * Holds the numbers, texts and enumerations that the game shares, all reached through the class
 * name without an instance. The constexpr members are fixed when a source is compiled, so a
 * changed value needs every user rebuilt. Four members are static inline variables instead: each
 * is one object for the whole program, and Describe passes its address on, so a write through
 * reflection is seen by C++ code too. Describe names its members one by one, so a new member stays
 * unknown to reflection until it is added there.
 */
#pragma once

#include <array>
#include <cstdint>
#include <string>

namespace tarvex::data {

/// The codes, limits and resource names that many parts of the game share. Scripts may change the few that are not
/// constant.
class Constants {
public:
    // The values run from 0 to 2 by position, so a new difficulty belongs at the end; one put in
    // between would renumber those after it.
    enum class PvEDifficultyType : int32_t { SIMPLE, NORMAL, DIFFICULT };
    // Only the first arrow has a number of its own and the others count on from it: DOWNARRAW is
    // 274, RIGHTARRAW 275 and LEFTARRAW 276. Their order must therefore stay as it is.
    enum class KeyPadCode : int32_t { BACKSPACE = 27, ENTER = 32, UPARRAW = 273, DOWNARRAW, RIGHTARRAW, LEFTARRAW };
    // None is 0, so a zeroed value means no buff; the others run from 1 to 6. Describe does not
    // register this enumeration.
    enum class CopyBuff : int32_t { None, FastKill, FightHard, Kill3, Kill4, Kill5, NarrowVictory };
    enum class UIID : int32_t { PVE_CHAPTERS = 1, PVE_LEVEL_DETAIL };
    enum class ItemFlag : int32_t { Suipian, Jianghun };
    // A scoped enumeration does not convert to a number by itself, so arithmetic with this
    // distance needs a cast.
    enum class UIPos : int32_t { EquipUIMoveDistance = -190 };
    /// The front, centre and back ranks of a formation, then its reinforcements.
    enum class HeroPositionType : int32_t {
        // Each rank takes three values in a row, in the order up, centre, down. Dividing by 3
        // gives the rank and the remainder gives the place: C_DOWN is 5, so rank 1 and place 2.
        F_UP,
        F_CENTER,
        F_DOWN,
        C_UP,
        C_CENTER,
        C_DOWN,
        B_UP,
        B_CENTER,
        B_DOWN,
        // The reinforcements start at 9, directly after the nine places of the three ranks.
        H_UP,
        H_CENTER,
        H_DOWN
    };

    // Call this once the reflection layer is ready to take types; it registers the class and then
    // its resettable fields.
    static void Describe();

    // Heroes and the role
    static constexpr int CONST_AWAKESTATE_NO = 0;
    static constexpr int CONST_AWAKESTATE_YES = 1;
    // This has the same value as CONST_AWAKESTATE_YES, so a stored 1 cannot tell the two apart,
    // and a switch with a case for each does not compile.
    static constexpr int CONST_AWAKESTATE_ING = 1;
    static constexpr int CONST_AWAKESTATE_ED = 2;
    static constexpr int CONST_AWAKE_CONFIG_OPEN = 1;
    static constexpr int HERO_TYPE_POWER = 1;
    static constexpr int HERO_TYPE_INTEL = 2;
    static constexpr int HERO_STAR_PADDING = -5;
    static constexpr int EQUIP_STAR_MAX_LEVEL = 5;
    static constexpr int SEX_MAN = 1;
    // As this is 0, a field that was only zeroed reads as SEX_GIRL; a missing value has to be
    // marked in some other way.
    static constexpr int SEX_GIRL = 0;
    // These texts are plain pointers. Comparing two of them with == compares addresses, so one
    // side should be a std::string or std::string_view.
    static constexpr const char* MAN_HEAD = "male001";
    static constexpr const char* GIRL_HEAD = "female001";

    // Formations, stages and battles
    static constexpr int HeroHelpBeginPos = 8;
    static constexpr int FORMATION_MAX_HERO = 5;
    static constexpr int FORMATION_BUFF_MAX_LEVEL = 6;
    static constexpr int STAGE_TYPE_SMALL = 1;
    static constexpr int STAGE_TYPE_BIG = 2;
    static constexpr int PVE_MAX_STAR = 5;
    static constexpr int REWARD_KILL_ENEGY = 10;
    static constexpr int REWARD_DEAD_ENEGY = 5;
    // MakeSceneUnit uses this twice, as the full rage from which a scene's own maximum is
    // subtracted and as the divisor of the full rate. Changing it changes the reduce rate of each
    // unit with a maximum of its own, and with it the outcome of validated battles.
    static constexpr int MAX_MP = 1000;
    static constexpr int LAYER_DEFAULT = 0;
    static constexpr int LAYER_FRONT = 10;
    static constexpr float PLAY_HURT_INTERVAL = 0.001f;
    static constexpr float PVE_IDLE_Fade = 0.3f;
    static constexpr float UI_RESCUE_OffsetX = 0.2f;
    static constexpr float DEFAULT_TIME_SCALE = 1.0f;
    /// How the units of each force face, in degrees about the vertical axis.
    static constexpr float ROTATION_FORCE_0 = 90;
    // The two angles are 180 degrees apart, so the forces face in opposite directions.
    static constexpr float ROTATION_FORCE_1 = -90;

    // Colours, as RRGGBBAA
    static constexpr uint32_t TIPS_MASK_COLOR = 128;
    // A small decimal fills only the lowest byte, which is the alpha. 200 is 0x000000C8, black at
    // 200 of 255 or about 78%; in the same way 128 is about half and 115 about 45%.
    static constexpr uint32_t WINDOW_MASK_COLOR = 200;
    static constexpr uint32_t DIALOG_MASK_COLOR = 115;
    static constexpr uint32_t COLOR_GOLD_YELLOW = 0xEEEB9EFF;
    // It is inline so that this header can define it in many sources and still leave one variable.
    // The bytes read as red 36, green 146, blue 26 and alpha 255, which is fully opaque.
    static inline uint32_t COLOR_GREEN = 0x24921AFF;
    static inline uint32_t COLOR_RED = 0xD34141FF;
    static inline uint32_t COLOR_GRAY = 0x606060FF;

    // The codes of the server's property pushes
    static constexpr const char* V_ITEM_RMBY = "rmby";
    static constexpr const char* V_ITEM_GOLD = "gold";
    static constexpr const char* V_ITEM_EXP = "exp";
    static constexpr const char* V_LEVEL = "role_lv";
    static constexpr const char* V_VIT = "vit";
    // The code "vit" is also how this one begins, so codes must be compared whole and not by
    // prefix.
    static constexpr const char* V_VITNUM = "vitNum";
    static constexpr const char* V_VIP = "vip_lv";
    static constexpr const char* V_VIP_EXP = "vipExp";
    static constexpr const char* V_HERO_EXP = "hero_exp";
    static constexpr const char* V_RANK_ID = "rank_id";
    static constexpr const char* V_FACTION = "hasFaction";
    static constexpr const char* V_FIRST_CHARGE = "firstCharge";
    static constexpr const char* V_FIGHT = "combatPower";
    static constexpr const char* V_STH = "sth";
    static constexpr const char* V_HEAD_IMAGE = "headimage";
    // What has to match the server is the text, not the spelling of the member's name.
    static constexpr const char* V_HEAD_IMAGE_BODER = "headborder";
    // A std::string owns its text, so a script can assign a new one. Don't keep a c_str() pointer
    // to it, because an assignment can free the old buffer.
    static inline std::string V_HERO_lV = "hero_lv";

    // Image folders
    static constexpr const char* PATH_LOGIN = "/login/";
    // Each folder here begins and ends with a slash, so an image name can be appended directly.
    static constexpr const char* PATH_COMMON = "/common/";
    static constexpr const char* PATH_COMMON_TV = "/commontv/";
    static constexpr const char* PATH_NUM_TV = "/numtv/";
    static constexpr const char* PATH_PVE = "/guanka/";
    static constexpr const char* PATH_PVE_STAGE = "/icons/guanka/StagePNG/";
    static constexpr const char* PATH_PVE_NAME = "/icons/guanka/NamePNG/";
    // The mixed case of these folders counts wherever paths are case-sensitive, as on Android.
    static constexpr const char* PATH_PVE_MAP = "/icons/guanka/BackPng/";
    static constexpr const char* PATH_PVE_FORT = "/icons/guanka/FortPng/";
    static constexpr const char* PATH_HERO_PRO = "/wujiangshuxing/";
    static constexpr const char* PATH_YUANFEN = "/yuanfen/";
    static constexpr const char* PATH_HERO_IMAGE = "/icons/hero/img/";
    static constexpr const char* PATH_HERO_NAME = "/icons/hero/name/";
    static constexpr const char* PATH_CARD_ASSETS = "/newUnit/card/";
    static constexpr const char* PATH_ICON_ITEM = "/icons/spicon/";
    static constexpr const char* PATH_ICON_SKILL = "/icons/skill/icon/";
    static constexpr const char* PATH_ICON_MASTER_SKILL = "/icons/skill/zhugong/";
    static constexpr const char* PATH_ICON_SOLO_SKILL = "/icons/skill/dantiao/";
    static constexpr const char* PATH_CHAT = "/liaotian/";
    static constexpr const char* PATH_MAIL = "/youjian/";
    static constexpr const char* PATH_SYS_HEAD = "/icons/role/head/";
    static constexpr const char* PATH_ROLE_RELEASE = "/icons/role/release/";
    static constexpr const char* PATH_ROLE_SKILL = "/icons/role/skill/";
    static constexpr const char* PATH_ROLE_RANK = "/icons/role/Rank/";
    static constexpr const char* PATH_MALL = "/shangcheng/";
    static constexpr const char* PATH_BATTLE_RESULT = "/zhandoujiesuan/";
    static constexpr const char* PATH_HUNPO = "/hunpo/";

    // Image names
    static constexpr const char* PATH_FRAGMENT = "ui_common_suipian";
    // Unlike the folders with the same prefix, this and PATH_FRAGMENT are complete image names,
    // with nothing to append.
    static constexpr const char* PATH_SOUL = "ui_guanka_jianghun";
    static constexpr const char* UI_NORMAL_SKIP = "ui_zhandou_skip";
    static constexpr const char* UI_PRESS_SKIP = "ui_zhandou_skip_down";
    static constexpr const char* UI_PRESS_AUTO_ACTIVE = "autoActive";
    static constexpr const char* UI_PRESS_AUTO_DEACTIVE = "autoDeactive";
    static constexpr const char* UI_RESCUE_MASK = "rescueFormate";
    static constexpr const char* UI_UNIT_DEAD = "rescueDead";

    // Bundles
    static constexpr const char* MainCityMusic = "/res/tarvex/sound/bg/music_zhucheng.assetBundles";
    static constexpr const char* BattleMusic01 = "/res/tarvex/sound/bg/music_duizhan001.assetBundles";
    static constexpr const char* BattleMusic02 = "/res/tarvex/sound/bg/music_duizhan002.assetBundles";
    static constexpr const char* BattleMusic03 = "/res/tarvex/sound/bg/music_duizhan002.assetBundles";
    static constexpr const char* UI_MUSIC_BUTTON = "/res/tarvex/sound/common/ui_anniu.assetBundles";
    static constexpr const char* UI_BATTLE_WIN = "/res/tarvex/sound/common/ui_shengli001.assetBundles";
    static constexpr const char* UI_BATTLE_STAR = "/res/tarvex/sound/common/ui_shengli002.assetBundles";
    static constexpr const char* UI_BATTLE_FAILURE = "/res/tarvex/sound/common/ui_shibai.assetBundles";
    static constexpr const char* SOLO_TRIGGER = "/res/tarvex/sound/fight/pvp_start.assetBundles";
    static constexpr const char* MUSIC_COLLECT_LOOT = "/res/tarvex/sound/common/ui_shibaoxiang.assetBundles";
    static constexpr const char* CONSTANT_BUZHEN = "/res/tarvex/scene/buzheng.assetBundles";
    static constexpr const char* EFFECT_BOSS = "/res/tarvex/effect/monster_Boss.assetBundles";
    static constexpr const char* EFFECT_FEATURE = "/res/tarvex/effect/juji.assetBundles";
    static constexpr const char* UI_RESCUE_ENTER = "/res/tarvex/effect/ui_yuanjunchuxian.assetBundles";
    static constexpr const char* MASK_BLACK = "/res/tarvex/scene/black_transparent.assetBundles";
    static constexpr const char* LOOT_TREASURE = "/res/tarvex/newEff/tongyong/s_baoxiang.assetbundles";
    // What the opening battle preloads
    static constexpr std::array MUSIC_STORY = {
        "/res/tarvex/sound/mv/mv_01.assetBundles", "/res/tarvex/sound/mv/mv_02.assetBundles",
        "/res/tarvex/sound/mv/mv_03.assetBundles", "/res/tarvex/sound/mv/mv_04.assetBundles",
        "/res/tarvex/sound/mv/mv_07.assetBundles", "/res/tarvex/sound/mv/mv_08.assetBundles",
        "/res/tarvex/sound/mv/mv_09.assetBundles", "/res/tarvex/sound/mv/mv_10.assetBundles",
    };
    // The element type and the length are deduced from the list, so an entry can be added without
    // keeping a count. It holds one scene bundle, followed by the 16 unit bundles.
    static constexpr std::array STORY = {
        "/res/tarvex/scene/map_chengnei_cn001.assetBundles", "/res/tarvex/unit/hero_guanyu_001.assetBundles",
        "/res/tarvex/unit/hero_zhangfei_001.assetBundles",   "/res/tarvex/unit/hero_huangzhong_001.assetBundles",
        "/res/tarvex/unit/hero_huatuo_001.assetBundles",     "/res/tarvex/unit/hero_zhugeliang_001.assetBundles",
        "/res/tarvex/unit/hero_zhaoyun_001.assetBundles",    "/res/tarvex/unit/hero_liubei_001.assetBundles",
        "/res/tarvex/unit/hero_machao_001.assetBundles",     "/res/tarvex/unit/hero_caocao_001.assetBundles",
        "/res/tarvex/unit/hero_xiahoudun_001.assetBundles",  "/res/tarvex/unit/hero_dianwei_001.assetBundles",
        "/res/tarvex/unit/hero_simayi_001.assetBundles",     "/res/tarvex/unit/hero_sunquan_001.assetBundles",
        "/res/tarvex/unit/hero_zhouyu_001.assetBundles",     "/res/tarvex/unit/hero_lvbu_001.assetBundles",
        "/res/tarvex/unit/hero_diaochan_001.assetBundles",
    };

    // Scene roots, markers in the names of effects, animations, and where buffs sit on a model
    static constexpr const char* ROOT_POOL = "ConstantPool";
    static constexpr const char* ROOT_EFFECT_SCENE = "Root_Effect_Scene";
    static constexpr const char* ROOT_EFFECT_SPELL = "Root_Effect_Spell";
    static constexpr const char* ROOT_EFFECT_MOUNT = "Root_Effect_Mount";
    // These markers are parts of a name and not whole names, so they are to be searched for; one
    // name can contain several of them.
    static constexpr const char* EFFECT_NAME_CONTAIN_CAMERA = "_camera";
    static constexpr const char* EFFECT_NAME_CONTAIN_WORD = "_word";
    static constexpr const char* EFFECT_NAME_CONTAIN_LOOP = "_loop";
    static constexpr const char* EFFECT_NAME_CONTAIN_FOLLOW = "_follow";
    static constexpr const char* PVE_IDLE_NAME = "idle";
    static constexpr const char* PVE_RUN_NAME = "run";
    static constexpr const char* PVE_HURT_NAME = "hurt";
    static constexpr const char* PVE_WIN_NAME = "win";
    static constexpr const char* PVE_DEAD_NAME = "die";
    static constexpr const char* BUFF_NAME = "Name_Buff";
    static constexpr const char* BUFF_HEAD = "Head_Buff";
    static constexpr const char* BUFF_CHEST = "Chest_Buff";
    static constexpr const char* BUFF_L_HAND = "L_Hand_Buff";
    static constexpr const char* BUFF_R_HAND = "R_Hand_Buff";
    static constexpr const char* BUFF_FOOT = "Foot_Buff";
    static constexpr const char* Buff_Extra = "Extra_Buff";

    // Battle reports, relative to the storage folder
    static constexpr const char* REPORT_RUN_TIME = "Report_Run_Time";
    // There is no leading slash, so joining this to the storage folder needs a separator. Opening
    // a file does not create folders, so "reports" must exist before anything is written there.
    static constexpr const char* REPORT_PVP = "reports/Report_PVP";
    static constexpr const char* REPORT_REPLAY = "reports/Report_Replay";
    // The archive has the name of the plain report with ".zip" added; the two must be renamed
    // together to keep that pairing.
    static constexpr const char* REPORT_REPLAY_ZIP = "reports/Report_Replay.zip";
    static constexpr const char* REPORT_VALIDATE = "reports/Report_Validate";
    static constexpr const char* REPORT_VALIDATE_ZIP = "reports/Report_Validate.zip";
    static constexpr const char* REPORT_Generate_ZIP = "reports/Report_Generate.zip";
    static constexpr const char* REPORT_Generate_PVP_ZIP = "reports/Report_Generate_PVP.zip";

    // Shaders
    static constexpr const char* SHADER_VxUI_IMAGE_MASK = "iPhone/VxUI_ImageMask";
    static constexpr const char* SHADER_VxUI_IMAGE_MASK_GRAY = "iPhone/VxUI_ImageMaskGray";
    static constexpr const char* SHADER_TERRAIN = "Terrain";
    static constexpr const char* SHADER_WATER = "Water";
};

}  // namespace tarvex::data
