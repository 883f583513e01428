-- It shows between two fades through black, often only for a moment: anything bright would flash.
return Screen {
    Image "imgback" { size = "fill", skin = Fill "black" },
    Image "img_tx" { y = 470, size = 100, skin = false },
    Label "lbl_tishi" { y = 610, size = { 800, 48 }, color = "dark_gold" },
}
