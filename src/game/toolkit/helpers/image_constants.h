/*
 * Gives shared C++ names to image names, so that a screen need not spell them out. The constants
 * are inline, so many sources can include them without duplicate definitions. Each is a plain
 * character pointer: compare the text, not the address. The strings follow no single pattern, so
 * look a value up here rather than building it from the constant's name.
 */
#pragma once

/// The names of images that many screens use.
namespace tarvex::ui::ImageConstants {

// `SERVER_STATE_DISABLE` is the one of these three whose string does not echo its constant.
inline constexpr const char* SERVER_STATE_NEW = "login_new";
inline constexpr const char* SERVER_STATE_HOT = "login_hot";
inline constexpr const char* SERVER_STATE_DISABLE = "login_maintenance";
inline constexpr const char* ICON_LOADING = "loading";
inline constexpr const char* SMALL_STAR = "ui_guanka_touxiangxing";
inline constexpr const char* ICON_BOSS = "ui_guanka_boss";
inline constexpr const char* ICON_SHADOW = "ui_guanka_kuangdi";
// The `BOX_` and `VIP_BOX_` sets run through the same five colours in the same order, but their
// strings differ in more than a prefix, so one cannot be turned into the other by replacing text.
inline constexpr const char* BOX_SILVER = "ui_guanka_huisekuang";
inline constexpr const char* BOX_GREEN = "ui_guanka_lvsekuang";
inline constexpr const char* BOX_BLUE = "ui_guanka_lansekuang";
inline constexpr const char* BOX_PURPLE = "ui_guanka_zisekuang";
inline constexpr const char* BOX_ORANGE = "ui_guanka_chengsekuang";
inline constexpr const char* VIP_BOX_SILVER = "ui_common_zhugongbai";
inline constexpr const char* VIP_BOX_GREEN = "ui_common_zhugonglv";
inline constexpr const char* VIP_BOX_BLUE = "ui_common_zhugonglan";
inline constexpr const char* VIP_BOX_PURPLE = "ui_common_zhugongzi";
inline constexpr const char* VIP_BOX_ORANGE = "ui_common_zhugongcheng";
inline constexpr const char* BG_BROWN = "ui_guanka_zongsedi";
inline constexpr const char* BG_OPACITY_50 = "ui_guanka_tongyongbantouming50";
inline constexpr const char* TAB_UP = "ui_guanka_xuanxiangka001";
inline constexpr const char* TAB_DOWN = "ui_guanka_xuanxiangka002";
inline constexpr const char* NAV_LEFT = "ui_guanka_fanhui";
inline constexpr const char* NAV_RIGHT = "ui_guanka_xiayiye";
inline constexpr const char* DOT_LIGHT = "ui_common_landian";
inline constexpr const char* DOT_GRAY = "ui_common_huidian";
inline constexpr const char* STAR_LIGHT = "ui_guanka_xing001";
inline constexpr const char* STAR_GRAY = "ui_guanka_xing002";
inline constexpr const char* ZHENFA_UNSELECT = "ui_common_zhenfaweixuanzhong001";
inline constexpr const char* ZHENFA_SELECT = "ui_common_zhenfaxuanzhong";
// The string of the first has no number, and the other two are spelled `bufui`, so the three
// cannot be made by appending an index.
inline constexpr const char* ICON_BUDUI_1 = "ui_common_budui";
inline constexpr const char* ICON_BUDUI_2 = "ui_common_bufui002";
inline constexpr const char* ICON_BUDUI_3 = "ui_common_bufui003";
inline constexpr const char* STAR_WEISHENGXING = "ui_common_weishengxing";
inline constexpr const char* STAR_SHENGXING = "ui_common_shengxing";
// The numbers run against the order of the lines: as with `STAR_LIGHT` and `STAR_GRAY`, 001 is the
// light image and 002 the gray one.
inline constexpr const char* ICON_ADD_GRAY = "ui_common_tianjia002";
inline constexpr const char* ICON_ADD_LIGHT = "ui_common_tianjia001";
inline constexpr const char* ITEM_FLAG_SOUL = "ui_guanka_jianghun";
inline constexpr const char* ITEM_FLAG_FRAGMENT = "ui_common_suipian";
// The steps differ by colour: green has one, blue two, purple and orange three each. A name put
// together from colour and step must keep to these ranges, for there is no `green_2` or `blue_3`
// here.
inline constexpr const char* ADVANCE_GREEN_1 = "green_1";
inline constexpr const char* ADVANCE_BLUE_1 = "blue_1";
inline constexpr const char* ADVANCE_BLUE_2 = "blue_2";
inline constexpr const char* ADVANCE_PURPLE_1 = "purple_1";
inline constexpr const char* ADVANCE_PURPLE_2 = "purple_2";
inline constexpr const char* ADVANCE_PURPLE_3 = "purple_3";
inline constexpr const char* ADVANCE_ORANGE_1 = "orange_1";
inline constexpr const char* ADVANCE_ORANGE_2 = "orange_2";
inline constexpr const char* ADVANCE_ORANGE_3 = "orange_3";
inline constexpr const char* ICON_FORMATION = "ui_common_shangzhen";
inline constexpr const char* ICON_ATTENDANT = "ui_common_suicong";
inline constexpr const char* ICON_PARTNER = "ui_common_huoban";
inline constexpr const char* ICON_SUPPORT = "ui_common_yuanjun";
inline constexpr const char* PVE_CURR_STAGE = "ui_guanka_jiantou005";
inline constexpr const char* PVE_SMALL_STAGE_OVER = "xiaoguan003";

}  // namespace tarvex::ui::ImageConstants
