-- For the solo stages of the timed campaign.
return {
    -- The most enemies that come to replace the fallen.
    maxHelpHeroNum = 30,
    -- How many must fall between two pieces of loot.
    randomNum = "1,2,3",
}
