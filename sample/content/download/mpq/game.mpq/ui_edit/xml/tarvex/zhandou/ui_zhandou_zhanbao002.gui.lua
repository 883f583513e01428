-- One side of a recorded battle. Its heroes are 57 wide.
return Canvas { size = { 480, 232 }, skin = "panel_dark", color = "parchment",
    Canvas "cav_touxiang" { rect = { 40, 34, 64, 64 } },
    Label "lbl_ming" { rect = { 124, 26, 230, 32 }, font = 24, align = "left", sample = "Liu Xuande" },
    Label { text = "Might", rect = { 124, 58, 60, 26 }, font = 18, align = "left" },
    Label "lbl_zhandouli02" { rect = { 182, 58, 160, 26 }, font = 20, color = "gold", align = "left", sample = "1653" },
    Label "lbl_server" { rect = { 124, 84, 56, 24 }, font = 16, align = "left", sample = "S1", visible = false },
    Label "lbl_server01" { rect = { 182, 84, 170, 24 }, font = 16, align = "left", sample = "Peach Garden", visible = false },
    Image "img_jieguo" { rect = { 358, 22, 96, 96 }, sample = "ui_common_shengli" },
    Divider { rect = { 24, 118, 432, 12 } },
    Canvas "cav_wjdi" { rect = { 18, 138, 456, 57 } },
}
