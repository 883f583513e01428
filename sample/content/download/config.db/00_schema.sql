-- The tables that the client reads. The row classes in src/game/data/tables/ say what the columns mean; names must match
-- theirs in letter case. A column that an INSERT leaves out reads as 0 or the empty text. `UNIQUE` stops the build at a
-- copied row that kept its id.

-- For the files that follow, to make a row for each level.
CREATE TEMP TABLE numbers AS
    WITH RECURSIVE counter(n) AS (SELECT 0 UNION ALL SELECT n + 1 FROM counter WHERE n < 121) SELECT n FROM counter;

-- General
CREATE TABLE GlobalConfig (ID TEXT, Par TEXT);
CREATE TABLE qualitymap (qID INT, ShowTxt TEXT, ColorValue TEXT);
CREATE TABLE property_compare (ID INT, Name TEXT, IsPer INT, Eng TEXT, ShowTxt TEXT, Sort INT, ShowType INT);
CREATE TABLE NotifySetting (ID INT, Name TEXT, Function INT, IsOpen INT, WeekDay TEXT, SendTime TEXT, Title TEXT,
    Content TEXT);
CREATE TABLE HelpDesc (ID INT, Content TEXT, IsEffect INT);

-- The role
CREATE TABLE RoleLevelUpConfig (RoleLv INT, RoleExp INT, HerolvMax INT, StrengMax INT, PhyMax INT, GetExp INT, ID TEXT,
    Med1Max INT, Med1Rec INT);
CREATE TABLE LevelOpenDay (MaxLvl INT, LimitLvl INT, AutoMaxLvl INT, LevelUpDays TEXT);
CREATE TABLE gongneng (ID TEXT UNIQUE, name TEXT, isOpen INT, needLevel INT, menuName TEXT, stateName TEXT);
CREATE TABLE head_img (ID TEXT, Headicon TEXT, Depict TEXT, BornGet TEXT, sex INT);
CREATE TABLE headframe_img (ID TEXT, HeadBorder TEXT, Depict TEXT);
CREATE TABLE MonthBattleLevelConfig (ID INT, Lv INT, Name TEXT, ItemID1 TEXT, ItemID2 TEXT, Salary1 INT, Salary2 INT);
CREATE TABLE WelfareConfig (Lv INT, Icon TEXT);
CREATE TABLE VipConfig (VIPLv INT, BuyYB INT, quality INT, StageNum INT, SkillNum INT, SkillLimit INT, Med1Max INT);
CREATE TABLE VitBuyConfig (Times INT, Cost INT, GetMednum INT);

-- Heroes
CREATE TABLE hero (ID INT UNIQUE, Name TEXT, Country TEXT, sex TEXT, ProfType INT, Profession TEXT, Type INT, Star INT,
    QColor INT, Depict TEXT, Biography TEXT, Joke TEXT, IsOpen INT, icon TEXT, img TEXT, CardOffsetX REAL,
    CardOffsetY REAL, CardScale REAL, IsAwaken INT, AwakenLv INT, AwakenSkill TEXT, AwakenIcon TEXT, AwakenImg TEXT,
    Awaken3DID INT, IsSolo INT, IsSoloType INT, Valor REAL, Sober REAL, SoloSkill INT, SoloDesc TEXT, Relationship TEXT,
    ExdRelation TEXT, Star1 TEXT, Star2 TEXT, Star3 TEXT, Star4 TEXT, Star5 TEXT, att_AS TEXT, skill1 TEXT, skill2 TEXT,
    skill3 TEXT, skill4 TEXT, SkillOrder TEXT, ActSpace INT, HP INT, Power INT, Magic INT, Crit INT, Hp_rec INT,
    Armor INT, Resist INT, CritRes INT);
CREATE TABLE hero_group (zrName TEXT, zrSynopsis TEXT, firstID TEXT, secondID1 TEXT, secondID2 TEXT, secondID3 TEXT,
    thirdID1 TEXT, thirdID2 TEXT, thirdID3 TEXT, reward TEXT);
CREATE TABLE diingogue (ID INT, Profession TEXT, Name TEXT, words1 TEXT, words2 TEXT, words3 TEXT, words4 TEXT,
    words5 TEXT, words6 TEXT, words7 TEXT, words8 TEXT, words9 TEXT, words10 TEXT, words11 TEXT, words12 TEXT,
    words13 TEXT, words14 TEXT, words15 TEXT, words16 TEXT, words17 TEXT, words18 TEXT, words19 TEXT, words20 TEXT,
    words21 TEXT, voice1 TEXT);
CREATE TABLE heroExp (HeroLv INT, HeroExp INT, GetExp INT);
CREATE TABLE shengxingpeizhi (QColor INT, Star INT, IsOpen INT, StarUp INT, Spend INT);
CREATE TABLE jinjiepeizhi (ID INT, Name TEXT, BorderId INT, ProfType INT, QLevel INT, ColorId INT, PreFix TEXT,
    IsOpen INT, Advanced INT, Spend INT, RefundGold INT, General_Lv INT, PropCount INT, Prop1 TEXT, Prop2 TEXT,
    Prop3 TEXT, Prop4 TEXT, Prop5 TEXT, Prop6 TEXT, Prop7 TEXT, Prop8 TEXT, Value1 INT, Value2 INT, Value3 INT,
    Value4 INT, Value5 INT, Value6 INT, Value7 INT, Value8 INT);
CREATE TABLE jinjiexiaohao (QColor INT, QLevel INT, BorderId INT, Spend INT, Advanced INT, General_Lv INT, Lv TEXT,
    ID INT);
CREATE TABLE break_props (ID INT, Name TEXT, ProfType INT, CLevel INT, PropCount INT, Prop1 TEXT, Prop2 TEXT,
    Prop3 TEXT, Prop4 TEXT, Prop5 TEXT, Prop6 TEXT, Prop7 TEXT, Prop8 TEXT, Value1 INT, Value2 INT, Value3 INT,
    Value4 INT, Value5 INT, Value6 INT, Value7 INT, Value8 INT);
CREATE TABLE yuanfen_unlock (CLevel INT, RankName TEXT, Spend INT, ReqMed3 INT, ReqTdan INT, ReqLevel INT,
    UnlockRelation INT);
CREATE TABLE yuanfen (ID INT UNIQUE, Next INT, Name TEXT, Type TEXT, Class1 TEXT, Class2 TEXT, Class3 TEXT, Class4 TEXT,
    Class5 TEXT, herosNum INT, Prop1 TEXT, Prop2 TEXT, Value1 INT, Value2 INT, col8 INT, col9 TEXT, col10 INT,
    IsVIP INT, ClassNum1 INT, ClassNum2 INT, ClassNum3 INT, ClassNum4 INT, Color INT, Cost INT, Class TEXT);
CREATE TABLE suicong (HeroId INT, HeroName TEXT, Camp TEXT, Prop1 TEXT, Prop2 TEXT, Prop3 TEXT, Value1 INT, Value2 INT,
    Value3 INT, ParID1 INT, ParID2 INT, ParID3 INT, ParName1 TEXT, ParName2 TEXT, ParName3 TEXT, ParValue1 INT,
    ParValue2 INT, ParValue3 INT);
CREATE TABLE skill (ID INT UNIQUE, Icon TEXT, Name TEXT, InitLvl INT, Desc TEXT, DescEffect TEXT, Lvl INT,
    DamageTypeX INT, DamageTypeY INT, DamageTypeZ INT, Damage_x INT, Damage_y INT, Damage_z INT, Damage_xup REAL,
    Damage_yup REAL, Damage_zup REAL, Damage_wup REAL, Uptxt TEXT, AP INT, AM INT, Gold INT);
CREATE TABLE SkillLevelUp (Lv1 INT, Spend1 INT, Spend2 INT, Spend3 INT, Spend4 INT, SpendAwaken INT, HeroLv1 INT,
    HeroLv2 INT, HeroLv3 INT, HeroLv4 INT, HeroLvAwaken INT);
CREATE TABLE SkillBuyConfig (time INT, Spendingot INT, Getskillnum INT, viplv INT);

-- Items and equipment
CREATE TABLE item (ItemTypeID INT, ItemID TEXT UNIQUE, Name TEXT, ColorId INT, IsUse INT, Property TEXT, PropValue TEXT,
    isGroup INT, IsSale INT, Price INT, RMB INT, Desc TEXT, Icon TEXT, Produce TEXT, Joke TEXT, ItemShow TEXT,
    IsAuction INT, UseLevel INT, VipLevel INT);
CREATE TABLE gem_property (ItemTypeID INT, ItemID TEXT UNIQUE, Name TEXT, ColorId INT, IsUse INT, Property TEXT,
    PropValue TEXT, isGroup INT, IsSale INT, Price INT, RMB INT, Desc TEXT, Icon TEXT, Produce TEXT, Joke TEXT,
    ItemShow TEXT, IsAuction INT, UseLevel INT);
CREATE TABLE equipment (EquipType TEXT, EquipID INT, ID TEXT UNIQUE, SetID INT, Name TEXT, qColor TEXT, qColorId INT,
    lv INT, pieceCount INT, isGroup INT, Price INT, RMB INT, MainProp1 TEXT, MainProp2 TEXT, Value1 INT, Value2 INT,
    SecProp1 TEXT, SecProp2 TEXT, SecValue1 INT, SecValue2 INT, Growup10 REAL, Growup11 REAL, Growup12 REAL,
    Growup13 REAL, Growup14 REAL, Growup15 REAL, Growup20 REAL, Growup21 REAL, Growup22 REAL, Growup23 REAL,
    Growup24 REAL, Growup25 REAL, Desc TEXT, Icon TEXT, Produce TEXT, isOpen INT, IsAuction INT, ReqExdItem INT,
    Item1 TEXT, Item2 TEXT);
CREATE TABLE gem (qColor INT, hole INT, ItemID TEXT, Num INT);
CREATE TABLE strengthen_money (Lv INT, Money0PerLvl INT, Money1PerLvl INT, Money2PerLvl INT, Money3PerLvl INT,
    Money4PerLvl INT);
CREATE TABLE rebuild (qColor INT, ItemID TEXT, Num INT, IsAutomatic INT);
CREATE TABLE shengxing (star INT, exp0 INT, exp1 INT, exp2 INT, exp3 INT, exp4 INT, money0 INT, money1 INT, money2 INT,
    money3 INT, money4 INT);
CREATE TABLE equipsuite (ID INT, Name TEXT, EquipId_p1 TEXT, EquipId_p2 TEXT, EquipId_p3 TEXT, EquipId_p4 TEXT,
    EquipId_p5 TEXT, EquipId_p6 TEXT, Two_part_code1 TEXT, Two_part_code2 TEXT, Two_part_value1 REAL,
    Two_part_value2 REAL, Three_part_code1 TEXT, Three_part_code2 TEXT, Three_part_code3 TEXT, Three_part_value1 REAL,
    Three_part_value2 REAL, Three_part_value3 REAL, Four_part_code1 TEXT, Four_part_code2 TEXT, Four_part_code3 TEXT,
    Four_part_code4 TEXT, Four_part_value1 REAL, Four_part_value2 REAL, Four_part_value3 REAL, Four_part_value4 REAL,
    Five_part_code1 TEXT, Five_part_code2 TEXT, Five_part_code3 TEXT, Five_part_code4 TEXT, Five_part_code5 TEXT,
    Five_part_value1 REAL, Five_part_value2 REAL, Five_part_value3 REAL, Five_part_value4 REAL, Five_part_value5 REAL,
    Six_part_code1 TEXT, Six_part_code2 TEXT, Six_part_code3 TEXT, Six_part_code4 TEXT, Six_part_code5 TEXT,
    Six_part_code6 TEXT, Six_part_value1 REAL, Six_part_value2 REAL, Six_part_value3 REAL, Six_part_value4 REAL,
    Six_part_value5 REAL, Six_part_value6 REAL);
CREATE TABLE equiptype_compare (ShowTypeID INT, ShowTypeName TEXT, EquipID TEXT);

-- Formations
CREATE TABLE formation (Type INT, Code TEXT, Name TEXT, qColorId INT, isGroup INT, pieceCount INT, Price INT, RMB INT,
    Prop1 TEXT, Prop2 TEXT, Prop3 TEXT, Prop4 TEXT, Value1 INT, Value2 INT, Value3 INT, Value4 INT, Desc TEXT,
    icon TEXT, pieceCtNo TEXT, IsAuction INT, isOpen INT, ReqExdItem INT, Item1 TEXT, Item2 TEXT);
CREATE TABLE formation_levelup (qColorId INT, PropUpPerLvl INT, Lv1Exp INT, Lv2Exp INT, Lv3Exp INT, Lv4Exp INT,
    Lv5Exp INT, Lv6Exp INT, Lv2Money INT, Lv3Money INT, Lv4Money INT, Lv5Money INT, Lv6Money INT);
CREATE TABLE formation_poslevel (pos INT, level INT);
CREATE TABLE formation_break (BrokeLv INT, Direction INT, PositionNum INT, Name TEXT, Discription TEXT, NeedItem TEXT,
    Gold INT, Relief1 TEXT, Relief2 TEXT, Relief3 TEXT);
CREATE TABLE HeroPosConfig (pos INT, IsShow INT);
CREATE TABLE hero_pos (HeroID1 INT, HeroID2 INT, HeroID3 INT, HeroName1 TEXT, HeroName2 TEXT, HeroName3 TEXT, Pos1 INT,
    Pos2 INT, Pos3 INT, Words TEXT);
CREATE TABLE masterskill (ID INT UNIQUE, Name TEXT, Icon TEXT, Star INT, Desc1 TEXT, Desc2 TEXT, ReqEng INT,
    StartCD INT, Colddown INT, Sound TEXT);

-- The campaign, battles and duels
CREATE TABLE Chapter (SceneID INT UNIQUE, SceneName TEXT, Diff INT, IsOpen INT, Through TEXT, KingLV INT,
    AwardStarLV1 INT, AwardStarLV2 INT, AwardStar1 INT, BackPng TEXT, BackLine TEXT, ItemShow1 TEXT, ItemShow2 TEXT, ItemShow3 TEXT,
    Story TEXT, Story2 TEXT);
CREATE TABLE Stage (ID INT UNIQUE, Name TEXT, ChapterID INT, Type INT, NamePNG TEXT, StagePNG TEXT, StagePNG2 TEXT,
    FortPng TEXT, Location TEXT, Size TEXT, StageID TEXT, Monster TEXT, NextID INT, Words TEXT, Words2 TEXT, EXP INT,
    Gold INT, ItemShow TEXT, BattleBuff INT, BattleBuffDo INT, BGM TEXT);
CREATE TABLE Scene (StageID TEXT, StageNum INT, NextNum INT, ResID INT, Monster TEXT, IsBoss INT, LordID INT, IsPK INT,
    VSTips TEXT, Pose1 TEXT, Pose2 TEXT, MaxEnergy INT, Modelscale REAL, UNIQUE (StageID, StageNum));
CREATE TABLE copyScene (StageID TEXT, StageNum INT, NextNum INT, ResID INT, Monster TEXT, IsBoss INT, LordID INT,
    IsPK INT, VSTips TEXT, Pose1 TEXT, Pose2 TEXT, MaxEnergy INT, Modelscale REAL, "Add" TEXT, ItemShow TEXT);
CREATE TABLE TimePvEStage (ID INT, Name TEXT, Diff INT, ReqLvl INT, IsSolo INT, StageID INT, ItemShow TEXT, CD INT);
CREATE TABLE TimePvEScene (StageID TEXT, StageNum INT, NextNum INT, ResID INT, Monster TEXT, MonsterYuanjun TEXT,
    IsBoss INT, LordID INT, IsPK INT, VSTips TEXT, MaxEnergy INT);
CREATE TABLE StageStory (ID INT UNIQUE, Word1 TEXT, Voice1 TEXT);
CREATE TABLE SceneDialog (ID INT, Dialogue1 TEXT, Dialogue2 TEXT, Dialogue3 TEXT, WinDialogue TEXT, LoseDialogue1 TEXT);
CREATE TABLE PvEBuffConfig (ID INT, Name TEXT, note TEXT, Buff INT, Level INT, ImageName TEXT);
CREATE TABLE PvEChallengeConfig (time INT, Spendingot INT, Getphysical INT);
CREATE TABLE HeroMonsterTemplate (MTemID INT UNIQUE, Name TEXT, Nick TEXT, Type INT, icon TEXT, Resourc INT,
    Depict TEXT, IsSolo INT, att_AS TEXT, skill1 TEXT, skill2 TEXT, skill3 TEXT, skill4 TEXT, SkillOrder TEXT,
    ActSpace INT, SoloSkill INT, SoloPasSkill INT, Relationship INT, img TEXT, Sex TEXT);
CREATE TABLE HeroMonster (ID INT UNIQUE, Class INT, Name TEXT, Color INT, QLevel INT, Star INT, LV INT, MTemID INT,
    Enmity INT, IsSolo INT, Valor INT, Sober INT, HP INT, STR INT, INT INT, DEF INT, RES INT, REC INT, Crit INT,
    CritRes INT, Hit INT, EVD INT, att_AS INT, Buff TEXT, SLv1 INT, SLv2 INT, SLv3 INT, SLv4 INT);
CREATE TABLE StartSceneConfig (BattleID INT, StageID INT, StageName TEXT, MasterSkill TEXT, Monster1 TEXT,
    Monster2 TEXT, MonsterBack1 TEXT, MonsterBack2 TEXT, LordID1 INT, LordID2 INT, VSTips TEXT, EndTips TEXT,
    MaxEnergy1 INT, MaxEnergy2 INT);
CREATE TABLE battle_hp_config (ID INT, FunctionName TEXT, Type TEXT, HPRatio REAL, angerMax INT, isSpeedUp INT,
    OneOnOne INT, NewBattle INT);
CREATE TABLE SoloAction (ID INT, attack01_key INT, attack02_key INT, attack03_key INT, attack04_key INT,
    attack05_key INT, attack06_key INT, code TEXT, sound TEXT, sound_attack TEXT);
CREATE TABLE SoloAction2 (hero_ID TEXT, hero_add TEXT, attack_range TEXT, skill_name TEXT, res_add TEXT);
CREATE TABLE SoloSkill (ID INT, Name TEXT, Type INT, Des1 TEXT, Des2 TEXT, Icon TEXT, Target TEXT, Prop TEXT, Value INT,
    Time INT, BuffName TEXT);

-- Only the local server reads these, except for the prizes of `Rival`.
CREATE TABLE StageCost (Type INT, Challenges INT, Orders INT, HeroExp INT);
CREATE TABLE StageDuel (StageID INT, StageNum INT, ChampionID INT);
CREATE TABLE StageLoot (StageID INT, ItemID TEXT, Num INT);
CREATE TABLE Rival (ID INT, Name TEXT, Head TEXT, Sex INT, Level INT, QLevel INT, Prize TEXT);
CREATE TABLE RivalHero (RivalID INT, HeroID INT, Position INT);
CREATE TABLE HeadReward (Image TEXT, StageID INT);
CREATE TABLE Notice (ID INT, Type INT, Title TEXT, Heading TEXT, Content TEXT);
