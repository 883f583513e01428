-- Where an item can be had. Its left margin stays behind the item's popup.
return Canvas { size = { 450, 536 },
    Window { rect = { 50, 20, 400, 400 }, title = "Found in", Well { size = "fill", Canvas "cav_laiyuan" { size = "fill" } } },
}
