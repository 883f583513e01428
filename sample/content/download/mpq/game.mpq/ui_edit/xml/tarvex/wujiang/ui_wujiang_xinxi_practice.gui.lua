-- The frame of the scripts' practice page. It makes up for the place of its host in the hero detail form.
return Screen { x = 237, y = 112,
    Image "img_shangyige1" { rect = { 896, 394, 40, 56 }, skin = "wujiang/previous" },
    Image "img_xiayige1" { rect = { 1224, 394, 40, 56 }, skin = "wujiang/next" },
}
