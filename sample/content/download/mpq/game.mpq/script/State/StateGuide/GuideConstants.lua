-- Every name that the client's screens ask for. One that is missing here is an error, so a misspelling shows.
-- The sample's tutorial has three steps: the prologue, the naming and, on the first visit to the army, deploying a hero.
GuideConstants = {
    NO_STEP = 0,
    GUIDE_INDEX_GOTHERO = 1,
    GUIDE_INDEX_STORY = 2,
    GUIDE_INDEX_CHOOSE_TEAM = 3,

    repeatStoryWhenFailed = false,
    clean_solo_scend = 0,
    exp_dan = "exp1",
    recruit_heroId = 1006,
    active_levelup_level = 1,
    partner_open_level = 1,
    practice_open_level = 1,
    relation_active_red_tip_level = 1,
}

-- "stage_1" to "stage_12".
for number, id in ipairs{101, 102, 103, 201, 202, 203, 301, 302, 303, 401, 402, 403} do
    GuideConstants["stage_" .. number] = id
end

-- The steps that the screens could teach, but the sample does not. `NO_STEP` is never due.
local UNTAUGHT = [[
    ACTIVE ARENA ATTENDANT AUTO_FIGHT BATTLE_SKILL_UP CHOOSE_SKILL CHOOSE_SKILL_1 CHOOSE_SKILL_2
    EQUIP_FULL EQUIP_JIA_BTN EQUIP_STRENGTH FORMATION FORMATION_UP FRIEND HERO_EQUIP_MORE HERO_EXP_UP HERO_PAGE
    HERO_QUALITY_UP HERO_RECRUIT HERO_SKILL HERO_STAR HERO_UP HERO_UP_SUPPORT HERO_UP_SUPPORT_2 HERO_UP_SUPPORT_3
    HUOQU_GONGXUN ITEM_USE LVL_UP_BY_HAND ONEVSONE_1 ONEVSONE_2 ONEVSONE_3 ONEVSONE_4 OPEN_MORE_SKILL PILLAGE
    PRICTICE_OPEN PVE_1 PVE_2 PVE_3 PVE_4 PVE_5 PVE_6 PVE_7 PVE_13 PVE_CHAPTER_AWARD_10 PVE_CHAPTER_AWARD_15
    PVE_CHAPTER_AWARD_25 PVE_DIFFICULT PVE_FAILD PVE_SIMPLE RE_BATTLE SEE_HERO SKILL_1 SKILL_2 SKILL_3 SKILL_4
    SOTRY_FROMATE SOTRY_SKILL SPEED_UP STROY_ONEVSONE_1 STROY_ONEVSONE_2 STROY_ONEVSONE_3 STROY_ONEVSONE_4
    YUANFEN_EQUIP YUANFEN_ZB_UP
]]
for step in UNTAUGHT:gmatch("%S+") do GuideConstants["GUIDE_INDEX_" .. step] = GuideConstants.NO_STEP end

return GuideConstants
