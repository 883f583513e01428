-- What the layouts of a victory and of a defeat share.
local Result = {}

local PANEL = { x = 200, y = 246, width = 880, height = 382 }
local BUTTON = { 176, 52 }

--- A burst of light about the element's corner, which plays once.
Result.Burst = Image { size = 1, visible = false,
    skin = { style = "SPRITE", sprite = "@tarvex/effect/ui_wujiang_shengxing01/output/ui_wujiang_shengxing01.xml||ui_wujiang_shengxing01|0" } }

Result.Panel = Canvas { skin = "panel", rect = { PANEL.x, PANEL.y, PANEL.width, PANEL.height }, color = "ink" }

function Result.crest(name) return Image { skin = "zhandou/" .. name, y = 4, size = { 820, 250 } } end

--- The drops, along the panel's bottom. Their tips appear in this canvas, above the pane.
function Result.drops(caption)
    return Canvas "cav_rewards1" { skin = "inset", x = 40, bottom = 28, size = { 800, 82 },
        Label "lbl_rwenzi" { text = caption, font = 24, color = "deep_red", rect = { 8, 0, 132, 82 } },
        Scroll "scl_rewards2" { horizontal = true, rect = { 144, 10, 648, 70 } },
    }
end

Result.Effect = Canvas "cav_xiaoguo" { skin = Nine("main/plate", 14), visible = false, rect = { 14, PANEL.y, 176, 84 },
    Text "lbl_xiaoguo" { rect = { 14, 12, 148, 62 }, font = 16, color = "light_gold", sample = "High spirits:+10% power" },
}

Result.Dialogue = Column { x = PANEL.x + 40, y = 640, width = PANEL.width - 80, gap = 4, color = "ivory",
    RichText "tbh_duibai1" { lines = 1, sample = "Guan Yu: Well fought, brother." },
    RichText "tbh_duibai2" { lines = 1, sample = "Zhang Fei: I had only just warmed up!" },
}

Result.Buttons = Column { right = 14, bottom = 720 - PANEL.y - PANEL.height, gap = 14,
    Canvas "cav_fanhui1" { size = BUTTON, PlainButton "btn_fanhui2" { text = "To the stage", size = BUTTON } },
    PlainButton "btn_tongji" { text = "Statistics", size = BUTTON },
    Canvas "cav_jieshu1" { size = { 176, 64 },
        Button "btn_jieshu2" { text = "Continue", size = "fill", font = 24 },
        Label "lbl_jieshu_yindao" { text = "Continue", size = "fill", font = 24, color = "light_gold", visible = false },
    },
}

return Result
