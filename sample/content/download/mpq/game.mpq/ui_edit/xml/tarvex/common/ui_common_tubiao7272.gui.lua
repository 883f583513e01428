local Icons = require "icons"

return Icons.Icon("cav_tubiao7272", 72, {
    Icons.RankedFace "img_tb7272",
    Icons.Fragment("img_tb7272suipian", 20),
    Icons.Count "lbl_tb7272shu",
    Icons.Stars("cav_tb7272xing", 12),
    Icons.Worn "img_yizhuangbei",
    Icons.Tick "img_xuanzhong",
    Icons.Alert "img_tixing",
    Canvas "cav_dengji" { rect = { 4, 48, 30, 20 }, skin = Icons.PLATE, visible = false, touch = false,
        Label "lbl_dengji" { size = "fill", font = 16, color = "light_gold" } },
    Icons.Focus "img_tb7272zhong",
})
