-- One hero of a victory. The head goes 4 left of and 5 above its holder's corner.
local Result = require "result"

return Canvas { size = { 138, 168 },
    Image "img_biankuang1" { skin = "row", rect = { 5, 0, 128, 168 } },
    Image "img_touxiang1" { rect = { 29, 19, 88, 88 } },
    Label "lbl_dengji1" { rect = { 5, 104, 128, 28 }, font = 20, color = "ink", sample = "Lv10" },
    Gauge "gag_jy" { rect = { 15, 136, 108, 20 } },
    Result.Burst "img_shenjitx" { x = 69, y = 56 },
}
