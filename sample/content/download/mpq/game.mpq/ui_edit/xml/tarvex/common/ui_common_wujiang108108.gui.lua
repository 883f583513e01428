return require("icons").Hero(108)
