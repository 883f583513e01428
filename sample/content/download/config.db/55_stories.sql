-- What is said before a scene's fight, the first time that its stage is tried. script/Story/Dialogue.lua explains the
-- speakers. A scene has a dialogue when its `VSTips` is not empty.
WITH said (stage, scene, lines) AS (VALUES
    ('101', 1, '1002: Rebels at the gate!
1001: Then let us meet them.'),
    ('103', 2, 'M-2004: The Blue Heaven is dead, and the Yellow Heaven shall rise!
1002: Enough sermons, old man. Your thunder does not frighten me.
1001: Spare the farmers. It is the prophet that we have come for.'),
    ('201', 2, 'M-2006: Eighteen lords, and not one champion among them?
1001: Keep my wine warm. This will not take long.'),
    ('203', 2, 'M-2008: The emperor is mine, and so is the realm. Who says otherwise?
1002: My spear does!'),
    ('203', 3, 'M-2009: You again? This time nobody will ride to your rescue.
1001: This time nobody needs to.'))
UPDATE Scene SET VSTips = lines FROM said WHERE StageID = stage AND StageNum = scene;

-- What a hero says on a stage's form, one of the lines: with no stars, with some and with all five.
INSERT INTO SceneDialog (ID, Dialogue1, Dialogue2, Dialogue3)
    SELECT ID, Words || char(10) || 'Give the word.', 'We can do better than that.',
           'Nothing here can stop us now.'
    FROM Stage;

-- What two heroes of the army say under a result, a line each. $P1 and $P2 are their names. The first stage has none.
WITH said (turn, won, lost) AS (VALUES
    (0, 'Well fought, $P2.
I had only just warmed up!', 'Fall back, $P2!
Only to gather strength.'),
    (1, 'They are running. Shall we give chase?
Let them go, $P1. They will tell of us.', 'They were more than the scouts said.
Then we shall come back stronger, $P1.'),
    (2, 'The field is ours, $P2.
Then the wine is on you tonight.', 'Are you hurt, $P2?
Only my pride.'))
UPDATE SceneDialog SET WinDialogue = won, LoseDialogue1 = lost FROM said WHERE ID % 3 = turn AND ID <> 101;

-- The prologue shows the heroes as they will one day be. Only monsters fight in it, so each needs a monster's rows.
INSERT INTO HeroMonsterTemplate (MTemID, Resourc, Name, Type, icon, img, Sex, IsSolo, att_AS, skill1, skill2, SkillOrder,
                                 ActSpace)
    SELECT ID, ID, Name, Type, icon, img, sex, IsSolo, att_AS, skill1, skill2, SkillOrder, 1200 FROM hero
    WHERE ID IN (1001, 1002, 1003, 1006);
INSERT INTO HeroMonster (ID, MTemID, HP, STR, "INT") VALUES
    (2901, 1001, 9000, 900, 100), (2902, 1002, 12000, 650, 60), (2903, 1003, 7000, 750, 80), (2904, 1006, 9000, 750, 90),
    (2911, 1204, 3500, 350, 30), (2912, 1205, 4500, 300, 30), (2913, 1304, 14000, 700, 60);
UPDATE HeroMonster SET
    Name = (SELECT Name FROM HeroMonsterTemplate WHERE Resourc = HeroMonster.MTemID),
    Class = 1, LV = 60, Color = 3, QLevel = 8, Star = 5, DEF = 40, RES = 30, Crit = 100, CritRes = 30, Hit = 10000,
    SLv1 = 10, SLv2 = 10 WHERE ID BETWEEN 2901 AND 2913;

INSERT INTO StageStory (ID, Word1) VALUES
    (3, 'So the songs will tell it. But Hulao Gate is still years away,
and tonight a seller of straw sandals
dreams of it in a peach garden...');
INSERT INTO StartSceneConfig (BattleID, StageID, StageName, MasterSkill, Monster1, MonsterBack1, LordID1, Monster2,
                              MonsterBack2, LordID2, VSTips, EndTips, MaxEnergy1, MaxEnergy2) VALUES
    (1, 3, 'Hulao Gate', '1', '{2902,1};{2904,3};{2903,8}', '', 2902, '{2913,1};{2911,3};{2912,5}', '2911', 2913,
     'M-2903: The tyrant''s champion holds the gate.', '3', 500, 1000);
