local Login = require "login"

local FADED, FAINT = "B9A67E", "8C7F68"
local Choice = Canvas { x = 884, size = { 360, 56 }, skin = Login.PLATE }
local Caption = Label { x = 20, size = { 100, "fill" }, font = 18, align = "left", color = FADED }
local Value = Label { height = "fill", font = 22, align = "left" }
local Words = Label { height = 40, font = 18, align = "left", color = "parchment" }
local Link = BareButton { height = 40, font = 18 }
local Footnote = Label { y = 684, size = { 600, 26 }, font = 15, color = FAINT }

return Screen { color = "light_gold",
    Canvas "cav_logo" { y = 70, size = { 404, 174 },
        Image "img_light" { rect = { 0, 0, 240, 110 }, skin = "login/light" },
        Label "lbl_title" { text = "TARVEX", y = 20, height = 100, font = 88 },
        Label "lbl_subtitle" { text = "三 国  ·  The Three Kingdoms", y = 120, height = 34, font = 22, color = "parchment" },
    },
    Canvas "cav_gonggao" { rect = { 36, 216, 340, 290 }, skin = Login.PLATE,
        Label "lbl_gonggao" { text = "Notices", y = 10, height = 36, font = 24 },
        Divider { y = 48, width = 292 },
        Scroll "scl_gonggao" { y = 62, size = { 300, 214 } },
    },
    Choice "cav_zibeijing" { y = 290, Caption "lbl_account" { text = "Account" }, Value "lbl_id" { x = 116, width = 220 } },
    Choice "cav_qubeijing" { y = 358,
        Caption "lbl_choose" { text = "Server" },
        Value "lbl_qu" { x = 116, width = 40, sample = "1" },
        Value "lbl_server" { x = 152, width = 170 },
        Login.ServerState "img_xin" { x = 322 },
    },
    Button "btn_jinru" { text = "Enter the realm", rect = { 884, 434, 360, 72 }, font = 28 },
    Canvas "cav_agree" { rect = { 394, 622, 520, 40 },
        BareButton "btn_agree" { x = 0, size = 36, skin = "check" },
        Image "img_agree" { x = 0, size = 36, skin = "check_on" },
        Words "lbl_agree" { text = "I accept the", x = 46, width = 120 },
        Link "btn_content" { text = "user agreement", x = 144, width = 144 },
        Words "lbl_and" { text = "and the", x = 288, width = 70 },
        Link "btn_secret" { text = "privacy policy", x = 351, width = 130 },
    },
    Label "lbl_banben" { rect = { 1060, 10, 200, 28 }, font = 16, align = "right", color = FADED },
    Footnote "lbl_banhao" { x = 24, align = "left" },
    Footnote "lbl_banhao2" { right = 24, align = "right" },
}
