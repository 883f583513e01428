-- A line of a story. Our side speaks from the left, the enemy from the right.
local Bust = Image { bottom = 0, size = { 340, 420 } }
local Name = Label { font = 26, height = 36, color = "light_gold", align = "left" }

return Screen {
    Canvas "cav_next" { size = "fill" },
    Canvas { size = "fill", touch = false,
        Bust "img_ours" { x = 0, sample = "icons/hero/dia/guanyu" },
        Bust "img_enemy" { right = 0, sample = "icons/hero/dia/zhangjiao" },
        DarkPanel { bottom = 16, size = { 620, 200 }, gap = 4,
            Name "lbl_speaker" { sample = "Guan Yu" },
            Text "tbx_line" { font = 24, lines = 2, color = "parchment", sample = "Rebels at the gate!" },
            Label { text = "Tap to go on", font = 16, height = 20, color = "gold", align = "right" },
        },
    },
    PlainButton "btn_skip" { text = "Skip", right = 24, y = 110, size = { 110, 46 } },
}
