-- The tab of formation buffs, which the sample calls tactics.
local BuffList = require "buff_list"
local Line = Label { align = "left", color = "parchment" }

return Screen "root" {
    BuffList.Panel(204, "Your tactics", 17, 65, "A tick marks those in use."),
    DarkPanel { rect = { 596, 112, 656, 560 }, pad = { 52, 40 }, gap = 14,
        Canvas { size = { 552, 108 },
            Frame { x = 0, Canvas "cav_tupian" { size = 88 } },
            Line "lbl_zhenfaming" { rect = { 128, 6, 420, 44 }, font = 32, sample = "Crane Wing" },
            Line { rect = { 128, 60, 90, 30 }, text = "Quality" },
            Line "lbl_pinzhi02" { rect = { 218, 60, 140, 30 }, sample = "Rare" },
            Line { rect = { 370, 60, 70, 30 }, text = "Level" },
            Line "lbl_dengji02" { rect = { 440, 60, 60, 30 }, color = "light_gold", sample = "1" },
        },
        Text "tbx_zhenjianjie" { lines = 2, color = "shade", sample = "The wings close on the enemy." },
        Divider,
        Column { gap = 6,
            Each(4, function(i) return RichText("tbh_zhenfaxiaoguo0" .. i) { height = 34, color = "parchment", sample = "Front army: Health +8%" } end),
        },
        Space,
        Row { gap = 32,
            Button "btn_shiyong" { text = "Use", width = 200 },
            PlainButton "btn_shengji" { text = "Level up", width = 200 },
        },
    },
}
