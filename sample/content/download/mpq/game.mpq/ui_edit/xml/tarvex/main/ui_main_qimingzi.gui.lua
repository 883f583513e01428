local NameRow = require "name_row"

local function Portrait(ring, button, picture, caption)
    return Column { gap = 0,
        Canvas { Image(ring) { size = 136, skin = "main/chosen" },
                 BareButton(button) { size = 120, skin = "icons/role/head/" .. picture } },
        caption,
    }
end

return Screen { skin = "backdrop",
    Window "cav_panel" { title = "Who are you?", size = { 560, 460 }, pad = { 40, 62, 40, 32 }, gap = 30,
        Row { gap = 64,
            Portrait("img_nanxz", "btn_man", "male001", Label "lbl_man" { text = "Lord" }),
            Portrait("img_nvxz", "btn_nv", "female001", Label "lbl_nv" { text = "Lady" }),
        },
        NameRow "btn_sname",
        -- The form shows either this note or the invitation's field.
        Note "lbl_tishi" { text = "Eight letters at most. The realm will remember them.", y = 314, height = 28 },
        Image "img_yaoqingmadi" { rect = { 90, 316, 260, 36 }, skin = "input" },
        Input "ipt_sryaoqingma" { rect = { 104, 316, 232, 36 }, font = 24 },
        Label "lbl_tishi3" { text = "Invitation", rect = { 360, 316, 110, 36 }, font = 18 },
        Button "btn_queding" { text = "Take the seal", y = 362, size = { 220, 56 } },
    },
}
