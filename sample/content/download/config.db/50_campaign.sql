-- The enemies fight as the heroes do, with their unit templates and skills.
INSERT INTO HeroMonsterTemplate (MTemID, Resourc, Name, Type, icon, img, Sex, Depict, att_AS, skill1, skill2, SkillOrder,
                                 ActSpace)
    SELECT ID - 1000, ID, 'Rebel ' || Profession, Type, icon, img, sex, 'A sworn enemy of the Han.', att_AS, skill1,
           skill2, SkillOrder, 2000 FROM hero;

INSERT INTO HeroMonster (ID, Name, MTemID, LV, Color, QLevel, Star, IsSolo, HP, STR, "INT", DEF, RES, SLv1, SLv2) VALUES
    (2001, 'Turban Spearman', 1002, 1, 0, 0, 1, 0, 400, 40, 10, 5, 5, 0, 0),
    (2002, 'Turban Archer', 1003, 1, 0, 0, 1, 0, 300, 50, 10, 3, 3, 0, 0),
    (2003, 'Turban Healer', 1004, 2, 1, 1, 1, 0, 300, 20, 45, 3, 8, 1, 0),
    (2004, 'Zhang Jiao', 1005, 4, 2, 3, 2, 0, 1100, 30, 90, 10, 20, 2, 1),
    (2005, 'Xiliang Rider', 1006, 6, 1, 2, 2, 0, 700, 75, 15, 14, 8, 1, 0),
    (2006, 'Hua Xiong', 1001, 9, 3, 6, 3, 1, 2000, 130, 25, 25, 15, 3, 2);
UPDATE HeroMonster SET Class = 1, Valor = STR / 2, Sober = "INT" / 2, REC = 20, Crit = 100, CritRes = 30, Hit = 10000;

INSERT INTO Chapter (SceneID, SceneName, Diff, IsOpen, Through, KingLV, AwardStarLV1, AwardStarLV2, AwardStar1, BackPng,
                     Story, ItemShow1, ItemShow2, ItemShow3) VALUES
    (1, 'The Yellow Turbans', 0, 1, '', 1, 3, 6, 10, 'map_1', '1', '[med1,2]', '[med3,5,iron,2]', '[tiger_helm,1]'),
    (2, 'Sishui Pass', 0, 1, '1', 5, 3, 6, 10, 'map_2', '2', '[exp1,3]', '[crane_wing,1]', '[s1006,10]');

INSERT INTO Stage (ID, ChapterID, Name, Type, Location, Monster, NextID, EXP, Gold, ItemShow) VALUES
    (101, 1, 'The Peach Garden', 2, '160,380', '2001,2002', 102, 20, 100, 'med1;iron_sword'),
    (102, 1, 'Daxing Hill', 1, '460,280', '2001,2002,2003', 103, 20, 100, 'iron'),
    (103, 1, 'Guangzong', 2, '760,340', '2001,2003,2004', 201, 40, 200, 's1003;med3;blade_edge'),
    (201, 2, 'The Alliance Camp', 2, '180,300', '2005,2002', 202, 40, 200, 'exp1;med1'),
    (202, 2, 'The Supply Road', 1, '480,400', '2005,2003', 203, 40, 200, 'iron'),
    (203, 2, 'Before the Wine Cools', 2, '780,260', '2005,2002,2006', 0, 80, 400, 's1001;blade_shaft');
UPDATE Stage SET Size = '120,120', StageID = '1', StagePNG = 'stage_' || Type, BGM = 'music_duizhan001';

INSERT INTO Scene (StageID, StageNum, NextNum, Monster, IsBoss, LordID, VSTips) VALUES
    (101, 1, 0, '{2001,1};{2002,7}', 0, 2001, 'Rebels at the gate!'),
    (102, 1, 2, '{2001,0};{2001,2}', 0, 2001, ''), (102, 2, 0, '{2001,1};{2002,6};{2003,8}', 0, 2001, ''),
    (103, 1, 2, '{2001,0};{2001,2};{2003,7}', 0, 2001, ''), (103, 2, 0, '{2001,1};{2004,4};{2003,7}', 1, 2004, ''),
    (201, 1, 0, '{2005,0};{2005,2};{2002,7}', 0, 2005, ''),
    (202, 1, 2, '{2005,1};{2003,7}', 0, 2005, ''), (202, 2, 0, '{2005,0};{2005,2};{2003,7}', 0, 2005, ''),
    (203, 1, 2, '{2005,1};{2002,6};{2002,8}', 0, 2005, ''), (203, 2, 0, '{2005,0};{2006,4};{2002,7}', 1, 2006, '');
UPDATE Scene SET ResID = 1, Modelscale = iif(IsBoss, 1.3, 1);
INSERT INTO copyScene (StageID, StageNum, NextNum, ResID, Monster, IsBoss, LordID, Modelscale, "Add", ItemShow) VALUES
    (1, 1, 0, 1, '{2005,1};{2006,4}', 1, 2006, 1.5, '75,50,25', 'iron,med3');
INSERT INTO TimePvEStage (ID, Name, ReqLvl, IsSolo, StageID, ItemShow, CD) VALUES
    (1, 'The Granary Raid', 5, 0, 1, 'exp1', 600), (2, 'One Against All', 10, 1, 2, 'med3', 600);
INSERT INTO TimePvEScene (StageID, StageNum, NextNum, ResID, Monster, MonsterYuanjun, IsBoss, LordID) VALUES
    (1, 1, 2, 1, '{2001,1};{2002,7}', '', 0, 2001), (1, 2, 0, 1, '{2005,1};{2004,7}', '', 1, 2004),
    (2, 1, 0, 1, '{2001,1}', '2001,2002', 0, 2001);
INSERT INTO StageStory (ID, Word1) VALUES
    (1, 'The empire totters, and three strangers swear to be brothers.'),
    (2, 'The lords of the east march against the tyrant in the capital.');
INSERT INTO SceneDialog (ID, Dialogue1, WinDialogue, LoseDialogue1) VALUES
    (101, 'Rebels at the gate!' || char(10) || 'Then let us meet them.', 'They scatter.', 'Fall back and regroup.');
INSERT INTO PvEBuffConfig (ID, Name, note, Buff, Level, ImageName) VALUES
    (1, 'Swift Victory', 'The army attacks harder.', 121, 1, 'buff_swift');
INSERT INTO PvEChallengeConfig SELECT n, 20 * n, 3 FROM numbers WHERE n BETWEEN 1 AND 5;

INSERT INTO StartSceneConfig (BattleID, StageID, StageName, MasterSkill, Monster1, MonsterBack1, LordID1, Monster2,
                              MonsterBack2, LordID2, VSTips, EndTips, MaxEnergy1, MaxEnergy2) VALUES
    (1, 1, 'Prologue', '1', '{2006,1};{2005,4}', '2002', 2006, '{2001,1};{2004,7}', '2003', 2004, 'The land is at war.',
     '1', 1000, 1000);

INSERT INTO battle_hp_config (ID, FunctionName, HPRatio, angerMax, isSpeedUp, OneOnOne, NewBattle) VALUES
    (0, 'Default', 1, 1000, 1, 0, 0), (1, 'Arena', 2, 1000, 1, 1, 0), (3, 'Campaign', 1, 1000, 1, 1, 0);
