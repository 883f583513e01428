return require("piece").SuitBonuses(2)
