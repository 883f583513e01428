-- One piece of a suit. It glows while it is held.
local Layer = Image { rect = { 12, 6, 80, 80 } }

return Canvas { size = { 104, 116 },
    Layer "img_zhuangbei01" { sample = "icons/spicon/tiger_helm" },
    Layer "img_kuang" { skin = "ui_guanka_huisekuang" },
    Layer "img_kuang_top",
    Image "img_kuangtexiao" { rect = { 6, 0, 92, 92 }, skin = Nine("cell_focus", 16), visible = false,
        Image { skin = "icon_tick", size = 32, right = 6, bottom = 6 } },
    Label "lbl_zhuangbeiming01" { rect = { 0, 92, 104, 24 }, font = 17, outline = "ink", sample = "Tiger Helm" },
}
