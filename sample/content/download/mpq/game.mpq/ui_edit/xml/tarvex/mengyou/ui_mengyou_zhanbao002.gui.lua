return Canvas { size = { 800, 70 }, PlainButton "btn_gengduozhanbao" { text = "More" } }
