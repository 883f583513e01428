-- A hero's two attendants. The names of a slot's controls end in its number.
local Line = Label { align = "left", font = 20 }
local Small = PlainButton { size = { 120, 44 }, font = 20, x = 524 }

local function Slot(n)
    return Canvas("cav_haoyoubutoudi" .. n) { size = { 660, 245 }, skin = "row",
        BareButton("btn_wujiang" .. n) { rect = { 16, 14, 104, 104 }, skin = "frame", text = "+", font = 48, color = "gold" },
        Canvas { rect = { 24, 22, 88, 88 }, touch = false, Image("img_pinzhikuang" .. n) { size = 88, visible = false } },
        Line("lbl_suicongm" .. n) { rect = { 136, 14, 380, 34 }, font = 24, sample = "Choose an attendant" },
        Line("lbl_zhandou" .. n) { rect = { 370, 16, 64, 32 }, text = "Power", color = "soft_ink" },
        Line("lbl_zhandoulishuzi" .. n) { rect = { 436, 16, 80, 32 }, sample = "1200" },
        Small("btn_chexiaosuicong" .. n) { y = 14, text = "Dismiss" },
        Line("lbl_guanyufangyu" .. n) { rect = { 136, 52, 100, 32 }, font = 24, outline = "ink", sample = "Guan Yu" },
        Line("lbl_jiacheng" .. n) { rect = { 250, 52, 200, 32 }, font = 24, sample = "Health+0" },
        Line("lbl_teshusuicong" .. n) { rect = { 136, 88, 500, 30 }, sample = "Special attendant: Hua Tuo" },
        RichText("tbh_shuoming" .. n) { rect = { 18, 134, 630, 32 }, font = 24, sample = "Passes on 10%" },
        Image { rect = { 12, 180, 636, 56 }, skin = Nine("ui_guanka_tongyongbantouming85", 16) },
        RichText("tbh_chongzhixiaohao" .. n) { rect = { 24, 195, 496, 28 }, sample = "Costs Bronze Tally*1" },
        Small("btn_an0" .. n) { x = 520, y = 186, text = "Redraw" },
    }
end

return Column { size = { 660, 500 }, gap = 10, color = "ink", Each(2, Slot) }
