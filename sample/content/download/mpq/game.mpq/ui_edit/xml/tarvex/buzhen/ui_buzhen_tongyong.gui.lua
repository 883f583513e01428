-- The formation window. Its tabs' pages get the whole screen, and leave the bar and the column of tabs free.
local SideTab = Toggle { size = { 150, 56 }, skin = "button_plain", down = "button", disabled = "button",
                         color = "shade", checked_color = "light_gold" }

return Screen {
    Screen "cav_beijing" { Image "img_ditu" { size = "fill", skin = "backdrop" } },
    Canvas "cav_back" { rect = { 0, 76, 176, 644 }, skin = Fill "502A211C", touch = false },
    Image { skin = Three("page_bar", 8), x = 0, y = 0, width = "fill", height = 76 },
    Title "lbl_biaoti" { text = "Army", y = 11 },
    Screen "cav_neirong",
    Column { x = 14, y = 96, width = 150, gap = 10,
        SideTab "tbn_buzhen" { text = "Deploy" },
        SideTab "tbn_zhenfa" { text = "Tactics" },
        SideTab "tbn_huoban" { text = "Partners", visible = false },
        SideTab "tbn_lianzhen" { text = "Links", visible = false },
    },
    BackButton "btn_fanhui" { x = 20, y = 9 },
    PlainButton "btn_bangzhu" { text = "?", right = 84, y = 11, size = 48 },
    CloseButton "btn_guanbi" { right = 20, y = 11 },
    Image "img_mask" { size = "fill", skin = Fill "A0000000", visible = false },
}
