-- What the icons of every size are made of. Only an icon's container may take touches.
local Icons = {}

-- A picture over the whole icon, and one that code shows when it applies.
Icons.Layer = Image { size = "fill" }
Icons.Mark = Image { visible = false }

Icons.Focus = Icons.Layer { skin = "icon_focus", visible = false }
Icons.Tick = Icons.Mark { skin = "icon_tick", size = 32, right = 4, bottom = 4 }
Icons.Worn = Icons.Mark { skin = "ui_common_roudun", size = 24, x = 4, bottom = 4 }
Icons.Alert = Badge { visible = false, right = -6, y = -6 }
Icons.Count = Label { x = 0, right = 7, bottom = 5, height = 20, font = 16, align = "right", color = "white",
                      outline = "ink", sample = "12" }
Icons.PLATE = "commontv/ui_touxiang_huawenhuang"

-- The well, the picture and the quality's frame, named "<stem>di", "<stem>" and "<stem>kuang".
function Icons.Face(stem, pictureName)
    return {
        Icons.Layer(stem .. "di") { skin = "icon_well" },
        Image(pictureName or stem) { x = 2, y = 2, right = 2, bottom = 2, sample = "icons/spicon/guanyu" },
        Icons.Layer(stem .. "kuang") { skin = "ui_guanka_huisekuang" },
    }
end

-- The same with the marks of a rank over the frame, named "<stem>jia".
function Icons.RankedFace(stem, pictureName)
    return { Icons.Face(stem, pictureName), Icons.Layer(stem .. "jia") { sample = "ui_guanka_zisekuang_jia2" } }
end

function Icons.Fragment(name, size) return Icons.Mark(name) { x = 4, y = 4, size = size } end

function Icons.Stars(name, size)
    return Row(name) { x = 6, y = 5, gap = 0, visible = false,
        Each(5, function(i) return Image("img_xing00" .. i) { size = size } end) }
end

-- A whole layout: a square container with these parts.
function Icons.Icon(container, size, parts)
    return Canvas "root" { Canvas(container) { size = size, parts } }
end

-- A hero's head with its level.
function Icons.Hero(size, more)
    local stem = "wj" .. size .. size
    return Icons.Icon("cav_wujiang" .. size .. size, size, {
        Icons.RankedFace("img_" .. stem),
        Image("img_" .. stem .. "djdi") { rect = { 4, 4, 32, 20 }, skin = Icons.PLATE },
        Label("lbl_" .. stem .. "dj") { rect = { 4, 4, 32, 20 }, font = 16, color = "white", sample = "12" },
        Icons.Alert("img_" .. stem .. "gu") { right = 0, y = 0 },
        more,
    })
end

return Icons
