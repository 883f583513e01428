INSERT INTO hero (ID, Name, icon, ProfType, Profession, Star, QColor, IsSolo, HP, Power, Magic, Armor, Resist,
                  Relationship, ExdRelation, Depict) VALUES
    (1001, 'Guan Yu', 'guanyu', 2, 'Warrior', 3, 3, 1, 1200, 150, 40, 30, 15, '101,201', '103', 'Loyal beyond doubt.'),
    (1002, 'Zhang Fei', 'zhangfei', 1, 'Guardian', 2, 2, 1, 1600, 110, 30, 45, 20, '102', '', 'His roar stops armies.'),
    (1003, 'Huang Zhong', 'huangzhong', 6, 'Archer', 2, 2, 0, 900, 160, 30, 15, 15, '104', '', 'Old, and never misses.'),
    (1004, 'Hua Tuo', 'huatuo', 4, 'Healer', 1, 1, 0, 850, 50, 130, 12, 30, '105', '', 'The first of physicians.'),
    (1005, 'Zhuge Liang', 'zhugeliang', 5, 'Strategist', 3, 3, 0, 880, 40, 170, 12, 35, '106', '', 'The sleeping dragon.'),
    (1006, 'Zhao Yun', 'zhaoyun', 2, 'Warrior', 3, 3, 1, 1100, 145, 40, 28, 18, '107', '', 'Rode through a host alone.');

-- A hero's normal attack has the skill id 100 * ID + 1; then come a skill, the big skill and a passive one.
UPDATE hero SET
    Country = iif(ID = 1004, 'None', 'Shu'), sex = 'male', Type = iif(Magic > Power, 2, 1), IsOpen = 1, img = icon,
    CardScale = 1, Biography = Depict, Valor = Power / 2, Sober = Magic / 2, SoloSkill = IsSolo,
    Crit = 200, CritRes = 50, Hp_rec = 100, ActSpace = 1500, SkillOrder = '0,2,0',
    Star1 = '40,4,3', Star2 = '55,5.5,4', Star3 = '70,7,5', Star4 = '85,8.5,6', Star5 = '100,10,7',
    att_AS = printf('[%d,1]', 100 * ID + 1), skill1 = printf('[%d,1]', 100 * ID + 3),
    skill2 = printf('[%d,1]', 100 * ID + 2), skill3 = printf('[%d,10]', 100 * ID + 4), skill4 = '[0,0]';

INSERT INTO skill (ID, Name, Icon, InitLvl, Lvl, Desc, DescEffect, Damage_x, Damage_xup, Uptxt, AP)
    SELECT 100 * ID + 1 + n, Name || CASE n WHEN 0 THEN '''s attack' WHEN 2 THEN '''s great feat' ELSE '''s art' END,
           'skill_' || (100 * ID + 1 + n), 1, 1, 'Grows with each level.', 'Level $slv: <AP> of the attack, and <x> more.',
           20 * n, 2.5 * n, 'Effect +<a>', 10000 + 2500 * n
    FROM hero, numbers WHERE n <= 3;
INSERT INTO SkillLevelUp (Lv1, Spend1, HeroLv1, Spend2, HeroLv2, Spend3, HeroLv3, Spend4, HeroLv4, SpendAwaken,
                          HeroLvAwaken)
    SELECT n, 100 * n, n + 1, 120 * n, n + 2, 150 * n, n + 10, 200 * n, n + 20, 500 * n, n + 40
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
           2, 'HP', 60 * level, 'Power', 6 * level
    FROM hero, advancement ORDER BY ID, level;
INSERT INTO jinjiexiaohao (ID, QColor, QLevel, BorderId, Spend, Advanced, General_Lv, Lv)
    SELECT ID, ColorId, QLevel, BorderId, Spend, Advanced, General_Lv, QLevel FROM jinjiepeizhi;

INSERT INTO yuanfen_unlock (CLevel, RankName, Spend, ReqMed3, ReqTdan, ReqLevel, UnlockRelation) VALUES
    (1, 'True', 10000, 20, 1, 40, 0), (2, 'Fearsome', 20000, 40, 2, 50, -1);
INSERT INTO break_props (ID, Name, ProfType, CLevel, PropCount, Prop1, Value1)
    SELECT ID, Name, ProfType, CLevel, 1, 'hp', 300 * CLevel FROM hero, yuanfen_unlock;

INSERT INTO yuanfen (ID, Next, Name, Type, Class1, Class2, Prop1, Value1) VALUES
    (101, 111, 'Peach Garden Oath', 'Hero', '1002', '', 'Power', 20),
    (111, 0, 'Peach Garden Oath II', 'Hero', '1002', '', 'Power', 40),
    (102, 0, 'Sworn Brother', 'Hero', '1001', '', 'HP', 200),
    (103, 0, 'Tiger Generals', 'Hero', '1003', '1006', 'Crit', 100),
    (104, 0, 'Duel at Changsha', 'Hero', '1001', '', 'Power', 15),
    (105, 0, 'Scraping the Bone', 'Hero', '1001', '', 'Magic', 15),
    (106, 0, 'Three Silk Pouches', 'Hero', '1006', '', 'Magic', 20),
    (107, 0, 'Changban Bridge', 'Hero', '1002', '', 'Armor', 10),
    (201, 0, 'Green Dragon', 'Equipment', 'dragon_blade', '', 'Power', 30);
UPDATE yuanfen SET Color = 2, ClassNum1 = 1, Class = Class1 || iif(Class2 = '', '', ',' || Class2);

INSERT INTO suicong (HeroId, HeroName, Camp, Prop1, Value1, Prop2, Value2, ParID1, ParName1, ParValue1)
    SELECT ID, Name, Country, 'HP', 500, 'Power', 500, 1004, 'Hua Tuo', 250 FROM hero WHERE ID <> 1004;

INSERT INTO hero_group (zrName, zrSynopsis, firstID, secondID1, secondID2, secondID3, thirdID1, thirdID2, reward) VALUES
    ('Tigers of Shu', 'Strong arms in front, wits behind.', '1001', '1002', '1006', '1003', '1004', '1005', '[med1,2]');

INSERT INTO diingogue (ID, Profession, Name, words1, words2, words3, words4, words5, words6, words8, words9)
    SELECT ID, Profession, Name, 'Now!' || char(10) || 'Make way!', Name || ' is here!', 'Go on without me...',
           'We are undone!', 'Who dares face ' || Name || '?', 'I do!', 'Next!', 'Another day.' FROM hero;

INSERT INTO SoloAction SELECT ID, 800, 900, 1250, 1000, 1100, 2000, icon, icon || '_feat', icon || '_hit' FROM hero;
INSERT INTO SoloAction2
    SELECT ID, '/res/tarvex/unit/hero_' || icon || '_001.assetBundles', iif(IsSolo, '1.5', '6'), 'attack01', '' FROM hero;
INSERT INTO SoloSkill (ID, Name, Type, Des1, Icon, Target, Prop, Value, Time, BuffName) VALUES
    (0, 'None', 0, 'This hero does not duel.', '', '', '', 0, 0, ''),
    (1, 'Fury', 1, 'Strikes harder for three rounds.', 'fury', 'self', 'power', 20, 3, 'Fury');
