return require("piece").SuitBonuses(3)
