INSERT INTO item (ItemID, ItemTypeID, Name, ColorId, IsUse, Property, PropValue, Price, ItemShow, Desc) VALUES
    ('med1', 3, 'Steamed Bun', 1, 1, 'vit', '10', 10, '', 'Restores stamina.'),
    ('exp1', 3, 'Art of War', 1, 1, 'hero_exp', '100', 20, '', 'A hero learns from it.'),
    ('med3', 4, 'Advancement Pill', 2, 0, '', '', 50, '', 'Advances a hero.'),
    ('tdan', 4, 'Breakthrough Elixir', 3, 0, '', '', 200, '', 'Takes a hero past its limits.'),
    ('iron', 4, 'Refined Iron', 1, 0, '', '', 30, '', 'Reforges equipment.'),
    ('blade_edge', 1, 'Dragon Blade Edge', 3, 0, '', 'dragon_blade', 100, '', 'Part of a famous weapon.'),
    ('blade_shaft', 1, 'Dragon Blade Shaft', 3, 0, '', 'dragon_blade', 100, '', 'Part of a famous weapon.'),
    ('chest1', 5, 'Supply Chest', 2, 1, '', '', 0, '[med1,3];[iron_sword,1]', 'Open it.');
-- A soul stone's id is one letter and its hero's id.
INSERT INTO item (ItemID, ItemTypeID, Name, ColorId, PropValue, Price, Desc)
    SELECT 's' || ID, 2, Name || '''s Soul Stone', QColor, ID, 100, 'Recruits the hero, or adds a star.' FROM hero;
UPDATE item SET Icon = ItemID, isGroup = 1, IsSale = Price > 0, UseLevel = 1;

INSERT INTO gem_property (ItemID, ItemTypeID, Name, ColorId, Property, PropValue, isGroup, Icon, Desc) VALUES
    ('ruby1', 8, 'Chipped Ruby', 1, 'power', '10', 1, 'ruby1', 'Set it in a piece of equipment.');
INSERT INTO gem SELECT n, n - 1, 'iron', n FROM numbers WHERE n BETWEEN 2 AND 4;

INSERT INTO equipment (ID, EquipID, EquipType, Name, qColorId, SetID, pieceCount, MainProp1, Value1, MainProp2, Value2,
                       SecProp1, SecValue1) VALUES
    ('tiger_helm', 1, 'Head', 'Tiger Helm', 2, 1, 0, 'HP', 150, '', 0, 'Resist', 5),
    ('iron_sword', 2, 'Weapon', 'Iron Sword', 1, 0, 0, 'Power', 20, '', 0, '', 0),
    ('feather_fan', 2, 'Weapon', 'Feather Fan', 2, 0, 0, 'Magic', 35, '', 0, '', 0),
    ('dragon_blade', 2, 'Weapon', 'Green Dragon Blade', 3, 0, 2, 'Power', 60, 'Crit', 100, 'Crit%', 250),
    ('tiger_mail', 3, 'Clothes', 'Tiger Mail', 2, 1, 0, 'Armor', 25, '', 0, 'HP', 80),
    ('straw_sandals', 4, 'Shoes', 'Straw Sandals', 0, 0, 0, 'Resist', 5, '', 0, '', 0),
    ('jade_ring', 5, 'Decoration', 'Jade Ring', 2, 0, 0, 'Magic', 15, '', 0, '', 0),
    ('imperial_seal', 6, 'Treasure', 'Imperial Seal', 4, 0, 0, 'HP', 400, '', 0, '', 0),
    ('red_hare', 7, 'Horse', 'Red Hare', 4, 0, 0, 'Power', 45, '', 0, '', 0);
UPDATE equipment SET
    Icon = ID, Desc = Name || '.', isOpen = 1, lv = 1, Price = 100 * (1 + qColorId),
    qColor = (SELECT ShowTxt FROM qualitymap WHERE qID = qColorId),
    Growup10 = 2, Growup11 = 4, Growup12 = 6, Growup13 = 8, Growup14 = 10, Growup15 = 12,
    Growup20 = 1, Growup21 = 2, Growup22 = 3, Growup23 = 4, Growup24 = 5, Growup25 = 6;

INSERT INTO equipsuite (ID, Name, EquipId_p1, EquipId_p2, Two_part_code1, Two_part_value1) VALUES
    (1, 'Tiger Guard', 'tiger_helm', 'tiger_mail', 'hp', 300);
INSERT INTO equiptype_compare VALUES (1, 'Armour', '1,3,4'), (2, 'Weapons', '2'), (3, 'Curios', '5,6'), (3, 'Curios', '7');
INSERT INTO strengthen_money SELECT n, 10 * n, 20 * n, 40 * n, 80 * n, 160 * n FROM numbers WHERE n > 0;
INSERT INTO rebuild SELECT n, 'iron', 1 + n, 0 FROM numbers WHERE n <= 4;
INSERT INTO shengxing (star, exp0, exp1, exp2, exp3, exp4, money0, money1, money2, money3, money4)
    SELECT n, 10 * n, 20 * n, 40 * n, 80 * n, 160 * n, 100 * n, 200 * n, 400 * n, 800 * n, 1600 * n
    FROM numbers WHERE n <= 5;
