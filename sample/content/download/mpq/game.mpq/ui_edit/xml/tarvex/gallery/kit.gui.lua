-- Every piece of the layout kit on one page.
local function HeroRow(name)
    return Card { flow = "row", gap = 12, height = 84,
        Frame { size = 60, Image { size = 52, skin = "icons/spicon/" .. name } },
        Column { width = "fill", gap = 2, Label { text = name, align = "left" }, Gauge { text = "50 / 100" } },
        PlainButton { text = "Train", size = { 110, 44 } },
    }
end

return Page { title = "The layout kit",
    Row { height = "fill", gap = 32,
        Panel { size = "fill",
            Tabs { Tab "tbn_heroes" { text = "Heroes", checked = true }, Tab "tbn_items" { text = "Items", Badge } },
            List "scl_heroes" { sample = Each({ "guanyu", "zhangfei", "zhaoyun", "huatuo", "zhugeliang" }, HeroRow) },
            Field "ipt_search" { sample = "Guan" },
            Row { justify = "start", gap = 8, Check "tbn_owned" { checked = true }, Label { text = "Only mine" } },
        },
        Column { width = 520, height = "fill", pad = { 0, 20, 0, 0 },
            Window { title = "A window", close = "btn_guanbi", width = "fill", gap = 8,
                Heading { text = "The Peach Garden" },
                RichText "tbh_story" { sample = 'Three heroes swear to be <f color="FFB8352A">brothers</f>. They ask to die on the same day.' },
                Divider,
                Stat "lbl_power" { text = "Power", sample = "12,400" },
                Cost "lbl_price" { sample = "50" },
                Row { Button "btn_ok" { text = "Swear" }, PlainButton "btn_cancel" { text = "Cancel" } },
            },
            DarkPanel { height = "fill", flow = "row", gap = 24,
                Grid { columns = 2, Each(4, function(i) return Canvas("cav_icon" .. i) { size = 56 } end) },
                Column { width = "fill", Text { text = "Plain text takes as many rows as it needs." },
                         Bubble { Note "lbl_tip" } },
            },
        },
    },
}
