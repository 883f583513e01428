-- The picker of lord skills. It lies low, as the tips open above its entries.
local Turn = PlainButton { size = { 48, 72 }, font = 30 }

return Screen {
    Window { title = "Your own skills", close = "btn_guanbi", width = 700, y = 330, gap = 8,
        Row { gap = 12,
            Turn "btn_anniu01" { text = "<" },
            Scroll "scl_hddi" { size = { 405, 140 }, horizontal = true },
            Turn "btn_anniu02" { text = ">" },
        },
        Note { text = "Stars won in the campaign open the grey ones." },
    },
}
