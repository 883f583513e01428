INSERT INTO GlobalConfig VALUES
    ('Hero.Upgrade.G2BLevel', '3'), ('Hero.Upgrade.B2PLevel', '6'), ('Hero.Upgrade.P2VLevel', '10'),
    ('Attendant.Location.No1', '10'), ('Attendant.Location.No2', '20'),
    ('Lianzhenkaiqi', '30');

INSERT INTO qualitymap VALUES
    (0, 'Common', '#FFFFFF'), (1, 'Fine', '#3CFF00'), (2, 'Rare', '#01DEFF'), (3, 'Epic', '#F601FF'),
    (4, 'Legendary', '#FFBB04');

INSERT INTO property_compare (ID, Name, IsPer, Eng, ShowTxt, Sort, ShowType) VALUES
    (1, 'HP', 0, 'hp', 'Health', 1, 1), (2, 'Power', 0, 'power', 'Attack', 2, 1),
    (3, 'Magic', 0, 'magic', 'Strategy', 3, 1), (4, 'Armor', 0, 'armor', 'Armour', 4, 1),
    (5, 'Resist', 0, 'resist', 'Resistance', 5, 1), (6, 'Crit', 0, 'crit', 'Critical', 6, 0),
    (7, 'CritRes', 0, 'crit_res', 'Toughness', 7, 0), (8, 'Recovery', 0, 'hp_rec', 'Recovery', 0, 0),
    (9, 'Crit%', 1, 'crit%', 'Critical rate', 8, 0), (10, 'Guard%', 1, 'defPoro%', 'Damage reduction', 9, 0);

INSERT INTO NotifySetting (ID, Name, Function, IsOpen, WeekDay, SendTime, Title, Content) VALUES
    (1, 'Meals', -1, 1, '', '12:00,18:00', 'The camp is eating', 'Come and restore your stamina.'),
    (2, 'Tournament', -1, 1, '1,6', '21:00', 'The lists are open', 'The tournament begins.'),
    (3, 'Skill points', 2, 1, '', '', 'Your heroes are rested', 'Their skill points are full.');

INSERT INTO HelpDesc (ID, Content) VALUES
    (1, '<f>Two champions fight it out alone.</f>'), (2, '<f>Two armies meet in the field.</f>'),
    (3, '<f>Campaign stars unlock your own skills.</f>'), (4, '<f>Taunt those whom you have beaten.</f>');

INSERT INTO RoleLevelUpConfig (RoleLv, RoleExp, HerolvMax, StrengMax, PhyMax, GetExp, ID, Med1Max, Med1Rec)
    SELECT n, 50 * (n - 1), 2 * n + iif(n < 10, 2, 0), 2 * n, 60 + n, 10, n, 60 + n, 1
    FROM numbers WHERE n BETWEEN 1 AND 60;
-- From level 40 on the lord rises by hand, through levels that are open from the server's first day.
INSERT INTO LevelOpenDay SELECT max(RoleLv), max(RoleLv), 40, '40-0' FROM RoleLevelUpConfig;
-- Nobody gets there: it is how long the bar of a lord of the highest level is.
INSERT INTO RoleLevelUpConfig (RoleLv, RoleExp) SELECT max(RoleLv) + 1, 50 * max(RoleLv) FROM RoleLevelUpConfig;

INSERT INTO gongneng (ID, name, isOpen, needLevel, menuName, stateName) VALUES
    ('campaign', 'Campaign', 1, 1, '', ''), ('friends', 'Friends', 1, 8, '', 'StateFriend'),
    ('arena', 'Arena', 1, 12, '', ''), ('guild', 'Guild', 0, 20, '', '');
-- The buildings of the city.
INSERT INTO gongneng (ID, name, isOpen, needLevel, menuName, stateName) VALUES
    ('jiuguan', 'Tavern', 1, 1, '', 'StateTavern'), ('chuzheng', 'Campaign', 1, 1, '', 'StatePvE'),
    ('beifa', 'North March', 1, 1, '', 'StateNorthBattle'), ('shikongzhanyi', 'Chronicles', 1, 1, '', 'StateTimePvE'),
    ('jingjichang', 'Arena', 1, 1, '', 'StateArena'), ('qunxiongzhengba', 'Warlords', 1, 5, '', 'StateMonthBattle'),
    ('luanshimowang', 'Tyrant''s Lair', 1, 5, '', 'StateWorldBoss'), ('paihangbang', 'Notices', 1, 1, '', ''),
    ('tiejiangpu', 'Smithy', 1, 1, '', 'StateEquip'), ('gonghui', 'Guild', 1, 1, '', 'StateGuild');

INSERT INTO head_img (ID, Headicon, Depict, BornGet, sex) VALUES
    ('1', 'male001', '<f size="22" color="FF2A211C">A young lord<br/><f size="16" color="FF4A3B31">Yours by birth</f></f>', '1', 1),
    ('2', 'male002', '<f size="22" color="FF2A211C">A veteran<br/><f size="16" color="FF4A3B31">A gift of the court</f></f>', '0', 1),
    ('3', 'female001', '<f size="22" color="FF2A211C">A young lady<br/><f size="16" color="FF4A3B31">Yours by birth</f></f>', '1', 0);
INSERT INTO headframe_img VALUES
    ('1', 'frame_bronze', '<f size="22" color="FF2A211C">Bronze<br/><f size="16" color="FF4A3B31">A gift of the court</f></f>'),
    ('2', 'frame_jade', '<f size="22" color="FF2A211C">Jade<br/><f size="16" color="FF4A3B31">Take Hulao Gate</f></f>');
-- The portraits and frames that a stage earns; with stage 0 the player has them from the start.
INSERT INTO HeadReward VALUES ('male002', 0), ('frame_bronze', 0), ('frame_jade', 203);

INSERT INTO Notice VALUES
    (1, 0, 'Welcome', 'The Han needs you', '<f link="StateTavern" color="FFF2DB96">Gather your heroes in the tavern</f> and march on the rebels. The Yellow Turbans have risen in eight provinces, and the court calls on every loyal house.<br/><br/><f link="city" color="FFF2DB96">Close the board</f>'),
    (2, 2, 'Zhao Yun', 'A rider waits at the gate', 'Zhao Yun joins whoever has gathered enough of his souls.'),
    (3, 0, 'Hard roads', 'A second difficulty', 'Take Hulao Gate, and every stage can be fought again.');

INSERT INTO MonthBattleLevelConfig (ID, Lv, Name, ItemID1, Salary1, ItemID2, Salary2) VALUES
    (1, 1, 'Soldier', 'rmby', 20, 'med3', 1), (2, 2, 'Captain', 'rmby', 40, 'med3', 3),
    (3, 3, 'General', 'rmby', 80, 'tdan', 1);
INSERT INTO WelfareConfig VALUES (1, 'rank_soldier'), (2, 'rank_captain');

INSERT INTO VipConfig (VIPLv, BuyYB, quality, StageNum, SkillNum, SkillLimit, Med1Max)
    SELECT n, 100 * n, min(n, 4), n, 1 + n, 10 + 2 * n, 100 FROM numbers WHERE n <= 5;
INSERT INTO VitBuyConfig SELECT n, 20 * n, 60 FROM numbers WHERE n BETWEEN 1 AND 5;
