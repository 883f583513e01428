-- A hero's card in a strip, which the deployment shows at 0.7 of this size. The head fills 0.8 of "cav_touxiang".
return Canvas "root" { size = { 144, 170 },
    Canvas "cav_wujiang" { size = "fill", skin = "row", touch = false,
        Canvas "cav_touxiang" { rect = { 12, 10, 150, 120 } },
        Image "img_leixing" { rect = { 3, 94, 38, 38 }, sample = "ui_common_roudun" },
        Image "img_jiaobiao" { right = 4, y = 4, size = 38, sample = "ui_common_huoban" },
        Canvas { rect = { 4, 134, 136, 32 }, skin = Fill "ink",
            Label "lbl_dengji" { size = "fill", font = 18, sample = "Huang Zhong" } },
        Canvas "cav_zhezhao" { size = "fill", skin = Fill "A0000000", visible = false },
    },
    BareButton "btn_wujiang" { size = "fill" },
}
