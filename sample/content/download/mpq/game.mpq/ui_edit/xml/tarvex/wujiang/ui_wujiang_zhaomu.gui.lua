-- Welcomes a hero who has just been recruited.
return Window { title = "A hero joins you", close = "btn_guanbi", width = 460, pad = { 32, 52, 32, 36 }, gap = 10,
    Image "img_portrait" { size = { 306, 378 }, sample = "icons/hero/img/zhaoyun" },
    Heading "lbl_name" { sample = "Zhao Yun" },
    Note "lbl_depict" { sample = "Loyal beyond doubt." },
    Button "btn_queding" { text = "Welcome" },
}
