-- One hero of a victory, of whom eight fit beside each other. The head goes 4 left of and 5 above its holder's corner.
local Result = require "result"

return Canvas { size = { 104, 168 },
    Image "img_biankuang1" { skin = "row", rect = { 1, 0, 102, 168 } },
    Image "img_touxiang1" { rect = { 12, 19, 88, 88 } },
    Label "lbl_dengji1" { rect = { 1, 104, 102, 28 }, font = 20, color = "ink", sample = "Lv10" },
    Gauge "gag_jy" { rect = { 8, 136, 88, 20 } },
    Result.Burst "img_shenjitx" { x = 52, y = 56 },
}
