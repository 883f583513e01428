-- A row of the list of equipment. The whole of it is one button.
local Piece = require "piece"

local Line = RichText { x = 0, size = { 190, 22 }, font = 17, sample = "Attack +35" }

return Canvas { size = { 416, 160 }, color = "ink",
    Canvas "cav_wujiang001" { rect = { 2, 2, 412, 156 }, skin = Nine("ui_common_zhenfaweixuanzhong001", 30) },
    Image "img_xuanzhong" { size = "fill", skin = Nine("cell_focus", 16), visible = false },
    Piece.Name "lbl_wujiangming" { rect = { 16, 10, 350, 32 }, font = 22 },
    Image "img_yfzb" { rect = { 372, 12, 28, 28 }, skin = "commontv/ui_common_xingxing", visible = false },
    Canvas "cav_zhuangbei" { rect = { 16, 48, 72, 72 } },
    Canvas "cav_power" { rect = { 8, 124, 88, 24 },
        Label "lbl_zhandouli02" { size = "fill", font = 17, sample = "???" },
        Canvas "cav_zhahndouli03" { rect = { 0, 2, 88, 24 } },
    },
    Canvas "cav_properties" { rect = { 104, 52, 190, 90 },
        Line "tbh_zhushuxing01" { y = 0 }, Line "tbh_zhushuxing02" { y = 21 },
        Line "tbh_fushuxing01" { y = 43 }, Line "tbh_fushuxing02" { y = 64 },
    },
    Label "lbl_zhuangbeiyu01" { rect = { 274, 66, 134, 28 }, sample = "Worn by" },
    Label "lbl_zhuangbeiyu02" { rect = { 274, 96, 134, 28 }, font = 20, outline = "ink", sample = "Zhang Fei" },
    BareButton "btn_dianji" { size = "fill" },
}
