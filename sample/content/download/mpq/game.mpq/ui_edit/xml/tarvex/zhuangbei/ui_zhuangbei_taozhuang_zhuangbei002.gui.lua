return require("piece").SuitBonuses(1)
