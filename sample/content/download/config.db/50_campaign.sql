-- Skill ids are made as a hero's are. Soldiers have only the attack and the small skill.
INSERT INTO HeroMonsterTemplate (Resourc, Name, icon, Type, IsSolo, Depict) VALUES
    (1201, 'Turban Spearman', 'turban_spearman', 1, 0, 'A farmer with a spear and a grievance.'),
    (1202, 'Turban Archer', 'turban_archer', 1, 0, 'A poacher who has found bigger game.'),
    (1203, 'Turban Priest', 'turban_priest', 2, 0, 'His charmed water keeps the rebels standing.'),
    (1204, 'Xiliang Lancer', 'xiliang_lancer', 1, 0, 'Hardened on the western frontier.'),
    (1205, 'Xiliang Guard', 'xiliang_guard', 1, 0, 'Slow, and very hard to move.'),
    (1301, 'Zhang Jiao', 'zhangjiao', 2, 0, 'The prophet of the Yellow Heaven calls down thunder.'),
    (1302, 'Hua Xiong', 'huaxiong', 1, 1, 'He has beheaded every challenger so far.'),
    (1303, 'Dong Zhuo', 'dongzhuo', 1, 0, 'The tyrant who holds the emperor.'),
    (1304, 'Lu Bu', 'lvbu', 1, 1, 'Among men, Lu Bu; among horses, Red Hare.');
UPDATE HeroMonsterTemplate SET
    MTemID = Resourc, img = icon, Sex = 'male', SoloSkill = IsSolo, SkillOrder = '0,2,0', ActSpace = 2000,
    att_AS = printf('[%d,1]', 100 * Resourc + 1), skill2 = printf('[%d,1]', 100 * Resourc + 2);
UPDATE HeroMonsterTemplate SET
    skill1 = printf('[%d,1]', 100 * Resourc + 3), skill3 = printf('[%d,1]', 100 * Resourc + 4) WHERE Resourc > 1300;
INSERT INTO SoloAction
    SELECT Resourc, 600, 600, 1250, 0, 0, 1200, 'horse', 'roar', 'hit_blunt' FROM HeroMonsterTemplate WHERE IsSolo;
INSERT INTO SoloAction2
    SELECT Resourc, '/res/tarvex/unit/hero_' || icon || '_001.assetBundles', '6', 'attack', ''
    FROM HeroMonsterTemplate WHERE IsSolo;
-- Who duels has words for it, and for the battle around it.
INSERT INTO diingogue (ID, Name, words1, words2, words3, words4, words5, words6, words8, words9)
    SELECT Resourc, Name, 'Out of my way!', Name || ' is here!', 'Impossible...', 'The gate is lost...',
           'Who dares face ' || Name || '?', 'Your head is mine!', 'Next!', 'Impossible...'
    FROM HeroMonsterTemplate WHERE IsSolo;

INSERT INTO HeroMonster (ID, MTemID, LV, Color, QLevel, Star, HP, STR, "INT", DEF, RES) VALUES
    (2001, 1201, 3, 1, 1, 1, 700, 60, 10, 5, 5),
    (2002, 1202, 3, 1, 1, 1, 500, 70, 10, 3, 3),
    (2003, 1203, 4, 1, 1, 1, 500, 30, 60, 3, 8),
    (2004, 1301, 8, 2, 3, 2, 2200, 70, 130, 10, 20),
    (2005, 1204, 10, 1, 2, 2, 2200, 220, 15, 14, 8),
    (2006, 1302, 12, 2, 4, 3, 3500, 190, 25, 25, 15),
    (2007, 1205, 10, 1, 2, 2, 2600, 140, 15, 35, 12),
    (2008, 1303, 15, 3, 6, 3, 5000, 210, 60, 25, 25),
    (2009, 1304, 18, 3, 8, 4, 7000, 340, 30, 35, 25);
-- The hard difficulty has the same enemies, grown stronger, under ids that are 100 higher. Those of the first chapter have
-- grown the most, since they come after the second.
INSERT INTO HeroMonster (ID, MTemID, LV, Color, QLevel, Star, HP, STR, "INT", DEF, RES)
    SELECT ID + 100, MTemID, LV + 12, 3, 6, Star + 1, HP + iif(ID < 2005, 3300, 1100), STR + iif(ID < 2005, 200, 50),
           "INT" + iif(ID < 2005, 160, 100), DEF + 10, RES + 10 FROM HeroMonster;
UPDATE HeroMonster SET
    (Name, IsSolo) = (SELECT Name, IsSolo FROM HeroMonsterTemplate WHERE Resourc = HeroMonster.MTemID),
    Class = 1, Valor = STR / 2, Sober = "INT" / 2, REC = 20, Crit = 100, CritRes = 30, Hit = 10000,
    SLv1 = 1 + LV / 4, SLv2 = 1 + LV / 4, SLv3 = 1;

INSERT INTO Chapter (SceneID, SceneName, Diff, Through, KingLV, BackPng, Story, ItemShow1, ItemShow2, ItemShow3) VALUES
    (1, 'The Yellow Turbans', 0, '', 1, 'map_1', '1', '[gold,3000]', '[med3,5,ref,2]', '[tiger_boots,1,s1008,20]'),
    (2, 'Hulao Gate', 0, '1', 5, 'map_2', '2', '[exp1,10]', '[crane_wing,1,rmby,50]', '[s1007,30]'),
    (3, 'The Yellow Turbans', 1, '2', 12, 'map_1', '1', '[chest2,2]', '[med3,30,gold,10000]', '[s1010,30]'),
    (4, 'Hulao Gate', 1, '3', 13, 'map_2', '2', '[exp1,20]', '[tdan,3,rmby,100]', '[crescent_blade,1]');
UPDATE Chapter SET IsOpen = 1, AwardStarLV1 = 3, AwardStarLV2 = 6, Story2 = iif(SceneID = 4, 14, Story + 10);

-- Type 2 is a big stage, whose stars count. `StageID` is the scene template, which chooses the backdrop.
INSERT INTO Stage (ID, ChapterID, Name, Type, Location, StageID, Monster, NextID, EXP, Gold, Words) VALUES
    (101, 1, 'The Peach Garden', 2, '200,370', 1, '2001,2002', 102, 60, 1000, 'Let us see what our oath is worth.'),
    (102, 1, 'Daxing Hill', 1, '520,230', 1, '2001,2002,2003', 103, 60, 1000, 'Strike the priest first.'),
    (103, 1, 'Guangzong', 2, '860,330', 2, '2001,2003,2004', 201, 120, 3000, 'The prophet himself is in that camp.'),
    (201, 2, 'Before the Wine Cools', 2, '210,250', 3, '2005,2002,2006', 202, 200, 4000, 'Pour the wine. We shall be back.'),
    (202, 2, 'The Supply Road', 1, '530,400', 2, '2005,2007,2003', 203, 200, 4000, 'No grain, no army.'),
    (203, 2, 'Three Against One', 2, '870,230', 3, '2007,2008,2009', 0, 400, 8000, 'Lu Bu himself holds the gate.');

-- Positions 0 to 2 are the front rank, 3 to 5 the centre and 6 to 8 the rear.
INSERT INTO Scene (StageID, StageNum, NextNum, Monster, IsBoss, LordID, VSTips) VALUES
    (101, 1, 0, '{2001,2};{2002,6}', 0, 2001, 'Rebels at the gate!'),
    (102, 1, 2, '{2001,3};{2001,5}', 0, 2001, ''),
    (102, 2, 0, '{2001,1};{2002,6};{2003,8}', 0, 2001, ''),
    (103, 1, 2, '{2001,3};{2001,5};{2003,7}', 0, 2001, ''),
    (103, 2, 0, '{2001,2};{2004,4};{2003,6}', 1, 2004, ''),
    (201, 1, 2, '{2005,1};{2005,3};{2005,5};{2002,7}', 0, 2005, ''),
    (201, 2, 0, '{2005,1};{2005,2};{2006,4};{2005,5};{2002,6}', 1, 2006, ''),
    (202, 1, 2, '{2007,0};{2007,2};{2005,5};{2003,7}', 0, 2007, ''),
    (202, 2, 0, '{2007,1};{2005,2};{2005,3};{2005,5};{2003,7}', 0, 2007, ''),
    (203, 1, 2, '{2007,1};{2005,3};{2005,5};{2002,7}', 0, 2007, ''),
    (203, 2, 3, '{2007,2};{2008,4};{2002,6}', 1, 2008, ''),
    (203, 3, 0, '{2005,3};{2009,4};{2005,5}', 1, 2009, '');

-- The hard chapters repeat the stages of those whose id is 2 lower, under ids that are 200 higher.
WITH repeated AS (SELECT Stage.* FROM Stage JOIN Chapter ON SceneID = ChapterID + 2 AND Diff = 1)
INSERT INTO Stage (ID, ChapterID, Name, Type, Location, StageID, Monster, NextID, EXP, Gold, Words)
    SELECT ID + 200, ChapterID + 2, Name, Type, Location, StageID, substr(replace(',' || Monster, ',20', ',21'), 2),
           iif(NextID IN (SELECT ID FROM repeated), NextID + 200, 0), EXP + 300, Gold + 6000, Words FROM repeated;
INSERT INTO Scene (StageID, StageNum, NextNum, Monster, IsBoss, LordID, VSTips)
    SELECT StageID + 200, StageNum, NextNum, replace(Monster, '{20', '{21'), IsBoss, LordID + 100, '' FROM Scene
    WHERE StageID + 200 IN (SELECT ID FROM Stage);
UPDATE Scene SET Monster = '{2101,1};{2101,2};{2101,5};{2102,6};{2102,8}' WHERE StageID = 301;
-- A chapter's last chest takes all its stars.
UPDATE Chapter SET AwardStar1 = 5 * (SELECT count(*) FROM Stage WHERE ChapterID = SceneID AND Type = 2);

-- The result shows the heroes' experience point by point, so a win gives an army of eight no more than ten seconds of it.
INSERT INTO StageCost VALUES (1, 10, 3, 60), (2, 10, 6, 120);
INSERT INTO StageDuel VALUES (201, 2, 2006), (401, 2, 2106);
-- A small stage can be won only once, so what a player uses up must also come from elsewhere.
INSERT INTO StageLoot VALUES
    (101, 'exp1', 2), (101, 'iron_sword', 1), (101, 's1004', 5), (101, 's1002', 5),
    (102, 'iron', 2), (102, 'wedge', 1),
    (103, 'exp1', 6), (103, 'med3', 10), (103, 's1003', 10), (103, 'dragon_blade-1', 1), (103, 'jade_ring', 1),
    (201, 'exp1', 8), (201, 'med3', 15), (201, 's1009', 10), (201, 'steel_sabre', 1), (201, 'tiger_helm', 1),
    (202, 'exp1', 8), (202, 'ref', 3), (202, 'tiger_mail', 1), (202, 'med2', 2),
    (203, 'exp1', 12), (203, 'med3', 20), (203, 's1001', 20), (203, 's1008', 10), (203, 'dragon_blade-1', 1),
    (301, 'exp1', 15), (301, 'med3', 20), (301, 's1006', 20), (301, 'tiger_boots', 1),
    (302, 'exp1', 15), (302, 'tally', 1), (302, 'scroll', 2), (302, 'chest2', 1),
    (303, 'exp1', 20), (303, 'med3', 30), (303, 's1005', 20), (303, 'feather_fan', 1), (303, 'tally', 1),
    (401, 'exp1', 20), (401, 'med3', 30), (401, 's1007', 20), (401, 'crane_wing', 1), (401, 'scroll', 2),
    (402, 'exp1', 20), (402, 'ref', 6), (402, 'chest2', 1),
    (403, 'tdan', 1), (403, 's1010', 20), (403, 'red_hare', 1);
-- A stage's pictures all have one name, which its hard twin shares. art.make/campaign/ paints them at these places.
UPDATE Stage SET NamePNG = 'stage_' || (ID - 200 * (SELECT Diff FROM Chapter WHERE SceneID = ChapterID));
UPDATE Stage SET
    Size = '200,180', StagePNG = NamePNG, StagePNG2 = NamePNG || '_lit', FortPng = NamePNG,
    BGM = 'music_duizhan001',
    ItemShow = (SELECT group_concat(ItemID, ';') FROM StageLoot WHERE StageLoot.StageID = Stage.ID);
UPDATE Scene SET
    ResID = (SELECT Stage.StageID FROM Stage WHERE ID = Scene.StageID), Modelscale = iif(IsBoss, 1.3, 1);

-- The other lords of the arena, the ladder and the castles. Their heroes have their level.
INSERT INTO Rival VALUES
    (1, 'Yuan Shao', 'male001', 1, 6, 1, 'gold:1000;med2:2'),
    (2, 'Lady Wu', 'female001', 0, 14, 2, 'gold:2000;med2:3;med3:5'),
    (3, 'Cao Cao', 'male002', 1, 24, 5, 'gold:4000;med2:5;rmby:20');
INSERT INTO RivalHero VALUES
    (1, 1002, 1), (1, 1006, 4), (1, 1003, 7),
    (2, 1007, 1), (2, 1006, 4), (2, 1009, 6), (2, 1010, 8),
    (3, 1002, 1), (3, 1001, 3), (3, 1007, 5), (3, 1004, 6), (3, 1008, 8);

INSERT INTO copyScene (StageID, StageNum, NextNum, ResID, Monster, IsBoss, LordID, Modelscale, "Add", ItemShow) VALUES
    (1, 1, 0, 2, '{2005,1};{2006,4}', 1, 2006, 1.5, '75,50,25', 'ref,med3');
INSERT INTO TimePvEStage (ID, Name, ReqLvl, IsSolo, StageID, ItemShow, CD) VALUES
    (1, 'The Granary Raid', 5, 0, 1, 'exp1', 600), (2, 'One Against All', 10, 1, 2, 'med3', 600);
INSERT INTO TimePvEScene (StageID, StageNum, NextNum, ResID, Monster, MonsterYuanjun, IsBoss, LordID) VALUES
    (1, 1, 2, 1, '{2001,1};{2002,7}', '', 0, 2001), (1, 2, 0, 1, '{2005,1};{2004,7}', '', 1, 2004),
    (2, 1, 0, 1, '{2001,1}', '2001,2002', 0, 2001);
INSERT INTO StageStory (ID, Word1) VALUES
    (1, 'The empire totters, and three strangers swear to be brothers.'),
    (2, 'The lords of the east march against the tyrant in the capital.'),
    (11, 'The prophet is dead and his host scattered. But in the capital, a worse man has seized the throne.'),
    (12, 'The gate has fallen. The tyrant burns the capital and flees west, and the lords fall out among themselves.'),
    (14, 'Twice the gate has fallen, and no champion is left to hold it. Here the tale ends. The realm is still to be won, but that is for another evening.');
INSERT INTO PvEBuffConfig (ID, Name, note, Buff, Level, ImageName) VALUES
    (1, 'Swift Victory', 'The army attacks harder.', 121, 1, 'buff_swift');
INSERT INTO PvEChallengeConfig SELECT n, 20 * n, 3 FROM numbers WHERE n BETWEEN 1 AND 5;

-- By kind of battle. Against other lords both sides have twice their health.
INSERT INTO battle_hp_config (ID, FunctionName, HPRatio, angerMax, isSpeedUp, OneOnOne, NewBattle) VALUES
    (0, 'Default', 1, 1000, 1, 0, 0), (1, 'Arena', 2, 1000, 1, 1, 0), (2, 'Ladder', 2, 1000, 1, 1, 0),
    (3, 'Campaign', 1, 1000, 1, 0, 0), (4, 'Other lords', 2, 1000, 1, 0, 0), (5, 'Castles', 2, 1000, 1, 0, 0),
    (6, 'Timed stages', 1, 1000, 1, 0, 0), (7, 'Chance meetings', 2, 1000, 1, 0, 0), (8, 'Sparring', 2, 1000, 1, 0, 0),
    (9, 'World boss', 1, 1000, 1, 0, 0), (10, 'Other servers', 2, 1000, 1, 0, 0);

-- Where each thing can be had, as its page says.
CREATE TEMP TABLE ways (thing, place);
INSERT INTO ways SELECT DISTINCT ItemID, 'Battles of the campaign' FROM StageLoot;
INSERT INTO ways SELECT ID, 'Made of its shards' FROM equipment WHERE pieceCount > 0;
-- These lists are "[id,count,id,count]", "[id,count];[id,count]" or "id:count;id:count".
WITH prizes (place, list) AS (
        SELECT 'Chests of a chapter', ItemShow1 || ItemShow2 || ItemShow3 FROM Chapter UNION ALL
        SELECT Name, ItemShow FROM item UNION ALL
        SELECT 'Fights against other lords', Prize FROM Rival UNION ALL
        SELECT 'Recommended line-ups', reward FROM hero_group),
    things (id) AS (SELECT ItemID FROM item UNION SELECT ID FROM equipment)
INSERT INTO ways SELECT DISTINCT id, place FROM prizes, things
    WHERE instr(',' || replace(replace(replace(list, '[', ','), ';', ','), ':', ','), ',' || id || ',');
UPDATE item SET
    Produce = coalesce((SELECT group_concat(place) FROM ways WHERE thing = ItemID), 'Yours from the start');
UPDATE equipment SET
    Produce = '<f size="20" color="FF2A211C">' ||
              coalesce((SELECT group_concat(place, '<br/>') FROM ways WHERE thing = ID), 'Yours from the start') || '</f>';
