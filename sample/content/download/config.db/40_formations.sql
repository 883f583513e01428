INSERT INTO formation (Code, Name, qColorId, isOpen, Prop1, Value1, Prop2, Value2, Prop3, Value3, Prop4, Value4) VALUES
    ('wedge', 'Wedge', 1, 1, 'Armor', 500, 'Power', 250, 'Power', 300, 'HP', 200),
    ('crane_wing', 'Crane Wing', 2, 1, 'HP', 800, 'Power', 600, 'Magic', 600, 'HP', 400),
    ('eight_trigrams', 'Eight Trigrams', 4, 0, 'HP', 1500, 'Magic', 1500, 'Magic', 1500, 'Resist', 1000);
UPDATE formation SET icon = Code, Desc = CASE Code
    WHEN 'wedge' THEN 'An armoured point splits the enemy''s line, and the ranks behind it strike through the gap.'
    WHEN 'crane_wing' THEN 'The centre holds while both wings spread, and then close on the enemy.'
    ELSE 'Eight gates that shift without end. Few who march in find the way out.' END;

-- A buff that is fed to another is worth the experience of all its levels. Gold is paid for each point.
INSERT INTO formation_levelup
    SELECT n, 1 + n, 100 * n, 100, 200, 400, 800, 1600, 5, 6, 8, 10, 12 FROM numbers WHERE n <= 4;
-- The field is open from the start, the three reinforcements later. The locks in buzhen/ui_buzhen_buzhenxiangqing name their levels.
INSERT INTO formation_poslevel SELECT n, iif(n < 9, 1, 5 * (n - 8)) FROM numbers WHERE n <= 11;
-- The formation screen has no place for the two front corners.
INSERT INTO HeroPosConfig SELECT n, n NOT IN (0, 2) FROM numbers WHERE n <= 11;

INSERT INTO formation_break (BrokeLv, Direction, PositionNum, Name, NeedItem, Gold, Relief1, Relief2, Relief3) VALUES
    (1, 1, 1, 'Rapid March', 'iron', 1000, '3000,2', '', ''),
    (2, 1, 2, 'Rapid March II', 'iron', 2000, '5000,2', '3000,2', ''),
    (1, 2, 1, 'Ambush', 'iron', 1000, '4000', '', ''),
    (1, 3, 3, 'Resonance', 'iron', 1000, '150', '100', '50');

INSERT INTO hero_pos (HeroID1, HeroName1, Pos1, HeroID2, HeroName2, Pos2, HeroID3, HeroName3, Pos3, Words) VALUES
    (1002, 'Zhang Fei', 1, 1001, 'Guan Yu', 4, 1003, 'Huang Zhong', 7, 'Put the stoutest in front.');

-- The picker's pane, in `ui_zhandou_xuanzechuzhanbudui002.gui.lua`, has room for three. For a fourth make it 675 wide, as its arrows
-- turn by five, and its window 875.
INSERT INTO masterskill (ID, Name, Icon, Star, Desc1, Desc2, ReqEng, StartCD, Colddown) VALUES
    (1, 'War Drums', 'drums', 0, 'Spurs the army on.', 'All heroes attack harder.', 30, 0, 15000),
    (2, 'Fire Attack', 'fire', 5, 'Sets the enemy alight.', 'Burns the weakest enemy and those nearby.', 50, 5000, 20000),
    (3, 'Shield Wall', 'shields', 15, 'Closes the ranks.', 'Shields all heroes.', 40, 0, 20000);
