-- `Property` says what using an item does. Kind 0 is never in the bag: those rows only say how a reward is shown.
-- A fragment's id is that of the piece that it makes, and "-1". The piece's `pieceCount` says how many it takes.
-- A chest of kind 6 gives one of its contents.
INSERT INTO item (ItemID, ItemTypeID, Name, ColorId, Property, PropValue, Price, ItemShow, Desc) VALUES
    ('gold', 0, 'Coins', 1, '', '', 0, '', 'Pay for nearly everything.'),
    ('rmby', 0, 'Ingots', 3, '', '', 0, '', 'Buy what coins cannot.'),
    ('exp', 0, 'Experience', 1, '', '', 0, '', 'Raises your own level.'),
    ('med1', 4, 'Military Order', 1, '', '', 0, '', 'Each march costs a few. They are topped up daily.'),
    ('med2', 4, 'Sweep Order', 2, '', '', 20, '', 'Wins a five-star stage again without a battle. Other lords lose some to you.'),
    ('exp1', 3, 'Art of War', 1, 'exp_general', '300', 20, '', 'A hero gains 300 experience from it.'),
    ('scroll', 3, 'Imperial Edict', 2, 'exp', '100', 50, '', 'You gain 100 experience from it.'),
    ('rations', 3, 'Rations', 1, 'act', '10', 20, '', 'Feeds the army: worth 10 military orders.'),
    ('purse', 3, 'Purse', 1, 'gold', '2000', 0, '', 'Holds 2,000 coins.'),
    ('med3', 4, 'Advancement Pill', 2, '', '', 50, '', 'Advances a hero.'),
    ('tdan', 4, 'Breakthrough Elixir', 3, '', '', 200, '', 'Takes a hero past all limits.'),
    ('ref', 4, 'Whetstone', 2, '', '', 30, '', 'Reforges equipment.'),
    ('tally', 4, 'Bronze Tally', 2, '', '', 100, '', 'Names another special attendant.'),
    ('iron', 7, 'Scrap Iron', 0, '', '', 300, '', 'Any smith will pay for it.'),
    ('dragon_blade-1', 1, 'Dragon Blade Shard', 3, '', 'dragon_blade', 100, '', 'Two of them make a famous weapon.'),
    ('chest1', 5, 'Supply Chest', 2, 'Chest', '', 0, '[purse,1];[iron_sword,1];[exp1,3]', 'Open it.'),
    ('chest2', 6, 'Spoils of War', 3, 'Chest', '', 0, '[jade_ring,1];[med3,10];[wedge,1];[ref,5];[rations,2]', 'Holds one prize.');
-- A soul stone's id is one letter and its hero's id.
INSERT INTO item (ItemID, ItemTypeID, Name, ColorId, Property, PropValue, Price, Desc)
    SELECT 's' || ID, 2, Name || '''s Soul', QColor, '', ID, 100, 'Recruits the hero, or adds a star.' FROM hero;
UPDATE item SET Icon = ItemID, isGroup = 1, IsUse = Property <> '', IsSale = Price > 0, UseLevel = 1;

INSERT INTO gem_property (ItemID, ItemTypeID, Name, ColorId, Property, PropValue, isGroup, Icon, Desc) VALUES
    ('ruby1', 8, 'Chipped Ruby', 1, 'power', '10', 1, 'ruby1', 'Set it in a piece of equipment.');
INSERT INTO gem SELECT n, n - 1, 'iron', n FROM numbers WHERE n BETWEEN 2 AND 4;

INSERT INTO equipment (ID, EquipID, EquipType, Name, qColorId, SetID, pieceCount, MainProp1, Value1, MainProp2, Value2,
                       SecProp1, SecValue1) VALUES
    ('tiger_helm', 1, 'Head', 'Tiger Helm', 2, 1, 0, 'HP', 150, '', 0, 'Resist', 5),
    ('iron_sword', 2, 'Weapon', 'Iron Sword', 1, 0, 0, 'Power', 20, '', 0, '', 0),
    ('steel_sabre', 2, 'Weapon', 'Steel Sabre', 2, 0, 0, 'Power', 35, '', 0, '', 0),
    ('feather_fan', 2, 'Weapon', 'Feather Fan', 2, 0, 0, 'Magic', 35, '', 0, '', 0),
    ('dragon_blade', 2, 'Weapon', 'Green Dragon Blade', 3, 0, 2, 'Power', 60, 'Crit', 100, 'Crit%', 250),
    ('crescent_blade', 2, 'Weapon', 'Frost Crescent', 4, 0, 0, 'Power', 90, 'Crit', 150, 'Crit%', 400),
    ('tiger_mail', 3, 'Clothes', 'Tiger Mail', 2, 1, 0, 'Armor', 25, '', 0, 'HP', 80),
    ('straw_sandals', 4, 'Shoes', 'Straw Sandals', 0, 0, 0, 'Resist', 5, '', 0, '', 0),
    ('tiger_boots', 4, 'Shoes', 'Tiger Boots', 2, 1, 0, 'Resist', 15, '', 0, 'Armor', 5),
    ('jade_ring', 5, 'Decoration', 'Jade Ring', 2, 0, 0, 'Magic', 15, '', 0, '', 0),
    ('imperial_seal', 6, 'Treasure', 'Imperial Seal', 4, 0, 0, 'HP', 400, '', 0, '', 0),
    ('red_hare', 7, 'Horse', 'Red Hare', 4, 0, 0, 'Power', 45, '', 0, '', 0);
-- With each star a main property grows by another tenth of itself a level.
UPDATE equipment SET
    Icon = ID, Desc = 'A hero who wears it grows stronger.',
    isOpen = 1, lv = 1, Price = 100 * (1 + qColorId),
    qColor = (SELECT ShowTxt FROM qualitymap WHERE qID = qColorId),
    Growup10 = Value1 / 10.0, Growup11 = Value1 * 2 / 10.0, Growup12 = Value1 * 3 / 10.0,
    Growup13 = Value1 * 4 / 10.0, Growup14 = Value1 * 5 / 10.0, Growup15 = Value1 * 6 / 10.0,
    Growup20 = Value2 / 10.0, Growup21 = Value2 * 2 / 10.0, Growup22 = Value2 * 3 / 10.0,
    Growup23 = Value2 * 4 / 10.0, Growup24 = Value2 * 5 / 10.0, Growup25 = Value2 * 6 / 10.0;

INSERT INTO equipsuite (ID, Name, EquipId_p1, EquipId_p2, EquipId_p3, Two_part_code1, Two_part_value1,
                        Three_part_code1, Three_part_value1, Three_part_code2, Three_part_value2) VALUES
    (1, 'Tiger Guard', 'tiger_helm', 'tiger_mail', 'tiger_boots', 'HP', 300, 'Power', 30, 'Armor', 15);
INSERT INTO equiptype_compare VALUES (1, 'Armour', '1,3,4'), (2, 'Weapons', '2'), (3, 'Curios', '5,6'), (3, 'Curios', '7');
INSERT INTO strengthen_money SELECT n, 10 * n, 20 * n, 30 * n, 50 * n, 80 * n FROM numbers
    WHERE n BETWEEN 1 AND (SELECT max(StrengMax) FROM RoleLevelUpConfig);
INSERT INTO rebuild SELECT n, 'ref', 1 + n, 0 FROM numbers WHERE n <= 4;
INSERT INTO shengxing (star, exp0, exp1, exp2, exp3, exp4, money0, money1, money2, money3, money4)
    SELECT n, 10 * n, 20 * n, 40 * n, 80 * n, 160 * n, 100 * n, 200 * n, 400 * n, 800 * n, 1600 * n
    FROM numbers WHERE n <= 5;
