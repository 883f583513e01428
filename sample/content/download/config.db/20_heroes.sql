INSERT INTO hero (ID, Name, icon, sex, Country, ProfType, Profession, Star, QColor, IsSolo, HP, Power, Magic, Armor,
                  Resist, Relationship, ExdRelation) VALUES
    (1001, 'Guan Yu', 'guanyu', 'male', 'Shu', 2, 'Warrior', 3, 3, 1, 1200, 150, 40, 30, 15, '101,201', '103'),
    (1002, 'Zhang Fei', 'zhangfei', 'male', 'Shu', 1, 'Guardian', 2, 2, 1, 1600, 110, 30, 45, 20, '102', '103'),
    (1003, 'Huang Zhong', 'huangzhong', 'male', 'Shu', 6, 'Archer', 2, 2, 0, 900, 160, 30, 15, 15, '104', '103'),
    (1004, 'Hua Tuo', 'huatuo', 'male', 'Others', 4, 'Healer', 1, 1, 0, 850, 50, 130, 12, 30, '105', '301'),
    (1005, 'Zhuge Liang', 'zhugeliang', 'male', 'Shu', 5, 'Strategist', 3, 3, 0, 880, 40, 170, 12, 35, '106,301', '112'),
    (1006, 'Zhao Yun', 'zhaoyun', 'male', 'Shu', 2, 'Warrior', 3, 3, 1, 1100, 145, 40, 28, 18, '107', '103'),
    (1007, 'Ma Chao', 'machao', 'male', 'Shu', 2, 'Warrior', 3, 3, 1, 1150, 155, 30, 32, 12, '108', '103'),
    (1008, 'Diao Chan', 'diaochan', 'female', 'Others', 4, 'Dancer', 2, 2, 0, 870, 60, 145, 12, 32, '109', '301'),
    (1009, 'Sun Shangxiang', 'sunshangxiang', 'female', 'Wu', 6, 'Archer', 2, 2, 0, 920, 150, 45, 16, 18, '110', '301'),
    (1010, 'Zhou Yu', 'zhouyu', 'male', 'Wu', 5, 'Strategist', 3, 3, 0, 900, 55, 175, 14, 30, '113,301', '112');

WITH lore (hero, depict, biography) AS (VALUES
    (1001, 'Loyal beyond doubt.', 'He passed five gates and felled six captains to rejoin his sworn brother.'),
    (1002, 'His roar stops armies.', 'A butcher from Zhuo, who held Changban Bridge alone.'),
    (1003, 'Old, and never misses.', 'At sixty he could still split a willow leaf at a hundred paces.'),
    (1004, 'The first of physicians.', 'He wanders from camp to camp, and heals whoever asks.'),
    (1005, 'The sleeping dragon.', 'It took three visits to call him from his thatched hut.'),
    (1006, 'Rode through a host alone.', 'He carried his lord''s son out of the rout at Changban.'),
    (1007, 'The splendour of Xiliang.', 'The riders of the west follow his silver armour anywhere.'),
    (1008, 'The moon hides from her.', 'One dance of hers set a tyrant against his champion.'),
    (1009, 'The archer princess.', 'Her hundred maids all carry swords.'),
    (1010, 'He burnt a fleet in a night.', 'The admiral of Wu hears every false note, even after wine.'))
UPDATE hero SET Depict = lore.depict, Biography = lore.biography FROM lore WHERE ID = lore.hero;

-- A hero's normal attack has the skill id 100 * ID + 1; then come a skill, the big skill and a passive one.
UPDATE hero SET
    Type = iif(Magic > Power, 2, 1), IsOpen = 1, img = icon, CardScale = 1, CardOffsetX = -0.87, CardOffsetY = -0.05,
    Valor = Power / 2, Sober = Magic / 2, SoloSkill = IsSolo, IsSoloType = IsSolo,
    Crit = 200, CritRes = 50, Hp_rec = 100, ActSpace = 1500, SkillOrder = '0,2,0',
    att_AS = printf('[%d,1]', 100 * ID + 1), skill1 = printf('[%d,1]', 100 * ID + 3),
    skill2 = printf('[%d,1]', 100 * ID + 2), skill3 = printf('[%d,10]', 100 * ID + 4), skill4 = '[0,0]';
UPDATE hero SET Joke = Biography;
-- What each level adds to health, attack and strategy, at each star.
UPDATE hero SET Star1 = '40,4,3', Star2 = '55,5.5,4', Star3 = '70,7,5', Star4 = '85,8.5,6', Star5 = '100,10,7'
    WHERE Type = 1;
UPDATE hero SET Star1 = '35,3,4', Star2 = '48,4,5.5', Star3 = '60,5,7', Star4 = '72,6,8.5', Star5 = '85,7,10'
    WHERE Type = 2;

-- The percentages are those of script/Battle/, where each level adds a fiftieth.
CREATE TEMP TABLE arts (id, name, percent, effect);
INSERT INTO arts VALUES
    (100102, 'Crescent Sweep', 100, 'Everyone in front of him bleeds.'),
    (100103, 'Green Dragon', 240, 'One long, heavy cut.'),
    (100104, 'Saint of War', 0, 'Each fallen enemy makes him stronger for a while.'),
    (100202, 'Skull Splitter', 110, 'Two times in three it stuns.'),
    (100203, 'Roar at Changban', 130, 'All around him are weakened, and must fight him.'),
    (100204, 'Hold the Bridge', 0, 'Armour for his whole side.'),
    (100302, 'Hundred Paces', 140, 'Picks off the weakest enemy and breaks their armour.'),
    (100303, 'Arrow Storm', 80, 'Six arrows, at each enemy in turn.'),
    (100304, 'Old Hawk', 0, 'More critical strikes.'),
    (100402, 'Herbal Remedy', 110, 'Heals whoever needs it most.'),
    (100403, 'Green Satchel', 60, 'Cures his whole side, and goes on healing it.'),
    (100404, 'Numbing Powder', 0, 'No hit takes more than a fifth of his health.'),
    (100502, 'Wooden Ox', 0, 'Summons an ox that fights for him.'),
    (100503, 'East Wind', 160, 'Sets the ground around an enemy on fire.'),
    (100504, 'Eight Trigrams', 0, 'He enters each fight behind a shield.'),
    (100602, 'Pear Blossom', 50, 'Three quick thrusts.'),
    (100603, 'Seven Charges', 110, 'Through the enemy and back, which leaves him faster.'),
    (100604, 'Dragon Courage', 0, 'He dodges more often.'),
    (100702, 'Piercing Charge', 120, 'Breaks the enemy''s armour.'),
    (100703, 'Storm of Xiliang', 160, 'A charge that stuns.'),
    (100704, 'Splendid Armour', 0, 'He is harder to wound.'),
    (100802, 'Alluring Glance', 70, 'Charms an enemy.'),
    (100803, 'Moonlit Dance', 150, 'Weakens all who watch.'),
    (100804, 'Eclipse the Moon', 0, 'She dodges more often.'),
    (100902, 'Twin Arrows', 80, 'Two arrows from one draw.'),
    (100903, 'Phoenix Volley', 90, 'A rain of burning arrows.'),
    (100904, 'Archer Princess', 0, 'More critical strikes.'),
    (101002, 'Fire Arrow', 110, 'Sets an enemy alight.'),
    (101003, 'Red Cliffs', 150, 'A sea of fire around the enemy.'),
    (101004, 'Perfect Pitch', 0, 'His strategy grows.');
INSERT INTO arts SELECT 100 * ID + 1, 'Attack', 0, 'A plain attack.' FROM hero;
INSERT INTO skill (ID, Name, Icon, InitLvl, Lvl, Desc, DescEffect, DamageTypeX, Damage_x, Damage_xup, Uptxt)
    SELECT arts.id, arts.name, 'skill_' || arts.id, 1, 1, effect,
           iif(percent, 'Level $slv: <x> of the hero''s ' || iif(Type = 1, 'attack.', 'strategy.'), 'Level $slv.'),
           1, 100 * percent, 2 * percent, iif(percent, 'Effect +<a>', 'Power +10')
    FROM arts JOIN hero ON hero.ID = arts.id / 100 ORDER BY arts.id;
INSERT INTO SkillLevelUp (Lv1, Spend1, HeroLv1, Spend2, HeroLv2, Spend3, HeroLv3, Spend4, HeroLv4, SpendAwaken,
                          HeroLvAwaken)
    SELECT n, 100 * n, n, 120 * n, n, 150 * n, n + 9, 200 * n, n + 19, 500 * n, n + 39
    FROM numbers WHERE n BETWEEN 1 AND 59;
INSERT INTO SkillBuyConfig SELECT n, 10 * n, 10, n - 1 FROM numbers WHERE n BETWEEN 1 AND 6;

INSERT INTO heroExp SELECT n, 30 * (n - 1), 10 FROM numbers WHERE n > 0;
INSERT INTO shengxingpeizhi (QColor, Star, IsOpen, StarUp, Spend)
    SELECT colour.n, star.n, 1, 10 * star.n * colour.n, 1000 * star.n FROM numbers colour, numbers star
    WHERE colour.n BETWEEN 1 AND 4 AND star.n BETWEEN 1 AND 5 ORDER BY colour.n, star.n;

-- Advancement: each colour has one more "plus" than the one before.
CREATE TEMP TABLE advancement (level, colour, plus);
INSERT INTO advancement VALUES (1, 1, 0), (2, 1, 1), (3, 2, 0), (4, 2, 1), (5, 2, 2), (6, 3, 0), (7, 3, 1), (8, 3, 2),
    (9, 3, 3), (10, 4, 0);
INSERT INTO jinjiepeizhi (ID, Name, BorderId, ProfType, QLevel, ColorId, PreFix, IsOpen, Advanced, Spend, General_Lv,
                          PropCount, Prop1, Value1, Prop2, Value2)
    SELECT ID, Name, plus, ProfType, level, colour, iif(colour > 2, 'Elite', ''), 1, 5 * level, 500 * level, 4 * level,
           2, 'HP', 60 * level, iif(Type = 1, 'Power', 'Magic'), 6 * level
    FROM hero, advancement ORDER BY ID, level;
INSERT INTO jinjiexiaohao (ID, QColor, QLevel, BorderId, Spend, Advanced, General_Lv, Lv)
    SELECT ID, ColorId, QLevel, BorderId, Spend, Advanced, General_Lv, QLevel FROM jinjiepeizhi;

INSERT INTO yuanfen_unlock (CLevel, RankName, Spend, ReqMed3, ReqTdan, ReqLevel, UnlockRelation) VALUES
    (1, 'True ', 10000, 20, 1, 40, 0), (2, 'Fearsome ', 20000, 40, 2, 50, -1);
INSERT INTO break_props (ID, Name, ProfType, CLevel, PropCount, Prop1, Value1)
    SELECT ID, Name, ProfType, CLevel, 1, 'HP', 300 * CLevel FROM hero, yuanfen_unlock;

-- A relation is active while its partners are there: heroes in the same army, a piece that is worn, or the army's
-- formation buff. The words in `Type` are those of the language's state_489, state_475 and state_514.
INSERT INTO yuanfen (ID, Next, Name, Type, Class1, Class2, Prop1, Value1, Color, Cost) VALUES
    (101, 0, 'Peach Garden Oath', 'Hero', '1002', '', 'Power', 20, 2, 0),
    (102, 0, 'Sworn Brother', 'Hero', '1001', '', 'HP', 200, 2, 0),
    (103, 0, 'Tiger Generals', 'Hero', '1003', '1006', 'Crit', 100, 3, 0),
    (104, 0, 'Duel at Changsha', 'Hero', '1001', '', 'Power', 15, 2, 0),
    (105, 0, 'Scraping the Bone', 'Hero', '1001', '', 'Magic', 15, 2, 0),
    (106, 0, 'Three Silk Pouches', 'Hero', '1006', '', 'Magic', 20, 2, 0),
    (107, 0, 'Changban Bridge', 'Hero', '1002', '', 'Armor', 10, 2, 0),
    (108, 0, 'Duel by Torchlight', 'Hero', '1002', '', 'Power', 20, 2, 0),
    (109, 0, 'Beauty and Blade', 'Hero', '1001', '', 'Magic', 20, 2, 0),
    (110, 0, 'House of Wu', 'Hero', '1010', '', 'Power', 20, 2, 0),
    (112, 0, 'Borrowed Arrows', 'Hero', '1005', '1010', 'Magic', 40, 3, 0),
    (113, 0, 'The Marriage Plot', 'Hero', '1009', '', 'Magic', 20, 2, 0),
    (201, 202, 'Green Dragon', 'Wearing ', 'iron_sword', '', 'Power', 10, 1, 0),
    (202, 203, 'Green Dragon', 'Wearing ', 'steel_sabre', '', 'Power', 20, 2, 1000),
    (203, 204, 'Green Dragon', 'Wearing ', 'dragon_blade', '', 'Power', 35, 3, 2000),
    (204, 0, 'Green Dragon', 'Wearing ', 'crescent_blade', '', 'Power', 60, 4, 4000),
    (301, 0, 'Under the Wing', 'Formation', 'crane_wing', '', 'HP', 200, 2, 0);
-- A bond of two names both: the first hero whose own relation it is counts among its partners.
UPDATE yuanfen SET Class2 = owner.ID
    FROM (SELECT min(ID) AS ID, substr(Relationship, 1, 3) AS relation FROM hero GROUP BY relation) AS owner
    WHERE yuanfen.Type = 'Hero' AND Class2 = '' AND relation = '' || yuanfen.ID;
UPDATE yuanfen SET ClassNum1 = 1 + (Class2 <> ''), Class = Class1 || iif(Class2 = '', '', ',' || Class2);

-- The first attendant passes on health, the second the hero's main attribute.
INSERT INTO suicong (HeroId, HeroName, Camp, Prop1, Value1, ParID1, ParValue1, Prop2, Value2, ParID2, ParValue2)
    SELECT ID, Name, Country, 'HP', 1000, iif(ID = 1004, 1008, 1004), 500,
           iif(Type = 1, 'Power', 'Magic'), 1000, iif(ID = 1005, 1010, 1005), 500 FROM hero;
UPDATE suicong SET
    ParName1 = (SELECT Name FROM hero WHERE ID = ParID1), ParName2 = (SELECT Name FROM hero WHERE ID = ParID2);

INSERT INTO hero_group (zrName, zrSynopsis, firstID, secondID1, secondID2, secondID3, thirdID1, thirdID2, reward) VALUES
    ('Brothers of Shu', 'Strong arms in front, wits behind.',
     '1001', '1002', '1006', '1003', '1004', '1005', 'exp1:5;med3:10'),
    ('Five Tigers', 'Five generals, and no thought of defence.',
     '1006', '1001', '1002', '1007', '1003', '', 'red_hare:1;rmby:100'),
    ('Red Cliffs', 'Hold the line until the fire takes.',
     '1010', '1002', '1006', '1009', '1005', '1008', 'imperial_seal:1;tdan:2');

INSERT INTO diingogue (ID, Profession, Name, words1, words2, words3, words4, words5, words6, words8, words9)
    SELECT ID, Profession, Name, 'Now!' || char(10) || 'Make way!', Name || ' is here!', 'Go on without me...',
           'We are undone!', 'Who dares face ' || Name || '?', 'I do!', 'Next!', 'Another day.' FROM hero;
-- Each has a cry of their own for the big skill. A speech bubble holds about 26 letters.
WITH cry (hero, words) AS (VALUES
    (1001, 'Taste the Green Dragon!'), (1002, 'Who dares fight me?'), (1003, 'Old eyes, true aim!'),
    (1004, 'Hold still. This will help.'), (1005, 'All as I foresaw.'), (1006, 'None can bar my way!'),
    (1007, 'Xiliang rides!'), (1008, 'Eyes on me, my lords.'), (1009, 'Try dodging this!'), (1010, 'The east wind is here!'))
UPDATE diingogue SET words1 = coalesce((SELECT words FROM cry WHERE hero = ID), words1);

-- When each blow of a rider lands, in milliseconds. The bosses have their rows beside the monsters.
INSERT INTO SoloAction SELECT ID, 600, 600, 1250, 0, 0, 1200, 'horse', 'wind', 'hit' FROM hero;
INSERT INTO SoloAction2
    SELECT ID, '/res/tarvex/unit/hero_' || icon || '_001.assetBundles', iif(IsSolo, '3.5', '6'), 'attack',
        iif(Profession = 'Archer', '/res/tarvex/effect/arrow.assetBundles', '') FROM hero;
-- The duel's rules know a skill's property by these words: attack, damage taken, dodging and critical strikes. Values
-- are in hundredths of a percent, times in milliseconds. The three stances and the ambush come from the server.
INSERT INTO SoloSkill (ID, Name, Type, Des1, Icon, Target, Prop, Value, Time, BuffName) VALUES
    (0, 'None', 0, 'This hero does not duel.', '', '', '', 0, 0, ''),
    (1, 'Fury', 1, 'Strikes harder for three rounds.', 'duel_fury', 'self', '武力%', 2000, 3000, 'Fury'),
    (2, 'Ambush', 1, 'An arrow from hiding.', 'ambush', 'enemy', '武力%', 1000, 0, 'Ambush'),
    (3, 'Iron Hide', 1, 'Takes less damage for three rounds.', 'duel_iron_hide', 'self', '免伤%', 2500, 3000, 'Iron Hide'),
    (4, 'Thunderbolt', 1, 'One blow with the force of three.', 'duel_thunderbolt', 'enemy', '', 20000, 0, 'Thunderbolt'),
    (-1, 'Attack', 2, 'Strikes harder.', 'stance_attack', 'self', '武力%', 1500, 3000, 'Attack'),
    (-2, 'Defence', 2, 'Dodges more often.', 'stance_defence', 'self', '闪避%', 1500, 3000, 'Defence'),
    (-3, 'Trick', 2, 'More critical strikes.', 'stance_trick', 'self', '暴击%', 1500, 3000, 'Trick');
UPDATE hero SET SoloSkill = 3 WHERE ID = 1002;
UPDATE hero SET SoloSkill = 4 WHERE ID IN (1001, 1006);
UPDATE hero SET SoloDesc = (SELECT Des1 FROM SoloSkill WHERE SoloSkill.ID = hero.SoloSkill);
