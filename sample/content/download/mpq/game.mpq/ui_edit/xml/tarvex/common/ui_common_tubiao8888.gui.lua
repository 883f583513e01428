local Icons = require "icons"

local Caption = Label { size = "fill", font = 16, color = "light_gold" }

return Icons.Icon("cav_tubiao8888", 88, {
    Icons.RankedFace "img_tb8888",
    Icons.Fragment("img_tb8888suipian", 24),
    Icons.Mark "img_tb8888shudi" { rect = { 34, 63, 50, 21 }, skin = Icons.PLATE },
    Icons.Count "lbl_tb8888shu",
    Icons.Stars("cav_tb8888xing", 15),
    Icons.Worn "img_yizhuangbei",
    Icons.Tick "img_xuanzhong",
    Icons.Alert "img_tixing",
    Icons.Mark "img_tb8888tx" { rect = { 60, 24, 24, 24 }, skin = "buzhen/raise" },
    Canvas "cav_tb8888di" { rect = { 4, 63, 52, 21 }, skin = Icons.PLATE, visible = false, Caption "lbl_tb8888dj02" },
    Canvas "cav_tb8888name" { rect = { 0, 90, 88, 22 }, visible = false, touch = false,
        Caption "lbl_name" { outline = "ink" } },
    Canvas "cav_focus" { rect = { 0, -4, 88, 92 }, touch = false, Icons.Focus "img_tb8888zhong" { y = 4 } },
})
